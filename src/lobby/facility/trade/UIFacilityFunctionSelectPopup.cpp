/*
 * Lets the player pick one add-on for the trade that opened the popup. Show stores the trade and
 * the item of its present add-on, and InitComponent gathers the rows that fit the trade's kind.
 * The list and the detail view work from item_, which Chosen turns back into a row. Touching an
 * item only changes item_ and redraws; applying checks the choice, hands its row to the trade and
 * closes. With item_ at 0 nothing is chosen, and applying then takes the add-on off the trade.
 */
#include "lobby/facility/trade/UIFacilityFunctionSelectPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/facility/trade/UIFacilityTrade.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "rules/texts.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityFunctionSelectPopup)
SCREEN_LAYOUT(UIFacilityFunctionSelectPopup, {.scenes = {"Lobby"},
                                              .values = {{"Type", "Popup"}},
                                              .rows = {{"itemList", "UIItemListSlot"}},
                                              .counts = {{"clearBtnList", 2}}})

using ePosType = UIItemListSlot::ePosType;

// The trade and the item are set before the popup is made active, because filling the list reads
// the trade's kind and drawing it compares every cell with item_.
void UIFacilityFunctionSelectPopup::Show(UIFacilityTrade& trade) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? lobby->GetUI<UIFacilityFunctionSelectPopup>("FacilityFunctionSelectPopup") : nullptr;
  if (!popup) return;
  popup->trade_ = &trade;
  // The trade remembers its add-on by row ID, this popup by item ID, so the present choice is
  // translated here and comes up already selected.
  popup->item_ = trade.AddOn() ? trade.AddOn()->AddItemID : 0;
  popup->SetUIActive(true, true);
}

// --- What there is

void UIFacilityFunctionSelectPopup::onCreated() {
  Super::onCreated();
  if (!itemList) return;
  itemList->EventUpdate = {this, &UIFacilityFunctionSelectPopup::UpdateCell};
  itemList->EventGetItemCount = {this, &UIFacilityFunctionSelectPopup::Count};
}

void UIFacilityFunctionSelectPopup::onShown() {
  // Gathered again at each showing, as the trade may have changed between cards and weapons since
  // the last one.
  InitComponent();
  Super::onShown();
}

void UIFacilityFunctionSelectPopup::InitComponent() {
  // Add-ons with AddType 0 fit both kinds of trade, the others only the kind whose number they
  // carry. Without a trade the type is 0, which leaves just the general ones.
  const int32_t type = trade_ ? toNumber(trade_->TradeType()) : 0;
  addOnParamList_ = Rows().FindAllFacilityTradeAddon(
      [type](const economy::TradeAddOn& addOn) { return addOn.AddType == 0 || addOn.AddType == type; });
  if (itemList) itemList->UpdateList();
}

void UIFacilityFunctionSelectPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  const int32_t item = addOnParamList_[static_cast<size_t>(index)]->AddItemID;
  slot->ParentGO = object();
  slot->UpdateSlot(ePosType::Facility_Function_Select, index, Rows().FindItem(item));
  slot->SetSelectActive(item == item_);
}

// --- What is chosen

const economy::TradeAddOn* UIFacilityFunctionSelectPopup::Chosen() const {
  const auto found = std::ranges::find(addOnParamList_, item_, &economy::TradeAddOn::AddItemID);
  return found == addOnParamList_.end() ? nullptr : *found;
}

// Gives what is filled into the add-on's description. A card type is named by a run of texts that
// starts at 450, so an AddFuncValue of 2 reads text 452. Kinds without a value, and a character
// that is not found, give an empty string.
static std::string valueOf(const economy::TradeAddOn& addOn) {
  constexpr int32_t kCardTypes = 450;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  switch (addOn.AddFuncType) {
    case economy::kTradeMoreLuck: return fillIn("{0}", addOn.AddFuncValue);
    case economy::kTradeCardType: return texts.GetText(kCardTypes + addOn.AddFuncValue);
    case economy::kTradeForCharacter: {
      const auto* character = Rows().FindCharacter(addOn.AddFuncValue);
      return character ? texts.GetText(character->Name) : "";
    }
    default: return "";
  }
}

void UIFacilityFunctionSelectPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (itemList) itemList->RefreshNotMove();
  const economy::TradeAddOn* chosen = Chosen();
  Utility::SetActive(functionNameSprObj, chosen != nullptr);
  // With a choice, index 0 compares true with true and is shown, while index 1 compares false with
  // true and is hidden; without one, both results turn round.
  for (size_t i = 0; i < clearBtnList.size(); ++i)
    Utility::SetActive(clearBtnList[i], (i == 0) == (chosen != nullptr));
  if (chosen) return ShowChosen(*chosen);
  if (rewardItemListSlot) rewardItemListSlot->SetBinSlot();
  FLocalizeString::SetLabel(functionInfoLabel, eTEXTID::CHOOSE_MATERIALS);
}

void UIFacilityFunctionSelectPopup::ShowChosen(const economy::TradeAddOn& addOn) {
  const int32_t owned = account().GetItemIDCount(addOn.AddItemID);
  if (rewardItemListSlot) {
    rewardItemListSlot->UpdateSlot(ePosType::ItemInfo, 0, Rows().FindItem(addOn.AddItemID));
    rewardItemListSlot->SetCountLabel(GameSupport::OwnedOfNeeded(owned, addOn.AddItemCount));
  }
  FLocalizeString::SetLabel(functionNameSprLabel, addOn.Name);
  FLocalizeString::SetLabel(functionInfoLabel, addOn.Desc, valueOf(addOn));
}

void UIFacilityFunctionSelectPopup::OnClick_SelectItem(const GameTable::Item::Param* itemParam) {
  item_ = itemParam ? itemParam->ID : 0;
  Renewal(true);
}

void UIFacilityFunctionSelectPopup::OnClick_HelpBtn() {
  LobbyUIManager::Instance()->ShowUI("FacilityTradeDetailPopup");
}

// A choice that fails a check returns early, so the popup stays open and the trade keeps the
// add-on it had. With nothing chosen, both checks are skipped.
void UIFacilityFunctionSelectPopup::OnClick_ApplyBtn() {
  constexpr int32_t kTooPrecious = 3274;
  if (const economy::TradeAddOn* chosen = Chosen()) {
    const int32_t owned = account().GetItemIDCount(chosen->AddItemID);
    if (owned < chosen->AddItemCount)
      return ItemBuyMessagePopup::ShowItemBuyPopup(chosen->AddItemID, owned, chosen->AddItemCount);
    // FacilityPickPopup makes a like check from the other side, when a material is touched while
    // an add-on is already set.
    if (trade_ && !GameSupport::IsTradeAllowed(*chosen, trade_->TradeType()))
      return MessageToastPopup::Show(kTooPrecious);
  }
  // Set before the panel is redrawn, since the trade's Renewal takes the chance and the function's
  // name from its add-on.
  if (trade_) trade_->SetAddOnItem(Chosen());
  LobbyUIManager::Instance()->Renewal("FacilityPanel");
  OnClickClose();
}
