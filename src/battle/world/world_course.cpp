// How a battle is set up, keeps its clocks, waits, and ends at the lobby's door.

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "assets/effects/HUDResMgr.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/Screens.h"
#include "core/input/BaseCustomInput.h"
#include "engine/store/settings.h"
#include "screens/Director.h"
#include "screens/UILoadingPopup.h"
#include "state/GameInfo.h"

// --- Screens. Those that a kind of battle lacks are left out.

void World::ShowScreen(const char* name, bool withAnimation) {
  if (FManager* screens = FManager::Current()) screens->ShowUI(name, withAnimation);
}
void World::HideScreen(const char* name) {
  FManager* screens = FManager::Current();
  if (screens && screens->IsActiveUI(name)) screens->HideUI(name);
}

// --- Set-up

void World::Init(int32_t tableId, eSTAGETYPE stageType) {
  InvinciblePlayer = false;
  EnableDamage = true;
  InGameCamera = scenes::findOfType<::InGameCamera>();
  if (!ProjectileMgr) ProjectileMgr = object()->getOrAdd<::ProjectileMgr>();
  if (UIPlay) UIPlay->object()->setActive(true);
  IsPause = IsEndGame = ProcessingEnd = IsBossDead = false;
  ListPlayer.clear();
  // Only graphic level 2 and above gets post effects; levels 0 and 1 go without.
  if (InGameCamera) InGameCamera->EnablePostEffects(FSaveData::Instance()->Graphic > 1);
  DieMonsterCount = 0;
  // A test scene serves as the enemy manager itself. Init stops there, so stage data, clear mode
  // and both clocks keep the values they had.
  if (TestScene) {
    EnemyMgr = TestScene;
    return;
  }
  HideScreen("GameOffPopup");
  IsTimeLimit = false;
  StageType = stageType;
  // A tower battle isn't looked up in the stage table and keeps the type that the caller passed.
  // For other ids from 1 up, the table's type replaces it.
  if (tableId >= 1 && stageType != eSTAGETYPE::STAGE_TOWER) {
    StageData = account().GetStageData(tableId);
    if (!StageData) return log::error("There is no stage {0}", tableId);
    StageType = static_cast<eSTAGETYPE>(StageData->StageType);
    ClearMode = static_cast<eClearMode>(StageData->ClearCondition);
    StageInfoType = account().GetStageClearData(StageData->ID) ? eStageInfoType::Clear : eStageInfoType::New;
    // In MonsterCount mode ConditionValue isn't a time, so it sets no limit. In the other modes a
    // value of 90 makes a limit of 90 seconds, and 0 means none.
    IsTimeLimit = ClearMode != eClearMode::MonsterCount && StageData->ConditionValue >= 1;
  }
  const bool continues = account().ContinueStage;
  ProgressTime = continues ? settings::getFloat("SAVE_STAGE_PROGRESS_TIME_", 0) : 0;
  // GameTime has three possible starts: the saved time of a continued stage, the limit itself (90
  // counts down from 90), or 0 to count up. ProgressTime runs upward in each case, so it tells how
  // long the battle took.
  GameTime = continues                  ? settings::getFloat("SAVE_STAGE_TIME_", 0)
             : StageData && IsTimeLimit ? static_cast<float>(StageData->ConditionValue)
                                        : 0;
}

void World::PostInit() {
  if (EnemyMgr) EnemyMgr->Init();
  DropItemMgr::Instance()->LoadDropItems();
  HUDResMgr::Instance()->LoadHUD();
  EffectManager::Instance()->LoadEffs();
  if (!account().CharSelete) {
    // With an empty ListPlayer the single Player stands in for it. The loop walks a copy, so a
    // player's set-up may change ListPlayer without upsetting the walk.
    for (::Player* player : ListPlayer.empty() ? std::vector{Player} : ListPlayer)
      if (player) player->InitAfterEnemyMgrInit();
  }
  if (UIPlay && ClearMode == eClearMode::MonsterCount) UIPlay->UpdateMonsterCount(0, ClearConditionValue);
  SoundManager::Instance()->PlayAmbienceSnd(mAmbienceSnd_, 1, true);  // from the first sight of the place
  Moments(eMoment::Prepared);
}

// --- Sound

void World::LoadMusic(const std::string& bgm, const std::string& ambience) {
  const auto load = [](const std::string& name) {
    // An empty name gives a null clip; EndIntro tests for that before it plays the music.
    return name.empty() ? nullptr : ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", "Sound/" + name);
  };
  mBgm_ = load(bgm);
  mAmbienceSnd_ = load(ambience);
}

void World::EndIntro() {
  if (mBgm_) SoundManager::Instance()->PlayBgm(mBgm_, 1, true);
}

void World::ChangeToFinishBGM(bool win) {
  constexpr int32_t kDefeat = 2001, kVictory = 2002;
  SoundManager* sounds = SoundManager::Instance();
  sounds->StopBgm();
  sounds->PlayBgm(win ? kVictory : kDefeat, 1, true);
  sounds->StopAmbienceSnd();
}

// --- The clock

void World::StartTimer() {
  // Two running clocks would count each step twice, so the old one is stopped before the new one
  // starts.
  mCrTimer_.stop();
  mCrTimer_ = start(UpdateTimer());
}

void World::ShowTime() const {
  const bool withMilliseconds =
      StageData && (StageType == eSTAGETYPE::STAGE_TIMEATTACK || StageData->ConditionValue >= 1);
  if (UIPlay) UIPlay->UpdateTime(GameTime, withMilliseconds, IsTimeLimit);
}

Routine World::UpdateTimer() {
  ShowTime();
  while (!IsEndGame) {
    co_await nextPhysicsStep();
    // The battle may have been paused or ended during the wait. A paused step counts on neither
    // clock.
    if (IsPause || IsEndGame) continue;
    // Slow motion slows both clocks too: at a time scale of 0.5 a step adds half its length.
    const float passed = time::kPhysicsStep * time::scale();
    ProgressTime += passed;
    if (ClearMode == eClearMode::MonsterCount || ClearConditionValue < 1) {
      GameTime += passed;
    } else {
      // Held at 0, so that the panel never shows a negative time: 0.01 left minus a step of 0.02
      // gives 0. The event goes out again on each further step until IsEndGame ends the loop.
      GameTime = std::max(0.0f, GameTime - passed);
      if (GameTime <= 0)
        EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_END_TIMER, nullptr);
    }
    ShowTime();
  }
}

// --- Waiting

void World::ShowGamePlayUI(int32_t aniIndex, Unit* exceptUnit) {
  Pause(true, false, exceptUnit, false);
  restart("Resume", ResumeAfter(UIPlay ? UIPlay->ShowUI(aniIndex) : 0, false));
}

Routine World::ResumeAfter(float duration, bool withoutUIPlayWidgetAlpha) {
  co_await seconds(duration);
  if (IsPause) Pause(false, true, nullptr, withoutUIPlayWidgetAlpha);
}

// --- Back to the lobby

void World::ToLobby() {
  Director::ForgetPlaying();
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput)
    input->InverseXAxis = input->InverseYAxis = false;
  ShowScreen("GameOffPopup", false);
  HideScreen("GameFailPanel");
  HideScreen("GamePlayPanel");
  SetGameSpeed(GameSpeed);  // a battle that stands still would never get there
  start(ReturnToLobby());
}

Routine World::ReturnToLobby() {
  co_await seconds(0.1f);
  // Held as a Ref, so that the wait below ends if the screens are destroyed meanwhile.
  const Ref<FManager> screens = FManager::Current();
  while (screens && screens->IsActiveUI("MessagePopup")) co_await nextFrame();  // why a result wasn't taken
  if (Player) Player->DeactivateDirector("Die");
  LoadLobby();
}

void World::LoadLobby() {
  constexpr int32_t kNoStage = -1;
  time::setScale(1);
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::StageToLobby), kNoStage);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}
