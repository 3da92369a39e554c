#pragma once
// Light: shines on what lies on its layers, along its object's z or, with a range, from its place all around.
// A scene without any is lit from the upper left behind the camera.

#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Light : public Component {
  CLASS(Light, Component)

  Color color;
  float intensity = 1;
  float range = 0;              // metres; 0: it shines on everything, from far away
  std::vector<int32_t> layers;  // empty for all
  FIELDS(color, intensity, range, layers)

  bool shinesOn(int32_t layer) const;
  void onShown() override;
  void onHidden() override;

  static std::vector<Light*> shown();  // in the order of their showing
};

}  // namespace engine
