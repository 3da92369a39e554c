#pragma once
// UIStoryPanel: the main story. A chapter is a walk through the town along its lamps, a stage for each.
//
// StoryStageID on the board names the stage to go on with.

#include "lobby/stages/ChapterPanel.h"
#include "lobby/stages/UIStoryUnit.h"

class UIStoryPanel : public ChapterPanel {
  CLASS(UIStoryPanel, ChapterPanel)

  std::vector<Ref<UIStoryUnit>> kStoryUnitList;
  FIELDS(kStoryUnitList)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  eSTAGETYPE Kind() const override { return eSTAGETYPE::STAGE_MAIN_STORY; }
  void ListStages() override;

 private:
  std::vector<const GameTable::Stage::Param*> stagelist_;
};
