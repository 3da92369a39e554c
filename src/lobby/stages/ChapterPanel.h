#pragma once
// ChapterPanel: base of the panels whose stages lie in chapters: the main story's and the time attack's. A
// bar has a button for each chapter; behind it all lies the chapter's picture.

#include "core/enums/stages.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "lobby/stages/DifficultyPanel.h"

class ChapterPanel : public DifficultyPanel {
  CLASS(ChapterPanel, DifficultyPanel)

  Ref<FList> ChapterListInstance;
  Ref<Label> kChapterLabel;  // its number
  Ref<Label> kStoryNameLabel;
  FIELDS((ChapterListInstance, "_ChapterListInstance"), kChapterLabel, kStoryNameLabel)

  int32_t Chapter() const { return chapter_; }
  void OnChapterSelect(int32_t selectChapter);  // in the same difficulty, if that is open there

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 protected:
  virtual eSTAGETYPE Kind() const = 0;
  void OpenChapter(int32_t chapter, int32_t wantedDifficulty);
  void ListChapters(int32_t firstVisible);  // from that one on a chapter is brought into view
  const GameTable::Stage::Param* FirstStage(int32_t difficulty) const override;

 private:
  int32_t ChapterCount();
  void OnLockedChapter(int32_t chapter);
  void UpdateChapter(int32_t index, SceneObject* cell);

  int32_t chapter_ = 1;
};
