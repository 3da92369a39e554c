/*
 * Chooses how the camera looks at the player and keeps the values for each mode. A change goes
 * through Begin, which sets Mode and ends a drag, and then stores the settings; some methods also
 * move the camera at once. The view for an attack is laid over DEFAULT with settings of its own,
 * so EndUserSetting can return to the untouched DefaultSetting. SetPlayer has to come first, since
 * PlayerPos and PlayerYaw read the player without a test.
 */
#include "battle/world/InGameCamera.h"

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "engine/time/time.h"
#include "screens/Director.h"

REGISTER_CLASS(InGameCamera)

static constexpr float kSwingBack = 0.75f;  // seconds

void InGameCamera::SetPlayer(Player* player) {
  mPlayer = player;
  if (player) InitPostProcess();
}

Vec3 InGameCamera::PlayerPos() const { return mPlayer->object()->worldPosition(); }
float InGameCamera::PlayerYaw() const { return mPlayer->object()->worldRotation().toEuler().y; }

// --- Another mode

void InGameCamera::Begin(EMode mode) {
  Mode = mode;
  EndTouch();
  // Only the sideways part is forgotten; the height the user dragged to stays until
  // InitRelativePos.
  dragged_.x = 0;
}

void InGameCamera::EndTouch() { dragFrom_.reset(); }

void InGameCamera::HoldInput(float duration) {
  // A change without duration doesn't interrupt the player.
  if (duration <= 0 || !mPlayer || !mPlayer->Input) return;
  constexpr float kPause = 0.2f;  // however long the change is to take
  modeChanging_ = true;
  mPlayer->Input->Pause(true);
  // An earlier resume is called off so that the newest change gets its full pause: changes at 0
  // and 0.1 seconds give input back at 0.3, not at 0.2.
  cancelLater(&Self::ResumePlayerInput);
  callLater(&Self::ResumePlayerInput, kPause);
}

void InGameCamera::ResumePlayerInput() {
  modeChanging_ = false;
  // Input stays paused during a cut-scene, but the change of mode counts as finished all the same.
  if (mPlayer && mPlayer->Input && !Director::IsPlaying()) mPlayer->Input->Pause(false);
}

void InGameCamera::SetMode(sDefaultSetting& setting, float duration) {
  Begin(EMode::DEFAULT);
  // Copied whole first; SetDefaultMode then replaces the fields that WriteDefault knows and does
  // nothing without a player.
  DefaultSetting = setting;
  SetDefaultMode(setting.Distance, setting.LookAt);
  HoldInput(duration);
}

void InGameCamera::SetMode(sSideSetting& setting, float duration) {
  Begin(EMode::SIDE);
  // The setting is a reference that isn't const, so the caller's own copy gets this value too. The
  // fixed and the following mode do the same with theirs.
  setting.SmoothTime = 0.2f;
  SideSetting = setting;
  SetSideMode(setting.Distance, setting.LookAt, setting.LockAxis, setting.SmoothTime);
  HoldInput(duration);
}

void InGameCamera::SetMode(sFocusSetting& setting, float duration) {
  Begin(EMode::FOCUS);
  FocusSetting = setting;
  HoldInput(duration);
}

void InGameCamera::SetMode(sFixedSetting& setting, float duration) {
  Begin(EMode::FIXED);
  setting.FOV = DEFAULT_FOV;
  FixedSetting = setting;
  // Not immediate: the field of view changes now, but the camera isn't put in its place here.
  SetFixedMode(setting.Position, setting.Rotation, setting.FOV, /*immediate=*/false);
  HoldInput(duration);
}

void InGameCamera::SetMode(sFollowPlayerSetting& setting, float duration) {
  Begin(EMode::FOLLOW_PLAYER);
  setting.SmoothTime = 0.1f;
  FollowPlayerSetting = setting;
  HoldInput(duration);
}

// --- Behind the player

void InGameCamera::WriteDefault(sDefaultSetting& setting, const Vec3& distance, const Vec2& lookAt,
                                bool lookAtPlayerBack, float smoothTimeRatio,
                                float lookAtPlayerBackDuration) const {
  // The camera belongs behind the player, so the sign of z doesn't matter: 5 and -5 both give -5.
  setting.Distance = {distance.x, distance.y, -std::abs(distance.z)};
  setting.LookAt = lookAt;
  setting.SmoothTimeRatio = smoothTimeRatio;
  setting.FOV = DEFAULT_FOV;
  setting.LookAtPlayerBack = lookAtPlayerBack;
  // The direction at this moment; it isn't updated here when the player turns later.
  setting.LookAtPlayerBackAngle = PlayerYaw();
  setting.LookAtPlayerBackCheckTime = 0;
  setting.LookAtPlayerBackDuration = lookAtPlayerBackDuration;
}

void InGameCamera::SetDefaultMode(const Vec3& distance, const Vec2& lookAt, bool lookAtPlayerBack,
                                  float smoothTimeRatio, float lookAtPlayerBackDuration) {
  if (!mPlayer) return;
  Begin(EMode::DEFAULT);
  WriteDefault(DefaultSetting, distance, lookAt, lookAtPlayerBack, smoothTimeRatio, lookAtPlayerBackDuration);
  if (MainCamera) MainCamera->fieldOfView = DefaultSetting.FOV;
}

void InGameCamera::SetInitialDefaultMode() {
  if (!mPlayer) return;
  SetDefaultMode(DEFAULT_CAMERA_DISTANCE, DEFAULT_CAMERA_LOOKAT, /*lookAtPlayerBack=*/false);
  // Puts the camera in its place at once instead of leaving it where it was.
  PlaceBehind(PlayerYaw(), DefaultSetting);
}

void InGameCamera::SetPlayerBackCamera(float duration) {
  // An attack's view and the other modes have precedence.
  if (usesUserSetting_ || Mode != EMode::DEFAULT) return;
  // What the user dragged would otherwise still be added to the view from behind.
  InitRelativePos();
  SetDefaultMode(DefaultSetting.Distance, DefaultSetting.LookAt, /*lookAtPlayerBack=*/true, 1,
                 duration > 0 ? duration : 0.1f);
}

void InGameCamera::PlaceBehind(float yaw, const sDefaultSetting& setting) {
  const Vec3 player = PlayerPos();
  // The distance turns with yaw: (0, 2, -5) at 180 degrees puts the camera at (0, 2, 5) from the
  // player.
  object()->setWorldPosition(player + Quat::euler({0, yaw, 0}) * setting.Distance);
  if (usesUserSetting_) CheckCollisionWall(player + Vec3{0, setting.Distance.y});
  // Comes last, because the direction depends on where the camera finally stands.
  object()->lookAt(player + object()->right() * setting.LookAt.x + Vec3{0, setting.LookAt.y});
}

// --- The other ways

void InGameCamera::SetSideMode(const Vec3& distance, const Vec2& lookAt, Unit::eAxisType lockAxis,
                               float smoothTime) {
  if (!mPlayer) return;
  Begin(EMode::SIDE);
  SideSetting = {distance, lookAt, lockAxis, smoothTime};
  // The player is bound to the same axis as the view.
  mPlayer->SetLockAxis(lockAxis);
}

void InGameCamera::SetSideMode(const sSideSetting& setting) {
  if (!mPlayer) return;
  Begin(EMode::SIDE);
  // The axis in force is kept, whatever the setting says, and the player's lock isn't changed.
  // Unlike the overload above, this one moves the camera at once.
  SideSetting = {setting.Distance, setting.LookAt, SideSetting.LockAxis, setting.SmoothTime};
  object()->setWorldPosition(PlayerPos() + setting.Distance);
  object()->lookAt(PlayerPos() + Vec3{0, setting.LookAt.y});
}

void InGameCamera::SetFocusMode(SceneObject* target, float FOV, const Vec3& position, const Vec3& rotation) {
  if (!mPlayer || !target) return;
  Begin(EMode::FOCUS);
  FocusSetting = {target, FOV, position, rotation};
}

void InGameCamera::SetFixedMode(const Vec3& position, const Vec3& rotation, float fov, bool immediate) {
  if (!mPlayer) return;
  Begin(EMode::FIXED);
  FixedSetting = {position, rotation, fov};
  if (MainCamera) MainCamera->fieldOfView = fov;
  if (!immediate) return;
  object()->setWorldPosition(position);
  object()->setWorldRotation(Quat::euler(rotation));
}

void InGameCamera::SetFixedMode(const sFixedSetting& setting) {
  // Jumps to the place, while SetMode with the same kind of setting doesn't.
  SetFixedMode(setting.Position, setting.Rotation, setting.FOV, /*immediate=*/true);
}

void InGameCamera::SetFollowPlayerMode(const Vec3& distance, const Vec2& lookAt, float smoothTime) {
  if (!mPlayer) return;
  Begin(EMode::FOLLOW_PLAYER);
  FollowPlayerSetting = {distance, lookAt, smoothTime};
}

void InGameCamera::SetSimpleMode(const Vec3& distance) {
  if (!mPlayer) return;
  Begin(EMode::SIMPLE);
  SimpleSetting.Distance = distance;
}

// --- For an attack

void InGameCamera::BeginUserSetting() {
  Begin(EMode::DEFAULT);
  usesUserSetting_ = true;
  // A turn towards a target that is still running would work against the attack's view.
  StopTurnToTarget();
  InitRelativePos();
}

void InGameCamera::SetUserSetting(const Vec3& distance, const Vec2& lookAt, bool lookAtPlayerBack,
                                  float smoothTimeRatio, Unit* target, float FOV) {
  if (!mPlayer) return;
  BeginUserSetting();
  WriteDefault(userSetting_, distance, lookAt, lookAtPlayerBack, smoothTimeRatio, kSwingBack);
  userSetting_.Target = target;
  userSetting_.isTargetBoss = false;
  // Has to follow WriteDefault, which puts the default value here.
  userSetting_.FOV = FOV;
  restart("FOV", UpdateFOV(FOV));
}

void InGameCamera::SetUserSetting(const Vec3& distance, const Vec2& lookAt, const Vec3& targetPos) {
  if (!mPlayer) return;
  SetUserSetting(distance, lookAt, /*lookAtPlayerBack=*/false, 1, nullptr, DEFAULT_FOV);
  // The height is left out, so a target above or below doesn't change the angle on the ground.
  const Vec3 ahead = targetPos - PlayerPos();
  PlaceBehind(Quat::lookRotation({ahead.x, 0, ahead.z}).toEuler().y, userSetting_);
}

void InGameCamera::EndUserSetting() {
  // Without an attack's view there is nothing to undo, and the field of view isn't set in motion
  // again.
  if (!usesUserSetting_) return;
  usesUserSetting_ = false;
  restart("FOV", UpdateFOV(DefaultSetting.FOV));
}

Routine InGameCamera::UpdateFOV(float fov) {
  constexpr float kSeconds = 0.3f;
  for (float part = 0; MainCamera && part < 1; co_await nextPhysicsStep()) {
    part += time::kPhysicsStep / kSeconds;
    // Starts from the present value at each step, not from the first one, so it closes in faster
    // than a plain curve: at part 0.5, half of what is left is covered. It arrives after about 0.3
    // seconds.
    MainCamera->fieldOfView = smoothStep(MainCamera->fieldOfView, fov, part);
  }
}

// What the user turned is forgotten.
void InGameCamera::InitRelativePos() {
  // If nothing was dragged, the field of view stays as it is. Otherwise it jumps to the default,
  // and a change begun afterwards, as in SetUserSetting, starts from there.
  if (dragged_ == Vec2{}) return;
  dragged_ = {};
  if (MainCamera) MainCamera->fieldOfView = DEFAULT_FOV;
}
