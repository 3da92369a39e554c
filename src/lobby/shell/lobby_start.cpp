// The lobby's beginning: after the title, after a battle, or when its scene is started by itself.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/training_yard.h"
#include "lobby/lobby_music.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/LoginBonuses.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "requests/NetSession.h"
#include "requests/arena.h"
#include "requests/characters.h"
#include "requests/stages.h"
#include "rules/arena_season.h"
#include "rules/screen_hooks.h"
#include "rules/stage_suggestions.h"
#include "screens/UIValue.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"
#include "state/times.h"

void LobbyUIManager::onStarted() {
  Super::onStarted();
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) Prepare();
}

void LobbyUIManager::OnPrepare() {
  GiveBackLentCharacter();
  LobbyView::Instance().EnablePostProcess(FSaveData::Instance()->Graphic > 1);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(true);
  SetUICameraMultiTouch(false);
  // Must come before EnterLobby, which changes the scene type. On this way EnterLobby waits for
  // the login and is called from OnSuccessLogin.
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) return PrepareByItself();
  EnterLobby();
  ReturnFromBattle();
  for (const Ref<SceneObject>& background : PanelBGList)
    if (background) background->setActive(false);
  // Cleared only now because ReturnFromBattle still reads IsTowerStage to choose the panel.
  account().IsTowerStage = false;
  account().ContinueStage = false;
}

void LobbyUIManager::EnterLobby() {
  AppMgr::Instance()->SetSceneType(AppMgr::eSceneType::Lobby);
  UIValue::Instance()->SetValue<EParamType::DeckSel>(0);
  LobbyView::Instance().InitLobby();
  GameSupport::PlayLobbyBGM(-1);
  ShowUI("TopPanel", true);
  NotificationManager::InitAll();
}

// --- After a battle, or none

static bool isSpecial(const GameTable::Stage::Param* stage) {
  return stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL);
}

// The first case that fits wins: arena, cleared stage, failed stage, tower, home. With
// bStageFailure set, the tower flag isn't looked at and the way ends at home or, for a special
// stage, at the story.
void LobbyUIManager::ReturnFromBattle() {
  // Reading also clears the flag, so one arena battle leads here once. No panel is set yet; the
  // answer or its failure does that.
  if (std::exchange(account().ArenaGameEnd_Flag, false)) {
    Send_ReqArenaRankingList(account().ArenaRankingList->UpdateTM,
                             {this, &LobbyUIManager::OnNetArenaRankingList})
        .OnFailed({this, &LobbyUIManager::OnRankingFailed});
    return;
  }
  if (const auto* cleared = Rows().FindStage(account().StageClearID)) {
    if (isSpecial(cleared)) {
      // A special stage shows no result popup and goes straight to the story's main panel; without
      // the reset the same stage could be found again at the next return.
      account().StageClearID = -1;
      return SetPanelType(ePANELTYPE::STORYMAIN);
    }
    ReturnToStages(*cleared);
    ShowUI("BattleResultPopup", true);
    return;
  }
  if (account().bStageFailure) {
    // No cleared stage was found at this point, so the stage that failed comes from
    // LastPlayStageID; isSpecial accepts null if that is unknown too.
    if (isSpecial(Rows().FindStage(GameSupport::LastPlayStageID()))) {
      account().bStageFailure = false;
      return SetPanelType(ePANELTYPE::STORYMAIN);
    }
    ShowHowToStrongPopup();
  } else if (account().IsTowerStage && !GameSupport::IsInLobbyTutorial()) {
    return SetPanelType(ePANELTYPE::ARENATOWER);
  }
  SetPanelType(ePANELTYPE::MAIN);
  if (GameSupport::IsInLobbyTutorial()) GameSupport::ShowTutorial();
}

// The list that the stage was chosen from, with the next one selected.
void LobbyUIManager::ReturnToStages(const GameTable::Stage::Param& cleared) {
  using enum eSTAGETYPE;
  UIValue& values = *UIValue::Instance();
  values.SetValue<EParamType::StageID>(cleared.ID);
  ePANELTYPE target = lobby_panels::OfStage(cleared);
  switch (static_cast<eSTAGETYPE>(cleared.StageType)) {
    case STAGE_MAIN_STORY:
      values.SetValue<EParamType::StoryStageID>(GameSupport::GetStorySuitableStageID(STAGE_MAIN_STORY));
      break;
    case STAGE_PVP_PROLOGUE:
      values.SetValue<EParamType::ArenaPrologueStageID>(
          GameSupport::GetStorySuitableStageID(STAGE_PVP_PROLOGUE));
      break;
    case STAGE_EVENT:
    case STAGE_EVENT_BONUS:
      values.SetValue<EParamType::EventID>(cleared.TypeValue);
      values.SetValue<EParamType::EventStageID>(GameSupport::GetEventSuitableStageID(cleared.TypeValue));
      // BackBtnEvent reads this: 0 leads back to EVENT_STORY_MAIN, 1 would lead to ARENA.
      if (target == ePANELTYPE::EVENT_STORY_STAGE) values.SetValue<EParamType::EventStagePopupType>(0);
      break;
    case STAGE_SECRET: UIStageDetailPopup::ShowSecretStages(); break;
    case STAGE_TIMEATTACK:
      Send_ReqTimeAtkRankingList({this, &LobbyUIManager::OnNetTimeAtkRankingList})
          .OnFailed({this, &LobbyUIManager::OnRankingFailed});
      // The answer chooses the panel, so this leaves before the check below;
      // OnNetTimeAtkRankingList makes its own test of the screen.
      return;
    default: break;
  }
  // Exists is silent where IsReady would show a toast: a missing list just means home.
  if (!lobby_panels::Exists(target) || GameSupport::IsInLobbyTutorial()) target = ePANELTYPE::MAIN;
  SetPanelType(target);
}

// Without a ranking there is nothing to show: the way goes on from the home panel.
void LobbyUIManager::OnRankingFailed(RequestState) { SetPanelType(ePANELTYPE::MAIN); }

void LobbyUIManager::OnNetTimeAtkRankingList(int32_t result, std::shared_ptr<PktMsgType>) {
  const bool isThere = result == 0 && lobby_panels::Exists(ePANELTYPE::TIMEATTACK);
  SetPanelType(isThere ? ePANELTYPE::TIMEATTACK : ePANELTYPE::MAIN);
}

void LobbyUIManager::OnNetArenaRankingList(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return SetPanelType(ePANELTYPE::MAIN);
  SetPanelType(GameSupport::IsArenaPlaying() ? ePANELTYPE::ARENA_MAIN : ePANELTYPE::ARENA_TITLE);
  // The order matters: without a MatchTeam the right side isn't evaluated, and bArenaLose keeps
  // its value.
  if (account().MatchTeam && std::exchange(account().bArenaLose, false)) ShowUI("ArenaLosePopup", true);
}

// --- Started without the title, by a developer

void LobbyUIManager::PrepareByItself() {
  LoginBonuses::Use(nullptr);  // whoever begins here came for something else
  const Config& build = AppMgr::Instance()->config();
  AppMgr::Instance()->GetConfigFontLoad();
  AppMgr::Instance()->SetSceneType(AppMgr::eSceneType::Lobby);
  NetSession::Instance()->DoInitGame(build.m_Network);
  NetSession::Instance()->SvrConnect_Login(true, {this, &LobbyUIManager::OnNetLogin});
}

void LobbyUIManager::OnNetLogin(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  if (result != 0) log::warn("The lobby has no account: the login ended with {0}", result);
  // Failed with netFlag set, it stops here and no panel opens. Failed without it, the next line
  // passes 0 on, so the lobby opens although the login gave no account.
  if (result != 0 && account().netFlag) return;
  if (result != 0 || !account().CharList.empty()) return OnSuccessLogin(0, pktmsg);
  // An account without characters gets one before the lobby opens: TestInitCharTID, or 1 where
  // there is no GameConfig.
  const int32_t first = account().GameConfig ? account().GameConfig->TestInitCharTID : 1;
  Send_ReqAddCharacter(first, {this, &LobbyUIManager::OnSuccessLogin});
}

void LobbyUIManager::OnSuccessLogin(int32_t result, std::shared_ptr<PktMsgType>) {
  // OnNetLogin passes only 0, so another value comes from the request for the first character.
  if (result != 0) return;
  EnterLobby();
  SetPanelType(ePANELTYPE::MAIN);
  if (GameSupport::IsInLobbyTutorial()) GameSupport::ShowTutorial();
}

// --- What a day brings

void LobbyUIManager::ShowDailyLoginPopup(bool bnotice) { restart("login", LoginPopupFlag(bnotice)); }

// Groups of login missions that run now and have something to show, in the order of the player's progress.
static std::vector<int32_t> loginMissions() {
  const DateTime now = GameSupport::GetCurrentServerTime();
  std::vector<int32_t> groups;
  for (const auto& progress : account().GllaMissionList) {
    const auto& missions = account().ServerData->GuerrillaMissionList;
    // A mission still counts at the exact moments of its StartDate and EndDate.
    const auto running = std::count_if(missions.begin(), missions.end(), [&](const auto& mission) {
      return mission->Type == "GM_LoginBonus" && mission->GroupID == progress->GroupID &&
             mission->StartDate <= now && now <= mission->EndDate;
    });
    // Step is compared with the number of missions running in the group. With 7 running, Step 7 is
    // shown and Step 8 only if LoginBonusDisplayFlag is set; with none running the flag doesn't
    // help.
    if (running > 0 && (running >= progress->Step || progress->LoginBonusDisplayFlag))
      groups.push_back(progress->GroupID);
  }
  return groups;
}

// All three kinds of bonus use the same popup, so each has to be closed before the next is opened.
// Each wait looks once per frame and ends at once if the popup isn't active.
Routine LobbyUIManager::LoginPopupFlag(bool bnotice) {
  constexpr const char* kPopup = "DailyLoginBonusPopup";
  constexpr int32_t kNoticeTitle = 500;
  LoginBonuses& bonuses = LoginBonuses::Instance();
  bonuses.OpenDailyLoginPopup();
  while (IsActiveUI(kPopup)) co_await nextFrame();

  // Ids are copied out first, because the account's lists may change while the player reads a
  // popup.
  const std::vector<int32_t> missions = loginMissions();
  for (const int32_t group : missions) {
    bonuses.OpenGuerrillaLoginPopup(group);
    while (IsActiveUI(kPopup)) co_await nextFrame();
  }

  const auto events = static_cast<int32_t>(account().UserData->ListLoginEventInfo.size());
  // Runs from the last event to the first: 3 events give 2, 1, 0. The size is cast to a signed
  // type so that 0 events start at -1 and the loop is skipped.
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
  // Comes last, with or without the notice, when the bonus popups are closed.
  GameSupport::ShowReviewPopup();
}
