#pragma once
// UIArenaPanel: the ways into the arena: its prologue, stages that open it; the arena itself; and its tower.

#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "requests/Request.h"

class UIArenaPanel : public FComponent {
  CLASS(UIArenaPanel, FComponent)

  Ref<UIGaugeUnit> kPrologueGaugeUnit;  // how much of the prologue is done
  Ref<Label> kPrologueGaugeLabel, kArenaOpenToolTipLb;
  Ref<SceneObject> kArenaLockObj, kArenaTowerRoot, ArenaTowerLockObj;
  FIELDS(kPrologueGaugeUnit, kPrologueGaugeLabel, kArenaOpenToolTipLb, kArenaLockObj, kArenaTowerRoot,
         ArenaTowerLockObj)

  void OnClick_PrologueStageBtn();
  void OnClick_BattleArenaBtn();
  void OnClick_BattleTower();
  OPERATIONS(OnClick_PrologueStageBtn, OnClick_BattleArenaBtn, OnClick_BattleTower)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void OnNetArenaRankingList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetFriendTeams(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};
