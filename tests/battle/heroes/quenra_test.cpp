/*
 * Checks how Quenra's skills answer to time and to further presses: blows held back, spins and
 * chains counted from the learnt values, a counter that waits, and a hook that pulls her along.
 * The tests start an action by command and then call OnUpdating on it by hand, which stands for
 * the next press, a release or a hit depending on the skill. What was played is read from the
 * animation events, clip by clip.
 */
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/UnitCollider.h"
#include "engine/time/clock.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Clips = std::vector<eAnimation>;

class QuenraMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const eAnimation blow :
         {Attack01, Attack02, Attack03, ChargingStart, ChargingAttack, ChargeEnd, RushAttack,
          RushAttackRepeat, RushAttackRepeat2, RushAttackRepeatFinish, CounterAttack, EvadeDouble_2, Dash})
      clip(blow, 0.5f, {strike(0.4f)}, 0.3f);
    clip(EvadeDouble, 1, {}, 0.3f);
    // Waiting poses loop and have no strike, so they last until the action itself moves on.
    for (const eAnimation waiting : {Attack02_Loop, Attack03_Loop, Counter}) clip(waiting, 0.4f, {}, 0, true);
    hero = fighter(eLayer::Player, {});
  }
  // What she plays one after the other, a press in each step if `presses`.
  Clips playAll(float seconds, bool presses = false) {
    Clips played;
    for (float left = seconds; left > 0; left -= time::kPhysicsStep) {
      ActionBase* action = hero->actionSystem->peek();
      if (!action) break;
      const float at = hero->aniEvent->normalizedTime;
      if (played.empty() || played.back() != hero->aniEvent->curAniType || at < before_)
        played.push_back(hero->aniEvent->curAniType);
      before_ = at;
      if (presses) action->OnUpdating(nullptr);
      play(time::kPhysicsStep);
    }
    return played;
  }
  float ratio(eAnimation clip) const { return hero->aniEvent->GetFirstAttackEvent(clip)->atkRatio; }

 private:
  float before_ = 0;
};

TEST_F(QuenraMoves, HoldBackABlow) {
  auto* action = learn("ActionQuenraComboAttack", 20, 50);
  auto* combo = dynamic_cast<ChargedCombo*>(action);
  // The learnt 20 and 50 are percentages added to the blow: 0.5 s held gives 1, 1.5 s gives 1.2
  // and 2.5 s gives 1.5.
  const struct {
    double held;
    float ratio;
  } cases[] = {{0.5, 1}, {1.5, 1.2f}, {2.5, 1.5f}};
  for (const auto& [held, expected] : cases) {
    SCOPED_TRACE(held);
    ASSERT_TRUE(hero->CommandAction(Do::Attack01));
    combo->StartCharging();
    play(0.4f);
    EXPECT_EQ(hero->aniEvent->curAniType, Attack02_Loop);
    play(3);
    EXPECT_EQ(hero->aniEvent->curAniType, Attack02_Loop) << "for as long as it is held";
    // The length of the hold is read from this clock and not from the played seconds. By now 3.4 s
    // have been played, yet the first case still expects the ratio for 0.5 s.
    clock::advance(TimeSpan::fromSeconds(held));
    combo->EndCharging();
    play(0.1f);
    EXPECT_EQ(hero->aniEvent->curAniType, Attack02);
    EXPECT_FLOAT_EQ(ratio(Attack02), expected);
    play(1);
    hero->CommandAction(Do::Attack01);  // the last one, so that the next round begins anew
    // The bonus belongs to the held blow alone; the one after it strikes with the plain ratio.
    EXPECT_FLOAT_EQ(ratio(Attack03), 1);
    play(1);
  }

  hero->CommandAction(Do::Attack01);
  combo->StartCharging();
  play(0.4f);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_FALSE(combo->IsCharging());
}

TEST_F(QuenraMoves, LetGoOfAHeldBlowWhenTheGamePauses) {
  auto* combo = dynamic_cast<ChargedCombo*>(learn("ActionQuenraComboAttack"));
  hero->CommandAction(Do::Attack01);
  combo->StartCharging();
  play(0.4f);
  world->IsPause = true;
  // A release during the pause must still count, or she would stand in the loop after it. The
  // action is gone 0.1 s later, too soon for the 0.5 s Attack02 to have been played out.
  combo->EndCharging();
  world->IsPause = false;
  play(0.1f);
  EXPECT_FALSE(combo->IsCharging());
  EXPECT_FALSE(hero->actionSystem->peek());
}

// The last turn gives way to the end at once.
TEST_F(QuenraMoves, SpinAsOftenAsTheRowSays) {
  ActionBase* spin = learn("ActionQuenraChargeAttack", 2.7f);
  hero->CommandAction(Do::ChargingAttack);
  play(0.1f);
  spin->OnUpdating(nullptr);
  // Only 0.14 s have passed by now, so ChargingStart is still running and becomes the first entry
  // of the list.
  play(0.04f);
  EXPECT_EQ(playAll(3), (Clips{ChargingStart, ChargingAttack, ChargingAttack, ChargeEnd}));
}

// As with the spin, the last press brings the end.
TEST_F(QuenraMoves, HandOnAsManyBlowsAsTheRowSays) {
  learn("ActionQuenraChainRushAttack", 3);
  hero->CommandAction(Do::RushAttack);
  EXPECT_EQ(playAll(3, true),
            (Clips{RushAttack, RushAttackRepeat, RushAttackRepeat2, RushAttackRepeatFinish}));
  // The old action has to go first, so that the command finds the one with the new value. With 3
  // there are two repeats and a finish after the opening blow, with 0 the finish follows directly.
  hero->actionSystem->RemoveAction(Do::RushAttack);
  learn("ActionQuenraChainRushAttack", 0);
  hero->CommandAction(Do::RushAttack);
  EXPECT_EQ(playAll(3, true), (Clips{RushAttack, RushAttackRepeatFinish}));
}

TEST_F(QuenraMoves, AnswerTheFirstHitAlone) {
  ActionBase* counter = learn("ActionQuenraCounterAttack", 0, 0, 0.5f);
  hero->CommandAction(Do::HoldingDefBtnAttack);
  // The two checks at 2.9 s and 3.1 s enclose a waiting time of about three seconds.
  play(2.9f);
  EXPECT_EQ(hero->actionSystem->peek(), counter);
  play(0.2f);
  EXPECT_NE(hero->actionSystem->peek(), counter) << "nobody came";

  hero->CommandAction(Do::HoldingDefBtnAttack);
  play(1);
  counter->OnUpdating(nullptr);
  play(0.3f);
  // A second hit during the answer changes nothing: the clip stays CounterAttack, and its ratio is
  // 1 plus the learnt third value of 0.5.
  counter->OnUpdating(nullptr);
  EXPECT_EQ(hero->aniEvent->curAniType, CounterAttack);
  EXPECT_FLOAT_EQ(ratio(CounterAttack), 1.5f);
  play(0.3f);
  EXPECT_NE(hero->actionSystem->peek(), counter);
}

TEST_F(QuenraMoves, HaulHerToHerTarget) {
  learn("ActionQuenraHookAttack", 1);
  // Starts from the origin each time and returns how far along z she ended. She must still be
  // there after 0.25 s, since she is pulled only once the hook has arrived.
  const auto pull = [&] {
    hero->SetInitialPosition({}, {}, 1);
    EXPECT_TRUE(hero->CommandAction(Do::Teleport));
    play(0.25f);
    EXPECT_LT(length(hero->object()->worldPosition()), 0.1f) << "only the hook flies yet";
    play(1.5f);
    return hero->object()->worldPosition().z;
  };
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 8});
  EXPECT_NEAR(pull(), 8 - 0.4f - 1.5f, 0.2f) << "a post's length before it";
  SceneObject* wall = box(eLayer::Wall, {0, 1, 5}, {6, 2, 1});
  // The wall is 1 deep around z = 5, so its near face is at 4.5, and she stops 1.5 before it at 3.
  EXPECT_NEAR(pull(), 4.5f - 1.5f, 0.2f) << "before the wall";
  destroy(wall);
  // By the same sum as before she would end at 1.2 - 0.4 - 1.5 = -0.7, which is behind her start.
  // She has to stay where she is instead.
  enemy->SetInitialPosition({0, 0, 1.2f}, {}, 1);
  EXPECT_GT(pull(), -0.05f) << "never away from it";
}

}  // namespace
