/*
 * Finds a moved account by its ID and password and starts the game with it. The form of both texts
 * is checked here and the server decides the rest. On success the popup closes first, and the game
 * starts only when the player presses OK on the welcome message.
 */
#include "title/account/UIServerIDTitlePopup.h"

#include "requests/NetSession.h"
#include "requests/account.h"
#include "rules/texts.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "state/analytics.h"
#include "title/account/account_texts.h"
#include "title/account/take_over.h"
#include "title/account/typed_texts.h"

REGISTER_CLASS(UIServerIDTitlePopup)
SCREEN_LAYOUT(UIServerIDTitlePopup, {.depth = 600,
                                     .scenes = {"Title"},
                                     .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

void UIServerIDTitlePopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIServerIDTitlePopup::InitComponent() {
  typed_texts::Clear(InputId);
  typed_texts::Clear(kPW1stInput);
}

void UIServerIDTitlePopup::OnClick_Apply() {
  using namespace account_texts;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string id = typed_texts::Of(InputId);
  const std::string password = typed_texts::Of(kPW1stInput);
  // The length rule is the same one that UIServerIDPopup applied when the ID was chosen. There is
  // no repeated password and no weekly limit to check at this end of the move.
  const bool isRefused = typed_texts::Refuse({
      {id.empty() || password.empty(), texts.GetText(eTEXTID::FILL_ALL)},
      {!typed_texts::HasLength(id), texts.GetText(eTEXTID::WRONG_LENGTH, "ID", typed_texts::kLength)},
      {!typed_texts::HasLength(password),
       texts.GetText(eTEXTID::WRONG_LENGTH, texts.GetText(kPassword), typed_texts::kLength)},
      {GameSupport::CheckSpecialText(id) || GameSupport::CheckSpecialText(password),
       texts.GetText(kWrongCharacter)},
  });
  // The texts go out as they were checked; the inputs aren't read a second time.
  if (!isRefused)
    Send_ReqRelocateUserComplate(id, password, {this, &UIServerIDTitlePopup::OnNetAckRelocateUserComplate});
}

void UIServerIDTitlePopup::OnNetAckRelocateUserComplate(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kDone = 6010, kWelcome = 6011;
  if (result != 0) return;
  // The answer is here, so the timeout must not strike while the player reads the message.
  NetSession::Instance()->StopTimeOut();
  take_over::End(*this);
  // The callback captures nothing of the popup, which End has already closed by the time OK is
  // pressed.
  MessagePopup::OK(kDone, kWelcome, eTEXTID::OK, [] {
    GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::Prev_Server);
    take_over::StartGame();
  });
}
