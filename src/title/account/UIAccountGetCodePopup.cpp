/*
 * Shows the transfer code, copies it to the clipboard and sets the password that goes with it. A
 * typed password is checked on the device, sent, and confirmed by a toast once the server accepts
 * it. The password field is emptied both when the popup is shown and when it closes.
 */
#include "title/account/UIAccountGetCodePopup.h"

#include "core/FManager.h"
#include "engine/input/clipboard.h"
#include "requests/account.h"
#include "rules/texts.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "title/account/account_texts.h"
#include "title/account/typed_texts.h"

REGISTER_CLASS(UIAccountGetCodePopup)
SCREEN_LAYOUT(UIAccountGetCodePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIAccountGetCodePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIAccountGetCodePopup::InitComponent() { typed_texts::Clear(passwordInputField); }

// The account data only tell whether a password is set, so the field gets a hint about that and
// not the password. Without one the hint is emptied.
void UIAccountGetCodePopup::Renewal(bool bChildren) {
  constexpr int32_t kIsSet = 1049;
  Super::Renewal(bChildren);
  const auto& user = *account().UserData;
  FLocalizeString::SetLabel(kCodeLabel, user.AccountCode);
  if (passwordInputField)
    passwordInputField->setHint(user.PasswordSet ? FLocalizeString::Instance()->GetText(kIsSet) : "");
}

void UIAccountGetCodePopup::OnClick_ApplyBtn() {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string password = typed_texts::Of(passwordInputField);
  const std::string name = texts.GetText(account_texts::kPassword);
  // Length comes first and returns by itself, so the character check below only sees passwords of
  // the right length.
  if (!typed_texts::HasLength(password))
    return MessageToastPopup::Show(texts.GetText(eTEXTID::WRONG_LENGTH, name, typed_texts::kLength));
  if (typed_texts::Refuse(
          {{GameSupport::CheckSpecialText(password), texts.GetText(account_texts::kWrongPassword, name)}}))
    return;
  Send_ReqAccountSetPassword(password, {this, &UIAccountGetCodePopup::OnNetAccountSetPassword});
}

// A refusal leaves the typed password in the field for another attempt. On success Renewal reads
// the account data again to bring the hint up to date.
void UIAccountGetCodePopup::OnNetAccountSetPassword(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kSet = 3089;
  if (result != 0) return;
  MessageToastPopup::Show(kSet);
  Renewal(true);
  if (manager()) manager()->Renewal("AccountLinkingPopup");  // its reward can be claimed now
}

void UIAccountGetCodePopup::OnClick_CopyToUserAccountID() {
  constexpr int32_t kCode = 901;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string& code = account().UserData->AccountCode;
  if (code.empty()) return;  // the server hasn't sent it
  clipboard::setText(code);
  MessageToastPopup::Show(texts.GetText(eTEXTID::COPIED, texts.GetText(kCode)));
}

// Emptied before closing, so that the password doesn't stay in the field of a popup that is out of
// sight.
void UIAccountGetCodePopup::OnClickClose() {
  typed_texts::Clear(passwordInputField);
  Super::OnClickClose();
}
