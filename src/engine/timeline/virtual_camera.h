#pragma once
// VirtualCamera: a place and a lens that stand only in timelines. ShotTaker: lets the real camera on its
// object take the shots of the timeline that plays, and gives it back its lens afterwards.

#include <optional>

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class VirtualCamera : public Component {
  CLASS(VirtualCamera, Component)
  float fieldOfView = 40;  // degrees, from top to bottom
  FIELDS(fieldOfView)
};

// What a timeline wants to be seen in this frame; between two cameras while one takes over from the other.
struct CameraShot {
  Vec3 position;
  Quat rotation;
  float fieldOfView = 40;

  static std::optional<CameraShot> current();
  static void set(const std::optional<CameraShot>& shot);  // from timelines, in each frame
};

class ShotTaker : public Component {
  CLASS(ShotTaker, Component)
  static constexpr LateFrame kLateFrame = LateFrame::Cameras;
  void onLateFrame() override;

 private:
  std::optional<float> ownFieldOfView_;  // while shots are taken
};

}  // namespace engine
