#pragma once
// ActionSupporterSorvikBatAttack: a bat clings to an enemy and strikes it where the marked points of its clip
// say, each with the weight that stands there: up, fast down, to the ground. Machines suffer more by
// `value2`. The option's first effect is the bat, and lasts as long as it stays.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterSorvikBatAttack : public ActionSupporterSkillBase {
  CLASS(ActionSupporterSorvikBatAttack, ActionSupporterSkillBase)
  ActionSupporterSorvikBatAttack() { actionCommand = eActionCommand::SupporterSorvikBatAttack; }

  void OnCancel() override;

 protected:
  Routine Run() override;

 private:
  bool Attack(float weight);
  void Bind(Callback<bool(float)> strike);
  void Dismiss();

  Ref<UnitCollider> mTargetCollider;
  float mAttackPower = 0;
  Ref<ParticleSystem> mEffBatting;
  int32_t mAttackCnt = 0;
};
