#pragma once
// UIEventmodeStoryStagePanel: the stages of a story event, by their difficulty. Whoever has done all that
// there is to do in them may try the bonus stages.
//
// The arena's prologue is listed here, too. EventStagePopupType on the board says which of the two it is.

#include "lobby/stages/DifficultyPanel.h"
#include "lobby/stages/UICampaignMarkUnit.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/stages/UIStoryUnit.h"
#include "lobby/stages/events/events.h"

class UIEventmodeStoryStagePanel : public DifficultyPanel {
  CLASS(UIEventmodeStoryStagePanel, DifficultyPanel)

  NESTED_ENUM(eEventStageType, int32_t, EVENT = 0, ARENA_PROLOGUE = 1)

  std::vector<Ref<UIStoryUnit>> kStoryUnitList;
  Ref<Label> kStoryNameLabel, kChapterLabel;
  Ref<Label> kEventStageDescLb;
  Ref<Label> kArenaPerDescLb, kArenaPerGaugeLb;  // how much of the prologue is done, until all is
  Ref<UICampaignMarkUnit> kCampaignMarkUnit;
  Ref<SceneObject> BtnBonusStage, SprBonusStageClear, BonusStageLine;
  FIELDS(kStoryUnitList, kStoryNameLabel, kChapterLabel, kEventStageDescLb, kArenaPerDescLb, kArenaPerGaugeLb,
         kCampaignMarkUnit, BtnBonusStage, SprBonusStageClear, BonusStageLine)

  void OnBtnBonusStage();
  OPERATIONS(OnBtnBonusStage)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnUIOpen() override;

 protected:
  void ListStages() override;
  const GameTable::Stage::Param* FirstStage(int32_t difficulty) const override;

 private:
  using Stage = GameTable::Stage::Param;
  bool IsPrologue() const { return type_ == eEventStageType::ARENA_PROLOGUE; }
  eSTAGETYPE Kind() const;
  int32_t EventID() const { return event_ ? event_->EventID : -1; }
  const Stage* NextStage() const;  // to go on with
  void GetBonusStageInfo();
  void ShowPrologue();
  void ShowEvent();

  eEventStageType type_ = eEventStageType::EVENT;
  const events::Event* event_ = nullptr;  // none in the prologue
  std::vector<const Stage*> stagelist_;
  std::vector<BonusStageInfo> bonusStages_;
};
