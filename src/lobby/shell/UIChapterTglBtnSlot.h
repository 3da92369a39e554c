#pragma once
// UIChapterTglBtnSlot: a chapter in the bar of the story's panel and of the time attack's. The panel hears of
// a tap by its callbacks.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIChapterTglBtnSlot : public FSlot {
  CLASS(UIChapterTglBtnSlot, FSlot)

  Ref<Sprite> kOffSpr;
  Ref<Label> kOffNumberLabel;
  Ref<Sprite> kOnSelSpr;  // while it is selected
  Ref<Label> kOnNumberLabel;
  Ref<SceneObject> kLock;
  FIELDS(kOffSpr, kOffNumberLabel, kOnSelSpr, kOnNumberLabel, kLock)

  Callback<void(int32_t chapter)> OnChapterSelect, OnLockedChapter;

  void UpdateSlot(int32_t chapterNumber, bool bSelect, bool isOpen);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  int32_t chapterNumber_ = 0;
  bool isOpen_ = false;
};
