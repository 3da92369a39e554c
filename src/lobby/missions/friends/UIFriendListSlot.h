#pragma once
// Rows of the friend popup: UIFriendListSlot for somebody who can be asked or was asked already, and
// UIFriendDetailListSlot for a friend or for somebody who asks the player.

#include "core/widgets/FToggle.h"
#include "engine/ui/button.h"
#include "engine/ui/sprite.h"
#include "lobby/missions/friends/FriendRow.h"

class UIFriendListSlot : public FriendRow {
  CLASS(UIFriendListSlot, FriendRow)

  Ref<Button> kAddBtn;
  Ref<Sprite> kAddBtnSpr;  // a cross, which is a plus when it is turned
  FIELDS(kAddBtn, kAddBtnSpr)

  // Its button asks somebody, or takes that back; with delFlag there is none.
  void UpdateSlot(const Shared<FriendUserData>& data, bool addFlag, bool delFlag);
  void OnClick_AddBtn();
  OPERATIONS(OnClick_AddBtn)

 private:
  bool isForAsking_ = false;
};

class UIFriendDetailListSlot : public FriendRow {
  CLASS(UIFriendDetailListSlot, FriendRow)

  // --- For somebody who asks
  Ref<Button> kDeleteBtn, kAddBtn;
  // --- For a friend
  Ref<FToggle> kRoomToggle;  // 1: must stay out of the player's room
  Ref<Button> kUseFriendDelteBtn, kUseFriendGotoRoom, kUseFriendReciveBtn, BtnPVP;
  Ref<SceneObject> SprDisablePVP;  // has never been to the arena
  FIELDS(kDeleteBtn, kAddBtn, kRoomToggle, kUseFriendDelteBtn, kUseFriendGotoRoom, kUseFriendReciveBtn,
         BtnPVP, SprDisablePVP)

  void UpdateSlot(const Shared<FriendUserData>& data, bool useFriend);

  void OnClick_DeleteBtn();
  void OnClick_AddBtn();
  void OnClick_UseFriendDeleteBtn();
  void OnClick_UseFriendGotoRoom();
  void OnClick_UseFriendReciveBtn();
  void OnBtnPVP();
  OPERATIONS(OnClick_DeleteBtn, OnClick_AddBtn, OnClick_UseFriendDeleteBtn, OnClick_UseFriendGotoRoom,
             OnClick_UseFriendReciveBtn, OnBtnPVP)

  void onCreated() override;

 private:
  bool OnRoomToggle(int32_t select, SelectEvent type);
};
