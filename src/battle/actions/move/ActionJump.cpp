/*
 * Moves a unit along a curve from a portal to the end position in the param, while three
 * animations follow one another. The position depends on the elapsed share of Duration alone; the
 * states only choose the animation and decide when the action ends.
 */
#include "battle/actions/move/ActionJump.h"

#include "battle/world/PortalEntry.h"
#include "core/util/geometry.h"

REGISTER_CLASS(ActionJump)

void ActionJump::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Jump;
  extraCondition = {eActionCondition::Grounded};
  mState_.Init();
  for (const auto& [state, ani] : {std::pair{eState::Start, eAnimation::Jump01},
                                   {eState::Jumping, eAnimation::Jump02},
                                   {eState::End, eAnimation::Jump03}})
    mState_.Bind(state, [this, ani = ani](bool) {
      // Each state restarts the clock, so m_checkTime and aniLength belong to the same animation.
      aniLength = m_owner->PlayAniImmediate(ani);
      m_checkTime = 0;
      return true;
    });
}

void ActionJump::OnStart(ActionParamPtr param) {
  const auto* across = paramAs<ActionParamAcrossJump>(param);
  if (!across || !across->PortalEntry) {
    // UpdateAction uses the param and its portal unchecked, so the flag must keep it from running.
    m_endUpdate = true;
    return;
  }
  Super::OnStart(std::move(param));
  mState_.ChangeState(eState::Start, true);
}

Routine ActionJump::UpdateAction() {
  if (m_endUpdate) co_return;
  const auto* across = paramAs<ActionParamAcrossJump>(m_param);
  const Vec3 start = across->PortalEntry->object()->worldPosition(), end = across->EndPos;
  Vec3 control = start.y <= end.y ? start : end;
  // The control point stands over the lower end. With heights of 1 and 3 and a JumpWeight of 1.5
  // it lies above the start at 4.5.
  control.y = std::max(start.y, end.y) * across->PortalEntry->JumpWeight;

  for (float time = 0; !m_endUpdate; co_await nextPhysicsStep()) {
    const float t = smoothStep(0, 1, time);
    m_checkTime += m_owner->fixedDeltaTime();
    if (mState_.Is(eState::Start) && reached(m_checkTime, aniLength))
      mState_.ChangeState(eState::Jumping, true);
    else if (mState_.Is(eState::Jumping) && t >= 0.99f)
      mState_.ChangeState(eState::End, true);
    else if (mState_.Is(eState::End))
      m_endUpdate = reached(m_checkTime, aniLength);

    // Grows from 0 to 1 over Duration. The lower limit avoids a division by zero.
    time += m_owner->fixedDeltaTime() / std::max(across->Duration, 0.001f);
    m_owner->object()->setWorldPosition(Utility::Bezier(start, control, end, smoothStep(0, 1, time)));
  }
}
