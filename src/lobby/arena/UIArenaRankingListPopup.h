#pragma once
// UIArenaRankingListPopup: the season's ranking. Each row shows a player with the team and its badges; a
// touch tells all about one of its characters.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/inventory/badges/UIBatchListSlotSlot.h"
#include "requests/Request.h"

class UIPvpAllRewardSlot : public FSlot, public RankingRow, public BadgeTeamRow {
  CLASS(UIPvpAllRewardSlot, FSlot)

  struct Look {
    Ref<SceneObject> root;
    Ref<Picture> mark;
    Ref<Label> name, level, power, score, rank;
    Ref<Sprite> grade;
    std::vector<Ref<UIUserCharListSlot>> characters;
    std::vector<Ref<UIBatchListSlotSlot>> badges;
    FIELDS(root, mark, name, level, power, score, rank, grade, characters, badges)
  };
  Look kTop, kCenter;  // of the first one, and of all others
  Ref<SceneObject> kMe;
  FIELDS(kTop, kCenter, kMe)

  void UpdateSlot(const Shared<TeamData>& team);

  void ShowRanker(int32_t place) override;
  void OnShowBadgeToolTip() override;

 private:
  void Fill(const Look& look);
  void OnNetAckArenaRankerDetail(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  Shared<TeamData> team_;
};

class UIArenaRankingListPopup : public FComponent {
  CLASS(UIArenaRankingListPopup, FComponent)

  Ref<FList> PvpRankingList;
  FIELDS((PvpRankingList, "_pvpRankingList"))

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  int32_t Count();
  void UpdateRow(int32_t index, SceneObject* row);
};
