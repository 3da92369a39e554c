#pragma once
// DrawTarget: which layers of a model its shadow is drawn from. Whatever draws shadows reads it.

#include "engine/object/component.h"

namespace engine {

class DrawTarget : public Component {
  CLASS(DrawTarget, Component)
  uint32_t layerMask = ~0u;  // bit n for layer n
  FIELDS(layerMask)
};

}  // namespace engine
