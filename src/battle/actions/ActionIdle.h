#pragma once
// ActionIdle: what a unit does that nobody asks anything of. Every command ends it.

#include "battle/actions/ActionBase.h"

class ActionIdle : public ActionBase {
  CLASS(ActionIdle, ActionBase)

  eAnimation defaultAni = eAnimation::Idle01;
  eAnimation afterAttackAni = eAnimation::None;  // in place of that, after an attack
  eAnimation boringAni = eAnimation::None;       // the animator goes over to it by itself
  float changeTime = 0;                          // seconds that count as one boring moment
  FIELDS(defaultAni, afterAttackAni, boringAni, changeTime)

  void RestoreDefaultAni() { defaultAni = mOriginalDefaultAni_; }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;

 private:
  eAnimation mOriginalDefaultAni_ = eAnimation::None;
};
