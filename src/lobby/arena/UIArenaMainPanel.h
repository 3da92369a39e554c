#pragma once
// UIArenaMainPanel: the arena while a season runs: the player's team, what it has reached so far, and the
// search for an opponent.

#include "lobby/arena/ArenaSeasonPanel.h"
#include "lobby/arena/UIArenaBattleListSlot.h"

class UIArenaMainPanel : public ArenaSeasonPanel {
  CLASS(UIArenaMainPanel, ArenaSeasonPanel)

  Ref<UIArenaBattleListSlot> kUserArenaSlot;
  Ref<UIGoodsUnit> kSerachGoods;
  Ref<Label> kDate;      // of the season's end
  Ref<Label> kWinLabel;  // how many matches in a row were won, or lost
  Ref<Label> kBattleScoreCountLb, kWinningCountLb, kTotalBattleCountLb;
  Ref<Label> kFirstWinCountLb, kSecondWinCountLb, kThirdWinCountLb;  // by who of the team stood at the end
  FIELDS(kUserArenaSlot, kSerachGoods, kDate, kWinLabel, kBattleScoreCountLb, kWinningCountLb,
         kTotalBattleCountLb, kFirstWinCountLb, kSecondWinCountLb, kThirdWinCountLb)

  void OnClick_FindBtn();
  void OnClick_CharChangeBtn(int32_t place);
  void OnClick_ArenaRewardBtn() { ShowRewards(); }
  void OnClick_explainBtn() { ShowRules(); }
  void OnClick_ArenaShopBtn() { ShowStore(); }
  void OnClick_CharTypeChartBtn();
  OPERATIONS(OnClick_FindBtn, OnClick_CharChangeBtn, OnClick_ArenaRewardBtn, OnClick_explainBtn,
             OnClick_ArenaShopBtn, OnClick_CharTypeChartBtn)

  static std::string GetTotalBattleCount();  // matches, won and lost ones, and the share of the won ones

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 private:
  void SetBattleData();
  void OnNet_AckArenaEnemySearch(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};
