#pragma once
// InGameCamera: follows a battle. Its rig carries the camera, a light and the picture's effects, see
// CameraPicture.h; the World holds it. Without a player, and after the end, it stands still.
//
// How it follows is its Mode, each with a record of its own, see camera_settings.h. In the default mode the
// user turns it with a finger, the mouse or a stick, a double press brings it behind the player, and it turns
// by itself to what matters. It steps back from bosses that are taller than the picture. It comes nearer
// rather than go through walls, those of layer Wall_Inside; other things make way, see clear_view.h.

#include "battle/world/camera/CameraPicture.h"
#include "engine/math/space.h"

class Player;

class InGameCamera : public CameraPicture {
  CLASS(InGameCamera, CameraPicture)

  using EMode = eCameraMode;
  static inline const Vec3 DEFAULT_CAMERA_DISTANCE = sDefaultSetting().Distance;
  static inline const Vec2 DEFAULT_CAMERA_LOOKAT = sDefaultSetting().LookAt;

  EMode Mode = EMode::DEFAULT;  // _COUNT holds it still
  sDefaultSetting DefaultSetting;
  sSideSetting SideSetting;
  sFocusSetting FocusSetting;
  sFixedSetting FixedSetting;
  sFollowPlayerSetting FollowPlayerSetting;
  sSimpleSetting SimpleSetting;
  sFixedSetting PVPSetting{.Position = {}, .Rotation = {}, .FOV = 4};
  FIELDS(Mode, PVPSetting)

  void SetPlayer(Player* player);
  bool SkipCollisionWall = false;  // while the player goes through walls, too

  // --- Parts of a level. The record gets the values that always hold. A duration above 0 holds the player's
  // input for a moment.
  void SetMode(sDefaultSetting& setting, float duration);
  void SetMode(sSideSetting& setting, float duration);
  void SetMode(sFocusSetting& setting, float duration);
  void SetMode(sFixedSetting& setting, float duration);
  void SetMode(sFollowPlayerSetting& setting, float duration);

  // --- One mode each; nothing without a player. Those that take a record are there at once.
  void SetDefaultMode(const Vec3& distance = DEFAULT_CAMERA_DISTANCE,
                      const Vec2& lookAt = DEFAULT_CAMERA_LOOKAT, bool lookAtPlayerBack = true,
                      float smoothTimeRatio = 1, float lookAtPlayerBackDuration = 0.75f);
  void SetInitialDefaultMode();              // behind the player, at once
  void SetPlayerBackCamera(float duration);  // it swings there
  void SetSideMode(const Vec3& distance, const Vec2& lookAt, Unit::eAxisType lockAxis, float smoothTime);
  void SetSideMode(const sSideSetting& setting);
  void SetFocusMode(SceneObject* target, float FOV, const Vec3& position, const Vec3& rotation);
  void SetFixedMode(const Vec3& position, const Vec3& rotation, float fov, bool immediate);
  void SetFixedMode(const sFixedSetting& setting);
  void SetFollowPlayerMode(const Vec3& distance, const Vec2& lookAt, float smoothTime);
  void SetSimpleMode(const Vec3& distance);

  // --- For an attack: another record of the default mode, until it is taken back
  void SetUserSetting(const Vec3& distance, const Vec2& lookAt, bool lookAtPlayerBack, float smoothTimeRatio,
                      Unit* target, float FOV);
  void SetUserSetting(const Vec3& distance, const Vec2& lookAt, const Vec3& targetPos);  // faces it at once
  void EndUserSetting();
  bool UsingUserSetting() const { return usesUserSetting_; }

  // --- Turns, in the default mode. One that runs goes on, unless `reset`; the last two are over as soon as
  // what they are for is seen.
  void TurnToTarget(const Vec3& targetPos, float duration, bool reset);
  void TurnToTarget(const Vec3& targetPos, float duration, Unit* untilSeen);
  void TurnToTarget(const Vec3& targetPos, float duration, const Vec3& untilSeen);
  void StopTurnToTarget() { turn_.reset(); }
  void EndTouch();  // a drag of the user's

  static constexpr LateFrame kLateFrame = LateFrame::Cameras;
  void onFrame() override;
  void onPhysicsStep() override;
  void onLateFrame() override;

 private:
  // --- Modes
  void Begin(EMode mode);
  void Drag(float right, float up);
  void TurnAsDragged();  // one step of it
  void HoldInput(float duration);
  void ResumePlayerInput();
  void WriteDefault(sDefaultSetting& setting, const Vec3& distance, const Vec2& lookAt, bool lookAtPlayerBack,
                    float smoothTimeRatio, float lookAtPlayerBackDuration) const;
  void BeginUserSetting();
  Routine UpdateFOV(float fov);
  void InitRelativePos();

  // --- Following
  void FollowDefault();
  void FollowSide();
  void FollowFixed();
  void FollowPlayer();
  void LookFocused();
  void LookSimple();
  void LookAtFighters();
  void PlaceBehind(float yaw, const sDefaultSetting& setting);
  float SwingBack(sDefaultSetting& setting, float yaw) const;
  bool BeginTurn(const Vec3& targetPos, float duration);
  float TurnFrom(float yaw);  // degrees that the present turn adds
  bool IsTurnOver() const;
  void UpdateStepBack();
  void Approach(const Vec3& goal, float smoothTime);
  void CheckCollisionWall(const Vec3& startPos);
  Vec3 PlayerPos() const;
  float PlayerYaw() const;

  // --- The user
  bool TakesInput() const;
  void CheckDoublePress();
  Vec2 ReadPointer();
  bool TurnByFinger(const Vec2& at);
  bool TurnByMouse();

  Ref<Player> mPlayer;
  static constexpr float kSmoothTime = 0.05f;  // seconds that it is behind
  Follower follower_;
  sDefaultSetting userSetting_;
  bool usesUserSetting_ = false;
  bool modeChanging_ = false;
  float stepBack_ = 0;  // from a tall boss: 0 to 1

  struct Turn {
    float from = 0, to = 0;  // yaw
    float duration = 0;
    float part = 0;  // of its time, 0 to 1
    Ref<Unit> untilSeen;
    std::optional<Vec3> untilPointSeen;
  };
  std::optional<Turn> turn_;

  Vec2 dragged_;                   // degrees: yaw still to be turned, and pitch
  std::optional<Vec2> dragFrom_;   // where the finger went down that turns it
  Vec2 pointer_;                   // pixels, in the last frame
  std::optional<double> pressed_;  // when a press came that waits for its second one
  Vec2 pressedAt_;
};
