/*
 * Shows a chapter's number in both looks of its button, and hands a tap to one of two callbacks,
 * by whether the chapter was open at the last UpdateSlot.
 */
#include "lobby/shell/UIChapterTglBtnSlot.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(UIChapterTglBtnSlot)

void UIChapterTglBtnSlot::UpdateSlot(int32_t chapterNumber, bool bSelect, bool isOpen) {
  chapterNumber_ = chapterNumber;
  isOpen_ = isOpen;
  if (kLock) kLock->setActive(!isOpen);
  const std::string number = fillIn("{0:00}", chapterNumber);
  FLocalizeString::SetLabel(kOffNumberLabel, number);
  FLocalizeString::SetLabel(kOnNumberLabel, number);
  setActive(kOffSpr, !bSelect);
  setActive(kOnSelSpr, bSelect);
}

void UIChapterTglBtnSlot::OnClick_Slot() { (isOpen_ ? OnChapterSelect : OnLockedChapter)(chapterNumber_); }
