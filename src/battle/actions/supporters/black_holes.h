#pragma once
// Black holes: for three seconds they draw in all enemies that are light enough, and strike whoever is near
// them. Some end with a blow on all enemies.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterBlackhole : public ActionSupporterSkillBase {
  CLASS(ActionSupporterBlackhole, ActionSupporterSkillBase)
  void OnCancel() override;

 protected:
  float mHeight = 1;                         // of its middle above the ground
  eBehaviour mExplosion = eBehaviour::None;  // the blow at its end

  void Begin() override;
  Routine Run() override;

 private:
  void HitIfNear(Unit& target);

  Unit::Units mListTarget;
  Vec3 mBlackholePos;
  float mAttackPower = 0;
};

class ActionSupporterNolweBlackhole : public ActionSupporterBlackhole {
  CLASS(ActionSupporterNolweBlackhole, ActionSupporterBlackhole)
  ActionSupporterNolweBlackhole() { actionCommand = eActionCommand::SupporterNolweBlackhole; }
};

class ActionSupporterNolweBlackholeExplosion : public ActionSupporterBlackhole {
  CLASS(ActionSupporterNolweBlackholeExplosion, ActionSupporterBlackhole)
  ActionSupporterNolweBlackholeExplosion() {
    actionCommand = eActionCommand::SupporterNolweBlackholeExplosion;
    mExplosion = eBehaviour::KnockBackAttack;
  }
};

class ActionSupporterQuenraBlackholeExplosion : public ActionSupporterBlackhole {
  CLASS(ActionSupporterQuenraBlackholeExplosion, ActionSupporterBlackhole)
  ActionSupporterQuenraBlackholeExplosion() {
    actionCommand = eActionCommand::SupporterQuenraBlackholeExplosion;
    mHeight = 0;
    mExplosion = eBehaviour::Attack;
  }
};
