#pragma once
// Light: shines on what lies on its layers, along its object's z or, with a range, from its place all around.
// The first one without a range gives things their bright and dark sides and their shadows; what lies on no
// such light's layers is lit from the upper left behind the camera. Lamps whose light is in the corners of a
// stage already leave the stage's layers out.

#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

// What shines on one thing.
struct Lighting {
  Vec3 sun;  // toward the light that gives bright and dark sides
  Vec3 sunColor{1, 1, 1};
  Vec3 lamp;  // toward all others together, shorter where they are weak
  Vec3 lampColor;
  static Lighting at(const Vec3& place, int32_t layer, const SceneObject& camera);
};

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

  static const std::vector<Light*>& shown();  // in the order of their showing
};

}  // namespace engine
