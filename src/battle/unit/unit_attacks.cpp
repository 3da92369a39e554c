// Whom a unit strikes and how; what a hit does stands in unit_hits.cpp.

#include "battle/unit/Unit.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/events/EventMgr.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "engine/math/random.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"

// --- Whom it knows

void Unit::SetMainTarget(Unit* target) {
  if (mainTarget) lastHitTarget = mainTarget;
  mainTarget = target;
}

void Unit::Retarget() {
  SetMainTarget(nullptr);
  if (child && child->charType == eCharacterType::Monster) child->Retarget();
}

void Unit::SetListTarget(const Units& targets) {
  listHitTarget.clear();
  for (Unit* target : targets)
    if (target && Utility::IsEnemyLayer(object()->layer(), target->object()->layer()))
      listHitTarget.push_back(target);
}

void Unit::RemoveTarget(Unit* target) { std::erase(listHitTarget, target); }

void Unit::SetEvadedTarget(Unit* target) {
  if (target) evadedTarget = target;
}

Unit* Unit::GetAliveHitTarget() const {
  for (Unit* target : listHitTarget)
    if (target && target->curHp > 0) return target;
  return nullptr;
}

Unit::Colliders Unit::CollidersAround(const Vec3& pos, float radius, uint32_t layers, bool onlyMainCollider) {
  Colliders found;
  for (const Collider* hit : physics::inSphere(pos, radius, layers)) {
    UnitCollider* collider = hit->get<UnitCollider>();
    if (!collider || collider->HitCollider != hit || !collider->IsEnable()) continue;
    const Unit* owner = collider->Owner;
    if (!owner || owner->ignoreHit || owner->object()->layer() == toNumber(eLayer::EnvObject)) continue;
    if (!onlyMainCollider || owner->MainCollider == collider) found.push_back(collider);
  }
  return found;
}

// --- How they stand to each other

UnitCollider* Unit::GetNearestColliderFromPos(const Vec3& pos) const {
  UnitCollider* nearest = MainCollider;
  if (!nearest) return nullptr;
  for (UnitCollider* other : ListCollider)
    if (other && other->IsEnable() &&
        length(other->GetCenterPos() - pos) < length(nearest->GetCenterPos() - pos))
      nearest = other;
  return nearest;
}

Vec3 Unit::GetTargetCapsuleEdgePos(Unit* target) const {
  const Vec3 here = object()->worldPosition();
  const UnitCollider* nearest = target ? target->GetNearestColliderFromPos(here) : nullptr;
  if (!nearest) return target ? target->object()->worldPosition() : here;
  Vec3 center = nearest->GetCenterPos();
  center.y = here.y;
  return center + normalized(here - center) * nearest->radius();
}

float Unit::GetDistance(Unit* target) const {
  const Vec3 here = object()->worldPosition();
  const UnitCollider* nearest = target ? target->GetNearestColliderFromPos(here) : nullptr;
  if (!nearest) return 0;
  const Vec3 way = nearest->GetCenterPos() - here;
  const auto hit = physics::ray(here, way, physics::kEndless, 1u << target->object()->layer());
  return hit && hit->collider == nearest->HitCollider ? hit->distance : length(way);
}

bool Unit::IsTargetInAttackRange(const UnitCollider* hitCollider, eAttackDirection atkDir, float angle,
                                 float atkRange) const {
  if (!hitCollider || !hitCollider->Owner || !hitCollider->HitCollider) return false;
  const Vec3 here = object()->worldPosition();
  const Vec3 from{here.x, GetCenterPos().y, here.z}, target = hitCollider->GetCenterPos();
  const Vec3 to = normalized(Vec3{target.x - from.x, 0, target.z - from.z});
  const uint32_t layer = 1u << hitCollider->Owner->object()->layer();
  const auto isAmong = [&](const std::vector<Collider*>& found) {
    return std::find(found.begin(), found.end(), hitCollider->HitCollider.get()) != found.end();
  };
  switch (atkDir) {
    case eAttackDirection::Front:  // a ray leaves out whom it begins in
      return physics::ray(from, target - from, atkRange, layer) ||
             isAmong(physics::inSphere(from, 0.01f, layer));
    case eAttackDirection::Back: return dot(to, object()->forward()) <= 0;
    case eAttackDirection::Angle:
      if (angleBetween(object()->forward(), to) > angle * 0.5f) return false;
      [[fallthrough]];
    case eAttackDirection::Around: return isAmong(physics::inSphere(here, atkRange, layer));
    case eAttackDirection::Skip: break;
  }
  return true;
}

bool Unit::CheckTargetDist(eActionCommand actionCommand, float f) {
  const UnitCollider* target = GetMainTargetCollider(true);
  ActionBase* action = actionSystem ? actionSystem->GetAction(actionCommand) : nullptr;
  if (!target || !target->Owner || !action) return false;
  return length(GetTargetCapsuleEdgePos(target->Owner) - GetCenterPos()) <= action->GetAtkRange() * f;
}

// The nearest gets the most points, and who stands ahead up to 0.7 more.
template <class T, class Place>
static void sortByNearness(const SceneObject& from, std::vector<Ref<T>>& list, Place place) {
  std::erase_if(list, [](T* one) { return !one; });
  struct Scored {
    Ref<T> one;
    float distance, score;
  };
  std::vector<Scored> all;
  const Vec3 here = from.worldPosition();
  for (T* one : list) all.push_back({one, length(place(*one) - here), 0});
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
  for (size_t i = 0; i < all.size(); ++i) {
    const float angle = angleBetween(from.forward(), place(*all[i].one) - here);
    all[i].score = static_cast<float>(all.size() - i) * 0.3f + (360 - angle) / 360 * 0.7f;
  }
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.score > b.score; });
  for (size_t i = 0; i < all.size(); ++i) list[i] = all[i].one;
}

void Unit::SortTargetColliderListByNearDistance(Colliders& list) const {
  sortByNearness(*object(), list, [](const UnitCollider& c) { return c.GetCenterPos(); });
}
void Unit::SortTargetListByNearDistance(Units& list) const {
  sortByNearness(*object(), list, [](const Unit& u) { return u.object()->worldPosition(); });
}

// --- Places around a target, in this order: ahead, left, right, behind, and those between

Vec3 Unit::GetTargetDirection(Unit* target, int32_t* selectedIndex) {
  auto& places = target->m_directions_;
  for (auto& place : places)
    if (!place.usingUnit || !place.usingUnit->IsActivate() || place.usingUnit->curHp <= 0) place.used = false;
  const auto free = std::find_if(places.begin(), places.end(), [](const auto& place) { return !place.used; });
  // When all are taken, two share one.
  const auto index = free != places.end() ? static_cast<int32_t>(free - places.begin()) : random::below(0, 8);
  places[static_cast<size_t>(index)] = {this, true};
  *selectedIndex = index;
  return GetTargetDirection(target, index);
}

Vec3 Unit::GetTargetDirection(Unit* target, int32_t index) const {
  constexpr Vec2 kWays[8] = {{0, 1}, {-1, 0}, {1, 0}, {0, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
  const Vec2 way = kWays[std::clamp(index, 0, 7)];
  return normalized(target->object()->right() * way.x + target->object()->forward() * way.y);
}

void Unit::ReturnTargetDirection(Unit* target, int32_t index) {
  if (target && index >= 0 && index < 8) target->m_directions_[static_cast<size_t>(index)] = {};
}

// --- Striking

bool Unit::OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk) {
  if (!notAniEventAtk) {
    onAtkAniEvt = evt;
    curSuccessAttack = false;
    curHitState = eHitState::Fail;
  }
  currentAtkDir =
      actionSystem && actionSystem->IsCurrentUSkillAction() ? eAttackDirection::Skip : evt->atkDirection;
  AttackEvent attack;
  attack.eventType = eEventType::EVENT_BATTLE_ON_MELEE_ATTACK;
  attack.sender = this;
  attack.aniEvent = evt;
  attack.atkDir = currentAtkDir;
  attack.atkPower = attackPower * evt->atkRatio * atkRatio;
  attack.isCritical = decideCritical;
  attack.notAniEventAtk = notAniEventAtk;
  EventMgr::Instance()->SendEvent(attack);
  return true;
}

bool Unit::OnAttackOnEndAction(AniEventPtr evt) {
  aniEvent->PlayEventParticles(evt->effects, true);
  aniEvent->PlaySound(evt->soundEffs);
  return OnAttack(evt, 1, false);
}

// The options of each kind of attack, and of critical ones beside them.
void Unit::ExecuteAttackOptions(const AniEventPtr& evt, bool isSkill, int32_t actionTableId,
                                bool isProjectile, bool isCritical, Projectile* projectile) {
  using enum eBOTimingType;
  if (evt && evt->atkEndFrame > 0) evt->startEvent = true;  // one blow of a lasting attack is enough
  const auto execute = [&](eBOTimingType timing, int32_t tableId) {
    ExecuteBattleOption(timing, tableId, isProjectile, false, projectile);
  };
  execute(eBOTimingType::OnAttack, 0);
  if (isCritical) execute(OnCriAttack, 0);
  execute(isSkill ? OnSkillAttack : OnNormalAttack, actionTableId);
  if (isCritical) execute(isSkill ? OnCriSkillAttack : OnCriNormalAttack, actionTableId);
}

// Whether a blow counts as a skill's, else it is a plain one. A shot tells whose it is; where that isn't
// known, one that made nobody react counts as a skill's.
static bool isOfSkill(const Unit& unit, int32_t actionTableId, bool isProjectile, bool onlyDamage) {
  ActionSystem* actions = unit.actionSystem;
  if (!actions) return false;
  if (!isProjectile || actionTableId <= 0) return !actions->IsCurrentNormalAttackAction();
  const auto* skill = actions->GetActionOrNullByTableId<ActionSelectSkillBase>(actionTableId);
  if (!skill) return onlyDamage;
  if (skill->IsCombo()) return !actions->IsNormalAttackAction(skill->actionCommand);
  return onlyDamage || !skill->IsNormalAttack;
}

void Unit::OnSuccessAttack(AniEventPtr evt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                           bool isCritical, Projectile* projectile) {
  if (notAniEventAtk) return;
  const bool isSkill = isOfSkill(*this, actionTableId, isProjectile, /*onlyDamage=*/false);
  ExecuteAttackOptions(evt, isSkill, actionTableId, isProjectile, isCritical, projectile);
}

void Unit::OnOnlyDamageAttack(AniEventPtr evt, bool notAniEventAtk, int32_t actionTableId, bool isProjectile,
                              bool isCritical, Projectile* projectile) {
  if (notAniEventAtk) return;
  const bool isSkill = isOfSkill(*this, actionTableId, isProjectile, /*onlyDamage=*/true);
  ExecuteAttackOptions(evt, isSkill, actionTableId, isProjectile, isCritical, projectile);
}

bool Unit::OnFire(AniEventPtr evt) {
  const UnitCollider* target = GetMainTargetCollider(false);
  if (!target) return false;
  ActionBase* action = actionSystem ? actionSystem->currentAction() : nullptr;
  const Projectile::Shot shot{.target = target->Owner,
                              .ownerActionTableId = action ? action->TableId : -1,
                              .ownerCurrentAction = action};
  int32_t left = evt->projectileSize;
  for (const sProjectileInfo& info : evt->projectiles) {
    if (left <= 0) break;
    if (!info.projectile || info.projectile->IsActivate()) continue;
    info.projectile->Fire(this, *evt, info, shot);
    --left;
  }
  return true;
}

static eBehaviour behaviourOfHit(const Projectile& projectile) {
  using enum Projectile::EProjectileAtkAttr;
  switch (projectile.ProjectileAtkAttr) {
    case KNOCKBACK: return eBehaviour::KnockBackAttack;
    case DOWN: return eBehaviour::DownAttack;
    case UPPER: return eBehaviour::UpperAttack;
    case STUN: return eBehaviour::StunAttack;
    case GROGGY: return eBehaviour::GroggyAttack;
    case NORMAL:
    case ONLY_DAMAGE: break;
  }
  return projectile.evt->behaviour;
}

void Unit::OnProjectileHit(Projectile* projectile, UnitCollider* targetCollider, bool notAniEventAtk) {
  const AniEventPtr evt = projectile->evt;
  evt->behaviour = behaviourOfHit(*projectile);
  evt->atkAttr = projectile->AttackAttr;
  evt->isRangeAttack = true;

  AttackEvent attack;
  attack.eventType = eEventType::EVENT_BATTLE_ON_PROJECTILE_ATTACK;
  attack.sender = GetShooter();
  attack.ToExecuteType = projectile->ToExecuteType;
  attack.aniEvent = evt;
  attack.atkPower = attackPower * evt->atkRatio;
  attack.atkDir = currentAtkDir;
  attack.notAniEventAtk = notAniEventAtk;
  attack.listTargetCollider = {targetCollider};
  attack.projectile = projectile;
  const Ref<Unit> hit = targetCollider->Owner;
  EventMgr::Instance()->SendEvent(attack);

  attack.projectile = nullptr;
  if (BaseEnemyMgr* enemies = BattleEnemies())
    for (Unit* marked : enemies->GetMarkingEnemies(eMarkingType::ConnectingAttack)) {
      if (!marked || marked == hit) continue;
      attack.listTargetCollider = {marked->MainCollider};
      EventMgr::Instance()->SendEvent(attack);
    }
  evt->behaviour = eBehaviour::Projectile;
}

// --- Marks and abnormal states

void Unit::SetMarkingType(eMarkingType type, float value1, float value2, float value3, int32_t effId) {
  const float accumulated = MarkingInfo.AccumValue;
  MarkingInfo = {
      type, value1, value2, value3, accumulated, type == eMarkingType::ConnectingAttack ? value1 : 1, effId};
}

void Unit::AddAbnormalAttr(EAttackAttr attr) { mListCurrentAbnormalAttr.push_back(attr); }
void Unit::RemoveAbnormalAttr(EAttackAttr attr) {
  const auto found = std::ranges::find(mListCurrentAbnormalAttr, attr);
  if (found != mListCurrentAbnormalAttr.end()) mListCurrentAbnormalAttr.erase(found);
}
bool Unit::IsCurrentAbnormalAttr(EAttackAttr attr) const {
  return attr != EAttackAttr::NONE &&
         std::find(mListCurrentAbnormalAttr.begin(), mListCurrentAbnormalAttr.end(), attr) !=
             mListCurrentAbnormalAttr.end();
}
