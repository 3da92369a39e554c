#pragma once
// ActionSupporterDorvaneChainAttack: marks the main target and strikes it after `value2` seconds. If that
// kills, it goes on to the next one after as long a pause. A strike that is on its way lands also after a
// cancel.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterDorvaneChainAttack : public ActionSupporterSkillBase {
  CLASS(ActionSupporterDorvaneChainAttack, ActionSupporterSkillBase)
  ActionSupporterDorvaneChainAttack() { actionCommand = eActionCommand::SupporterDorvaneChainAttack; }

 protected:
  Routine Run() override;

 private:
  enum class Strike { Coming, Survived, Killed };
  bool DoAttack();
  Routine DelayedDoAttack(float delay);

  Ref<UnitCollider> mTargetCollider;
  Strike mStrike = Strike::Coming;
};
