// From "touch to start" to the next scene.

#include "assets/config/game_config.h"
#include "core/AppMgr.h"
#include "core/Screens.h"
#include "net/rmi/NETStatic.h"
#include "requests/NetSession.h"
#include "requests/offline/OfflineFamily.h"
#include "requests/stages.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "screens/UILoadingPopup.h"
#include "screens/UIValue.h"
#include "screens/WaitPopup.h"
#include "state/GameInfo.h"
#include "state/LocalPushNotificationManager.h"
#include "title/TitleUIManager.h"
#include "title/title_texts.h"

void TitleUIManager::OnClick_Start() {
  // The exchange sets the flag and returns its old value, so the first press goes on and later
  // ones return here until something clears the flag.
  if (std::exchange(bloadingscene, true)) return;
  FLocalizeString::Instance()->InitLocalize(FLocalizeString::Language());
  PlaySound(0);
  // With new accounts turned off, a device without an account gets no further than this. The
  // argument false makes the popup's other button exit, as there is no connection to reset yet.
  if (AppMgr::Instance()->DisableCreateNewUser && !NetSession::IsAccount())
    return ShowDisableCreateNewUserPopup(false);

  LocalPushNotificationManager::Instance()->RemoveAllNotification();
  LocalPushNotificationManager::Instance()->SetPlatformFCMSubscribe();
  titlepanel_->HideTouchToStart();
  titlepanel_->ShowLoading();
  const OnReceiveCallBack answer(this, &TitleUIManager::OnNetLogin);
  // An open connection needs only the login request. Otherwise the game is first set up for the
  // configured network mode and then connected; the answer reaches OnNetLogin either way.
  if (IsConnected()) {
    NetSession::Instance()->Send_ReqLogin(answer);
  } else {
    NetSession::Instance()->DoInitGame(AppMgr::Instance()->config().m_Network);
    NetSession::Instance()->SvrConnect_Login(true, answer);
  }
}

void TitleUIManager::OnNetGetUserInfoFromAccountLink(int32_t result, Answer) {
  if (result != 0) return;
  WaitPopup::Hide();
  OnClick_Start();
}

void TitleUIManager::OnSteamNetGetUserInfoFromAccountLink(int32_t result, Answer msg) {
  // OnClick_Start returns at once while this flag is set, so it has to be cleared before the call
  // below leads there.
  if (result == 0) bloadingscene = false;
  OnNetGetUserInfoFromAccountLink(result, msg);
}

// Servers tell of failures themselves; only a device without a network answers with one.
void TitleUIManager::ShowLoginFailure(int32_t result) {
  result == OfflineFamily::kNotStored ? OnMsg_Exit() : ShowFailure();
}

// Holds back an account that has moved away and lets others into the game. All three conditions
// are needed: the Japan edition, the relocation content turned on, and a completed move. Despite
// its name, OnNetLogin_SERVER_RELOCATE is the ordinary way on for accounts that aren't held back.
void TitleUIManager::OnNetLogin(int32_t result, Answer) {
  if (result != 0) return ShowLoginFailure(result);
  const AppMgr* app = AppMgr::Instance();
  const bool isMoved = app->config().m_ServiceType == Config::eServiceType::Japan &&
                       app->HasContentFlag(eContentType::SERVER_RELOCATE) &&
                       account().IsServerRelocateComplete;
  if (!isMoved) return OnNetLogin_SERVER_RELOCATE();
  // The flag only decides whether the other edition's store is offered. A player who declines, or
  // gets the plain notice, ends in OnMsg_StayHere.
  if (bGoGlobalStore)
    AskForOtherStore(title_texts::kAskOtherStore, {this, &TitleUIManager::OnMsg_StayHere});
  else
    MessagePopup::OK(title_texts::kNotice, title_texts::kAccountMoved, title_texts::kOK,
                     {this, &TitleUIManager::OnMsg_StayHere});
}

// --- Accounts that play elsewhere

void TitleUIManager::AskForOtherStore(int32_t text, const Callback<void()>& onNo) {
  MessagePopup::CYN(title_texts::kNotice, text, title_texts::kOpenStore, eTEXTID::OK,
                    {this, &TitleUIManager::OnMsg_OtherStore}, onNo);
}

void TitleUIManager::ShowDisableCreateNewUserPopup(bool isConnect) {
  // The store offer is the same in both cases; only the other button differs. It resets the title
  // when a connection exists and exits when there is none.
  AskForOtherStore(title_texts::kNoNewAccounts,
                   isConnect ? Callback<void()>(NetSession::Instance(), &NetSession::OnMsg_TitleReset)
                             : Callback<void()>(this, &TitleUIManager::OnMsg_Exit));
}

void TitleUIManager::OnMsg_OtherStore() {
  // The addresses of the other edition have to be in place before OnMsg_OpenAppStore runs.
  strUpdateAOS = strServerRelocateUpdateAOS;
  strUpdateiOS = strServerRelocateUpdateiOS;
  OnMsg_OpenAppStore();
  LeaveAccount();
}

void TitleUIManager::OnMsg_StayHere() {
  LeaveAccount();
  OnMsg_Exit();
}

void TitleUIManager::LeaveAccount() {
  account().SetPktInitData();
  // The connection is released only in network mode and only if its manager exists; the account
  // data are reset in either case.
  if (AppMgr::Instance()->config().m_Network && NETStatic::Mgr())
    NETStatic::Mgr()->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
}

// --- The next scene

// The stage that the tutorial goes on with.
static int32_t tutorialStage() {
  const int32_t state = account().UserData->GetTutorialState();
  // State 8 goes on with stage 3 and state 4 with stage 2; other states, 0 among them, begin at
  // stage 1.
  return state == 8 ? 3 : state == 4 ? 2 : 1;
}

// Picks the next scene in a fixed order. An account without heroes goes to the first tutorial
// stage, one in the middle of the tutorial to the stage its state calls for, and the rest to the
// lobby. The empty list is tested first, so the tutorial request can count on a main hero.
void TitleUIManager::OnNetLogin_SERVER_RELOCATE() {
  titlepanel_->ShowLoadingBar();
  if (account().CharList.empty()) {
    account().CharSelete = true;
    NetSession::Instance()->SvrConnect_TitleToLobby({this, &TitleUIManager::OnNetTitleToLobby});
  } else if (GameSupport::IsInGameTutorial()) {
    Send_ReqStageStart(tutorialStage(), account().UserData->MainCharUID, 0, false, false,
                       {this, &TitleUIManager::OnNetStageStart})
        .OnFailed({this, [](RequestState how) {
                     // Only a refusal by the server resets the title; other ways of failing get no
                     // handling here.
                     if (how == RequestState::Refused) NetSession::Instance()->OnMsg_TitleReset();
                   }});
  } else {
    EnterLobby();
  }
}

// The stage is worked out again from the tutorial state, not carried over from the request.
void TitleUIManager::OnNetStageStart(int32_t, Answer) { StartTutorialStage(tutorialStage()); }

// Whoever has no hero yet gets one in the first stage.
void TitleUIManager::OnNetTitleToLobby(int32_t, Answer) { StartTutorialStage(1); }

void TitleUIManager::EnterLobby() {
  // Ends the video routine and lets go of its player before the scene changes.
  titlepanel_->Destroy();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}

void TitleUIManager::StartTutorialStage(int32_t stageId) {
  // The stage number is stored in both places before the scene is loaded, so that it is there when
  // the stage starts.
  UIValue::Instance()->SetValue<EParamType::StageID>(stageId);
  account().SelecteStageTableId = stageId;
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::LobbyToStage), stageId);
  titlepanel_->Destroy();
  if (const auto* stage = Rows().FindStage(stageId))
    AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Stage, stage->Scene);
}
