#pragma once
// The objects of a scene or template as they were built, each with what its file says of it: rules look at
// the first and tell the line of the second.

#include <vector>

#include "engine/object/scene_object.h"
#include "engine/text/json.h"
#include "library.h"

namespace pack {

struct Listed {
  const engine::SceneObject& object;
  const engine::Json& stated;  // by this file; null for what a copied template brought along
  int32_t line;                // that led to it
  bool isChanged;              // stated, or in what this file put on another layer or gave another size
  bool isResized;              // in what this file gave another size
};
using Objects = std::vector<Listed>;  // in the order of the tree

Objects objectsOf(const Item& item);

}  // namespace pack
