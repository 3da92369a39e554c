/*
 * Creates interface effects from prefabs under a given parent and restarts them by switching them.
 */
#include "assets/effects/ui_effects.h"

#include "assets/ResourceMgr.h"
#include "core/util/scene_objects.h"

namespace GameSupport {

SceneObject* CreateUIEffect(std::string_view name, SceneObject* parent) {
  SceneObject* effect = ResourceMgr::Instantiate("effect", fillIn("Effect/UI/{0}.prefab", name), true);
  if (!effect) return nullptr;
  effect->setParent(parent);
  Utility::InitTransform(effect);
  return effect;
}

void ShowAnew(SceneObject* effect) {
  if (!effect) return;
  // Activating an object that is already active changes nothing, so it goes off first.
  effect->setActive(false);
  effect->setActive(true);
}

}  // namespace GameSupport
