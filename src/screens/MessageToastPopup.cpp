/*
 * Shows a text on the one toast of the Lobby or Stage scene in place of the last, and closes it by
 * a timer unless the caller wants it to stay.
 */
#include "screens/MessageToastPopup.h"

#include "core/CurrentGameConfig.h"
#include "screens/common_screens.h"

REGISTER_CLASS(UIMessageToastPopup)
SCREEN_LAYOUT(UIMessageToastPopup, {.depth = 950,
                                    .scenes = {"Lobby"},
                                    .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                                    .controls = {{"OnClick_BG", "kBGBtn"}}})

void MessageToastPopup::Show(UIText text, bool bautoclose) {
  if (UIMessageToastPopup* popup = GetMessageToastPopup()) popup->InitMessageToastPopup(text, bautoclose);
}

UIMessageToastPopup* MessageToastPopup::GetMessageToastPopup() {
  using enum AppMgr::eSceneType;
  return common_screens::Find<UIMessageToastPopup>("MessageToastPopup", {Lobby, Stage});
}

void UIMessageToastPopup::InitMessageToastPopup(const std::string& text, bool bautoclose) {
  FLocalizeString::SetLabel(kTextLabel, text);
  // Needed in both cases: the timer of an earlier toast would also close one that is meant to
  // stay.
  cancelLater(&FComponent::OnClickClose);
  SetUIActive(true, true);  // plays its opening again
  // The background button is on only for a toast that has no timer to close it.
  setActive(kBGBtn, !bautoclose);
  if (bautoclose) callLater(&FComponent::OnClickClose, CurrentGameConfig().MessageToastDuration);
}

void UIMessageToastPopup::OnClickClose() {
  // A toast closed before its time still has its timer, which would call this again. The cancels
  // name the same method as callLater, so that they match it.
  cancelLater(&FComponent::OnClickClose);
  Super::OnClickClose();
}
