/*
 * Plays a chain of attack animations, one for each run of the action, and remembers between runs
 * which comes next. OnStart plays the one at CurrentAttackIndex and turns the unit; UpdateAction
 * then waits for its cut frame or its full length. OnUpdating puts m_nextAttackIndex one ahead,
 * and OnEnd takes that as the sign to queue the same command again. OnEnd and OnCancel both give
 * back changed behaviours and super armour.
 */
#include "battle/actions/attack/ActionComboAttack.h"

#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/FSaveData.h"
#include "core/util/geometry.h"
#include "core/util/layers.h"

REGISTER_CLASS(ActionComboAttack)

void ActionComboAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  BindToAttackButton();
  mOriginalAtkAnis = attackAnimations;
}

bool ActionComboAttack::IsLastAttack() const {
  return CurrentAttackIndex + 1 >= static_cast<int32_t>(attackAnimations.size());
}

void ActionComboAttack::ContinueComboAttackIndex() {
  // Equal indices mean that no further blow is reserved. With three blows, 0 goes to 1 and 2 wraps
  // to 0.
  CurrentAttackIndex = m_nextAttackIndex = IsLastAttack() ? 0 : CurrentAttackIndex + 1;
}

// --- A blow

void ActionComboAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (attackAnimations.empty()) {
    m_endUpdate = true;
    return;
  }
  // The list can be exchanged for a shorter one between two runs, and GetCurAni indexes it
  // unchecked.
  if (CurrentAttackIndex >= static_cast<int32_t>(attackAnimations.size())) ResetComboAttackIndex();
  StartAttack();
  FaceTarget();
}

eAnimation ActionComboAttack::GetCurAni() {
  if (m_owner->onlyLastAttack) return attackAnimations.back();
  const eAnimation ani = attackAnimations[static_cast<size_t>(CurrentAttackIndex)];
  if (!IsLastAttack() || !m_owner->lastAttackKnockBack) return ani;
  // The events are changed in place, so earlier changes are undone first. Otherwise
  // KnockBackAttack would be saved as the behaviour to restore, and the blow would keep it.
  GiveBackBehaviours();
  const sAniInfo* info = m_owner->aniEvent->GetAniInfo(ani);
  if (!info || !info->played) return ani;
  for (const AniEventPtr& attack : info->played->events) {  // as strong as skills have made them
    if (!Utility::IsAnyAttack(attack->behaviour)) continue;
    mListBehaviour_.emplace_back(attack, attack->behaviour);
    attack->behaviour = eBehaviour::KnockBackAttack;
  }
  return ani;
}

void ActionComboAttack::GiveBackBehaviours() {
  for (const auto& [attack, behaviour] : mListBehaviour_) attack->behaviour = behaviour;
  mListBehaviour_.clear();
}

void ActionComboAttack::StartAttack() {
  m_currentAni = GetCurAni();
  PlayAttack();
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(m_currentAni);
  if (IsLastAttack() && mLastAtkSuperArmor != Unit::eSuperArmor::None) RaiseSuperArmor(mLastAtkSuperArmor);
}

void ActionComboAttack::PlayAttack() { aniLength = m_owner->PlayAniImmediate(m_currentAni); }

void ActionComboAttack::FaceTarget() {
  const AniEventPtr attack = m_owner->aniEvent->GetNextAttackEvent(m_currentAni, true);
  if (!attack) return;
  mTargetCollider = FSaveData::Instance()->AutoTargeting
                        ? m_owner->GetMainTargetCollider(false, attack->atkRange)
                        : nullptr;
  if (mTargetCollider)
    LookAtTarget(mTargetCollider->Owner);
  else if (m_owner->Input && m_owner->cmptRotate)
    m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
}

void ActionComboAttack::OnUpdating(ActionParamPtr) {
  if (m_reserved) return;
  m_reserved = true;
  // On the last blow both stay equal, so a press there leads nowhere: of three blows, 1 reserves
  // 2, and 2 stays at 2.
  m_nextAttackIndex = CurrentAttackIndex + (IsLastAttack() ? 0 : 1);
}

// Whom nobody steers goes on while the target stays near.
bool ActionComboAttack::GoesOn() {
  Unit* target = m_owner->mainTarget;
  if (!target) return true;
  const Vec3 here = m_owner->object()->worldPosition();
  // Half as much again as the first blow's range. With a range of 2 the limit is 3: a target 3.4
  // away still counts if its capsule edge is at 2.9.
  const float reach = GetAtkRange() * 1.5f;
  return Utility::GetDistanceWithoutY(target->object()->worldPosition(), here) < reach ||
         Utility::GetDistanceWithoutY(m_owner->GetTargetCapsuleEdgePos(target), here) < reach;
}

Routine ActionComboAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    const bool isAI = m_owner->AI && !IsLastAttack();
    // An unreserved blow plays out, and so does the last one. Before the last, an AI unit takes
    // the other branch even unreserved: it decides at the cut frame, and ends there when the
    // target is too far.
    if (!isAI && CurrentAttackIndex >= m_nextAttackIndex) {
      m_endUpdate = reached(m_checkTime, aniLength);
    } else if (reached(m_checkTime, m_aniCutFrameLength > 0 ? m_aniCutFrameLength : aniLength)) {
      if (isAI && GoesOn()) OnUpdating(nullptr);
      m_endUpdate = true;
    }
  }
}

// --- Its end

void ActionComboAttack::OnEnd() {
  isPlaying = false;
  GiveBackBehaviours();
  // Going on leaves out Super::OnEnd, so isPlaying is cleared above for both cases. A unit without
  // hit points loses its reservation.
  const bool goesOn = m_nextAttackIndex > CurrentAttackIndex && m_owner->curHp > 0;
  if (goesOn) {
    CurrentAttackIndex = m_nextAttackIndex;
    SetNextAction(actionCommand);
  } else {
    const bool anew = mOwnerPlayer && mOwnerPlayer->CancelComboAttack;
    anew ? ResetComboAttackIndex() : ContinueComboAttackIndex();
    Super::OnEnd();
  }
  m_reserved = false;
  RestoreSuperArmor();
}

void ActionComboAttack::OnCancel() {
  IsSkillEnd = isCancel = true;
  isPlaying = m_reserved = false;
  GiveBackBehaviours();
  const bool anew = mOwnerPlayer && mOwnerPlayer->CancelComboAttack;
  // A cancelled blow counts as played: after a cancel at index 0 the next run begins with 1,
  // unless the player has CancelComboAttack set.
  anew ? ResetComboAttackIndex() : ContinueComboAttackIndex();
  RestoreSuperArmor();
}

float ActionComboAttack::GetAtkRange() {
  const AniEventPtr first =
      attackAnimations.empty() ? nullptr : m_owner->aniEvent->GetFirstAttackEvent(attackAnimations.front());
  return first ? first->visionRange : 0;
}

float ActionComboAttack::GetCurAniCutFrameLength() {
  if (attackAnimations.empty()) return 0;
  return m_owner->aniEvent->GetCutFrameLength(m_currentAni == eAnimation::None ? attackAnimations.front()
                                                                               : m_currentAni);
}
