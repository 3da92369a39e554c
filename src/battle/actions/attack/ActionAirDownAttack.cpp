/*
 * Carries a dive attack through three states: a short hop, the fall, and the landing that strikes.
 * OnStart enters Start, and UpdateAction moves on from there in physics steps: by the clock to
 * Doing, by ground contact to End, by the clock again to the finish. Both timed states read
 * m_checkTime, so entering End sets it back to zero.
 */
#include "battle/actions/attack/ActionAirDownAttack.h"

#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"

REGISTER_CLASS(ActionAirDownAttack)

void ActionAirDownAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::AirDownAttack;
  extraCondition = {eActionCondition::Jumping, eActionCondition::NoUsingSkill,
                    eActionCondition::NoUsingUSkill};
  cancelActionCommand = {eActionCommand::TimingHoldAttack};
  ExplicitStartCoolTime = isJumpAttack = true;
  superArmor = Unit::eSuperArmor::Lv1;
  m_state.Init();
  m_state.Bind(eState::Start, [this](bool changeAni) { return ChangeStartState(changeAni); });
  m_state.Bind(eState::Doing, {});
  m_state.Bind(eState::End, [this](bool changeAni) { return ChangeEndState(changeAni); });
}

void ActionAirDownAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (!m_owner->isGrounded) m_owner->SetFloatingRigidBody();
  m_state.ChangeState(eState::Start, true);
}

bool ActionAirDownAttack::ChangeStartState(bool) {
  m_owner->ShowMesh(true);
  m_curAni = eAnimation::PrepareGestureSkill03;
  aniLength = m_owner->PlayAniImmediate(m_curAni);
  if (CmptJump* jump = m_owner->cmptJump) jump->StartShortJump(jump->m_shortJumpPowerRatio, false, 0);
  return true;
}

bool ActionAirDownAttack::ChangeEndState(bool) {
  m_curAni = GetEndStateAni();
  // The blow is looked up by the landing animation, so m_curAni must be set before this.
  if (const AniEventPtr blow = m_owner->aniEvent->GetEventOnEndAction(m_curAni))
    m_owner->OnAttackOnEndAction(blow);
  aniLength = m_owner->PlayAniImmediate(m_curAni);
  // Hop and fall have used up time on this clock; left running, it could end the landing animation
  // early or at once.
  m_checkTime = 0;
  return true;
}

Routine ActionAirDownAttack::UpdateAction() {
  const float hop = m_owner->aniEvent->GetCutFrameLength(eAnimation::PrepareGestureSkill03);
  for (bool fast = false; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (m_state.Is(eState::Start)) {
      if (reached(m_checkTime, hop)) m_state.ChangeState(eState::Doing, true);
    } else if (m_state.Is(eState::Doing)) {
      if (m_owner->isGrounded) m_state.ChangeState(eState::End, true);
    } else {
      m_endUpdate = reached(m_checkTime, aniLength);
    }
    CmptJump* jump = m_owner->cmptJump;
    if (!jump) continue;
    // std::exchange hands back the old value and leaves true, so SetFastFall is called in the
    // first falling step alone, while UpdateJump goes on in the later ones.
    if (m_owner->isFalling && !std::exchange(fast, true)) jump->SetFastFall();
    jump->UpdateJump();
  }
}

float ActionAirDownAttack::GetAtkRange() {
  const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(m_curAni);
  return first ? first->visionRange : 0;
}
