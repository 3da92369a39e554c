/*
 * Builds animation event files value by value and checks what AniEvent::LoadEvent makes of them.
 * Bytes collects the values, eventFile() and soundFile() lay out whole files with it, and load()
 * hands a pair of them to the unit's AniEvent. One test reads the same event in ten versions, one
 * cuts files short and falsifies their counts, and one spoils single texts in a file that is
 * otherwise valid. The loads of a test share one unit, so each load also has to clear away what
 * the load before it has made.
 */
#include "support/fight_fixture.h"

namespace {

// A file as its layout says, value by value.
struct Bytes {
  std::string all;
  std::vector<size_t> counts;  // where they stand

  template <class T>
  Bytes& number(T value) {
    // Copies the value as memory holds it, with no padding between neighbours, so its type decides
    // the width: 4 bytes for int32_t and float, 1 for uint8_t. That is why the writers below cast
    // first.
    all.append(reinterpret_cast<const char*>(&value), sizeof value);
    return *this;
  }
  template <class... T>
  Bytes& floats(T... values) {
    (number(static_cast<float>(values)), ...);
    return *this;
  }
  Bytes& ints(auto... values) {
    (number(static_cast<int32_t>(values)), ...);
    return *this;
  }
  Bytes& flags(auto... values) {
    (number(static_cast<uint8_t>(values)), ...);
    return *this;
  }
  Bytes& texts(auto... values) {
    // The length goes first as four bytes, then the characters without an ending zero. An empty
    // text is thus four zero bytes.
    for (const std::string_view text : {std::string_view(values)...}) ints(text.size()).all += text;
    return *this;
  }
  Bytes& count(int32_t value) {
    // Noted before the number is written, so the offset points at its first byte and a test can
    // overwrite it in place.
    counts.push_back(all.size());
    return ints(value);
  }
  // The size doesn't include its own four bytes: two names of 64, three floats and one int make
  // 144. It must not be smaller, since the filler at the end is computed unsigned.
  Bytes& clip(std::string name, int32_t size = 144) {
    ints(size);
    // Works in two steps: "Attack01" first gets its zero and is 9 long, then '?' fills it up to
    // 64. A reader that doesn't stop at the zero would bring the '?' along.
    for (const size_t end : {name.size() + 1, size_t{64}}) name.resize(end, end == 64 ? '?' : '\0');
    all += name + name;
    floats(30, 20, 10).ints(1);
    all.append(static_cast<size_t>(size) - 144, '?');
    return *this;
  }
};

// An event with all that its version knows.
Bytes eventFile(int32_t version) {
  Bytes file;
  // In version 111 this clip has 8 bytes more, while Idle01 at the end keeps 144. The reader must
  // therefore go by the size that each clip states.
  file.ints(version).count(2).clip("Attack01", version == 111 ? 152 : 144).count(1);
  file.ints(7).floats(12, 15, 18, 1, 1.5f).flags(1).ints(eBehaviour::UpperAttack).flags(1, 0, 1, 0);
  if (version >= 101) file.ints(EAttackAttr::ICE);
  if (version >= 102) file.flags(1);
  file.ints(eAttackDirection::Angle).floats(90, 2.5f, 4, 1.25f);
  if (version >= 111) file.flags(1).floats(8);
  file.floats(3).ints(eHitDirection::Up, 20).texts("hand", "1|0.5|-2");
  if (version >= 104) file.flags(1).texts("0|90|0");
  file.texts("1|2|3", "#F00", "navy").floats(5).flags(1, 0);
  // Written by versions 103 and 104 alone. No field is checked for it, but the reader must step
  // over it, or all that follows would be read from the wrong place.
  if (version == 103 || version == 104) file.texts("Camera/Old");
  if (version >= 105) {
    file.flags(1).floats(2.6f, -5, 0.1f, 1.2f).flags(1).floats(0.5f);
    if (version >= 106) file.flags(1);
    if (version >= 107) file.floats(40);
  }
  if (version >= 103) file.floats(0.25f, 2, 3);
  if (version >= 110) file.flags(1);
  file.count(1).texts(
      "/Resources.AssetBundle/Projectile/Shot.prefab,hand,0|1|0,0|0|0,False,True,False,6,0.5,21");
  file.count(1).texts("Effect/Spark.prefab,None,0|1|0,0|0|0,False");
  // A second clip shows that reading goes on behind the first one, and its 0 events give the
  // damage test a count of zero to falsify.
  return file.clip("Idle01").count(0);
}

Bytes soundFile() {
  Bytes file;
  // Lies a hair behind frame 12 of the attack, and still has to come out as an event apart from
  // it.
  file.ints(3).count(2).clip("Attack01").count(1).ints(1).floats(12.00005f);
  // Both counts stand before the texts: one sound, then one voice.
  file.count(1).count(1).texts("/Resources.AssetBundle/Sound/Swing.ogg,0.5,True", "1,28,2");
  return file.clip("Idle01").count(0);
}

class AniEventFiles : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    open("projectile", "Shot", "Projectile");
    open("effect", "Spark", "ParticleSystem");
    // Has to come before fighter(), which opens the clips.
    clip(eAnimation::Attack01, 1);
    unit = fighter(eLayer::Player, {});
  }
  static void open(const char* bundle, const char* name, const char* component) {
    BundleWriter writer;
    writer.add("template", name,
               fillIn(R"({"name": "{0}", "components": [{"class": "{1}"}]})", name, component), false);
    assets::open(bundle, Bundle::openBytes(writer.bytes()));
  }
  bool load(const std::string& events, const std::string& sounds) {
    const auto file = [](const char* name, const std::string& bytes) {
      return FileAsset::open({.name = name, .bytes = bytes});
    };
    // Held in locals, so that both assets live until LoadEvent, which gets bare pointers, has
    // returned.
    const auto eventFile = file("Fighter_G.bytes", events), soundFile = file("Fighter_G_snd.bytes", sounds);
    return unit->aniEvent->LoadEvent(static_cast<const FileAsset*>(eventFile.get()),
                                     static_cast<const FileAsset*>(soundFile.get()));
  }

  Ref<Fighter> unit;
};

TEST_F(AniEventFiles, OfAllVersionsReadAlike) {
  for (const int32_t version : {100, 101, 102, 103, 104, 105, 106, 107, 110, 111}) {
    SCOPED_TRACE(version);
    ASSERT_TRUE(load(eventFile(version).all, soundFile().all));
    const sAniInfo* info = unit->aniEvent->GetAniInfo(eAnimation::Attack01);
    ASSERT_TRUE(info);
    EXPECT_EQ(info->clipName, "Attack01");
    EXPECT_EQ(info->cutFrame, 20);
    EXPECT_TRUE(info->rotateToTarget);
    ASSERT_EQ(info->events.size(), 2u) << "the sound has its own, since the attack is an act";

    const sAniEvent& event = *info->events[0];
    EXPECT_EQ(event.id, 7);
    EXPECT_EQ(event.frame, 12);
    EXPECT_EQ(event.atkEndFrame, 18);
    EXPECT_EQ(event.behaviour, eBehaviour::UpperAttack);
    EXPECT_TRUE(event.behaviourOnEndAction && event.shaking && event.ignoreTarget && event.fastFall);
    EXPECT_FALSE(event.lastQTEAttack || event.blockEmergencyEvade || event.dirJump);
    EXPECT_EQ(event.atkDirAngle, 90);
    EXPECT_EQ(event.atkRange, 2.5f);
    EXPECT_EQ(event.hitBoxBoneName, "hand");
    EXPECT_EQ(event.hitBoxPosition, Vec3(1, 0.5f, -2));
    EXPECT_EQ(event.hitBoxSize, Vec3(1, 2, 3));
    // "#F00" has one digit for each channel, and F stands for the full 1. "navy" is known by name,
    // with 128 of 255 in blue. Neither gives an alpha, which becomes 1.
    EXPECT_EQ(event.startColor, Color(1, 0, 0, 1));
    EXPECT_EQ(event.endColor, Color(0, 0, 128 / 255.0f, 1));

    // What came later
    EXPECT_EQ(event.atkAttr, version >= 101 ? EAttackAttr::ICE : EAttackAttr::NONE);
    EXPECT_EQ(event.isRangeAttack, version >= 102);
    EXPECT_EQ(event.CameraShakingPower, version >= 103 ? 2 : 1);
    EXPECT_EQ(event.CameraShakingDuration, version >= 103 ? 0.25f : 0);
    EXPECT_EQ(event.hitBoxRotation, version >= 104 ? Vec3(0, 90, 0) : Vec3());
    // The first two floats of the camera block are y and z; x isn't in the file and stays 0.
    EXPECT_EQ(event.CameraDistance, version >= 105 ? Vec3(0, 2.6f, -5) : Vec3());
    EXPECT_EQ(event.KeepCameraSetting, version >= 106);
    EXPECT_EQ(event.FOV, version >= 107 ? 40 : 55);
    EXPECT_EQ(event.IsOnlyDamage, version >= 110);
    EXPECT_EQ(event.DragAttackSpeed, version >= 111 ? 8 : 15);

    // What it fires says more of it
    EXPECT_EQ(event.projectileSize, 1);
    ASSERT_EQ(event.projectiles.size(), 2u) << "one is spare";
    EXPECT_TRUE(event.projectiles[0].projectile && event.projectiles[1].projectile);
    EXPECT_NE(event.projectiles[0].projectile, event.projectiles[1].projectile);
    EXPECT_EQ(event.projectiles[1].addedPosition, Vec3(0, 1, 0));
    EXPECT_TRUE(event.projectiles[1].followParentRot);
    EXPECT_EQ(event.visionRange, 6);
    EXPECT_EQ(event.atkRatio, 0.5f);
    EXPECT_EQ(event.originalAtkRatio, 0.5f);
    EXPECT_EQ(event.pauseFrame, 3);
    EXPECT_EQ(event.hitEffectId, 21);
    EXPECT_EQ(event.hitDir, eHitDirection::None);
    EXPECT_EQ(event.atkDirection, eAttackDirection::Skip);

    ASSERT_EQ(event.effects.size(), 1u);
    ASSERT_TRUE(event.effects[0].ps);
    // Made while loading, but hidden until its event comes.
    EXPECT_FALSE(event.effects[0].ps->object()->activeSelf());

    const sAniEvent& sound = *info->events[1];
    ASSERT_EQ(sound.soundEffs.size(), 1u);
    EXPECT_EQ(sound.soundEffs[0].name, "Swing");
    EXPECT_EQ(sound.soundEffs[0].volume, 0.5f);
    EXPECT_TRUE(sound.soundEffs[0].once);
    ASSERT_EQ(sound.ArrVoice.size(), 1u);
    EXPECT_EQ(sound.ArrVoice[0].VoiceChar, eVOICECHAR::AttackStrength);
    EXPECT_EQ(sound.ArrVoice[0].VoiceId, 2);
  }
  // Ten loads have gone by, yet the effect exists once and the projectile twice, as after a single
  // load.
  EXPECT_EQ(scenes::findAll<ParticleSystem>().size(), 1u) << "those of earlier files are gone";
  EXPECT_EQ(scenes::findAll<Projectile>().size(), 2u);
}

TEST_F(AniEventFiles, ThatAreDamagedAreRefusedWhole) {
  const std::string sounds = soundFile().all;
  const auto isRefused = [&](const std::string& events, const std::string& soundBytes) {
    // A refusal has to show in three ways: LoadEvent says so, the animation is unknown, and
    // playing it gives 0. A half-read file would fail one of them.
    return !load(events, soundBytes) && !unit->aniEvent->HasAni(eAnimation::Attack01) &&
           unit->aniEvent->PlayAni(eAnimation::Attack01, false, 0, 0, 0) == 0;
  };
  const auto withCount = [](std::string file, size_t at, int32_t count) {
    std::memcpy(&file[at], &count, sizeof count);
    return file;
  };
  for (const int32_t version : {100, 104, 106, 111}) {
    const Bytes events = eventFile(version);
    // Tries each length from the empty file up to one byte short of the whole.
    for (size_t end = 0; end < events.all.size(); ++end)
      ASSERT_TRUE(isRefused(events.all.substr(0, end), sounds)) << version << " ends at " << end;
    // A count too low makes the reader take the following bytes for something else or leaves some
    // over; one too high sends it past the end. The largest would overflow 32 bits once multiplied
    // by the size of an element.
    for (const size_t at : events.counts)
      for (const int32_t count : {0, 3, 1000, std::numeric_limits<int32_t>::max()}) {
        // Passes over the count that is right already, the 0 of Idle01. Looking at the low byte is
        // enough, as the counts written here are 2 at most.
        if (count == events.all[at]) continue;
        EXPECT_TRUE(isRefused(withCount(events.all, at, count), sounds)) << count << " at " << at;
      }
  }
  const std::string events = eventFile(111).all;
  for (size_t end = 0; end < sounds.size(); ++end)
    ASSERT_TRUE(isRefused(events, sounds.substr(0, end))) << "the sounds end at " << end;
  for (const size_t at : soundFile().counts)
    for (const int32_t count : {3, 1000}) EXPECT_TRUE(isRefused(events, withCount(sounds, at, count)));

  Bytes small;
  // One byte less than the fixed part of a clip. The 200 zeros are more than it asks for, so the
  // refusal comes from the size and not from an early end.
  EXPECT_TRUE(isRefused(small.ints(111, 1, 143).all + std::string(200, '\0'), sounds));
  EXPECT_FALSE(unit->aniEvent->LoadEvent(nullptr, nullptr));
  // After all those refusals a good pair still loads, and a single effect exists, so the refused
  // ones have left none behind.
  EXPECT_TRUE(load(events, sounds)) << "nothing of it stays";
  EXPECT_TRUE(scenes::findAll<ParticleSystem>().size() == 1u);
}

// What a text of an event says wrongly leaves out that thing alone.
TEST_F(AniEventFiles, LeaveOutWhatCannotBeMade) {
  const auto with = [&](const std::string& projectile, const std::string& effect) {
    Bytes file;
    file.ints(100, 1).clip("Attack01").ints(1);
    // The ratio of 2 and the pause of 9 here, and the hit effect 4 in the next line, are what the
    // event keeps when its projectile's text can't be read.
    file.ints(1).floats(5, 5, 0, 0, 0).flags(0).ints(0).flags(0, 0, 0, 0).ints(0).floats(0, 1, 1, 2, 9);
    file.ints(0, 4).texts("", "0|0|0", "0|0|0", "#12345", "white").floats(0).flags(0, 0);
    file.ints(1)
        .texts(projectile)
        .ints(2)
        .texts(effect, "Spark,None,0|0|0,0|0|0,True,True,True,True,True,True");
    Bytes noSounds;
    EXPECT_TRUE(load(file.all, noSounds.ints(111, 0).all));
    // The shared pointer keeps the event beyond the next load, but its projectiles and effects go
    // with that load. They must be looked at before with() is called again.
    return unit->aniEvent->GetAniInfo(eAnimation::Attack01)->events.at(0);
  };
  const std::string shot = "Shot,None,0|0|0,0|0|0,False,False,False,6,0.5,";
  // With two numbers behind the ratio, the first is the pause, 3 instead of 9, and the second the
  // hit effect. "Spark,None" breaks off before its position, and "#12345" has a digit too few for
  // a colour.
  AniEventPtr event = with(shot + "3,8", "Spark,None");
  EXPECT_EQ(event->pauseFrame, 3);
  EXPECT_EQ(event->hitEffectId, 8);
  EXPECT_EQ(event->startColor, Color());
  EXPECT_FALSE(event->effects[0].ps);
  EXPECT_TRUE(event->effects[1].ps && event->effects[1].once && event->effects[1].useBoneRot);

  // Two more fields turn on a rotation when fired. No bundle holds "Nothing", and its bone is
  // dropped too, so "hand" doesn't get through.
  event = with(shot + "3,8,True,0|0|30", "Nothing,hand,0|0|0,0|0|0,True");
  EXPECT_TRUE(event->projectiles[0].useAddRotOnFire);
  EXPECT_EQ(event->projectiles[0].addedRotOnFire, Vec3(0, 0, 30));
  EXPECT_EQ(event->effects[0].boneName, "None");

  // "up" is no position and "0|0" lacks its third part, so neither thing is made.
  event = with("Shot,None,up", "Spark,None,0|0,0|0|0,True");
  EXPECT_FALSE(event->projectiles[0].projectile);
  EXPECT_EQ(event->atkRatio, 2);
  EXPECT_EQ(event->hitEffectId, 4);
  EXPECT_FALSE(event->effects[0].ps);
}

}  // namespace
