#pragma once
// How those get about whom a tree leads: up to their target, or around it.

#include "battle/enemy/ActionEnemyBase.h"

// Walks until it is in reach. Attackers share out the places around their target, so that they don't all
// stand on one spot; whoever is in the way is walked around.
class ActionMoveToTarget : public ActionEnemyBase {
  CLASS(ActionMoveToTarget, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  Unit* Target() const;  // null once there is nobody to go to
  Vec3 Goal(const Unit& target) const;
  float StopDistance(const Unit& target) const;
  bool HasArrived(const Unit& target) const;
  bool WalkAround(Unit& target);  // false when something that doesn't move stops it
  void GoOn();
  void ReturnPlaces();

  Ref<UnitCollider> mTargetCollider_;
  int32_t place_ = -1;          // around the target; -1 for none
  std::vector<int32_t> given_;  // places that couldn't be reached
  bool mAvoid_ = false;         // the last step went aside
};

// Circles, comes nearer and withdraws, with pauses, for a while or until it is in reach.
class ActionHangingAround : public ActionEnemyBase {
  CLASS(ActionHangingAround, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;

 private:
  void ChooseDirection();
  bool IsNearEnough() const;
  Vec3 Way(eDirection dir, const Unit& target) const;
  Routine Rest();

  std::shared_ptr<ActionParamHangingAround> how_;
  std::vector<eDirection> m_listDir_;  // still to be drawn
  Vec3 way_;
  eAnimation m_curAni_ = eAnimation::Run;
  Ref<UnitCollider> mTargetCollider_;
};

// Held by a player's skill: it can't die, and takes blows where it is, until it is let go.
class ActionForPlayerSkill : public ActionEnemyBase {
  CLASS(ActionForPlayerSkill, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;
  void EndImmediate() { m_endUpdate = true; }

 private:
  void Release();
  ActionParamForPlayerSkill::eState state_{};
  Ref<ActionBase> m_actionStandUp_;
};

class ActionGateDie : public ActionBase {
  CLASS(ActionGateDie, ActionBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
};
