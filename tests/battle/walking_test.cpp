/*
 * Checks when an enemy's walks, holds and gate death begin and end, in a fight of one hero and one
 * enemy. SetUp names the clips and places both fighters; each test then adds the action it needs
 * through learn, commands it and lets the time run. The hero stands 6 m ahead of the enemy, so
 * results can be read from positions and from isPlaying.
 */
#include "battle/enemy/actions/walking.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/actions/common_actions.h"
#include "battle/enemy/enemy_kinds.h"
#include "battle/unit/AniEvent.h"
#include "support/fight_fixture.h"

namespace {

class Walking : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Attack01, 0.5f, {strike(0.2f, 3)});
    clip(eAnimation::RunBack, 0.6f, {}, 0, true);
    for (const eAnimation ani : {eAnimation::Hit, eAnimation::Stun, eAnimation::Die}) clip(ani, 0.4f);
    hero = fighter(eLayer::Player, {0, 0, 6});
    one = fighter(eLayer::Enemy, {});
    // CirclesForAWhile reckons with this speed: one second at 2 m/s is 2 m aside.
    one->backwardSpeed = 2;
  }
  // Adding the component is not enough: the action system has to know the action as well before a
  // command can start it.
  template <class T>
  T* learn() {
    T* action = one->object()->add<T>();
    one->actionSystem->AddAction(action);
    return action;
  }
  Vec3 where() const { return one->object()->worldPosition(); }
  float distance() const { return length(hero->object()->worldPosition() - where()); }

  Fighter* hero = nullptr;
  Fighter* one = nullptr;
};

TEST_F(Walking, EndsInReach) {
  const auto* walk = learn<ActionMoveToTarget>();
  learn<ActionAttack>();
  const auto to = [](eActionCommand reach, bool atItsPlace) {
    const auto how = std::make_shared<ActionParamAI>();
    how->distCommand = reach;
    how->posByTargetDir = atItsPlace;
    return how;
  };
  const struct {
    const char* what;
    ActionParamPtr how;
    float from, to;
  } cases[] = {{"as far as its attack reaches", to(eActionCommand::Attack01, false), 2.8f, 3},
               {"until they touch", to(eActionCommand::None, false), 0.7f, 0.85f},
               {"without further words", nullptr, 0.7f, 0.85f},
               {"to a place around its target", to(eActionCommand::None, true), 0.7f, 1.9f}};
  for (const auto& [what, how, from, upTo] : cases) {
    // The walk before has left it close to the hero, so without this the next one would begin
    // where it should end.
    one->SetInitialPosition({0, 0, 0}, {}, 1);
    one->CommandAction(eActionCommand::MoveToTarget, how);
    EXPECT_TRUE(walk->isPlaying) << what;
    EXPECT_TRUE(playUntil([&] { return !walk->isPlaying; })) << what;
    EXPECT_GE(distance(), from) << what;
    EXPECT_LE(distance(), upTo) << what;
  }

  one->SetInitialPosition({0, 0, 0}, {}, 1);
  // The box is 0.4 m deep around z = 3, so its near side is at 2.8; on a free way the walk would
  // go on to about 5.2.
  box(eLayer::EnvObject, {0, 1, 3}, {4, 2, 0.4f});
  one->CommandAction(eActionCommand::MoveToTarget);
  EXPECT_TRUE(playUntil([&] { return !walk->isPlaying; }));
  EXPECT_LT(where().z, 2.8f) << "what stands in the way ends it";

  hero->Deactivate();
  one->CommandAction(eActionCommand::MoveToTarget);
  EXPECT_FALSE(walk->isPlaying) << "there is nobody to go to";
}

TEST_F(Walking, CirclesForAWhile) {
  const auto* creep = learn<ActionHangingAround>();
  const auto how = std::make_shared<ActionParamHangingAround>();
  // With both limits equal the length is not left to chance, which lets the bounds below be
  // narrow.
  how->minDuration = how->maxDuration = 3;
  how->directions = {eDirection::Left, eDirection::Right};
  one->CommandAction(eActionCommand::HangingAround, how);
  play(1);
  EXPECT_NEAR(std::abs(where().x), 2, 0.1f);
  EXPECT_NEAR(where().z, 0, 0.1f) << "straight aside, however it turns to its target";
  EXPECT_EQ(one->aniEvent->curAniType, eAnimation::RunBack);
  float seconds = 1;
  // One second has been played already, hence the start at 1. The limit of 9 keeps a walk that
  // doesn't end from hanging the test.
  for (; creep->isPlaying && seconds < 9; seconds += 0.02f) play(0.02f);
  EXPECT_GE(seconds, 2.9f);
  EXPECT_LE(seconds, 4.1f) << "with one pause of a second at the most";
  // Three seconds at 2 m/s make 6 m: 4 m one way and 2 m back leave it about 2 m from the start.
  EXPECT_LT(std::abs(where().x), 3) << "after 4 m it has drawn the other direction";

  box(eLayer::Wall, {where().x, 1, where().z + 1}, {20, 2, 0.2f});
  // The 3 s set above still hold, so an end within 0.3 s can't come from the time running out.
  how->directions = {eDirection::Forward};
  one->CommandAction(eActionCommand::HangingAround, how);
  play(0.3f);
  EXPECT_FALSE(creep->isPlaying) << "a wall ends it";
}

TEST_F(Walking, StandsWhereASkillHoldsIt) {
  auto* held = learn<ActionForPlayerSkill>();
  const auto how = std::make_shared<ActionParamForPlayerSkill>();
  how->attacker = hero;
  how->state = ActionParamForPlayerSkill::eState::Stun;
  one->CommandAction(eActionCommand::ActionForPlayerSkill, how);
  EXPECT_TRUE(one->isLockDie && one->rigidBody->isKinematic);
  play(1);
  EXPECT_TRUE(held->isPlaying);
  held->EndImmediate();
  play(0.1f);
  EXPECT_FALSE(held->isPlaying || one->isLockDie || one->rigidBody->isKinematic);
}

TEST_F(Walking, AGateBreaksOnce) {
  auto* end = learn<ActionGateDie>();
  int32_t ends = 0;
  end->OnEndCallback.add(Callback<void()>::unowned([&] { ++ends; }));
  one->CommandAction(eActionCommand::Die);
  EXPECT_LE(one->curHp, 0);
  // The clip of Die lasts 0.4 s, so at 0.35 s the end must still be pending.
  play(0.35f);
  EXPECT_TRUE(end->isPlaying);
  play(1.5f);
  EXPECT_FALSE(end->isPlaying);
  EXPECT_EQ(ends, 1);
}

}  // namespace
