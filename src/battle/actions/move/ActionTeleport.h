#pragma once
// ActionTeleport: out of a dash, in a blink, behind the back of its target. Without a target it is a dash.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionTeleport : public ActionSelectSkillBase {
  CLASS(ActionTeleport, ActionSelectSkillBase)

  float Duration = 0.15f;  // seconds
  FIELDS(Duration)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override { return 20; }

 private:
  void EndChain();  // of dashes
  void Aim();
  Ref<UnitCollider> mTargetCollider_;
  float mDistance_ = 0;
};
