#pragma once
// ActionMoveByDirection: walks and runs as the stick leads, and slides to a halt.

#include "battle/actions/ActionBase.h"

class Player;

class ActionMoveByDirection : public ActionBase {
  CLASS(ActionMoveByDirection, ActionBase)

  eAnimation moveAni = eAnimation::Run;
  eAnimation walkAni = eAnimation::Walk;
  eAnimation stopAni = eAnimation::None;  // after a run
  FIELDS(moveAni, walkAni, stopAni)

  bool SkipStopAni = false;  // others
  bool isSprint = false;     // it runs
  void RestoreMoveAni();

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;  // the stick leads elsewhere
  void OnEnd() override;
  void OnCancel() override;

 protected:
  virtual void Begin();                              // it will go somewhere
  virtual float SetDirection(const Vec3& inputDir);  // into mDir; gives the share of the speed
  virtual Vec3 Facing() const { return mDir; }
  void Steer(const Vec3& inputDir);  // into mDir, as the camera sees it
  Vec3 mDir;
  Ref<Player> mOwnerPlayer;

 private:
  float SetDirectionInPVPMode();
  void Play(eAnimation ani, bool sprint);
  void Move(float ratio);
  Routine Halt();
  Vec3 inputDir() const;

  eAnimation mOriginalMoveAni_ = eAnimation::Run, mOriginalWalkAni_ = eAnimation::Walk;
  bool mbCameraAnimationInPlayer_ = false;  // the camera shows it standing
};
