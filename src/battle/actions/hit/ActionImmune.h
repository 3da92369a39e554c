#pragma once
// ActionImmune: shrugs off what would have thrown others.

#include "battle/actions/ActionBase.h"

class ActionImmune : public ActionBase {
  CLASS(ActionImmune, ActionBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  eAnimation m_curAni_ = eAnimation::None;
};
