#pragma once
// FacilityPickPopup: the player picks what a facility works with: one thing for its place, or several to give
// away in a trade.
//
// What it is for stands on the board when it opens: the facility (FacilityID), and TradeMaterial for a trade.
// Materials are taken and put back in a copy of the choice; only the button for it changes the trade.

#include "lobby/facility/PickPopup.h"
#include "lobby/facility/trade/TradeMaterials.h"

class FacilityPickPopup : public PickPopup {
  CLASS(FacilityPickPopup, PickPopup)

  NESTED_ENUM(eSelectState, int32_t, NONE = 0, FACILITY = 1, ARMORY = 2, TRADE_MATERIAL = 3)

  Ref<SceneObject> kPickObj;                   // what speaks for the pick; away during a trade
  Ref<SceneObject> kTitleObj, kTradeTitleObj;  // the second one during a trade
  Ref<Label> kNameLabel;
  Ref<Label> kChangeBtnLabel;
  Ref<Button> kClearAllBtn;
  Ref<TradeMaterials> kMaterialObj;
  FIELDS(kPickObj, kTitleObj, kTradeTitleObj, kNameLabel, kChangeBtnLabel, kClearAllBtn, kMaterialObj)

  const Shared<FacilityData>& Facilitydata() const { return facility_; }
  eSelectState State() const { return state_; }

  void OnClick_ChangeBtn() final;
  void OnClick_AllClear();
  OPERATIONS(OnClick_AllClear)

  void OnClick_Item(UIItemListSlot& cell) override;
  void onCreated() override;
  void onShown() override;

 protected:
  virtual eFacilityTradeType Kind() const = 0;  // of its things
  virtual eSelectState StateWithoutTrade() const = 0;
  virtual void Place(int64_t uid) = 0;  // the pick, where it isn't for a trade
  virtual void ShowPlace(int64_t uid) = 0;
  void ShowPick() final;

 private:
  void TakeOut(int32_t place);
  void Toggle(int64_t uid);
  void Give();

  Shared<FacilityData> facility_;
  eSelectState state_ = eSelectState::NONE;
};
