/*
 * Plays a row of attack animations while the button is held or pressed again; meanwhile the unit
 * turns to its target and moves with the stick. The routine decides at the end of each animation
 * whether to go on. OnStart takes the camera from its default mode into following, and both OnEnd
 * and OnCancel give it back.
 */
#include "battle/actions/attack/ActionTargetingAttack.h"

#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "engine/render/camera.h"

REGISTER_CLASS(ActionTargetingAttack)

static void giveCameraBack() {
  InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::FOLLOW_PLAYER) camera->SetDefaultMode();
}

void ActionTargetingAttack::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  BindToAttackButton();
}

void ActionTargetingAttack::FaceTarget() {
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->Owner->object()->worldPosition());
}

void ActionTargetingAttack::PlayCurrent() {
  aniLength = m_owner->PlayAniImmediate(AttackAnimations[mCurrentAniIndex]);
}

void ActionTargetingAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  isHeld_ = true;
  isAsked_ = false;
  FaceTarget();
  InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::DEFAULT) {
    const Vec3& distance = camera->DefaultSetting.Distance;
    const Vec2& lookAt = camera->DefaultSetting.LookAt;
    // A default distance.y of 3 becomes 6, and a lookAt.y of 1 becomes 1.5.
    camera->SetFollowPlayerMode({distance.x, distance.y * 2, distance.z}, {lookAt.x, lookAt.y * 1.5f}, 0.5f);
  }
  mCurrentAniIndex = 0;
  if (AttackAnimations.empty())
    m_endUpdate = true;
  else
    PlayCurrent();
}

void ActionTargetingAttack::UpdateMoveOnAttack(float speed) {
  const Vec2 stick = m_owner->Input ? m_owner->Input->GetRawDirection() : Vec2{};
  const Camera* camera = Camera::main();
  if (stick == Vec2{} || !camera) return;
  mDir = camera->object()->right() * stick.x + camera->object()->forward() * stick.y;
  // Flattened, so that a camera looking down doesn't push the unit towards the ground.
  mDir.y = 0;
  m_owner->cmptMovement->UpdatePosition(mDir, speed, false);
}

Routine ActionTargetingAttack::UpdateAction() {
  constexpr float kCatchUp = 0.5f;  // seconds until the camera stays close
  for (float followed = 0; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (reached(m_checkTime, aniLength)) {
      // The exchange uses up the press, so several presses during one blow still ask for just one
      // more. It is cleared while the button is held, too.
      if (!std::exchange(isAsked_, false) && !isHeld_) co_return;
      // With three animations the index goes 0, 1, 2 and stays there; from then on only the time
      // starts over, and the button is looked at again after each further aniLength.
      if (mCurrentAniIndex + 1 < AttackAnimations.size()) {
        ++mCurrentAniIndex;
        PlayCurrent();
      }
      m_checkTime = 0;
    }
    if (InArena()) FaceTarget();
    UpdateMoveOnAttack(m_owner->speed);

    InGameCamera* camera = BattleCamera();
    // The continue still runs the co_await in the loop's head, so the wait for the next step isn't
    // lost.
    if (!camera || camera->Mode != InGameCamera::EMode::FOLLOW_PLAYER || followed >= kCatchUp) continue;
    followed += time::kPhysicsStep;
    if (reached(followed, kCatchUp)) camera->FollowPlayerSetting.SmoothTime = 0.1f;
  }
}

void ActionTargetingAttack::OnEnd() {
  Super::OnEnd();
  giveCameraBack();
}

void ActionTargetingAttack::OnCancel() {
  m_endUpdate = true;
  Super::OnCancel();
  giveCameraBack();
}

float ActionTargetingAttack::GetAtkRange() {
  const AniEventPtr first =
      AttackAnimations.empty() ? nullptr : m_owner->aniEvent->GetFirstAttackEvent(AttackAnimations.front());
  return first ? first->visionRange : 0;
}
