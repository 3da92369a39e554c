#pragma once
// ActionJump: across a gap into the next area, in an arc that a portal describes. No button starts it.

#include "battle/actions/ActionBase.h"
#include "battle/actions/state_machine.h"

class ActionJump : public ActionBase {
  CLASS(ActionJump, ActionBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Jumping = 1, End = 2)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  State mState_;
};
