#pragma once
// UIArenaTitlePanel: the arena while no season of the player runs: the last one is settled, its result waits
// with the rewards, or a new one can be begun.

#include "lobby/arena/ArenaSeasonPanel.h"
#include "lobby/inventory/UIItemListSlot.h"

class UIArenaTitlePanel : public ArenaSeasonPanel {
  CLASS(UIArenaTitlePanel, ArenaSeasonPanel)

  Ref<Label> kSeasonLabel, kSeasonLabelshadow;
  Ref<SceneObject> kDateObj;
  Ref<Label> kDateLb;
  Ref<SceneObject> kStartObj;
  Ref<SceneObject> kCountingObj;  // the last season is settled
  Ref<Label> kArenaGradeLb, kArenaRankingLb;
  Ref<Sprite> kArenaGradeIcoSpr;
  Ref<SceneObject> kRewardObj;
  Ref<Label> kRewardArenaGradeLb, kRewardArenaRankingLb;
  Ref<Sprite> kRewardArenaGradeIcoSpr;
  std::vector<Ref<UIItemListSlot>> kRewardItemListSlot;
  FIELDS(kSeasonLabel, kSeasonLabelshadow, kDateObj, kDateLb, kStartObj, kCountingObj, kArenaGradeLb,
         kArenaRankingLb, kArenaGradeIcoSpr, kRewardObj, kRewardArenaGradeLb, kRewardArenaRankingLb,
         kRewardArenaGradeIcoSpr, kRewardItemListSlot)

  void OnClick_ArenaTitleBtn();
  void OnClick_ArenaRewardBtn() { OnClick_ArenaTitleBtn(); }
  void OnClick_ArenaGradeWithRewardListBtn() { ShowRewards(); }
  void OnClick_ArenaRuleBtn() { ShowRules(); }
  void OnClick_ArenaStoreBtn() { ShowStore(); }
  OPERATIONS(OnClick_ArenaTitleBtn, OnClick_ArenaRewardBtn, OnClick_ArenaGradeWithRewardListBtn,
             OnClick_ArenaRuleBtn, OnClick_ArenaStoreBtn)

  void InitComponent() override { rewards_.clear(); }
  void Renewal(bool bChildren = false) override;

 private:
  void ShowStart();
  void ShowSettlement();
  void ShowResult();
  void Show(SceneObject* view, int32_t heading, bool isOpen);
  static void ShowRecord(Label* score, Sprite* grade, Label* rank);
  void OnNet_AckArenaSeasonPlay(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnRewardCheck();

  std::vector<const GameTable::Random::Param*> rewards_;  // of the finished season
};
