/*
 * Opens each kind of message box with fixed texts and collects the answers. Note makes a callback
 * that adds one word to the label, so the label tells which boxes were answered and in which
 * order. The wait popup has no answer: it is switched on here and ended by a delayed call.
 */
#include "dev/PopupGallery.h"

#include "core/AppMgr.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/NoticePopup.h"
#include "screens/MessageNotifyPopup.h"
#include "screens/MessagePopup.h"
#include "screens/MessageTimerPopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/WaitPopup.h"

REGISTER_CLASS(UIPopupGallery)
SCREEN_LAYOUT(UIPopupGallery, {.scenes = {"PopupGallery"}, .leftOut = {"OnClickClose"}})

Callback<void()> UIPopupGallery::Note(const char* answer) {
  // Only the pointer is captured, so the text must live as long as the callback; the string
  // literals passed here do. Answering "Yes" and then "Buy" makes the label read "Yes Buy".
  return {this, [this, answer] {
            const std::string& before = kAnswersLabel->text();
            kAnswersLabel->setText(before.empty() ? answer : before + " " + answer);
          }};
}

void UIPopupGallery::OnClick_Notice() {
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, "The harbour closes at midnight.", Note("OK"));
}

void UIPopupGallery::OnClick_Questions() {
  // All three are asked for in one click, without waiting for an answer between them.
  MessagePopup::YN(eTEXTID::TITLE_NOTICE, "Leave the party?", Note("Yes"), Note("No"));
  MessagePopup::CYN(eTEXTID::TITLE_BUY, "Buy a lantern?", eTEXTID::BUY, eTEXTID::CANCEL, eGOODSTYPE::GOLD,
                    1200, Note("Buy"), Note("Cancel"));
  MessagePopup::CYNCheck(eTEXTID::TITLE_NOTICE, "Lock what you keep?", eTEXTID::OK, eTEXTID::CANCEL,
                         Note("Lock"));
}

void UIPopupGallery::OnClick_Item() {
  MessagePopup::CYNItemCash(eTEXTID::TITLE_BUY, "Exchange crystals for what is missing?", eTEXTID::CHANGE,
                            eTEXTID::CANCEL, 10001, 25, Note("Exchange"));
}

void UIPopupGallery::OnClick_Long() {
  std::string text;
  // Thirty numbered lines, each ending in a line break, give the box far more text than the other
  // messages have.
  for (int32_t i = 1; i <= 30; ++i) text += fillIn("{0}. What must be read has many lines.\n", i);
  MessagePopup::TextLong(eTEXTID::TITLE_NOTICE, text, false, Note("Read"));
}

void UIPopupGallery::OnClick_Timer() {
  MessageTimerPopup::YN(eTEXTID::TITLE_NOTICE, "Keep this resolution?", Note("Keep"), Note("Back"), 5);
}

void UIPopupGallery::OnClick_Toast() { MessageToastPopup::Show("The letter is sent."); }
void UIPopupGallery::OnClick_Notify() { MessageNotifyPopup::Show("The server closes in 10 minutes.", 3); }

void UIPopupGallery::OnClick_News() {
  // Two notices straight after each other, one with a picture's name and one with text alone.
  NoticePopup::ShowText(UINoticePopup::eTYPE::SPR, "A new skill can be learned.", "ico_Skill");
  NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, "A new chapter has opened.");
}

void UIPopupGallery::OnClick_Lobby() { AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby"); }

void UIPopupGallery::OnClick_Door() { LobbyDoorPopup::Show(Note("Door"), true); }

void UIPopupGallery::OnClick_Wait() {
  UIWaitPopup* wait = WaitPopup::GetWaitPopup();
  // Without a popup there is nothing to show, and no end is planned either.
  if (!wait) return;
  wait->SetUIActive(true, false);
  callLater(&UIPopupGallery::EndWait, 7);
}

void UIPopupGallery::EndWait() {
  // The popup is looked up again instead of being remembered, since it may be gone by the time the
  // call comes.
  if (UIWaitPopup* wait = WaitPopup::GetWaitPopup()) wait->SetUIActive(false);
}
