#pragma once
// ActionDie: a monster's death. A boss may have a cut-scene for it, and a second form that takes its place.

#include "battle/enemy/ActionEnemyBase.h"

class ActionDie : public ActionEnemyBase {
  CLASS(ActionDie, ActionEnemyBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;

 private:
  void ChooseCutScene();
  void Fall(const ActionParamPtr& param);
  void Report();
  void EndBossDie();
  void EnterSecondForm();

  bool mHasDirector_ = false;
  float mCutSceneLength_ = 0;
  eAnimation mCurAni_ = eAnimation::None;
};
