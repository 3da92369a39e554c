// What blows of each kind do to who takes them, from the blow until it stands again.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/enemy/Enemy.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "support/fight_fixture.h"

namespace {

using enum eAnimation;
using HitState = ActionHit::eState;

// Sets one enemy with its real hit action before a hero. Blows are sent as events, and the tests
// read the enemy's state, animation and height while the clock runs.
class Reactions : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // Takes the chance out of the damage, so that each run goes alike.
    battle->MinDmgRndRatio = battle->MaxDmgRndRatio = 1;
    for (const eAnimation state : {Hit, FloatingStart, FloatingHit, FloatingFall, FloatingEnd, Bounding, Down,
                                   DownHit, StandUp, KnockBack, Die, DownDie})
      clip(state, 0.3f);
    // These states outlast their 0.3 s clip: Stun holds for stunDuration, and DownIdle fills the 3
    // s between Down and StandUp.
    for (const eAnimation state : {Floating, DownIdle, Stun}) clip(state, 0.3f, {}, 0, true);
    client->Monsters.fill({{.ID = 1, .MaxHP = 1000, .ModelPb = "Test/Fighter_G", .Scale = 1}});
    hero = fighter(eLayer::Player, {});
    enemy = monster(1, {0, 0, 1.5f});
    enemy->stunDuration = 1.5f;
    reaction = enemy->actionSystem->GetAction<ActionHit>(eActionCommand::Hit);
    play(0.1f);  // until it stands
  }

  // Aims the event straight at the enemy's collider, so the reach and timing of a real attack play
  // no part.
  void strike(eBehaviour behaviour, float power = 10) {
    AttackEvent evt;
    evt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
    evt.sender = hero;
    evt.aniEvent = std::make_shared<sAniEvent>();
    evt.aniEvent->behaviour = behaviour;
    evt.atkPower = power;
    evt.atkDir = eAttackDirection::Around;
    evt.listTargetCollider = {enemy->MainCollider};
    EventMgr::Instance()->SendEvent(evt);
  }
  // What it shows one after the other until it has recovered, and how long that takes.
  std::vector<eAnimation> shown(float& seconds) {
    // Looks once per physics step and notes an animation only when it differs from the last one
    // noted. It stops when another action takes over, or after 20 s, so that a reaction that never
    // ends fails the test instead of hanging it.
    std::vector<eAnimation> all;
    for (seconds = 0; enemy->actionSystem->peek() == reaction && seconds < 20;
         seconds += time::kPhysicsStep) {
      if (const eAnimation now = enemy->aniEvent->curAniType; all.empty() || all.back() != now)
        all.push_back(now);
      play(time::kPhysicsStep);
    }
    return all;
  }
  float height() const { return enemy->object()->worldPosition().y; }

  Ref<Fighter> hero;
  Ref<Enemy> enemy;
  Ref<ActionHit> reaction;
};

TEST_F(Reactions, EachKindOfBlowHasItsOwn) {
  // FastFallAttack and BoundingAttack are plain hits here because the enemy stands on the ground.
  // The times follow from the clips: lying down takes 0.3 + 3 + 0.3 = 3.6 s, and a stun takes the
  // 1.5 s of stunDuration.
  const struct {
    eBehaviour blow;
    HitState state;
    std::vector<eAnimation> shows;
    float seconds;
  } cases[] = {
      {eBehaviour::Attack, HitState::Normal, {Hit}, 0.3f},
      {eBehaviour::SpecialAttack, HitState::Normal, {Hit}, 0.3f},
      {eBehaviour::FastFallAttack, HitState::Normal, {Hit}, 0.3f},
      {eBehaviour::BoundingAttack, HitState::Normal, {Hit}, 0.3f},
      {eBehaviour::DownAttack, HitState::Down, {Down, DownIdle, StandUp}, 3.6f},
      {eBehaviour::KnockBackAttack, HitState::KnockBack, {KnockBack}, 0.3f},
      {eBehaviour::StunAttack, HitState::Stun, {Stun}, 1.5f},
      {eBehaviour::GroggyAttack, HitState::Stun, {Stun}, 1.5f},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(enumName(c.blow));
    strike(c.blow);
    EXPECT_EQ(reaction->State, c.state);
    float seconds = 0;
    // Running the reaction to its end also leaves the enemy recovered for the next case.
    EXPECT_EQ(shown(seconds), c.shows);
    EXPECT_NEAR(seconds, c.seconds, 0.1f);
  }
}

TEST_F(Reactions, WhoIsThrownUpLandsLiesAndStandsUp) {
  strike(eBehaviour::UpperAttack);
  float seconds = 0;
  EXPECT_EQ(shown(seconds),
            (std::vector{FloatingStart, Floating, FloatingFall, FloatingEnd, DownIdle, StandUp}));
  EXPECT_NEAR(height(), 0, 0.05f);

  strike(eBehaviour::UpperAttack);
  ASSERT_TRUE(playUntil([&] { return height() > 1; }));
  // The same blow that is a plain hit on the ground throws the enemy down when it is in the air.
  strike(eBehaviour::FastFallAttack);
  EXPECT_EQ(shown(seconds), (std::vector{FloatingHit, Bounding, DownIdle, StandUp})) << "it bounces";
}

TEST_F(Reactions, WhoLosesItsLastLifeInTheAirDiesOnTheGround) {
  strike(eBehaviour::UpperAttack);
  ASSERT_TRUE(playUntil([&] { return height() > 1; }));
  strike(eBehaviour::Attack, 5000);
  EXPECT_EQ(enemy->curHp, 0);
  // The life is gone but the state stays Float, since death has to wait until the body has come
  // down.
  EXPECT_EQ(reaction->State, HitState::Float);
  // The hit action gives way only at the end of the fall, so height and animation are read after
  // that.
  ASSERT_TRUE(playUntil([&] { return enemy->actionSystem->peek() != reaction; }));
  EXPECT_NEAR(height(), 0, 0.05f);
  EXPECT_EQ(enemy->aniEvent->curAniType, DownDie);
}

TEST_F(Reactions, LeaveNothingBehindHoweverOften) {
  using enum eBehaviour;
  constexpr eBehaviour kBlows[] = {Attack,         UpperAttack, KnockBackAttack, SpecialAttack, DownAttack,
                                   BoundingAttack, StunAttack,  GroggyAttack,    FastFallAttack};
  size_t before = 0;
  for (size_t i = 0; i < 1000; ++i) {
    enemy->Activate();
    strike(kBlows[i % std::size(kBlows)], 1);
    play(2 * time::kPhysicsStep);
    // Cuts each reaction off after two steps, so what it has started must be cleaned up without
    // its normal end.
    enemy->Deactivate();
    const size_t now = things();
    // The first round of the nine blows may still create things that are kept for reuse, so the
    // count is taken anew up to i = 8. From i = 9 on it must not change.
    if (i < std::size(kBlows)) before = now;
    ASSERT_EQ(now, before) << "after " << i;
  }
}

}  // namespace
