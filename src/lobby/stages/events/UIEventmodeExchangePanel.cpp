/*
 * Trades the items of an event for rewards, one step at a time. Choosing a tab fills rows_ with
 * the rewards of its step, and the list has UpdateRow fill a slot for each, with the number of
 * trades left. The slot compares the price with what the player holds and sets its button by that.
 * A touch goes back to the panel's Exchange and from there to Take in the base class, whose answer
 * leads to Renewal.
 */
#include "lobby/stages/events/UIEventmodeExchangePanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "economy/event_boxes.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventExchangeRewardListSlot)
REGISTER_CLASS(UIEventmodeExchangePanel)
SCREEN_LAYOUT(UIEventmodeExchangePanel,
              {.scenes = {"Lobby"},
               .values = {{"Type", "Panel"}},
               .rows = {{"_EventExchangeRewardListInstance", "UIEventExchangeRewardListSlot"}},
               .counts = {{"kGoodsUnits", 6}},
               .tabs = {{"kDifficultyTab", {.buttons = {"1", "2", "3"}}}}})

using Row = UIEventExchangeRewardListSlot::Row;

// --- A reward

void UIEventExchangeRewardListSlot::UpdateSlot(int32_t idx, int32_t cnt, const Row& row) {
  constexpr int32_t kOfLeft = 1309;
  index_ = idx;
  // An ExchangeCnt of 0 means no limit, so cnt counts only for limited rewards: with a limit of 5
  // and cnt 0 the reward is used up, while with a limit of 0 it never is.
  const bool isLimited = row.ExchangeCnt != 0, isUsedUp = isLimited && cnt <= 0;
  const auto reward = std::make_shared<RewardData>(row.ProductType, row.ProductIndex, row.ProductValue);
  if (kRewardListSlot) {
    kRewardListSlot->UpdateSlot(reward, true, false);
    kRewardListSlot->IsInActive(isUsedUp);
  }
  FLocalizeString::SetLabel(kNameLabel, GameSupport::GetProductName(*reward));
  setActive(kInfiniteSpr, !isLimited);
  setActive(kCountLabel, isLimited);
  FLocalizeString::SetLabel(kCountLabel, kOfLeft, cnt, row.ExchangeCnt);
  ShowButton(isUsedUp, ShowPrice(row));
}

bool UIEventExchangeRewardListSlot::ShowPrice(const Row& row) {
  struct Part {
    int32_t item, count;
    Picture* icon;
    Label* label;
  };
  const economy::Price price = economy::TradePrice(row);
  bool hasAll = true;
  for (const Part& part : {Part{price.ItemID1, price.Count1, kItem0Tex, kItem0Count},
                           Part{price.ItemID2, price.Count2, kItem1Tex, kItem1Count},
                           Part{price.ItemID3, price.Count3, kItem2Tex, kItem2Count}}) {
    // Item id 0 marks a part of the price that isn't used; it is hidden and asks for nothing. The
    // loop goes on after a part that the player can't pay, so that each gets its own colour: with
    // 10 and 5 asked and 12 and 3 held, the first is white, the second red, and the result is
    // false.
    const bool isAsked = part.item != 0;
    setActive(part.icon, isAsked);
    setActive(part.label, isAsked);
    if (!isAsked) continue;
    const bool hasIt = account().GetItemIDCount(part.item) >= part.count;
    hasAll &= hasIt;
    if (part.icon) part.icon->setTexture(events::ItemIcon(part.item));
    FLocalizeString::SetLabel(part.label, hasIt ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                              part.count);
  }
  return hasAll;
}

void UIEventExchangeRewardListSlot::ShowButton(bool isUsedUp, bool hasPrice) {
  canExchange_ = !isUsedUp && hasPrice;
  Utility::SetActive(kComplete, isUsedUp);
  setActive(kExchangeBtn, !isUsedUp);
  if (kExchangeBtn) kExchangeBtn->setEnabled(canExchange_);
  setActive(kExchangeDisableBtnSpr, !hasPrice);
  setActive(kExchangeDisableBtnLb, !hasPrice);
  Utility::SetActive(kExchangeBtnEffObj, canExchange_);
}

void UIEventExchangeRewardListSlot::OnClick_ExchangeBtn() {
  // ParentGO is set by UpdateRow, so a slot that was never filled does nothing here.
  auto* panel = ParentGO ? ParentGO->get<UIEventmodeExchangePanel>() : nullptr;
  if (panel && canExchange_) panel->Exchange(index_);
}

// --- All of them

void UIEventmodeExchangePanel::onCreated() {
  Super::onCreated();
  if (kDifficultyTab) kDifficultyTab->EventCallBack = {this, &UIEventmodeExchangePanel::OnDifficultySelect};
  if (!EventExchangeRewardListInstance) return;
  EventExchangeRewardListInstance->EventUpdate = {this, &UIEventmodeExchangePanel::UpdateRow};
  EventExchangeRewardListInstance->EventGetItemCount = {this, &UIEventmodeExchangePanel::RowCount};
  EventExchangeRewardListInstance->InitBottomFixing();
}

void UIEventmodeExchangePanel::InitComponent() {
  constexpr int32_t kSteps = 3;
  // The base class sets event_, on which EventID() and all that follows depend.
  Super::InitComponent();
  if (!event_ || !kDifficultyTab) return;
  kDifficultyTab->DisableTab();
  // Tabs count from 0 and steps from 1, so tab 0 stands for step 1. A tab can be used only if the
  // event has at least one reward in its step.
  for (int32_t i = 0; i < kSteps; ++i)
    kDifficultyTab->SetEnabled(i, Rows().FindEventExchangeReward([=, this](const Row& row) {
      return row.EventID == EventID() && row.RewardStep == i + 1;
    }) != nullptr,
                               false);
  kDifficultyTab->SetTab(0, SelectEvent::Code);
}

bool UIEventmodeExchangePanel::OnDifficultySelect(int32_t nSelect, SelectEvent type) {
  // A tab that is merely enabled hasn't been chosen, so the step and its rows stay as they are.
  if (type == SelectEvent::Enable) return false;
  step_ = nSelect + 1;
  // The place of a row in rows_ is also the index given to LeftOf and the reward number that
  // Exchange sends. Sorting or thinning out the rows here would therefore count and trade the
  // wrong rewards.
  rows_ = Rows().FindAllEventExchangeReward(
      [this](const Row& row) { return row.EventID == EventID() && row.RewardStep == step_; });
  if (EventExchangeRewardListInstance) EventExchangeRewardListInstance->UpdateList();
  return true;
}

void UIEventmodeExchangePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!event_) return;
  ShowExchangeItems(kGoodsUnits, *event_);
  // A trade changes counts and what can be paid, but not which rows there are, so the cells are
  // only refreshed. UpdateList is kept for a change of step.
  if (EventExchangeRewardListInstance) EventExchangeRewardListInstance->RefreshNotMove();
}

// Without a record of the step nothing was taken yet.
void UIEventmodeExchangePanel::UpdateRow(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIEventExchangeRewardListSlot>();
  if (!slot || index >= RowCount()) return;
  const Row& row = *rows_[static_cast<size_t>(index)];
  slot->ParentGO = object();
  slot->UpdateSlot(index, events::LeftOf(account().GetEventSetData(EventID(), step_), index, row.ExchangeCnt),
                   row);
}
