#pragma once
// UIEventmodeExchangePanel: trades the items of an exchange event for rewards, most of them a limited number
// of times. Each step has a tab.

#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FTab.h"
#include "engine/ui/label.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "lobby/stages/events/EventRewardPanel.h"
#include "lobby/stages/events/exchange_items.h"

// A reward with its price.
class UIEventExchangeRewardListSlot : public FSlot {
  CLASS(UIEventExchangeRewardListSlot, FSlot)

  Ref<UIRewardListSlot> kRewardListSlot;
  Ref<Label> kNameLabel;
  Ref<Picture> kItem0Tex, kItem1Tex, kItem2Tex;
  Ref<Label> kItem0Count, kItem1Count, kItem2Count;
  Ref<Label> kCountLabel;  // how often it can still be had
  Ref<Sprite> kInfiniteSpr;
  Ref<SceneObject> kComplete;
  Ref<Button> kExchangeBtn;
  Ref<Sprite> kExchangeDisableBtnSpr;
  Ref<Label> kExchangeDisableBtnLb;
  Ref<SceneObject> kExchangeBtnEffObj;  // it can be had now
  FIELDS(kRewardListSlot, kNameLabel, kItem0Tex, kItem1Tex, kItem2Tex, kItem0Count, kItem1Count, kItem2Count,
         kCountLabel, kInfiniteSpr, kComplete, kExchangeBtn, kExchangeDisableBtnSpr, kExchangeDisableBtnLb,
         kExchangeBtnEffObj)

  using Row = GameTable::EventExchangeReward::Param;
  void UpdateSlot(int32_t idx, int32_t cnt, const Row& row);
  bool CanExchange() const { return canExchange_; }

  void OnClick_ExchangeBtn();
  OPERATIONS(OnClick_ExchangeBtn)

 private:
  bool ShowPrice(const Row& row);  // whether the player has it
  void ShowButton(bool isUsedUp, bool hasPrice);

  int32_t index_ = 0;
  bool canExchange_ = false;
};

class UIEventmodeExchangePanel : public EventRewardPanel {
  CLASS(UIEventmodeExchangePanel, EventRewardPanel)

  Ref<FTab> kDifficultyTab;
  Ref<FList> EventExchangeRewardListInstance;
  std::vector<UIGoodsTex> kGoodsUnits;
  FIELDS(kDifficultyTab, (EventExchangeRewardListInstance, "_EventExchangeRewardListInstance"), kGoodsUnits)

  bool OnDifficultySelect(int32_t nSelect, SelectEvent type);
  void Exchange(int32_t reward) { Take(1, step_, reward); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  using Row = UIEventExchangeRewardListSlot::Row;
  void UpdateRow(int32_t index, SceneObject* cell);
  int32_t RowCount() { return static_cast<int32_t>(rows_.size()); }

  int32_t step_ = 1;
  std::vector<const Row*> rows_;  // of the step
};
