/*
 * Shows rewards the player has received, either a growing list or a single one. The static entries
 * open the popup through the lobby and fill it. The list popup gathers rewards and callbacks from
 * several messages, and closing it empties the list, runs the callbacks and stays open if one of
 * them brought more. Both popups refuse to close while their animation plays.
 */
#include "lobby/inventory/rewards/UIRewardListPopup.h"

#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIRewardListPopup)
REGISTER_CLASS(UIRewardSpecialPopup)
SCREEN_LAYOUT(UIRewardListPopup, {.scenes = {"Lobby"},
                                  .values = {{"Type", "Popup"}},
                                  .rows = {{"_RewardListInstance", "UIRewardListSlot"}}})
SCREEN_LAYOUT(UIRewardSpecialPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void MessageRewardListPopup::RewardListMessage(UIText title, UIText text, SharedList<RewardData> rewards,
                                               Callback<void()> callback) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  auto* popup = dynamic_cast<UIRewardListPopup*>(lobby->ShowUI("RewardListPopup"));
  // The rewards come by value, so a caller may pass account().RewardList itself. The account's
  // list is set even if the popup wasn't found.
  account().RewardList = rewards;
  if (popup) popup->InitPopup(title, text, rewards, std::move(callback));
}

void MessageRewardSpecialPopup::RewardSpecialMessage(UIText title, UIText text,
                                                     const Shared<RewardData>& reward) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? dynamic_cast<UIRewardSpecialPopup*>(lobby->ShowUI("RewardSpecialPopup")) : nullptr;
  if (popup) popup->InitPopup(title, text, reward);
}

// --- Several

void UIRewardListPopup::onCreated() {
  Super::onCreated();
  if (!RewardListInstance) return;
  RewardListInstance->EventUpdate = {this, &UIRewardListPopup::UpdateCell};
  RewardListInstance->EventGetItemCount = {this, &UIRewardListPopup::Count};
}

void UIRewardListPopup::InitPopup(const std::string& title, const std::string& text,
                                  const SharedList<RewardData>& rewards, Callback<void()> callback) {
  constexpr int32_t kFit = 7;
  // Kept beside earlier ones: each message that came with a callback is answered on closing.
  if (callback) callbacks_.push_back(std::move(callback));
  // Added, not replaced: a message with two rewards, arriving while three are shown, makes five
  // lines under the newer title and text.
  rewardList_.insert(rewardList_.end(), rewards.begin(), rewards.end());
  FLocalizeString::SetLabel(kTitleLabel, title);
  FLocalizeString::SetLabel(kTextLabel, text);
  if (!RewardListInstance) return;
  // Seven fit in the centre; more start at the left, to be scrolled from the first.
  if (ScrollView* view = RewardListInstance->ScrollView)
    view->contentPivot = Count() <= kFit ? Pivot::Center : Pivot::Left;
  RewardListInstance->UpdateList();
}

void UIRewardListPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIRewardListSlot>();
  if (slot && index < Count()) slot->UpdateSlot(rewardList_[static_cast<size_t>(index)], false, false);
}

// Whoever hears of it may have the next rewards: then it stays.
void UIRewardListPopup::OnClickClose() {
  if (IsPlayAnimtion()) return;
  // Emptied before the callbacks run, so that anything found in it afterwards is new.
  rewardList_.clear();
  // The exchange leaves the member empty and loops over the old callbacks. One that shows further
  // rewards adds its own callback to the fresh vector, without disturbing this loop or being
  // called in it.
  for (const Callback<void()>& callback : std::exchange(callbacks_, {})) callback();
  // If a callback brought two rewards, the list holds two and the popup stays for them; otherwise
  // it closes.
  if (rewardList_.empty()) Super::OnClickClose();
}

// --- One

void UIRewardSpecialPopup::InitPopup(const std::string& title, const std::string& text,
                                     const Shared<RewardData>& reward) {
  FLocalizeString::SetLabel(kTitleLabel, title);
  FLocalizeString::SetLabel(kTextLabel, text);
  if (kRewardListSlot) kRewardListSlot->UpdateSlot(reward, false, false);
}

void UIRewardSpecialPopup::OnClickClose() {
  if (IsPlayAnimtion()) return;
  // The single reward ends here: the account's list is cleared and the popup switched off, with no
  // callback to run.
  account().RewardList.clear();
  SetUIActive(false, false);
}
