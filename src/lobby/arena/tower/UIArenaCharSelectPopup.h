#pragma once
// UIArenaCharSelectPopup, the screen "ArenaCharSeletePopup": who stands at a place of the tower's team, which
// the board names (ArenaTowerTeamCharSlot). It can be one of the account's characters, or one that a friend
// lends.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/characters/list/UICharListSlot.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"

// A friend, with the characters of the friend's team.
class UIArenaTowerSelectFriendCharSlot : public FSlot {
  CLASS(UIArenaTowerSelectFriendCharSlot, FSlot)

  Ref<Picture> TexUserMark;
  Ref<Label> LbRank, LbName, LbId;
  std::vector<Ref<UIUserCharListSlot>> ListCharSlot;
  FIELDS(TexUserMark, LbRank, LbName, LbId, ListCharSlot)

  // `first`: the number of the first of them in the popup's list.
  void UpdateSlot(int32_t first, const TeamData& team, int32_t selectedFriendCharIndex,
                  int32_t selectCharIndex);
};

class UIArenaCharSelectPopup : public FComponent, public CharCellHost {
  CLASS(UIArenaCharSelectPopup, FComponent)

  Ref<FTab> TabType;  // the account's own, friends'
  Ref<FList> FListChar, FListFriendChar;
  Ref<SceneObject> CombatPowerObj;  // of whoever is selected
  Ref<Label> LbCombatPower, LbSelectBtn;
  Ref<Label> LbEmpty;  // no friend lends anybody
  FIELDS(TabType, FListChar, FListFriendChar, CombatPowerObj, LbCombatPower, LbSelectBtn, LbEmpty)

  void OnBtnSelect();
  OPERATIONS(OnBtnSelect)

  int32_t SelectedChar() const override { return selected_; }
  void SelectChar(int32_t index) override;

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnTabType(int32_t nSelect, SelectEvent type);
  FList* OpenList() const { return isForFriends_ ? FListFriendChar : FListChar; }
  int32_t CurrentMember() const;  // who stands there now, in the list; -1 for none

  int32_t GetCharListCount() { return static_cast<int32_t>(listed_.size()); }
  void UpdateCharListSlot(int32_t index, SceneObject* cell);
  int32_t GetFriendCharListCount();
  void UpdateFriendCharListSlot(int32_t index, SceneObject* row);
  void OnReqSetArenaTowerTeam(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t place_ = 0;
  int64_t member_ = 0;  // who stood there when it was opened; 0 for nobody
  bool isForFriends_ = false;
  SharedList<CharData> listed_;
  int32_t selected_ = -1;
};
