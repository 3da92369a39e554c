/*
 * Gives the effects what they share: the search for the kind that an event starts, the counting of
 * time, the ties to a place, and the sending of visuals and follow-up options. Time is kept in
 * checkDuration and checkTick, and asking moves it on: IsInTime and Tick each count one physics
 * step when called, so an effect may call each of them only once a step.
 */
#include "battle/buffs/effects/sExecute.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/world/World.h"

sExecute::~sExecute() = default;

const BuffKind* FindBuffKind(eEventType type) {
  // The first match wins, so a type listed in two families would get the kind of the earlier one.
  for (const auto& family : {StatBuffs(), ArmourBuffs(), LifeBuffs(), SpeedBuffs(), AnswerBuffs(),
                             AuraBuffs(), SkillBuffs(), ControlBuffs()})
    for (const BuffKind& kind : family)
      if (kind.type == type) return &kind;
  return nullptr;
}

std::shared_ptr<const BuffEvent> sExecute::Remaining() const {
  const CmptBuffDebuff* buffs = owner->cmptBuffDebuff;
  const auto other = buffs ? buffs->FindLastOrNull(kind->type) : nullptr;
  return other ? other->buffEvt : nullptr;
}

// --- Time

// Many steps of 0.02 add up to a little less than they should.
bool sExecute::reached(double time, double length) { return time >= length - 0.0001; }

bool sExecute::IsInTime(BuffTime rule) {
  const float duration = buffEvt->duration;
  // Here the time is checked before the step is counted, below it is counted first. With steps of
  // 0.02 and a duration of 0.04 this branch grants two steps, the one below only one.
  if (rule == BuffTime::Bounded || rule == BuffTime::Fixed) {
    if (reached(checkDuration, duration + (rule == BuffTime::Fixed ? 0.0f : AddDuration))) return false;
    checkDuration += time::kPhysicsStep;
    return true;
  }
  if (duration > 0) {
    checkDuration += time::kPhysicsStep;
    return !reached(checkDuration, duration + AddDuration);
  }
  if (rule == BuffTime::Open) return true;
  // An effect bound to a skill ends at once if its unit was using none when it began.
  if (duration == kWithSkill) return StartOwnerAction && !StartOwnerAction->IsSkillEnd;
  return !StartOwnerAction || !StartOwnerAction->ForceQuitBuffDebuff;
}

double sExecute::Tick(float interval) {
  checkTick += time::kPhysicsStep;
  // The whole time gathered is handed out and nothing is carried over: an interval of 0.05 is due
  // at the third step of 0.02, returns 0.06 and starts again from 0.
  return reached(checkTick, interval) ? std::exchange(checkTick, 0.0) : 0.0;
}

// --- Places

bool sExecute::HasLeftBox() const {
  return option().conditionType == eBOConditionType::StayOnBoxCollider && !owner->StayOnBoxCollider;
}
bool sExecute::HasLeftArea() const {
  return buffEvt->duration <= 0 && option().conditionType == eBOConditionType::StayOnProjectile &&
         !owner->StayOnProjectile;
}

// --- What is seen, and what follows

void sExecute::PlayEffect(Unit* unit, int32_t effectId, bool isEndless) {
  if (effectId <= 0 || !unit) return;
  EffectManager* effects = EffectManager::Instance();
  effects->Play(unit, effectId, static_cast<EffectManager::eType>(option().effType), 0, isEndless, false);
  plays_[effectId] = effects->GetLastPlay();
}

void sExecute::StopEffect(int32_t effectId) {
  if (const auto play = plays_.find(effectId); play != plays_.end())
    EffectManager::Instance()->StopPlay(play->second);
}

const std::shared_ptr<sBattleOptionData>& sExecute::FollowUp() const {
  // The result is a reference, so the empty one must outlive the call.
  static const std::shared_ptr<sBattleOptionData> kNone;
  const auto& next = option().dataOnEndCall;
  return option().addCallTiming == eBOAddCallTiming::OnSend && next && next->evt ? next : kNone;
}

void sExecute::SendFollowUp() const {
  // A copy, because playing or sending may remove this effect and its event with it.
  const std::shared_ptr<sBattleOptionData> next = FollowUp();
  if (!next) return;
  if (next->startEffId > 0)
    EffectManager::Instance()->Play(owner, next->startEffId, static_cast<EffectManager::eType>(next->effType),
                                    0, false, false);
  next->sentAt = World::Instance()->BattleTime;
  EventMgr::Instance()->SendEvent(*next->evt);
}
