/*
 * Plays one clip for a blow that doesn't move the unit, chosen by the behaviour of the attack that
 * ActionHit hands on, and ends when that clip does.
 */
#include "battle/actions/hit/ActionImmune.h"

#include "battle/unit/AniEvent.h"

REGISTER_CLASS(ActionImmune)

void ActionImmune::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Immune;
}

void ActionImmune::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  if (const auto* hit = paramAs<ActionParamHit>(param)) {
    if (hit->attackerBehaviour == eBehaviour::UpperAttack) m_curAni_ = eAnimation::ImmuneFloat;
    if (hit->attackerBehaviour == eBehaviour::DownAttack) m_curAni_ = eAnimation::ImmuneDown;
    if (hit->attackerBehaviour == eBehaviour::KnockBackAttack) m_curAni_ = eAnimation::ImmuneKnockBack;
  }
  // A length of 0 means there is nothing to wait for. The action is then over at once, and the
  // loop in UpdateAction isn't entered.
  m_endUpdate = m_owner->PlayAniImmediate(m_curAni_) == 0;
}

Routine ActionImmune::UpdateAction() {
  while (!m_endUpdate) {
    m_endUpdate = m_owner->aniEvent->IsAniPlaying(m_curAni_) == AniEvent::eAniPlayingState::End;
    co_await nextPhysicsStep();
  }
}
