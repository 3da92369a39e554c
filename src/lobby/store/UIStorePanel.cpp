/*
 * Runs the store screen: it picks the display rows for the open tab, shows them in one of three
 * lists, and turns a touch into opening a group, viewing a hero, trying on a costume or buying.
 * InitComponent is the hub and rebuilds storedisplaylist_ before the lists are redrawn, because
 * OfferCount and UpdateOffer read from it. The tab and subcategory_ together decide what is
 * listed, so a change to either has to be followed by InitComponent.
 */
#include "lobby/store/UIStorePanel.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/store/UIStoreListSlot.h"
#include "lobby/store/UIStoreListSlotSM.h"
#include "lobby/store/UITimedOfferSlots.h"
#include "lobby/store/buy_in_store.h"
#include "lobby/store/store_tabs.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

// The tab names stand in the order of eTab: Event is the sixth name and EVENT is 5. The three cell
// classes in the rows are the ones that UpdateOffer looks for, so a new one needs a branch there.
REGISTER_CLASS(UIStorePanel)
SCREEN_LAYOUT(UIStorePanel,
              {.depth = 110,
               .scenes = {"Lobby"},
               .values = {{"Type", "Panel"}},
               .rows = {{"_StoreListInstance", "UIStoreListSlot"},
                        {"_StoreListInstanceSM", "UIStoreListSlotSM"},
                        {"_StoreListInstanceEvent", "UIEventStoreListSlot"}},
               .tabs = {{"kMainTab", {{"Heroes", "Costumes", "Points", "Things", "Friends", "Event"}, {}}}}})

using GameSupport::StoreDisplay;

// Group 0 stands for no filter and takes the category whole. Without a client table the result is
// empty.
static std::vector<const StoreDisplay*> offersIn(eStoreCategory category, int32_t group = 0) {
  const auto& client = account().GameClientTable;
  if (!client) return {};
  return client->FindAllStoreDisplayGoods([=](const StoreDisplay& row) {
    return row.PanelType == toNumber(eSD_PanelType::STORE) && row.Category == toNumber(category) &&
           (group == 0 || row.SubCategory == group);
  });
}

void UIStorePanel::onCreated() {
  Super::onCreated();
  if (kMainTab) kMainTab->EventCallBack = {this, &UIStorePanel::OnMainTabSelect};
  // The three lists share one pair of callbacks; UpdateOffer tells them apart by the class found
  // on the cell.
  for (FList* list : {StoreListInstance.get(), StoreListInstanceSM.get(), StoreListInstanceEvent.get()}) {
    if (!list) continue;
    list->EventUpdate = {this, &UIStorePanel::UpdateOffer};
    list->EventGetItemCount = {this, &UIStorePanel::OfferCount};
    list->InitBottomFixing();
  }
}

void UIStorePanel::onShown() {
  const int32_t tab = UIValue::Instance()->GetValue<EParamType::StoreTab>(true).value_or(0);
  // An event tab that was asked for but has nothing to sell falls back to tab 0, the heroes.
  const bool isOver =
      tab == toNumber(eTab::EVENT) && OffersOf(eTab::EVENT, account().GetNetworkTime()).empty();
  if (kMainTab) kMainTab->SetTab(isOver ? 0 : tab, SelectEvent::Code);
  // Needed here because SetTab with SelectEvent::Code makes OnMainTabSelect return early.
  // subcategory_ is not reset, so a group that was open stays open when the costume tab is shown
  // again.
  InitComponent();
  Super::onShown();
}

void UIStorePanel::InitComponent() {
  // One time serves both the list and the event tab, so they cannot disagree about an offer that
  // ends just now.
  const DateTime now = account().GetNetworkTime();
  storedisplaylist_ = OffersOf(Tab(), now);
  ShowEventTab(now);
  ShowList();
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->Renewal("TopPanel");
}

bool UIStorePanel::OnMainTabSelect(int32_t nSelect, SelectEvent type) {
  constexpr int32_t kTabChange = 2;  // its clip
  // Only a touch refreshes from here; code that sets the tab calls InitComponent itself.
  if (type != SelectEvent::Click) return true;
  subcategory_ = kNoGroup;
  // Reads the tab from kMainTab and not from nSelect, so kSelectTab must hold the new tab by now.
  // The group was closed first, or the costume tab would come up inside it.
  InitComponent();
  UIValue::Instance()->SetValue<EParamType::StoreTab>(nSelect);
  PlayAnimtion(kTabChange);
  return true;
}

bool UIStorePanel::Leave(bool isHome) {
  // False means that back was used up by closing the open group; a second back then leaves. Going
  // home does not stop at the group.
  if (isHome || Tab() != eTab::COSTUME || subcategory_ == kNoGroup) return true;
  OpenGroup(kNoGroup);
  return false;
}

// --- Offers

UIStorePanel::Offers UIStorePanel::OffersOf(eTab tab, DateTime now) const {
  // The order follows eTab, whose value is the index. A negative tab becomes a huge size_t and is
  // caught by the same range check as one that is too large.
  constexpr eStoreCategory kCategories[] = {eStoreCategory::CHAR,        eStoreCategory::COSTUME,
                                            eStoreCategory::POINT,       eStoreCategory::ETC,
                                            eStoreCategory::FRIENDPOINT, eStoreCategory::EVENT};
  const auto place = static_cast<size_t>(toNumber(tab));
  if (place >= std::size(kCategories)) return {};
  Offers offers;
  if (tab == eTab::COSTUME && subcategory_ != kNoGroup) {
    offers = offersIn(eStoreCategory::COSTUME, subcategory_);
    // Keeps at most one group row, so a group with 4 costumes fills 5 cells. The min stops resize
    // from growing an empty list by a null pointer.
    offers.resize(std::min<size_t>(offers.size(), 1));  // the group itself leads back
    std::ranges::copy(offersIn(eStoreCategory::COSTUME_SUB, subcategory_), std::back_inserter(offers));
  } else {
    offers = offersIn(kCategories[place]);
  }
  // Whatever the two names suggest, true from the time check keeps the row here, and false removes
  // it. Event offers are checked by their category data, the others by the plain check.
  std::erase_if(offers, [&](const StoreDisplay* row) {
    if (!GameSupport::IsForThisConnection(*row)) return true;
    return !(tab == eTab::EVENT ? GameSupport::IsStoreGoodsTimeExpireByGachaCategoryData(*row, now)
                                : GameSupport::IsStoreGoodsTimeExpire(*row, now));
  });
  return offers;
}

void UIStorePanel::ShowEventTab(DateTime now) {
  const auto place = static_cast<size_t>(toNumber(eTab::EVENT));
  // A tab bar with fewer buttons than eTab has no event button to switch, so nothing is done.
  if (!kMainTab || place >= kMainTab->kBtnList.size()) return;
  // The tab needs both the content flag and at least one offer; the flag alone would open an empty
  // list.
  const bool isOpen =
      AppMgr::Instance()->HasContentFlag(eContentType::STORE_EVENT) && !OffersOf(eTab::EVENT, now).empty();
  Utility::SetActive(kMainTab->kBtnList[place], isOpen);
}

void UIStorePanel::ShowList() {
  const bool isLarge = Tab() == eTab::CHAR || Tab() == eTab::COSTUME, isEvent = Tab() == eTab::EVENT;
  FList* shown = isLarge ? StoreListInstance : isEvent ? StoreListInstanceEvent : StoreListInstanceSM;
  for (FList* list : {StoreListInstance.get(), StoreListInstanceSM.get(), StoreListInstanceEvent.get()})
    setActive(list, list == shown);
  Utility::SetActive(StoreEventSprite, isEvent);
  if (shown) shown->UpdateList();
}

// Marks a group when at least one costume in it has a sale. Rows of other categories, heroes among
// them, are not marked by this.
bool UIStorePanel::IsOnSale(const StoreDisplay& group) const {
  if (group.Category != toNumber(eStoreCategory::COSTUME)) return false;
  return std::ranges::any_of(offersIn(eStoreCategory::COSTUME_SUB, group.SubCategory),
                             [](const auto* row) { return GameSupport::SaleOf(row->StoreID) != nullptr; });
}

void UIStorePanel::UpdateOffer(int32_t index, SceneObject* cell) {
  if (index >= OfferCount()) return;
  const StoreDisplay& offer = *storedisplaylist_[static_cast<size_t>(index)];
  if (auto* large = cell->get<UIStoreListSlot>()) {
    // The cell keeps the panel's object as its parent; through it a touch finds its way back to
    // this screen.
    large->ParentGO = object();
    large->UpdateSlot(offer, false);
    large->ShowSaleMark(IsOnSale(offer));
  } else if (auto* small = cell->get<UIStoreListSlotSM>()) {
    small->ParentGO = object();
    small->UpdateSlot(offer, UIItemListSlot::ePosType::Store, 1);
  } else if (auto* event = cell->get<UIEventStoreListSlot>()) {
    event->ParentGO = object();
    event->UpdateSlot(offer);
  }
}

// --- Touches

void UIStorePanel::OnClickSlot(const StoreDisplay& offer) {
  const auto category = static_cast<eStoreCategory>(offer.Category);
  // Stands before the search for a store row, because a group needs only its SubCategory. Inside
  // an open group, the group's own cell closes it again.
  if (category == eStoreCategory::COSTUME)
    return OpenGroup(subcategory_ == kNoGroup ? offer.SubCategory : kNoGroup);
  const auto* row = Rows().FindStore(offer.StoreID);
  if (!row) return;  // only announced
  if (category == eStoreCategory::COSTUME_SUB) return TryOn(offer);
  // Looks for an owned hero only in the hero category. One that is found opens the character panel
  // instead of a purchase; the other cases go on to Buy.
  const auto hero =
      category == eStoreCategory::CHAR ? account().GetCharDataByTableID(row->ProductIndex) : nullptr;
  if (!hero) return Buy(offer);
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::CharSelUID>(hero->CUID);
  board.SetValue<EParamType::CharSelTableID>(hero->TableID);
  board.SetValue<EParamType::CharInfoTab>(0);
  lobby_panels::Show(ePANELTYPE::CHARINFO);
}

void UIStorePanel::OpenGroup(int32_t subCategory) {
  subcategory_ = subCategory;
  InitComponent();
}

// Costumes are bought where they can be seen on the one who wears them.
void UIStorePanel::TryOn(const StoreDisplay& offer) {
  constexpr int32_t kCostumes = 4;
  // Dereferenced unchecked: OnClickSlot has already returned for offers without a store row.
  const auto& row = *Rows().FindStore(offer.StoreID);
  const Shared<CharData> wearer = account().GetCharDataByTableID(row.Value1);
  if (!wearer) {
    // Closes the group before the question is answered, so it is closed even if the player
    // cancels.
    OpenGroup(kNoGroup);
    return MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, eTEXTID::MEET_WEARER_FIRST,
                                  {this, [this] {
                                     // Setting the tab by code does not refresh the list, hence
                                     // the InitComponent after it.
                                     if (kMainTab) kMainTab->SetTab(toNumber(eTab::CHAR), SelectEvent::Code);
                                     InitComponent();
                                   }});
  }
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::CharSelUID>(wearer->CUID);
  board.SetValue<EParamType::CharSelTableID>(wearer->TableID);
  board.SetValue<EParamType::CharCostumeID>(row.ProductIndex);
  board.SetValue<EParamType::CharInfoTab>(kCostumes);
  lobby_panels::Show(ePANELTYPE::CHARINFO);
}

void UIStorePanel::Buy(const StoreDisplay& offer) {
  const auto* store = Rows().FindStore(offer.StoreID);
  const bool isForFriends = store && store->PurchaseIndex == toNumber(eGOODSTYPE::FRIENDPOINT);
  BuyInStore(
      *this, offer,
      {.goodsBar = isForFriends ? ePOPUPGOODSTYPE::FRIENDPOINT_NONE_BTN : ePOPUPGOODSTYPE::MPOINT_NONE_BTN,
       .onBought = {this, [this] {
                      // Rebuilds the offers from the account as it is after the purchase. This is
                      // not reached for offers with a DrtType, where finish shows the gift and
                      // returns.
                      InitComponent();
                      Renewal(true);
                    }}});
}
