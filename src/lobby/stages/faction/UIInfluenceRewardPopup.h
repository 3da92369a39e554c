#pragma once
// UIInfluenceRewardPopup: what the places of the ranking are worth. Between the end of the faction event and
// the last day of its rewards, the player takes what the own place brings.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"

class UIInfluenceRewardListSlot : public FSlot {
  CLASS(UIInfluenceRewardListSlot, FSlot)

  Ref<Label> kLeftLabel;
  Ref<Grid> kItemGrid;  // keeps its cells in the middle
  std::vector<Ref<UIItemListSlot>> kItemListSlots;
  Ref<SceneObject> kMeObj;
  Ref<SceneObject> kReceiveObjObj;  // the button
  Ref<Sprite> kReceiveBGSpr;
  FIELDS(kLeftLabel, kItemGrid, kItemListSlots, kMeObj, kReceiveObjObj, kReceiveBGSpr)

  Callback<void()> OnReceive;
  // `start` is the last place of the tier above.
  void UpdateData(const GameTable::InfluenceRank::Param& tier, int32_t start, bool isReceivePeriod);
  static std::string PlacesOf(const GameTable::InfluenceRank::Param& tier, int32_t start);

  void OnClick_Receive() { OnReceive(); }
  OPERATIONS(OnClick_Receive)
};

class UIInfluenceRewardPopup : public FComponent {
  CLASS(UIInfluenceRewardPopup, FComponent)

  Ref<FList> kRewardList;
  FIELDS(kRewardList)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  bool IsReceivePeriod() const { return isReceivePeriod_; }

 private:
  int32_t Count() { return static_cast<int32_t>(tiers_.size()); }
  void UpdateListSlot(int32_t index, SceneObject* row);
  void Receive();
  void OnNetAckInfluenceTgtRwd(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  std::vector<const GameTable::InfluenceRank::Param*> tiers_;  // the highest one first
  bool isReceivePeriod_ = false;
  Request request_;
};
