/*
 * Pulls enemies in toward the owner and then hits. Run gathers the units behind the enemy
 * colliders, Seize halts the pullable ones and works out one distance for them all, and Drag moves
 * each by it after a short wait. The closing hit asks for the colliders anew, so it also reaches
 * enemies that weren't pulled.
 */
#include "battle/actions/supporters/ActionSupporterBrivetDraggedAttack.h"

#include "battle/actions/ActionSystem.h"
#include "battle/unit/UnitCollider.h"
#include "core/util/geometry.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionSupporterBrivetDraggedAttack)

static void playHit(const Unit& target, int32_t effectId) {
  if (effectId > 0)
    EffectManager::Instance()->Play(target.GetCenterPos(), effectId,
                                    EffectManager::eType::Each_Monster_Normal_Hit);
}

Routine ActionSupporterBrivetDraggedAttack::Run() {
  Unit::Units targets;
  // A unit can have several colliders; taken twice, it would weigh double in the average and be
  // dragged twice.
  for (const UnitCollider* collider : m_owner->GetEnemyColliderList())
    if (collider && collider->Owner &&
        std::find(targets.begin(), targets.end(), collider->Owner) == targets.end())
      targets.push_back(collider->Owner);
  if (targets.empty()) co_return;

  const float way = Seize(targets);
  co_await seconds(0.2f);
  // Checked again, since a target may have died or changed during the wait.
  for (Unit* target : targets)
    if (IsInPlay(target) && IsPullable(*target)) Drag(*target, way);
  const float power = SkillPower();
  co_await seconds(0.1f);
  Hit(eBehaviour::GroggyAttack, m_owner->GetEnemyColliderList(), power);
}

float ActionSupporterBrivetDraggedAttack::Seize(const Unit::Units& targets) {
  Vec3 sum;
  float count = 0;
  for (Unit* target : targets) {
    if (!target || !IsPullable(*target)) continue;
    sum += target->object()->worldPosition();
    ++count;
    if (target->actionSystem) target->actionSystem->CancelCurrentAction();
    target->StopStepForward();
    playHit(*target, option().effId1);
  }
  const Vec3 here = m_owner->posOnGround + m_owner->object()->forward() * m_owner->GetColliderRadius();
  // From the average position to the owner's front edge. Enemies 4 and 6 ahead and a radius of 1
  // give 5 - 1 = 4 for both. With none pullable it is 0, which also avoids dividing by zero.
  return count > 0 ? Utility::GetDistanceWithoutY(sum * (1 / count), here) : 0;
}

void ActionSupporterBrivetDraggedAttack::Drag(Unit& target, float way) {
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall);
  constexpr Vec3 kAboveFloor{0, 0.1f, 0};  // who stands may be a hair in it
  const SceneObject& body = *target.object();
  const Vec3 from = body.worldPosition();
  Vec3 to = from + Utility::GetDirWithoutY(m_owner->object()->worldPosition(), from) * way;
  // Stops one collider radius short of the wall, and takes off the lift used for the test.
  if (const auto wall = physics::line(from + kAboveFloor, to + kAboveFloor, kWalls))
    to = wall->point - kAboveFloor + Utility::GetDirWithoutY(from, wall->point) * target.GetColliderRadius();
  target.SetInitialPosition(to, body.worldRotation(), body.scale().x);
  playHit(target, option().effId2);
}
