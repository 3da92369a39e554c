#pragma once
// UIRewardBoxListSlot: a reward that lies in a box until it is opened.

#include "engine/ui/tween.h"
#include "lobby/inventory/UIItemListSlot.h"

// The box, and how it opens.
class UIRewardBoxOpen : public Component {
  CLASS(UIRewardBoxOpen, Component)

  Ref<Tween> boxScale;     // the box goes
  Ref<Tween> slotScale;    // and what was in it comes
  float Opendelay = 0.2f;  // seconds until the box is gone
  FIELDS(boxScale, slotScale, Opendelay)

  void OpenBox();
  void CloseBox();

  void onShown() override;
};

class UIRewardBoxListSlot : public FSlot {
  CLASS(UIRewardBoxListSlot, FSlot)

  Ref<Sprite> kBoxSpr;
  Ref<Sprite> kHeartSpr, kMonthSpr, kFavorSpr;  // the bonus that made it drop
  Ref<UIItemListSlot> kItemListSlot;
  Ref<UIRewardBoxOpen> kOpen;
  FIELDS(kBoxSpr, kHeartSpr, kMonthSpr, kFavorSpr, kItemListSlot, kOpen)

  void UpdateSlot(int32_t index, int32_t boxtype, const Shared<RewardData>& rewarddata);  // open if it is new
  void Open();
  bool IsOpen() const { return isOpen_; }

  void OnClick_Slot() {}
  OPERATIONS(OnClick_Slot)

 private:
  void ShowBonus();

  Shared<RewardData> reward_;
  bool isOpen_ = false;
};
