#pragma once
// BadgeGrowthPopup: materials and gold change a badge. What raising it and beginning anew with it have in
// common: the price, the request, and that nobody leaves before the result was seen.

#include "core/FComponent.h"
#include "economy/badges.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"
#include "state/GameInfo.h"

class BadgeGrowthPopup : public FComponent {
  CLASS(BadgeGrowthPopup, FComponent)

  std::vector<Ref<UIItemListSlot>> kUseItemSlotList;
  Ref<UIGoodsUnit> kGoldGoodsUnit;
  FIELDS(kUseItemSlotList, kGoldGoodsUnit)

  void OnClick_UpgradeBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_UpgradeBtn, OnClick_BackBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  bool Leave(bool /*isHome*/) override { return !IsBusy(); }
  void onShown() override;

 protected:
  virtual economy::Price Price() const = 0;
  virtual void ShowBadge() = 0;
  virtual Request Send(const OnReceiveCallBack& answer) = 0;
  virtual Routine Result() = 0;  // calls End when the popup can be used and closed again
  void End() { isPlaying_ = false; }

  Shared<BadgeData> badge_;

 private:
  bool IsBusy() const { return request_.IsPending() || isPlaying_; }
  void ShowPrice();
  void OnNetAck(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Request request_;
  bool isPlaying_ = false, hasGold_ = false, hasMaterials_ = false;
};
