#pragma once
// ActionTargetingAttack: an attack that goes on while its button is held, until something ends it. A tap is
// one blow, and each further one asks for another. It faces its target, and the stick leads it along; the
// camera follows meanwhile.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionTargetingAttack : public ActionSelectSkillBase {
  CLASS(ActionTargetingAttack, ActionSelectSkillBase)

  std::vector<eAnimation> AttackAnimations;  // one after the other; the last one is played once, too
  FIELDS(AttackAnimations)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void SetHeld(bool held) { isHeld_ = held; }  // from its start on it is

  void OnStart(ActionParamPtr param) override;
  void OnUpdating(ActionParamPtr) override { isAsked_ = true; }  // the button was pressed
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override;

 protected:
  void UpdateMoveOnAttack(float speed);
  Ref<UnitCollider> mTargetCollider;
  size_t mCurrentAniIndex = 0;

 private:
  void FaceTarget();
  void PlayCurrent();
  bool isHeld_ = true;
  bool isAsked_ = false;  // for another blow
};
