/*
 * Decides whom an enemy attacks, whom it can reach and where its way ends. GetMainTargetCollider
 * is the centre: it chooses a unit, stores it as the main target and hands out its main collider,
 * and the list and random variants go through it. Asking for a target can therefore change the
 * enemy's state.
 */
#include "battle/enemy/Enemy.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

static UnitCollider* mainColliderOf(const Unit* unit) { return unit ? unit->MainCollider.get() : nullptr; }

BTBase::eTargetOnStart Enemy::GetTargetOnStart() const {
  return AI ? AI->targetOnStart : BTBase::eTargetOnStart::None;
}

UnitCollider* Enemy::GetMainTargetCollider(bool onlyEnemy, float /*checkDist*/, bool /*skipHasShieldTarget*/,
                                           bool /*onlyAir*/) {
  using enum BTBase::eTargetOnStart;
  if (LockTarget) {
    // A locked target stays even at zero life, because the check of its life comes further down.
    // The AI's start choice is only returned, not stored; when neither gives a result, the normal
    // search follows.
    if (mainColliderOf(mainTarget)) return mainTarget->MainCollider;
    if (GetTargetOnStart() == OtherObject && BattleEnemies())
      return mainColliderOf(BattleEnemies()->otherObject);
    if (GetTargetOnStart() == Player) return mainColliderOf(BattlePlayer());
  }
  if (mainTarget && (mainTarget->curHp <= 0 || !mainTarget->IsActivate())) SetMainTarget(nullptr);

  Unit* target = BattlePlayer() ? BattlePlayer()->GetHighestAggroUnit() : nullptr;
  if (onlyEnemy && target) {
    // The owner of the collider nearest to this enemy becomes the target; with no collider there
    // is none.
    const UnitCollider* nearest = target->GetNearestColliderFromPos(object()->worldPosition());
    target = nearest ? nearest->Owner.get() : nullptr;
  } else if (!onlyEnemy && BattleEnemies()) {
    // Scenery competes with the unit that draws most aggro, and the front of the sorted list wins.
    // Without the enemy manager that unit stays the target.
    Units all = BattleEnemies()->GetActiveEnvObjects();
    if (target) all.push_back(target);
    BattleEnemies()->SortListTargetByNearDistance(this, all);
    target = all.empty() ? nullptr : all.front().get();
  }
  SetMainTarget(target);
  return mainColliderOf(target);
}

Enemy::Colliders Enemy::GetTargetColliderList(bool /*onlyMainCollider*/) {
  UnitCollider* target = GetMainTargetCollider(true);
  return target ? Colliders{target} : Colliders{};
}
UnitCollider* Enemy::GetRandomTargetCollider(bool /*onlyEnemy*/) { return GetMainTargetCollider(true); }

Enemy::Units Enemy::GetEnemyList(bool /*onlyEnemy*/) {
  return BattlePlayer() ? Units{BattlePlayer()} : Units{};
}

Enemy::Colliders Enemy::GetEnemyColliderList() {
  Colliders all;
  if (UnitCollider* player = mainColliderOf(BattlePlayer())) all.push_back(player);
  if (BattleEnemies())
    for (Unit* scenery : BattleEnemies()->GetActiveEnvObjects())
      if (UnitCollider* collider = mainColliderOf(scenery)) all.push_back(collider);
  return all;
}

// Its own kind, for what monsters do for each other; itself first.
Enemy::Colliders Enemy::GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) {
  // The mask has one bit, its own layer: layer 8 gives 256. When nobody is found, the enemy itself
  // isn't listed either.
  Colliders others = CollidersAround(pos, radius, 1u << object()->layer(), onlyMainCollider);
  if (others.empty()) return {};
  // Taken out before it is put in front, so that it is listed once.
  std::erase(others, MainCollider);
  others.insert(others.begin(), MainCollider);
  return others;
}

// --- What stops it: walls, and whoever the user steers

std::optional<Vec3> Enemy::IsCollisionWall(const Vec3& startPos, const Vec3& endPos) {
  if (const auto wall = physics::line(startPos, endPos, Utility::bit(eLayer::Wall))) return wall->point;
  if (!MainCollider) return {};
  // The line can miss what the body already touches, so a small box around its centre is tested
  // too. A single collider of its own among those touched cancels this stop.
  const auto touched = physics::inBox(MainCollider->GetCenterPos(), {0.15f, 0.15f, 0.15f}, {},
                                      Utility::bit(eLayer::Wall) | Utility::bit(eLayer::Player));
  const auto isOwn = [this](const Collider* one) { return one->object()->isBelow(object()); };
  if (touched.empty() || std::any_of(touched.begin(), touched.end(), isOwn)) return {};
  // The start as the point of impact: it can't move on at all.
  return startPos;
}
