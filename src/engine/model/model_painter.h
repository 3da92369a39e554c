#pragma once
// The painter of models draws the meshes of a camera's layers below the interface: solid things first, then
// the sky, then what is see-through, by queue and from far to near. What can't be seen is left out.
//
// A look names one of the programs in render/shaders/:
//   figure, dissolve, reflection   whoever acts, with an outline and a shadow on the stage
//   stage              the places they act in
//   sky                the picture behind all; its renderer needs no mesh
//   unlit, glow        pictures; halos of lamps
// Figures whose "_Color" is partly see-through are drawn by their depths first, so that neither back sides
// nor faces show through the hair.

#include <cstdint>
#include <vector>

namespace engine {

class Camera;
class SceneObject;

namespace modelPainter {

// Models below `top` are left out from here on, until somebody asks for them: they have a place among other
// things, such as the widgets of a screen.
void setApart(const SceneObject& top, bool apart);
// Draws those now, into the camera's picture that is being drawn, with depths of their own. None of them is
// too near or too far for a camera without perspective.
void paintApart(const Camera& camera, const SceneObject& top);

// Something in the scene that is see-through and no mesh: particles, trails. It is drawn in its turn, with
// depths that are read but not written, and blended by (one, one minus opacity).
struct SeeThrough {
  int32_t queue = 3000;
  float distance = 0;  // from the camera, along its direction
  float reach = 0;     // how far it goes from there, nearer and farther
  int32_t (*draw)(const Camera& camera, const void* thing) = nullptr;  // returns its triangles
  const void* thing = nullptr;
};
// Adds those whose nearest object that was set apart is `apart`, or that lie below none.
using Gather = void (*)(const Camera& camera, const SceneObject* apart, std::vector<SeeThrough>& into);
bool add(Gather gather);
const SceneObject* apartAbove(const SceneObject& object);  // null for none

// What the last picture with models took.
struct Cost {
  int32_t draws = 0;
  int32_t triangles = 0;
};
Cost lastCost();

}  // namespace modelPainter
}  // namespace engine
