/*
 * Asks for confirmation and then sends the request that removes a friend. ShowFriendConfirmPopup
 * hands the friend over before the screen appears, Yes sends the request, and a successful answer
 * refreshes the friend popup and closes this one.
 */
#include "lobby/missions/friends/UIFriendConfirmPopup.h"

#include "lobby/shell/LobbyUIManager.h"
#include "requests/friends.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFriendConfirmPopup)
SCREEN_LAYOUT(UIFriendConfirmPopup, {.depth = 450, .scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static constexpr const char* kName = "FriendConfirmPopup";

UIFriendConfirmPopup* FriendConfirmPopup::GetFriendConfirmPopup() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->GetUI<UIFriendConfirmPopup>(kName) : nullptr;
}

void FriendConfirmPopup::ShowFriendConfirmPopup(const Shared<FriendUserData>& friendUser) {
  UIFriendConfirmPopup* popup = GetFriendConfirmPopup();
  if (!popup) return;
  popup->InitFriendConfirmPopup(friendUser);
  LobbyUIManager::Instance()->ShowUI(kName, true);
}

void UIFriendConfirmPopup::InitFriendConfirmPopup(const Shared<FriendUserData>& friendUser) {
  user_ = friendUser;
  // Passing true for delFlag hides the row's own button, leaving the choice to Yes and No.
  if (kFriendListSlot) kFriendListSlot->UpdateSlot(friendUser, false, true);
}

void UIFriendConfirmPopup::onHidden() {
  // Forgets the friend, so a later Yes without a new InitFriendConfirmPopup sends nothing.
  user_.reset();
  Super::onHidden();
}

void UIFriendConfirmPopup::OnClick_YesBtn() {
  if (user_) Send_ReqFriendKick(user_->UUID, {this, &UIFriendConfirmPopup::OnAckFriendKick});
}

void UIFriendConfirmPopup::OnAckFriendKick(int32_t result, std::shared_ptr<PktMsgType>) {
  // On failure the popup stays open with its friend, so Yes can be pressed again.
  if (result != 0) return;
  LobbyUIManager::Instance()->Renewal("FriendPopup");
  OnClickClose();
}
