/*
 * Runs what a drone does: follow its owner, fire its gun or hold a beam on a target. Each action
 * is a routine that takes one turn per physics step and moves the drone through UpdateMovement,
 * with the target to face or null for none. The target is shared through the owner's mainTarget,
 * so what one action leaves there is what the next one starts with. Gun and beam both stand still
 * while the input of the drone's owner is paused.
 */
#include "battle/player/drone_actions.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/events/EventMgr.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/InputController.h"
#include "battle/scenery/EnvObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionDroneBase)
REGISTER_CLASS(ActionDroneFollowOwner)
REGISTER_CLASS(ActionDroneGunFire)
REGISTER_CLASS(ActionDroneLaserAttack)

using enum eActionCommand;

void ActionDroneBase::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  // The actions use mOwnerDrone without a check, so they may only be given to a DroneUnit.
  mOwnerDrone = dynamic_cast<DroneUnit*>(m_owner.get());
}

bool ActionDroneBase::IsHeld() const {
  // A drone without an owner, or whose owner has no input, is never held.
  const Unit* owner = mOwnerDrone->Owner;
  return owner && owner->Input && owner->Input->isPause;
}

// --- Along with its owner

void ActionDroneFollowOwner::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = DroneFollowOwner;
  cancelActionCommand = {DroneLaserAttack, Attack01};
}

void ActionDroneFollowOwner::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->PlayAni(eAnimation::Idle01);
  m_owner->GetMainTargetCollider(true);
}

Routine ActionDroneFollowOwner::UpdateAction() {
  while (!m_endUpdate) {
    // While there is a target, no other is looked for.
    if (!m_owner->mainTarget) m_owner->GetMainTargetCollider(false);
    mOwnerDrone->UpdateMovement(nullptr);
    co_await nextPhysicsStep();
  }
}

// --- Its gun

void ActionDroneGunFire::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = Attack01;
  cancelActionCommand = {DroneFollowOwner};
}

void ActionDroneGunFire::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // UpdateAction waits for this long before the first shot, so that the drone can finish raising
  // its gun.
  aniLength = m_owner->PlayAniImmediate(eAnimation::AttackIdle01);
  shoots_ = false;
}

static bool isSpent(const Unit* target) {
  const auto* thing = dynamic_cast<const EnvObject*>(target);
  // Null counts as spent too, so whoever gets false here may use the target. Scenery is also spent
  // once it is over-hit, even with health left.
  return !target || !target->IsActivate() || target->curHp <= 0 || (thing && thing->IsOverHit());
}

void ActionDroneGunFire::Rest() {
  // The animation changes only on the step at which shooting stops. Started anew on every step, it
  // would never get past its beginning. Shoot does the same the other way round.
  if (std::exchange(shoots_, false)) m_owner->PlayAniImmediate(eAnimation::Idle01);
  mOwnerDrone->UpdateMovement(nullptr);
}

void ActionDroneGunFire::Shoot(Unit& target) {
  if (!std::exchange(shoots_, true)) m_owner->PlayAniImmediate(eAnimation::Attack01);
  const World* world = World::Instance();
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // The camera is turned only for players on touch input, and only towards a target that is out of
  // view.
  if (world && world->InGameCamera && !target.isVisible && input &&
      input->InputType == BaseCustomInput::eInputType::Touch)
    world->InGameCamera->TurnToTarget(target.object()->worldPosition(), battleConfig().CameraTurnSpeed,
                                      &target);
  mOwnerDrone->UpdateMovement(&target);
}

Routine ActionDroneGunFire::UpdateAction() {
  co_await seconds(aniLength);
  while (!m_endUpdate && isPlaying) {
    // A held drone keeps its target, even a spent one, and looks for a new one only when it is
    // released.
    if (!IsHeld() && isSpent(m_owner->mainTarget)) {
      m_owner->SetMainTarget(nullptr);
      m_owner->GetMainTargetCollider(true);
    }
    Unit* target = m_owner->mainTarget;
    // The search may have found nothing, so the target is tested again. Shoot is reached only with
    // one that is not null.
    IsHeld() || isSpent(target) ? Rest() : Shoot(*target);
    co_await nextPhysicsStep();
  }
}

void ActionDroneGunFire::OnEnd() {
  Super::OnEnd();
  // The target is dropped here and in OnCancel, so the next action has to find its own.
  m_owner->SetMainTarget(nullptr);
}
void ActionDroneGunFire::OnCancel() {
  Super::OnCancel();
  m_owner->SetMainTarget(nullptr);
}

float ActionDroneGunFire::GetAtkRange() {
  if (!m_owner->aniEvent) return 0;
  const AniEventPtr shot = m_owner->aniEvent->GetFirstAttackEvent(eAnimation::Attack01);
  // The range comes from the first attack event of the firing animation; without one it is 0.
  return shot ? shot->visionRange : 0;
}

// --- Its beam

void ActionDroneLaserAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = DroneLaserAttack;
  cancelActionCommand = {DroneFollowOwner};
  const auto make = [](const char* part) {
    return ResourceMgr::CreateFromAssetBundle(
        "effect", std::string("Effect/Supporter/prf_fx_supporter_skill_59_") + part);
  };
  // Init can run more than once; the effects are made the first time and kept.
  if (!beam_) {
    beam_ = make("lazer");
    mEffStartLaser_ = make("shoot");
    mEffLaserHit_ = make("hit");
    if (beam_)
      for (Beam* line : beam_->getAllInChildren<Beam>()) mListLine_.emplace_back(line);
  }
  ActiveEffects(false);
}

void ActionDroneLaserAttack::ActiveEffects(bool show) {
  // Only a real change is passed on, so UpdateAction can call this on every step.
  for (SceneObject* effect : {beam_.get(), mEffStartLaser_.get(), mEffLaserHit_.get()})
    if (effect && effect->activeSelf() != show) effect->setActive(show);
}

void ActionDroneLaserAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // Without a target the routine's loop never begins, and no sound is played.
  m_endUpdate = !m_owner->mainTarget;
  if (!m_endUpdate) SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, "DroneAttack");
}

Unit* ActionDroneLaserAttack::Target() {
  const World* world = World::Instance();
  // Only a spent target is replaced, by one near the drone's owner, not near the drone. If none is
  // found the target becomes null, which ends the routine.
  if (m_owner->mainTarget && isSpent(m_owner->mainTarget))
    m_owner->SetMainTarget(world && world->EnemyMgr
                               ? world->EnemyMgr->GetNearestTarget(mOwnerDrone->Owner, true, false, false)
                               : nullptr);
  return m_owner->mainTarget;
}

void ActionDroneLaserAttack::Aim(Unit& target) {
  // The drone moves first, so that the beam starts from where it is on this step and does not lag
  // behind.
  mOwnerDrone->UpdateMovement(&target);
  const SceneObject* from = mOwnerDrone->LaserProp ? mOwnerDrone->LaserProp.get() : m_owner->object();
  const Vec3 to = target.GetCenterPos();
  for (SceneObject* effect : {beam_.get(), mEffStartLaser_.get()})
    if (effect) {
      effect->setWorldPosition(from->worldPosition());
      effect->setWorldRotation(from->worldRotation());
    }
  if (mEffLaserHit_) mEffLaserHit_->setWorldPosition(to);
  for (Beam* line : mListLine_)
    if (line) line->reachTo(to);
}

void ActionDroneLaserAttack::Hurt(Unit& target) {
  // Starts from an empty event, so nothing of the last hit is carried over.
  mAtkEvt = AttackEvent();
  mAtkEvt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  mAtkEvt.sender = m_owner;
  mAtkEvt.ToExecuteType = eToExecuteType::Supporter;
  mAtkEvt.aniEvent =
      AniEvent::CreateEvent(eBehaviour::Attack, 0, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1);
  mAtkEvt.aniEvent->isRangeAttack = true;
  mAtkEvt.atkPower = m_owner->attackPower;
  mAtkEvt.atkDir = eAttackDirection::Skip;
  mAtkEvt.onlyDamageHit = true;
  // Just the target's main collider is listed, so one tick hurts one unit once.
  mAtkEvt.listTargetCollider = {target.MainCollider};
  EventMgr::Instance()->SendEvent(mAtkEvt);
}

Routine ActionDroneLaserAttack::UpdateAction() {
  // The wait is the loop's own step, so each continue below still waits for the next physics step
  // instead of spinning.
  for (float tick = 0; !m_endUpdate && isPlaying; co_await nextPhysicsStep()) {
    Unit* target = Target();
    if (!target) co_return;
    // During a cut-scene or a pause the beam is hidden and tick stands still; the time gathered so
    // far counts on afterwards.
    if (Director::IsPlaying() || IsHeld()) {
      ActiveEffects(false);
      continue;
    }
    ActiveEffects(true);
    Aim(*target);
    tick += time::delta();
    // With a Tick of 0.5 and steps of 0.125 seconds, every fourth step hurts. Time beyond Tick is
    // dropped, not carried into the next round.
    if (tick < mOwnerDrone->Tick) continue;
    tick = 0;
    Hurt(*target);
  }
}

void ActionDroneLaserAttack::OnEnd() {
  Super::OnEnd();
  ActiveEffects(false);
  // Following is put next only while the drone's mesh is active. Unlike OnCancel, this end leaves
  // the target set.
  if (mOwnerDrone->IsActivateMesh()) SetNextAction(DroneFollowOwner);
}
void ActionDroneLaserAttack::OnCancel() {
  Super::OnCancel();
  ActiveEffects(false);
  m_owner->SetMainTarget(nullptr);
}
