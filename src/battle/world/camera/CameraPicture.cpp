/*
 * Finds the camera, light and effects below the rig and runs the shakes, clips, blur and colour
 * tables on them. Shakes and effects are routines that advance by themselves. Clips depend on the
 * derived camera, which has to call UpdateClip to end them in time and FollowCarrier to move the
 * rig along with a parent. A shake isn't applied here either: it is only worked out, and shake()
 * hands it to whoever aims the camera.
 */
#include "battle/world/camera/CameraPicture.h"

#include "assets/ResourceMgr.h"
#include "battle/world/World.h"
#include "engine/math/space.h"
#include "engine/time/time.h"

REGISTER_CLASS(CameraPicture)

static constexpr float kFullBlur = 1.5f;

void CameraPicture::onCreated() {
  MainCamera = getInChildren<Camera>();
  playerLight_ = getInChildren<Light>();
  if (MainCamera) {
    MainCamera->fieldOfView = DEFAULT_FOV;
    MainCamera->nearPlane = std::max(MainCamera->nearPlane, 0.1f);
    // Without a camera clips_ stays null and PlayAnimation refuses, so wherever clip_ is set
    // clips_ can be used unchecked.
    clips_ = MainCamera->object()->getOrAdd<ClipPlayer>();
    ResetCameraPlace();
  }
  InitPostProcess();
}

void CameraPicture::EnableCamera(bool enable) {
  if (MainCamera) MainCamera->setEnabled(enable);
}

void CameraPicture::ResetCameraPlace() {
  // Where the camera sits on the rig itself, a reset would throw the whole rig back to its
  // parent's origin.
  if (MainCamera && MainCamera->object() != object()) MainCamera->object()->setPlace({}, {}, {1, 1, 1});
}

// --- Shakes

void CameraPicture::PlayShake(float duration, float power, float speed, float magnitude) {
  // A shake that runs is left to finish and the new one is dropped. The duration has to be above 0
  // because Shake divides by it.
  if (!shaking_ && duration > 0) shaking_ = start(Shake(duration, power * magnitude, speed * 5));
}

void CameraPicture::StopShake() { shaking_.stop(); }

Routine CameraPicture::Shake(float duration, float strength, float speed) {
  constexpr float kMetres = 0.5f;  // for a strength of 1: more, and one loses sight of who strikes
  for (float part = 0; part < 1;) {
    part += time::delta() / duration;
    // Stays 1 up to half of the time and then falls evenly: at three quarters it is 0.5, at the
    // end 0.
    const float fading = 1 - clamp01(2 * part - 1), at = speed * part;
    // Noise from 0 to 1 is spread to -1 to 1, so that the picture swings both ways about its
    // centre; a noise of 0.5 shifts nothing.
    shake_ = Vec2{2 * perlinNoise(at, 0) - 1, 2 * perlinNoise(0, at) - 1} * (fading * strength * kMetres);
    co_await nextFrame();
  }
}

// --- Clips

void CameraPicture::PlayAnimation(Clip* clip, SceneObject* parent, bool initTransform) {
  // Comes before the check, so a null clip still ends the one that plays.
  StopAni();
  if (!clip || !clips_) return;
  clip_ = clip;
  clipTime_ = 0;
  if (parent) {
    carrier_ = parent;
    isCarried_ = true;
    ResetCameraPlace();
    // Kept in the parent's frame, and FollowCarrier turns it back into the world's. Without
    // initTransform the rig therefore starts exactly where it was; with it, it goes to the
    // parent's own place.
    placeOnCarrier_ = initTransform ? Vec3{} : parent->toWorld().inverse() * object()->worldPosition();
    turnOnCarrier_ = initTransform ? Quat{} : parent->worldRotation().inverse() * object()->worldRotation();
  }
  clips_->play(clips_->add(clip));
}

void CameraPicture::StopAni() {
  const Ref<Clip> clip = std::exchange(clip_, nullptr);
  carrier_ = nullptr;
  isCarried_ = false;
  // The camera's place is put back only if a clip had moved it. The field of view below is reset
  // in either case.
  if (clip) {
    clips_->remove(clip);
    ResetCameraPlace();
  }
  if (MainCamera) MainCamera->fieldOfView = DEFAULT_FOV;
}

void CameraPicture::UpdateClip(float seconds) {
  // A looping clip has no end of its own and runs until StopAni.
  if (!clip_ || clip_->loop) return;
  clipTime_ += seconds;
  // The steps add up with small rounding errors; without the allowance a clip could last one step
  // too long.
  if (clipTime_ >= clip_->length - time::kRounding) StopAni();
}

void CameraPicture::FollowCarrier() {
  if (!isCarried_) return;
  // isCarried_ remembers that there was a parent. A missing carrier_ alone couldn't tell a parent
  // that has gone from a clip that never had one.
  if (!carrier_ || !carrier_->active()) return StopAni();
  object()->setWorldPosition(carrier_->toWorld() * placeOnCarrier_);
  object()->setWorldRotation(carrier_->worldRotation() * turnOnCarrier_);
}

// --- Layers

void CameraPicture::SetCullingMask(uint32_t mask) {
  if (MainCamera) MainCamera->setLayerMask(mask);
}
void CameraPicture::AddCullingMask(int32_t layer) {
  if (MainCamera) MainCamera->showLayer(layer, true);
}
void CameraPicture::ExcludCullingMask(int32_t layer) {
  if (MainCamera) MainCamera->showLayer(layer, false);
}
void CameraPicture::RestoreCullingMask() {
  if (MainCamera) MainCamera->restoreLayers();
}

// --- Effects

// A place with a look of its own keeps it.
void CameraPicture::InitPostProcess() {
  effects_ = getInChildren<PictureEffects>();
  blur_ = getInChildren<RadialBlur>();
  if (blur_) blur_->setEnabled(false);
  if (effects_ && !effects_->profile)
    effects_->profile =
        ResourceMgr::LoadFromAssetBundle<PictureProfile>("etc", "Etc/PostProcess/scene_roof_top.asset");
}

void CameraPicture::EnablePostEffects(bool enable) {
  if (effects_) effects_->bloom = effects_->occlusion = enable;
}

void CameraPicture::ChangePostProcessProfile(PictureProfile* profile, float duration) {
  if (effects_) effects_->use(profile, duration);
}

void CameraPicture::ResetPostProcess() {
  DisableMotionBlur();
  if (!effects_) return;
  // The routine goes first, or it would later clear a table that it didn't set.
  stop("LUT");
  effects_->table = nullptr;
  effects_->reset();
}

void CameraPicture::EnableLUT(float duration, Texture* texLUT, float maxContribution) {
  if (!effects_) return;
  effects_->table = texLUT;
  effects_->share = maxContribution;
  restart("LUT", UpdateLUT(duration));
}

Routine CameraPicture::UpdateLUT(float duration) {
  for (float passed = 0; passed < duration; co_await nextPhysicsStep()) {
    // Time passes only while the world isn't paused; without a world it always passes.
    const World* world = World::Instance();
    if (!world || !world->IsPause) passed += time::kPhysicsStep;
  }
  if (effects_) effects_->table = nullptr;
}

void CameraPicture::EnableMotionBlur(float duration, float gradation) {
  if (!blur_) return;
  blur_->setEnabled(true);
  if (duration > 0) restart("BlurEnd", StopMotionBlur(duration));
  // The check also keeps the routine from dividing by 0.
  if (gradation > 0) restart("BlurGrows", UpdateGradationMotionBlur(gradation));
}

void CameraPicture::DisableMotionBlur() {
  if (!blur_) return;
  stop("BlurEnd");
  stop("BlurGrows");
  blur_->strength = kFullBlur;  // for the next one, which may come without growing
  blur_->setEnabled(false);
}

Routine CameraPicture::StopMotionBlur(float duration) {
  co_await seconds(duration);
  // This stops "BlurEnd", the very routine that is running, so nothing should be added after it.
  DisableMotionBlur();
}

Routine CameraPicture::UpdateGradationMotionBlur(float gradation) {
  for (float part = 0; part < 1; co_await nextPhysicsStep()) {
    // With a gradation of 2 seconds, half the time has passed after one second and the strength is
    // 0.75.
    part += time::kPhysicsStep / gradation;
    blur_->strength = lerp(0.0f, kFullBlur, part);
  }
}

// --- The player's light

void CameraPicture::ActivePlayerLight(bool active) {
  if (playerLight_) playerLight_->object()->setActive(active);
}

void CameraPicture::SetPlayerLightPositionAndRotation(const Vec3& position, const Vec3& rotation,
                                                      bool local) {
  if (!playerLight_) return;
  SceneObject& light = *playerLight_->object();
  // Local values count from the light's parent and so move along with it; the others fix it in the
  // world at the time of the call.
  if (local) {
    light.setPosition(position);
    light.setRotation(Quat::euler(rotation));
  } else {
    light.setWorldPosition(position);
    light.setWorldRotation(Quat::euler(rotation));
  }
}
