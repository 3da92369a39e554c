#pragma once
// The place to look at the screens that make weapons and cards better without levels: skills, enchanting,
// types and their results. It plays on this device's own account, gives it more than it begins with, and
// knows whether light stays.

#include "lobby/inventory/skill_growth/EnchantPopup.h"

class UISkillGrowthGallery : public FComponent {
  CLASS(UISkillGrowthGallery, FComponent)

  void OnClick_Open(const std::string& screen);     // for the last thing of each kind
  void OnClick_Enchant(const std::string& screen);  // and answers: a weapon gets its light, a card doesn't
  OPERATIONS(OnClick_Open, OnClick_Enchant)

  void onFrame() override;  // begins once the account is there

 private:
  template <class Grown>
  Routine Answer(EnchantPopup* popup, eGrowState state, int32_t level);

  bool isRich_ = false;
};
