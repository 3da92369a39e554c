/*
 * Leads the race from loading to result. Init checks the stage, loads the track and plays the
 * opening; EndIntro seats the hero and starts the play screen, which later calls OnRaceSuccess or
 * OnRaceFailed. Both stop the bike, move the closing scene to it and hand the outcome to Finish.
 * ShowResult relies on livesLeft_, which a win stores before that.
 */
#include "minigames/race/WorldBike.h"

#include "assets/ResourceMgr.h"
#include "battle/player/Player.h"
#include "battle/world/factory.h"
#include "minigames/race/RaceGameManager.h"
#include "minigames/race/RaceRider.h"
#include "minigames/race/UIBikeRaceModePanel.h"
#include "minigames/result/UIBikeModeResultPopup.h"
#include "screens/Director.h"

REGISTER_CLASS(WorldBike)

UIBikeRaceModePanel* WorldBike::Panel() const { return dynamic_cast<UIBikeRaceModePanel*>(UIGame.get()); }

std::span<const BattleWorld::OwnEffect> WorldBike::GetOwnEffects() const {
  // Static, because the span that is returned only points at it.
  static constexpr OwnEffect kEffects[] = {
      {0, "Effect/Character/prf_fx_race_coin_get.prefab", 20},
      {1, "Effect/Background/prf_fx_envobject_explosion_racebridge_barricade.prefab", 11},
      {2, "Effect/Character/prf_fx_race_heart_get.prefab", 3}};
  return kEffects;
}

// --- Set-up

void WorldBike::Init(int32_t tableId, eSTAGETYPE stageType) {
  constexpr int32_t kVelsa = 1;
  Super::Init(tableId, stageType);
  // LoadTrack comes last: it reads StageData, and nothing is loaded for a stage that fails the
  // other checks.
  if (!StageData || StageData->ConditionValue < 1 || !kRider || !Panel() || !LoadTrack()) return GiveUp();
  for (const auto& [key, name] : {std::pair{"Race_Start", "drt_race_start_velsa"},
                                  {"Race_Failed", "drt_race_fail_velsa"},
                                  {"Race_Success", "drt_race_clear_velsa"}})
    AddDirector(key, GameSupport::CreateDirector(name));
  LoadMusic(StageData->BGM, StageData->AmbienceSound);
  Panel()->InitComponent();  // while the camera stands where the race is seen from
  ClearConditionValue = Panel()->ClearConditionValue = StageData->ConditionValue;
  if (::Player* hero = SeatCharacter(kVelsa)) {
    hero->ShowWeapon(false);
    mRaceMgr->SetPlayer(kRider);
  }
  kRider->object()->setActive(false);
  PostInit();
  // When PlayDirector gives false, EndIntro is called here, or the bike hidden above would not
  // appear.
  if (!PlayDirector("Race_Start", {this, &WorldBike::EndIntro})) EndIntro();
}

bool WorldBike::LoadTrack() {
  mRaceMgr = ResourceMgr::CreateFromAssetBundle<RaceGameManager>(
      "background", "BackGround/StageLevel/" + StageData->LevelPB + ".prefab");
  return mRaceMgr;
}

void WorldBike::EndIntro() {
  Super::EndIntro();
  ShowScreen("GameStartPanel");
  // The hero has to be seated before StartRaceMode, whose idle animation needs one. The panel is
  // shown before it, too, since onShown clears _started.
  kRider->Seat(Player);
  kRider->object()->setActive(true);
  Panel()->SetUIActive(true, true);
  Panel()->StartRaceMode();
  StartClock();
}

// --- How it goes

void WorldBike::Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha) {
  Super::Pause(pause, withTimeScale, exceptUnit, withoutUIPlayWidgetAlpha);
  // After the end the sound stays paused, even when a pause is lifted.
  if (kRider && kRider->isShown()) kRider->PlayMoveAudio(pause || IsEndGame);
}

void WorldBike::OnRaceSuccess() {
  if (IsEndGame) return;
  livesLeft_ = Panel()->CurHp();
  Stop("Race_Success");
  // 30 coins with 3 lives left count as 90.
  Finish(true, Panel()->CurCoins() * livesLeft_, "Race_Success", 1);
}

void WorldBike::OnRaceFailed() {
  if (IsEndGame) return;
  Stop("Race_Failed");
  Finish(false, 0, "Race_Failed", 3);
}

// The last scene plays where the bicycle stands, with nothing in the way.
void WorldBike::Stop(const char* cutScene) {
  // EndGame first puts a jumping bike down, so the scene gets a place on the ground.
  kRider->EndGame();
  mRaceMgr->object()->setActive(false);
  if (const Director* scene = GetDirector(cutScene))
    scene->object()->setWorldPosition(kRider->object()->worldPosition());
}

void WorldBike::ShowResult(bool won, const GamePrize& prize) {
  BikeModeResultPopup::Show(won, won ? livesLeft_ : 0, prize);
}
