/*
 * Checks how the pack tool turns a unit's events.json into two binary assets, one for events and
 * one for sounds, and what it reports about faulty files. The fixture writes a small content
 * folder, a test adds or replaces files in it, and problems() gives all complaints as one text.
 * For good files, stored() packs the bundle and the result is compared byte by byte with a form
 * put together by the helpers below. Files stay in the folder until they are overwritten or
 * erased, so the steps within a test build on each other.
 */
#include "packing.h"

namespace engine {
namespace {

// The stored form, written down once more by hand.
template <class T>
std::string number(T value) {
  // The bytes as they lie in memory. The width follows the type, so i32 and f32 below fix it; a
  // size_t passed directly would take eight bytes on a 64-bit machine.
  return {reinterpret_cast<const char*>(&value), sizeof value};
}
std::string i32(int32_t value) { return number(value); }
std::string f32(float value) { return number(value); }
// Switches that are off, one zero byte each.
std::string flags(size_t count) { return std::string(count, '\0'); }
// The length comes first and no zero ends the text, so an empty text is four zero bytes.
std::string str(const std::string& text) { return i32(static_cast<int32_t>(text.size())) + text; }
// Always 64 bytes, filled up with zeros; a longer name would be cut.
std::string name(std::string text) {
  text.resize(64);
  return text;
}
std::string clip(const std::string& state, const std::string& motion, float end, float cut, float hold,
                 int32_t turns, int32_t events) {
  // 144 is what the two names and the next four numbers take: 64 + 64 + 4 * 4. The count of events
  // comes behind that and isn't included. Times are in frames.
  return i32(144) + name(state) + name(motion) + f32(end) + f32(cut) + f32(hold) + i32(turns) + i32(events);
}

// The least that lets an event refer to something: a skeleton, two motions, a controller, a unit
// with one bone, an effect that plays and one that can't, a sound and one CommonEffect. The wrong
// cases below rely on what is absent here, such as a bone "Tail".
class PackedEvents : public Packing {
 protected:
  PackedEvents() {
    write("unit/Bones.shapes.txt", R"(bone root 0 0 0
bone Bip001 0 .69 0 on root
bone Bip001 Spine 0 .77 0 on Bip001
bone Bip001 Spine1 0 .89 0 on Bip001 Spine
bone Bip001 Neck 0 1.08 0 on Bip001 Spine1
bone Bip001 Head 0 1.13 0 on Bip001 Neck
bone Bip001 L UpperArm -.13 1.03 0 on Bip001 Spine1
bone Bip001 L Forearm -.27 .90 0 on Bip001 L UpperArm
bone Bip001 L Hand -.40 .78 .01 on Bip001 L Forearm
bone Bip001 L Thigh -.075 .68 0 on Bip001
bone Bip001 L Calf -.08 .38 .015 on Bip001 L Thigh
bone Bip001 L Foot -.08 .08 0 on Bip001 L Calf
bone Bip001 Prop1 .43 .75 .015 on Bip001 R Hand)");
    // Stand takes 2 s and Slash 1 s. At 30 frames a second these are the 60 and 30 in the expected
    // clips.
    write("unit/Blade.motions.txt",
          "skeleton Bones\nclip Stand 2 loop\n0 hip 0 0 0\nclip Slash 1\n0 hip 0 0 0");
    write("unit/Blade.controller.json",
          R"({"states": [{"name": "Idle01", "motion": "Stand"}, {"name": "Attack01", "motion": "Slash"}]})");
    write("unit/Velsa_G.controller.json", R"({"like": "Blade"})");
    write("unit/Velsa.template.json", R"({"name": "Velsa", "children": [{"name": "Bip001 Prop1"}]})");
    write("effect/Flash.template.json", R"({"name": "Flash", "components": [{"class": "ParticleSystem"}]})");
    write("effect/Mark.template.json", R"({"name": "Mark"})");
    write("sound/Swing.tune.json", R"({"voices": [{"notes": "C4"}]})");
    write("system/GameClient.table/CommonEffect.json", R"([{"ID": 1}])");
  }
  // Packs the bundle anew on each call, so it sees the files as they are now. The bytes are copied
  // because the bundle lives only in here. Empty when there is no such asset.
  std::string stored(const char* file) {
    const auto unit = bundle("unit");
    const auto* asset = static_cast<const FileAsset*>(unit->load(file, FileAsset::kAssetKind));
    return asset ? std::string(asset->bytes()) : "";
  }
};

TEST_F(PackedEvents, HaveTheStoredFormThatUnitsRead) {
  // strongBlow builds on blow and changes only its ratio. Velsa_G takes over these kinds, but its
  // own Attack01 replaces the one here: no event at 0.3 s may turn up in the result.
  write("unit/Blade.events.json", R"({
"kinds": {
  "blow": {"do": "Attack", "range": 2, "hitEffect": 1, "pause": 0.1, "sounds": "Swing"},
  "strongBlow": {"kind": "blow", "ratio": 1.5}},
"clips": {"Attack01": {"cut": 0.5, "events": [{"at": 0.3, "kind": "blow"}]}}})");
  write("unit/Velsa_G.events.json",
        R"({"like": "Blade", "clips": {"Attack01": {"cut": "50%", "turns": true, "events": [
  {"at": 0.2, "voices": [{"character": "AttackLast", "id": 3}, {"supporter": "Skill"}], "sounds": {"name": "Swing", "volume": 0.5}},
  {"at": 0.2, "kind": "strongBlow", "effects": {"name": "Flash", "bone": "Bip001 Prop1", "position": [0, 0.5, -1], "follows": true}},
  {"at": "10%", "do": "StepForward", "distance": 1.5, "for": 0.2}]}}})");
  ASSERT_EQ(problems(), "");

  // Up to the box: frames, move, attack, hit
  const auto event = [](int32_t id, float frame, float end, float distance, int32_t behaviour,
                        const std::string& attack) {
    // Parameters are what the events of this test differ in. Everything else is written as the
    // value it has when the file says nothing about it.
    return i32(id) + f32(frame) + f32(end) + f32(0) + f32(0) + f32(distance) + flags(1) + i32(behaviour) +
           flags(4) + i32(0) + flags(1) + attack + str("") + str("0|0|0") + flags(1) + str("0|0|0") +
           str("0|0|0") + str("#FFFFFFFF") + str("#FFFFFFFF") + f32(0) + flags(2) + flags(1) + f32(0) +
           f32(1) + f32(1) + flags(1) + i32(0);
  };
  const auto attack = [](float range, float ratio, float pause, int32_t effect) {
    // The range is stored twice and the pause in frames, so the 0.1 s of a blow become 3.
    return i32(2) + f32(0) + f32(range) + f32(range) + f32(ratio) + flags(1) + f32(15) + f32(pause) + i32(0) +
           i32(effect);
  };
  const std::string none = attack(0, 1, 0, 0);
  // Events are sorted by time: "10%" of 1 s is frame 3, so the step written last comes first, and
  // its 0.2 s end at frame 9. Both events at 0.2 s keep their order at frame 6. The cut of "50%"
  // is frame 15. The number behind each event counts its effects.
  EXPECT_EQ(stored("Velsa_G.bytes"),
            i32(111) + i32(2) + clip("Idle01", "Stand", 60, 0, 0, 0, 0) +
                clip("Attack01", "Slash", 30, 15, 0, 1, 3) + event(0, 3, 9, 1.5f, 10, none) + i32(0) +  //
                event(1, 6, 0, 0, 0, none) + i32(0) +                                                   //
                event(2, 6, 0, 0, 1, attack(2, 1.5f, 3, 1)) + i32(1) +
                str("Flash,Bip001 Prop1,0|0.5|-1,0|0|0,True,False,False,False,False,False"));
  // What sounds at one moment is one event.
  EXPECT_EQ(stored("Velsa_G_snd.bytes"), i32(111) + i32(2) + clip("Idle01", "Stand", 60, 0, 0, 0, 0) +
                                             clip("Attack01", "Slash", 30, 15, 0, 1, 1) + i32(1) + f32(6) +
                                             i32(2) + i32(2) + str("Swing,0.5,False") + str("Swing,1,False") +
                                             str("1,30,3") + str("3,22,-1"));
}

// A hero's own states come first: one that borrows a motion must not take its events away.
TEST_F(PackedEvents, CountForAllStatesOfTheirMotion) {
  write("unit/Velsa_G.controller.json",
        R"({"like": "Blade", "states": [{"name": "Attack06", "motion": "Slash"}]})");
  write("unit/Velsa_G.events.json", R"({"clips": {"Attack01": {"cut": 0.5}}})");
  ASSERT_EQ(problems(), "");
  // The cut is given for Attack01 alone, yet Attack06 gets 15 as well, since both play Slash.
  EXPECT_EQ(stored("Velsa_G.bytes"), i32(111) + i32(3) + clip("Attack06", "Slash", 30, 15, 0, 0, 0) +
                                         clip("Idle01", "Stand", 60, 0, 0, 0, 0) +
                                         clip("Attack01", "Slash", 30, 15, 0, 0, 0));
}

TEST_F(PackedEvents, TellWhatIsWrong) {
  const std::pair<std::string, std::string> cases[] = {
      {R"({"at": 1.2, "do": "Attack", "range": 1})", "lies outside of the clip, which takes 1 s"},
      {R"({"at": "half"})", "should be seconds, or a share of the clip such as \"60%\""},
      {R"({"at": 0.9, "for": 0.2, "do": "StepForward", "distance": 1})", "ends behind its clip"},
      {R"({"do": "Attack", "range": 1})", "an event needs its time: \"at\""},
      {R"({"at": 0, "do": "Atack"})", "unknown name \"Atack\""},
      {R"({"at": 0, "reach": 3})", "unknown key \"reach\""},
      {R"({"at": 0, "kind": "blow"})", "there is no kind \"blow\""},
      {R"({"at": 0, "kind": "circle"})", "leads back to itself"},
      {R"({"at": 0, "do": "UpperAttack"})", "an attack needs a \"range\" or a \"boxSize\""},
      {R"({"at": 0, "do": "Projectile"})", "there are no \"projectiles\" to fire"},
      {R"({"at": 0, "do": "Attack", "range": 1, "hitEffect": 9})", "there is no CommonEffect 9"},
      {R"({"at": 0, "do": "Attack", "boxSize": [1, 1, 1], "boxBone": "Tail"})", "Velsa has no bone \"Tail\""},
      {R"({"at": 0, "effects": "Flesh"})", "there is no template \"effect:Flesh\""},
      {R"({"at": 0, "effects": ["Flash", "Mark"]})", "Mark has no ParticleSystem to play"},
      {R"({"at": 0, "effects": {"name": "Flash", "bone": "Tail"}})", "Velsa has no bone \"Tail\""},
      {R"({"at": 0, "projectiles": "Bolt"})", "there is no template \"projectile:Bolt\""},
      {R"({"at": 0, "sounds": ["Swing", "Swish"]})", "there is no sound \"sound:Swish\""},
      {R"({"at": 0, "voices": "Shout"})", "unknown name \"Shout\""}};
  for (const auto& [event, fault] : cases) {
    write("unit/Velsa_G.events.json",
          "{\"kinds\": {\"circle\": {\"kind\": \"circle\"}},\n"
          "\"clips\": {\"Attack01\": {\"cut\": 0.5, \"events\": [\n" +
              event + "]}}}");
    const std::string line = fault.starts_with("leads") ? "1" : "3";
    EXPECT_EQ(problems(), "content/unit/Velsa_G.events.json:" + line + ": " + fault + "\n") << event;
  }

  write("unit/Velsa_G.events.json",
        "{\"like\": \"Spear\", \"clips\": {\n\"Attack01\": {\"cut\": 1},\n\"Attack01\": {},\n\"Attack9\": "
        "{}}}");
  // The second Attack01 is reported for being there twice and then for having no cut itself; the
  // cut of the first doesn't help it.
  EXPECT_EQ(problems(),
            "content/unit/Velsa_G.events.json:1: there are no events of \"Spear\"\n"
            "content/unit/Velsa_G.events.json:3: \"Attack01\" stands here twice\n"
            "content/unit/Velsa_G.events.json:3: Attack01 needs a \"cut\", where the next action may begin\n"
            "content/unit/Velsa_G.events.json:4: the controller has no state \"Attack9\"\n");
  write(
      "unit/Velsa_G.controller.json",
      R"({"like": "Blade", "states": [{"name": "Hit", "motion": "Stand"}, {"name": "Run", "motion": "Stand"}]})");
  write("unit/Velsa_G.events.json",
        "{\"clips\": {\"Attack01\": {\"cut\": 1}, \"Hit\": {},\n\"Run\": {\"turns\": true}}}");
  // Both states play Stand, and events belong to the motion. So there can be only one entry, and
  // the second is reported.
  EXPECT_EQ(problems(),
            "content/unit/Velsa_G.events.json:2: Run plays the motion of Hit, whose events count for both\n");
  // Puts the controller back and removes the unit's events, so that Ann_G is all that is left to
  // complain about.
  write("unit/Velsa_G.controller.json", R"({"like": "Blade"})");
  erase("unit/Velsa_G.events.json");
  write("unit/Ann_G.events.json", "{}");
  EXPECT_EQ(problems(), "content/unit/Ann_G.events.json:1: there is no controller \"Ann_G\"\n");
}

TEST_F(PackedEvents, NeedSoundMotions) {
  write("unit/Blade.controller.json",
        "{\"states\": [\n{\"name\": \"Idle1\", \"motion\": \"Stand\"},\n{\"name\": \"Run\", \"motion\": "
        "\"Stand\"},\n"
        "{\"name\": \"Run\", \"motion\": \"Stand\"}]}");
  // Stand loops but ends one unit further along than it began. Leap has its first place away from
  // the origin. Both belong to the whole clip, so these messages have no line.
  write("unit/Blade.motions.txt",
        "skeleton Bones\nclip Stand 2 loop\n0 root 0 0 0\n1 root 0 0 1\nclip Leap 1\n0 root 0 0 1\n1 root 0 "
        "0 2");
  EXPECT_EQ(problems(),
            "content/unit/Blade.controller.json:2: no animation is called \"Idle1\"\n"
            "content/unit/Blade.controller.json:4: \"Run\" stands here twice\n"
            "content/unit/Blade.motions.txt: Leap should begin with \"root\" at 0 0 0\n"
            "content/unit/Blade.motions.txt: Stand moves \"root\", so it can't loop\n");
}

}  // namespace
}  // namespace engine
