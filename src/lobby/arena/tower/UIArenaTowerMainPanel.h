#pragma once
// UIArenaTowerMainPanel: the tower of lamps, floor above floor, and the team that climbs it. Each floor is
// won once, and opens the next.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/arena/UIArenaBattleListSlot.h"
#include "lobby/inventory/UIItemListSlot.h"

// A floor: a window on the left or on the right, and the stairs to the next one.
class UIArenaTowerListSlot : public FSlot {
  CLASS(UIArenaTowerListSlot, FSlot)

  NESTED_ENUM(eState, int32_t, LOCK = 0, UNLOCK = 1 /*the next one to win*/, CLEAR = 2)

  struct TowerFloor {
    Ref<SceneObject> kSelectObj, kLockObj, kCompleteObj, kBossSpr;
    Ref<SceneObject> kFirendObj;  // tells which friends are here
    Ref<UIItemListSlot> kItemSlot;
    Ref<Label> kFloorNameLbl;
    Ref<SceneObject> kFloorNameEnableSpr, kFloorNameDisableSpr, kFloorLockBGSpr, kFloorUnLockBGSpr;
    FIELDS(kSelectObj, kLockObj, kCompleteObj, kBossSpr, kFirendObj, kItemSlot, kFloorNameLbl,
           kFloorNameEnableSpr, kFloorNameDisableSpr, kFloorLockBGSpr, kFloorUnLockBGSpr)

    void Show(const GameTable::ArenaTower::Param* floor, eState state, SceneObject* row) const;
  };
  TowerFloor kTowerLeft, kTowerRight;
  std::vector<Ref<SceneObject>> kStairSprs;  // from the left, dark and lit; from the right, likewise
  FIELDS(kTowerLeft, kTowerRight, kStairSprs)

  void OnClick_FriendInfo();
  OPERATIONS(OnClick_FriendInfo)

  void UpdateSlot(int32_t index, int32_t floor);

 private:
  int32_t floor_ = 0;
};

class UIArenaTowerMainPanel : public FComponent {
  CLASS(UIArenaTowerMainPanel, FComponent)

  Ref<UIArenaBattleListSlot> kUserSlot;
  Ref<FList> kArenaTowerList;
  FIELDS(kUserSlot, kArenaTowerList)

  void OnBtnEnter();
  OPERATIONS(OnBtnEnter)

  void OnUIOpen() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  static int32_t FloorCount() { return static_cast<int32_t>(Rows().ArenaTowers.size()); }
  int32_t Count() { return FloorCount(); }
  void UpdateListSlot(int32_t index, SceneObject* row);
};
