#pragma once
// ActionWeaponCast: the weapon skills that do their work once, at the cut frame of their animation. The
// option's follow-up comes right after it.

#include "battle/actions/skills/ActionWeaponSkillBase.h"

class ActionWeaponCast : public ActionWeaponSkillBase {
  CLASS(ActionWeaponCast, ActionWeaponSkillBase)
  ActionWeaponCast() { mCurAni = eAnimation::CastingBuff; }

 protected:
  void Begin() override;
  void Cast() final;
  virtual void Work() {}
};
