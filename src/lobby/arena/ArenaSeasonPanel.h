#pragma once
// ArenaSeasonPanel: base of the arena's two panels, the one of a running season and the one between two.
// Both show the coins that fights bring, and lead to the ranking, the rewards, the rules and the shop.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

class ArenaSeasonPanel : public FComponent {
  CLASS(ArenaSeasonPanel, FComponent)

  Ref<UIGoodsUnit> kArenaGoldUnit;
  FIELDS(kArenaGoldUnit)

  void OnClick_ArenaRankingBtn();
  OPERATIONS(OnClick_ArenaRankingBtn)

  void OnUIOpen() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 protected:
  static void ShowRewards();
  static void ShowRules();
  void ShowStore();  // once it is known which marks the player has

 private:
  void OnNetUserMarkList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};
