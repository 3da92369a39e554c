#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerTargets)

Unit::Colliders PlayerTargets::GetTargetColliderList(bool onlyMainCollider) { return {}; }
Unit::Colliders PlayerTargets::GetTargetColliderListByAround(const Vec3& pos, float radius,
                                                             bool onlyMainCollider) {
  return {};
}
UnitCollider* PlayerTargets::GetMainTargetCollider(bool onlyEnemy, float checkDist, bool skipHasShieldTarget,
                                                   bool onlyAir) {
  return nullptr;
}
UnitCollider* PlayerTargets::GetRandomTargetCollider(bool onlyEnemy) { return nullptr; }
UnitCollider* PlayerTargets::GetRandomTargetColliderByAround(float radius) { return nullptr; }
Unit::Units PlayerTargets::GetEnemyList(bool onlyEnemy) { return {}; }
Unit::Units PlayerTargets::GetEnemyListByAbnormalAttr(EAttackAttr attr) { return {}; }
Unit::Colliders PlayerTargets::GetEnemyColliderList() { return {}; }
void PlayerTargets::SetMainTarget(Unit* target) { Super::SetMainTarget(target); }
Unit* PlayerTargets::GetHighestAggroUnit() { return this; }

void PlayerTargets::SetNextBattleAreaNavigator(const Vec3& nextBattleAreaPos) {}
void PlayerTargets::HideBattleAreaNavigator() {}
void PlayerTargets::AddEnemyNavigatorTarget() {}
void PlayerTargets::SetEnemyNavigatorTarget(int32_t index, Unit* target) {}
void PlayerTargets::SetEnemyNavigatorTarget(Unit* target) {}
void PlayerTargets::ClearEnemyNavigators() {}
void PlayerTargets::SetOtherObjectNavigator(Unit* otherObject) {}
void PlayerTargets::ClearOtherObjectNavigator() {}
void PlayerTargets::AddGateNavigator(EnemyGate* gate) {}
void PlayerTargets::ClearGateNavigator() {}
void PlayerTargets::CopyNextBattleAreaNavigator(const Player& player) {}
void PlayerTargets::CopyEnemyNavigators(const Player& player) {}
void PlayerTargets::CopyOtherObjectNavigator(const Player& player) {}

void PlayerTargets::LoadNavigators() {}
void PlayerTargets::UpdateEffTarget() {}
void PlayerTargets::ForgetTargeting() {
  checkKeepTargeting_ = false;
  checkKeepTargetingTime_ = 0;
}
