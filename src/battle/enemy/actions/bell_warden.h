#pragma once
// What the boss with the chain does, and the creature that is his bell: both call others, he drags heroes to
// him, and its arms can break off.

#include "battle/enemy/EnemyMesh.h"
#include "battle/enemy/actions/enemy_moves.h"

// He hides behind four others, twice.
class ActionDravethSummon : public ActionEnemyBase {
  CLASS(ActionDravethSummon, ActionEnemyBase)
  static constexpr int32_t MAX_SUMMON_NUM = 2;
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void InitAfterOwnerInit() override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  std::vector<Ref<Enemy>> mListMinion_;
  int32_t mCurSummonNum_ = 0;
  bool isAway_ = false;
};

class ActionDravethThrowChain : public ActionEnemyAttackBase {
  CLASS(ActionDravethThrowChain, ActionEnemyAttackBase)
  Ref<SceneObject> StartThrowBone;
  float ChainSpeed = 25;          // metres a second
  float ChainHoldingTime = 0.5f;  // seconds that it stays out
  Ref<SceneObject> PSCHain;       // a template, with a trail and a box
  int32_t BindCommonEffIndex = 40005;
  FIELDS(StartThrowBone, ChainSpeed, ChainHoldingTime, PSCHain, BindCommonEffIndex)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  Routine Throw();
  Routine BringBack();
  void ThrowOut();
  void MoveChain();
  bool Catch();
  void HideChain();
  Ref<SceneObject> mEffChain_;
  Ref<UnitCollider> mTargetCollider_;
  Vec3 mChainDir_;
  Vec3 mChainDest_;  // where it comes back to
  bool isCaught_ = false;
};

// --- The creature

class ActionDravethCreatureSummon : public ActionEnemyBase {
  CLASS(ActionDravethCreatureSummon, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void InitAfterOwnerInit() override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
};

// Those whom it called are gone, and so is its shield.
class ActionDravethCreatureToGroggy : public ActionEnemyBase {
  CLASS(ActionDravethCreatureToGroggy, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
};

// The arm that was hit more often breaks off.
class AcrionDravethCreatureBrokenArm : public ActionEnemyBase {
  CLASS(AcrionDravethCreatureBrokenArm, ActionEnemyBase)
  std::vector<Ref<UnitCollider>> ListLeftArmHitBox;
  std::vector<Ref<UnitCollider>> ListRightArmHitBox;
  FIELDS(ListLeftArmHitBox, ListRightArmHitBox)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  void DestroyArm();
  Ref<EnemyMesh> arm_;  // that breaks now
  bool isBreaking_ = false;
};
