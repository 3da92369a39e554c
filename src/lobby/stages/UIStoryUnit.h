#pragma once
// UIStoryUnit: a stage in the lists of the story and of the events. It opens when the stage before it is won,
// and then leads to the stage's popup.

#include <vector>

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/stages.h"

class UIStoryUnit : public FUnit {
  CLASS(UIStoryUnit, FUnit)

  int32_t kNum = 0;  // its chapter, where each cell has one of its own
  Ref<Sprite> kBGSpr;
  Ref<Button> kButton;
  Ref<SceneObject> kOpen, kClose;
  Ref<Label> kOpenNumberLabel, kCloseNumberLabel;
  std::vector<Ref<SceneObject>> kMissionStarBGList, kMissionStarList;
  Ref<SceneObject> kLight;        // the stage is won
  Ref<SceneObject> kChapterRoad;  // leads there
  Ref<SceneObject> kStoryMark;    // a story is told in it
  Ref<SceneObject> kLastPlay;     // the one to go on with
  Ref<SceneObject> kHandUnit;
  Ref<Sprite> kCardTypeSpr;
  FIELDS(kNum, kBGSpr, kButton, kOpen, kClose, kOpenNumberLabel, kCloseNumberLabel, kMissionStarBGList,
         kMissionStarList, kLight, kChapterRoad, kStoryMark, kLastPlay, kHandUnit, kCardTypeSpr)

  using Stage = GameTable::Stage::Param;
  void UpdateSlot(int32_t index, const Stage* tabledata);  // hidden without a stage
  int32_t Index() const { return index_; }
  const Stage* TableData() const { return stage_; }
  bool IsActive() const { return isOpen_; }
  bool IsAllClearMission() const { return clear_ && clear_->IsClearAll(); }

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void ShowNumber();
  void ShowLastPlay();
  void ShowBackground();

  int32_t index_ = 0;
  const Stage* stage_ = nullptr;
  Shared<StageClearData> clear_;
  bool isOpen_ = false;
};

// The stars of a stage's missions: a place for each, and as many lit as are done.
void ShowMissionStars(const GameTable::Stage::Param& stage, const std::vector<Ref<SceneObject>>& places,
                      const std::vector<Ref<SceneObject>>& stars);

// One stage in each cell; surplus cells are hidden.
void ShowStages(const std::vector<Ref<UIStoryUnit>>& cells,
                const std::vector<const GameTable::Stage::Param*>& stages);
