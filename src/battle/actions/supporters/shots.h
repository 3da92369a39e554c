#pragma once
// Shots of supporters: projectiles that leave from the middle of the owner and strike with the option's
// `value`. They are made once and fly on when the action is over. Some do more to whom they hit.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class Projectile;

class ActionSupporterShot : public ActionSupporterSkillBase {
  CLASS(ActionSupporterShot, ActionSupporterSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void onDestroyed() override;

 protected:
  void SetKind(eActionCommand command, const char* projectileName);  // in its constructor
  int32_t mProjectileCount = 1;
  bool mFollowOwnerRot = false;  // begins as its owner is turned
  bool mCountsAsAttack = false;  // of the owner; its options find this action by its TableId

  void Begin() override;  // one at the main target
  void Shoot(size_t index, Unit* target);
  Unit* MainOrNearestTarget() const;
  virtual bool OnProjectileHit(Unit* /*hitTarget*/) { return false; }

  std::vector<Ref<Projectile>> mListProjectile;

 private:
  const char* mProjectileName = "";
};

// One at each enemy, as far as they go.
class ActionSupporterPernelRocketAttack : public ActionSupporterShot {
  CLASS(ActionSupporterPernelRocketAttack, ActionSupporterShot)
  ActionSupporterPernelRocketAttack() {
    SetKind(eActionCommand::SupporterPernelRocketAttack, "pernel_rocket_explosion");
  }
  void SetBattleOptionSetParam(const OptionSetRow& param) override { mProjectileCount = param.BOFuncValue2; }

 protected:
  void Begin() override;
};

// Has a cool time of its own, in the owner's time: hundred times `value2`. `value3` is how far it reaches.
class ActionSupporterPernelRocketAttackOnEvade : public ActionSupporterShot {
  CLASS(ActionSupporterPernelRocketAttackOnEvade, ActionSupporterShot)
  ActionSupporterPernelRocketAttackOnEvade() {
    SetKind(eActionCommand::SupporterPernelRocketAttackOnEvade, "pernel_rocket");
  }

 protected:
  void Begin() override;

 private:
  static Routine CheckCoolTime(Ref<ActionSupporterPernelRocketAttackOnEvade> rocket);
  float mCoolTime = 0;
  bool mPossibleToUse = true;
};

// Breaks the shield.
class ActionSupporterFenwyePjtAttack : public ActionSupporterShot {
  CLASS(ActionSupporterFenwyePjtAttack, ActionSupporterShot)
  ActionSupporterFenwyePjtAttack() {
    SetKind(eActionCommand::SupporterFenwyePjtAttack, "fenwye");
    mFollowOwnerRot = true;
  }

 protected:
  bool OnProjectileHit(Unit* hitTarget) override;
};

// Freezes for five seconds.
class ActionSupporterYseltIce : public ActionSupporterShot {
  CLASS(ActionSupporterYseltIce, ActionSupporterShot)
  ActionSupporterYseltIce() { SetKind(eActionCommand::SupporterYseltIce, "56"); }

 protected:
  void Begin() override { Shoot(0, MainOrNearestTarget()); }
  bool OnProjectileHit(Unit* hitTarget) override;
};

// Five, one after the other. Each hit sends the follow-up of the option.
class ActionSupporterCalvraIce : public ActionSupporterShot {
  CLASS(ActionSupporterCalvraIce, ActionSupporterShot)
  ActionSupporterCalvraIce() {
    SetKind(eActionCommand::SupporterCalvraIce, "85");
    mProjectileCount = 5;
    mCountsAsAttack = true;
  }

 protected:
  void Begin() override {}
  Routine Run() override;
  bool OnProjectileHit(Unit* hitTarget) override;
};

// Poisons all whom the owner is hitting.
class ActionSupporterThrenlyAttack : public ActionSupporterShot {
  CLASS(ActionSupporterThrenlyAttack, ActionSupporterShot)
  ActionSupporterThrenlyAttack() {
    SetKind(eActionCommand::SupporterThrenlyAttack, "63");
    mFollowOwnerRot = true;
  }

 protected:
  bool OnProjectileHit(Unit* hitTarget) override;
};

// Freezes for the option's duration.
class ActionSupporterWystanAttack : public ActionSupporterShot {
  CLASS(ActionSupporterWystanAttack, ActionSupporterShot)
  ActionSupporterWystanAttack() { SetKind(eActionCommand::SupporterWystanAttack, "109"); }

 protected:
  bool OnProjectileHit(Unit* hitTarget) override;
};
