/*
 * Strikes upward from the ground and goes over into a jump. ActionUpperAttack plays its blow up to
 * the cut frame and there queues ActionUpperJump with a param that holds the jump power. The jump
 * takes up the animation at that frame and goes through Start, Doing and End: it rises, waits for
 * the ground, and plays out the landing. Its routine also moves cmptJump on in each step.
 */
#include "battle/actions/attack/upper_attacks.h"

#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/FSaveData.h"

REGISTER_CLASS(ActionUpperAttack)
REGISTER_CLASS(ActionUpperJump)

using AniState = AniEvent::eAniPlayingState;

// --- The blow

void ActionUpperAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::AttackDuringAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  IsRepeatSkill = true;
  superArmor = Unit::eSuperArmor::Lv1;
}

void ActionUpperAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  m_curAni = GetCurAni();
  aniLength = m_owner->PlayAniImmediate(m_curAni);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(m_curAni);
  // Without AutoTargeting the blow goes where the unit already faces.
  if (!FSaveData::Instance()->AutoTargeting) return;
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(true)) LookAtTarget(target->Owner);
}

void ActionUpperAttack::ToUpperJump() {
  const auto param = std::make_shared<ActionParamUpperJump>();
  // Without cmptJump the param keeps its default, and the jump ends itself in OnStart.
  if (m_owner->cmptJump) param->jumpPower = m_owner->cmptJump->m_jumpPower;
  param->ExecuteAction = this;
  SetNextAction(eActionCommand::UpperJump, param);
}

Routine ActionUpperAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (m_aniCutFrameLength <= 0) {
      m_endUpdate = m_owner->aniEvent->IsAniPlaying(m_curAni) == AniState::End;
    } else if (reached(m_checkTime, m_aniCutFrameLength)) {
      m_endUpdate = true;
      ToUpperJump();
    }
  }
}

float ActionUpperAttack::GetAtkRange() {
  const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(eAnimation::UpperAttack01);
  return first ? first->visionRange : 0;
}

// --- The jump

void ActionUpperJump::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::UpperJump;
  extraCondition = {eActionCondition::Grounded};
  cancelActionCommand = {eActionCommand::JumpAttack};
  IsRepeatSkill = true;
  superArmor = Unit::eSuperArmor::Lv1;
  mState.Init();
  mState.Bind(eState::Start, [this](bool) {
    // Taken back in Land, which both OnEnd and OnCancel call.
    PassEnemies(true);
    // Starts at the cut frame, where the blow left off. A class that changes GetStartAni has to
    // name the clip its blow played, or the movement breaks at the seam.
    m_owner->PlayAniImmediate(GetStartAni(), m_owner->aniEvent->GetCutFrameNomalizedTime(GetStartAni()));
    return true;
  });
  mState.Bind(eState::Doing, [this](bool) {
    m_owner->PlayAniImmediate(eAnimation::Jump02);
    return true;
  });
  mState.Bind(eState::End, [this](bool) {
    m_owner->PlayAniImmediate(eAnimation::Jump03);
    return true;
  });
}

void ActionUpperJump::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  m_owner->StopStepForward();
  const auto* jump = paramAs<ActionParamUpperJump>(param);
  // Ending here keeps UpdateAction out of its loop, where both the param and cmptJump are used
  // without a test.
  if (!jump || !m_owner->cmptJump) {
    m_endUpdate = true;
    return;
  }
  ExecuteAction = jump->ExecuteAction;
  m_owner->cmptJump->StartJump(jump->jumpPower, jump->SlowFalling, jump->SlowFallingDuration);
  mState.ChangeState(eState::Start, true);
}

Routine ActionUpperJump::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    const AniEvent& animations = *m_owner->aniEvent;
    if (mState.Is(eState::Start)) {
      // The param chooses what ends the rise: the unit beginning to fall, or the start clip being
      // over.
      const bool byFall = paramAs<ActionParamUpperJump>(m_param)->checkFallingType ==
                          ActionParamUpperJump::eCheckFallingType::IsFfalling;
      if (byFall ? m_owner->isFalling : animations.IsAniPlaying(GetStartAni()) == AniState::End)
        mState.ChangeState(eState::Doing, true);
    } else if (mState.Is(eState::Doing)) {
      if (m_owner->isGrounded) mState.ChangeState(eState::End, true);
    } else {
      m_endUpdate = animations.IsAniPlaying(eAnimation::Jump03) == AniState::End;
    }
    m_owner->cmptJump->UpdateJump();
  }
}

void ActionUpperJump::Land() {
  PassEnemies(false);
  const bool goesOn = m_owner->Input && m_owner->Input->GetDirection() != Vec3{};
  // Only a jump that reached End goes into Run; one replaced in the air by a JumpAttack is still
  // in Start or Doing and leaves the animation alone.
  if (mState.Is(eState::End) && goesOn) m_owner->PlayAni(eAnimation::Run);
}

void ActionUpperJump::OnEnd() {
  Super::OnEnd();
  Land();
}

void ActionUpperJump::OnCancel() {
  Super::OnCancel();
  Land();
}
