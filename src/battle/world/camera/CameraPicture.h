#pragma once
// CameraPicture: what a battle does to its picture, whatever the camera looks at: it shakes, goes along a
// clip, leaves layers out, blurs and colours.
//
// Camera, light and effects are found among the children of the rig; what is missing there is left alone.
// Each kind runs by itself, and a new one of a kind ends the old one, but a shake goes on to its end.

#include "battle/world/camera/camera_settings.h"
#include "engine/model/light.h"
#include "engine/render/camera.h"
#include "engine/render/picture_effects.h"
#include "engine/ui/clip_player.h"

class CameraPicture : public Component {
  CLASS(CameraPicture, Component)

  static constexpr float DEFAULT_FOV = kCameraFieldOfView;

  Ref<Camera> MainCamera;
  void EnableCamera(bool enable);

  // --- Shakes. They are seen where the camera follows from behind. Seconds; full strength in the first half.
  void PlayShake(float duration, float power, float speed, float magnitude);
  void StopShake();

  // --- Clips of the camera. With a parent the rig goes along with it, from where it is or from the parent's
  // own place.
  void PlayAnimation(Clip* clip, SceneObject* parent, bool initTransform);
  void StopAni();
  bool IsAnimationPlayingInPlayer() const { return clip_ && carrier_; }

  // --- Which layers are seen
  void SetCullingMask(uint32_t mask);
  void AddCullingMask(int32_t layer);
  void ExcludCullingMask(int32_t layer);
  void RestoreCullingMask();  // as it was made

  // --- Effects. A duration of 0 lasts until it is taken back.
  void EnablePostEffects(bool enable);  // light that spreads, and dark corners
  void ChangePostProcessProfile(PictureProfile* profile, float duration);
  void EnableLUT(float duration, Texture* texLUT, float maxContribution);  // stands still in pauses
  void ResetPostProcess();
  void EnableMotionBlur(float duration, float gradation = 0);  // grows for so long
  void DisableMotionBlur();

  // --- The light that goes with the camera and falls on the player
  void ActivePlayerLight(bool active);
  void SetPlayerLightPositionAndRotation(const Vec3& position, const Vec3& rotation, bool local);

  void onCreated() override;

 protected:
  void InitPostProcess();
  void UpdateClip(float seconds);
  void FollowCarrier();
  Vec2 shake() const { return shaking_ ? shake_ : Vec2{}; }  // metres that the point it looks at is off

 private:
  Routine Shake(float duration, float strength, float speed);
  Routine UpdateLUT(float duration);
  Routine StopMotionBlur(float duration);
  Routine UpdateGradationMotionBlur(float gradation);
  void ResetCameraPlace();

  Ref<Light> playerLight_;
  Ref<PictureEffects> effects_;
  Ref<RadialBlur> blur_;

  RoutineHandle shaking_;
  Vec2 shake_;

  Ref<ClipPlayer> clips_;
  Ref<Clip> clip_;  // that plays
  float clipTime_ = 0;
  // The rig stays where it is in the tree: a unit that is destroyed must not take the picture with it.
  Ref<SceneObject> carrier_;
  bool isCarried_ = false;
  Vec3 placeOnCarrier_;
  Quat turnOnCarrier_;
};
