#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

class UnitBodies : public FightTest {
 protected:
  // Calls what an action does in each step.
  void steps(int32_t count, const std::function<void()>& step) {
    for (; count > 0; --count) {
      step();
      playFrame(time::kPhysicsStep);
    }
  }
};

TEST_F(UnitBodies, WalkInTheirOwnTimeAndStopAtWalls) {
  Fighter* unit = fighter(eLayer::Enemy, {});
  const auto walk = [&] { unit->cmptMovement->UpdatePosition({1, 0, 0}, unit->speed, true); };
  steps(50, walk);
  EXPECT_NEAR(unit->object()->position().x, 4, 0.01f);
  unit->holdPositionRef = 1;
  steps(10, walk);
  EXPECT_NEAR(unit->object()->position().x, 4, 0.01f);
  unit->holdPositionRef = 0;

  box(eLayer::Wall, {6, 1, 0}, {0.1f, 4, 10}, "Wall");
  steps(100, walk);
  EXPECT_NEAR(unit->object()->position().x, 5.55f, 0.05f);
  unit->SetInitialPosition({0, 0, 0}, {}, 1);
  play(0.04f);
  unit->object()->setPosition({9, 0, 0});  // 9 m within a step
  play(0.04f);
  EXPECT_LT(unit->object()->position().x, 6) << "whoever is too fast for the wall is stopped, too";
}

TEST_F(UnitBodies, StayOnTheLineThatTheyAreTiedTo) {
  Fighter* unit = fighter(eLayer::Enemy, {2, 0, 0});
  unit->SetLockAxis(Unit::eAxisType::X);
  steps(20, [&] { unit->cmptMovement->UpdatePosition({1, 0, 1}, 6, true); });
  EXPECT_NEAR(unit->object()->position().x, 2, 0.01f);
  EXPECT_GT(unit->object()->position().z, 1);

  unit->Dragged(fighter(eLayer::Player, {7, 0, -4}), 20);
  EXPECT_TRUE(unit->rigidBody->isKinematic);
  EXPECT_TRUE(playUntil([&] { return !unit->rigidBody->isKinematic; })) << "it comes as near as it can";
  EXPECT_NEAR(unit->object()->position().x, 2, 0.01f);
  EXPECT_LT(unit->object()->position().z, -2);
}

TEST_F(UnitBodies, JumpAndLand) {
  Fighter* unit = fighter(eLayer::Enemy, {});
  play(0.1f);
  ASSERT_TRUE(unit->isGrounded);
  unit->cmptJump->StartJump(8.0f, false, 0);
  EXPECT_FALSE(unit->isGrounded);
  float highest = 0;
  int32_t inAir = 0;
  while (!unit->isGrounded && ++inAir < 200) {
    unit->cmptJump->UpdateJump();
    playFrame(time::kPhysicsStep);
    highest = std::max(highest, unit->object()->position().y);
  }
  EXPECT_NEAR(highest, 8 * 8 / (2 * 9.81f), 0.15f);
  EXPECT_NEAR(inAir * time::kPhysicsStep, 2 * 8 / 9.81f, 0.08f);
  EXPECT_NEAR(unit->object()->position().y, 0, 0.02f);
  unit->cmptJump->UpdateJump();
  EXPECT_EQ(unit->cmptJump->m_jumpPower, unit->cmptJump->originalJumpPower) << "for one jump alone";

  unit->SetFallingRigidBody(true);  // without ever leaving the floor
  EXPECT_TRUE(playUntil([&] { return unit->isGrounded; }));
}

TEST_F(UnitBodies, FallOffLedges) {
  box(eLayer::Floor, {0, 1.5f, 0}, {4, 3, 4}, "Floor");
  Fighter* unit = fighter(eLayer::Enemy, {0, 3, 0});
  play(0.1f);
  EXPECT_TRUE(unit->isGrounded);
  steps(45, [&] { unit->cmptMovement->UpdatePosition({1, 0, 0}, 4, true); });
  EXPECT_FALSE(unit->isGrounded);
  EXPECT_TRUE(playUntil([&] { return unit->isGrounded; }));
  EXPECT_NEAR(unit->object()->position().y, 0, 0.02f);
}

TEST_F(UnitBodies, TheDeadNeitherStandNorStopAnybody) {
  Fighter* unit = fighter(eLayer::Enemy, {0, 2, 0});
  unit->SetFallingRigidBody(true);
  unit->curHp = 0;
  EXPECT_TRUE(playUntil([&] { return !unit->MainCollider->IsEnable(); }));
  EXPECT_TRUE(unit->rigidBody->isKinematic);
  unit->curHp = 1;
  unit->Activate();
  EXPECT_TRUE(unit->MainCollider->IsEnable() && !unit->rigidBody->isKinematic);
}

TEST_F(UnitBodies, TurnTowardWhatTheyAreTold) {
  Fighter* unit = fighter(eLayer::Player, {});
  auto* turning = unit->cmptRotate.get();
  turning->UpdateRotation({1, 5, 0}, true, 1);
  EXPECT_NEAR(unit->object()->forward().x, 1, 0.01f) << "players don't look up";
  turning->LookAtTarget({0, 0, 5}, 4);
  play(0.1f);
  EXPECT_GT(unit->object()->forward().x, 0.1f) << "bit by bit";
  play(0.5f);
  EXPECT_NEAR(unit->object()->forward().z, 1, 0.01f);
  unit->object()->setWorldRotation(Quat::euler({0, 180, 0}));
  play(0.3f);
  EXPECT_NEAR(unit->object()->forward().z, -1, 0.01f) << "a turn that has ended holds nobody";
}

TEST_F(UnitBodies, SpeedsAddUp) {
  Fighter* unit = fighter(eLayer::Enemy, {});
  unit->SetSpeed(10);
  unit->SetSpeedRateByBuff(0.2f, true, true);
  unit->SetSpeedRateBySprint(0.5f);
  EXPECT_FLOAT_EQ(unit->speed, 17);
  unit->SetTemporarySpeedRate(0.1f);
  EXPECT_FLOAT_EQ(unit->speed, 18.7f);
  unit->SetTemporarySpeedRate(0);
  EXPECT_FLOAT_EQ(unit->speed, 12);
  unit->SetSpeedRateByBuff(-3, true, true);
  EXPECT_EQ(unit->speed, 0);
}

TEST_F(UnitBodies, SuperArmourIsGivenBackByItsNumber) {
  using enum Unit::eSuperArmor;
  Fighter* unit = fighter(eLayer::Enemy, {});
  unit->ForceSetSuperArmor(None);
  EXPECT_EQ(unit->SetSuperArmor(Lv1), 1u);
  EXPECT_EQ(unit->SetSuperArmor(Lv2), 2u);
  EXPECT_EQ(unit->SetSuperArmor(Lv1), 0u) << "lower";
  unit->RestoreSuperArmor(2);
  EXPECT_EQ(unit->CurrentSuperArmor, Lv1);
  unit->RestoreSuperArmor(1);
  EXPECT_EQ(unit->CurrentSuperArmor, None);

  unit->curShield = 10;
  EXPECT_EQ(unit->SetSuperArmor(Lv1), 0u);
  EXPECT_EQ(unit->CurrentSuperArmor, Lv2) << "the shield's";
  EXPECT_EQ(unit->SetSuperArmor(Invincible), 1u);
}

TEST_F(UnitBodies, ComeIntoPlayAsNew) {
  Fighter* unit = fighter(eLayer::Enemy, {});
  unit->attacker = unit;
  unit->MarkingInfo.DmgRatio = 3;
  unit->TemporaryInvincible = unit->isDying = true;
  unit->Deactivate();
  EXPECT_FALSE(unit->IsActivate());
  unit->Activate();
  EXPECT_TRUE(unit->IsActivate());
  EXPECT_FALSE(unit->attacker || unit->TemporaryInvincible || unit->isDying);
  EXPECT_EQ(unit->MarkingInfo.DmgRatio, 1);
}

}  // namespace
