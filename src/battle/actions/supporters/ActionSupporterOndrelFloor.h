#pragma once
// ActionSupporterOndrelFloor: lays an area on the ground before the owner. Enemies who stand on it are slower
// and suffer more by `value`. It stays for the option's duration, while the supporter is free again at once.

#include "battle/actions/supporters/ActionSupporterSkillBase.h"

class ActionSupporterOndrelFloor : public ActionSupporterSkillBase {
  CLASS(ActionSupporterOndrelFloor, ActionSupporterSkillBase)
  ActionSupporterOndrelFloor() { actionCommand = eActionCommand::SupporterOndrelFloor; }

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void onHidden() override { RemoveFloor(); }

 protected:
  void Begin() override;

 private:
  Routine UpdateFloor(float duration);
  void CheckEnemy(Unit& enemy);
  void Weaken(Unit& enemy, eEventType type, eBuffIconType icon, int32_t id);
  void RemoveFloor();

  Ref<ParticleSystem> mEffFloor;
  Ref<BoxCollider> mBoxFloor;               // the area
  Unit::Units mListStayOnBoxColliderEnemy;  // who stands on it
};
