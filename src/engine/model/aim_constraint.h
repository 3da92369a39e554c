#pragma once
// AimConstraint: turns its object toward others, after the animators.
//
// `active` constraints write the rotation in each frame: toward the sources while there are any, else back to
// the one that was recorded.

#include <vector>

#include "engine/object/component.h"

namespace engine {

class AimConstraint : public Component {
  CLASS(AimConstraint, Component)

  struct Source {
    Ref<SceneObject> object;
    float weight = 1;
    FIELDS(object, weight)
  };
  std::vector<Source> sources;
  bool active = false;
  float weight = 1;   // of the whole
  Vec3 aim{0, 0, 1};  // the own axis that points at the sources
  Vec3 up{0, 1, 0};   // the own axis that stays as near to the world's up as that leaves
  Vec3 offset;        // degrees, added to what comes out
  bool freezeX = false, freezeY = false, freezeZ = false;  // angles that keep their recorded value
  FIELDS(sources, active, weight, aim, up, offset, freezeX, freezeY, freezeZ)

  void record();  // the present rotation is the one at rest; the first showing does it, too

  void onFirstShown() override { record(); }
  void onShown() override;
  void onHidden() override;
  static void stepAll();  // once a frame, from the engine

 private:
  void step();
  Quat atRest_;
};

}  // namespace engine
