/*
 * Walks or runs a unit where the stick points, for as long as it is pushed. OnUpdating only swaps
 * the param, and UpdateAction reads the direction from it on each physics step, so steering
 * doesn't restart the action. Each step turns the stick into mDir, picks the animation and moves
 * the unit. When the stick is released, a running unit slides to a stop in Halt, unless the param
 * or SkipStopAni forbids it.
 */
#include "battle/actions/move/ActionMoveByDirection.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "engine/render/camera.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionMoveByDirection)

using enum eActionCommand;

// How far the stick is pushed when a walk becomes a run.
static constexpr float kRun = InputController::MIN_MOVE_DISTANCE * 0.5f / InputController::MAX_THUMB_RADIUS;
// The share of the unit's speed that is left while it slides.
static constexpr float kSlide = 0.65f;

void ActionMoveByDirection::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = MoveByDirection;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill};
  cancelActionCommand = {Jump, Defence};
  extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE, eActionCondition::UseUSkill};
  mOwnerPlayer = dynamic_cast<Player*>(m_owner.get());
  SkipStopAni = false;
  // Kept so that RestoreMoveAni can undo a change of the two animations.
  mOriginalMoveAni_ = moveAni;
  mOriginalWalkAni_ = walkAni;
}

void ActionMoveByDirection::RestoreMoveAni() {
  moveAni = mOriginalMoveAni_;
  walkAni = mOriginalWalkAni_;
}

Vec3 ActionMoveByDirection::inputDir() const {
  const auto* param = paramAs<ActionParamMoveByDirection>(m_param);
  // A param of another kind counts as a released stick and ends the loop in UpdateAction.
  return param ? param->Dir : Vec3{};
}

void ActionMoveByDirection::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  if (mOwnerPlayer && !mOwnerPlayer->IsMissionStart) {
    m_endUpdate = true;
    return;
  }
  isSprint = false;
  // Zero means that no moving animation has begun; Play and the slide at the end depend on it.
  aniLength = 0;
  const World* world = World::Instance();
  mbCameraAnimationInPlayer_ =
      world && world->InGameCamera && world->InGameCamera->IsAnimationPlayingInPlayer();
  if (inputDir() != Vec3{} && !mbCameraAnimationInPlayer_) Begin();
}

void ActionMoveByDirection::Begin() {
  isSprint = true;
  aniLength = m_owner->PlayAniImmediate(moveAni);
}

void ActionMoveByDirection::OnUpdating(ActionParamPtr param) {
  if (paramAs<ActionParamMoveByDirection>(param)) m_param = std::move(param);
}

// --- Where to

void ActionMoveByDirection::Play(eAnimation ani, bool sprint) {
  // Without this check the animation would start over on every step.
  if (isSprint == sprint && aniLength > 0) return;
  isSprint = sprint;
  aniLength = m_owner->PlayAniImmediate(ani);
}

void ActionMoveByDirection::Steer(const Vec3& stick) {
  const Camera* camera = Camera::main();
  if (mOwnerPlayer && mOwnerPlayer->IsAutoMove) {
    // In auto move the direction already is one of the world, so the camera has no say.
    mDir = stick;
  } else if (camera) {
    const Vec3 right = camera->object()->right(), forward = camera->object()->forward();
    const InGameCamera* battle = BattleCamera();
    const bool isSide = battle && battle->Mode == InGameCamera::EMode::SIDE;
    const auto axis = isSide ? battle->SideSetting.LockAxis : Unit::eAxisType::None;
    // From the side only the left and right of the stick count, along the axis that isn't locked.
    // With the camera looking along +x, a stick at 1 gives z = -1.
    if (axis == Unit::eAxisType::X)
      mDir = {0, 0, -forward.x * stick.x};
    else if (axis == Unit::eAxisType::Z)
      mDir = {forward.z * stick.x, 0, 0};
    else
      mDir = {right.x * stick.x + forward.x * stick.y, 0, right.z * stick.x + forward.z * stick.y};
  }
}

float ActionMoveByDirection::SetDirection(const Vec3& stick) {
  Steer(stick);
  const bool isAlone = mOwnerPlayer && mOwnerPlayer->IsAutoMove;
  // Each axis is compared on its own, not the length: if kRun were 0.25, a stick at (0.2, 0.2)
  // would still walk, though its length is about 0.28.
  const bool runs = isAlone || std::abs(stick.x) >= kRun || std::abs(stick.y) >= kRun;
  Play(runs ? moveAni : walkAni, runs);
  return runs ? 1 : battleConfig().PlayerWalkSpeedRatio;
}

float ActionMoveByDirection::SetDirectionInPVPMode() {
  const Vec2 stick = m_owner->Input ? m_owner->Input->GetRawDirection() : Vec2{};
  // In the arena the raw stick maps straight to the world's axes, without the camera, and the unit
  // never walks.
  mDir = {stick.x, 0, stick.y};
  Play(moveAni, true);
  return 1;
}

// --- Going

void ActionMoveByDirection::Move(float ratio) {
  if (m_owner->cmptRotate) m_owner->cmptRotate->UpdateRotation(Facing(), true, 1);
  if (m_owner->cmptMovement) m_owner->cmptMovement->UpdatePosition(mDir, m_owner->speed * ratio, false);
}

Routine ActionMoveByDirection::UpdateAction() {
  if (m_endUpdate) co_return;
  // Read once; the mode holds for the whole move.
  const bool arena = InArena();
  while (inputDir() != Vec3{} && !mbCameraAnimationInPlayer_) {
    Move(arena ? SetDirectionInPVPMode() : SetDirection(inputDir()));
    co_await nextPhysicsStep();
  }
  // Fetched only after the loop, because OnUpdating may have replaced the param meanwhile.
  const auto* param = paramAs<ActionParamMoveByDirection>(m_param);
  const bool atOnce = SkipStopAni || (param && param->SkipRunStop);
  // A walk stops without sliding, and so does a move that never got under way.
  const bool slides = !atOnce && isSprint && aniLength > 0 && !mbCameraAnimationInPlayer_;
  isSprint = false;
  if (slides && m_owner->aniEvent && m_owner->aniEvent->HasAni(stopAni))
    co_await Halt();
  else
    co_await endOfFrame();
}

// Slides on, until it stands or somebody wants to go on.
Routine ActionMoveByDirection::Halt() {
  m_owner->PlayAni(stopAni);
  // Used unchecked below: UpdateAction comes here only when aniEvent exists and has the animation.
  const AniEvent* animations = m_owner->aniEvent;
  const float whole = animations->GetCutFrameLength(stopAni);
  for (float slid = 0; !m_endUpdate; slid += m_owner->fixedDeltaTime()) {
    m_endUpdate = animations->IsAniPlaying(stopAni) == AniEvent::eAniPlayingState::End ||
                  (m_owner->Input && m_owner->Input->GetDirection() != Vec3{});
    // After the cut frame the unit stands, but the loop goes on until the animation ends or the
    // stick is pushed again. With a cut length of 0.3 seconds, it slides for the first 0.3.
    if (slid >= whole) mDir = {};
    Move(kSlide);
    co_await nextPhysicsStep();
  }
}

void ActionMoveByDirection::OnEnd() {
  Super::OnEnd();
  m_owner->SetSpeedRateBySprint(0);
  isSprint = false;
}

// Whoever fell while running and is revived may stop again without dying.
void ActionMoveByDirection::OnCancel() {
  // Calls OnEnd rather than Super::OnCancel, so the sprint rate is reset here as well.
  OnEnd();
  SetNextAction(None);
  m_owner->PlayAniImmediate(eAnimation::Idle01);
}
