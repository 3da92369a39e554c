/*
 * Plays one randomly chosen animation for each attack and ends when its length, or the cut frame
 * after ChangeEndUpdateTime, has passed.
 */
#include "battle/actions/attack/ActionRandomAttack.h"

#include "battle/unit/AniEvent.h"
#include "engine/math/random.h"

REGISTER_CLASS(ActionRandomAttack)

eAnimation ActionRandomAttack::GetCurAni() {
  CurrentAttackIndex = 0;
  return attackAnimations[static_cast<size_t>(
      random::below(0, static_cast<int32_t>(attackAnimations.size())))];
}

void ActionRandomAttack::PlayAttack() { aniLength = m_owner->PlayAni(m_currentAni); }

void ActionRandomAttack::ChangeEndUpdateTime() {
  mCheckEndUpdateTime_ = m_owner->aniEvent->GetCutFrameLength(m_currentAni);
  // A cut at 0.5 asked for at 0.3 gives another 0.5 seconds; asked for at 0.6, the next step ends
  // it.
  if (mCheckEndUpdateTime_ > m_checkTime) m_checkTime = 0;
}

Routine ActionRandomAttack::UpdateAction() {
  mCheckEndUpdateTime_ = aniLength;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    m_endUpdate = reached(m_checkTime, mCheckEndUpdateTime_);
  }
}
