/*
 * Takes the typed transfer code and password, checks them on the device and asks for the account
 * they belong to. OnClick_LoadBtn sends nothing unless every check passes; the request then ends
 * either in the answer callback, which starts the game, or in TimeOutCallback. Both fields are
 * emptied whenever the popup is shown.
 */
#include "title/account/UIAccountCodePopup.h"

#include "core/FManager.h"
#include "engine/store/settings.h"
#include "engine/text/text.h"
#include "rules/texts.h"
#include "state/analytics.h"
#include "title/TitleUIManager.h"
#include "title/account/account_texts.h"
#include "title/account/take_over.h"
#include "title/account/typed_texts.h"

REGISTER_CLASS(UIAccountCodePopup)
SCREEN_LAYOUT(UIAccountCodePopup, {.depth = 620,
                                   .scenes = {"Title"},
                                   .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

void UIAccountCodePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIAccountCodePopup::InitComponent() {
  typed_texts::Clear(kCodeInputField);
  typed_texts::Clear(kPasswordInputField);
}

void UIAccountCodePopup::OnClick_LoadBtn() {
  using namespace account_texts;
  constexpr int32_t kCodeLength = 9;
  take_over::PlayClick();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string code = typed_texts::Of(kCodeInputField);
  const std::string password = typed_texts::Of(kPasswordInputField);
  // Every condition is worked out before Refuse is called, so the length and character checks also
  // run on empty texts. A code of 8 characters, for example, makes the second row true, and its
  // message names the 9 that are needed.
  const bool isRefused = typed_texts::Refuse({
      {code.empty() || password.empty(), texts.GetText(eTEXTID::FILL_ALL)},
      {textLength(code) != kCodeLength,
       texts.GetText(eTEXTID::WRONG_LENGTH, texts.GetText(kTransferCode), kCodeLength)},
      {!typed_texts::HasLength(password),
       texts.GetText(eTEXTID::WRONG_LENGTH, texts.GetText(kPassword), typed_texts::kLength)},
      {GameSupport::CheckSpecialText(code) || GameSupport::CheckSpecialText(password),
       texts.GetText(kWrongCharacter)},
  });
  if (isRefused) return;
  take_over::Ask(eAccountType::DEFAULT, code, password,
                 {this, &UIAccountCodePopup::OnNetGetUserInfoFromAccountLink},
                 {this, &UIAccountCodePopup::TimeOutCallback});
}

void UIAccountCodePopup::OnClick_CloseBtn() {
  take_over::PlayClick();
  OnClickClose();
}

void UIAccountCodePopup::CloseAccountConnectPopup() {
  if (manager()) manager()->HideUI("AccountConnectPopup", false);
}

// On failure the popup stays open with the typed texts, so the player can correct them. On success
// AccountConnectPopup, from which this one is opened, is closed as well, and the game starts only
// after the clean-up.
void UIAccountCodePopup::OnNetGetUserInfoFromAccountLink(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  CloseAccountConnectPopup();
  take_over::End(*this);
  settings::erase("LobbyBGWithScreenShot");  // the picture belongs to the account that was here
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Prev_Device);
  take_over::StartGame();
}

// Without an answer the title is told to exit its current step through OnMsg_Exit, and the popup
// underneath closes before the player is told.
void UIAccountCodePopup::TimeOutCallback() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnMsg_Exit();
  CloseAccountConnectPopup();
  take_over::TellNoAnswer(*this);
}
