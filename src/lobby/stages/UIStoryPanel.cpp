/*
 * Shows the stages of one chapter of the main story at one difficulty. InitComponent chooses both
 * from the board's StoryStageID, ListStages gathers the matching rows, and Renewal puts them into
 * the cells.
 */
#include "lobby/stages/UIStoryPanel.h"

#include "core/FLocalizeString.h"
#include "rules/stage_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoryPanel)
SCREEN_LAYOUT(UIStoryPanel, {.scenes = {"Lobby"},
                             .values = {{"Type", "Panel"}, {"kBGIndex", 0}},
                             .rows = {{"_ChapterListInstance", "UIChapterTglBtnSlot"}},
                             .counts = {{"kStoryUnitList", 3}}})

void UIStoryPanel::InitComponent() {
  constexpr int32_t kFirstHidden = 5;
  const auto* next = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StoryStageID>().value_or(0));
  const bool isWayOn = next && !GameSupport::IsStageCleared(next->ID);
  // A stage still to be won opens its chapter at its own difficulty. If it is already cleared, its
  // chapter opens at kHardest; without a stage it is chapter 1 at kHardest.
  OpenChapter(next ? next->Chapter : 1, isWayOn ? next->Difficulty : kHardest);
  ListChapters(kFirstHidden);
}

void UIStoryPanel::ListStages() {
  stagelist_ = Rows().FindAllStage([this](const auto& stage) {
    return stage.StageType == toNumber(Kind()) && stage.Chapter == Chapter() &&
           stage.Difficulty == Difficulty();
  });
}

void UIStoryPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto& client = account().GameClientTable;
  if (const auto* chapter = client ? client->FindChapter(Chapter()) : nullptr)
    FLocalizeString::SetLabel(kStoryNameLabel, chapter->Name);
  ShowStages(kStoryUnitList, stagelist_);
}
