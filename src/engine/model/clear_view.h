#pragma once
// ClearView: on a camera's object. Whatever stands between the camera and the object `of`, or right before
// the lens, is drawn with a grid of holes, so that one sees who is behind it. The ground stays whole, and so
// does all that lies below `of`: a figure, and what it carries.

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class SceneObject;

class ClearView : public Component {
  CLASS(ClearView, Component)

  Ref<SceneObject> of;  // none: nothing makes way
  float radius = 0.9f;  // metres around its middle that are to be seen; it stands as far below that
  FIELDS(of, radius)

  // The middle and the radius, as common.glsl has them; 0 for nobody.
  Vec4 shown() const;
  bool spares(const SceneObject* model) const;  // none: an image that stands still
};

}  // namespace engine
