#pragma once
// LobbyCamera: the camera of the lobby and of the rooms on top of it. A drag turns it, two fingers or the
// wheel move it, and a stick on the screen walks it through a room; its type says what of that it allows.
// Walls stop it.
//
// On screens that are narrower than 16:9 it shows more above and below instead of less at the sides, as the
// interface does.

#include "core/prelude.h"
#include "engine/render/camera.h"

class BaseCustomInput;
class VirtualJoystick;

class LobbyCamera : public Component {
  CLASS(LobbyCamera, Component)

  // FixedTarget stands still, LookAtTarget turns about something, Joystick walks.
  NESTED_ENUM(eType, int32_t, None = 0, Normal = 1, FixedTarget = 2, LookAtTarget = 3, Joystick = 4)

  // --- Set by the scene
  Vec3 distance{0, 1, -2};  // its first place, and from what it looks at
  float lookAtY = 0.5f;     // the point that it looks at, above its target's ground
  float moveSpeed = 3;      // metres a second
  float rotateSpeed = 5;    // degrees for a drag of a pixel that lasts a second
  float DEFAULT_FOV = 55;   // degrees from top to bottom, at 16:9
  FIELDS(distance, lookAtY, moveSpeed, rotateSpeed, DEFAULT_FOV)

  eType type = eType::None;  // set with SetCameraType
  Ref<Camera> camera;

  // Takes the target's place, or with LookAtTarget and `keepPoint` one before it. Without a target it stays.
  void SetCameraType(eType type, SceneObject* target, bool keepPoint);
  void SetJoystick(VirtualJoystick* joystick);  // null for none
  void InitCameraTransform();                   // as it was at first
  void MoveVertical(bool up);                   // for one physics step
  void SpeedUp(float ratio) { moveSpeed *= ratio; }
  void ResetSpeed() { moveSpeed = firstSpeed_; }
  void EnableCamera(bool enable);
  void EnablePostProcess(bool enable);
  Vec3 CheckCollisionWall(const Vec3& next) const;  // how far it gets on its way there

  void onCreated() override;
  void onPhysicsStep() override;
  void onFrame() override;
  void onScreenResized() override { FitWidth(); }

 private:
  BaseCustomInput* Input() const;  // null while the player can't move it
  void Move(const Vec3& way);
  void Turn(const Vec3& drag);
  void FitWidth();

  Ref<SceneObject> target_;
  Ref<VirtualJoystick> joystick_;
  Quat firstRotation_;
  float firstSpeed_ = 0;
  // On its way around something: where it would be without walls, and where it is.
  Vec3 wanted_, stoppedAt_;
  float zoom_ = 0;  // metres a second: a notch of the wheel lasts a frame, which may have no physics step
};
