/*
 * Strings blows together: a first clip, a repeat clip for each press that counts, and a last clip.
 * OnUpdating takes the presses and UpdateAction runs the clock; they work together through
 * m_checkTime, aniLength, m_aniCutFrameLength and m_endUpdate. Once m_endUpdate is set, by the
 * clock or by the last press, the finishing clip plays.
 */
#include "battle/actions/skills/ActionVelsaChainRushAttack.h"

#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"

REGISTER_CLASS(ActionVelsaChainRushAttack)

void ActionVelsaChainRushAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::RushAttack;
  IsRepeatSkill = true;
  conditionActionCommand = {eActionCommand::Defence};
  extraCondition = {eActionCondition::Grounded};
  extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE, eActionCondition::UseUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  // Added, not assigned, so that blows given through AddExtraHit before this call still count.
  m_extraHitNum += toInt(mValue1);
}

void ActionVelsaChainRushAttack::Play(eAnimation ani) {
  aniLength = m_owner->PlayAniImmediate(ani);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(ani);
}

// True means that auto-targeting is on, even if nobody was found; target_ is then null and the
// facing stays.
bool ActionVelsaChainRushAttack::FaceTarget() {
  if (!FSaveData::Instance()->AutoTargetingSkill) return false;
  const World* world = World::Instance();
  target_ = world && world->EnemyMgr ? world->EnemyMgr->GetNearestTarget(m_owner, dist, lookAtTargetAngle)
                                     : nullptr;
  if (target_) m_owner->LookAtTarget(target_->object()->worldPosition());
  return true;
}

void ActionVelsaChainRushAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  if (!std::exchange(reachesFarther_, true))  // its unit has no animations yet when it is set up
    for (const AniEventPtr& blow : m_owner->aniEvent->GetAllAttackEvent(clips_.first))
      blow->atkRange += blow->atkRange * mValue1 / 100;
  // The scaling above is in percent and stays in the blows, hence the flag: a range of 4 with
  // mValue1 at 25 becomes 5, and a second pass would make it 6.25.
  m_curHitCount = 0;
  target_ = nullptr;
  if (SkipFirstAni) {
    aniLength = m_owner->aniEvent->GetAniLength(clips_.first);
    // The first clip isn't played, but its length still limits the wait for a press, and a cut
    // frame of 0 lets one in from the first step.
    m_aniCutFrameLength = 0;
    for (const AniEventPtr& blow : m_owner->aniEvent->GetAllAttackEvent(clips_.last))
      blow->behaviour = eBehaviour::KnockBackAttack;
  } else {
    Play(clips_.first);
  }
  FaceTarget();
}

void ActionVelsaChainRushAttack::OnUpdating(ActionParamPtr) {
  if (m_extraHitNum < 1 || m_endUpdate || m_aniCutFrameLength >= m_checkTime) return;
  Play(clips_.repeat);
  m_checkTime = 0;
  if (!FaceTarget() && m_owner->Input && m_owner->cmptRotate)
    m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
  // With m_extraHitNum at 3 the third press sets this, and UpdateAction turns to the last clip at
  // its next step; with endsByPress_ it takes the fourth.
  m_endUpdate = ++m_curHitCount >= m_extraHitNum + (endsByPress_ ? 1 : 0);
}

Routine ActionVelsaChainRushAttack::UpdateAction() {
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    m_endUpdate = reached(m_checkTime, aniLength);
    if (!m_endUpdate) WatchTarget();
  }
  FaceTarget();
  co_await seconds(m_owner->PlayAniImmediate(clips_.last));
}

float ActionVelsaChainRushAttack::GetAtkRange() {
  const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(clips_.first);
  return first ? first->visionRange : 0;
}
