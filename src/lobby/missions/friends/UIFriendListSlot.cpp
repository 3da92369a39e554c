/*
 * Fills the rows of the friend popup and turns their buttons into calls of FriendWays, or into the
 * confirmation popup when a friend is to be removed. UpdateSlot stores the user and sets up the
 * buttons for the row's mode; the click handlers do nothing until a user is there.
 */
#include "lobby/missions/friends/UIFriendListSlot.h"

#include "core/util/scene_objects.h"
#include "lobby/missions/friends/UIFriendConfirmPopup.h"
#include "lobby/missions/friends/friend_ways.h"

REGISTER_CLASS(UIFriendListSlot)
REGISTER_CLASS(UIFriendDetailListSlot)

// --- Somebody who is no friend yet

void UIFriendListSlot::UpdateSlot(const Shared<FriendUserData>& data, bool addFlag, bool delFlag) {
  constexpr float kPlus = 45;
  ShowFace(data, kIdAndTime);
  // Remembered for the click: the same button sends a request when this is true and takes it back
  // when it is false.
  isForAsking_ = addFlag;
  setActive(kAddBtn, !delFlag);
  // Turned by 45 degrees the cross reads as a plus. The angle is also set to 0 otherwise, since a
  // row may be filled again in the other mode.
  if (kAddBtnSpr) kAddBtnSpr->object()->setRotation(Quat::euler({0, 0, addFlag ? kPlus : 0}));
}

void UIFriendListSlot::OnClick_AddBtn() {
  if (!user_) return;
  if (isForAsking_)
    FriendWays::AddFriendAsk(user_->UUID);
  else
    FriendWays::DelFriendAsk(user_->UUID);
}

// --- A friend, or somebody who asks

void UIFriendDetailListSlot::onCreated() {
  Super::onCreated();
  if (kRoomToggle) kRoomToggle->EventCallBack = {this, &UIFriendDetailListSlot::OnRoomToggle};
}

void UIFriendDetailListSlot::UpdateSlot(const Shared<FriendUserData>& data, bool useFriend) {
  ShowFace(data, kTimeAlone);
  for (Button* button : {kDeleteBtn.get(), kAddBtn.get()}) setActive(button, !useFriend);
  for (Button* button :
       {kUseFriendDelteBtn.get(), kUseFriendGotoRoom.get(), kUseFriendReciveBtn.get(), BtnPVP.get()})
    setActive(button, useFriend);
  setActive(kRoomToggle, useFriend);
  Utility::SetActive(SprDisablePVP, !data->HasArenaInfo);
  // What follows concerns friends alone; the controls it sets were hidden above for somebody who
  // asks.
  if (!useFriend) return;

  // Passed as Code, so OnRoomToggle accepts it without calling SwitchRoomVisit; filling a row must
  // not change the setting it shows.
  if (kRoomToggle) kRoomToggle->SetToggle(data->FriendRoomFlagWithMyRoom ? 1 : 0, SelectEvent::Code);
  if (kUseFriendReciveBtn) kUseFriendReciveBtn->setEnabled(data->FriendPointTakeFlag);
  setActive(kUseFriendReciveBtn, data->FriendPointTakeFlag);
  if (kUseFriendGotoRoom) kUseFriendGotoRoom->setEnabled(!data->FriendRoomFlagWithFriendRoom);
}

void UIFriendDetailListSlot::OnClick_DeleteBtn() {
  if (user_) FriendWays::Decline(user_->UUID);
}
void UIFriendDetailListSlot::OnClick_AddBtn() {
  if (user_) FriendWays::Accept(user_->UUID);
}

bool UIFriendDetailListSlot::OnRoomToggle(int32_t, SelectEvent type) {
  // A click counts as accepted only if there is a user and SwitchRoomVisit returns true.
  if (type == SelectEvent::Click) return user_ && FriendWays::SwitchRoomVisit(*user_);
  return type != SelectEvent::Enable;
}

void UIFriendDetailListSlot::OnClick_UseFriendDeleteBtn() {
  if (user_) FriendConfirmPopup::ShowFriendConfirmPopup(user_);
}
void UIFriendDetailListSlot::OnClick_UseFriendGotoRoom() {
  if (user_) FriendWays::VisitRoom(*user_);
}
void UIFriendDetailListSlot::OnClick_UseFriendReciveBtn() {
  if (user_) FriendWays::TakePoints({user_->UUID});
}
void UIFriendDetailListSlot::OnBtnPVP() {
  if (user_) FriendWays::Fight(user_->UUID);
}
