#pragma once
// The place to look at the lobby's ways to choose a character, before the screens that ask for one are built.
// It plays on this device's own account, without a server.

#include "core/FComponent.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"

class UIPickerGallery : public FComponent {
  CLASS(UIPickerGallery, FComponent)

  std::vector<Ref<UIUserCharListSlot>> kTeam;       // the arena's
  std::vector<Ref<UIUserCharListSlot>> kOpponents;  // the same heroes, one place on
  FIELDS(kTeam, kOpponents)

  void OnClick_Facility() { Choose(eCharSelectFlag::FACILITY); }
  void OnClick_Stage() { Choose(eCharSelectFlag::STAGE); }
  void OnClick_Grade() { Choose(eCharSelectFlag::USE_CHAR_GRADE_UP_ITEM); }
  void OnClick_Quest() { Choose(eCharSelectFlag::SECRET_QUEST); }
  void OnClick_Lobby();
  void OnClick_Chart();
  OPERATIONS(OnClick_Facility, OnClick_Stage, OnClick_Grade, OnClick_Quest, OnClick_Lobby, OnClick_Chart)

  void Renewal(bool bChildren = false) override;
  void onFrame() override;  // begins once the account is there

 private:
  static void Choose(eCharSelectFlag purpose);
  static void GatherHeroes();
  static void Meet(const SharedList<CharData>& heroes);
  std::vector<int64_t> team_;  // as it is shown
};
