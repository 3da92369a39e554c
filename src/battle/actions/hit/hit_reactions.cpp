/*
 * Plays out what a hit does to a unit: a flinch, a knockdown, a throw backward, a stun or getting
 * up again. OnStart sets the reaction up, the UpdateAction coroutine adds up m_checkTime until the
 * animation or duration is over, and OnUpdating takes a further hit meanwhile. HitDown and
 * HitKnockBack keep their phase in a state machine, whose bound functions start the animations
 * that UpdateAction then times. HitStun borrows the unit's input and stunDuration and returns them
 * in OnEnd and OnCancel alike.
 */
#include "battle/actions/hit/hit_reactions.h"

#include "battle/actions/ActionSystem.h"
#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "core/enums/stages.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(HitNormal)
REGISTER_CLASS(HitDown)
REGISTER_CLASS(HitKnockBack)
REGISTER_CLASS(HitStun)
REGISTER_CLASS(HitStandUp)

static void skip(const ActionParamPtr& param) {
  if (auto* hit = paramAs<ActionParamHit>(param)) hit->skip = true;
}

// --- Flinching

void HitNormal::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  // A unit that isn't grounded may still touch the ground: a probe of radius 0.01 at its position
  // looks for floor or environment colliders. The body falls only if there are none.
  if (!m_owner->isGrounded) {
    constexpr uint32_t kGround = 1u << toNumber(eLayer::Floor) | 1u << toNumber(eLayer::EnvObject);
    if (physics::inSphere(m_owner->object()->worldPosition(), 0.01f, kGround).empty())
      m_owner->SetFallingRigidBody(true);
    else
      m_owner->SetGroundedRigidBody();
  }
  if (m_hitAni == eAnimation::None) m_hitAni = eAnimation::Hit;
  aniLength = m_owner->PlayAniImmediate(m_hitAni);
  // Without a length there is nothing to wait for, and the flag keeps UpdateAction from taking a
  // single step.
  if (aniLength > 0)
    StartCheckPauseFrame();
  else
    m_endUpdate = true;
}

Routine HitNormal::UpdateAction() {
  while (!m_endUpdate) {
    m_checkTime += m_owner->fixedDeltaTime();
    m_endUpdate = reached(m_checkTime, aniLength);
    co_await nextPhysicsStep();
  }
}

// --- Knocked down

void HitDown::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Down;
  m_state_.Init();
  m_state_.Bind(eState::Start, [this](bool) {
    // m_checkTime measures the current animation, m_checkEndTime_ the time spent lying.
    m_checkTime = m_checkEndTime_ = 0;
    aniLength = m_owner->PlayAniImmediate(eAnimation::Down);
    return true;
  });
  m_state_.Bind(eState::Idle, [this](bool) {
    m_checkTime = 0;
    m_owner->PlayAni(eAnimation::DownIdle);
    return true;
  });
  m_state_.Bind(eState::Hit, [this](bool) {
    m_owner->LockDie(false);
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(eAnimation::DownHit);
    return true;
  });
  m_state_.Bind(eState::End, [this](bool) {
    // DownDuration returns to 3 seconds, so another value lasts only until a knockdown has run to
    // its end.
    m_owner->DownDuration = END_TIME;
    return m_endUpdate = true;
  });
}

void HitDown::OnStart(ActionParamPtr param) {
  // The mark has to be set first, because Super::OnStart receives the same param.
  skip(param);
  Super::OnStart(param);
  // In the air the animation has to wait; UpdateAction enters Start after the landing.
  m_delayedStart_ = !m_owner->isGrounded;
  if (!m_delayedStart_) m_state_.ChangeState(eState::Start, true);
}

Routine HitDown::UpdateAction() {
  if (m_delayedStart_) {
    while (!m_owner->isGrounded) co_await nextPhysicsStep();
    m_state_.ChangeState(eState::Start, true);
  }
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    // Cleared on each step, so that no leftover speed carries the body along.
    if (m_owner->rigidBody) m_owner->rigidBody->velocity = {};
    const float step = m_owner->fixedDeltaTime();
    // The fall itself doesn't count. With an animation of 1 second and a DownDuration of 3, End
    // comes about 4 seconds after Start. Hits in between restart m_checkTime but not this clock,
    // so they don't prolong the lying.
    if (!m_state_.Is(eState::Start)) m_checkEndTime_ += step;
    if (reached(m_checkEndTime_, m_owner->DownDuration)) {
      m_state_.ChangeState(eState::End, true);
      // This still runs the wait in the loop header; then the flag that End has set stops the
      // loop.
      continue;
    }
    m_checkTime += step;
    if (!m_state_.Is(eState::Idle) && reached(m_checkTime, aniLength))
      m_state_.ChangeState(eState::Idle, true);
  }
}

void HitDown::OnUpdating(ActionParamPtr param) {
  Super::OnUpdating(param);
  m_state_.ChangeState(eState::Hit, true);
}

void HitDown::OnEnd() {
  Super::OnEnd();
  // Both ways out lift the lock, so it can't outlast the knockdown.
  m_owner->LockDie(false);
}

void HitDown::OnCancel() {
  Super::OnCancel();
  m_endUpdate = true;
  m_owner->LockDie(false);
}

// --- Knocked back

void HitKnockBack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::KnockBack;
  m_state_.Init();
  m_state_.Bind(eState::Start, [this](bool) {
    if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
    if (attacker()) m_owner->LookAtTarget(attacker()->object()->worldPosition());
    aniLength = m_owner->PlayAniImmediate(eAnimation::KnockBack);
    m_downTime_ = 0;
    return true;
  });
  m_state_.Bind(eState::DownIdle, [this](bool) {
    m_owner->PlayAni(eAnimation::DownIdle);
    return true;
  });
  m_state_.Bind(eState::DownHit, [this](bool) {
    aniLength = m_owner->PlayAniImmediate(eAnimation::DownHit);
    m_checkTime = 0;
    return true;
  });
  // End has no work on entry. UpdateAction sees the state one step later and stops.
  m_state_.Bind(eState::End, {});
}

void HitKnockBack::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  m_state_.ChangeState(eState::Start, true);
}

Routine HitKnockBack::UpdateAction() {
  // Read once, so the kind can't change in the middle of the throw.
  const bool falls = m_owner->GetKnockBackType() == Unit::eKnockBackType::KnockDown;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (!falls) {
      m_endUpdate = reached(m_checkTime, aniLength);
      continue;
    }
    // This clock runs on through DownHit. A hit after 0.4 seconds of lying, with an animation of
    // 0.8, brings it to 1.2, past DOWN_IDLE_TIME, so the unit returns to DownIdle and leaves it on
    // the next step.
    if (!m_state_.Is(eState::Start)) m_downTime_ += m_owner->fixedDeltaTime();
    if (m_state_.Is(eState::End))
      m_endUpdate = true;
    else if (m_state_.Is(eState::DownIdle) && reached(m_downTime_, DOWN_IDLE_TIME))
      m_state_.ChangeState(eState::End, true);
    else if (!m_state_.Is(eState::DownIdle) && reached(m_checkTime, aniLength))
      m_state_.ChangeState(eState::DownIdle, true);
  }
}

void HitKnockBack::OnUpdating(ActionParamPtr param) {
  // Hits count only while it lies idle. During the throw or a DownHit animation they are dropped
  // before the base class sees them.
  if (!m_state_.Is(eState::DownIdle)) return;
  const auto* hit = paramAs<ActionParamHit>(param);
  if (hit && hit->attackerBehaviour == eBehaviour::FastFallAttack) skip(param);
  Super::OnUpdating(param);
  m_state_.ChangeState(eState::DownHit, true);
}

void HitKnockBack::OnCancel() {
  Super::OnCancel();
  m_owner->reserveStun = false;
}

// --- Stunned

void HitStun::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Stun;
}

void HitStun::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  // Pauses the input only if it isn't paused yet and notes that in paused_, so GiveBack never
  // lifts a pause that somebody else made.
  if (!m_owner->StopBT() && m_owner->Input && !m_owner->Input->isPause) {
    m_owner->Input->Pause(true);
    paused_ = true;
  }
  mGroggy_ = m_owner->isGroggy || (m_hitParam && m_hitParam->attackerBehaviour == eBehaviour::GroggyAttack);
  // Zero means that nothing is stored yet. The first stun keeps the unit's duration, and the later
  // ones restore that same value.
  if (mOriginalDuration_ == 0) mOriginalDuration_ = m_owner->stunDuration;
  // A duration of 2 seconds and a reduce value of 0.25 give 0.5 here, so UpdateAction ends the
  // stun after 1.5.
  mReduceTime_ = m_owner->stunDuration * m_owner->GetDebuffTimeReduceValue(eToExecuteType::Unit);
  m_owner->PlayAni(eAnimation::Stun);
  m_owner->reserveStun = false;
  if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
}

Routine HitStun::UpdateAction() {
  while (!m_endUpdate) {
    m_checkTime += m_owner->deltaTime();
    m_endUpdate = reached(m_checkTime, m_owner->stunDuration - mReduceTime_) || m_owner->curHp <= 0;
    co_await nextFrame();
  }
}

void HitStun::OnUpdating(ActionParamPtr param) {
  if (mGroggy_) return;
  Parent->SetNextAction(eActionCommand::Hit, std::move(param));
  Terminate();
}

// Doesn't stop the routine itself: with m_checkTime at the full duration, the next pass of
// UpdateAction finds the time reached and leaves the ordinary way.
void HitStun::Terminate() {
  m_owner->stunDuration = mOriginalDuration_;
  m_checkTime = m_owner->stunDuration;
  m_owner->reserveStun = false;
  m_owner->ResetBT();
}

void HitStun::ChangeDuration(float duration) {
  m_owner->stunDuration = duration;
  // The new duration counts from this call, not from the start of the stun.
  m_checkTime = 0;
}

void HitStun::GiveBack() {
  m_owner->ResetBT();
  // The exchange clears paused_ while reading it, so a second call can't resume the input again.
  if (std::exchange(paused_, false) && m_owner->Input) m_owner->Input->Pause(false);
  m_owner->stunDuration = mOriginalDuration_;
}

void HitStun::OnEnd() {
  if (m_owner->aniEvent) m_owner->aniEvent->StopCurEvent(false);
  Super::OnEnd();
  GiveBack();
}

void HitStun::OnCancel() {
  Super::OnCancel();
  GiveBack();
}

// --- Getting up

void HitStandUp::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::StandUp;
}

void HitStandUp::OnStart(ActionParamPtr param) {
  skip(param);
  Super::OnStart(param);
}

Routine HitStandUp::UpdateAction() {
  aniLength = m_owner->PlayAni(eAnimation::StandUp);
  while (!m_endUpdate) {
    m_checkTime += m_owner->deltaTime();
    m_endUpdate = reached(m_checkTime, aniLength);
    co_await nextFrame();
  }
}

void HitStandUp::OnUpdating(ActionParamPtr) {
  // The new hit isn't played: its param is ignored, and getting up is cleaned up like a cancelled
  // action before the loop ends.
  Super::OnCancel();
  m_endUpdate = true;
}
