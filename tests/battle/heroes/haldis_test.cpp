/*
 * Tries Haldis's skills one at a time: a whirl that draws enemies in, a counter, a combo that
 * changes its target, a teleport, blows in the air and an evade that slows those nearby. SetUp
 * gives the clips round lengths and sets the battle values that the skills read, then places a
 * plain fighter as hero. The tests learn a skill, give its command and check places, visibility
 * and the running action at chosen moments. OnUpdating stands for what reaches a running skill
 * from outside, such as a blow taken during the counter.
 */
#include "assets/config/battle_config.h"
#include "core/FSaveData.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class ChimneySweep : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    battle->BlackholeMinSpeed = 6;
    battle->BuffDuration = 3;
    // Set again before each test because the save data is one shared instance, and the counter
    // test leaves this switched off.
    FSaveData::Instance()->AutoTargetingSkill = true;
    for (const eAnimation blow : {ChargingStart, ChargingAttack, ChargeEnd}) clip(blow, 0.4f);
    clip(CounterAttack, 0.6f, {strike(0.4f)}, 0.3f);
    clip(ComboAttack, 1);
    clip(AirAttack01, 1);
    for (const eAnimation fall : {Jump02, Jump03}) clip(fall, 0.2f);
    for (const eAnimation other : {Counter, Dash, BackDash, EvadeDouble}) clip(other, 0.5f, {}, 0.3f);
    hero = fighter(eLayer::Player, {});
  }
};

TEST_F(ChimneySweep, DrawsAllInWhileSheWhirls) {
  const Fighter* drawn = fighter(eLayer::Enemy, {5, 0, 0});
  const Fighter* outside = fighter(eLayer::Enemy, {0, 0, 12});
  Fighter* firm = fighter(eLayer::Enemy, {-5, 0, 0});
  // An immune enemy stands as far away as the one that is drawn, so only the immunity can make the
  // difference.
  firm->immune = true;
  ActionSelectSkillBase* whirl = learn("ActionHaldisChargeAttack", 1);
  // Starts the whirl and changes its options while it is already running, then returns the time
  // from OnUpdating to the end. Turns are handed over in hundredths: 3 becomes 0.03.
  const auto lengthWith = [&](float turns, float reach) {
    EXPECT_TRUE(hero->CommandAction(Do::ChargingAttack));
    play(0.2f);
    whirl->SetAddAction = reach > 0;  // as an option does
    whirl->AddActionValue1 = turns / 100;
    whirl->AddActionValue2 = reach;
    whirl->OnUpdating(nullptr);
    const double before = time::now();
    EXPECT_TRUE(playUntil([&] { return !isDoing(Do::ChargingAttack); }));
    return static_cast<float>(time::now() - before);
  };
  // Beginning, one turn and end last 0.4 s each, which makes 1.2 s. Three added turns below make
  // it 2.4 s.
  EXPECT_NEAR(lengthWith(0, 0), 1.2f, 0.1f) << "one turn between beginning and end";
  EXPECT_NEAR(placeOf(drawn).x, 5, 0.1f);
  EXPECT_NEAR(lengthWith(3, 7), 2.4f, 0.15f);
  // The reach of 7 takes in the enemy at 5 but not the one at 12. In the first round the reach was
  // 0 and nobody moved, so both rounds can use the same enemies.
  EXPECT_LT(placeOf(drawn).x, 2.2f);
  EXPECT_GT(placeOf(drawn).x, 1) << "not into her";
  EXPECT_NEAR(placeOf(outside).z, 12, 0.1f);
  EXPECT_NEAR(placeOf(firm).x, -5, 0.1f);
}

TEST_F(ChimneySweep, VanishesFromTheFirstBlowAndAnswersIt) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  ActionBase* counter = learn("ActionHaldisCounterAttack");
  for (const bool aims : {true, false}) {
    SCOPED_TRACE(aims);
    FSaveData::Instance()->AutoTargetingSkill = aims;
    hero->SetInitialPosition({}, {}, 1);
    ASSERT_TRUE(hero->CommandAction(Do::HoldingDefBtnAttack));
    play(0.2f);
    EXPECT_TRUE(hero->IsShowMesh);
    // The pause sits in the loop's step, so it also follows the second blow. The mesh is then
    // checked 0.38 s after the first blow, but only 0.24 s after the second.
    for (int32_t blow = 0; blow < 2; ++blow, play(0.14f)) {
      counter->OnUpdating(nullptr);
      EXPECT_FALSE(hero->IsShowMesh);
    }
    play(0.1f);
    EXPECT_TRUE(hero->IsShowMesh) << "the second blow doesn't begin it anew";
    // With aiming on she comes out at the edge of the enemy's collider; with it off she stays
    // where she was.
    EXPECT_NEAR(placeOf(hero).z, aims ? 6 - enemy->GetColliderRadius() : 0, 0.5f);
    play(0.5f);
    EXPECT_FALSE(isDoing(Do::HoldingDefBtnAttack));
    EXPECT_TRUE(hero->checkRayCollision);
  }
  EXPECT_LT(enemy->curHp, enemy->maxHp);

  hero->CommandAction(Do::HoldingDefBtnAttack);
  // The blow hides her and the cancel follows before any time passes, so the cancel must show her
  // again by itself.
  counter->OnUpdating(nullptr);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_TRUE(hero->IsShowMesh) << "whoever is cancelled is there again";
}

TEST_F(ChimneySweep, GoesForTheNextOneWhenTheFirstIsDown) {
  Fighter* first = fighter(eLayer::Enemy, {0, 0, 2});
  fighter(eLayer::Enemy, {-4, 0, 0});
  learn("ActionHaldisWildComboAttack");
  ASSERT_TRUE(hero->CommandAction(Do::AttackDuringAttack));
  play(0.2f);
  EXPECT_GT(hero->object()->forward().z, 0.9f);
  // Down in the middle of the combo: without health and no longer active. The other enemy stands
  // at x -4, so she has to turn from forward to her left.
  first->curHp = 0;
  first->Deactivate();
  play(0.2f);
  EXPECT_LT(hero->object()->forward().x, -0.9f);
}

TEST_F(ChimneySweep, TakesAnotherChimneyToHerTarget) {
  const ActionBase* teleport = learn("ActionHaldisTeleport");
  hero->CommandAction(Do::Teleport);
  play(0.1f);
  EXPECT_TRUE(hero->IsShowMesh);
  EXPECT_FALSE(isDoing(Do::Teleport)) << "nobody is there";

  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  ASSERT_TRUE(hero->CommandAction(Do::Teleport));
  play(0.06f);
  EXPECT_FALSE(hero->IsShowMesh);
  // The first use found nobody and fell back on a dash as the next action. That must not stay
  // behind for the second use.
  EXPECT_EQ(teleport->nextAction, Do::None) << "the dash belonged to the first time";
  play(0.4f);
  EXPECT_TRUE(hero->IsShowMesh);
  // One unit behind the enemy, measured against its own forward direction.
  EXPECT_LT(length(placeOf(hero) - (placeOf(enemy) - enemy->object()->forward())), 0.6f);
}

// Whoever strikes right above the ground lands at once, however long the blow before lasted.
TEST_F(ChimneySweep, LandsInsteadOfHoveringAboveTheGround) {
  // Two different jump combos have to keep the same landing rule, so both go through the same
  // steps.
  for (const char* name : {"ActionHaldisJumpComboAttack", "ActionPernelJumpComboAttack"}) {
    SCOPED_TRACE(name);
    learn(name);
    // The high strike comes first on purpose: its clip of 1 s is the long blow that must not delay
    // the landing of the low strike after it.
    for (const float height : {4.0f, 0.25f}) {
      hero->SetInitialPosition({0, height, 0}, {}, 1);
      hero->isGrounded = false;
      ASSERT_TRUE(hero->CommandAction(Do::JumpAttack));
      play(0.1f);
      EXPECT_EQ(hero->aniEvent->curAniType, height > 1 ? AirAttack01 : Jump03);
      // Only the high strike is waited for here. The low one is given 0.35 s in all, far less than
      // the air attack's 1 s.
      EXPECT_TRUE(height < 1 || playUntil([&] { return !isDoing(Do::JumpAttack); }));
    }
    play(0.25f);
    EXPECT_FALSE(isDoing(Do::JumpAttack));
    hero->actionSystem->RemoveAction(Do::JumpAttack);
  }
}

TEST_F(ChimneySweep, LeavesSootInTheEyesOfThoseNearHer) {
  const Fighter* near = fighter(eLayer::Enemy, {0, 0, 3});
  const Fighter* far = fighter(eLayer::Enemy, {0, 0, 9});
  learn("ActionHaldisExtreamEvade", 5);
  const float before = near->speed;
  ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
  play(0.2f);
  EXPECT_LT(near->speed, before * 0.1f);
  EXPECT_EQ(far->speed, before);
  play(4);
  // Compared exactly: the old speed has to come back as it was, not nearly. The wait is longer
  // than the 3 s of BuffDuration set in SetUp.
  EXPECT_EQ(near->speed, before);
}

}  // namespace
