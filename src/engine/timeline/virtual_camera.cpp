/*
 * Carries the shot that timelines choose over to the real camera. CameraShot::set() only remembers
 * the cameras and the share; current() reads where they stand when ShotTaker asks in its late
 * frame. Without a chosen camera, ShotTaker returns to its own place and lens.
 */
#include "engine/timeline/virtual_camera.h"

#include "engine/render/camera.h"

namespace engine {

REGISTER_CLASS(VirtualCamera)
REGISTER_CLASS(ShotTaker)

static struct {
  Ref<const VirtualCamera> camera, before;
  float share = 1;
} chosen;

void CameraShot::set(const VirtualCamera* camera, float share, const VirtualCamera* before) {
  chosen = {camera, before, share};
}

std::optional<CameraShot> CameraShot::current() {
  if (!chosen.camera) return std::nullopt;
  const auto shotOf = [](const VirtualCamera& c) {
    return CameraShot{c.object()->worldPosition(), c.object()->worldRotation(), c.fieldOfView};
  };
  const CameraShot now = shotOf(*chosen.camera);
  if (!chosen.before || chosen.share >= 1) return now;
  const CameraShot before = shotOf(*chosen.before);
  // Eased, so that the move starts and stops gently.
  const float part = smoothStep(0, 1, chosen.share);
  return CameraShot{lerp(before.position, now.position, part), slerp(before.rotation, now.rotation, part),
                    lerp(before.fieldOfView, now.fieldOfView, part)};
}

void ShotTaker::onLateFrame() {
  auto* camera = get<Camera>();
  if (!camera) return;
  SceneObject& place = *object();
  const std::optional<CameraShot> shot = CameraShot::current();
  // Taken once, before the first shot overwrites it; otherwise a shot would be kept as its own.
  // Being relative to the parent, it stays right if the parent moves meanwhile.
  if (shot && !own_) own_ = {place.position(), place.rotation(), camera->fieldOfView};
  if (shot) {
    place.setWorldPosition(shot->position);
    place.setWorldRotation(shot->rotation);
    camera->fieldOfView = shot->fieldOfView;
  } else {
    giveBack();
  }
}

void ShotTaker::giveBack() {
  auto* camera = get<Camera>();
  if (!camera || !own_) return;
  object()->setPosition(own_->position);
  object()->setRotation(own_->rotation);
  camera->fieldOfView = own_->fieldOfView;
  own_.reset();
}

}  // namespace engine
