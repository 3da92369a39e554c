#pragma once
// ActionPlayerDie: a playable character goes down in slow motion. With the last one the battle is lost: a
// cut-scene follows, if the character has one, and the screen that says so.

#include "battle/actions/ActionBase.h"

class ActionPlayerDie : public ActionBase {
  CLASS(ActionPlayerDie, ActionBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void Fall();          // in slow motion
  void Stop();          // falling
  const char* Begin();  // to be dead; the cut-scene that shows it, or none
  void PlayCutScene(std::string_view name);
  void AfterGroggy();
  void AfterDie();
  void LockFace(bool lock);
  void TellWorld();

  eAnimation m_curAni_ = eAnimation::Die;
  bool allDead_ = false;  // the battle is lost
};
