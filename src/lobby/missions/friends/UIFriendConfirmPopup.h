/*
 * Splits the question into static helpers, which find and show the screen by name, and the screen
 * itself, which holds the friend until it is hidden.
 */
#pragma once
// FriendConfirmPopup: asks before a friend is removed. UIFriendConfirmPopup is its screen.

#include "core/FComponent.h"
#include "lobby/missions/friends/UIFriendListSlot.h"

// Needed because the helper class below names the screen before it is defined.
class UIFriendConfirmPopup;

class FriendConfirmPopup {
 public:
  static UIFriendConfirmPopup* GetFriendConfirmPopup();  // null outside the lobby
  static void ShowFriendConfirmPopup(const Shared<FriendUserData>& friendUser);
};

class UIFriendConfirmPopup : public FComponent {
  CLASS(UIFriendConfirmPopup, FComponent)

  Ref<Button> kYesBtn, kNoBtn;
  Ref<UIFriendListSlot> kFriendListSlot;
  FIELDS(kYesBtn, kNoBtn, kFriendListSlot)

  void InitFriendConfirmPopup(const Shared<FriendUserData>& friendUser);

  void OnClick_YesBtn();
  void OnClick_NoBtn() { OnClickClose(); }
  OPERATIONS(OnClick_YesBtn, OnClick_NoBtn)

  void onHidden() override;

 private:
  void OnAckFriendKick(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  // Set by InitFriendConfirmPopup; while it is empty, Yes does nothing.
  Shared<FriendUserData> user_;
};
