#pragma once
// The boss of two pieces: legs that turn in steps, and a body on them that aims and attacks. And the threat
// of any monster.

#include "battle/enemy/actions/common_actions.h"

// Of the upper body: it stands still in the world while it strikes, whatever the legs do.
class ActionTBossAttack : public ActionEnemyAttackBase {
  CLASS(ActionTBossAttack, ActionEnemyAttackBase)
  eAnimation ani = eAnimation::Attack01;
  eActionCommand actionCmd = eActionCommand::Attack01;
  FIELDS(ani, actionCmd)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void Attach();
  Ref<SceneObject> m_ownerParentTransform_;
  Vec3 place_;  // on the legs
  Quat turn_;
};

class ActionTBossLegFollowTarget : public ActionEnemyBase {
  CLASS(ActionTBossLegFollowTarget, ActionEnemyBase)
  float MaxAngle = 45;  // degrees at a time; for less than half of it they stay
  float RotateSpeed = 5;
  FIELDS(MaxAngle, RotateSpeed)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

class ActionThreat : public ActionEnemyClip {
  CLASS(ActionThreat, ActionEnemyClip)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
};
