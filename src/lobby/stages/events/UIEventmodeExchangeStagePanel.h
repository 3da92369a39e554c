#pragma once
// UIEventmodeExchangeStagePanel: the stages of an exchange event. Each cell is a chapter of its own, with a
// stage for every difficulty, and all difficulties open that the player has reached in one of them.

#include "lobby/stages/DifficultyPanel.h"
#include "lobby/stages/UIStoryUnit.h"
#include "lobby/stages/events/events.h"

class UIEventmodeExchangeStagePanel : public DifficultyPanel {
  CLASS(UIEventmodeExchangeStagePanel, DifficultyPanel)

  Ref<Picture> kBGTex;
  Ref<Label> kStoryNameLabel, kChapterLabel;
  std::vector<Ref<UIStoryUnit>> kEventStageUnitList;
  FIELDS(kBGTex, kStoryNameLabel, kChapterLabel, kEventStageUnitList)

  void OnClick_EventRuleBtn() { events::ShowRules(); }
  OPERATIONS(OnClick_EventRuleBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

  static int32_t GetMaximumDifficulty(int32_t chapter, int32_t eventId);

 protected:
  const GameTable::Stage::Param* FirstStage(int32_t difficulty) const override;

 private:
  const events::Event* event_ = nullptr;
};
