/*
 * Leads the player out of one battle area and on to the next in two halves that hand over through
 * a flag. The entry, set off by a trigger contact or by a box search in the physics step, takes
 * the player's input away and crosses in the way that PortalType names. Each way ends in the
 * entry's Arrive, which raises PortalEntryEnd and calls the exit. The exit's routine waits for
 * that flag, may show a story, and then gives input back and hides the old area. Init has to come
 * first on both sides, as it links them and lowers their one-time guards.
 */
#include "battle/world/PortalEntry.h"

#include "battle/actions/ActionSystem.h"
#include "battle/cutscene/PlayOr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BattleArea.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/WorldStage.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(PortalEntry)
REGISTER_CLASS(PortalExit)

// A clone that runs ahead doesn't lead its owner across.
static Player* playerOf(const Collider& other) {
  Player* player = other.object()->tag == "Player" ? other.object()->get<Player>() : nullptr;
  return player && !player->isClone ? player : nullptr;
}

// A story or a cut-scene, and then what follows; at once when there is nothing to show.
static void tell(PortalEntry::EScenarioType type, int32_t scenarioId, const std::string& directorPath,
                 const Callback<void()>& next) {
  if (type == PortalEntry::EScenarioType::SCENARIO) {
    auto* stage = dynamic_cast<WorldStage*>(World::Instance());
    return stage ? stage->ShowScenario(scenarioId, next) : next();
  }
  Director* director = GameSupport::CreateDirector(directorPath);
  if (director) director->Init(nullptr);
  PlayOr(director, next);
}

// --- The way in

void PortalEntry::Init(BattleArea* battleArea, PortalExit* exit) {
  mBattleArea_ = battleArea;
  mExit_ = exit;
  mbPlayerOnTrigger_ = false;
  const World* world = World::Instance();
  // Only a crossing by cut-scene needs a director made beforehand. The hero's icon name is added
  // in lower case, so "Bridge" and "Velsa" give "Bridge_velsa". If none comes of it,
  // PlayAcrossDirector teleports instead.
  if (PortalType != EType::ACROSS || AcrossType != EAcrossType::DIRECTOR || !world || !world->Player) return;
  mDirector_ = GameSupport::CreateDirector(AcrossDirectorPath + "_" + lowerCase(world->Player->IconName));
  if (mDirector_) mDirector_->Init(nullptr);
}

void PortalEntry::onTriggerBegin(Collider& other) {
  if (Player* player = playerOf(other)) PlayerOnTrigger(*player);
}

void PortalEntry::onPhysicsStep() {
  const auto* box = get<BoxCollider>();
  if (mbPlayerOnTrigger_ || !mExit_ || !box) return;
  for (const Collider* found : physics::inBox(object()->worldPosition(), box->size() * 0.5f,
                                              object()->worldRotation(), Utility::bit(eLayer::Player)))
    if (Player* player = playerOf(*found)) return PlayerOnTrigger(*player);
}

void PortalEntry::PlayerOnTrigger(Player& player) {
  // The trigger and the search in the physics step can both report the player; the exchange lets
  // the first one through and stops the rest until Init lowers the flag.
  if (!mExit_ || std::exchange(mbPlayerOnTrigger_, true)) return;
  PortalEntryEnd = false;
  mPlayer_ = &player;
  player.HideBattleAreaNavigator();
  // Input and ray-cast collision stay off for the whole crossing. ExitPortal turns both on again,
  // so a new way across must end in Arrive or the player stays without control.
  if (player.Input) player.Input->Pause(true);
  player.EnableRayCastCol(false);
  if (player.actionSystem) player.actionSystem->CancelCurrentAction();
  // Follow mode steps in only when Apply returns false.
  if (BattleCamera() &&
      !Camera.Apply(*BattleCamera(), Camera.CameraMode == eCameraMode::SIDE ? 0.2f : 0, false))
    BattleCamera()->SetFollowPlayerMode({0, 2, -3}, {0, 0.7f}, 0.1f);
  for (SceneObject* thing : ActivePrefabs)
    if (thing) thing->setActive(true);
  for (SceneObject* thing : DeactivePrefabs)
    if (thing) thing->setActive(false);
  player.PlayAniImmediate(eAnimation::Idle01);

  switch (PortalType) {
    case EType::NONE: return TeleportToExitPos();
    case EType::SCENARIO:
      return tell(ScenarioType, ScenarioId, ScenarioDirectorPath, {this, &PortalEntry::TeleportToExitPos});
    case EType::ACROSS:
      if (AcrossType == EAcrossType::DIRECTOR) return PlayAcrossDirector();
      start(AcrossByAni());
      return;
    case EType::JUMP: start(PlayJumpAction()); return;
  }
}

// WaitForPlayer polls this flag. If the exit's trigger was touched on the way, its routine is
// waiting already, and the exit's own guard makes the call here do nothing.
void PortalEntry::Arrive() {
  PortalEntryEnd = true;
  if (mExit_ && mPlayer_) mExit_->Arrive(*mPlayer_);
}

void PortalEntry::TeleportToExitPos() {
  if (!mPlayer_->isGrounded) mPlayer_->SetFallingRigidBody(true);
  mPlayer_->SetInitialPosition(mExit_->object()->worldPosition(), mExit_->object()->worldRotation(),
                               mPlayer_->scale);
  Arrive();
}

// --- By a cut-scene

void PortalEntry::PlayAcrossDirector() {
  // A missing or empty cut-scene falls back to the plain teleport, so the player still gets to
  // Arrive.
  if (!mDirector_ || mDirector_->GetDuration() <= 0) return TeleportToExitPos();
  mPlayer_->SetDieRigidbody();
  mPlayer_->EnableBoneFace();
  PlayOr(mDirector_, {this, &PortalEntry::EndAcrossDirector});
}

void PortalEntry::EndAcrossDirector() {
  mPlayer_->SetGroundedRigidBody();
  mPlayer_->EnableDefaultFace();
  // The body and face are back to normal at once, but input stays paused for at least these 1.2
  // seconds more.
  callLater(&PortalEntry::Arrive, 1.2f);
}

// --- By an animation, or in a jump

void PortalEntry::TakeHands(bool taken) {
  const World* world = World::Instance();
  if (world && world->UIPlay) world->UIPlay->SetWidgetsAlpha(taken ? 0 : 1, true);
  if (BattleCamera()) BattleCamera()->SkipCollisionWall = taken;
  if (taken) return mPlayer_->SetDieRigidbody();
  mPlayer_->SetGroundedRigidBody();
  if (BattleCamera()) BattleCamera()->StopTurnToTarget();
  mPlayer_->PlayAniImmediate(eAnimation::Idle01);
}

// Root motion carries the player over, so nothing puts it on the exit's position afterwards. The
// static flag goes up only once the player stands on the ground.
Routine PortalEntry::AcrossByAni() {
  while (!mPlayer_->isGrounded) co_await nextFrame();
  IsAcrossByAniPlaying = true;
  TakeHands(true);
  if (AcrossStartPos)
    mPlayer_->SetInitialPosition(AcrossStartPos->worldPosition(), AcrossStartPos->worldRotation(),
                                 mPlayer_->scale);
  if (BattleCamera())
    BattleCamera()->TurnToTarget(mPlayer_->object()->worldPosition() + mPlayer_->object()->forward(), 1,
                                 true);
  AniEvent* animations = mPlayer_->aniEvent;
  if (animations) animations->StartRootMotion(true);
  co_await endOfFrame();
  const float length = mPlayer_->PlayAniImmediate(AcrossAni);
  // Time is counted in physics steps: the loop ends with the first step that reaches the
  // animation's length, and at once for a length of 0.
  for (float t = 0; t < length; t += time::kPhysicsStep) co_await nextPhysicsStep();
  if (animations) animations->EndRootMotion();
  IsAcrossByAniPlaying = false;
  TakeHands(false);
  Arrive();
}

Routine PortalEntry::PlayJumpAction() {
  while (!mPlayer_->isGrounded) co_await nextFrame();
  TakeHands(true);
  const Vec3 from = object()->worldPosition(), to = mExit_->object()->worldPosition();
  mPlayer_->SetInitialPosition(from, mPlayer_->object()->worldRotation(), mPlayer_->scale);
  mPlayer_->LookAtTarget(to);
  if (BattleCamera()) BattleCamera()->TurnToTarget(from + mPlayer_->object()->forward(), 2, true);
  const auto jump = std::make_shared<ActionParamAcrossJump>();
  jump->PortalEntry = this;
  jump->EndPos = to;
  jump->Duration = JumpTime;
  mPlayer_->CommandAction(eActionCommand::Jump, jump);
  // Asks for the current action anew on each call, so the wait ends when the jump is over and also
  // when another action takes its place.
  const auto jumps = [this] {
    const ActionBase* action = mPlayer_->actionSystem->peek();
    return action && action->isPlaying && action->actionCommand == eActionCommand::Jump;
  };
  // If the jump didn't start, nothing would carry the player over. It is put on the end point, the
  // loop below ends at once, and the arrival goes on as usual.
  if (!jumps()) mPlayer_->SetInitialPosition(to, mPlayer_->object()->worldRotation(), mPlayer_->scale);
  while (jumps()) co_await nextFrame();
  TakeHands(false);
  Arrive();
}

// --- The way out

void PortalExit::Init(BattleArea* battleArea, PortalEntry* entry) {
  mBattleArea_ = battleArea;
  mEntry_ = entry;
  isLeaving_ = false;
}

void PortalExit::onTriggerBegin(Collider& other) {
  if (Player* player = playerOf(other)) Arrive(*player);
}

void PortalExit::Arrive(Player& player) {
  // Both the exit's trigger and the entry's Arrive lead here, but only one routine may run per
  // Init.
  if (std::exchange(isLeaving_, true)) return;
  mPlayer_ = &player;
  start(WaitForPlayer());
}

// May start while the player is still crossing; the loop then holds the story and the return of
// control back until the entry is done. The movement axis is locked only for a side camera and
// freed for the others.
Routine PortalExit::WaitForPlayer() {
  while (!mEntry_ || !mEntry_->PortalEntryEnd) co_await nextFrame();
  const bool isLine = Camera.CameraMode == eCameraMode::SIDE;
  mPlayer_->SetLockAxis(isLine ? Camera.CameraSideSetting.LockAxis : Unit::eAxisType::None);
  const Callback<void()> leave(this, &PortalExit::ExitPortal);
  UseScenario ? tell(ScenarioType, ScenarioId, ScenarioDirectorPath, leave) : leave();
}

void PortalExit::ExitPortal() {
  if (mPlayer_->actionSystem) mPlayer_->actionSystem->CancelCurrentAction();
  mPlayer_->EnableRayCastCol(true);
  mPlayer_->SetGroundedRigidBody();
  if (mPlayer_->Input) mPlayer_->Input->Pause(false);
  if (BattleCamera() && !Camera.Apply(*BattleCamera(), 0, true))
    BattleCamera()->SetDefaultMode(InGameCamera::DEFAULT_CAMERA_DISTANCE, InGameCamera::DEFAULT_CAMERA_LOOKAT,
                                   false);
  // Before the player looks for the way on: it would lead back through here.
  mBattleArea_->object()->setActive(false);
  mBattleArea_->ShowPortal(false);
  mPlayer_->SetAutoMove(true);
}
