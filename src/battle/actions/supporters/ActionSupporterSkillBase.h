#pragma once
// ActionSupporterSkillBase: what a player's supporter does in the fight. These actions have a system of their
// own, Unit::actionSystem2, so they run beside whatever the character does. One runs at a time: a command
// that comes meanwhile is refused, and the ultimate skill cancels it.
//
// All numbers come from the battle option that gives the command; its `value` is a share of the owner's
// attack power. A kind overrides Begin, which runs within the command, and Run, which follows at once;
// without an option neither comes. What it has sent out, such as shots and minions, goes on after its end.

#include "battle/actions/ActionBase.h"
#include "battle/buffs/battle_option_data.h"

class ActionSupporterSkillBase : public ActionBase {
  CLASS(ActionSupporterSkillBase, ActionBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) final;
  Routine UpdateAction() final;
  void OnCancel() override;

 protected:
  virtual void Begin() {}  // with m_endUpdate set, Run doesn't come
  virtual Routine Run() { co_await nextFrame(); }

  const sBattleOptionData& option() const { return *mParamFromBO->battleOptionData; }
  float SkillPower() const { return m_owner->attackPower * option().value; }

  // --- What it does to others
  void Hit(eBehaviour behaviour, const Unit::Colliders& targets, float power);
  void PlayOn(Unit* target, int32_t effectId);  // effects of the option; nothing for 0
  void PlayAt(const Vec3& place, int32_t effectId);
  BuffEvent& NewDebuff(eEventType type, Unit* unit, eBuffIconType icon, float duration);  // to be sent to it

  static bool IsInPlay(const Unit* unit) { return unit && unit->IsActivate() && unit->curHp > 0; }
  static bool IsPullable(const Unit& unit);  // light enough to be dragged about

  // Those whom it holds in the air. A cancel lets them go.
  Unit::Units mHeld;
  void LetGo();

  std::shared_ptr<ActionParamFromBO> mParamFromBO;  // of the present run, or the last one
};
