/*
 * Moves and turns the camera by drags, zooms and the stick. onFrame reads the input and pans or
 * turns at once, but leaves a zoom in zoom_ for onPhysicsStep, which also walks with the stick.
 * Straight ways go through Move and turns through Turn, and both ask untilWall how far the camera
 * gets. What SetCameraType has set decides which input counts.
 */
#include "lobby/scene/LobbyCamera.h"

#include "battle/hud/VirtualJoystick.h"
#include "core/AppMgr.h"
#include "core/enums/stages.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/field_of_view.h"
#include "engine/physics/physics.h"
#include "engine/render/picture_effects.h"

REGISTER_CLASS(LobbyCamera)

static constexpr float kLeastZoom = 0.1f;
static constexpr float kPanSpeed = 0.5f;  // metres for a drag of a pixel that lasts a second

void LobbyCamera::onCreated() {
  camera = get<Camera>();
  firstRotation_ = object()->worldRotation();
  // Kept because SpeedUp multiplies moveSpeed itself; ResetSpeed returns to this.
  firstSpeed_ = moveSpeed;
  InitCameraTransform();
}

void LobbyCamera::InitCameraTransform() {
  object()->setWorldPosition(distance);
  object()->setWorldRotation(firstRotation_);
  FitWidth();
}

void LobbyCamera::FitWidth() {
  if (camera) camera->fieldOfView = Utility::GetFittingFOV(*camera, DEFAULT_FOV);
}

void LobbyCamera::EnableCamera(bool enable) {
  if (camera) camera->setEnabled(enable);
}
void LobbyCamera::EnablePostProcess(bool enable) {
  if (auto* effects = get<PictureEffects>()) effects->setEnabled(enable);
}

void LobbyCamera::SetJoystick(VirtualJoystick* joystick) {
  joystick_ = joystick;
  if (joystick) joystick->Init();
}

void LobbyCamera::SetCameraType(eType newType, SceneObject* target, bool keepPoint) {
  type = newType;
  // The new type holds even without a target, and the former target_ stays. LookAtTarget without
  // `keepPoint` takes the target but leaves the camera where it is.
  if (!target) return;
  target_ = target;
  SceneObject& eye = *object();
  if (type == eType::FixedTarget || type == eType::Joystick) {
    eye.setWorldPosition(target->worldPosition());
    eye.setWorldRotation(target->worldRotation());
  } else if (type == eType::LookAtTarget && keepPoint) {
    eye.setWorldPosition(target->worldPosition() + distance);
    eye.lookAt(target->worldPosition() + Vec3{0, lookAtY, 0});
  }
}

// --- Moving

void LobbyCamera::MoveVertical(bool up) {
  const float way = moveSpeed * time::kPhysicsStep;
  Move({0, up ? way : -way, 0});
}

// It stops before the corners of the picture reach through the wall.
static Vec3 untilWall(const Vec3& from, const Vec3& to) {
  // The gap is measured square to the wall, so along the way it is kGap / slope: 0.16 head-on,
  // 0.32 at a slope of 0.5, and at most 3.2. The ray reaches that much beyond the way, to find
  // walls just behind its end.
  constexpr float kGap = 0.16f, kLeastSlope = 0.05f;
  const float way = length(to - from);
  if (way <= 0) return to;
  const Vec3 ahead = normalized(to - from);
  const auto wall = physics::ray(from, ahead, way + kGap / kLeastSlope, 1u << toNumber(eLayer::Wall));
  if (!wall) return to;
  const float slope = std::max(-dot(ahead, wall->normal), kLeastSlope);
  // With a wall 1 ahead and a way of 2, head-on, it gets 0.84 far. Inside the gap it stays put and
  // isn't pushed back.
  return from + ahead * std::clamp(wall->distance - kGap / slope, 0.0f, way);
}

Vec3 LobbyCamera::CheckCollisionWall(const Vec3& next) const {
  return untilWall(object()->worldPosition(), next);
}

void LobbyCamera::Move(const Vec3& way) {
  object()->setWorldPosition(CheckCollisionWall(object()->worldPosition() + way));
}

BaseCustomInput* LobbyCamera::Input() const {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  return input && type != eType::FixedTarget && !input->IsOverUI() ? input : nullptr;
}

void LobbyCamera::onPhysicsStep() {
  // Taking the zoom out makes it last for one physics step; the stick waits that long.
  if (const float zoom = std::exchange(zoom_, 0.0f); zoom != 0)
    return Move(object()->forward() * (zoom * time::kPhysicsStep));
  if (type != eType::Joystick || !joystick_ || joystick_->rawDir() == Vec2{} || !Input()) return;
  const Vec2& stick = joystick_->rawDir();
  // Normalized, so the stick gives the direction only, however far it is pushed.
  const Vec3 way = object()->worldRotation() * normalized(Vec3{stick.x, 0, stick.y});
  Move(way * (moveSpeed * time::kPhysicsStep));
}

void LobbyCamera::onFrame() {
  const BaseCustomInput* input = Input();
  if (!input) return;
  if (std::abs(input->Delta) > kLeastZoom) {
    zoom_ = input->Delta;
    return;
  }
  if (type == eType::Joystick && !joystick_) return;
  const Vec3 pan = input->MultiTouchDeltaPos * (kPanSpeed * BaseCustomInput::kUsualFrame);
  // Against the drag, so that the picture goes along with the fingers.
  if (type != eType::Joystick && pan != Vec3{}) Move(object()->right() * -pan.x - object()->up() * pan.y);
  Turn(input->DeltaPos * (rotateSpeed * BaseCustomInput::kUsualFrame));
}

void LobbyCamera::Turn(const Vec3& drag) {
  constexpr float kMostNod = 80;  // from there on the world would be upside down
  if (drag.x == 0 && drag.y == 0) return;
  SceneObject& eye = *object();
  const bool isAround = type == eType::LookAtTarget && target_;
  // If nothing has moved it since the last turn, it starts from where it would be without walls,
  // and so gets its old distance back once the wall is passed. After a zoom or a pan the new place
  // counts.
  if (isAround && eye.worldPosition() == stoppedAt_) eye.setWorldPosition(wanted_);
  const Vec3 pivot = isAround ? target_->worldPosition() : eye.worldPosition();
  // Positive when it looks down: a forward.y of -0.5 gives 30 degrees.
  const float nod = std::asin(std::clamp(-eye.forward().y, -1.0f, 1.0f)) * 180 / kPi;
  eye.turnAround(pivot, {0, 1, 0}, drag.x);
  // The limit is on the resulting angle: at 75, a drag.y of -10 would lead to 85, so it turns by 5
  // only. right() is read after the first turn, which changes it.
  eye.turnAround(pivot, eye.right(), std::clamp(nod - drag.y, -kMostNod, kMostNod) - nod);
  if (!isAround) return;
  wanted_ = eye.worldPosition();
  // Measured outward from the point above the target, so that the camera ends on the target's side
  // of a wall.
  eye.setWorldPosition(untilWall(pivot + Vec3{0, lookAtY, 0}, wanted_));
  stoppedAt_ = eye.worldPosition();
}
