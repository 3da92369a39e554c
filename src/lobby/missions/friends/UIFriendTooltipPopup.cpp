/*
 * Picks out the friends whose ClearArenaTowerID reaches the stage written on the board and lists
 * them. The filter runs on each showing, with both the list and the empty label hidden; the clip's
 * event then reveals one of the two, and the list asks back for its rows by index.
 */
#include "lobby/missions/friends/UIFriendTooltipPopup.h"

#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFriendTooltipListSlot)
REGISTER_CLASS(UIFriendTooltipPopup)
SCREEN_LAYOUT(UIFriendTooltipPopup, {.depth = 400,
                                     .scenes = {"Lobby"},
                                     .values = {{"Type", "Popup"}},
                                     .rows = {{"_FriendList", "UIFriendTooltipListSlot"}},
                                     .clips = {{0, {.events = {{0, "OnAnimationEvent", {}}}}}}})

void UIFriendTooltipPopup::onCreated() {
  Super::onCreated();
  if (!FriendList) return;
  FriendList->EventUpdate = {this, &UIFriendTooltipPopup::UpdateListSlot};
  FriendList->EventGetItemCount = {this, &UIFriendTooltipPopup::Count};
  FriendList->InitBottomFixing();
}

void UIFriendTooltipPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIFriendTooltipPopup::InitComponent() {
  // With no stage on the board the floor is 0. A stage of 12 keeps friends at 12 and 13 and drops
  // one at 11.
  const int32_t floor = UIValue::Instance()->GetValue<EParamType::ArenaTowerChoiceStage>().value_or(0);
  ClearFriendList.clear();
  for (const auto& user : account().CommunityData->FriendList)
    if (user->ClearArenaTowerID >= floor) ClearFriendList.push_back(user);
  setActive(FriendList, false);
  setActive(LbEmpty, false);
}

void UIFriendTooltipPopup::OnAnimationEvent() {
  setActive(FriendList, !ClearFriendList.empty());
  setActive(LbEmpty, ClearFriendList.empty());
  if (FriendList && !ClearFriendList.empty()) FriendList->UpdateList();
}

void UIFriendTooltipPopup::UpdateListSlot(int32_t index, SceneObject* slotObj) {
  auto* slot = slotObj->get<UIFriendTooltipListSlot>();
  // An index outside the filtered friends leaves the row untouched.
  if (slot && index >= 0 && index < Count()) slot->UpdateSlot(ClearFriendList[static_cast<size_t>(index)]);
}
