/*
 * Carries out leaves of a behaviour tree: each leaves its result in btState before its routine
 * ends, and the parent reads it only then. Those that command an action wait frame by frame until
 * it no longer plays; the others here settle their result at once and wait a single frame.
 */
#include "battle/enemy/ai/leaves.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"

// --- Actions

// Nobody walks up to one who has vanished.
static bool isTargetHidden(Unit& owner) {
  const UnitCollider* target = owner.GetMainTargetCollider(true);
  const Unit* unit = target ? target->Owner.get() : nullptr;
  // False without a target, so a missing target alone doesn't fail an action.
  return unit && !unit->IsShowMesh && unit->TemporaryInvincible;
}

Routine BTAction::Invoke(BTRoot& /*root*/) {
  using enum eActionCommand;
  btState = eBTState::Running;
  if (mActionCommand == Die && m_owner->aniEvent) m_owner->aniEvent->SetAniSpeed(1, true);
  const bool isAttack = ActionSystem::IsAnyAttackAction(mActionCommand);
  if (((isAttack || mActionCommand == MoveToTarget) && isTargetHidden(*m_owner)) ||
      (isAttack && m_owner->IsAttackImpossible()) || !m_owner->actionSystem) {
    btState = eBTState::Fail;
    co_return;
  }
  m_owner->CommandAction(mActionCommand, std::make_shared<ActionParamAI>(mParam));
  const Ref<ActionBase> action =
      m_owner->actionSystem ? m_owner->actionSystem->GetAction(mActionCommand) : nullptr;
  // A command that didn't take leaves nothing playing. That is a Fail without a frame's wait, so a
  // selector can try its next child in the same frame.
  if (!action || !action->isPlaying) {
    if (action) action->OnCancel();
    btState = eBTState::Fail;
    co_return;
  }
  do co_await nextFrame();
  while (action && action->isPlaying);
  btState = eBTState::Success;
}

Routine BTRemoveAction::Invoke(BTRoot& /*root*/) {
  if (m_owner->actionSystem) m_owner->actionSystem->RemoveAction(actionCommand);
  btState = eBTState::Success;
  co_await nextFrame();
}

Routine BTHangingAround::Invoke(BTRoot& /*root*/) {
  btState = eBTState::Running;
  const Ref<ActionBase> action =
      m_owner->actionSystem ? m_owner->actionSystem->GetAction(eActionCommand::HangingAround) : nullptr;
  if (!action) {
    btState = eBTState::Fail;
    co_await nextFrame();
    co_return;
  }
  m_owner->CommandAction(eActionCommand::HangingAround, std::make_shared<ActionParamHangingAround>(m_param));
  while (action && action->isPlaying) co_await nextFrame();
  btState = eBTState::Success;
}

// --- Targets and time

Routine BTCallFunc::Invoke(BTRoot& /*root*/) {
  using enum eOwnerCallFunc;
  const World* world = World::Instance();
  // Any choice but None succeeds, even when there is no world and the target becomes null.
  btState = m_eCallFunc == None ? eBTState::Fail : eBTState::Success;
  if (m_eCallFunc == SetTargetToPlayer) m_owner->SetMainTarget(world ? world->Player.get() : nullptr);
  if (m_eCallFunc == SetTargetToOtherObject)
    m_owner->SetMainTarget(world && world->EnemyMgr ? world->EnemyMgr->otherObject.get() : nullptr);
  co_await nextFrame();
}

// With m_coolTime 2 and a fixed step of 0.02, the first run starts the clock at 0.02 and fails.
// Step adds to it between runs; the first run that finds 2 or more succeeds and clears m_start_,
// so the next one starts again at 0.02.
Routine BTCoolTime::Invoke(BTRoot& /*root*/) {
  if (!m_start_) {
    m_start_ = true;
    m_curTime_ = m_owner->fixedDeltaTime();
  }
  const bool isOver = m_curTime_ >= m_coolTime;
  btState = isOver ? eBTState::Success : eBTState::Fail;
  if (isOver) m_start_ = false;
  co_await nextFrame();
}

Routine BTWaitAction::Invoke(BTRoot& /*root*/) {
  btState = eBTState::Success;
  co_await nextFrame();
}
