/*
 * Finds the item that the board names, shows it, and carries one use of it from the question to
 * the rewards. FindItem has to run first, since the other steps read item_ and row_. Send and Buy
 * both pass through Prepare, which refuses while an answer is awaited and clears the account's
 * RewardList. After the answer, AfterHero and ShowRewards read that same list, and derived screens
 * decide which of these steps to take and in what order.
 */
#include "lobby/inventory/items/ItemPopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/items.h"
#include "requests/store.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ItemPopup)

// --- Which one

void ItemPopup::FindItem() {
  // GetItemData is overloaded by type: the 64-bit number is looked up as a unique id, the 32-bit
  // one as a table id. Changing either type would change the lookup.
  const int64_t uid = UIValue::Instance()->GetValue<EParamType::ItemUID>().value_or(-1);
  const int32_t id = UIValue::Instance()->GetValue<EParamType::ItemTableID>().value_or(-1);
  isNamed_ = uid != -1;
  item_ = isNamed_ ? account().GetItemData(uid) : account().GetItemData(id);
  // A named uid that the account no longer has leaves both item_ and row_ null, even if
  // ItemTableID holds a row.
  row_ = !isNamed_ ? Rows().FindItem(id) : item_ ? item_->TableData : nullptr;
  // Comes after item_ is set, because MaxCount reads its Count. The call is virtual, so a derived
  // screen's own SetUseCount runs here too.
  SetUseCount(1);
}

void ItemPopup::ShowItem() {
  if (!row_) return;
  FLocalizeString::SetLabel(kNameLabel, row_->Name);
  FLocalizeString::SetLabel(kDescLabel, row_->Desc);
  if (!kItemListSlot) return;
  if (item_) return kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Info, -1, item_);
  kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Info, -1, row_);
  kItemListSlot->SetCountLabel(FLocalizeString::Instance()->GetText(eTEXTID::RED_TEXT_COLOR, CountText(0)));
}

int32_t ItemPopup::MaxCount() const {
  // With 30 at hand and a MatCount of 10 this gives 10. The outer max keeps it at 1 or more even
  // for an empty stack, as the clamp in SetUseCount needs an upper bound not below its lower one.
  return std::max(std::min(item_ ? item_->Count : 1, CurrentGameConfig().MatCount), 1);
}

void ItemPopup::SetUseCount(int32_t count) {
  useCount_ = std::clamp(count, 1, MaxCount());
  FLocalizeString::SetLabel(kRunCntLabel, eTEXTID::WHITE_TEXT_COLOR, useCount_);
}

// --- Using it

std::string ItemPopup::Question() const {
  constexpr int32_t kUse = 115;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  return texts.GetText(kUse, texts.GetText(row_->Name));
}

void ItemPopup::Ask(const std::string& question, Callback<void()> onYes) {
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, question, eTEXTID::YES, eTEXTID::NO, std::move(onYes));
}

// Some answers bring no rewards: those of the last one must not be taken for theirs.
bool ItemPopup::Prepare() {
  if (request_.IsPending() || !IsUsable()) return false;
  // Taken before the request goes out, since GreetCards has to hand over the book as it was before
  // the rewards.
  precardbooklist_ = account().CardBookList;
  account().RewardList.clear();
  return true;
}

void ItemPopup::Send(int32_t count, int32_t value, const OnReceiveCallBack& answer) {
  if (Prepare()) request_ = Send_ReqUseItem(item_->ItemUID, count, value, answer);
}

void ItemPopup::Buy(int32_t count, const OnReceiveCallBack& answer) {
  const auto* offer = row_ ? Rows().FindStore(row_->Value) : nullptr;
  // The offer is looked up first, so that Prepare does not clear the rewards for a purchase that
  // cannot be sent.
  if (offer && Prepare()) request_ = Send_ReqStorePurchase(offer->ID, false, count, answer);
}

// --- What it brought

void ItemPopup::AfterHero(const Callback<void()>& next) {
  const auto& rewards = account().RewardList;
  const auto hero = std::ranges::find(rewards, toNumber(eREWARDTYPE::CHAR), &RewardData::Type);
  // next runs either way: at once when no hero came, otherwise handed on to the scene. Only the
  // first hero in the list is played.
  hero == rewards.end() ? next() : DirectorUIManager::Instance()->PlayCharBuy((*hero)->Index, next);
}

void ItemPopup::ShowRewards() {
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT,
                                            account().RewardList, {this, &ItemPopup::GreetCards});
}

void ItemPopup::GreetCards() { DirectorUIManager::Instance()->PlayNewCardGreeings(precardbooklist_); }

void ItemPopup::RefreshBag() { RefreshAfter(eContentsPosKind::ITEM); }
