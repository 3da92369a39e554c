#pragma once
// WorldPicture: a picture that stands in the scene, in the x and y of its object, and is seen from both
// sides.
//
// Those below one parent lie above each other in the order of the tree, so a gauge is some of them in one
// place. With the pivot at the left edge the x scale of its object is how full it is.

#include "engine/effect/effect_part.h"

namespace engine {

class WorldPicture : public EffectPart {
  CLASS(WorldPicture, EffectPart)

  Vec2 size{1, 1};
  Vec2 pivot{0.5f, 0.5f};  // what part of it lies at its object, from its lower left corner
  FIELDS(size, pivot)

  WorldPicture() { blend = Blend::Normal; }
  void draw(EffectCanvas& canvas) const override;
};

}  // namespace engine
