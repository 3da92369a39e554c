#pragma once
// UIFriendTooltipPopup: which friends have won a floor of the arena's tower. Whoever opens it writes the
// floor to the board as ArenaTowerChoiceStage.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/button.h"
#include "engine/ui/sprite.h"
#include "lobby/missions/friends/FriendRow.h"

class UIFriendTooltipListSlot : public FriendRow {
  CLASS(UIFriendTooltipListSlot, FriendRow)

  void UpdateSlot(const Shared<FriendUserData>& data) { ShowFace(data, kIdAndTime); }
};

class UIFriendTooltipPopup : public FComponent {
  CLASS(UIFriendTooltipPopup, FComponent)

  Ref<FList> FriendList;
  Ref<Label> LbEmpty;
  FIELDS((FriendList, "_FriendList"), LbEmpty)

  void OnAnimationEvent();  // of the opening clip: the list comes
  OPERATIONS(OnAnimationEvent)

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 private:
  int32_t Count() { return static_cast<int32_t>(ClearFriendList.size()); }
  void UpdateListSlot(int32_t index, SceneObject* slotObj);
  SharedList<FriendUserData> ClearFriendList;
};
