/*
 * Shows a toast naming the stage that has to be cleared first, or a general text when that row
 * isn't there.
 */
#include "lobby/stages/locked_stages.h"

#include "core/FLocalizeString.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

void SayWhatOpens(const GameTable::Stage::Param* locked) {
  constexpr int32_t kClearFirst = 1822, kHours = 1046000;  // stages are called the same at every hour
  const auto* key = locked ? Rows().FindStage(locked->LimitStage) : nullptr;
  if (!key) return MessageToastPopup::Show(eTEXTID::NOT_READY);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // With Difficulty 2 the hour comes from text 1046002.
  MessageToastPopup::Show(
      texts.GetText(kClearFirst, texts.GetText(key->Name), texts.GetText(kHours + key->Difficulty)));
}
