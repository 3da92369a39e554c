#pragma once
// UIFacilityCardSeletePopup: which card helps a facility, and how much; or which cards are given away in a
// trade.

#include "lobby/facility/workshop/FacilityPickPopup.h"
#include "requests/Request.h"

class UIFacilityCardSeletePopup : public FacilityPickPopup {
  CLASS(UIFacilityCardSeletePopup, FacilityPickPopup)

  Ref<Label> kTimeLabel;    // how much time it saves
  Ref<Label> kEffectLabel;  // what its skill adds
  FIELDS(kTimeLabel, kEffectLabel)

  void OnClick_RemoveBtn() override;
  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;

 protected:
  eFacilityTradeType Kind() const override { return eFacilityTradeType::CARD; }
  eSelectState StateWithoutTrade() const override { return eSelectState::FACILITY; }
  std::vector<int64_t> Offer() override;
  bool IsOwned(int64_t uid) const override;
  void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) override;
  void ShowPlace(int64_t uid) override;
  void Place(int64_t uid) override;

 private:
  float HelpOf(int64_t uid) const;  // percent that its skill adds for the facility
  void OnNetFacilityCard(int32_t result, std::shared_ptr<PktMsgType> answer);
};
