/*
 * Plays a unit's resting animation and, if it has a boringAni, counts how long it rests. OnStart()
 * picks the animation and UpdateAction() then watches it on physics steps. That loop has no exit,
 * so the action ends by being cancelled, as ActionSystem::currentAction() does.
 */
#include "battle/actions/ActionIdle.h"

#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"

REGISTER_CLASS(ActionIdle)

void ActionIdle::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Idle;
  extraCondition = {eActionCondition::Grounded};
  extraCancelCondition = {eActionCondition::All};
  mOriginalDefaultAni_ = defaultAni;
}

void ActionIdle::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  const auto* player = dynamic_cast<const Player*>(m_owner.get());
  if (player && player->ContinuingDash) return;  // to be seen to its end
  const bool afterAttack = afterAttackAni != eAnimation::None &&
                           ActionSystem::IsAnyAttackAction(m_owner->actionSystem->BeforeActionCommand);
  m_owner->PlayAni(afterAttack ? afterAttackAni : defaultAni);
}

Routine ActionIdle::UpdateAction() {
  constexpr int32_t kBored = 10;
  for (int32_t boringMoments = 0;; co_await nextPhysicsStep()) {
    if (boringAni == eAnimation::None) continue;
    const AniEvent* animations = m_owner->aniEvent;
    if (!animations) continue;
    if (animations->IsAniPlaying(defaultAni) == AniEvent::eAniPlayingState::Playing) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (!reached(m_checkTime, changeTime)) continue;
      // With a changeTime of 5, OnBored() is asked after ten moments, about 50 seconds of
      // defaultAni. If it returns 3, the moments start again and m_checkTime goes to -3, so the
      // next one takes 8 seconds; if 0, it is asked again at each further moment.
      const float talk = ++boringMoments >= kBored ? m_owner->OnBored() : 0;
      if (talk > 0) boringMoments = 0;
      m_checkTime = -talk;
    } else if (animations->IsAniPlaying(boringAni, true) == AniEvent::eAniPlayingState::End) {
      m_owner->PlayAni(defaultAni);
    }
  }
}

void ActionIdle::OnEnd() {
  Super::OnEnd();
  m_endUpdate = true;
}
