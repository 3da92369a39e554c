/*
 * Sells things, either those chosen in the bag or a single one, and takes weapons and cards apart.
 * A sale is read through Chosen() when the popup opens, then priced and drawn by Renewal.
 * OnClick_SellBtn asks first where needed, SellItemList sends the request, and OnNetSell refreshes
 * the screens and closes once the answer is good. UISellSinglePopup has its own Chosen and OnSold
 * and adds a slider for the number of items. UIDecompositionPopup gets its things through SetData
 * instead and shows the rewards before it closes.
 */
#include "lobby/inventory/bag/UISellPopup.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/badges.h"
#include "requests/cards.h"
#include "requests/gems.h"
#include "requests/items.h"
#include "requests/weapons.h"
#include "rules/thing_sales.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISellPopup)
REGISTER_CLASS(UISellSinglePopup)
REGISTER_CLASS(UIDecompositionPopup)
SCREEN_LAYOUT(UISellPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UISellSinglePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UIDecompositionPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum eContentsPosKind;
using ePosType = UIItemListSlot::ePosType;

static UIItemPanel* bag() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->GetUI<UIItemPanel>("ItemPanel") : nullptr;
}

// The slider stands at the left end for one and is full for a stack of one. Of 10, 3 gives 0.3 but
// 1 gives 0, not 0.1; OnChange_SellSlide turns that 0 back into 1, as SetCount doesn't go lower.
float sale::SliderAt(int32_t count, int32_t owned) {
  if (owned <= 1) return 1;
  return count <= 1 ? 0 : static_cast<float>(count) / static_cast<float>(owned);
}

// --- What is sold

void UISellPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UISellPopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &UISellPopup::Count};
}

void UISellPopup::onShown() {
  // Comes first, because Renewal prices and names what sale_ holds.
  InitComponent();
  Super::onShown();
}

// Empty while the bag is in no mode. The number comes from the mode if it is a BagSale; for others
// it is 1.
UISellPopup::Sale UISellPopup::Chosen() const {
  const UIItemPanel* panel = bag();
  if (!panel || !panel->Mode()) return {};
  const auto* mode = dynamic_cast<const BagSale*>(panel->Mode());
  return {panel->Kind(), panel->Mode()->Chosen(), mode ? mode->SellCount() : 1};
}

void UISellPopup::InitComponent() {
  sale_ = Chosen();
  if (ItemListInstance) ItemListInstance->UpdateList();
}

void UISellPopup::Fill(UIItemListSlot& cell, const Sale& sale, int32_t index) {
  // An index past the end gives uid 0 instead of reading beyond the list.
  const int64_t uid = index < std::ssize(sale.uids) ? sale.uids[static_cast<size_t>(index)] : 0;
  switch (sale.kind) {
    case GEM: return cell.UpdateSlot(ePosType::Info, index, account().GetGemData(uid));
    case CARD: return cell.UpdateSlot(ePosType::Info, index, account().GetCardData(uid));
    case BADGE: return cell.UpdateSlot(ePosType::Info, index, account().GetBadgeData(uid));
    case ITEM: return cell.UpdateSlot(ePosType::Info, index, account().GetItemData(uid), sale.count);
    default: return cell.UpdateSlot(ePosType::Info, index, account().GetWeaponData(uid));
  }
}

void UISellPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (slot && index < Count()) Fill(*slot, sale_, index);
}

void UISellPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Items are sold one stack at a time, so the first uid tells the name.
  const auto item =
      sale_.kind == ITEM && !sale_.uids.empty() ? account().GetItemData(sale_.uids[0]) : nullptr;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(
      kNameLabel, texts.GetText(ThingKindOf(sale_.kind).sale,
                                texts.GetText(item && item->TableData ? item->TableData->Name : 0)));
  const GameSupport::SaleValue value = GameSupport::SaleValueOf(sale_.kind, sale_.uids, sale_.count);
  // Kept for the message in OnNetSell, which comes when the things are already sold and can't be
  // priced again.
  receiveGold_ = value.amount;
  if (kGoodsUnit_01) kGoodsUnit_01->InitGoodsUnit(value.goods, value.amount, false, false);
  if (kGoodsUnit_00)
    kGoodsUnit_00->InitGoodsUnit(eGOODSTYPE::SUPPORTERPOINT, value.supporterPoints, false, false);
  setActive(kGoodsUnit_00, sale_.kind == WEAPON || sale_.kind == CARD);
}

// --- Selling. Good ones are asked for once more, badges always.

void UISellPopup::OnClick_SellBtn() {
  constexpr int32_t kTitle = 52, kGoodOnes = 3129, kNone = 200007, kGood = 3;
  if (sale_.kind == ITEM && sale_.count < 1) return MessageToastPopup::Show(kNone);
  const auto isGood = [this](int64_t uid) { return GameSupport::GradeOf(sale_.kind, uid) >= kGood; };
  // Weapons of grades 2 and 3 are asked for because of the one, while two of grade 2 are sold at
  // once. Items aren't asked for at any grade.
  const bool asks = sale_.kind == BADGE || (sale_.kind != ITEM && std::ranges::any_of(sale_.uids, isGood));
  if (!asks) return SellItemList();
  MessagePopup::OKCANCEL(kTitle, sale_.kind == BADGE ? toNumber(eTEXTID::FOR_GOOD) : kGoodOnes,
                         {this, &UISellPopup::SellItemList});
}

void UISellPopup::SellItemList() {
  const OnReceiveCallBack answer = {this, &UISellPopup::OnNetSell};
  // Some items that can be used aren't sold in the inventory, but from the screen that tells about them.
  const auto canSell = [this](int64_t uid) {
    return sale_.kind == ITEM || GameSupport::CanSell(sale_.kind, uid);
  };
  // One thing that can't be sold holds back the whole sale; the request goes out for the full list
  // or not at all.
  if (sale_.uids.empty() || !std::ranges::all_of(sale_.uids, canSell)) return;
  switch (sale_.kind) {
    case WEAPON: Send_ReqSellWeaponList(sale_.uids, answer); return;
    case GEM: Send_ReqSellGemList(sale_.uids, answer); return;
    case CARD: Send_ReqSellCardList(sale_.uids, answer); return;
    case BADGE: Send_ReqSellBadge(sale_.uids, answer); return;
    // Only items carry a number; the other kinds are sold by uid, one for each thing.
    case ITEM: Send_ReqSellItemList(sale_.uids[0], sale_.count, answer); return;
    default: return;
  }
}

void UISellPopup::OnNetSell(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kGold = 3048, kCoins = 3169;
  // After a failure the popup stays open with the same sale.
  if (result != 0) return;
  // Comes before the refresh, so that a screen about the sold thing is put away before the others
  // are brought up to date.
  OnSold();
  RefreshAfter(sale_.kind);
  MessageToastPopup::Show(FLocalizeString::Instance()->GetText(sale_.kind == BADGE ? kCoins : kGold,
                                                               fillIn("{0:#,##0}", receiveGold_)));
  OnClickClose();
}

// --- One thing

UISellPopup::Sale UISellSinglePopup::Chosen() const {
  // Types 0 and 4 both mean items. A missing type counts as 0, and one out of range goes to the
  // nearer end, so 9 is taken for a badge.
  static constexpr std::array kKinds{ITEM, WEAPON, GEM, CARD, ITEM, BADGE};  // by eSELLTYPE
  const int32_t type = UIValue::Instance()->GetValue<EParamType::SellSingleType>().value_or(0);
  const int64_t uid = UIValue::Instance()->GetValue<EParamType::SellSingleUID>().value_or(0);
  return {kKinds[static_cast<size_t>(std::clamp(type, 0, 5))], {uid}, 1};
}

// Meanwhile a weapon is seen in its cell only.
void UISellSinglePopup::ShowStage(bool isShown) const {
  auto* stage = sale_.kind == WEAPON ? RenderTargetWeapon::Instance() : nullptr;
  if (stage) stage->object()->setActive(isShown);
}

void UISellSinglePopup::onShown() {
  Super::onShown();
  // Has to follow the base class, as ShowStage goes by sale_.kind, which is read while the popup
  // is being shown.
  ShowStage(false);
}

void UISellSinglePopup::onHidden() {
  Super::onHidden();
  // When the program quits, the stage may already be on its way out, so it is left alone.
  if (!AppMgr::IsQuit()) ShowStage(true);
}

void UISellSinglePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  constexpr int32_t kAllOfStack = -1;
  // Filled from a copy of the sale with a fixed number, so that moving the slider changes the
  // label below and not the cell.
  if (kItemListSlot) Fill(*kItemListSlot, {sale_.kind, sale_.uids, kAllOfStack}, 0);
  // The first uid can be read unchecked, because Chosen here gives exactly one, if only 0.
  const auto item = sale_.kind == ITEM ? account().GetItemData(sale_.uids[0]) : nullptr;
  Utility::SetActive(kSellPopupCountSlide, item != nullptr);
  if (!item) return;
  FLocalizeString::SetLabel(kSellSlideCountLabel, fillIn("{0:#,##0}", sale_.count));
  // OnChange_SellSlide leads through SetCount back to this Renewal, so a slider that reported this
  // change would go round in a circle.
  if (kSellSlider) kSellSlider->set(sale::SliderAt(sale_.count, item->Count), false);
}

void UISellSinglePopup::SetCount(int32_t count) {
  const auto item = sale_.kind == ITEM ? account().GetItemData(sale_.uids[0]) : nullptr;
  if (!item) return;
  // The inner max keeps the upper bound from falling below the lower one, which std::clamp doesn't
  // allow. In a stack of 5, 0 becomes 1 and 9 becomes 5.
  sale_.count = std::clamp(count, 1, std::max(item->Count, 1));
  // Draws the price anew as well, since it depends on the number.
  Renewal(true);
}

// SetCount cuts this down to the size of the stack.
void UISellSinglePopup::OnClick_MaxBtn() { SetCount(std::numeric_limits<int32_t>::max()); }

void UISellSinglePopup::OnChange_SellSlide() {
  const auto item = sale_.kind == ITEM ? account().GetItemData(sale_.uids[0]) : nullptr;
  // Halfway along a stack of 10 gives 5.
  if (item && kSellSlider) SetCount(toInt(kSellSlider->value() * static_cast<float>(item->Count)));
}

// Who told about it has nothing left to tell.
void UISellSinglePopup::OnSold() { LobbyUIManager::Instance()->HideUI(ThingKindOf(sale_.kind).info, true); }

// --- Taking apart

void UIDecompositionPopup::onCreated() {
  Super::onCreated();
  if (MaterialList) {
    MaterialList->EventUpdate = {this, &UIDecompositionPopup::UpdateMaterial};
    MaterialList->EventGetItemCount = {this, &UIDecompositionPopup::Materials};
  }
  if (!ResultList) return;
  ResultList->EventUpdate = {this, &UIDecompositionPopup::UpdateResult};
  ResultList->EventGetItemCount = {this, &UIDecompositionPopup::Results};
}

// Has to be called before the popup is drawn, since Renewal and both lists read what is stored
// here.
void UIDecompositionPopup::SetData(eContentsPosKind kind, std::vector<int64_t> uids) {
  kind_ = kind;
  uids_ = std::move(uids);
  // Goes by uids_, as the parameter has been moved from.
  parts_ = GameSupport::PartsOf(kind_, uids_);
}

void UIDecompositionPopup::onHidden() {
  Super::onHidden();
  // With no uids left OnClick_Decomposition sends nothing until SetData is called again. kind_
  // stays as it was.
  uids_.clear();
  parts_.clear();
}

void UIDecompositionPopup::Renewal(bool bChildren) {
  constexpr int32_t kWeapons = 1671, kCards = 1670;
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(TitleLabel, kind_ == WEAPON ? kWeapons : kCards);
  if (MaterialList) MaterialList->UpdateList();
  if (ResultList) ResultList->UpdateList();
}

void UIDecompositionPopup::UpdateMaterial(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (!slot || index >= Materials()) return;
  const int64_t uid = uids_[static_cast<size_t>(index)];
  if (kind_ == WEAPON) return slot->UpdateSlot(ePosType::None, index, account().GetWeaponData(uid));
  slot->UpdateSlot(ePosType::None, index, account().GetCardData(uid));
}

void UIDecompositionPopup::UpdateResult(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  // The parts are pointers and are followed here, so PartsOf must not put a null among them.
  if (slot && index < Results())
    slot->UpdateSlot(ePosType::RewardDataInfo, index, *parts_[static_cast<size_t>(index)]);
}

void UIDecompositionPopup::OnClick_Decomposition() {
  if (!uids_.empty())
    Send_ReqDecomposition(kind_, uids_, {this, &UIDecompositionPopup::OnNetAckDecomposition});
}

void UIDecompositionPopup::OnNetAckDecomposition(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTitle = 1672;
  if (result != 0) return;
  // Nothing is refreshed or closed yet; that waits for OnRewardsSeen, when the player has gone
  // through the rewards.
  MessageRewardListPopup::RewardListMessage(kTitle, eTEXTID::REWARD_POPUP_TEXT, account().RewardList,
                                            {this, &UIDecompositionPopup::OnRewardsSeen});
}

void UIDecompositionPopup::OnRewardsSeen() {
  // The same order as after a sale: first the screen about the thing that is gone, then the
  // refresh, then this popup.
  LobbyUIManager::Instance()->HideUI(ThingKindOf(kind_).info, true);
  RefreshAfter(kind_);
  OnClickClose();
}
