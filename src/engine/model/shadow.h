#pragma once
// Shadow: lets a whole model throw one soft shadow on the stage, whatever its renderers say of themselves.
//
// It falls away from the light that shines on the model, see light.h. A DrawTarget beside it tells which
// layers of the model count.

#include <vector>

#include "engine/model/material.h"
#include "engine/object/component.h"

namespace engine {

class Shadow : public Component {
  CLASS(Shadow, Component)

  Ref<SceneObject> subject;            // with all below it; none: the parent of its object
  std::vector<int32_t> skippedLayers;  // that it doesn't fall on
  Ref<Material> material;  // its "_Color" is that of all shadows, as dark as it is opaque; none: a night blue
  FIELDS(subject, skippedLayers, material)

  bool covers(const SceneObject& object) const;  // whether that one's meshes throw this shadow

  void onShown() override;
  void onHidden() override;
  static const std::vector<Shadow*>& shown();
};

}  // namespace engine
