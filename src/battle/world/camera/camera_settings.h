#pragma once
// How the camera of a battle looks at the fight: a record for each of its modes, and CameraChoice, by which a
// part of a level says which of them holds from there on.
//
// Metres, seconds and degrees. In the frame of whom the camera follows x is to the right and z ahead, so what
// lies behind it has a z below 0. A view along a line counts along the axes of the world instead.

#include "battle/unit/Unit.h"

class InGameCamera;

constexpr float kCameraFieldOfView = 55;  // the usual one

ENUM(eCameraMode, int32_t, DEFAULT = 0, SIDE = 1, FOCUS = 2, FIXED = 3, FOLLOW_PLAYER = 4, SIMPLE = 5,
     PVP = 6, _COUNT = 7)

// Behind the player, high enough to see over it whom it strikes; the user turns it.
struct sDefaultSetting {
  Vec3 Distance{0, 3.6f, -4.7f};
  Vec2 LookAt{0, 1.2f};  // beside and above the player
  FIELDS(Distance, LookAt)

  Ref<Unit> Target;  // to be seen together with the player
  bool isTargetBoss = false;
  float FOV = kCameraFieldOfView;
  float SmoothTimeRatio = 1;
  bool LookAtPlayerBack = false;  // it swings behind the player, once
  float LookAtPlayerBackAngle = 0;
  float LookAtPlayerBackCheckTime = 0;
  float LookAtPlayerBackDuration = 0;
};

// From the side, where a fight goes along a line.
struct sSideSetting {
  Vec3 Distance{0, 1.5f, 4};
  Vec2 LookAt{0, 1};                              // only its height
  Unit::eAxisType LockAxis = Unit::eAxisType::Z;  // along which nobody moves
  float SmoothTime = 0.2f;
  FIELDS(Distance, LookAt, LockAxis)

  // So that a stage which is gone on with has the same view.
  void Save() const;
  void Load();
  static void RemoveSaveData();
};

// Close to a thing, in its frame.
struct sFocusSetting {
  Ref<SceneObject> Target;
  float FOV = kCameraFieldOfView;
  Vec3 Position;
  Vec3 Rotation;  // further than looking at it
};

// From one place. Between the two fighters of the arena, FOV is the least distance instead.
struct sFixedSetting {
  Vec3 Position;
  Vec3 Rotation;
  float FOV = kCameraFieldOfView;
  FIELDS(Position, Rotation, FOV)

  void Save() const;
  void Load();
  static void RemoveSaveData();
};

// Behind the player wherever that turns.
struct sFollowPlayerSetting {
  Vec3 Distance;
  Vec2 LookAt;
  float SmoothTime = 0.1f;
  FIELDS(Distance, LookAt)
};

// Goes along without turning.
struct sSimpleSetting {
  Vec3 Distance;  // the player's place, as the camera sees it
};

// What a level says of the camera. Of the records the one of the mode counts.
struct CameraChoice {
  bool UseCameraSetting = false;
  eCameraMode CameraMode = eCameraMode::DEFAULT;
  sDefaultSetting CameraDefaultSetting;
  sSideSetting CameraSideSetting;
  sFixedSetting CameraFixedSetting;
  sFollowPlayerSetting CameraFollowPlayerSetting;
  FIELDS(UseCameraSetting, CameraMode, CameraDefaultSetting, CameraSideSetting, CameraFixedSetting,
         CameraFollowPlayerSetting)

  // False when nothing is chosen, and then nothing happens. A duration above 0 holds the player's input for a
  // moment. `save` keeps the view for a stage that is gone on with.
  bool Apply(InGameCamera& camera, float duration, bool save);
};
