/*
 * Gives a unit fixed numbers, finds its targets by layer and makes it react to hits. The target
 * queries build on one another: GetEnemyList picks units, GetTargetColliderList turns them into
 * colliders, and the other two narrow these by distance.
 */
#include "dev/Fighter.h"

#include "battle/actions/ActionSystem.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "core/util/layers.h"

REGISTER_CLASS(Fighter)

void Fighter::SetData(int32_t id) {
  tableId = id;
  folder = "Test";
  // Life and shield are copied here, so they must be set beforehand; a later change does not reach
  // the running values.
  maxHp = curHp = life;
  maxShield = curShield = shield;
  attackPower = 100;
  SetSpeed(4);
}

Unit::Units Fighter::GetEnemyList(bool) {
  Units found;
  // Searches the whole scene on each call and keeps active, living units of a hostile layer.
  for (Unit* unit : scenes::findAll<Unit>())
    if (unit->IsActivate() && unit->curHp > 0 &&
        Utility::IsEnemyLayer(object()->layer(), unit->object()->layer()))
      found.push_back(unit);
  return found;
}

Unit::Colliders Fighter::GetTargetColliderList(bool onlyMainCollider) {
  Colliders found;
  for (Unit* enemy : GetEnemyList(true)) {
    if (enemy->MainCollider) found.push_back(enemy->MainCollider);
    if (!onlyMainCollider) found.insert(found.end(), enemy->ListCollider.begin(), enemy->ListCollider.end());
  }
  return found;
}

Unit::Colliders Fighter::GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) {
  Colliders found = GetTargetColliderList(onlyMainCollider);
  // Measured to the collider's centre, so one whose edge alone reaches into the radius is left
  // out.
  std::erase_if(found, [&](UnitCollider* c) { return length(c->GetCenterPos() - pos) > radius; });
  return found;
}

UnitCollider* Fighter::GetMainTargetCollider(bool, float, bool, bool) {
  UnitCollider* nearest = nullptr;
  const auto away = [&](const UnitCollider* c) {
    return length(c->GetCenterPos() - object()->worldPosition());
  };
  // Takes the nearest main collider however far away it is, and null if there are no enemies.
  for (UnitCollider* c : GetTargetColliderList(true))
    if (!nearest || away(c) < away(nearest)) nearest = c;
  return nearest;
}

bool Fighter::OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr evt, float damage,
                    bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  // Must come first: the reaction below reads the hitState and isCritical that are passed by
  // reference here.
  const bool broken =
      Unit::OnHit(attacker, toExecuteType, evt, damage, isCritical, hitState, projectile, isUltimateSkill);
  if (hitState != eHitState::Success) return broken;
  const auto param =
      std::make_shared<ActionParamHit>(attacker, evt->behaviour, 8.0f, evt->hitDir, evt->hitEffectId,
                                       isCritical, 0.0f, hitState, evt->atkAttr);
  // A plain attack during a hit reaction is handed to the action that runs; anything else cancels
  // the current action and commands a new Hit.
  if (actionSystem->IsCurrentHitAction() && evt->behaviour == eBehaviour::Attack) {
    actionSystem->currentAction()->OnUpdating(param);
  } else {
    actionSystem->CancelCurrentAction();
    CommandAction(eActionCommand::Hit, param);
  }
  return broken;
}
