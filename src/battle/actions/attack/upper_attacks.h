#pragma once
// The blow that throws its target into the air, and the jump after it. Only the blows in the air replace the
// jump.

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/state_machine.h"

class ActionUpperAttack : public ActionSelectSkillBase {
  CLASS(ActionUpperAttack, ActionSelectSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;  // without a cut frame nothing follows the blow
  float GetAtkRange() override;

 protected:
  virtual eAnimation GetCurAni() { return eAnimation::UpperAttack01; }
  virtual void ToUpperJump();
  eAnimation m_curAni = eAnimation::None;
};

class ActionUpperJump : public ActionSelectSkillBase {
  CLASS(ActionUpperJump, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Doing = 1, End = 2)

  Ref<ActionSelectSkillBase> ExecuteAction;  // the blow that it follows

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnUpdating(ActionParamPtr param) override { OnStart(std::move(param)); }  // it jumps anew
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  virtual eAnimation GetStartAni() { return eAnimation::UpperAttack01; }  // goes on from its cut frame
  State mState;

 private:
  void Land();
};
