#pragma once
// UIArenaRewardListPopup: what the end of a season brings, by rank and by grade. It begins at what the player
// would get now.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"

class UIArenaGradeRewardSlot : public FSlot {
  CLASS(UIArenaGradeRewardSlot, FSlot)

  std::vector<Ref<UIItemListSlot>> kItemSlot;  // three
  Ref<SceneObject> kArenaGrade;                // a reward for a grade,
  Ref<Label> kGradeLabel, kGradeScoreLabel;
  Ref<Sprite> kGradeSpr;
  Ref<SceneObject> kArenaRanking;  // or for some ranks
  Ref<Label> kArenaRankingLabel;
  Ref<SceneObject> kMe;
  FIELDS(kItemSlot, kArenaGrade, kGradeLabel, kGradeScoreLabel, kGradeSpr, kArenaRanking, kArenaRankingLabel,
         kMe)

  // `prevRewardValue`: the last rank that another row is for.
  void UpdateSlot(const GameTable::ArenaReward::Param& row, int32_t prevRewardValue, bool bUser);

 private:
  void ShowRanks(int32_t first, int32_t last);
  bool ShowGrade(int32_t gradeId);
};

class UIArenaRewardListPopup : public FComponent {
  CLASS(UIArenaRewardListPopup, FComponent)

  Ref<FList> ArenaRewardList;
  FIELDS((ArenaRewardList, "_ArenaRewardList"))

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  int32_t Count();
  void UpdateRow(int32_t index, SceneObject* row);
  int32_t own_ = -1;  // the player's row
};
