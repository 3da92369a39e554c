// skeleton
#include "battle/enemy/Enemy.h"

#include "battle/buffs/options/option_sources.h"

REGISTER_CLASS(Enemy)

EnemyMesh* Enemy::GetEnemyMeshByName(std::string_view) const { return nullptr; }
void Enemy::AddBOSet(int32_t) {}
bool Enemy::IsAllMinionDead() const { return true; }
void Enemy::SetParent(Enemy* parent) { this->parent = parent; }
void Enemy::Init(int32_t tableId, eCharacterType type, const std::string& face) {
  Super::Init(tableId, type, face);
}
void Enemy::SetData(int32_t tableId) { Super::SetData(tableId); }
void Enemy::LoadHUDUI() { Super::LoadHUDUI(); }
void Enemy::LoadShieldEffects() { Super::LoadShieldEffects(); }
void Enemy::Activate() { Super::Activate(); }
void Enemy::Deactivate() { Super::Deactivate(); }
void Enemy::Reborn() { Super::Reborn(); }
void Enemy::OnDie() { Super::OnDie(); }
void Enemy::DropItem() { Super::DropItem(); }
void Enemy::Pause() { Super::Pause(); }
void Enemy::Resume() { Super::Resume(); }
void Enemy::Show() { Super::Show(); }
void Enemy::Hide() { Super::Hide(); }
bool Enemy::StopBT() { return Super::StopBT(); }
void Enemy::onPhysicsStep() { Super::onPhysicsStep(); }
BTBase::eTargetOnStart Enemy::GetTargetOnStart() const { return {}; }
Enemy::Colliders Enemy::GetTargetColliderList(bool) { return {}; }
Enemy::Colliders Enemy::GetTargetColliderListByAround(const Vec3&, float, bool) { return {}; }
UnitCollider* Enemy::GetMainTargetCollider(bool, float, bool, bool) { return nullptr; }
UnitCollider* Enemy::GetRandomTargetCollider(bool) { return nullptr; }
Enemy::Units Enemy::GetEnemyList(bool) { return {}; }
Enemy::Colliders Enemy::GetEnemyColliderList() { return {}; }
bool Enemy::IsAttackImpossible() const { return false; }
bool Enemy::OnEvent(BaseEvent& evt) { return Super::OnEvent(evt); }
void Enemy::ExecuteBattleOption(eBOTimingType, int32_t, bool, bool, Projectile*) {}
bool Enemy::OnAttack(AniEventPtr evt, float ratio, bool not_) { return Super::OnAttack(evt, ratio, not_); }
bool Enemy::OnChangeColor(float, Color, Color) { return true; }
bool Enemy::OnHit(Unit* attacker, eToExecuteType type, AniEventPtr evt, float damage, bool& critical,
                  eHitState& state, Projectile* projectile, bool ultimate) {
  return Super::OnHit(attacker, type, evt, damage, critical, state, projectile, ultimate);
}
bool Enemy::IsImmuneFloat() const { return false; }
bool Enemy::IsImmuneDown() const { return false; }
bool Enemy::IsImmuneKnockback() const { return false; }
bool Enemy::IsImmunePulling() const { return false; }
Unit::eKnockBackType Enemy::GetKnockBackType() const { return {}; }
std::optional<Vec3> Enemy::IsCollisionWall(const Vec3&, const Vec3&) { return {}; }
void Enemy::AddHp(eToExecuteType type, float add) { Super::AddHp(type, add); }
void Enemy::AddHpPercentage(eToExecuteType type, float add) { Super::AddHpPercentage(type, add); }
void Enemy::AddHpPerCost(eToExecuteType type, float add) { Super::AddHpPerCost(type, add); }
void Enemy::SubHp(float damage, bool isCritical) { Super::SubHp(damage, isCritical); }
bool Enemy::SubShield(float sub) { return Super::SubShield(sub); }
void Enemy::EndDotShieldDmg() {}
void Enemy::UpdateShieldGauge() {}
void Enemy::StunAfterShieldBreak() {}
