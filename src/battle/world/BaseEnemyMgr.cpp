/*
 * Makes enemies from table rows, keeps them in listEnemy and picks targets among them. Make builds
 * a hidden enemy together with its child, and CreateEnemy also registers it; SpawnEnemy and
 * DeactivateEnemy only keep count of those that are out and don't show or hide anyone. The
 * GetNearestTarget methods sort their candidates with SortListTargetByNearDistance and return the
 * first that passes their tests, or null. ClearEnvObjects destroys scenery and enemies when the
 * fight is over.
 */
#include "battle/world/BaseEnemyMgr.h"

#include "assets/ResourceMgr.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/enemy/Enemy.h"
#include "battle/player/PlayerMinion.h"
#include "battle/scenery/EnvObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/DropItem.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "engine/math/space.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BaseEnemyMgr)

static bool canBeFought(const Unit* unit) {
  return unit && unit->IsActivate() && unit->curHp > 0 && !unit->ignoreHit;
}

void BaseEnemyMgr::AddEnemy(Unit* enemy) {
  // Null and units already listed are passed over, so a unit may be registered more than once
  // without being found twice.
  if (enemy && std::find(listEnemy.begin(), listEnemy.end(), enemy) == listEnemy.end())
    listEnemy.push_back(enemy);
}

void BaseEnemyMgr::Active() { object()->setActive(true); }

// --- New ones

// Rows may name each other, as second forms, children or minions. One that leads back to a row that is being
// made is left out.
static std::vector<int32_t> s_making;

Enemy* BaseEnemyMgr::Make(int32_t tableId) {
  const auto* row = account().GetMonsterData(tableId);
  // If row 7 has child 8 and row 8 has child 7, the inner request for 7 ends here. Then 8 lacks
  // its child and is destroyed, and 7 after it, so the whole chain gives null.
  if (!row || std::ranges::count(s_making, tableId)) {
    log::error("There is no monster {0} to be made", tableId);
    return nullptr;
  }
  const bool hasVariant = row->Platform == 1 && AppMgr::Instance()->ResPlatform == Config::eResPlatform::aos;
  auto* enemy =
      ResourceMgr::CreateFromAssetBundle<Enemy>("unit", "Unit/" + row->ModelPb + (hasVariant ? "_aos" : ""));
  if (!enemy) return nullptr;

  // Noted before Init and the child, as both may ask for further rows. Each nested call removes
  // its own entry, so the last one is this row again at pop_back.
  s_making.push_back(tableId);
  enemy->Init(tableId, eCharacterType::Monster, "");
  enemy->Deactivate();
  // The child is made by CreateEnemy and therefore stands in listEnemy before its parent, even
  // when the parent itself isn't registered.
  Enemy* child = row->Child > 0 ? CreateEnemy(row->Child) : nullptr;
  s_making.pop_back();
  // An enemy whose row names a child isn't left without it: the parent goes too.
  if (row->Child > 0 && !child) {
    destroy(enemy->object());
    return nullptr;
  }
  if (child) {
    child->SetParent(enemy);
    enemy->SetChild(child);
  }
  return enemy;
}

Enemy* BaseEnemyMgr::CreateEnemyWithoutAddEnemy(int32_t tableId) { return Make(tableId); }

Enemy* BaseEnemyMgr::CreateEnemy(int32_t tableId) {
  Enemy* enemy = Make(tableId);
  if (enemy) listEnemy.emplace_back(enemy);
  return enemy;
}

void BaseEnemyMgr::SpawnEnemy(Enemy* enemy) {
  WaitForSpawn = false;
  // WaitForSpawn is cleared in any case, but an enemy counts only at its first call, as the
  // exchange marks it.
  if (!enemy || std::exchange(enemy->IsSpawnCounted, true)) return;
  ++CurSpawnMonsterCount;
}

void BaseEnemyMgr::DeactivateEnemy(Enemy* enemy) {
  // Only a counted enemy is taken off, so repeated calls can't push the count below what is out.
  if (enemy && std::exchange(enemy->IsSpawnCounted, false)) --CurSpawnMonsterCount;
}

void BaseEnemyMgr::ClearEnvObjects() {
  for (EnvObject* thing : std::exchange(envObjects, {}))
    if (thing) destroy(thing->object());
  // The list is emptied before anyone dies, so whatever SetDie or Deactivate sets off finds no
  // enemies there and can't disturb this loop.
  for (Unit* enemy : std::exchange(listEnemy, {})) {
    if (!enemy) continue;
    if (World* world = World::Instance()) world->RemoveHitTarget(enemy);
    enemy->SetDie();
    enemy->Deactivate();
    destroy(enemy->object());
  }
}

// --- What lies on the ground

void BaseEnemyMgr::AddDropItem(DropItem* item) {
  if (std::find(m_listCurDropItem_.begin(), m_listCurDropItem_.end(), item) == m_listCurDropItem_.end())
    m_listCurDropItem_.emplace_back(item);
}

void BaseEnemyMgr::CollectDropItem() {
  // Taken out of the member first, so that items added meanwhile don't change the list being
  // walked.
  for (DropItem* item : std::exchange(m_listCurDropItem_, {}))
    if (item) item->MoveToPlayer();
}

Enemy* BaseEnemyMgr::GetDeactivateEnemy(int32_t tableId) {
  for (Unit* unit : listEnemy) {
    auto* enemy = dynamic_cast<Enemy*>(unit);
    // Nothing marks the enemy as taken: until it is activated, another call for the same tableId
    // returns the same one.
    if (!enemy || enemy->tableId != tableId || enemy->IsActivate() || enemy->IsSummonEnemy) continue;
    // Effects still attached from its earlier use would otherwise show up again with it.
    EffectManager::Instance()->StopAllByParent(enemy->object());
    return enemy;
  }
  return nullptr;
}

std::optional<BaseEnemyMgr::Place> BaseEnemyMgr::GetStartPoint() const {
  if (!m_startPoint) return {};
  return Place{m_startPoint->worldPosition(), m_startPoint->worldRotation()};
}

// --- Who is there

BaseEnemyMgr::Units BaseEnemyMgr::GetActiveEnemies(Unit* mine) {
  Units found;
  // A clone must not aim at the unit it was made from, so its owner is left out like the clone
  // itself.
  const Unit* owner = mine && mine->isClone ? mine->cloneOwner.get() : nullptr;
  const auto add = [&](Unit* unit) {
    if (unit != owner && std::find(found.begin(), found.end(), unit) == found.end()) found.push_back(unit);
  };
  for (Unit* unit : listEnemy) {
    if (unit == mine || !canBeFought(unit)) continue;
    add(unit);
    // Minions are added without the test for health and ignoreHit, which is why GetNearestTarget
    // checks its candidates again.
    for (PlayerMinion* minion : unit->GetAllActiveMinion())
      if (minion) add(minion);
  }
  return found;
}

BaseEnemyMgr::Units BaseEnemyMgr::GetAllActiveUnit(Unit* mine) {
  Units all = GetActiveEnemies(mine);
  const Units scenery = GetActiveEnvObjects();
  all.insert(all.end(), scenery.begin(), scenery.end());
  return all;
}

BaseEnemyMgr::Units BaseEnemyMgr::GetMarkingEnemies(Unit::eMarkingType markingType) {
  Units found;
  // Looks at the listed units alone; their minions aren't included.
  for (Unit* unit : listEnemy)
    if (canBeFought(unit) && unit->MarkingInfo.MarkingType == markingType) found.push_back(unit);
  return found;
}

bool BaseEnemyMgr::IsAllMonsterDeactive() const {
  // Health doesn't matter: a dead enemy that is still active counts as present. An empty list
  // gives true.
  return std::none_of(listEnemy.begin(), listEnemy.end(),
                      [](Unit* unit) { return unit && unit->IsActivate(); });
}

bool BaseEnemyMgr::HasFloatingEnemy() {
  // Outside the arena the answer is true without looking at anyone.
  if (!InArena()) return true;
  return std::any_of(listEnemy.begin(), listEnemy.end(), [](Unit* unit) {
    if (!unit || !unit->IsActivate() || unit->curHp <= 0 || !unit->actionSystem) return false;
    const auto* hit = dynamic_cast<const ActionHit*>(unit->actionSystem->peek());
    return hit && hit->State == ActionHit::eState::Float;
  });
}

Vec3 BaseEnemyMgr::GetCenterPosOfEnemies(Unit* mine) {
  const Units all = GetActiveEnemies(mine);
  // Without enemies and without a unit of its own the result is the zero vector.
  if (all.empty()) return mine ? mine->object()->worldPosition() : Vec3{};
  Vec3 sum;
  for (Unit* unit : all) sum += unit->object()->worldPosition();
  return sum * (1 / static_cast<float>(all.size()));
}

// --- Whom to go for

// The lower, the sooner: how far, how much it must turn, and whether one sees it.
static float effort(const Unit& seeker, Unit& target) {
  const Vec3 way = target.object()->worldPosition() - seeker.object()->worldPosition();
  Vec3 facing = seeker.AI ? seeker.AI->GetDirection() : Vec3{};
  // A zero direction has no angle to the target, so the way the object faces stands in.
  if (facing == Vec3{}) facing = seeker.object()->forward();
  // An angle of 45 weighs as much as one unit of distance. A target 3 away at 90 scores 5 and
  // comes after one 4 away straight ahead. Unseen targets and those on the EnvObject layer get 10
  // more each.
  return seeker.GetDistance(&target) + angleBetween(facing, way) / 45 + (target.isVisible ? 0 : 10) +
         (target.object()->layer() == toNumber(eLayer::EnvObject) ? 10 : 0);
}

void BaseEnemyMgr::SortListTargetByNearDistance(Unit* unit, Units& listTarget) const {
  struct Scored {
    Ref<Unit> target;
    float effort;
  };
  // Scores are worked out once, so they can't change during sorting. Null entries are dropped from
  // the caller's list.
  std::vector<Scored> all;
  for (Unit* target : listTarget)
    if (target) all.push_back({target, effort(*unit, *target)});
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.effort < b.effort; });
  // The second sort must be stable: AggroValue decides first, and among equals the order by effort
  // remains. An AggroValue of 5 with effort 9 goes before 0 with effort 1.
  std::stable_sort(all.begin(), all.end(),
                   [](auto& a, auto& b) { return a.target->AggroValue > b.target->AggroValue; });
  listTarget.clear();
  for (const Scored& one : all) listTarget.push_back(one.target);
}

Unit* BaseEnemyMgr::GetNearestTarget(Unit* mine, bool onlyEnemy, bool skipHasShieldTarget, bool onlyAir,
                                     float vision) {
  Units all = onlyEnemy ? GetActiveEnemies(mine) : GetAllActiveUnit(mine);
  SortListTargetByNearDistance(mine, all);
  for (Unit* target : all) {
    if (!canBeFought(target) || (onlyAir && target->isGrounded)) continue;
    if (skipHasShieldTarget &&
        (target->curShield > 0 || target->CurrentSuperArmor != Unit::eSuperArmor::None))
      continue;
    // A vision of 0 means no limit; otherwise the target must lie in front within that range.
    if (vision > 0 && !mine->IsTargetInAttackRange(target->MainCollider, eAttackDirection::Front, 0, vision))
      continue;
    return target;
  }
  return nullptr;
}

// Who flies only takes others in the air, and what never stands on the ground.
static bool canReach(const Unit& seeker, const Unit& target) {
  return target.alwaysKinematic || seeker.isGrounded || !target.isGrounded;
}

Unit* BaseEnemyMgr::GetNearestTarget(Unit* unit, Units listTarget) {
  // The list came by value, so sorting leaves the caller's order as it was.
  SortListTargetByNearDistance(unit, listTarget);
  for (Unit* target : listTarget)
    if (target->IsActivate() && target->curHp > 0 && canReach(*unit, *target)) return target;
  return nullptr;
}

Unit* BaseEnemyMgr::GetNearestTarget(Unit* mine, float dist, float angle) {
  return GetTargetAhead(mine, mine->object()->forward(), dist, angle);
}

Unit* BaseEnemyMgr::GetTargetAhead(Unit* mine, const Vec3& way, float dist, float angle) {
  Units all = GetActiveEnemies(mine);
  SortListTargetByNearDistance(mine, all);
  const Vec3 here = mine->object()->worldPosition();
  // Both limits are inclusive, and the angle counts to either side: 30 covers a cone of 60. As the
  // list is sorted, a higher AggroValue wins over a shorter distance.
  for (Unit* target : all)
    if (canReach(*mine, *target) && mine->GetDistance(target) <= dist &&
        angleBetween(way, target->object()->worldPosition() - here) <= angle)
      return target;
  return nullptr;
}

Unit* BaseEnemyMgr::GetEvadedTarget(Unit* mine) {
  Unit* nearest = nullptr;
  // Also the outer limit: an enemy 9999 or more away is never chosen.
  float best = 9999;
  for (Unit* enemy : GetActiveEnemies(mine)) {
    if (enemy->withoutAniEvent || !enemy->aniEvent) continue;
    const AniEventPtr attack = enemy->aniEvent->IsPossibleToEvade(enemy->aniEvent->curAniType);
    if (!attack) continue;
    // A hit box reaches as far as its diagonal, so a size of (3, 0, 4) gives 5; an attack without
    // a box uses its range.
    const float reach = attack->hitBoxSize == Vec3{} ? attack->atkRange : length(attack->hitBoxSize);
    if (!enemy->IsTargetInAttackRange(mine->MainCollider, eAttackDirection::Front, 0, reach)) continue;
    const float distance = mine->GetDistance(enemy);
    // Here plain distance decides, without AggroValue or facing; at equal distance the earlier one
    // stays.
    if (distance >= best) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

// --- All active ones at once

template <class Act>
static void forEachActive(const BaseEnemyMgr::Units& all, Act act) {
  // Walks a copy, since act may add or remove units. Whether a unit is active is asked at its
  // turn, so one that an earlier act has hidden is skipped.
  for (Unit* unit : BaseEnemyMgr::Units(all))
    if (unit && unit->IsActivate()) act(*unit);
}

void BaseEnemyMgr::PauseAll(Unit* exceptUnit) {
  forEachActive(listEnemy, [&](Unit& unit) {
    // With null for exceptUnit everyone is paused.
    if (&unit != exceptUnit) unit.Pause();
  });
}
void BaseEnemyMgr::ResumeAll() {
  forEachActive(listEnemy, [](Unit& unit) { unit.Resume(); });
}
void BaseEnemyMgr::SetSpeedRateAll(float aniSpeedRate) {
  forEachActive(listEnemy, [&](Unit& unit) { unit.SetSpeedRate(aniSpeedRate, true, true); });
}
void BaseEnemyMgr::AllEnemyRetarget() {
  // Unlike the three above, this reaches minions too and leaves out listed units that are dead or
  // ignore hits.
  for (Unit* unit : GetActiveEnemies(nullptr))
    if (unit) unit->Retarget();
}
