#pragma once
// UIArenaTowerStagePanel: a floor of the tower before its fight: who waits there, what the first victory
// brings, and who climbs. The board names the floor (ArenaTowerChoiceStage). A friend's character costs an
// item.

#include "assets/tables/game_client_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/arena/UIArenaBattleListSlot.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

class UIArenaTowerStagePanel : public FComponent {
  CLASS(UIArenaTowerStagePanel, FComponent)

  Ref<Label> kStageTitle, kStageDesc;
  Ref<UIArenaBattleListSlot> kUserSlot;
  Ref<UIItemListSlot> kFirstRewardSlot;
  Ref<FList> kStageInfoList;            // who waits there
  Ref<UIGoodsUnit> DirectiveGoodsUnit;  // what the friend's character costs
  Ref<Label> LbTimeLimit;               // shown and hidden with the object above it
  FIELDS(kStageTitle, kStageDesc, kUserSlot, kFirstRewardSlot, kStageInfoList, DirectiveGoodsUnit,
         LbTimeLimit)

  void OnClick_Start();
  OPERATIONS(OnClick_Start)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  int32_t Count() { return static_cast<int32_t>(enemies_.size()); }
  void UpdateListSlot(int32_t index, SceneObject* row);
  void ShowFriendCost();
  void ShowTimeLimit(int32_t seconds);
  void OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t floor_ = 0;
  std::vector<const GameClientTable::HelpEnemyInfo::Param*> enemies_;
};
