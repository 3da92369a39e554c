#pragma once
// What drones do: they fly along, shoot, or hold a beam on somebody.

#include "battle/actions/ActionBase.h"
#include "engine/effect/beam.h"

class DroneUnit;

class ActionDroneBase : public ActionBase {
  CLASS(ActionDroneBase, ActionBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;

 protected:
  bool IsHeld() const;  // its owner's hands are tied
  Ref<DroneUnit> mOwnerDrone;
};

class ActionDroneFollowOwner : public ActionDroneBase {
  CLASS(ActionDroneFollowOwner, ActionDroneBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
};

// The frames of its animation fire; it plays on until somebody calls it back.
class ActionDroneGunFire : public ActionDroneBase {
  CLASS(ActionDroneGunFire, ActionDroneBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;
  float GetAtkRange() override;

 private:
  void Rest();
  void Shoot(Unit& target);
  bool shoots_ = false;
};

// Hurts at even times, as long as there is a target.
class ActionDroneLaserAttack : public ActionDroneBase {
  CLASS(ActionDroneLaserAttack, ActionDroneBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void ActiveEffects(bool show);
  void Aim(Unit& target);
  void Hurt(Unit& target);
  Unit* Target();
  Ref<SceneObject> beam_;
  std::vector<Ref<Beam>> mListLine_;
  Ref<SceneObject> mEffStartLaser_;
  Ref<SceneObject> mEffLaserHit_;
};
