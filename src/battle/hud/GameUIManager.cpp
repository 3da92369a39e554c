/*
 * Brings a battle to its start, and handles the back key and the loss of focus while it runs. When
 * a scene type is set, OnPrepare goes straight to BeginBattle, which chooses how to set up the
 * world by its class and the account's stage. Without one, PrepareByItself logs in, and the
 * replies from the server lead step by step to the same BeginBattle, or to the title on failure.
 * The account carries the chosen stage and hero from step to step.
 */
#include "battle/hud/GameUIManager.h"

#include "assets/config/game_config.h"
#include "battle/hud/UIGamePlayPanel.h"
#include "battle/hud/UISpecialModePanel.h"
#include "battle/world/BattleLessons.h"
#include "battle/world/TestStart.h"
#include "battle/world/WorldPVP.h"
#include "battle/world/WorldStage.h"
#include "battle/world/small_worlds.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "engine/ui/root.h"
#include "requests/NetSession.h"
#include "requests/characters.h"
#include "requests/stages.h"
#include "rules/arena_power.h"
#include "screens/Director.h"
#include "screens/UICinematicPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GameUIManager)

void GameUIManager::onCreated() {
  Super::onCreated();
  // The first one stays; a later one doesn't take its place.
  if (!s_instance) s_instance = this;
  const SceneObject* parent = object()->parent();
  if (UIRoot* root = parent ? parent->get<UIRoot>() : nullptr) root->setFit(true, true);
  ChoosePlayPanel();
}

// Phones have large buttons, computers small ones. A scene with only one screen uses that.
void GameUIManager::ChoosePlayPanel() {
  const bool withKeys = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam;
  const auto panels = object()->getAllInChildren<UIGamePlayPanel>();
  if (panels.empty()) return;
  const auto suits = [&](const UIGamePlayPanel* panel) {
    // True when name and platform agree: a panel with "_Steam" suits keys, one without it suits
    // touch.
    return (panel->object()->name.find("_Steam") != std::string::npos) == withKeys;
  };
  const auto found = std::ranges::find_if(panels, suits);
  UIGamePlayPanel* chosen = found == panels.end() ? panels.front() : *found;
  for (UIGamePlayPanel* panel : panels)
    if (panel != chosen) destroy(panel->object());
  // BeginBattle and PauseBattle look the panel up by this name, so the choice has to be made
  // before either runs.
  chosen->object()->name = "GamePlayPanel";
}

void GameUIManager::onStarted() {
  Super::onStarted();
  // OnPrepare tests the same type and then takes the way through the login.
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) Prepare();
}

void GameUIManager::OnPrepare() {
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::None) return PrepareByItself();
  BeginBattle();
}

// --- The battle begins

void GameUIManager::BeginBattle() {
  World* world = World::Instance();
  if (!world) return log::error("This battle has no world");
  const bool isTraining = dynamic_cast<WorldTraining*>(world);
  AppMgr::Instance()->SetSceneType(isTraining ? AppMgr::eSceneType::Training : AppMgr::eSceneType::Stage);
  // The arena leaves before UIPlay is set here; onFocus does nothing for a world without that
  // panel.
  if (dynamic_cast<WorldPVP*>(world)) return world->Init(0, eSTAGETYPE::STAGE_PVP);
  // Set before Init, so that the world has its panel while it sets itself up.
  world->UIPlay = GetUI<UIGamePlayPanel>("GamePlayPanel");
  if (isTraining) return world->Init(0, eSTAGETYPE::STAGE_TRAINING);
  BeginStage(*world);
}

void GameUIManager::BeginStage(World& world) {
  if (GameSupport::IsInGameTutorial()) world.object()->getOrAdd<BattleLessons>();
  const int32_t stageId = account().SelecteStageTableId;
  if (account().IsTowerStage) {
    // The tower has a card formation of its own, and allies besides; both are in the account
    // before Init runs.
    account().SetCardFormationData(account().UserData->ArenaTowerCardFormationID);
    account().ListAllyPlayerData = GameSupport::GetAllyPlayerDataList();
    return world.Init(stageId, eSTAGETYPE::STAGE_TOWER);
  }
  account().SetCardFormationData(account().UserData->CardFormationID);
  const auto* stage = Rows().FindStage(stageId);
  auto* secret = dynamic_cast<WorldStage*>(&world);
  // A secret stage needs both the right class of world and a row of that type; everything else
  // starts as an ordinary stage.
  if (!secret || !stage || stage->StageType != toNumber(eSTAGETYPE::STAGE_SECRET))
    return world.Init(stageId, eSTAGETYPE::STAGE_NONE);
  // Level and options go in before Init, so that they are there during the setup.
  secret->SecretQuestLevelId = account().SelecteSecretQuestLevelId;
  secret->SecretQuestStageBOSetId = account().SelecteSecretQuestBOSetId;
  secret->Init(stageId, eSTAGETYPE::STAGE_SECRET);
}

// --- The back key, and a player who is called away

void GameUIManager::OnEscape() {
  for (const char* waits : {"LoadingPopup", "WaitPopup", "TutorialPopup"})
    if (IsActiveUI(waits)) return;
  if (Director::IsPlaying() && !IsActiveUI("FirstCharSelectPopup")) return;  // which a cut-scene waits for
  FComponent* uppermost = nullptr;
  for (const Ref<FComponent>& screen : shownScreens()) {
    if (!screen || screen->Type != FComponent::TYPE::Popup || screen->object()->name == "GoodsPopup")
      continue;
    // A negative result means nearer to the front, so the uppermost popup is left at the end.
    if (!uppermost || FComponent::CompareFuncPanelDepth(*screen, *uppermost) < 0) uppermost = screen;
  }
  if (!uppermost) {
    auto* game = ShownGame();
    // Here the key closes a special mode that is already paused; otherwise it pauses. A shown
    // special mode requires a world, which isn't checked.
    return game && World::Instance()->IsPause ? game->OnClickClose() : PauseBattle();
  }
  // A popup that is still moving or has no back button uses up the key: nothing closes, and the
  // battle isn't paused either.
  if (!uppermost->IsPlayAnimtion() && uppermost->IsBackButton()) uppermost->OnClickClose();
}

void GameUIManager::PauseBattle() {
  const World* world = World::Instance();
  // A match in the arena can't be paused.
  if (!world || world->IsArena()) return;
  if (auto* game = ShownGame()) return game->OnBtnPause();
  if (auto* panel = GetActiveUI<UIGamePlayPanel>("GamePlayPanel")) panel->OnBtnPause();
}

UISpecialModePanel* GameUIManager::ShownGame() const {
  auto* game = GetUI<UISpecialModePanel>();
  return game && game->object()->activeSelf() ? game : nullptr;
}

void GameUIManager::onFocus(bool focused) {
  const World* world = World::Instance();
  // Only losing focus does anything; when it comes back, nothing is resumed here. The user's
  // setting to run in the background prevents the pause as well.
  if (focused || FSaveData::Instance()->RunInBackground || !world || !world->UIPlay || world->IsEndGame)
    return;
  Director* scene = Director::CurrentPlaying();
  if (!scene) return PauseBattle();
  if (scene->isPause) return;
  // Stopped before the overlay is looked up, so the cut-scene pauses even where there is no
  // overlay to show it.
  scene->Pause();
  auto* overlay = GetUI<UICinematicPopup>("CinematicPopup");
  if (!overlay) return;
  if (!overlay->object()->activeSelf()) overlay->SetUIActive(true, false);
  overlay->ShowPausePopup();
}

// --- Started without the title, by a developer

void GameUIManager::LeaveWithout(const char* what, int32_t result) {
  log::error("No battle without {0}: {1}", what, result);
  NetSession::Instance()->OnMsg_ToTitle();
}

void GameUIManager::GiveFirstCharacter() {
  const int32_t first = account().GameConfig ? account().GameConfig->TestInitCharTID : 1;
  Send_ReqAddCharacter(first, {this, &GameUIManager::OnNetFirstCharacter});
}

void GameUIManager::OnNetFirstCharacter(int32_t result, std::shared_ptr<PktMsgType>) {
  // A success that still leaves no hero counts as a failure, because the start of the stage reads
  // the first one in the list.
  if (result != 0 || account().CharList.empty()) return LeaveWithout("a hero", result);
  if (account().SelecteStageTableId == 0) return BeginBattle();  // practice has no stage
  Send_ReqStageStart(account().SelecteStageTableId, account().CharList.front()->CUID, 0, false, false,
                     {this, &GameUIManager::OnNetStageStart});
}

void GameUIManager::OnNetStageStart(int32_t result, std::shared_ptr<PktMsgType>) {
  result == 0 ? BeginBattle() : LeaveWithout("a start", result);
}

void GameUIManager::PrepareByItself() {
  AppMgr* app = AppMgr::Instance();
  app->GetConfigFontLoad();
  // A provisional type that OnPrepare no longer takes for None; BeginBattle sets the final one.
  app->SetSceneType(AppMgr::eSceneType::Stage);
  if (const World* world = World::Instance(); world && world->IsTest()) {
    NetSession::Instance()->DoInitGame(false);  // it brings its own heroes, and nothing of them is kept
    return BeginBattle();
  }
  NetSession::Instance()->DoInitGame(app->config().m_Network);
  NetSession::Instance()->SvrConnect_Login(true, {this, &GameUIManager::OnNetLogin});
}

void GameUIManager::OnNetLogin(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return LeaveWithout("an account", result);
  const std::string scene = scenes::current() ? scenes::current()->name : "";
  // The test for 0 keeps a stage chosen earlier and stops at the first match: if rows 11 and 12
  // share the scene, 11 is taken. Without a match it stays 0.
  for (const auto& stage : Rows().Stages)
    if (account().SelecteStageTableId == 0 && stage.Scene == scene) account().SelecteStageTableId = stage.ID;
  account().SelecteSecretQuestLevelId = std::max(account().SelecteSecretQuestLevelId, 1);
  const World* world = World::Instance();
  // Looked up only while the account is offline.
  const auto* test = world && !account().netFlag ? world->get<TestStart>() : nullptr;
  if (test) test->Prepare();
  // -1 stands for no choice yet. This comes after the test's preparation, so that it sees the
  // account as that leaves it.
  if (account().SeleteCharUID == -1) account().SeleteCharUID = account().GetMainCharUID();
  auto* arena = dynamic_cast<WorldPVP*>(World::Instance());
  if (arena) arena->AsTestScene = true;  // with teams of its own
  // Once this screen is open, the start waits for BeginWith; if it can't be shown, the normal way
  // goes on.
  if (dynamic_cast<WorldTraining*>(World::Instance()) && ShowUI("TrainingChoice")) return;
  // An empty account needs a hero first, except in the arena.
  account().CharList.empty() && !arena ? GiveFirstCharacter() : BeginBattle();
}

void GameUIManager::BeginWith(int64_t charuid) {
  // Stored first, because BeginBattle takes no hero as an argument.
  account().SeleteCharUID = charuid;
  BeginBattle();
}
