#pragma once
// The buttons of the fight that show what can be done now: the ultimate skill, the weapon's skill, and the
// change to the other weapon.

#include "battle/hud/hero_part.h"

class WeaponData;

// Pressed through the input controller. A character that is transformed by its ultimate skill has to wait.
class UltimateButton : public HeroButton {
  CLASS(UltimateButton, HeroButton)

  void SetPlayer(Player* player) override;
  void SetTransformed(bool transformed) { isTransformed_ = transformed; }
  void SetCoolTime(float passed, float whole);

  void onFrame() override;

 private:
  bool isArmed_ = false;
  bool isTransformed_ = false;
};

class WeaponSkillButton : public HeroButton {
  CLASS(WeaponSkillButton, HeroButton)

  Ref<Label> kStacks;  // of an effect that the weapon gathers
  FIELDS(kStacks)

  void OnBtnWpnSkill();
  OPERATIONS(OnBtnWpnSkill)

  void ShowStacks(int32_t count);

  void onFrame() override;
};

class WeaponChangeButton : public HeroButton {
  CLASS(WeaponChangeButton, HeroButton)

  void OnBtnChangeWeapon();
  OPERATIONS(OnBtnChangeWeapon)

  void SetPlayer(Player* player) override;
  void Offer(const WeaponData* weapon);
  void StartCoolTime();

  void onPhysicsStep() override;
  void onFrame() override;

 private:
  bool IsBusy() const;
  float left_ = 0;  // seconds
};
