/*
 * Asks yes or no with an optional countdown, one question at a time. onFrame counts fTimer down,
 * rewrites the text and answers No at zero. Both buttons and the closing go through Reply, which
 * stops the countdown, closes the box and calls the answer. OnClose starts the next queued
 * question.
 */
#include "screens/MessageTimerPopup.h"

#include "screens/common_screens.h"

REGISTER_CLASS(UIMessageTimerPopup)
SCREEN_LAYOUT(UIMessageTimerPopup, {.depth = 890,
                                    .scenes = {"Title", "Lobby"},
                                    .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

// --- The facade

void MessageTimerPopup::YN(UIText title, UIText text, Answer onYes, Answer onNo, float timer) {
  CYN(std::move(title), std::move(text), eTEXTID::YES, eTEXTID::NO, std::move(onYes), std::move(onNo), timer);
}

void MessageTimerPopup::CYN(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo,
                            float timer) {
  if (UIMessageTimerPopup* popup = GetMessagePopup())
    popup->InitMessagePopup({.strTitle = title,
                             .strText = text,
                             .strYesLabel = yes,
                             .strNoLabel = no,
                             .CallBackYes = std::move(onYes),
                             .CallBackNo = std::move(onNo),
                             .fTimer = timer});
}

UIMessageTimerPopup* MessageTimerPopup::GetMessagePopup() {
  return common_screens::FindInAnyScene<UIMessageTimerPopup>("MessageTimerPopup");
}

void MessageTimerPopup::ShowMessagePopup(bool playAni) {
  if (UIMessageTimerPopup* popup = GetMessagePopup()) common_screens::ShowBox(*popup, playAni);
}

void MessageTimerPopup::ClosePopup() {
  UIMessageTimerPopup* popup = GetMessagePopup();
  if (popup && popup->object()->activeSelf()) popup->SetUIActive(false, false);
}

// --- The screen. Over a paused battle game time stands still: there it opens without its clip.

void UIMessageTimerPopup::InitMessagePopup(const PopupData& message) {
  if (object()->activeSelf()) {
    // A waiting question loses no time: its countdown starts when fTimer is copied from the record
    // below.
    PopupList.push_back(message);
    return;
  }
  common_screens::ShowBox(*this, message.bAni);
  m_Anim = message.bAni;
  CallBackYes = message.CallBackYes;
  CallBackNo = message.CallBackNo;
  // Kept without the line for the time, because ShowText puts the label together anew on each
  // frame of the countdown.
  strText = message.strText;
  fTimer = message.fTimer;
  FLocalizeString::SetLabel(kTitle, message.strTitle);
  FLocalizeString::SetLabel(kYesLabel, message.strYesLabel);
  FLocalizeString::SetLabel(kNoLabel, message.strNoLabel);
  ShowText();
}

void UIMessageTimerPopup::ShowText() {
  const std::string time = FLocalizeString::Instance()->GetText(eTEXTID::SECONDS_TEXT, toInt(fTimer));
  FLocalizeString::SetLabel(kText, strText + "\n" + time);
}

void UIMessageTimerPopup::onFrame() {
  // No countdown, either from the start or because Reply or OnClose has ended it.
  if (fTimer <= 0) return;
  // Stops at exactly 0, so the test below fires once: 0.01 left and a frame of 0.02 give 0, not
  // -0.01, and the next frame returns at the top.
  fTimer = std::max(fTimer - time::delta(), 0.0f);
  ShowText();
  if (fTimer == 0) OnClickNo();
}

void UIMessageTimerPopup::Reply(OnClickOKCallBack callback) {
  if (bClose()) return;
  // Before closing, for two reasons: the countdown must not run on through the closing clip, and
  // SetUIActive may already start the next question, whose time a later reset would wipe out.
  fTimer = 0;
  SetUIActive(false, m_Anim);
  // A copy, as the next question may have replaced CallBackYes and CallBackNo by now.
  callback();
}

void UIMessageTimerPopup::OnClickYes() { Reply(CallBackYes); }
void UIMessageTimerPopup::OnClickNo() { Reply(CallBackNo); }
// Closing calls nobody, while running out of time counts as No.
void UIMessageTimerPopup::OnClickClose() { Reply({}); }

void UIMessageTimerPopup::OnClose() {
  // Needed for ClosePopup, which doesn't pass through Reply.
  fTimer = 0;
  Super::OnClose();
  if (PopupList.empty()) return;
  const PopupData next = std::move(PopupList.front());
  PopupList.pop_front();
  // Relies on the object being inactive after Super::OnClose; otherwise the question would go back
  // to the end of the queue.
  InitMessagePopup(next);
}

void UIMessageTimerPopup::onHidden() {
  if (AppMgr::IsQuit()) return;
  Super::onHidden();
  m_Anim = true;
}
