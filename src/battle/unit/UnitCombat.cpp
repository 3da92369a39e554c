/*
 * Registers UnitCombat and defines its targeting, striking and marking methods with bodies that
 * change nothing. Targets, places around a unit and abnormal states stay as they were, and the
 * queries answer with false, 0, a null pointer or a default Vec3 whatever they are given.
 */
#include "battle/unit/UnitCombat.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitCombat)
void UnitCombat::SetMainTarget(Unit* target) {}
void UnitCombat::Retarget() {}
void UnitCombat::SetListTarget(const Units& targets) {}
void UnitCombat::RemoveTarget(Unit* target) {}
void UnitCombat::SetEvadedTarget(Unit* target) {}
// The result is a null pointer, so a caller has to test it before use; the same goes for
// GetNearestColliderFromPos.
auto UnitCombat::GetAliveHitTarget() const -> Unit* { return {}; }
auto UnitCombat::GetNearestColliderFromPos(const Vec3& pos) const -> UnitCollider* { return {}; }
auto UnitCombat::GetTargetCapsuleEdgePos(Unit* target) const -> Vec3 { return {}; }
// The target is not dereferenced, so a null one gives 0 as well.
auto UnitCombat::GetDistance(Unit* target) const -> float { return {}; }
auto UnitCombat::IsTargetInAttackRange(const UnitCollider* hitCollider, eAttackDirection atkDir, float angle,
                                       float atkRange) const -> bool {
  return {};
}
auto UnitCombat::CheckTargetDist(eActionCommand actionCommand, float f) -> bool { return {}; }
// The list comes by reference and keeps the order the caller gave it, as in
// SortTargetListByNearDistance.
void UnitCombat::SortTargetColliderListByNearDistance(Colliders& list) const {}
void UnitCombat::SortTargetListByNearDistance(Units& list) const {}
auto UnitCombat::GetTargetDirection(Unit* target, int32_t& selectedIndex) -> Vec3 { return {}; }
// The index is not used to look up a place, so one outside 0 to 7 gives the same default Vec3.
auto UnitCombat::GetTargetDirection(Unit* target, int32_t index) const -> Vec3 { return {}; }
void UnitCombat::ReturnTargetDirection(Unit* target, int32_t index) {}
// False comes back without a look at the event, so a null one is harmless here, as in
// OnAttackOnEndAction and OnFire.
auto UnitCombat::OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk) -> bool { return {}; }
auto UnitCombat::OnAttackOnEndAction(AniEventPtr evt) -> bool { return {}; }
auto UnitCombat::OnFire(AniEventPtr evt) -> bool { return {}; }
void UnitCombat::OnProjectileHit(Projectile* projectile, UnitCollider* targetCollider, bool notAniEventAtk) {}
void UnitCombat::OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                 bool isProjectile, bool isCritical, Projectile* projectile) {}
void UnitCombat::OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                    bool isProjectile, bool isCritical, Projectile* projectile) {}
void UnitCombat::SetMarkingType(eMarkingType type, float value1, float value2, float value3, int32_t effId) {}
void UnitCombat::AddAbnormalAttr(EAttackAttr attr) {}
void UnitCombat::RemoveAbnormalAttr(EAttackAttr attr) {}
// Does not search mListCurrentAbnormalAttr: the answer is false for each attribute, also right
// after AddAbnormalAttr.
auto UnitCombat::IsCurrentAbnormalAttr(EAttackAttr attr) const -> bool { return {}; }
