#pragma once
// UIItemFilterPopup: what the list of another screen shows, see FilterHost. It takes over the filter that
// holds there, and hands it back when it closes, whichever way.

#include "core/FComponent.h"
#include "core/widgets/FTab.h"
#include "engine/ui/grid.h"
#include "lobby/inventory/bag/FilterHost.h"

// A row of buttons. The first one is for everything; beside it one is chosen, or with multiTab any of them.
class FilterButtons : public FTab {
  CLASS(FilterButtons, FTab)

  uint32_t Value() const { return multiTab ? bits_ : static_cast<uint32_t>(kSelectTab); }
  void Show(uint32_t value);
  static uint32_t Pressed(uint32_t bits, int32_t button);  // what any of them makes of the bits

  void onCreated() override;

 private:
  bool OnSelect(int32_t select, SelectEvent type);
  uint32_t bits_ = GameSupport::BagFilter::kAll;
};

class UIItemFilterPopup : public FComponent {
  CLASS(UIItemFilterPopup, FComponent)

  // One of the options that a badge may have, or all.
  struct BadgeOption {
    Ref<SceneObject> row;
    Ref<Picture> texture;
    Ref<Label> label, allLabel;
    FIELDS(row, texture, label, allLabel)
  };

  Ref<FilterButtons> kRare, kBasicLv, kSkillLv, kWakeLv, kGemWake, kEnchantLv, kGemType;
  Ref<FilterButtons> kCardType, kCharMonType;  // heroes have the types of cards, too
  Ref<FilterButtons> kWeaponType;              // whose they are, in the order of the heroes' table
  Ref<FilterButtons> kBadgeLv, kBadgeLvUpCnt;
  // Teams of cards: how complete, what for, favourites
  Ref<FilterButtons> kFormationFlagTab, kFormationOptTab, kFormationFavorTab;
  Ref<SceneObject> kHeroBtn;  // copied for each hero
  BadgeOption kBadgeMainOpt, kBadgeSubOpt;
  Ref<engine::Grid> kRows;
  Ref<Widget> kWindow;  // as high as its rows
  FIELDS(kRare, kBasicLv, kSkillLv, kWakeLv, kGemWake, kEnchantLv, kGemType, kCardType, kCharMonType,
         kWeaponType, kBadgeLv, kBadgeLvUpCnt, kFormationFlagTab, kFormationOptTab, kFormationFavorTab,
         kHeroBtn, kBadgeMainOpt, kBadgeSubOpt, kRows, kWindow)

  void OnClick_ConfirmBtn() { OnClickClose(); }
  void OnClick_CancelBtn();  // everything again
  void OnClickBadgeMainOpt_LeftBtn() { Turn(filter_.mainOption, -1); }
  void OnClickBadgeMainOpt_RightBtn() { Turn(filter_.mainOption, 1); }
  void OnClickBadgeSubOpt_LeftBtn() { Turn(filter_.subOption, -1); }
  void OnClickBadgeSubOpt_RightBtn() { Turn(filter_.subOption, 1); }
  OPERATIONS(OnClick_ConfirmBtn, OnClick_CancelBtn, OnClickBadgeMainOpt_LeftBtn, OnClickBadgeMainOpt_RightBtn,
             OnClickBadgeSubOpt_LeftBtn, OnClickBadgeSubOpt_RightBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  FilterHost* Host() const;
  void ShowRows(eContentsPosKind kind);
  void ShowFilter();
  void Turn(int32_t& option, int32_t step);

  std::string opener_;
  GameSupport::BagFilter filter_;
};
