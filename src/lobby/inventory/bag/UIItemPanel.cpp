/*
 * Shows the player's things of one kind at a time and passes touches on to the mode that is
 * active, or else opens what tells about the thing. Arrange puts the uids that pass the filter, in
 * order, into shown_, and the list widget then asks Count and UpdateCell what to draw from it. The
 * sort key is kept for each kind, while direction and used-first hold for all. Changing the tab
 * ends the mode and clears the filter before the new kind is listed.
 */
#include "lobby/inventory/bag/UIItemPanel.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/goods_prompts.h"
#include "rules/store_prices.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIItemPanel)
SCREEN_LAYOUT(UIItemPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

using enum eContentsPosKind;

// The place here is also the index into orders_, wasOpen_ and kForget, so a new kind has to go
// into the same place in each, and the clamps to 4 have to grow with it.
static constexpr std::array kTabKinds{WEAPON, GEM, CARD, ITEM, BADGE};  // as the tabs

// The clamp turns TabType_None, -1, into weapons, which are also the kind without a tab bar.
eContentsPosKind UIItemPanel::Kind() const {
  return kTabKinds[static_cast<size_t>(kItemTab ? std::clamp(kItemTab->kSelectTab, 0, 4) : 0)];
}

GameSupport::BagOrder& UIItemPanel::Order() {
  return orders_[static_cast<size_t>(std::ranges::find(kTabKinds, Kind()) - kTabKinds.begin())];
}

// --- Opening and leaving

void UIItemPanel::onCreated() {
  Super::onCreated();
  orders_[4].key = eItemSort::Level;
  if (kItemTab) kItemTab->EventCallBack = {this, &UIItemPanel::OnTabItemSelect};
  if (kEquipFilterToggle) {
    kEquipFilterToggle->EventCallBack = {this, &UIItemPanel::EquipFilterToggleCallBack};
    // 0 agrees with usedFirst_ as it starts. The callback heeds clicks only, so nothing is listed
    // here.
    kEquipFilterToggle->SetToggle(0, SelectEvent::Code);
  }
  if (!listItemInstance) return;
  listItemInstance->EventUpdate = {this, &UIItemPanel::UpdateCell};
  listItemInstance->EventGetItemCount = {this, &UIItemPanel::Count};
  listItemInstance->InitBottomFixing();
}

void UIItemPanel::onShown() {
  // Cleared before SetTab, because OnTabItemSelect marks the tab it opens; later, the first one
  // would be lost.
  wasOpen_ = {};
  const int32_t tab = UIValue::Instance()->GetValue<EParamType::ItemTab>(true).value_or(0);
  if (kItemTab) kItemTab->SetTab(std::clamp(tab, 0, 4), SelectEvent::Code);
  Super::onShown();
}

void UIItemPanel::onHidden() {
  Super::onHidden();
  SetMode(nullptr);
  static constexpr void (GameInfo::*kForget[])() = {&GameInfo::DeleteNewWeapon, &GameInfo::DeleteNewGem,
                                                    &GameInfo::DeleteNewCard, &GameInfo::DeleteNewItem,
                                                    &GameInfo::DeleteNewBadge};
  // Kinds whose tab wasn't opened keep their marks, since the player hasn't seen them. The notice
  // is checked after this, when the marks are settled.
  for (size_t i = 0; i < wasOpen_.size(); ++i)
    if (wasOpen_[i]) (account().*kForget[i])();
  if (auto* notices = NotificationManager::Instance())
    notices->CheckNotification(NotificationManager::eTYPE::ITEM);
}

// A bar that is shown tells its tab anew; that one stands already.
bool UIItemPanel::OnTabItemSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable || nSelect < 0 || nSelect >= std::ssize(wasOpen_)) return true;
  // What is chosen in a mode belongs to the old kind, so the mode ends before another is listed.
  SetMode(nullptr);
  // Kind() reads this, so it has to be right before List and Renewal run.
  if (kItemTab) kItemTab->kSelectTab = nSelect;
  wasOpen_[static_cast<size_t>(nSelect)] = true;
  filter_ = {};
  List();
  Renewal(true);
  return true;
}

// --- The list

void UIItemPanel::InitComponent() {
  if (mode_) mode_->Enter(*this);
  // Saved and loaded around List, so that the focus outlasts the update of the list.
  if (listItemInstance) listItemInstance->SaveCurrentFocus();
  List();
  if (listItemInstance) listItemInstance->LoadSavedFocus();
}

// Works on a copy of the order, so that the settings for all kinds don't get into orders_. It
// changes shown_ alone; the caller has to bring the widgets up to date.
void UIItemPanel::Arrange() {
  GameSupport::BagOrder order = Order();
  order.isUp = isUp_;
  order.usedFirst = usedFirst_;
  shown_ = GameSupport::ListBag(Kind(), filter_, order);
}

void UIItemPanel::List() {
  constexpr int32_t kNothing = 1593, kNothingPasses = 1594;
  Arrange();
  setActive(kNoneLabel, shown_.empty());
  // With a default filter the bag has nothing of this kind; with another one, things may be there
  // that don't pass.
  FLocalizeString::SetLabel(kNoneLabel, filter_ == GameSupport::BagFilter() ? kNothing : kNothingPasses);
  if (listItemInstance) listItemInstance->UpdateList();
}

// Empty cells fill the window and the last line.
int32_t UIItemPanel::Count() {
  const auto things = static_cast<int32_t>(shown_.size());
  // At least 1, as both are divided by below. With 4 columns and 5 lines in the window, 10 things
  // need 12 cells but get 20, and 21 things get 24.
  const int32_t columns = std::max(listItemInstance->ColumnCount, 1);
  const float line = std::max(listItemInstance->TotalItemSize().y, 1.0f);
  const int32_t least = columns * toInt(listItemInstance->ViewSize() / line);
  return std::max(least, (things + columns - 1) / columns * columns);
}

void UIItemPanel::UpdateCell(int32_t index, SceneObject* cell) {
  constexpr auto kPlace = UIItemListSlot::ePosType::Item_Inven;
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  const bool isThere = index >= 0 && index < std::ssize(shown_);
  // Cells past the end are updated too, with uid 0, so that one that held a thing before doesn't
  // go on showing it.
  const int64_t uid = isThere ? shown_[static_cast<size_t>(index)] : 0;
  switch (Kind()) {
    case GEM: return slot->UpdateSlot(kPlace, index, account().GetGemData(uid));
    case CARD: return slot->UpdateSlot(kPlace, index, account().GetCardData(uid));
    case ITEM: return slot->UpdateSlot(kPlace, index, account().GetItemData(uid));
    case BADGE: return slot->UpdateSlot(kPlace, index, account().GetBadgeData(uid));
    default: return slot->UpdateSlot(kPlace, index, account().GetWeaponData(uid));
  }
}

void UIItemPanel::RefreshList() {
  if (listItemInstance) listItemInstance->RefreshNotMove();
}

// Doesn't go round: with 7, 9 and 12 shown, one on from 9 is 12, and one on from 12 is 0. A uid
// that isn't shown gives 0 as well.
int64_t UIItemPanel::Beside(int64_t uid, int32_t step) const {
  const auto found = std::ranges::find(shown_, uid);
  const auto place = found - shown_.begin() + step;
  return found != shown_.end() && place >= 0 && place < std::ssize(shown_)
             ? shown_[static_cast<size_t>(place)]
             : 0;
}

static int32_t sortText(eContentsPosKind kind, eItemSort key) {
  switch (key) {
    case eItemSort::Grade: return 1246;
    case eItemSort::Level: return 1247;
    case eItemSort::Wake: return kind == WEAPON ? 1248 : kind == GEM ? 1370 : 1369;
    case eItemSort::SkillLevel: return 1249;
    case eItemSort::Get: return 1250;
    case eItemSort::Enchant: return 1673;
    case eItemSort::MainStat: return kind == WEAPON ? 322 : 321;
    case eItemSort::SubStat: return kind == WEAPON ? 324 : 323;
    default: return 0;
  }
}

void UIItemPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const eContentsPosKind kind = Kind();
  for (SceneObject* button : {kSortBtn.get(), kOrderBtn.get(), kFilterBtn.get(), kBtnLock.get()})
    Utility::SetActive(button, kind != ITEM);
  setActive(kEquipFilterToggle, kind != ITEM);
  Utility::SetActive(kUsableMark, kind == ITEM);
  // UIDecompositionPopup takes whatever isn't a weapon for a card, so no other kind may get there.
  Utility::SetActive(kBtnDecomposition, kind == WEAPON || kind == CARD);
  if (kOrderSpr) kOrderSpr->setSpriteName(isUp_ ? "ico_Filter1" : "ico_Filter2");
  if (kind != ITEM) FLocalizeString::SetLabel(kSortLabel, sortText(kind, Order().key));
  FLocalizeString::SetLabel(kHaveLabel, fillIn("{0:#,##0}", GameSupport::GetInvenCount()));
  FLocalizeString::SetLabel(kHaveLimitedLabel, fillIn("/{0:#,##0}", account().UserData->ItemSlotCnt));
}

// --- Order and filters

void UIItemPanel::OnClick_SortBtn() {
  Order().key = GameSupport::NextSort(Kind(), Order().key);
  // The same things in another order, so the count and the label for an empty list stand, and the
  // list needn't move.
  Arrange();
  RefreshList();
  Renewal();
}

void UIItemPanel::OnClick_OrderBtn() {
  isUp_ = !isUp_;
  Arrange();
  RefreshList();
  Renewal();
}

bool UIItemPanel::EquipFilterToggleCallBack(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  usedFirst_ = nSelect == 0;
  List();
  return true;
}

void UIItemPanel::OnClick_FilterBtn() {
  // Has to be set before ShowUI, as the popup reads it when shown and finds its way back by this
  // name.
  UIValue::Instance()->SetValue<EParamType::FilterOpenUI>("ItemPanel");
  LobbyUIManager::Instance()->ShowUI("ItemFilterPopup");
}

void UIItemPanel::SetFilter(const GameSupport::BagFilter& filter) {
  filter_ = filter;
  List();
}

void UIItemPanel::OnClick_InvenBuyBtn() { GameSupport::OnMsg_InvenExpansion(); }

// --- Touches

void UIItemPanel::SetMode(BagMode* mode) {
  constexpr int32_t kSaleIn = 2, kSaleOut = 3, kOtherIn = 4, kOtherOut = 5;  // clips
  const BagMode* before = mode_;
  if (mode_) mode_->Leave();
  mode_ = mode;
  if (mode_) mode_->Enter(*this);
  Utility::SetActive(kMenu, !mode_);
  // A hidden panel neither refreshes nor plays clips; the mode itself has changed by then.
  if (!isShown()) return;
  RefreshList();
  // Going from one mode straight to another plays the clip for entering alone.
  if (mode_) PlayAnimtion(mode_ == kSellPopup ? kSaleIn : kOtherIn, PlayMode::KeepOthers);
  if (!mode_ && before) PlayAnimtion(before == kSellPopup ? kSaleOut : kOtherOut, PlayMode::KeepOthers);
}

ItemCellMarks UIItemPanel::MarksOf(const UIItemListSlot& cell) const {
  ItemCellMarks marks = mode_ ? mode_->MarksOf(cell.Thing().uid()) : ItemCellMarks{};
  // Order() has no const form; the key is only read here.
  marks.sort = const_cast<UIItemPanel*>(this)->Order().key;
  return marks;
}

void UIItemPanel::OnClick_Item(UIItemListSlot& cell) {
  const int64_t uid = cell.Thing().uid();
  if (uid <= 0) return;
  mode_ ? mode_->Choose(uid) : ShowThing(Kind(), uid);
}
