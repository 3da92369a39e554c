/*
 * Decides which objects a Shadow counts, and keeps the list of Shadows shown now, which others
 * read through shown().
 */
#include "engine/model/shadow.h"

#include "engine/object/scene_object.h"
#include "engine/render/draw_target.h"

namespace engine {

REGISTER_CLASS(Shadow)

static std::vector<Shadow*> shownShadows;

bool Shadow::covers(const SceneObject& other) const {
  const SceneObject* top = subject ? subject.get() : object()->parent();
  const DrawTarget* target = get<DrawTarget>();
  // Without a DrawTarget all 32 layers count.
  const uint32_t layers = target ? target->layerMask : ~0u;
  return top && layers >> other.layer() & 1 && other.isBelow(top);
}

void Shadow::onShown() { shownShadows.push_back(this); }
void Shadow::onHidden() { std::erase(shownShadows, this); }
const std::vector<Shadow*>& Shadow::shown() { return shownShadows; }

}  // namespace engine
