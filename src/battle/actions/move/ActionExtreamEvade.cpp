/*
 * Runs the perfect evade on top of the dash that started it. ContinueDash takes the direction,
 * speed and time from the ActionDash of the same unit and the animation from the param, so both
 * must exist. While it runs it locks the input and keeps the unit invincible, and EndDash returns
 * both. If the action is hidden halfway, onHidden does that in its place, recognizing the case by
 * ContinuingDash.
 */
#include "battle/actions/move/ActionExtreamEvade.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/player/Player.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"

REGISTER_CLASS(ActionExtreamEvade)

void ActionExtreamEvade::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::ExtreamEvade;
  conditionActionCommand = {eActionCommand::Defence};
  ExplicitStartCoolTime = IsSkillEnd = true;
}

void ActionExtreamEvade::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  StartCoolTime();
}

void ActionExtreamEvade::ForceEnd() {
  IsSkillEnd = true;
  if (mOwnerPlayer) mOwnerPlayer->ExtreamEvading = false;
}

void ActionExtreamEvade::Move(const ActionDash& dash) {
  const auto* evade = paramAs<ActionParamExtreamEvade>(m_param);
  const bool elsewhere = evade && evade->ExtraDashDir != Vec3{};
  // A dash that a wall has brought to 0 would stand still, so the param's own ratio steps in.
  const float ratio =
      dash.CurDashSpeedRatio > 0 || !evade ? dash.CurDashSpeedRatio : evade->ExtraDashSpeedRatio;
  m_owner->cmptMovement->UpdatePosition(elsewhere ? evade->ExtraDashDir : dash.Dir,
                                        m_owner->originalSpeed * ratio, true);
}

Routine ActionExtreamEvade::ContinueDash() {
  using Buttons = InputController::ELockBtnFlag;
  constexpr int32_t kAll = toNumber(Buttons::ATTACK) | toNumber(Buttons::DASH) | toNumber(Buttons::WEAPON) |
                           toNumber(Buttons::USKILL) | toNumber(Buttons::SUPPORTER);
  const auto* dash = m_owner->actionSystem->GetAction<ActionDash>(eActionCommand::Defence);
  const auto* evade = paramAs<ActionParamExtreamEvade>(m_param);
  // Leaves before anything is locked, so there is nothing to return.
  if (!dash || !evade) co_return;

  if (mOwnerPlayer) mOwnerPlayer->ContinuingDash = true;
  m_checkTime = 0;
  const float length = m_owner->PlayAniImmediate(evade->AniEvade, 0, /*backToIdle=*/true);
  // With an animation of 0.6 seconds and a DashTime of 0.2, the unit moves for 0.2 and waits until
  // 0.6, or stops at 0.2 if EndsWithDash.
  const float end = EndsWithDash() ? dash->DashTime : std::max(length, dash->DashTime);
  InputController* input = m_owner->Input;
  locksButtons_ = input && !InArena();
  if (locksButtons_) input->LockBtnFlag(kAll);
  if (input && LocksDirection()) input->LockDirection(true);
  m_owner->TemporaryInvincible = true;
  if (m_owner->isGrounded && dash->ShowMeshOnFrontDash && !dash->IsNoDir) m_owner->ShowMesh(false);

  while (!reached(m_checkTime, end)) {
    // Added before the comparison, so the last step reaches DashTime and shows the mesh even when
    // end equals it.
    m_checkTime += time::kPhysicsStep;
    if (!reached(m_checkTime, dash->DashTime))
      Move(*dash);
    else
      m_owner->ShowMesh(true);
    co_await nextPhysicsStep();
  }

  // The locks and the invincibility hold until the unit has landed.
  if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
  while (!m_owner->isGrounded) co_await nextFrame();
  EndDash();
}

void ActionExtreamEvade::EndDash() {
  InputController* input = m_owner->Input;
  // Lifts the button lock only if ContinueDash set it; in the arena it doesn't.
  if (input && std::exchange(locksButtons_, false))
    input->LockBtnFlag(toNumber(InputController::ELockBtnFlag::NONE));
  if (input && LocksDirection()) input->LockDirection(false);
  m_owner->TemporaryInvincible = false;
  if (mOwnerPlayer) mOwnerPlayer->ContinuingDash = false;
}

void ActionExtreamEvade::onHidden() {
  Super::onHidden();
  if (!m_owner || !mOwnerPlayer) return;
  // Still set only if ContinueDash was cut off before EndDash.
  if (mOwnerPlayer->ContinuingDash) {
    m_owner->ShowMesh(true);
    EndDash();
  }
  if (mOwnerPlayer->ExtreamEvading || !IsSkillEnd) ForceEnd();
}
