/*
 * Leads the shooting gallery from its intro to its result. Init checks and sets up the place,
 * EndIntro brings up the screen and the throwers, and GameStart follows two seconds later with
 * clock, targets and shooting. The ThrowingManager then runs the round and calls OnTimeUp, which
 * compares the panel's points with the stage's condition and finishes. The methods after Init use
 * the panel, the hero and the ThrowingManager unchecked, because Init gives up before the intro if
 * one is missing.
 */
#include "minigames/gallery/WorldThrowShooting.h"

#include "assets/audio/SoundManager.h"
#include "battle/player/Player.h"
#include "battle/world/factory.h"
#include "core/util/field_of_view.h"
#include "minigames/gallery/ThrowingManager.h"
#include "minigames/gallery/UIShootingModePanel.h"
#include "minigames/result/UIBikeModeResultPopup.h"
#include "screens/Director.h"

REGISTER_CLASS(WorldThrowShooting)

UIShootingModePanel* WorldThrowShooting::Panel() const {
  return dynamic_cast<UIShootingModePanel*>(UIGame.get());
}

std::span<const BattleWorld::OwnEffect> WorldThrowShooting::GetOwnEffects() const {
  static constexpr const char* kTargetHit = "Effect/Monster/prf_fx_monster_ondrel_hit_01.prefab";
  // The numbers are those ThrowObj plays by: 0 to 3 for a hit, by the row's EffectType, and 4 for
  // a miss. The table is static because the caller gets only a view of it.
  static constexpr OwnEffect kEffects[] = {{0, kTargetHit, 10},
                                           {1, kTargetHit, 10},
                                           {2, "Effect/Background/prf_fx_minigame_ball_01_hit.prefab", 10},
                                           {3, "Effect/Background/prf_fx_minigame_ball_02_hit.prefab", 10},
                                           {4, "Effect/Background/prf_fx_minigame_missed.prefab", 10}};
  return kEffects;
}

static void place(SceneObject* object, const SceneObject& at) {
  object->setWorldPosition(at.worldPosition());
  object->setWorldRotation(at.worldRotation());
}

void WorldThrowShooting::Init(int32_t tableId, eSTAGETYPE stageType) {
  constexpr int32_t kDorvane = 3;
  Super::Init(tableId, stageType);
  const ThrowingManager* throws = ThrowingManager::Instance();
  // Has to come before the ThrowingManager's own Init, which uses kThrowBeziersRoot without a
  // check.
  if (!StageData || !kStartTransform || !Panel() || !throws || !throws->kThrowBeziersRoot) return GiveUp();
  if (Camera* camera = Camera::main())  // else its targets would pass beside the rings
    camera->fieldOfView = Utility::GetFittingFOV(*camera, camera->fieldOfView);
  for (const auto& [key, name] : {std::pair{"ShootingStart", "drt_minigame_shooting_start_dorvane"},
                                  {"GameFailed", "drt_minigame_shooting_fail_dorvane"},
                                  {"GameSuccess", "drt_minigame_shooting_clear_dorvane"}}) {
    Director* scene = GameSupport::CreateDirector(name);
    if (scene) place(scene->object(), *kStartTransform);
    AddDirector(key, scene);
  }
  LoadMusic(StageData->BGM, StageData->AmbienceSound);
  ::Player* hero = SeatCharacter(kDorvane);
  if (!hero) return GiveUp();
  place(hero->object(), *kStartTransform);
  ThrowingManager::Instance()->Init();
  PostInit();
  // Without a cut-scene nothing would call EndIntro later and the game would never begin, so it is
  // called directly.
  if (!PlayDirector("ShootingStart", {this, &WorldThrowShooting::EndIntro})) EndIntro();
}

void WorldThrowShooting::EndIntro() {
  constexpr int32_t kBegins = 74;
  constexpr float kReady = 2;  // seconds
  Super::EndIntro();
  Player->PlayAniImmediate(eAnimation::ThrowIdle);
  ShowScreen("GameStartPanel");
  SoundManager::Instance()->PlayUISnd(kBegins);
  Panel()->SetUIActive(true, true);
  ThrowingManager::Instance()->ThrowMiniGameStart(Player, Panel());
  // The clock starts only in GameStart; this fills in the time for the two seconds until then.
  ShowClock();
  callLater(&WorldThrowShooting::GameStart, kReady);
}

void WorldThrowShooting::GameStart() {
  // The throwing routine goes by the remaining time, so the clock is started before it. Shots
  // count for nothing until the panel is told as well.
  StartClock();
  ThrowingManager::Instance()->GameStart();
  Panel()->ShootingGameStart();
}

void WorldThrowShooting::ShowClock() {
  Panel()->UpdateTime(TimeSpan::fromSeconds(ThrowingManager::Instance()->RemainTime()));
}

void WorldThrowShooting::OnTimeUp() {
  const int32_t score = Panel()->CurrentScore();
  // Reaching the condition exactly is enough: 1000 points win where 1000 are asked.
  const bool won = score >= StageData->ConditionValue;
  Player->stopRoutines();  // the way back from her last shot would go on in the scene
  ChangeToFinishBGM(true);
  Panel()->SetUIActive(false, false);
  // The pieces follow from the score whether it is won or lost; at a rate of 0.5, 1000 points
  // would give 500. The result comes after 3 seconds.
  Finish(won, toInt(kScoreRate * static_cast<float>(score)), won ? "GameSuccess" : "GameFailed", 3);
}

void WorldThrowShooting::ShowResult(bool won, const GamePrize& prize) {
  constexpr int32_t kWon = 75, kLost = 76;
  SoundManager::Instance()->PlayUISnd(won ? kWon : kLost);
  // The points are read from the panel again, so it must not have been shown anew since the round,
  // which would set them to zero. A lost game shows neither points nor prize.
  won ? BikeModeResultPopup::ScoreResultShot(true, Panel()->CurrentScore(), prize)
      : BikeModeResultPopup::Show(false, 0, {});
}
