#pragma once
// UIFacilityWeaponSeletePopup: which weapon is trained in a facility or kept in a place of the armory, or
// which weapons are given away in a trade. Over the armory it is for the place whose weapon stands on the
// board (ArmoryWeaponUID); none for a free one.

#include "lobby/facility/workshop/FacilityPickPopup.h"
#include "requests/Request.h"

class UIFacilityWeaponSeletePopup : public FacilityPickPopup {
  CLASS(UIFacilityWeaponSeletePopup, FacilityPickPopup)

  void onShown() override;

 protected:
  eFacilityTradeType Kind() const override { return eFacilityTradeType::WEAPON; }
  eSelectState StateWithoutTrade() const override;
  std::vector<int64_t> Offer() override;
  bool IsOwned(int64_t uid) const override;
  void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) override;
  void ShowPlace(int64_t uid) override;
  void Place(int64_t uid) override;

 private:
  void Keep(int64_t uid);
  void OnNet_AckApplySlotInWpnDepot(int32_t result, std::shared_ptr<PktMsgType> answer);

  int64_t armoryWeaponUID_ = 0;
};
