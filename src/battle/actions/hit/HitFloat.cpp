/*
 * Carries a thrown unit through its flight: up, floating, falling, landing, lying, end. Every
 * physics step UpdateAction adds to the time, lets Advance change the state and then moves the
 * jump on. The functions bound in Init play the clip of each state and restart the time that
 * Advance measures. A hit in the meantime comes through OnUpdating, which can lift the unit again
 * or send it down.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "engine/render/screen.h"

REGISTER_CLASS(HitFloat)

void HitFloat::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Floating;
  m_state_.Init();
  const auto bind = [this](eState state, eAnimation clip, bool atOnce) {
    m_state_.Bind(state, [this, clip, atOnce](bool changeAni) {
      // OnUpdating changes the state with false, because it has just played the clip of the hit,
      // and that one should go on. The time is then left alone too.
      if (!changeAni) return true;
      m_checkTime = 0;
      const bool has = m_owner->aniEvent && m_owner->aniEvent->HasAni(clip);
      const eAnimation played = has || clip != eAnimation::FloatingFall ? clip : eAnimation::Floating;
      aniLength = atOnce ? m_owner->PlayAniImmediate(played) : m_owner->PlayAni(played);
      return true;
    });
  };
  m_state_.Bind(eState::Start, [this](bool) {
    Launch();
    return true;
  });
  bind(eState::Float, eAnimation::Floating, false);
  bind(eState::Fall, eAnimation::FloatingFall, false);
  bind(eState::FloatEnd, eAnimation::FloatingEnd, true);
  bind(eState::Bounding, eAnimation::Bounding, true);
  bind(eState::DownIdle, eAnimation::DownIdle, false);
  m_state_.Bind(eState::End, [this](bool) { return m_endUpdate = true; });
}

void HitFloat::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  m_state_.ChangeState(eState::Start, true);
}

void HitFloat::Launch() {
  // A hit in an earlier flight may have left Bounding here, so each launch starts again with the
  // plain landing.
  mNextFallState_ = eState::FloatEnd;
  mDownIdleTime_ = 0.5f;
  m_owner->StopBT();
  const auto frames = static_cast<float>(screen::targetFrameRate());
  if (m_owner->cmptJump)
    m_owner->cmptJump->StartJump(m_hitParam ? m_hitParam->attackerJumpPower : 0, true, 10 / frames);
  LookAtTarget(attacker());
  aniLength = m_owner->PlayAniImmediate(eAnimation::FloatingStart);
  m_checkTime = 0;
}

Routine HitFloat::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    Advance();
    // On the ground, landing or lying, the jump no longer moves the unit; in Bounding it still
    // does. As Advance comes first, this holds from the very step in which it lands.
    if (!m_state_.Is(eState::FloatEnd) && !IsLying() && m_owner->cmptJump) m_owner->cmptJump->UpdateJump();
  }
}

// At most one change per step, by values read before it. If the landing clip ends while the unit
// is in the air again, it goes back to Fall instead of lying down.
void HitFloat::Advance() {
  const bool isOver = reached(m_checkTime, aniLength), lands = m_owner->isGrounded;
  const auto go = [this](eState state) { m_state_.ChangeState(state, true); };
  if (m_state_.Is(eState::Start) && isOver)
    go(eState::Float);
  else if (m_state_.Is(eState::Float) && (m_owner->isFalling || lands))
    go(eState::Fall);
  else if (m_state_.Is(eState::Fall) && lands)
    go(mNextFallState_);
  else if ((m_state_.Is(eState::FloatEnd) || m_state_.Is(eState::Bounding)) && isOver)
    go(lands ? eState::DownIdle : eState::Fall);
  else if (IsLying() && reached(m_checkTime, mDownIdleTime_))
    go(eState::End);
}

void HitFloat::OnUpdating(ActionParamPtr param) {
  auto* hit = paramAs<ActionParamHit>(param);
  if (!hit) return;
  const bool fastFall = hit->attackerBehaviour == eBehaviour::FastFallAttack;
  // Set before Super::OnUpdating, which then leaves out the effect and the pause.
  if (fastFall) hit->skip = true;
  Super::OnUpdating(param);
  if (m_owner->isGrounded) {
    // Down on the ground it may die, and ActionHit looks at that right after this call.
    m_owner->LockDie(false);
    m_owner->PlayAniImmediate(eAnimation::DownHit);
    return;
  }
  // So close to the ground the unit is left to land, with no further reaction in the air.
  if (m_owner->IsBeforeGround(0.3f)) return;

  m_owner->PlayAniImmediate(eAnimation::FloatingHit);
  CmptJump* jump = m_owner->cmptJump;
  // A blow downwards speeds up the fall, and the unit bounces if it has a clip for it. Other hits
  // lift it a little and set it back to Float, so it can be kept in the air.
  if (fastFall || hit->attackerBehaviour == eBehaviour::DownAttack) {
    if (jump) jump->SetFastFall();
    if (m_owner->aniEvent && m_owner->aniEvent->HasAni(eAnimation::Bounding))
      mNextFallState_ = eState::Bounding;
    m_state_.ChangeState(eState::Fall, false);
  } else {
    if (jump) jump->StartShortJump(0.1f, true, 0.5f);
    m_state_.ChangeState(eState::Float, false);
  }
}

void HitFloat::OnEnd() {
  Super::OnEnd();
  m_endUpdate = true;
  m_owner->LockDie(false);
  m_owner->ResetBT();
}

// Undoes what the launch did, just as OnEnd does: without it a cancelled flight would leave the
// unit unable to die and its BT stopped.
void HitFloat::OnCancel() {
  Super::OnCancel();
  m_endUpdate = true;
  m_owner->LockDie(false);
  m_owner->ResetBT();
}
