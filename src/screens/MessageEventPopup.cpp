/*
 * Shows news texts one at a time on a popup found in the Lobby or Stage scene. A new text joins a
 * static queue and is shown straight away if nothing is up. Each text closes by a timer, and
 * OnClose then pulls the next one. The queue outlives the scenes, so texts that found no popup
 * stay in it until a later add or close takes them.
 */
#include "screens/MessageEventPopup.h"

#include "core/CurrentGameConfig.h"
#include "screens/common_screens.h"

REGISTER_CLASS(UIMessageEventPopup)
SCREEN_LAYOUT(UIMessageEventPopup, {.depth = 930,
                                    .scenes = {"Lobby"},
                                    .values = {{"Type", "Loading"}, {"kPopupGoodsType", "EXCEPT"}}})

UIMessageEventPopup* MessageEventPopup::GetMessageEventPopup() {
  using enum AppMgr::eSceneType;
  return common_screens::Find<UIMessageEventPopup>("MessageEventPopup", {Lobby, Stage});
}

bool MessageEventPopup::IsShowMessageEventPopup() {
  const UIMessageEventPopup* popup = GetMessageEventPopup();
  return popup && popup->object()->activeSelf();
}

void MessageEventPopup::AddMessageEventText(UIText text) {
  waiting_.push_back(text);
  if (!IsShowMessageEventPopup()) NextShowMessageEventPopup();
}

void MessageEventPopup::NextShowMessageEventPopup() {
  UIMessageEventPopup* popup = GetMessageEventPopup();
  // With no popup the text stays queued: it is taken off only when something can show it.
  if (!popup || waiting_.empty()) return;
  const std::string text = waiting_.front();
  waiting_.pop_front();
  popup->InitMessageEventPopup(text);
}

void MessageEventPopup::Show(UIText text) {
  if (UIMessageEventPopup* popup = GetMessageEventPopup()) popup->InitMessageEventPopup(text);
}

void UIMessageEventPopup::InitMessageEventPopup(const std::string& text) {
  FLocalizeString::SetLabel(kTextLabel, text);
  if (bClose() || !object()->activeSelf()) SetUIActive(true, true);
  // A close still pending from a text that Show replaced would cut this one short.
  cancelLater(&UIMessageEventPopup::OnClickClose);
  callLater(&UIMessageEventPopup::OnClickClose, CurrentGameConfig().MessageEventDuration);
}

void UIMessageEventPopup::OnClose() {
  Super::OnClose();
  MessageEventPopup::NextShowMessageEventPopup();
}
