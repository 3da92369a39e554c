// The lobby's beginning: after the title, after a battle, or when its scene is started by itself.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/LoginBonuses.h"
#include "lobby/shell/UIValue.h"
#include "lobby/shell/web_pages.h"
#include "rules/times.h"
#include "rules/tutorial.h"
#include "state/GameInfo.h"
#include "state/IOfflineServer.h"

void LobbyUIManager::onStarted() {
  Super::onStarted();
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) Prepare();
}

void LobbyUIManager::OnPrepare() {
  LobbyView::Instance().EnablePostProcess(FSaveData::Instance()->Graphic > 1);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  SetUICameraMultiTouch(false);
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) return PrepareByItself();
  EnterLobby();
  SetPanelType(ePANELTYPE::MAIN);
  if (kBlackScene) kBlackScene->setActive(false);
  if (GameSupport::IsInLobbyTutorial()) ShowTutorial();
}

void LobbyUIManager::EnterLobby() {
  AppMgr::Instance()->SetSceneType(AppMgr::eSceneType::Lobby);
  UIValue::Instance()->SetValue<EParamType::DeckSel>(0);
  LobbyView::Instance().InitLobby();
  ShowUI("TopPanel", true);
  InitNotifications();
}

// --- Started without the title, by a developer

void LobbyUIManager::PrepareByItself() {
  GameInfo& account = *GameInfo::Instance();
  const Config& build = AppMgr::Instance()->config();
  AppMgr::Instance()->GetConfigFontLoad();
  AppMgr::Instance()->SetSceneType(AppMgr::eSceneType::Lobby);
  account.DoInitGame(build.m_Network);
  account.SvrConnect_Login(true, {this, &LobbyUIManager::OnNetLogin});
}

void LobbyUIManager::OnNetLogin(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  GameInfo& account = *GameInfo::Instance();
  if (result != 0) log::warn("The lobby has no account: the login ended with {0}", result);
  if (result != 0 && account.netFlag) return;
  if (result != 0 || !account.CharList.empty()) return OnSuccessLogin(0, pktmsg);
  const int32_t first = account.GameConfig ? account.GameConfig->TestInitCharTID : 1;
  account.Send_ReqAddCharacter(first, {this, &LobbyUIManager::OnSuccessLogin});
}

void LobbyUIManager::OnSuccessLogin(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  EnterLobby();
  SetPanelType(ePANELTYPE::MAIN);
  if (kBlackScene) kBlackScene->setActive(false);
  if (GameSupport::IsInLobbyTutorial()) ShowTutorial();
}

// --- What a day brings

void LobbyUIManager::ShowDailyLoginPopup(bool bnotice) { restart("login", LoginPopupFlag(bnotice)); }

// Groups of login missions that run now and have something to show, in the order of the player's progress.
static std::vector<int32_t> loginMissions() {
  const GameInfo& account = *GameInfo::Instance();
  const DateTime now = GameSupport::GetCurrentServerTime();
  std::vector<int32_t> groups;
  for (const auto& progress : account.GllaMissionList) {
    const auto& missions = account.ServerData->GuerrillaMissionList;
    const auto running = std::count_if(missions.begin(), missions.end(), [&](const auto& mission) {
      return mission->Type == "GM_LoginBonus" && mission->GroupID == progress->GroupID &&
             mission->StartDate <= now && now <= mission->EndDate;
    });
    if (running > 0 && (running >= progress->Step || progress->LoginBonusDisplayFlag))
      groups.push_back(progress->GroupID);
  }
  return groups;
}

Routine LobbyUIManager::LoginPopupFlag(bool bnotice) {
  constexpr const char* kPopup = "DailyLoginBonusPopup";
  constexpr int32_t kNoticeTitle = 500;
  LoginBonuses& bonuses = LoginBonuses::Instance();
  bonuses.OpenDailyLoginPopup();
  while (IsActiveUI(kPopup)) co_await nextFrame();

  const std::vector<int32_t> missions = loginMissions();
  for (const int32_t group : missions) {
    bonuses.OpenGuerrillaLoginPopup(group);
    while (IsActiveUI(kPopup)) co_await nextFrame();
  }

  const auto events = static_cast<int32_t>(GameInfo::Instance()->UserData->ListLoginEventInfo.size());
  for (int32_t i = events - 1; i >= 0; --i) {
    bonuses.OpenLoginEventPopup(i);
    while (IsActiveUI(kPopup)) co_await nextFrame();
  }

  const std::string address = CurrentGameConfig().WebNotice;
  const bool isJapan = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Japan;
  if (bnotice && isJapan && !address.empty()) {
    co_await seconds(0.2f);
    GameSupport::OpenWebView(FLocalizeString::Instance()->GetText(kNoticeTitle), address);
  }
  GameSupport::ShowReviewPopup();
}
