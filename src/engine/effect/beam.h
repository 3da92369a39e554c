#pragma once
// Beam: a band from its object to another place that always turns to the camera: light, lightning, a chain.

#include <vector>

#include "engine/effect/effect_part.h"

namespace engine {

class Beam : public EffectPart {
  CLASS(Beam, EffectPart)

  Ref<SceneObject> target;          // where it ends
  Vec3 end{0, 0, 1};                // without a target: in the space of its object
  std::vector<float> widths{0.1f};  // from here to there, at even distances
  std::vector<Color> colors{{}};
  float tile = 0;    // length of one picture; 0: a single one over all of it
  float flow = 0;    // how fast the pictures run along, a second
  float jagged = 0;  // how far it leaps aside, as lightning does
  FIELDS(target, end, widths, colors, tile, flow, jagged)

  void reachTo(const Vec3& place);  // in the world

  void draw(EffectCanvas& canvas) const override;
};

}  // namespace engine
