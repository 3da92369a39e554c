/*
 * Carries a supporter's action from its command to its end and gives the kinds common ways to
 * strike, show effects and send debuffs. OnStart takes the option out of the command's parameter
 * and calls Begin; UpdateAction then awaits Run, unless m_endUpdate has been set. A cancel sets
 * that same flag and frees the units in mHeld. Blows leave as events through EventMgr, while
 * NewDebuff hands its event back for the caller to complete and send.
 */
#include "battle/actions/supporters/ActionSupporterSkillBase.h"

#include "battle/actions/ActionSystem.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"

REGISTER_CLASS(ActionSupporterSkillBase)

// Rows of skills have ids above 0: one below -1 tells whoever traces a hit that a supporter dealt it.
void ActionSupporterSkillBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  static int32_t lastId = -1;
  Super::Init(tableId, listAddCharSkillParam);
  // The counter is shared by all kinds: the first Init takes -2, the next -3, and an action that
  // is initialised again gets a new id.
  TableId = --lastId;
}

// --- How it goes

// Armour and steps are the character's own.
void ActionSupporterSkillBase::OnStart(ActionParamPtr param) {
  isPlaying = true;
  isCancel = false;
  m_checkTime = 0;
  m_param = std::move(param);
  mHeld.clear();
  const auto fromOption = std::dynamic_pointer_cast<ActionParamFromBO>(m_param);
  m_endUpdate = !fromOption || !fromOption->battleOptionData;
  OnStartCallback();
  if (m_endUpdate) return;
  // Stays after the end, since a projectile that lands later still reads option().
  mParamFromBO = fromOption;
  Begin();
}

Routine ActionSupporterSkillBase::UpdateAction() {
  if (!m_endUpdate) co_await Run();
}

void ActionSupporterSkillBase::OnCancel() {
  Super::OnCancel();
  m_endUpdate = true;
  LetGo();
}

// Whoever has no life left dies when it lands, as it would have.
void ActionSupporterSkillBase::LetGo() {
  // The list is emptied before anyone is freed, so a second call finds nobody.
  for (Unit* unit : std::exchange(mHeld, {})) {
    if (!unit) continue;
    unit->LockDie(false);
    if (unit->curHp > 0 && unit->actionSystem) unit->actionSystem->CancelCurrentAction();
  }
}

// --- What it does to others

void ActionSupporterSkillBase::Hit(eBehaviour behaviour, const Unit::Colliders& targets, float power) {
  AttackEvent attack;
  attack.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  attack.sender = m_owner;
  attack.ToExecuteType = eToExecuteType::Supporter;
  attack.aniEvent = AniEvent::CreateEvent(behaviour, 0, eHitDirection::None, eAttackDirection::Skip, 0, 0, 1);
  attack.atkPower = power;
  attack.atkDir = eAttackDirection::Skip;
  attack.notAniEventAtk = true;
  attack.listTargetCollider = targets;
  EventMgr::Instance()->SendEvent(attack);
}

void ActionSupporterSkillBase::PlayOn(Unit* target, int32_t effectId) {
  const auto kind = static_cast<EffectManager::eType>(option().effType);
  if (effectId > 0) EffectManager::Instance()->Play(target, effectId, kind, 0, false, false);
}

void ActionSupporterSkillBase::PlayAt(const Vec3& place, int32_t effectId) {
  const auto kind = static_cast<EffectManager::eType>(option().effType);
  if (effectId > 0) EffectManager::Instance()->Play(place, effectId, kind);
}

BuffEvent& ActionSupporterSkillBase::NewDebuff(eEventType type, Unit* unit, eBuffIconType icon,
                                               float duration) {
  BuffEvent& debuff =
      NewBuff(eEventSubject::Self, type, eBuffDebuffType::Debuff, EffectManager::eType::None, icon);
  // Self means the unit named here as sender, so the debuff falls on it and not on the owner.
  debuff.sender = unit;
  debuff.duration = duration;
  return debuff;
}

bool ActionSupporterSkillBase::IsPullable(const Unit& unit) {
  return toNumber(unit.CurrentSuperArmor) <= toNumber(Unit::eSuperArmor::Lv1) && !unit.IsImmuneFloat() &&
         !unit.IsImmuneKnockback();
}
