// The lobby's beginning: after the title, after a battle, or when its scene is started by itself.

#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIValue.h"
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
  if (result != 0) return;
  GameInfo& account = *GameInfo::Instance();
  if (!account.CharList.empty()) return OnSuccessLogin(result, pktmsg);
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
