#include "engine/timeline/virtual_camera.h"

#include "engine/render/camera.h"

namespace engine {

REGISTER_CLASS(VirtualCamera)
REGISTER_CLASS(ShotTaker)

static std::optional<CameraShot> currentShot;

std::optional<CameraShot> CameraShot::current() { return currentShot; }
void CameraShot::set(const std::optional<CameraShot>& shot) { currentShot = shot; }

void ShotTaker::onLateFrame() {
  auto* camera = get<Camera>();
  if (!camera) return;
  const std::optional<CameraShot> shot = CameraShot::current();
  if (!shot) {
    if (ownFieldOfView_) camera->fieldOfView = *std::exchange(ownFieldOfView_, std::nullopt);
    return;
  }
  if (!ownFieldOfView_) ownFieldOfView_ = camera->fieldOfView;
  object()->setWorldPosition(shot->position);
  object()->setWorldRotation(shot->rotation);
  camera->fieldOfView = shot->fieldOfView;
}

}  // namespace engine
