/*
 * Plays clips with events at known times on a fighter and checks what AniEvent reports, and when.
 * player() makes the fighter and puts handlers for strikes and jumps in place that write into
 * told; toldIn() empties that text, lets time go by and returns what was added. Clips must be set
 * up with clip() before player(), because making the fighter opens them. The later tests turn to
 * what events bring about without these handlers: effects, sounds, voices, and the way of the root
 * bone.
 */
#include "../tools/pack/tune_maker.h"
#include "assets/audio/VoiceMgr.h"
#include "engine/audio/audio.h"
#include "engine/audio/voices.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

using enum eAnimation;
using ClipState = AniEvent::eAniPlayingState;

// Tells what happens at the frames of a fighter's animations, in place of the fighter.
class AniEvents : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    audio::start(/*silent=*/true);
    open("effect", "template", "Spark", R"({"name": "Spark", "components": [{"class": "ParticleSystem"}]})");
  }
  void TearDown() override {
    // The reverse of SetUp: the fight is taken down while audio is still running.
    FightTest::TearDown();
    audio::stop();
  }
  static void open(const char* bundle, const char* kind, const char* name, const std::string& bytes) {
    BundleWriter writer;
    writer.add(kind, name, bytes, false);
    assets::open(bundle, Bundle::openBytes(writer.bytes()));
  }

  AniEvent& player(eLayer layer = eLayer::Player) {
    // Each call makes another unit, so a reference from an earlier call still means the earlier
    // one.
    unit = fighter(layer, {});
    AniEvent& player = *unit->aniEvent;
    player.OnAttack = Callback<bool(AniEventPtr, float, bool)>::unowned([this](AniEventPtr e, float, bool) {
      // The id is noted before the hook runs, so a strike shows even if its answer stops the
      // animation or destroys the unit.
      told += std::to_string(e->id) + " ";
      if (onAttack) onAttack();
      return true;
    });
    player.OnJump = Callback<bool(float, bool, bool)>::unowned([this](float power, bool, bool) {
      told += fillIn("jump{0} ", power);
      return true;
    });
    return player;
  }
  static float begin(AniEvent& player, eAnimation animation, float from = 0) {
    // Gives 1 for an animation that starts or plays already, and 0 for one that the unit doesn't
    // have.
    return player.PlayAni(animation, false, 0, from, 0);
  }
  static pack::UnitEvent strike(int32_t id, float at, float until = 0) {
    pack::UnitEvent event = FightTest::strike(at);
    event.id = id;
    // Turns seconds into frames: at 30 frames a second, 0.3 becomes 9. The default of 0 leaves a
    // strike without duration.
    event.atkEndFrame = until * kFrameRate;
    return event;
  }
  std::string toldIn(float seconds) {
    told.clear();
    play(seconds);
    return told;
  }

  Ref<Fighter> unit;
  std::string told;
  std::function<void()> onAttack;
};

TEST_F(AniEvents, HappenOnceAndInTime) {
  pack::UnitEvent jump = FightTest::strike(0.5f, 0, eBehaviour::Jump);
  jump.jumpPower = 3;
  pack::UnitEvent later = strike(3, 0.6f);
  later.behaviourOnEndAction = true;  // the action fires it
  clip(Attack01, 1, {strike(1, 0), strike(2, 0.5f), jump, later, strike(4, 1)}, 0.8f);
  AniEvent& ani = player();
  EXPECT_EQ(begin(ani, Attack01), 1);
  EXPECT_EQ(toldIn(0.4f), "1 ");
  EXPECT_EQ(begin(ani, Attack01), 1) << "it plays already";
  EXPECT_EQ(toldIn(0.2f), "2 jump3 ");
  EXPECT_TRUE(ani.IsAfterFirstAttackEvent(Attack01));
  EXPECT_FALSE(ani.IsAfterLastAttackEvent());
  EXPECT_EQ(ani.IsEndCutFrame(Attack01), ClipState::Playing);
  // This leads from 0.6 to 0.82 s. Event 3 at 0.6 s stays untold, and the cut at 0.8 s is passed
  // while the clip has 0.18 s left: hence End for the cut, but Playing for the animation.
  EXPECT_EQ(toldIn(0.22f), "");
  EXPECT_EQ(ani.IsEndCutFrame(Attack01), ClipState::End);
  EXPECT_EQ(ani.IsAniPlaying(Attack01), ClipState::Playing);
  EXPECT_EQ(toldIn(0.5f), "4 ");
  EXPECT_EQ(ani.IsAniPlaying(Attack01), ClipState::End);

  begin(ani, Attack01, 0.5f);
  EXPECT_EQ(toldIn(0.04f), "") << "what lies before the beginning has been";
  // A single step from 0.54 s to beyond the end at 1 s, where event 4 lies.
  playFrame(0.6f);
  playFrame(0.02f);
  EXPECT_EQ(told, "4 ") << "a step that jumps over a frame leaves nothing out";

  begin(ani, Idle01);
  // None and not End, since another animation has taken its place.
  EXPECT_EQ(ani.IsAniPlaying(Attack01), ClipState::None);
  EXPECT_EQ(begin(ani, AirAttack01), 0) << "it has no such animation";
  EXPECT_EQ(ani.IsAniPlaying(AirAttack01), ClipState::None);
}

TEST_F(AniEvents, LastAndComeAgain) {
  clip(Attack01, 1, {strike(1, 0.2f, 0.3f)});
  clip(Idle01, 0.5f, {strike(2, 0.1f), strike(3, 0.5f)}, 0, /*loop=*/true);
  AniEvent& ani = player();
  begin(ani, Attack01);
  const std::string strikes = toldIn(0.6f);
  // A strike adds two characters, so 10 to 14 of them mean five to seven strikes during the 0.1 s
  // that it lasts.
  EXPECT_GE(strikes.size(), 10u) << "one in each step";
  EXPECT_LE(strikes.size(), 14u);

  begin(ani, Idle01);
  // Three passes of 0.5 s and a little more, so that the strike at the end of the third has surely
  // been told.
  EXPECT_EQ(toldIn(1.52f), "2 3 2 3 2 3 ") << "also the one at its very end";
  EXPECT_EQ(ani.curLoopCount, 3);
  EXPECT_EQ(ani.IsAniPlaying(Idle01), ClipState::Playing);
  EXPECT_EQ(ani.IsAniPlaying(Idle01, true), ClipState::Playing);
  // With true, the question is about the present pass. At 1.52 s the fourth has just begun; now,
  // at 1.98 s, it has run 0.48 of its 0.5 s and counts as over.
  play(0.46f);
  EXPECT_EQ(ani.IsAniPlaying(Idle01, true), ClipState::End);
}

TEST_F(AniEvents, EndWithTheirAnimation) {
  // Both strikes are due at the same moment. What answers the first one therefore decides whether
  // the second still comes.
  clip(Attack01, 1, {strike(1, 0.2f), strike(2, 0.2f)});
  clip(Attack02, 1, {strike(3, 0.1f)});
  AniEvent& ani = player();
  begin(ani, Attack01);
  onAttack = [&] {
    onAttack = nullptr;
    begin(ani, Attack02);
  };
  EXPECT_EQ(toldIn(0.5f), "1 3 ") << "what answers a strike may begin another one";

  begin(ani, Attack01);
  onAttack = [&] {
    onAttack = nullptr;
    // Needed because begin() doesn't restart an animation that is playing. Strike 2 of the
    // broken-off run is dropped, and the new run tells both.
    ani.StopAni(Attack01);
    begin(ani, Attack01);
  };
  EXPECT_EQ(toldIn(0.5f), "1 1 2 ");

  // Attack01 is still under way here; Idle01 in between makes it start from the beginning.
  begin(ani, Idle01);
  begin(ani, Attack01);
  onAttack = [&] { unit->Deactivate(); };
  EXPECT_EQ(toldIn(0.5f), "1 ") << "it died of it";
  onAttack = nullptr;
  unit->Activate();
  EXPECT_FALSE(ani.IsPause());
  EXPECT_EQ(begin(ani, Attack02), 1);
  EXPECT_EQ(toldIn(0.5f), "3 ");
  // Comes last, as neither the unit nor its AniEvent may be used after this.
  onAttack = [&] { destroy(unit->object()); };
  begin(ani, Attack01);
  EXPECT_EQ(toldIn(0.5f), "1 ");
}

TEST_F(AniEvents, WaitWhileAHitHoldsThem) {
  clip(Attack01, 1, {strike(1, 0.1f), strike(2, 0.3f)});
  AniEvent& ani = player();
  begin(ani, Attack01);
  play(0.14f);
  // Holds the animation without counting as a pause. It stands at 0.14 s, about frame 4, and must
  // not get to frame 6 in the second that follows.
  ani.PauseFrame();
  EXPECT_FALSE(ani.IsPause());
  EXPECT_EQ(toldIn(1), "");
  EXPECT_LT(ani.GetCurrentFrame(), 6);
  ani.Resume();
  EXPECT_EQ(toldIn(0.2f), "2 ");
  ani.Pause();
  EXPECT_TRUE(ani.IsPause());
  play(1);
  EXPECT_LT(ani.normalizedTime, 0.4f);
  // A new speed also lifts the pause, with no call of Resume. From 0.34 s, 0.4 s at double speed
  // lead to 1.14 s, past the end.
  ani.SetAniSpeed(2, false);
  play(0.4f);
  EXPECT_EQ(ani.IsAniPlaying(Attack01), ClipState::End);
}

TEST_F(AniEvents, AnswerWhatAnAnimationHolds) {
  pack::UnitEvent shot = strike(2, 0.4f);
  shot.behaviour = eBehaviour::Projectile;
  clip(Attack01, 1, {strike(1, 0.2f), shot, strike(3, 0.6f)}, 0.5f);
  clip(Stun, 0);
  AniEvent& ani = player();
  EXPECT_FLOAT_EQ(ani.GetCutFrameLength(Attack01), 0.5f);
  EXPECT_FLOAT_EQ(ani.GetCutFrameNomalizedTime(Attack01), 0.5f);
  EXPECT_FLOAT_EQ(ani.GetAniEndFrame(Attack01), 30);
  EXPECT_EQ(ani.GetLastAttackEvent(Attack01)->id, 3);
  EXPECT_EQ(ani.GetFirstAttackEvent(Idle01), nullptr);
  // Writes into a copy: asked again, the event still has its ratio of 1.
  ani.GetFirstAttackEvent(Attack01)->atkRatio = 7;
  EXPECT_EQ(ani.GetAllAttackEvent(Attack01).size(), 3u);
  EXPECT_EQ(ani.GetFirstAttackEvent(Attack01)->atkRatio, 1);
  EXPECT_EQ(ani.GetAllMeleeAttackEvent(Attack01).size(), 2u);

  // The first strike is at frame 6, so a gap of 4 opens at frame 2. The start is too early, while
  // 0.14 s, about frame 4, lies within it.
  battle->EvadeAtkFrameGap = 4;
  begin(ani, Attack01);
  EXPECT_EQ(ani.IsPossibleToEvade(Attack01), nullptr) << "too early";
  play(0.14f);
  ASSERT_TRUE(ani.IsPossibleToEvade(Attack01));
  EXPECT_EQ(ani.IsPossibleToEvade(Attack01)->id, 1);
  play(0.1f);
  EXPECT_EQ(ani.GetNextAttackEvent(Attack01, true)->id, 2);
  EXPECT_TRUE(ani.IsCurAnyAttackAni());

  begin(ani, Stun);
  EXPECT_EQ(ani.IsAniPlaying(Stun), ClipState::End) << "nothing of it is left to wait for";
}

TEST_F(AniEvents, ShowEffectsWhereTheyBelong) {
  pack::UnitEvent glow;
  glow.frame = 3;
  AniEffectFields effect{.path = "Spark", .addedPosition = {0, 1, 0}};
  // The list gets copies, so effect can be changed and used again: 0 is plain, 1 is attached, 2 is
  // kept, and 3 sits at the bone "root".
  glow.effects.push_back(effect);
  effect.attach = true;
  glow.effects.push_back(effect);
  effect.keep = true;
  effect.attach = false;
  glow.effects.push_back(effect);
  glow.effects.push_back({.path = "Spark", .boneName = "root"});
  clip(Attack01, 1, {glow});
  AniEvent& ani = player();
  unit->object()->setPosition({2, 0, 0});
  ani.root->setPosition({0, 0, 2});
  begin(ani, Attack01);
  const std::vector<sAniEffect>& effects = ani.GetAniInfo(Attack01)->events[0]->effects;
  const auto isShown = [&](size_t i) { return effects[i].ps->object()->active(); };
  EXPECT_FALSE(isShown(0));
  play(0.14f);
  EXPECT_TRUE(isShown(0) && isShown(1) && isShown(2));
  EXPECT_NEAR(length(effects[0].ps->object()->worldPosition() - Vec3(2, 1, 0)), 0, 0.05f);
  EXPECT_NEAR(length(effects[3].ps->object()->worldPosition() - Vec3(2, 0, 2)), 0, 0.05f) << "at its bone";

  // The unit goes from x = 2 to x = 5 while the effects are showing. The plain one must stay where
  // it appeared.
  unit->SetInitialPosition({5, 0, 0}, {}, 1);
  play(0.04f);
  EXPECT_NEAR(effects[0].ps->object()->worldPosition().x, 2, 0.05f);
  EXPECT_NEAR(effects[1].ps->object()->worldPosition().x, 5, 0.05f) << "it follows";
  // With true, the speed is handed on to the effects as well.
  ani.SetAniSpeed(0.5f, true);
  EXPECT_EQ(effects[0].ps->speed, 0.5f);

  begin(ani, Idle01);
  EXPECT_FALSE(isShown(0) || isShown(1));
  EXPECT_TRUE(isShown(2)) << "it outlives its event";
  play(3);
  EXPECT_FALSE(isShown(2));

  begin(ani, Attack01);
  play(0.14f);
  // Destroying the unit has to take all its effects along, also those that aren't attached to it.
  destroy(unit->object());
  play(0.04f);
  EXPECT_TRUE(scenes::findAll<ParticleSystem>().empty());
}

TEST_F(AniEvents, SoundInEachPassOrOnce) {
  pack::Problems problems;
  const std::string tune =
      pack::makeTune(Json::parse(R"({"voices": [{"notes": "A4", "step": 4}]})"), "", problems);
  open("sound", "sound", "Swing.flac", tune);
  pack::UnitEvent step;
  step.frame = 3;
  step.sounds = {{.path = "Swing"}, {.path = "Swing", .once = true}};
  clip(Walk, 0.5f, {step}, 0, /*loop=*/true);
  AniEvent& ani = player();
  begin(ani, Walk);
  play(0.2f);
  EXPECT_EQ(voices::all().size(), 2u);
  play(1);
  // At 1.2 s the event at 0.1 s has come again at 0.6 and 1.1 s. The plain sound adds two voices
  // to the first two, the other one none.
  EXPECT_EQ(voices::all().size(), 4u);
  begin(ani, Idle01);
  begin(ani, Walk);
  play(0.2f);
  EXPECT_EQ(voices::all().size(), 6u) << "once for each time that it is played";
}

TEST_F(AniEvents, LetHeroesAndThoseWhoStandForThemSpeak) {
  pack::UnitEvent call;
  call.frame = 3;
  call.voices.push_back({.VoiceChar = eVOICECHAR::AttackLast, .VoiceId = 1});
  clip(Attack01, 1, {call});
  const auto speaker = [&](eLayer layer, int32_t standsFor) {
    play(9);  // calls of blows come with pauses
    // Set to 0 first, so a result of 0 means that nobody spoke.
    VoiceMgr::Instance()->CurVoicePlayingCharTableId = 0;
    AniEvent& ani = player(layer);
    // Belongs to the unit that player() has just made, so it can't be set sooner.
    unit->tableId = 3;
    unit->BaseVorhalTableId = standsFor;
    begin(ani, Attack01);
    play(0.2f);
    return VoiceMgr::Instance()->CurVoicePlayingCharTableId;
  };
  EXPECT_EQ(speaker(eLayer::Player, 0), 3);
  EXPECT_EQ(speaker(eLayer::Enemy, 0), 0);
  EXPECT_EQ(speaker(eLayer::Enemy, 5), 5);
  // Set last, since it holds for the rest of the test. In this kind of stage an enemy speaks with
  // its own id, 3, without standing for anyone.
  world->StageType = eSTAGETYPE::STAGE_PVP;
  EXPECT_EQ(speaker(eLayer::Enemy, 0), 3);
}

TEST_F(AniEvents, MoveTheUnitAsTheirRootMoves) {
  clip(Attack01, 1);
  AniEvent& ani = player();
  // Gives the opened clip a root that moves 3 along z within its one second. The cast is needed
  // because GetAniClip hands it out as const.
  const_cast<Motion*>(ani.GetAniClip(Attack01))->tracks = {{.bone = "root", .positions = {{}, {0, 0, 3}}}};
  unit->object()->setRotation(Quat::euler({0, 90, 0}));
  begin(ani, Attack01);
  ani.StartRootMotion(true);
  play(0.5f);
  // The bone stays put and the unit moves instead. Turned by 90 degrees, z becomes x, and half a
  // second makes 1.5 of the 3.
  EXPECT_EQ(ani.root->position(), Vec3());
  EXPECT_NEAR(unit->object()->position().x, 1.5f, 0.1f);
  ani.EndRootMotion();
  // If the root still led the unit, 0.2 s more would bring it to about 2.1.
  play(0.2f);
  EXPECT_NEAR(unit->object()->position().x, 1.5f, 0.1f);
}

}  // namespace
