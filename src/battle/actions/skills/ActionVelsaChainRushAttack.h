#pragma once
// ActionVelsaChainRushAttack: a rush out of a dash that each further press of the attack button repeats, from
// the cut frame of the blow before it on. When no press comes or all are used up, a last blow ends it.

#include "battle/actions/ActionSelectSkillBase.h"

class ActionVelsaChainRushAttack : public ActionSelectSkillBase {
  CLASS(ActionVelsaChainRushAttack, ActionSelectSkillBase)

  float dist = 12;  // metres and degrees in which it looks for its target
  float lookAtTargetAngle = 180;
  FIELDS(dist, lookAtTargetAngle)

  bool SkipFirstAni = false;  // others; the first press may come at once, and the last blow knocks back
  void AddExtraHit(int32_t add) { m_extraHitNum += add; }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;  // the button was pressed
  float GetAtkRange() override;

 protected:
  virtual void WatchTarget() {}  // in each step of a blow
  Ref<Unit> target_;             // whom it faces
  bool reachesFarther_ = false;  // by the first value, once

  struct Clips {
    eAnimation first = eAnimation::RushAttack, repeat = eAnimation::RushAttackRepeat,
               last = eAnimation::RushAttackRepeatFinish;
  };
  Clips clips_;
  bool endsByPress_ = false;  // one press more than there are blows goes straight to the last one

 private:
  void Play(eAnimation ani);
  bool FaceTarget();  // false when the player turns the character himself

  int32_t m_extraHitNum = 0;
  int32_t m_curHitCount = 0;
};
