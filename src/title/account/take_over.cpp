/*
 * Leads from the request for a linked account to the start of the game. Ask starts the timeout,
 * sends the request and shows the wait; End takes away the wait and the popup; StartGame stops the
 * timeout and presses start on the title.
 */
#include "title/account/take_over.h"

#include "requests/NetSession.h"
#include "requests/account.h"
#include "screens/MessagePopup.h"
#include "screens/WaitPopup.h"
#include "state/GameInfo.h"
#include "title/TitleUIManager.h"
#include "title/account/account_texts.h"

namespace take_over {

void Ask(eAccountType kind, const std::string& linkid, const std::string& password,
         const OnReceiveCallBack& answered, const Callback<void()>& timedOut) {
  GameInfo& session = account();
  if (!session.netFlag) return MessagePopup::OK(eTEXTID::TITLE_NOTICE, account_texts::kNeedsServer);
  NetSession::Instance()->StartTimeoutCheckSend(timedOut);
  Send_ReqGetUserInfoFromAccountLink(kind, linkid, password, answered);
  WaitPopup::Show();
}

void End(FComponent& popup) {
  popup.Renewal(true);
  popup.SetUIActive(false, true);
  WaitPopup::Hide();
}

void StartGame() {
  NetSession::Instance()->StopTimeOut();
  if (TitleUIManager* title = TitleUIManager::Instance()) title->OnClick_Start();
}

void TellNoAnswer(FComponent& popup) {
  // The string must match the name of the request that Ask sends. Taking its callbacks off the
  // list keeps a late answer from starting the game after the player was told there was none.
  NetSession::Instance()->GetCallBackList("Send_ReqGetUserInfoFromAccountLink", true);
  End(popup);
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, account_texts::kNoAnswer);
}

void PlayClick() {
  if (TitleUIManager* title = TitleUIManager::Instance()) title->PlaySound(0);
}

}  // namespace take_over
