#pragma once
// ActionAirDownAttack: a short hop, and down with all its weight. The blow falls as it lands.

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/state_machine.h"

class ActionAirDownAttack : public ActionSelectSkillBase {
  CLASS(ActionAirDownAttack, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Doing = 1, End = 2)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  float GetAtkRange() override;

 protected:
  virtual bool ChangeStartState(bool changeAni);
  virtual bool ChangeEndState(bool changeAni);
  virtual eAnimation GetEndStateAni() { return eAnimation::GestureSkill03; }

  State m_state;
  eAnimation m_curAni = eAnimation::GestureSkill03;
};
