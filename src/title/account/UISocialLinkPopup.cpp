/*
 * Handles both ends of an account link to the social network. Success shows a toast, fetches the
 * list of links and closes; a timeout drops the connection, closes and tells the player that no
 * answer came. Both pass through OnClickClose, which turns the custom cursor back on.
 */
#include "title/account/UISocialLinkPopup.h"

#include "core/AppMgr.h"
#include "core/Screens.h"
#include "core/input/BaseCustomInput.h"
#include "net/rmi/NETStatic.h"
#include "requests/account.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/WaitPopup.h"
#include "state/GameInfo.h"
#include "title/account/account_texts.h"

REGISTER_CLASS(UISocialLinkPopup)
SCREEN_LAYOUT(UISocialLinkPopup, {.values = {{"Type", "Popup"}}})

void UISocialLinkPopup::onCreated() {
  Super::onCreated();
  Type = TYPE::Popup;
}

void UISocialLinkPopup::OnNetAddLinkAccountAuth(int32_t result, std::shared_ptr<PktMsgType>) {
  // A failed link leaves the popup open.
  if (result != 0) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const int32_t name = account_texts::kServiceNames + toNumber(eAccountType::FACEBOOK);
  MessageToastPopup::Show(texts.GetText(account_texts::kLinked, texts.GetText(name)));
  // The list arrives after this popup was told to close, so the callback captures nothing of it.
  // The other popup is refreshed only when the fetch succeeded.
  Send_ReqLinkAccountList([](int32_t listed, std::shared_ptr<PktMsgType>) {
    if (listed == 0) Screens::Instance().Renewal("AccountDateConnectPopup");
  });
  OnClickClose();
}

void UISocialLinkPopup::TimeOutCallback() {
  if (NETStatic::Mgr()) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
  Renewal(true);
  OnClickClose();
  WaitPopup::Hide();
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, account_texts::kNoAnswer);
}

void UISocialLinkPopup::OnClickClose() {
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->UseCustomCursor(true);
  Super::OnClickClose();
}
