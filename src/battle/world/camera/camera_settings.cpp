/*
 * Keeps the side and fixed views in the settings and applies the view that a part of a level
 * chooses. One list of keys for each record, visitSaved, serves writing, reading and erasing, with
 * a different visitor for each. CameraChoice::Apply sets the camera's mode first and then saves
 * the same record or drops what was saved.
 */
#include "battle/world/camera/camera_settings.h"

#include "battle/world/InGameCamera.h"
#include "core/FSaveData.h"
#include "engine/store/settings.h"

// --- For a stage that is gone on with

static constexpr const char* kMode = "SAVE_STAGE_CAMERA_MODE_";

// The numbers of a record with their keys.
static void visitSaved(auto& setting, auto&& visit) requires requires { setting.LockAxis; }
{
  visit("SAVE_STAGE_CAMERA_DISTANCE_X_", setting.Distance.x);
  visit("SAVE_STAGE_CAMERA_DISTANCE_Y_", setting.Distance.y);
  visit("SAVE_STAGE_CAMERA_DISTANCE_Z_", setting.Distance.z);
  visit("SAVE_STAGE_CAMERA_LOOKAT_X_", setting.LookAt.x);
  visit("SAVE_STAGE_CAMERA_LOOKAT_Y_", setting.LookAt.y);
  visit("SAVE_STAGE_CAMERA_LOCK_AXIS_", setting.LockAxis);
  visit("SAVE_STAGE_CAMERA_SMOOTH_TIME_", setting.SmoothTime);
}
// The requires clauses tell the records apart by a field that only one of the two has: LockAxis
// for the side view, Position for the fixed one. A number added to a list is at once saved, loaded
// and erased.
static void visitSaved(auto& setting, auto&& visit) requires requires { setting.Position; }
{
  visit("SAVE_STAGE_CAMERA_POSITION_X_", setting.Position.x);
  visit("SAVE_STAGE_CAMERA_POSITION_Y_", setting.Position.y);
  visit("SAVE_STAGE_CAMERA_POSITION_Z_", setting.Position.z);
  visit("SAVE_STAGE_CAMERA_ROTATION_X_", setting.Rotation.x);
  visit("SAVE_STAGE_CAMERA_ROTATION_Y_", setting.Rotation.y);
  visit("SAVE_STAGE_CAMERA_ROTATION_Z_", setting.Rotation.z);
  visit("SAVE_STAGE_CAMERA_FOV_", setting.FOV);
}

struct Writer {
  void operator()(const char* key, float value) const { settings::setFloat(key, value); }
  void operator()(const char* key, Unit::eAxisType axis) const { settings::setInt(key, toNumber(axis)); }
};
struct Reader {
  void operator()(const char* key, float& value) const { value = settings::getFloat(key); }
  void operator()(const char* key, Unit::eAxisType& axis) const {
    // Keeps a stored number within the axes before the cast: 7 becomes 2, and -1 becomes 0.
    axis = static_cast<Unit::eAxisType>(std::clamp(settings::getInt(key), 0, 2));
  }
};
static void save(eCameraMode mode, const auto& setting) {
  // Both views share this key. Numbers of the other view may still lie in the settings, and the
  // mode tells which ones count.
  settings::setInt(kMode, toNumber(mode));
  visitSaved(setting, Writer{});
}
static void removeSaved(const auto& setting) {
  settings::erase(kMode);
  // Only the keys matter here, so an empty record will do.
  visitSaved(setting, [](const char* key, const auto&) { settings::erase(key); });
}

void sSideSetting::Save() const { save(eCameraMode::SIDE, *this); }
// Reads the numbers without looking at the saved mode; the caller has to pick the right record
// first.
void sSideSetting::Load() { visitSaved(*this, Reader{}); }
void sSideSetting::RemoveSaveData() { removeSaved(sSideSetting{}); }
void sFixedSetting::Save() const { save(eCameraMode::FIXED, *this); }
void sFixedSetting::Load() { visitSaved(*this, Reader{}); }
void sFixedSetting::RemoveSaveData() { removeSaved(sFixedSetting{}); }

// --- Parts of a level

bool CameraChoice::Apply(InGameCamera& camera, float duration, bool save) {
  if (!UseCameraSetting) return false;
  // The view is kept for one stage, so while the save belongs to another stage it isn't touched.
  save = save && !FSaveData::Instance()->IsOfAnotherStage();
  switch (CameraMode) {
    case eCameraMode::DEFAULT:
      camera.SetMode(CameraDefaultSetting, duration);
      // The default view is never written: having nothing saved stands for it.
      if (save) FSaveData::Instance()->RemoveCameraSettingData();
      break;
    case eCameraMode::SIDE:
      camera.SetMode(CameraSideSetting, duration);
      if (save) CameraSideSetting.Save();
      break;
    case eCameraMode::FIXED:
      camera.SetMode(CameraFixedSetting, duration);
      if (save) CameraFixedSetting.Save();
      break;
    case eCameraMode::FOLLOW_PLAYER: camera.SetMode(CameraFollowPlayerSetting, duration); break;
    // The remaining modes have no record in a choice. The camera stays as it is, yet the answer is
    // true.
    default: break;
  }
  return true;
}
