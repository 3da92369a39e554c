/*
 * Gives the sphere that is to stay visible, and finds out by walking up the parents whether a
 * model belongs to `of`.
 */
#include "engine/model/clear_view.h"

#include "engine/object/scene_object.h"

namespace engine {

REGISTER_CLASS(ClearView)

Vec4 ClearView::shown() const {
  if (!of || !of->active()) return {};
  const Vec3 at = of->worldPosition();
  // The sphere stands on the object's place: radius 0.9 covers heights 0 to 1.8.
  return {at.x, at.y + radius, at.z, radius};
}

bool ClearView::spares(const SceneObject* model) const {
  while (model && model != of) model = model->parent();
  return model != nullptr;
}

}  // namespace engine
