/*
 * Keeps the chosen chapter and fits the difficulties, the bar and the picture to it. Opening a
 * chapter asks which difficulties it has and hands them to DifficultyPanel, whose tab selection
 * then lists the stages and renews the panel. The bar fetches its count and cells through
 * callbacks, and the derived panel's Kind() decides which stages are searched.
 */
#include "lobby/stages/ChapterPanel.h"

#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIChapterTglBtnSlot.h"
#include "lobby/stages/locked_stages.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ChapterPanel)

static constexpr int32_t kNoEvent = -1;

void ChapterPanel::onCreated() {
  Super::onCreated();
  if (!ChapterListInstance) return;
  ChapterListInstance->EventUpdate = {this, &ChapterPanel::UpdateChapter};
  ChapterListInstance->EventGetItemCount = {this, &ChapterPanel::ChapterCount};
}

void ChapterPanel::OnChapterSelect(int32_t selectChapter) { OpenChapter(selectChapter, Difficulty()); }

// The chapter is stored first, because choosing the tab leads to ListStages and Renewal, which
// already work with the new one.
void ChapterPanel::OpenChapter(int32_t chapter, int32_t wantedDifficulty) {
  chapter_ = chapter;
  std::vector<bool> open;
  GameSupport::GetIsChapterDifficultylist(chapter, open, Kind(), kNoEvent);
  OpenDifficulties(open, wantedDifficulty);
}

const GameTable::Stage::Param* ChapterPanel::FirstStage(int32_t difficulty) const {
  return GameSupport::FindFirstStage(chapter_, difficulty, Kind(), kNoEvent);
}

void ChapterPanel::Renewal(bool bChildren) {
  constexpr int32_t kChapter = 1300;
  Super::Renewal(bChildren);
  // The number is written with at least two digits, so chapter 3 appears as 03.
  FLocalizeString::SetLabel(kChapterLabel, "{0} {1:00}", FLocalizeString::Instance()->GetText(kChapter),
                            chapter_);
  if (ChapterListInstance) ChapterListInstance->RefreshNotMove();
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->BG_Stage(kBGIndex, chapter_, Difficulty());
}

// --- The bar

void ChapterPanel::OnLockedChapter(int32_t chapter) {
  // Names the condition of the chapter's first stage in the difficulty that is chosen now.
  SayWhatOpens(GameSupport::FindFirstStage(chapter, Difficulty(), Kind(), kNoEvent));
}

void ChapterPanel::ListChapters(int32_t firstVisible) {
  if (!ChapterListInstance) return;
  ChapterListInstance->UpdateList();
  // Chapters count from 1 and cells from 0, so chapter 5 is brought into view as cell 4. This
  // needs the rows of the table to be in the order of their ids, without gaps.
  if (ChapterListInstance->IsScroll() && chapter_ >= firstVisible)
    ChapterListInstance->SetFocus(chapter_ - 1, false, 0.5f);
}

int32_t ChapterPanel::ChapterCount() {
  const auto& client = account().GameClientTable;
  return client ? static_cast<int32_t>(client->Chapters.rows().size()) : 0;
}

void ChapterPanel::UpdateChapter(int32_t index, SceneObject* cell) {
  auto* button = cell->get<UIChapterTglBtnSlot>();
  // The bound also covers a missing client table: ChapterCount() is 0 then, so the access below
  // isn't reached.
  if (!button || index < 0 || index >= ChapterCount()) return;
  const int32_t chapter = account().GameClientTable->Chapters.rows()[static_cast<size_t>(index)].ID;
  button->OnChapterSelect = {this, &ChapterPanel::OnChapterSelect};
  button->OnLockedChapter = {this, &ChapterPanel::OnLockedChapter};
  button->UpdateSlot(chapter, chapter == chapter_,
                     GameSupport::IsMainStoryChapter(chapter, Difficulty(), Kind(), kNoEvent));
}
