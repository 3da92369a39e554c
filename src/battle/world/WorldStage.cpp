/*
 * Takes a battle from set-up, through its scenes and the fight, to its result and back to the
 * lobby. Init picks one of three set-ups and then starts a chain in which each step hands the next
 * one on as a callback, so a scene that isn't there passes control straight on. The flags
 * CharSelete and ContinueStage of the account decide which scenes are left out, and ForgetRun
 * clears both when the run is over. TowerStageData, SecretQuestData and StageData tell the modes
 * apart, and the tower is asked about first. A victory goes from ShowResultUI over the server's
 * answer to the closing scenes; a defeat ends in OnNetGameFail.
 */
#include "battle/world/WorldStage.h"

#include "assets/ResourceMgr.h"
#include "assets/config/game_config.h"
#include "battle/cutscene/PlayOr.h"
#include "battle/cutscene/TimelineDirector.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/factory.h"
#include "battle/world/party_bonuses.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/util/layers.h"
#include "engine/store/settings.h"
#include "net/records/arena_user.h"
#include "requests/arena.h"
#include "requests/stages.h"
#include "rules/character_growth.h"
#include "rules/interrupted_run.h"
#include "state/GameInfo.h"
#include "state/analytics.h"

REGISTER_CLASS(WorldStage)

// --- Set-up

void WorldStage::Init(int32_t tableId, eSTAGETYPE stageType) {
  Super::Init(tableId, stageType);
  mCheckConditionValue = 0;
  mShowResult_ = false;
  // The tower flag comes before stageType, so a tower run ignores the type it was given. The
  // set-up has to succeed before PostInit and the scenes, which rely on what it loaded.
  const bool isReady = account().IsTowerStage                  ? InitTower(tableId)
                       : stageType == eSTAGETYPE::STAGE_SECRET ? InitSecretStage()
                                                               : InitStage();
  if (!isReady) return GiveUp();
  PostInit();
  // A secret stage has StageData too, but its own set takes the place of the stage's. Without
  // StageData, as may be in the tower, only the set of the floor is added.
  if (EnemyMgr && StageData)
    EnemyMgr->AddStageBOSet(SecretQuestData ? SecretQuestStageBOSetId : StageData->StageBOSet);
  constexpr int32_t kBelowFirstFloor = 100;  // StageBOSet has a group for each floor that is harder
  // A row with ID 7 adds set 107.
  if (EnemyMgr && TowerStageData) EnemyMgr->AddStageBOSet(kBelowFirstFloor + TowerStageData->ID);
  BeginIntro();
}

// A battle without its level or its hero would never end.
void WorldStage::GiveUp() {
  log::error("The battle can't be set up; back to the lobby");
  ToLobby();
}

// A test scene counts as loaded without a level from the bundle, so EnemyMgr may still be null
// afterwards; that is why its users check it.
bool WorldStage::LoadLevel(const std::string& name) {
  if (TestScene) return true;
  EnemyMgr = ResourceMgr::CreateFromAssetBundle<BaseEnemyMgr>("background", "BackGround/StageLevel/" + name);
  if (!EnemyMgr) return false;
  EnemyMgr->object()->setActive(false);  // until the enemies come
  return true;
}

bool WorldStage::InitStage() {
  if (!StageData) return false;
  // While the first hero is being chosen, a start scene "A" becomes "A_char_select". An empty name
  // stays empty, since with the suffix it would pass the check below and ask for a director that
  // nobody named.
  const std::string start = StageData->ScenarioDrt_Start;
  for (const auto& [key, name] :
       {std::pair{"Start", start.empty() || !account().CharSelete ? start : start + "_char_select"},
        std::pair{"BossAppear", StageData->ScenarioDrt_BossAppear},
        std::pair{"BossDie", StageData->ScenarioDrt_BossDie},
        std::pair{"EndMission", StageData->ScenarioDrt_EndMission},
        std::pair{"AfterEndMission", StageData->ScenarioDrt_AfterEndMission}})
    if (!name.empty()) AddDirector(key, GameSupport::CreateDirector(name));
  LoadMusic(StageData->BGM, StageData->AmbienceSound);
  ClearConditionValue = StageData->ConditionValue;
  // With CharSelete there is no hero yet and Player stays null; EndCharacterChoice calls
  // InitPlayer later. The level has to be loaded first, because PlacePlayer takes the start point
  // from it.
  return LoadLevel(StageData->LevelPB) && (account().CharSelete || InitPlayer());
}

bool WorldStage::InitSecretStage() {
  if (!StageData) return false;
  // The first row that matches both group and number wins, as later ones find SecretQuestData set.
  // The loop needs the reference: the pointer kept is to the table's own row, and that of a copy
  // would dangle.
  for (const auto& row : account().GameTable->SecretQuestLevels)
    if (!SecretQuestData && row.GroupID == StageData->ID && row.No == SecretQuestLevelId)
      SecretQuestData = &row;
  if (!SecretQuestData) return false;
  LoadMusic(SecretQuestData->BGM, SecretQuestData->AmbienceSound);
  ClearConditionValue = SecretQuestData->ConditionValue;
  ClearMode = static_cast<eClearMode>(SecretQuestData->ClearCondition);
  // For MonsterCount the value is no time. In the other modes 90 gives a GameTime of 90, while 0
  // means no limit.
  IsTimeLimit = ClearMode != eClearMode::MonsterCount && ClearConditionValue >= 1;
  GameTime = IsTimeLimit ? static_cast<float>(ClearConditionValue) : 0;
  ProgressTime = 0;
  return LoadLevel(SecretQuestData->LevelPB) && InitPlayer();
}

bool WorldStage::InitTower(int32_t floor) {
  TowerStageData = account().GameTable->FindArenaTower(floor);
  if (!TowerStageData) return false;
  LoadMusic(TowerStageData->BGM, "");
  ClearMode = static_cast<eClearMode>(TowerStageData->ClearCondition);
  ClearConditionValue = TowerStageData->ConditionValue;
  IsTimeLimit = ClearMode != eClearMode::MonsterCount && ClearConditionValue >= 1;
  if (IsTimeLimit) GameTime = static_cast<float>(ClearConditionValue);
  return LoadLevel(TowerStageData->LevelPB) && InitPlayersInTower();
}

// --- Who fights

void WorldStage::PlacePlayer(::Player& player) {
  // Without a level or a start point in it, the hero gets the default position and rotation.
  const auto start = EnemyMgr ? EnemyMgr->GetStartPoint() : std::nullopt;
  player.SetInitialRigidBodyPos(start ? start->position : Vec3{}, start ? start->rotation : Quat{});
  player.AddDirector();
}

// A friend's character brings its own awaken skills; the others use those of the user. The leading
// :: calls the free function of the same name, which this method would otherwise hide.
void WorldStage::AddPartyOptions(::Player& player) const {
  ::AddPartyOptions(player, account().SelectedCardFormationTID,
                    player.FriendCharData ? player.FriendCharData->ListAwakenSkillInfo
                                          : account().UserData->ListAwakenSkillData);
}

bool WorldStage::InitPlayer() {
  Player = GameSupport::CreatePlayer(GameSupport::GetGameSeleteCharUID(), false, false);
  if (!Player) return false;
  for (const eLayer layer : {eLayer::Enemy, eLayer::EnemyGate})
    Utility::SetPhysicsLayerCollision(eLayer::Player, layer);
  if (InGameCamera) InGameCamera->SetPlayer(Player);
  PlacePlayer(*Player);
  if (InGameCamera) InGameCamera->SetInitialDefaultMode();
  AddPartyOptions(*Player);
  return true;
}

// --- Its scenes

void WorldStage::ShowScenario(int32_t scenarioGroupId, const Callback<void()>& endCallback) {
  if (scenarioGroupId < 1 || !StageData || StageData->Difficulty >= 2 || !TellStory) return endCallback();
  Pause(true, false, nullptr, false);
  stop("Resume");
  for (const char* screen : {"GamePlayPanel", "GameStartPanel"}) HideScreen(screen);
  // The lambda keeps a copy of endCallback, since the caller's object may be gone when the story
  // ends.
  TellStory(scenarioGroupId, Callback<void()>(this, [endCallback] {
              HideScreen("GameOffPopup");  // the story leaves the stage covered
              endCallback();
            }));
}

void WorldStage::ChooseFirstCharacter() {
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::_1_1_Production);
  HideScreen("GameOffPopup");
  // This "Start" is the variant that InitStage registered for the choice. If it can't play, no
  // hero would ever be chosen, hence the way back to the lobby.
  if (!PlayDirector("Start", {this, &WorldStage::EndCharacterChoice})) GiveUp();
}

void WorldStage::EndCharacterChoice() {
  GameSupport::SendAnalyticsLogEvent(eAnalyticsLogType::_1_1_Production_Complete);
  account().CharSelete = false;
  if (!InitPlayer()) return GiveUp();
  // PostInit ran in Init, before this hero existed, so this step is made up for here. The chain
  // then goes on at the entrance, past the first story and the start scene.
  Player->InitAfterEnemyMgrInit();
  StartTimer();
  ShowPlayersEntrance();
}

void WorldStage::BeginIntro() {
  if (account().CharSelete) return ChooseFirstCharacter();
  StartTimer();
  if (account().ContinueStage && Player) Player->SetGoldCount(settings::getInt("SAVE_STAGE_PLAYER_GOLD_", 0));
  const int32_t story = StageData && !account().ContinueStage ? StageData->ScenarioID_BeforeStart : 0;
  // Hidden even if ShowScenario then finds nothing to tell; ShowPlayersEntrance shows the hero
  // again on either path.
  if (story >= 1 && Player) Player->object()->setActive(false);
  ShowScenario(story, {this, &WorldStage::EndBeforeStart});
}

void WorldStage::EndBeforeStart() {
  HideScreen("GameOffPopup");
  Director* intro = account().ContinueStage ? nullptr : GetDirector("Start");
  // A director without any duration counts as missing.
  if (!intro || intro->GetDuration() <= 0) return ShowPlayersEntrance();
  if (Player) Player->object()->setActive(false);
  PlayDirector("Start", {this, &WorldStage::ShowPlayersEntrance});
}

void WorldStage::ShowPlayersEntrance() {
  // Without StageData nothing can switch the entrance off, so it is shown unless a run is
  // continued.
  const bool isShown = !account().ContinueStage && (!StageData || StageData->ShowPlayerStartDrt != 0);
  if (Player) Player->object()->setActive(true);
  if (isShown && Player && Player->HasDirector("Start"))
    Player->PlayDirector("Start", {this, &WorldStage::EndIntro});
  else
    EndIntro();
}

// Puts the second story before the base class's EndIntro, which EndAfterStart calls.
void WorldStage::EndIntro() {
  const int32_t story = StageData && !account().ContinueStage ? StageData->ScenarioID_AfterStart : 0;
  ShowScenario(story, {this, &WorldStage::EndAfterStart});
}

void WorldStage::EndAfterStart() {
  Super::EndIntro();  // its music begins when all is told
  HideScreen("GameOffPopup");
  if (!Player) return;
  Player->object()->setActive(true);
  Player->ShowMesh(true);
  Player->OnGameStart();
  if (UIPlay) UIPlay->SetWidgetsAlpha(1, false);
  // The level's own camera setting goes first; the default mode is used when there is no level or
  // Apply returns false.
  if (InGameCamera && !(EnemyMgr && EnemyMgr->Camera.Apply(*InGameCamera, 0, false)))
    InGameCamera->SetDefaultMode();
  if (IsLesson)
    Player->OnMissionStart();
  else
    ShowScreen("GameStartPanel");
  const float comesIn = UIPlay ? UIPlay->ShowUI(0) : 0;
  // The enemies come 1 before the time ShowUI returns: 3 gives a delay of 2, while 0.5 or a
  // missing panel gives 0.
  callLater(&WorldStage::ActiveEnemyMgr, std::max(0.0f, comesIn - 1));
}

void WorldStage::ActiveEnemyMgr() {
  Moments(eMoment::Begins);
  if (!IsLesson) {
    TellMission();
    Pause(false, true, nullptr, true);
  }
  if (EnemyMgr && !OnlySkills) EnemyMgr->Active();  // else they wait until the hero has practised
}

void WorldStage::TellMission() const {
  // The first row present decides, even if its text is 0. A secret stage has StageData as well, so
  // it must be asked about before the plain stage.
  const int32_t mission = TowerStageData    ? TowerStageData->MissionDesc
                          : SecretQuestData ? SecretQuestData->MissionDesc
                          : StageData       ? StageData->MissionDesc
                                            : 0;
  if (UIPlay && mission > 0)
    UIPlay->ShowNotice(TextOf(mission), account().GameConfig->MissionStartNoticeDuration);
}

// --- Won

void WorldStage::ShowResultUI() {
  // A second call ends here, so the result is sent once for each Init.
  if (std::exchange(mShowResult_, true)) return;
  Super::ShowResultUI();
  Moments(eMoment::Won);
  if (Player) Player->PlayAniImmediate(eAnimation::Win, eFaceAnimation::WinIdle, 0);
  KeepVictoryLight();
  AskForResult();
}

// The result lies over the last shot of the victory, so its light stays on the hero.
void WorldStage::KeepVictoryLight() const {
  const auto* victory = Player ? dynamic_cast<TimelineDirector*>(Player->GetDirector("Win01")) : nullptr;
  const Light* light = victory ? victory->CharLight.get() : nullptr;
  if (!light || !InGameCamera) return;
  Director::ForgetPlaying();
  InGameCamera->SetPlayerLightPositionAndRotation(light->object()->worldPosition(),
                                                  light->object()->worldRotation().toEuler(), false);
}

void WorldStage::AskForResult() {
  const OnReceiveCallBack onAnswer(this, &WorldStage::OnNetGameResult);
  const Request::FailedCallBack onFailed(this, &WorldStage::LeaveUnanswered);
  // Must come before the check of StageData, which would send a floor without it to the lobby
  // unreported.
  if (TowerStageData) {
    Send_PktInfoArenaTowerGameEndReq(static_cast<uint32_t>(milliseconds(ProgressTime)), true, onAnswer)
        .OnFailed(onFailed);
    return;
  }
  if (!StageData) return ToLobby();
  // Before goldCount is read below, so that what the drops add to it is in the report.
  if (Player) DropItemMgr::Instance()->GiveAllTo(*Player);
  GameSupport::NoteRunSent();
  ReportVictory(Player ? Player->goldCount : 0, onAnswer).OnFailed(onFailed);
}

// Why it was refused has been told.
void WorldStage::LeaveUnanswered(RequestState) { ToLobby(); }

// Reached after an accepted victory or any defeat. A victory that is refused or unanswered goes to
// the lobby without it, so the flags and the saved stage stay as they were.
void WorldStage::ForgetRun() {
  account().CharSelete = false;
  account().ContinueStage = false;
  FSaveData::Instance()->EndStageData(StageId());
}

void WorldStage::OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  if (result != 0) return ToLobby();
  ForgetRun();
  if (!Player || !Player->HasDirector("Win01")) ChangeToFinishBGM(true);
  // The cast gives null for another kind of answer, and then no products are applied.
  if (const auto tower = std::dynamic_pointer_cast<PktInfoArenaTowerGameEndAck>(pktmsg);
      TowerStageData && tower) {
    account().ApplyProduct(tower->products_, false, false);
    account().ClearArenaTower();
  }
  HideScreen("GamePlayPanel");
  ShowScreen("GameResultPanel");
  const FManager* screens = FManager::Current();
  // If the panel didn't come up, nobody could close it and the chain would stop, so the next step
  // is called here.
  if (!screens || !screens->IsActiveUI("GameResultPanel")) OnEndResult();
}

void WorldStage::OnEndResult() {
  HideScreen("GameResultPanel");
  HideScreen("GameRewardPopup");
  PlayOr(GetDirector("EndMission"), {this, &WorldStage::EndMission});
}

void WorldStage::EndMission() {
  // The camera stays off through the story; EndScenario turns it on again only if a last cut-scene
  // follows.
  if (InGameCamera) InGameCamera->EnableCamera(false);
  HideScreen("GameRewardPopup");
  const int32_t story = TowerStageData || !StageData ? 0 : StageData->ScenarioID_EndMission;
  // Covers the stage while the camera is off. EndScenario hides it, also when ShowScenario skips
  // the story.
  if (story >= 1) ShowScreen("GameOffPopup");
  ShowScenario(story, {this, &WorldStage::EndScenario});
}

void WorldStage::EndScenario() {
  Director* last = GetDirector("AfterEndMission");
  if (last && InGameCamera) InGameCamera->EnableCamera(true);
  HideScreen("GameOffPopup");
  PlayOr(last, {this, &WorldStage::LoadLobby});
}

// --- Lost

void WorldStage::SendStageFailed() {
  ChangeToFinishBGM(false);
  // A fight can be lost with the hero still alive; one who has already fallen must not die twice.
  if (Player && Player->curHp > 0) Player->SetDie();
  if (EnemyMgr) EnemyMgr->ClearEnvObjects();
  ShowScreen("GameFailPanel");
  if (TowerStageData) {
    const OnReceiveCallBack onAnswer(this, &WorldStage::OnNetGameFail);
    const auto played = static_cast<uint32_t>(milliseconds(ProgressTime));
    Send_PktInfoArenaTowerGameEndReq(played, false, onAnswer).OnFailed({this, &WorldStage::LeaveLost});
    return;
  }
  // Unlike in the tower, no answer is awaited: the defeat goes on at once, with a null packet.
  Send_ReqStageEndFail(milliseconds(ProgressTime));
  OnNetGameFail(0, nullptr);
}

// It is lost, whatever the server says to it.
void WorldStage::LeaveLost(RequestState) { OnNetGameFail(0, nullptr); }

// Both parameters are ignored, which is why callers may pass null. GameFailPanel isn't hidden here
// and stays up during the delay before the lobby.
void WorldStage::OnNetGameFail(int32_t /*result*/, std::shared_ptr<PktMsgType> /*pktmsg*/) {
  ForgetRun();
  HideScreen("GamePlayPanel");
  callLater(&WorldStage::ToLobby, 5);
}
