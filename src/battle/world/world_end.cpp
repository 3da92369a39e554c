// How a battle ends: the last blow in slow motion, what lies about flies to the hero, and she stands there as
// somebody who has lit a lamp.

#include "assets/audio/VoiceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BattleArea.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "requests/stages.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

static BaseCustomInput* controls() { return AppMgr::Instance()->CustomInput; }

bool World::CheckWinGame(eEventType eventType) const {
  using enum eEventType;
  const bool isTimed =
      StageType == eSTAGETYPE::STAGE_TIMEATTACK || (StageData && StageData->ConditionValue >= 1);
  // A special stage without a time condition is won only by EVENT_RACE_SUCCESS. With a
  // ConditionValue of 60 it counts as timed and falls to the rule below, like the other stages.
  // Whatever isn't a win here, such as the timer running out, makes EndGame report a defeat.
  if (!isTimed && StageType == eSTAGETYPE::STAGE_SPECIAL) return eventType == EVENT_RACE_SUCCESS;
  return eventType == EVENT_GAME_ALL_ENEMY_DEAD || eventType == EVENT_GAME_ENEMY_BOSS_DIE;
}

void World::EndGame(eEventType eventType) {
  if (IsEndGame) return;
  if (controls()) controls()->ShowCursor(true);
  // Ends the clock's loop and keeps further melee and projectile hits out. It is set before the
  // calls below, so that an event they raise can't enter this method's body again.
  IsEndGame = true;
  EndedBy = eventType;
  if (ProjectileMgr) ProjectileMgr->DestroyAllProjectile(false);
  if (InGameCamera)
    InGameCamera->SetFixedMode(InGameCamera->object()->worldPosition(),
                               InGameCamera->object()->worldRotation().toEuler(), InGameCamera::DEFAULT_FOV,
                               false);
  mCrTimer_.stop();
  if (Player) {
    if (Player->Input) Player->Input->Pause(true);
    Player->ClearEnemyNavigators();
    Player->ClearGateNavigator();
    Player->ClearOtherObjectNavigator();
    Player->OnGameEnd();
  }
  if (CheckWinGame(eventType)) {
    constexpr float kSlow = 0.2f;
    // Slow motion stands in where the boss's death brings no duration of its own. OnEvent must
    // therefore set mBossDieDuration_ before it calls EndGame.
    if (mBossDieDuration_ <= 0) time::setScale(kSlow);
    HideScreen("GamePlayPanel");
    start(Win());
    return;
  }
  if (Player) Player->HideAllClone();
  SendStageFailed();
}

Routine World::Win() {
  if (Director* ultimate = Player ? Player->GetDirector("USkill01") : nullptr; ultimate && !ultimate->isEnd)
    ultimate->ForceQuit();
  if (mBossDieDuration_ <= 0) {
    co_await seconds(2 * 0.2f);  // two seconds, as slow as they are
    time::setScale(1);
  }
  if (Player) Player->OnEndGame();
  // Takes off the frame that OnEvent added: a death of 1.5 seconds is stored as about 1.5167 and
  // waited for as 1.5.
  co_await seconds(mBossDieDuration_ - 1 / 60.0f);

  // Drops are gathered and scenery is cleared behind GameOffPopup, which gets 0.1 seconds to come
  // up first.
  ShowScreen("GameOffPopup", false);
  co_await seconds(0.1f);
  if (EnemyMgr) {
    EnemyMgr->CollectDropItem();
    EnemyMgr->ClearEnvObjects();
  }
  HideScreen("GameOffPopup");
  HideScreen("GamePlayPanel");
  ShowVictory();
}

void World::ShowVictory() {
  time::setScale(1);
  Director* victory = Player ? Player->GetDirector("Win01") : nullptr;
  // Without a Player there is no victory director either, so this return also guards the lines
  // below and Pose, which use Player unchecked.
  if (!victory) return ShowResultUI();
  Pose();
  ChangeToFinishBGM(true);
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::Success, Player->tableId, -1);
  Player->PlayDirector("Win01", {}, {this, &World::ShowResultUI});
  start(SkipVictory(victory));
}

Routine World::SkipVictory(Ref<Director> victory) {
  while (victory && !victory->isEnd) {
    if (controls() && controls()->GetButtonDown(BaseCustomInput::eKeyKind::Select)) {
      victory->SetTime(victory->GetDuration());
      ShowResultUI();
      co_return;
    }
    co_await nextFrame();
  }
}

// Where she is seen well: in the middle of the place, or where the boss came.
void World::Pose() {
  if (!Player->isGrounded)
    Player->SetInitialPosition(Player->posOnGround, Player->object()->worldRotation(), Player->scale);
  if (Player->aniEvent) Player->aniEvent->StopEffects();
  if (Player->actionSystem) Player->actionSystem->CancelCurrentAction();
  Player->StopStepForward();
  Player->PlayAniImmediate(eAnimation::Idle01);

  Vec3 place = Player->object()->worldPosition();
  Quat turn = Player->object()->worldRotation();
  // A zero position stands for no boss place. Later choices override earlier ones: the area's
  // centre below wins over the boss's place, and that wins over where the hero stands now.
  if (UseBossSpawnPosition && BossSpawnPosition != Vec3{}) {
    place = BossSpawnPosition;
    turn = BossSpawnRotation;
  }
  const auto* level = dynamic_cast<const BattleAreaManager*>(EnemyMgr.get());
  const BattleArea* area = level ? level->GetCurrentBattleArea() : nullptr;
  if (const SceneObject* center = area ? area->center.get() : nullptr) {
    place = center->worldPosition();
    turn = center->worldRotation();
  }
  // Only x and z come from the chosen place. A centre at height 3 over ground at 0 still puts her
  // at 0, so she doesn't hang in the air.
  Player->SetInitialPosition({place.x, Player->posOnGround.y, place.z}, turn, Player->scale);
}

void World::ShowResultUI() {
  if (controls()) controls()->ShowCursor(true);
}

// --- What becomes of it

Request World::ReportVictory(int32_t coins, const OnReceiveCallBack& onAnswer) {
  // StageData is used unchecked from here on, so this may be called only for a battle whose stage
  // was found.
  Mission01 = CheckStageMission(0, StageData->Mission_00);
  Mission02 = CheckStageMission(1, StageData->Mission_01);
  Mission03 = CheckStageMission(2, StageData->Mission_02);
  // An account value of 5 with a stage cap of 3 becomes 3, and that is both kept and sent.
  account().MaxNormalBoxCount = std::min(account().MaxNormalBoxCount, StageData->N_DropMaxCnt);
  // CLEARED, a mission already on record, counts as done just as CLEAR does.
  const auto isDone = [](EMissionClearStatus mission) { return mission != EMissionClearStatus::FAIL; };
  constexpr int32_t kMostCoins = 65535;  // that travel
  return Send_ReqStageEnd(StageData->ID, account().SeleteCharUID, milliseconds(ProgressTime),
                          std::min(coins, kMostCoins), account().MaxNormalBoxCount, isDone(Mission01),
                          isDone(Mission02), isDone(Mission03), onAnswer);
}
