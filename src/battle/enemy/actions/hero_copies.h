#pragma once
// What dark copies of heroes do: the heroes' own moves, without all that skills and their rows bring along.

#include "battle/actions/state_machine.h"
#include "battle/enemy/actions/enemy_moves.h"

class ActionEnemyVorhalBase : public ActionEnemyAttackBase {
  CLASS(ActionEnemyVorhalBase, ActionEnemyAttackBase)
  float AttackRange = 2;
  FIELDS(AttackRange)

  void OnStart(ActionParamPtr param) override;  // face to face
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override { return AttackRange; }

 protected:
  Unit* Target() const;
  void Play(eAnimation ani) { aniLength = m_owner->PlayAniImmediate(ani); }
  bool HasPlayed() const { return reached(m_checkTime, aniLength); }
  void Jump();  // through whoever stands there
  Ref<UnitCollider> mTargetCollider;
  State mState;
};

// Velsa's dash through the target.
class ActionEnemyVelsaBrandish : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyVelsaBrandish, ActionEnemyVorhalBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

// Her copy made of light strikes.
class ActionEnemyVelsaCloneAttack : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyVelsaCloneAttack, ActionEnemyVorhalBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

// Up and out of sight, and down upon the target.
class ActionEnemyVelsaJumpDownAttack : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyVelsaJumpDownAttack, ActionEnemyVorhalBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, DownAttackStart = 1, DownAttackDoing = 2, DownAttackEnd = 3, End = 4)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 protected:
  virtual eAnimation Landing() const { return eAnimation::GestureSkill03; }

 private:
  void Land();
  void Home(const Vec3& dest);
};
class ActionEnemyBrivetJumpDownAttack : public ActionEnemyVelsaJumpDownAttack {
  CLASS(ActionEnemyBrivetJumpDownAttack, ActionEnemyVelsaJumpDownAttack)
  eAnimation Landing() const override { return eAnimation::GestureSkill03_02; }
};

// Brivet blinks to the target's side, then strikes.
class ActionEnemyBrivetTeleportAttack : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyBrivetTeleportAttack, ActionEnemyVorhalBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  void Strike();
  bool strikes_ = false;
};

// Mirenne hangs in the air as she throws.
class ActionEnemyMirenneJumpThrowAttack : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyMirenneJumpThrowAttack, ActionEnemyVorhalBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
};

// She appears beside the target and whirls, and follows it between two turns.
class ActionEnemyMirenneWhirlWind : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyMirenneWhirlWind, ActionEnemyVorhalBase)
  float RotateCount = 3;
  FIELDS(RotateCount)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;

 private:
  void GoToTarget();
};

// Dorvane strikes all the way down, and sinks slowly.
class ActionEnemyDorvaneJumpSlowFallingAttack : public ActionEnemyVorhalBase {
  CLASS(ActionEnemyDorvaneJumpSlowFallingAttack, ActionEnemyVorhalBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
  void OnCancel() override;
};

// --- The sweep's copy

class ActionHaldisHideAndAttack
    : public ActionEnemyVorhalBase {  // gone for a while, and back behind the target
  CLASS(ActionHaldisHideAndAttack, ActionEnemyVorhalBase)
  float HideTime = 1;  // seconds
  FIELDS(HideTime)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void Reappear(const Unit& target);
  void BeSolid();
};

class ActionHaldisWheelAttack : public ActionEnemyVorhalBase {
  CLASS(ActionHaldisWheelAttack, ActionEnemyVorhalBase)
  int32_t rotateCnt = 3;
  FIELDS(rotateCnt)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  Routine UpdateAction() override;

 private:
  Routine Turn(eAnimation ani, bool follows);
};

class ActionHaldisStatSpeedUp : public ActionEnemyClip {
  CLASS(ActionHaldisStatSpeedUp, ActionEnemyClip)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override;

 private:
  float mValue_ = 0;
  Ref<ParticleSystem> mEff_;
};

// Waits, and answers the first hit.
class ActionSkarnDefence : public ActionEnemyCounterAttackBase {
  CLASS(ActionSkarnDefence, ActionEnemyCounterAttackBase)
  eAnimation aniDefence = eAnimation::Idle02;
  eAnimation aniAttack = eAnimation::Attack02;
  eActionCommand actionCmd = eActionCommand::Defence;
  float defenceTime = 8;  // seconds
  FIELDS(aniDefence, aniAttack, actionCmd, defenceTime)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnUpdating(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  bool mbCounter_ = false;
};
