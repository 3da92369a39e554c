#pragma once
// What clones do. The first strikes where it stands; the other one rushes at a target, and its owner hides it
// again afterwards.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionCloneAttack : public ActionSelectSkillBase {
  CLASS(ActionCloneAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void DeactivateOwner();
};

class ActionCloneHomingAttack : public ActionSelectSkillBase {
  CLASS(ActionCloneHomingAttack, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;  // without an ActionParamAttack at the nearest enemy
  Routine UpdateAction() override;
  void OnEnd() override;

 private:
  Vec3 TargetPoint(const Unit& cloneOwner) const;
  Routine Rush(Ref<Unit> cloneOwner);
  Routine RushCombo();
  float PlayAtTarget(eAnimation ani);

  Ref<Unit> mTarget_;
  bool mExtraAtk_ = false;  // the rush goes on when it hit
};
