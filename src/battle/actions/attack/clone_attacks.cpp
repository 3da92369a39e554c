/*
 * Runs the two attacks of a clone. The one on the spot plays its animation and then takes its unit
 * out of play, whether it ended or was cancelled. The homing one picks its target in OnStart,
 * dashes there and strikes in Rush, and goes on into RushCombo if an extra attack was asked for
 * and the rush hit. Rush needs cloneOwner for speed and heading and breaks off when that is gone.
 */
#include "battle/actions/attack/clone_attacks.h"

#include "battle/enemy/BTBase.h"
#include "battle/unit/AniEvent.h"
#include "core/util/geometry.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionCloneAttack)
REGISTER_CLASS(ActionCloneHomingAttack)

// --- Where it stands

void ActionCloneAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::CloneAttack;
}

void ActionCloneAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  aniLength = m_owner->PlayAniImmediate(eAnimation::CloneAttack01, 0, true);
}

Routine ActionCloneAttack::UpdateAction() {
  // Counts plain physics steps, while the strikes of the homing attack use the owner's
  // fixedDeltaTime.
  for (; !reached(m_checkTime, aniLength); m_checkTime += time::kPhysicsStep) co_await nextPhysicsStep();
}

void ActionCloneAttack::DeactivateOwner() {
  m_owner->StopPauseFrame();
  m_owner->StopBT();
  m_owner->Deactivate();
}

void ActionCloneAttack::OnEnd() {
  Super::OnEnd();
  DeactivateOwner();
}

void ActionCloneAttack::OnCancel() {
  Super::OnCancel();
  DeactivateOwner();
}

// --- At a target

void ActionCloneHomingAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::CloneHomingAttack;
}

void ActionCloneHomingAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  const auto* attack = paramAs<ActionParamAttack>(param);
  // An ActionParamAttack with no target leaves this null, and the clone then rushes to a point
  // ahead; the nearest enemy is looked for only without such a param.
  mTarget_ = attack ? attack->target.get() : NearestEnemy();
  mExtraAtk_ = attack && attack->HasExtraAttack;
  if (!attack || mExtraAtk_)
    for (const AniEventPtr& blow : m_owner->aniEvent->GetAllAttackEvent(eAnimation::CloneRushAttack))
      blow->behaviour = eBehaviour::Attack;
  if (attack && m_owner->cloneOwner)
    m_owner->cloneOwner->SetCloneAttackPowerRate(attack->index, attack->atkRatio);
  m_owner->PlayAniImmediate(eAnimation::Dash);
}

// At its target, or some way ahead: the first straight on, the others to its left and right.
Vec3 ActionCloneHomingAttack::TargetPoint(const Unit& cloneOwner) const {
  constexpr float kWay = 5, kAside = 0.65f;
  if (mTarget_) {
    Vec3 point = mTarget_->object()->worldPosition();
    point.y = cloneOwner.object()->worldPosition().y;
    return point;
  }
  const float aside[] = {0, -kAside, kAside};
  const bool onLine = cloneOwner.LockAxis != Unit::eAxisType::None;
  const SceneObject* from = cloneOwner.object();
  const float side = onLine ? 0 : aside[std::clamp(m_owner->showCloneIndex, 0, 2)];
  // Clone 1 gets forward minus 0.65 right, which is 1.19 long; normalized and times 5 that is 4.19
  // ahead and 2.72 to the left. On a locked axis they all go straight on.
  return from->worldPosition() + normalized(from->forward() + from->right() * side) * kWay;
}

Routine ActionCloneHomingAttack::UpdateAction() {
  // Held as a Ref and tested again after the waits, since the owner may be gone by then.
  const Ref<Unit> cloneOwner = m_owner->cloneOwner;
  if (!cloneOwner) co_return;
  co_await Rush(cloneOwner);
  if (cloneOwner && mExtraAtk_ && m_owner->HasHitTarget()) co_await RushCombo();
}

Routine ActionCloneHomingAttack::Rush(Ref<Unit> cloneOwner) {
  constexpr float kSpeed = 8;  // times that of its owner
  const AniEvent& animations = *m_owner->aniEvent;
  const AniEventPtr blow = animations.GetNextAttackEvent(eAnimation::CloneRushAttack, false);
  const float reach = blow ? blow->atkRange * 0.5f : 0;
  const Vec3 goal = TargetPoint(*cloneOwner);
  SceneObject* clone = m_owner->object();

  const auto isThere = [&] {
    const Vec3 here = clone->worldPosition();
    if (!mTarget_) return Utility::GetDistanceWithoutY(goal, here) <= reach;
    // The goal is fixed before the dash and doesn't move with the target. Anything else on the
    // target's layer that comes within reach stops the clone as well.
    const uint32_t layer = 1u << mTarget_->object()->layer();
    return !physics::inSphere(here, reach, layer).empty() ||
           Utility::GetDistanceWithoutY(goal, here) <= reach;
  };
  while (cloneOwner && !isThere()) {
    const Vec3 way = Utility::GetDirWithoutY(goal, clone->worldPosition());
    const float left = Utility::GetDistanceWithoutY(goal, clone->worldPosition());
    // The smaller value keeps the last step from passing the goal. An owner with a speed of 5
    // gives the clone 40 a second.
    const float step = std::min(left, cloneOwner->speed * kSpeed * time::kPhysicsStep);
    clone->setWorldPosition(clone->worldPosition() + normalized(way) * step);
    m_owner->LookAtTarget(goal);
    co_await nextPhysicsStep();
  }

  aniLength = m_owner->PlayAniImmediate(eAnimation::CloneRushAttack);
  const float cut = animations.GetCutFrameLength(eAnimation::CloneRushAttack);
  // With an extra attack asked for, the strike is left at its cut frame, if it has one. The dash
  // didn't advance m_checkTime, so its duration isn't counted here.
  const float end = mExtraAtk_ && cut > 0 ? cut : aniLength;
  for (; cloneOwner && !reached(m_checkTime, end); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

float ActionCloneHomingAttack::PlayAtTarget(eAnimation ani) {
  mTarget_ = NearestEnemy();
  if (mTarget_) LookAtTarget(mTarget_);
  return m_owner->PlayAniImmediate(ani);
}

// A first blow, four more that cut each other short, and a last one.
Routine ActionCloneHomingAttack::RushCombo() {
  const AniEvent& animations = *m_owner->aniEvent;
  float whole = PlayAtTarget(eAnimation::RushAttack);
  float cut = animations.GetCutFrameLength(eAnimation::RushAttack);
  int32_t repeats = 4;
  for (m_checkTime = 0; !reached(m_checkTime, whole); m_checkTime += m_owner->fixedDeltaTime()) {
    // Each repeat brings its own length and cut. After the fourth none is left, so that one plays
    // to its end and the finish follows.
    if (repeats > 0 && reached(m_checkTime, cut)) {
      --repeats;
      whole = m_owner->PlayAniImmediate(eAnimation::RushAttackRepeat);
      cut = animations.GetCutFrameLength(eAnimation::RushAttackRepeat);
      m_checkTime = 0;
    }
    co_await nextPhysicsStep();
  }
  co_await seconds(PlayAtTarget(eAnimation::RushAttackRepeatFinish));
}

void ActionCloneHomingAttack::OnEnd() {
  Super::OnEnd();
  const auto* attack = paramAs<ActionParamAttack>(m_param);
  // Without an ActionParamAttack there is no index, so nothing is hidden here.
  if (attack && m_owner->cloneOwner) m_owner->cloneOwner->HideClone(attack->index);
}
