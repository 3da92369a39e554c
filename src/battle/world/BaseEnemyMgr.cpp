#include "battle/world/BaseEnemyMgr.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(BaseEnemyMgr)
void BaseEnemyMgr::AddEnemy(Unit* enemy) {}
auto BaseEnemyMgr::GetActiveEnemies(Unit* mine) -> Units { return {}; }
auto BaseEnemyMgr::GetAllActiveUnit(Unit* mine) -> Units { return {}; }
auto BaseEnemyMgr::GetMarkingEnemies(Unit::eMarkingType markingType) -> Units { return {}; }
auto BaseEnemyMgr::IsAllMonsterDeactive() const -> bool { return {}; }
auto BaseEnemyMgr::HasFloatingEnemy() -> bool { return {}; }
auto BaseEnemyMgr::GetCenterPosOfEnemies(Unit* mine) -> Vec3 { return {}; }
void BaseEnemyMgr::SortListTargetByNearDistance(Unit* unit, Units& listTarget) const {}
auto BaseEnemyMgr::GetNearestTarget(Unit* mine, bool onlyEnemy, bool skipHasShieldTarget, bool onlyAir,
                                    float vision) -> Unit* {
  return {};
}
auto BaseEnemyMgr::GetNearestTarget(Unit* unit, Units listTarget) -> Unit* { return {}; }
auto BaseEnemyMgr::GetNearestTarget(Unit* mine, float dist, float angle) -> Unit* { return {}; }
auto BaseEnemyMgr::GetEvadedTarget(Unit* mine) -> Unit* { return {}; }
void BaseEnemyMgr::PauseAll(Unit* exceptUnit) {}
void BaseEnemyMgr::ResumeAll() {}
void BaseEnemyMgr::SetSpeedRateAll(float aniSpeedRate) {}
void BaseEnemyMgr::AllEnemyRetarget() {}
