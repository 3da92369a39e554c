#pragma once
// UITimeAttackPanel: one stage for each chapter and difficulty, the player's best time in it, and the ranking
// of its chapter. StageID on the board may name the stage to begin with; whoever opens the panel has asked
// the server for the rankings.

#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/stages/ChapterPanel.h"
#include "lobby/stages/TimeAttackRecord.h"
#include "requests/Request.h"
#include "state/records/rankings.h"

class UIRankingListSlot : public FSlot {
  CLASS(UIRankingListSlot, FSlot)

  Ref<SceneObject> kFirstObj, kOtherObj;  // the first place has a sign of its own
  Ref<Label> kRankLabel, kNameLabel, kLevelLabel, kTimeLabel;
  Ref<Picture> kUserIconTex;
  Ref<CharacterFace> kCharListSlot;
  FIELDS(kFirstObj, kOtherObj, kRankLabel, kNameLabel, kLevelLabel, kTimeLabel, kUserIconTex, kCharListSlot)

  Callback<void(int32_t index)> OnSelect;
  void UpdateSlot(int32_t index, const TimeAttackRankUserData& rankuserdata);
  void OnClick_Slot() { OnSelect(index_); }
  OPERATIONS(OnClick_Slot)

 private:
  int32_t index_ = 0;
};

class UITimeAttackPanel : public ChapterPanel {
  CLASS(UITimeAttackPanel, ChapterPanel)

  Ref<TimeAttackRecord> kRecord;
  Ref<FList> RankingListInstance;
  Ref<SceneObject> kRankingNoneObj;
  FIELDS(kRecord, (RankingListInstance, "_RankingListInstance"), kRankingNoneObj)

  void ClickRankUser(int32_t index);
  void OnClick_EnterBtn();
  OPERATIONS(OnClick_EnterBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 protected:
  eSTAGETYPE Kind() const override { return eSTAGETYPE::STAGE_TIMEATTACK; }
  void ListStages() override;

 private:
  int32_t RankerCount();
  void UpdateRanker(int32_t index, SceneObject* row);
  void OnNetTimeAtkRankerDetail(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const GameTable::Stage::Param* stage_ = nullptr;
  Shared<TimeAttackRankData> ranking_;
};
