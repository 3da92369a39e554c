/*
 * Shows and hides a unit, turns it, plays its animations and carries out what their frames ask
 * for, such as jumps and camera moves. The PlayAni family goes through PlayAnimation or
 * PlayAnimationImmediate, which return the length of the animation, or 0 when the unit has no
 * animations to play or is paused. GoBack uses that length to time the return to another
 * animation. The return and the jump run as named routines, so a new one replaces the one before.
 */
#include "battle/unit/Unit.h"

#include "assets/ResourceMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"
#include "core/util/scene_objects.h"
#include "engine/model/shadow.h"
#include "engine/render/screen.h"
#include "screens/Director.h"

// --- Seen or not

void Unit::Show() {
  IsShow = true;
  ShowMesh(true, false);
  if (hpBar) hpBar->object()->setActive(false);
  if (uiBuffDebuffIcon) uiBuffDebuffIcon->Show(true);
  // Units marked alwaysKinematic keep their body as it is, both here and in Hide.
  if (!alwaysKinematic) SetKinematicRigidBody(false, false);
  if (MainCollider) MainCollider->Enable(true);
}

void Unit::Hide() {
  IsShow = false;
  ShowMesh(false, false);
  if (hpBar) hpBar->object()->setActive(false);
  if (uiBuffDebuffIcon) uiBuffDebuffIcon->Show(false);
  if (!alwaysKinematic) SetKinematicRigidBody(true, false);
  if (MainCollider) MainCollider->Enable(false);
}

bool Unit::ShowMesh(bool show, bool isLock) {
  // Returns true only if something changed. After a call with isLock set, further calls are
  // refused as long as mLockShowMesh stays set, and nothing in here clears it. Show, Hide and
  // Resume are then unable to change the mesh, though their other steps still run.
  if (mLockShowMesh || IsShowMesh == show) return false;
  mLockShowMesh = isLock;
  IsShowMesh = show;
  if (aniEvent) aniEvent->ShowMesh(show);
  if (costumeUnit) costumeUnit->ShowAttachedObject(show);
  ShowShadow(show);
  return true;
}

void Unit::GetBones() {
  if (!aniEvent) return;
  aniEvent->GetBones();
  // Only a costume without part colours drops the mask; a unit with no costume keeps it.
  if (costumeUnit && !costumeUnit->HasPartsColor()) aniEvent->SetMaskTexture(nullptr);
}

SceneObject* Unit::GetBone(std::string_view name) const {
  return aniEvent ? aniEvent->GetBoneByName(name) : nullptr;
}

// --- The shadow on the ground

void Unit::SetShadow() {
  if (withoutShadow_) return;
  auto* shadow = getInChildren<Shadow>();
  if (!shadow) shadow = create("Shadow", object())->add<Shadow>();
  shadow_ = shadow->object();
  // The shadow may be one that was already there, so its old list has to go before the layers are
  // added.
  shadow->skippedLayers.clear();
  for (const eLayer layer :
       {eLayer::IgnoreRaycast, eLayer::Player, eLayer::Enemy, eLayer::EnvObject, eLayer::EnemyGate})
    shadow->skippedLayers.push_back(toNumber(layer));
  shadow->material = ResourceMgr::LoadFromAssetBundle<Material>("etc", "Etc/Material/ShadowProjector");
  ShowShadow(true);
}

void Unit::ShowShadow(bool show) {
  // The shadow stays off at a Graphic setting of 0, whatever the caller asks.
  if (shadow_) shadow_->setActive(show && FSaveData::Instance()->Graphic > 0);
}

void Unit::RemoveShadow() {
  // Makes a later SetShadow return early instead of creating the shadow again.
  withoutShadow_ = true;
  if (auto* shadow = getInChildren<Shadow>()) destroy(shadow->object());
}

// --- Turning

// At its own height. A fight along a line only knows ahead and behind.
std::optional<Vec3> Unit::PointToFace(Vec3 target) const {
  const Vec3 place = object()->worldPosition();
  target.y = place.y;
  // At its own place there is no direction to turn to, so the callers leave the rotation alone.
  if (target == place) return {};
  const InGameCamera* camera = BattleCamera();
  if (!camera || camera->Mode != InGameCamera::EMode::SIDE || camera->SideSetting.LockAxis == eAxisType::None)
    return target;
  const Vec3 forward = object()->forward();
  // The sign of the dot product picks the side. Facing (1, 0, 0) from the origin, a target at (3,
  // 0, 4) gives 3 and keeps the facing, while (-2, 0, 5) gives -2 and turns the unit round. A
  // target exactly sideways gives 0 and also turns it round.
  return dot(target - place, forward) > 0 ? place + forward : place - forward;
}

void Unit::LookAtTarget(const Vec3& targetPos) {
  // A unit whose animation stands still keeps its facing. LookAtTargetByCmptRotate has no such
  // check.
  if (aniEvent && aniEvent->aniSpeed() <= 0) return;
  if (const auto point = PointToFace(targetPos)) object()->lookAt(*point);
}

void Unit::LookAtTargetByCmptRotate(const Vec3& targetPos, float lerpSpeed) {
  if (!cmptRotate) return;
  if (const auto point = PointToFace(targetPos)) cmptRotate->LookAtTarget(*point, lerpSpeed);
}

// --- Animations

float Unit::PlayAnimation(eAnimation aniType, int32_t layer) {
  if (withoutAniEvent || !aniEvent || aniEvent->IsPause()) return 0;
  const eAnimation current = aniEvent->curAniType;
  // Fades only from a different animation that is not itself still blending; otherwise the new one
  // starts without a fade.
  const bool fades =
      aniType != current && aniEvent->IsAniPlaying(current) != AniEvent::eAniPlayingState::Blending;
  const Motion* clip = fades && current != eAnimation::None ? aniEvent->curAniClip() : nullptr;
  const float frames = clip ? clip->frameRate * clip->length : 0;
  // The shorter the clip that is left, the larger the share. At a target of 60 frames per second,
  // a clip of 30 frames per second lasting 2 seconds has 60 frames and gives 0.2; one lasting 1
  // second gives 0.4. Without a clip, or with an empty one, the share is 0, which also avoids
  // dividing by zero.
  const float share = frames > 0 ? static_cast<float>(screen::targetFrameRate()) / frames * 0.2f : 0;
  return aniEvent->PlayAni(aniType, fades, share, 0, layer);
}

float Unit::PlayAnimationImmediate(eAnimation aniType, float normalizeTime) {
  if (withoutAniEvent || !aniEvent || aniEvent->IsPause()) return 0;
  // Stops the same animation if it is already under way, so that it can begin anew at
  // normalizeTime.
  if (aniEvent->IsAniPlaying(aniType) != AniEvent::eAniPlayingState::None) aniEvent->StopAni(aniType);
  return aniEvent->PlayAni(aniType, false, 0, normalizeTime, 0);
}

void Unit::GoBack(float delay, std::optional<eAnimation> to, std::optional<float> alpha) {
  // Runs even when there is nothing to go back to: a return left over from the previous animation
  // would otherwise cut into the new one.
  stop("BackToAni");
  if (to) restart("BackToAni", BackToAni(delay, *to, alpha));
}

Routine Unit::BackToAni(float delay, eAnimation backAniType, std::optional<float> alpha) {
  co_await seconds(delay);
  PlayAni(backAniType);
  if (alpha && aniEvent) aniEvent->SetShaderAlpha("_Color", *alpha);
}

static std::optional<eAnimation> when(bool back, eAnimation to) {
  return back ? std::optional(to) : std::nullopt;
}

float Unit::PlayAni(eAnimation aniType, int32_t layer, bool backToIdle) {
  return PlayAniToBackAni(aniType, layer, backToIdle, eAnimation::Idle01);
}

float Unit::PlayAniImmediate(eAnimation aniType, float normalizeTime, bool backToIdle) {
  return PlayAniImmediateToBackAni(aniType, normalizeTime, backToIdle, eAnimation::Idle01);
}

float Unit::PlayAniToBackAni(eAnimation aniType, int32_t layer, bool backToAni, eAnimation backAniType) {
  const float length = PlayAnimation(aniType, layer);
  GoBack(length, when(backToAni, backAniType));
  return length;
}

float Unit::PlayAniImmediateToBackAni(eAnimation aniType, float normalizeTime, bool backToAni,
                                      eAnimation backAniType) {
  const float length = PlayAnimationImmediate(aniType, normalizeTime);
  // Waits only for the part still to be played: starting at 0.25 of a 2 second animation leaves
  // 1.5 seconds.
  GoBack((1 - normalizeTime) * length, when(backToAni, backAniType));
  return length;
}

float Unit::PlayAniToBackAniWithAlpha(eAnimation aniType, int32_t layer, float alpha, bool backToAni,
                                      eAnimation backAniType) {
  const float length = PlayAnimation(aniType, layer);
  if (aniEvent) aniEvent->SetShaderAlpha("_Color", alpha);
  // The alpha is set at once for this animation and set again after the return, if there is one.
  GoBack(length, when(backToAni, backAniType), alpha);
  return length;
}

float Unit::PlayAniImmediateToBackAniWithAlpha(eAnimation aniType, float normalizeTime, float alpha,
                                               bool backToAni, eAnimation backAniType) {
  const float length = PlayAnimationImmediate(aniType, normalizeTime);
  if (aniEvent) aniEvent->SetShaderAlpha("_Color", alpha);
  GoBack((1 - normalizeTime) * length, when(backToAni, backAniType), alpha);
  return length;
}

float Unit::PlayAni(eAnimation aniType, int32_t layer, eFaceAnimation faceAniType, int32_t faceAniLayer) {
  const float length = PlayAni(aniType, layer);
  // A length of 0 means that the body did not start, so the face is left alone too.
  if (length > 0) PlayFaceAni(faceAniType, faceAniLayer);
  return length;
}

float Unit::PlayAniImmediate(eAnimation aniType, eFaceAnimation faceAniType, int32_t faceAniLayer) {
  const float length = PlayAniImmediate(aniType);
  if (length > 0) PlayFaceAni(faceAniType, faceAniLayer);
  return length;
}

void Unit::SkipCurrentAni() {
  // Plays the current animation from normalized time 1, which is its end.
  if (aniEvent) PlayAniImmediate(aniEvent->curAniType, 1);
}

void Unit::PlayFaceAni(eFaceAnimation faceAni, int32_t layer) {
  if (!withoutAniEvent && aniEvent && !aniEvent->IsPause()) aniEvent->PlayFaceAni(faceAni, layer);
}

bool Unit::HasHitAni() const {
  return !m_listAniHit.empty() || (aniEvent && aniEvent->HasAni(eAnimation::Hit));
}

// --- Held and set free

void Unit::Pause() {
  isPause = true;
  if (aniEvent) aniEvent->Pause();
}

void Unit::Resume() {
  isPause = false;
  if (aniEvent) aniEvent->Resume();
  ShowMesh(true, false);
}

// --- What the frames of its animations ask for

bool Unit::OnJump(float jumpPower, bool dirJump, bool /*fastFall*/) {
  if (!cmptJump) return false;
  cmptJump->StartJump(jumpPower, false, 0);
  restart("UpdateJump", UpdateJump(dirJump));
  return true;
}

Routine Unit::UpdateJump(bool dirJump) {
  // Taken once at take-off, so a turn in the air does not bend the path.
  const Vec3 forward = object()->forward();
  float jumpSpeed = originalSpeed;
  if (mainTarget) {
    const Vec3 way = mainTarget->object()->worldPosition() - object()->worldPosition();
    // Height is left out, so only the distance along the ground counts: a target 3 and 4 away on
    // the two axes is 5 away and gives a speed of 7.5. Without a target the unit's original speed
    // is used.
    jumpSpeed = length(Vec3{way.x, 0, way.z}) * 1.5f;
  }
  // Both conditions are tested before the first step and again at each physics step, so the
  // routine ends on landing or when cmptJump is gone.
  for (; !isGrounded && cmptJump; co_await nextPhysicsStep()) {
    if (isFalling) cmptJump->SetFastFall();
    cmptJump->UpdateJump();
    if (dirJump && cmptMovement) cmptMovement->UpdatePosition(forward, jumpSpeed, true);
    if (curHp <= 0 && Director::IsPlaying()) {  // the cut-scene of its death shows it at its own place
      Utility::InitTransform(object());
      co_return;
    }
  }
}

float Unit::GetAirAttackJumpPower() const { return cmptJump ? cmptJump->m_jumpPower : 0; }

void Unit::OnUseCameraSetting(Vec3 distance, Vec2 lookAt, bool lookAtPlayerBack, float smoothTimeRatio,
                              float FOV, bool /*keepCameraSetting*/) {
  InGameCamera* camera = BattleCamera();
  if (!camera || camera->Mode != InGameCamera::EMode::DEFAULT) return;
  // A zero vector stands for "not given" and takes the camera's default, so a real distance or
  // look-at of zero cannot be asked for.
  camera->SetUserSetting(distance == Vec3{} ? camera->DefaultSetting.Distance : distance,
                         lookAt == Vec2{} ? camera->DefaultSetting.LookAt : lookAt, lookAtPlayerBack,
                         smoothTimeRatio, nullptr, FOV);
}

void Unit::OnEndCameraSetting() {
  InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::DEFAULT) camera->EndUserSetting();
}

void Unit::OnCameraShake(float duration, float power, float shakeSpeed) {
  if (InGameCamera* camera = BattleCamera()) camera->PlayShake(duration, power, shakeSpeed, 0.2f);
}

bool Unit::OnChangeColor(float /*duration*/, Color /*startColor*/, Color /*endColor*/) { return true; }

void Unit::StartDissolve(float duration, bool backward, const Color& color) {
  if (aniEvent) aniEvent->Dissolve(duration, backward, color);
}
