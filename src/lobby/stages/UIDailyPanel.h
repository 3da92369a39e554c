#pragma once
// UIDailyPanel: the daily stages, a cell for each of their chapters. On some days of the week they are
// cheaper. Behind them are the doors of the secret stages, which open once all stages of
// GameConfig.SecretQuestOpenKind are won.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/stages/DifficultyPanel.h"

class UIDailyUnit : public FUnit {
  CLASS(UIDailyUnit, FUnit)

  int32_t kChapter = 1;
  Ref<Label> kNameLabel;
  Ref<Sprite> kBGSpr;
  std::vector<Ref<Label>> kDayLabelList;  // from Monday on; its own days are shown
  Ref<Grid> kDays;                        // that they stand in
  Ref<SceneObject> kMark;                 // today is one of its days
  std::vector<Ref<SceneObject>> kMissionStarBGList, kMissionStarList;
  FIELDS(kChapter, kNameLabel, kBGSpr, kDayLabelList, kDays, kMark, kMissionStarBGList, kMissionStarList)

  void UpdateSlot(int32_t difficulty);
  bool IsToday() const { return bmark_; }

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void SetDayString(size_t index, int32_t day);

  const GameTable::Stage::Param* stage_ = nullptr;
  bool bmark_ = false;
};

class UIDailyPanel : public DifficultyPanel {
  CLASS(UIDailyPanel, DifficultyPanel)

  std::vector<Ref<UIDailyUnit>> kDailyUnitList;
  Ref<Button> kSecretQuestBtn;
  Ref<SceneObject> kSecretQuestClosed;
  std::vector<Ref<SceneObject>> kSecretQuestLockList;  // one for each stage that must be won
  Ref<Label> kDayLabel, kResetTimeLabel;
  FIELDS(kDailyUnitList, kSecretQuestBtn, kSecretQuestClosed, kSecretQuestLockList, kDayLabel,
         kResetTimeLabel)

  static int32_t GetMaximumDifficulty(int32_t chapter);

  void OnClick_SecretQuestBtn();
  void OnClick_LockBtn(int32_t index);
  OPERATIONS(OnClick_SecretQuestBtn, OnClick_LockBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 private:
  void ShowLocks();
};
