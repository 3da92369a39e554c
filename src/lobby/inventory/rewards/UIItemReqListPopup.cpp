/*
 * Shows a cost line by line and runs the caller's callback if the player agrees. The static entry
 * finds the popup and hands it the cost, which becomes a list of reward records: materials first,
 * then gold, then cash. The list draws them through UpdateCell, which compares each with what the
 * account owns. Nothing is paid or refused here, so the callback runs even when a line shows too
 * little.
 */
#include "lobby/inventory/rewards/UIItemReqListPopup.h"

#include "lobby/inventory/materials.h"
#include "lobby/inventory/rewards/UIRewardListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIItemReqListPopup)
SCREEN_LAYOUT(UIItemReqListPopup, {.scenes = {"Lobby"},
                                   .values = {{"Type", "Popup"}},
                                   .rows = {{"_ItemListInstance", "UIRewardListSlot"}}})

void ItemReqListPopup::ShowItemReqListPopup(UIText title, UIText text,
                                            const GameTable::ItemReqList::Param& data,
                                            Callback<void()> okCallBack) {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // Only looked up here; InitItemReqListPopup switches it on. Without a lobby or the popup,
  // nothing shows and the callback is never called.
  auto* popup = lobby ? lobby->GetUI<UIItemReqListPopup>("ItemReqListPopup") : nullptr;
  if (popup) popup->InitItemReqListPopup(title, text, data, std::move(okCallBack));
}

void UIItemReqListPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UIItemReqListPopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &UIItemReqListPopup::Count};
}

// Gold and cash get a line only when they cost something. Two materials with Gold 5000 and
// GoodsValue 0 make three lines.
static SharedList<RewardData> linesOf(const GameTable::ItemReqList::Param& cost) {
  SharedList<RewardData> lines;
  const auto add = [&lines](eREWARDTYPE type, int32_t index, int32_t count) {
    lines.push_back(std::make_shared<RewardData>(toNumber(type), index, count));
  };
  std::vector<int32_t> ids, counts;
  GameSupport::SetMatList(cost, ids, counts);
  for (size_t i = 0; i < ids.size(); ++i) add(eREWARDTYPE::ITEM, ids[i], counts[i]);
  if (cost.Gold > 0) add(eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::GOLD), cost.Gold);
  if (cost.GoodsValue > 0) add(eREWARDTYPE::GOODS, toNumber(eGOODSTYPE::CASH), cost.GoodsValue);
  return lines;
}

void UIItemReqListPopup::InitItemReqListPopup(const std::string& title, const std::string& text,
                                              const GameTable::ItemReqList::Param& data,
                                              Callback<void()> okCallBack) {
  constexpr int32_t kFit = 4;
  SetUIActive(true, true);
  FLocalizeString::SetLabel(kTitleLabel, title);
  FLocalizeString::SetLabel(kDescLabel, text);
  CallBackOK_ = std::move(okCallBack);
  // Filled before the pivot and the update below, which both depend on Count.
  rewardDataList_ = linesOf(data);
  if (!ItemListInstance) return;
  // Up to four lines sit in the centre; from the fifth on they start at the left, so that
  // scrolling begins with the first.
  if (ScrollView* view = ItemListInstance->ScrollView)
    view->contentPivot = Count() <= kFit ? Pivot::Center : Pivot::Left;
  ItemListInstance->UpdateList();
}

void UIItemReqListPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIRewardListSlot>();
  if (!slot || index >= Count()) return;
  const Shared<RewardData>& line = rewardDataList_[static_cast<size_t>(index)];
  // Comes first, so that the count text written below is the one that stays.
  slot->UpdateSlot(line, false, false);
  if (line->Type == toNumber(eREWARDTYPE::ITEM))
    return FLocalizeString::SetLabel(slot->kCountLabel,
                                     OwnedOfNeeded(account().GetItemIDCount(line->Index), line->Value));
  // Goods show only the price, with the colour telling whether it can be met: 800 gold against a
  // price of 1000 gives 1,000 in the red text, while exactly 1000 is enough for green.
  const bool isEnough = account().UserData->GetGoods(static_cast<eGOODSTYPE>(line->Index)) >= line->Value;
  FLocalizeString::SetLabel(
      slot->kCountLabel,
      FLocalizeString::Instance()->GetText(isEnough ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                                           fillIn("{0:#,##0}", line->Value)));
}

void UIItemReqListPopup::OnClick_YesBtn() {
  // Agreeing calls back first and closes afterwards; an empty callback just closes.
  if (CallBackOK_) CallBackOK_();
  OnClickClose();
}
