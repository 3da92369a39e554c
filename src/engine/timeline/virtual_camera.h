#pragma once
// VirtualCamera: a place and a lens that stand only in timelines. ShotTaker: lets the real camera on its
// object take the shots of the timeline that plays, and puts it back afterwards.
//
// A shot is read when it is taken, after all that moves models: virtual cameras may hang on an actor, and
// whoever widens their angle for the shape of the screen does so in the late frame of models.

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

  static std::optional<CameraShot> current();  // as the cameras stand now
  // From timelines, in each frame: the camera that looks, how much of it, and what it takes over from.
  static void set(const VirtualCamera* camera, float share = 1, const VirtualCamera* before = nullptr);
};

class ShotTaker : public Component {
  CLASS(ShotTaker, Component)
  static constexpr LateFrame kLateFrame = LateFrame::Cameras;
  void giveBack();  // at once, for who sets the camera up anew; the next shot takes it again
  void onLateFrame() override;

 private:
  std::optional<CameraShot> own_;  // its place in its parent and its lens, while shots are taken
};

}  // namespace engine
