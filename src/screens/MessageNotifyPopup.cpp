/*
 * Puts one line on a popup and closes it after the caller's duration; there is no queue, so a new
 * call overwrites the line and starts the time again.
 */
#include "screens/MessageNotifyPopup.h"

#include "screens/common_screens.h"

REGISTER_CLASS(UIMessageNotifyPopup)
SCREEN_LAYOUT(UIMessageNotifyPopup, {.depth = 940,
                                     .scenes = {"Lobby"},
                                     .values = {{"Type", "Fixed"}, {"kPopupGoodsType", "EXCEPT"}}})

void MessageNotifyPopup::Show(UIText text, float duration) {
  if (UIMessageNotifyPopup* popup = GetMessageNotifyPopup()) popup->InitNotifyPopup(text, duration);
}

UIMessageNotifyPopup* MessageNotifyPopup::GetMessageNotifyPopup() {
  using enum AppMgr::eSceneType;
  return common_screens::Find<UIMessageNotifyPopup>("MessageNotifyPopup", {Lobby, Stage});
}

void UIMessageNotifyPopup::InitNotifyPopup(const std::string& text, float duration) {
  FLocalizeString::SetLabel(kTextLabel, text);
  // A popup that is open is left as it is, so a countdown changes its text without replaying the
  // opening.
  if (bClose() || !object()->activeSelf()) SetUIActive(true, true);
  cancelLater(&UIMessageNotifyPopup::ClosePopup);
  callLater(&UIMessageNotifyPopup::ClosePopup, duration);
}
