/*
 * Sells arena goods on tabs that follow the arena grades. InitComponent collects the arena's
 * offers, works out the player's grade, styles the tabs and filters the offers of the selected
 * one; the list then draws that selection through UpdateOffer. A pressed cell comes back through
 * OnClickSlot, which either starts the purchase or names the grade that is missing. After a
 * purchase OnBought runs InitComponent again, so the offers are filtered anew.
 */
#include "lobby/store/UIArenaStorePopup.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/UIStoreListSlotSM.h"
#include "lobby/store/buy_in_store.h"
#include "lobby/store/store_tabs.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaStorePopup)
SCREEN_LAYOUT(UIArenaStorePopup, {.scenes = {"Lobby"},
                                  .values = {{"Type", "Popup"}},
                                  .rows = {{"_StoreListSMInstance", "UIStoreListSlotSM"}}})

void UIArenaStorePopup::onCreated() {
  Super::onCreated();
  if (kMainTab) kMainTab->EventCallBack = {this, &UIArenaStorePopup::OnMainTabSelect};
  if (!StoreListSMInstance) return;
  StoreListSMInstance->EventUpdate = {this, &UIArenaStorePopup::UpdateOffer};
  StoreListSMInstance->EventGetItemCount = {this, &UIArenaStorePopup::OfferCount};
  StoreListSMInstance->InitBottomFixing();
}

void UIArenaStorePopup::onShown() {
  // Read before InitComponent, which filters by selectTab_. Without a stored value the first tab
  // opens.
  selectTab_ = UIValue::Instance()->GetValue<EParamType::ArenaStoreTab>().value_or(0);
  InitComponent();
  Super::onShown();
}

void UIArenaStorePopup::onHidden() {
  // Removing the value makes the next opening start at the first tab unless somebody sets it
  // again.
  if (!AppMgr::IsQuit()) UIValue::Instance()->RemoveValue(EParamType::ArenaStoreTab);
  Super::onHidden();
}

// --- Grades

static int32_t arenaGrade() {
  constexpr int32_t kHighest = 4;
  // A grade id below 1 counts as 1, so a player without a grade yet gets the first row.
  const int32_t id = std::max(account().UserBattleData->Now_GradeId, 1);
  const auto* row = Rows().FindArenaGrade(id);
  if (!row) return 0;
  // Test and review modes unlock the highest grade. The row is checked before that, so an unknown
  // id still gives 0 in these modes.
  return CurrentGameConfig().TestMode || AppMgr::Instance()->Review ? kHighest : row->Grade;
}

void UIArenaStorePopup::InitComponent() {
  arenaStoreList_.clear();
  if (const auto& client = account().GameClientTable)
    arenaStoreList_ = client->FindAllStoreDisplayGoods(
        [](const auto& row) { return row.PanelType == toNumber(eSD_PanelType::ARENASTORE); });
  const int32_t grade = arenaGrade();
  arenaGrade_ = std::max(grade, 1);
  // arenaGrade_ is already 1 here, so OnClickSlot still has a valid grade to compare with.
  if (grade == 0) return;  // the tables don't know it: what was listed stays
  ShowTabs();
  selectTabArenaStoreList_ = GetStoreDisplayItems(selectTab_ + 1);
  if (kMainTab) kMainTab->SetTab(selectTab_, SelectEvent::Code);
}

void UIArenaStorePopup::ShowTabs() {
  constexpr float kFaded = 0.6f;
  for (int32_t tab = 0; kMainTab && tab < std::ssize(kMainTab->kBtnList); ++tab) {
    // Tabs count from 0 and categories from 1: tab 2 looks for an offer of category 3, and is
    // disabled if there is none.
    const auto first = std::ranges::find(arenaStoreList_, tab + 1, &GameSupport::StoreDisplay::Category);
    if (first == arenaStoreList_.end()) {
      kMainTab->DisableTab(tab);
      continue;
    }
    const SceneObject* button = kMainTab->kBtnList[static_cast<size_t>(tab)];
    Utility::SetActive(button ? button->child("Lock") : nullptr, false);
    kMainTab->SetEnabled(tab, true, false);
    // Too low a grade fades the label but leaves the tab enabled, so its offers can be looked at.
    // At grade 2, a tab whose first offer has SubCategory 3 gets 0.6.
    kMainTab->SetTabLabelAlpha(tab, arenaGrade_ < (*first)->SubCategory ? kFaded : 1);
  }
}

UIArenaStorePopup::Offers UIArenaStorePopup::GetStoreDisplayItems(int32_t grade) const {
  Offers offers;
  std::ranges::copy_if(arenaStoreList_, std::back_inserter(offers), [grade](const auto* row) {
    return row->SubCategory == grade && GameSupport::IsShowStoreDisplay(*row);
  });
  return offers;
}

bool UIArenaStorePopup::OnMainTabSelect(int32_t nSelect, SelectEvent type) {
  // An Enable event must not count as a choice: it leaves the selected tab and its offers as they
  // are.
  if (type == SelectEvent::Enable) return false;
  selectTab_ = nSelect;
  selectTabArenaStoreList_ = GetStoreDisplayItems(selectTab_ + 1);
  Renewal(true);
  return true;
}

// --- Offers

void UIArenaStorePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (StoreListSMInstance) StoreListSMInstance->UpdateList();
}

void UIArenaStorePopup::UpdateOffer(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIStoreListSlotSM>();
  if (!slot || index >= OfferCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*selectTabArenaStoreList_[static_cast<size_t>(index)],
                   UIItemListSlot::ePosType::ArenaStore, 1);
}

// Between two seasons the stall stands beside another panel, which shows the same coins.
void UIArenaStorePopup::OnBought() {
  LobbyUIManager::Instance()->Renewal("ArenaTitlePanel");
  InitComponent();
}

void UIArenaStorePopup::OnClickSlot(const GameSupport::StoreDisplay& offer) {
  constexpr int32_t kNeedsGrade = 3173;
  if (arenaGrade_ >= offer.SubCategory)
    return BuyInStore(*this, offer,
                      {.goodsBar = ePOPUPGOODSTYPE::ARENAPOINT_NONE_BTN,
                       .renewed = "ArenaMainPanel",
                       .onBought = {this, &UIArenaStorePopup::OnBought}});
  // Searches by Grade, not by row id as arenaGrade does, because SubCategory holds a grade. If no
  // row matches, the message goes out with an empty name.
  const auto* needed = Rows().FindArenaGrade([&](const auto& row) { return row.Grade == offer.SubCategory; });
  const FLocalizeString& texts = *FLocalizeString::Instance();
  MessageToastPopup::Show(texts.GetText(kNeedsGrade, needed ? texts.GetText(needed->Name) : ""));
}
