/*
 * Checks a typed ID and password and, once the player confirms them, sends them to the server for
 * the account's move. Control passes from the button to a question, then to the request, and on
 * success to a notice whose OK refreshes the top panel and closes the popup. The inputs hold the
 * only lasting copy of what was typed: they are read for the checks and read again when the
 * request goes out.
 */
#include "title/account/UIServerIDPopup.h"

#include "core/FManager.h"
#include "engine/text/text.h"
#include "requests/account.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "title/account/account_texts.h"
#include "title/account/relocation.h"
#include "title/account/typed_texts.h"

REGISTER_CLASS(UIServerIDPopup)
SCREEN_LAYOUT(UIServerIDPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIServerIDPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIServerIDPopup::InitComponent() {
  // Runs at each showing, so an ID or password typed earlier doesn't come back.
  for (TextInput* input : {InputId.get(), kPW1stInput.get(), kPW2ndInput.get()}) typed_texts::Clear(input);
}

void UIServerIDPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  relocation::ShowCount(LbCount);
}

void UIServerIDPopup::OnClick_Apply() {
  using namespace account_texts;
  using GameSupport::CheckSpecialText, typed_texts::HasLength;
  constexpr int32_t kFull = 6022, kDifferent = 6014, kAsk = 6015;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string id = typed_texts::Of(InputId);
  const std::string password = typed_texts::Of(kPW1stInput);
  const std::string again = typed_texts::Of(kPW2ndInput);
  // The order decides which message the player sees: empty fields come before the weekly limit, a
  // wrong length before a wrong character, and differing passwords last. The texts are all built
  // beforehand, whether or not their condition holds.
  const bool isRefused = typed_texts::Refuse({
      {id.empty() || password.empty() || again.empty(), texts.GetText(eTEXTID::FILL_ALL)},
      {relocation::IsFull(), texts.GetText(kFull)},
      {!HasLength(id), texts.GetText(eTEXTID::WRONG_LENGTH, "ID", typed_texts::kLength)},
      {!HasLength(password) || !HasLength(again),
       texts.GetText(eTEXTID::WRONG_LENGTH, texts.GetText(kPassword), typed_texts::kLength)},
      {CheckSpecialText(id) || CheckSpecialText(password) || CheckSpecialText(again),
       texts.GetText(kWrongCharacter)},
      {password != again, texts.GetText(kDifferent)},
  });
  if (isRefused) return;
  // The question shows the ID in clear but one star for each character of the password, so a
  // password of eight characters appears as eight stars.
  const std::string stars(static_cast<size_t>(textLength(password)), '*');
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, texts.GetText(kAsk, id, stars),
                         {this, &UIServerIDPopup::OnMsg_Apply});
}

void UIServerIDPopup::OnMsg_Apply() {
  Send_ReqRelocateUserInfoSet(typed_texts::Of(InputId), typed_texts::Of(kPW1stInput),
                              {this, &UIServerIDPopup::OnNetAckRelocateUserInofSet});
}

void UIServerIDPopup::OnNetAckRelocateUserInofSet(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kDone = 6005;
  // On failure the popup stays open with its inputs untouched, and this handler shows no message.
  if (result == 0) MessagePopup::OK(eTEXTID::TITLE_NOTICE, kDone, {this, &UIServerIDPopup::OnMsg_Done});
}

void UIServerIDPopup::OnMsg_Done() {
  if (manager()) manager()->Renewal("TopPanel");  // it shows the ID from now on
  OnClickClose();
}
