/*
 * Lets a unit strike several times in the air while it hardly sinks, then pulls it down fast. The
 * states lead from Attack, entered anew for each blow, through StartFall and Falling to EndFall;
 * near the ground Attack goes straight to EndFall or ends the action. UpdateAction drives them in
 * physics steps and leaves the Attack state to UpdateAttack. A press puts m_nextAttackIndex ahead
 * of m_currentAttackIndex, and the whole chain stays within one run of the action.
 */
#include "battle/actions/attack/ActionJumpComboAttack.h"

#include "battle/actions/ActionSystem.h"
#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/FSaveData.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionJumpComboAttack)

static constexpr float kHold = 0.993f;       // of gravity: it sinks a little between two blows
static constexpr float kFallFaster = 50.0f;  // metres a second, each second

void ActionJumpComboAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::JumpAttack;
  extraCondition = {eActionCondition::Jumping};
  cancelActionCommand = {eActionCommand::Defence};
  extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE, eActionCondition::UseUSkill};
  ExplicitStartCoolTime = IsRepeatSkill = true;
  superArmor = Unit::eSuperArmor::Lv1;
  attackAnimations = {eAnimation::AirAttack01, eAnimation::AirAttack02, eAnimation::AirAttack03,
                      eAnimation::AirAttack04};
  m_state.Init();
  m_state.Bind(eState::Attack, [this](bool changeAni) { return ChangeAttackState(changeAni); });
  m_state.Bind(eState::StartFall, {});
  m_state.Bind(eState::Falling, [this](bool) {
    m_owner->PlayAni(eAnimation::Jump02);
    return true;
  });
  m_state.Bind(eState::EndFall, [this](bool) {
    SetNextAction(eActionCommand::None);
    m_owner->PlayAni(eAnimation::Jump03);
    return true;
  });
  m_state.Bind(eState::JumpDownAttack, [this](bool) {
    // Checked first, so that a unit without this attack changes neither m_endUpdate nor the next
    // action.
    if (!m_owner->actionSystem->GetAction(eActionCommand::AirDownAttack)) return false;
    m_endUpdate = true;
    SetNextAction(eActionCommand::AirDownAttack);
    return true;
  });
}

bool ActionJumpComboAttack::IsDown() const { return m_owner->isGrounded || m_owner->IsBeforeGround(0.3f); }

void ActionJumpComboAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->ShowMesh(true);
  m_state.ChangeState(eState::Attack, true);
}

void ActionJumpComboAttack::OnUpdating(ActionParamPtr) {
  if (m_reserved) return;
  m_reserved = true;
  m_nextAttackIndex = m_currentAttackIndex + 1;
}

// Both indices must be equal on entry: the test looks at m_nextAttackIndex, while StartAttack
// plays m_currentAttackIndex.
bool ActionJumpComboAttack::ChangeAttackState(bool) {
  if (IsDown()) {
    SetNextAction(eActionCommand::None);
    m_endUpdate = true;
  } else if (m_nextAttackIndex < count()) {
    mTargetCollider = m_owner->GetMainTargetCollider(true, 0, false, true);
    StartAttack();
    if (mTargetCollider) LookAtTarget(mTargetCollider->Owner);
    m_owner->SetFallingRigidBody(true);
  }
  return true;
}

void ActionJumpComboAttack::StartAttack() {
  m_currentAni = attackAnimations[static_cast<size_t>(m_currentAttackIndex)];
  aniLength = m_owner->PlayAniImmediate(m_currentAni);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(m_currentAni);
}

// --- On its way

void ActionJumpComboAttack::UpdateAttack() {
  if (IsStartFall()) return m_state.ChangeState(eState::StartFall, true);
  m_checkTime += m_owner->fixedDeltaTime();
  const bool goesOn = m_currentAttackIndex < m_nextAttackIndex;
  // With a cut frame at 0.35 and a length of 0.6, a press at 0.2 moves on at 0.35, and one at 0.5
  // in the next step, as the clock is past the cut already.
  if (reached(m_checkTime, goesOn ? m_aniCutFrameLength : aniLength)) {
    if (IsDown()) {
      m_state.ChangeState(eState::EndFall, true);
    } else if (goesOn) {
      m_reserved = false;
      m_checkTime = 0;
      m_currentAttackIndex = m_nextAttackIndex;
      m_state.ChangeState(eState::Attack, true);
    } else {
      m_state.ChangeState(eState::StartFall, true);
    }
  }
  // Sets an upward speed that gravity just outweighs within the step. With gravity at -9.81 and
  // steps of 0.02 that is 0.195 against 0.196. Sideways speed is wiped out too.
  if (m_owner->rigidBody)
    m_owner->rigidBody->velocity = {0, -kHold * physics::kGravity.y * time::kPhysicsStep, 0};
  if (!FSaveData::Instance()->AutoTargeting && m_owner->Input)
    m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
}

Routine ActionJumpComboAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    // EndFall is asked before the ground check; the other way round, a grounded unit would never
    // get to the test that ends the action.
    if (m_state.Is(eState::Attack))
      UpdateAttack();
    else if (m_state.Is(eState::EndFall))
      m_endUpdate = m_owner->aniEvent->IsAniPlaying(eAnimation::Jump03) == AniEvent::eAniPlayingState::End;
    else if (m_owner->isGrounded)
      m_state.ChangeState(eState::EndFall, true);
    else if (m_state.Is(eState::StartFall))
      m_state.ChangeState(eState::Falling, true);
    // Kept apart from the chain above, so the pull begins in the very step that enters Falling.
    // With steps of 0.02 it adds 1 metre a second each time.
    if (m_state.Is(eState::Falling) && m_owner->rigidBody)
      m_owner->rigidBody->changeVelocity({0, -kFallFaster * time::kPhysicsStep, 0});
  }
}

// --- Its end

void ActionJumpComboAttack::Reset() {
  isPlaying = m_reserved = false;
  // Unlike the combo on the ground, the next run begins with the first blow again; OnStart relies
  // on these zeros.
  m_currentAttackIndex = m_nextAttackIndex = 0;
}

void ActionJumpComboAttack::OnEnd() {
  Super::OnEnd();
  Reset();
}

void ActionJumpComboAttack::OnCancel() {
  isCancel = true;
  Reset();
  RestoreSuperArmor();
}
