#pragma once
// What every monster does: it comes, waits, strikes, steps back and leaves. Its death is in ActionDie.h.

#include "battle/enemy/ActionEnemyBase.h"

// An animation from its beginning to its end, and nothing else. The clock is the unit's own.
class ActionEnemyClip : public ActionEnemyBase {
  CLASS(ActionEnemyClip, ActionEnemyBase)
  Routine UpdateAction() override;

 protected:
  void Play(eAnimation ani);  // at once; what follows waits for its length
};

class ActionAppear : public ActionEnemyBase {
  CLASS(ActionAppear, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;

 private:
  bool PlayCutScene();
  void EndBossAppear();
  bool m_hasDirector_ = false;
  bool mPlaysAni_ = false;
};

// Through a portal, out of the battle: nothing falls, and nobody has defeated it.
class ActionDisappear : public ActionEnemyBase {
  CLASS(ActionDisappear, ActionEnemyBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
};

// For as long as its tree says.
class ActionWait : public ActionEnemyClip {
  CLASS(ActionWait, ActionEnemyClip)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
};

class ActionBackDash : public ActionEnemyClip {
  CLASS(ActionBackDash, ActionEnemyClip)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
};

// One attack, as its template says. It may turn along with its target until it strikes.
class ActionAttack : public ActionEnemyAttackBase {
  CLASS(ActionAttack, ActionEnemyAttackBase)
  eAnimation ani = eAnimation::Attack01;
  eActionCommand actionCmd = eActionCommand::Attack01;
  FIELDS(ani, actionCmd)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnCancel() override;
  float GetAtkRange() override;

 private:
  void Face(UnitCollider* target);
};
