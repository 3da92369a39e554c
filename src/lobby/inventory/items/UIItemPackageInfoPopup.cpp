/*
 * Lists what a bundle item holds and opens it from the same popup. Renewal looks the item up,
 * chooses the button that fits its use and gathers the matching random-table rows into
 * packageInItems_, which the list then draws through its two callbacks. A click leads through a
 * question to Open, which sends the request; a successful answer shows the rewards, refreshes the
 * bag and closes the popup. Items that let the player choose leave for UIChoiceitemPopup instead.
 */
#include "lobby/inventory/items/UIItemPackageInfoPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/items/UIChoiceitemPopup.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPackageItemListSlot)
REGISTER_CLASS(UIItemPackageInfoPopup)
SCREEN_LAYOUT(UIItemPackageInfoPopup, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}},
                                       .rows = {{"_PackageListInstance", "UIPackageItemListSlot"}}})

using enum eITEMSUBTYPE;
using Content = GameTable::Random::Param;

// --- What is in it

void UIPackageItemListSlot::UpdateSlot(const Content& content) {
  const auto reward =
      std::make_shared<RewardData>(content.ProductType, content.ProductIndex, content.ProductValue);
  FLocalizeString::SetLabel(kTextLabel, GameSupport::GetProductName(*reward));
  if (!kRewardListSlot) return;
  kRewardListSlot->UpdateSlot(reward, true, false);
  setActive(kRewardListSlot->kCountLabel, false);  // the text tells it
}

void UIPackageItemListSlot::OnClick_Slot() {
  if (kRewardListSlot) kRewardListSlot->OnClick_Slot();
}

// One from the store holds what its offer does.
std::vector<const Content*> UIItemPackageInfoPopup::ContentsOf(const GameTable::Item::Param& item) {
  // Value is the group itself, except for a store package, where it is the key of an offer whose
  // ProductIndex is the group. So such an item with Value 12, whose offer has ProductIndex 700,
  // lists the rows with GroupID 700. Without the offer the result is empty.
  int32_t group = item.Value;
  if (item.SubType == toNumber(USE_STORE_PACKAGE)) {
    const auto* offer = Rows().FindStore(item.Value);
    if (!offer) return {};
    group = offer->ProductIndex;
  }
  return Rows().FindAllRandom([=](const Content& row) { return row.GroupID == group; });
}

void UIItemPackageInfoPopup::onCreated() {
  Super::onCreated();
  if (!PackageListInstance) return;
  // The list pulls its rows through these two, so they must be bound before the first UpdateList.
  PackageListInstance->EventUpdate = {this, &UIItemPackageInfoPopup::UpdateRow};
  PackageListInstance->EventGetItemCount = {this, &UIItemPackageInfoPopup::Count};
}

void UIItemPackageInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FindItem();
  // At most one of the two buttons shows: the counting one for random boxes, the plain one for
  // other usable items, neither when the item can't be used.
  const bool isBox = IsUsable() && Use() == USE_RANDOM_ITEM;
  Utility::SetActive(kRunCntBtnObj, isBox);
  Utility::SetActive(kRunBtnObj, IsUsable() && !isBox);
  if (!row_) return;
  ShowItem();
  // Must come before UpdateList, because Count and UpdateRow read this vector.
  packageInItems_ = ContentsOf(*row_);
  if (PackageListInstance) PackageListInstance->UpdateList();
}

void UIItemPackageInfoPopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIPackageItemListSlot>();
  if (slot && index >= 0 && index < Count()) slot->UpdateSlot(*packageInItems_[static_cast<size_t>(index)]);
}

// --- Opening

void UIItemPackageInfoPopup::OnClick_RunBtn() {
  if (!IsUsable() || !GameSupport::IsCheckInven()) return;
  // No question here: the choice is made in the other popup, which gets the UID of this very item.
  if (Use() == USE_SELECT_ITEM) return UIChoiceitemPopup::OpenTicket(item_->ItemUID);
  if (Use() == USE_STORE_PACKAGE || Use() == USE_PACKAGE_ITEM)
    Ask(Question(), {this, &UIItemPackageInfoPopup::Open});
}

void UIItemPackageInfoPopup::OnClick_ItemUseCnt() {
  if (IsUsable()) Ask(Question(), {this, &UIItemPackageInfoPopup::Open});
}

void UIItemPackageInfoPopup::Open() {
  // Asked again, since the player's answer comes some time after the click that checked it.
  if (!IsUsable()) return;
  if (Use() == USE_RANDOM_ITEM) return Send(UseCount(), 0, {this, &UIItemPackageInfoPopup::OnNetRandom});
  const OnReceiveCallBack answer = {this, &UIItemPackageInfoPopup::OnNetPackage};
  // Packages open one at a time, whereas a random box above takes the chosen count. Both ways end
  // in OnNetPackage.
  Use() == USE_STORE_PACKAGE ? Buy(1, answer) : Send(1, 0, answer);
}

void UIItemPackageInfoPopup::OnNetPackage(int32_t result, std::shared_ptr<PktMsgType>) {
  // On a failed result nothing changes and the popup stays open.
  if (result == 0) AfterHero({this, &UIItemPackageInfoPopup::ShowWhatCame});
}

void UIItemPackageInfoPopup::ShowWhatCame() {
  ShowRewards();
  RefreshBag();
  OnClickClose();
}

void UIItemPackageInfoPopup::OnNetRandom(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  DirectorUIManager::Instance()->PlayRewardOpen(
      texts.GetText(eTEXTID::REWARD_POPUP_TITLE), texts.GetText(eTEXTID::REWARD_POPUP_TEXT),
      account().RewardList, {this, &UIItemPackageInfoPopup::GreetCards});
  RefreshBag();
  OnClickClose();
}
