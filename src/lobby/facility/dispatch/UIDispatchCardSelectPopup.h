#pragma once
// UIDispatchCardSelectPopup: who goes along: the player picks a card for one position of a mission that
// hasn't left yet. The server hears of it when the cards are sent.

#include "lobby/facility/PickPopup.h"
#include "state/records/places.h"

class UICardDispatchUnit;

class DispatchCardSelectPopup {
 public:
  static void Show(const UICardDispatchUnit& unit);  // in the lobby
};

class UIDispatchCardSelectPopup : public PickPopup {
  CLASS(UIDispatchCardSelectPopup, PickPopup)

  void SetUnit(const UICardDispatchUnit& unit);  // before it is shown

  void OnClick_ChangeBtn() override;
  void OnClick_RemoveBtn() override;

 protected:
  std::vector<int64_t> Offer() override;
  int64_t Placed() const override;
  bool IsOwned(int64_t uid) const override;
  void Fill(UIItemListSlot& cell, int32_t index, int64_t uid) override;
  void ShowPick() override;

 private:
  void Place(int64_t uid);

  Shared<Dispatch> dispatch_;
  int32_t position_ = 0;
};
