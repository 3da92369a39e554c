/*
 * Keeps the one list of shown parts: showing a part inserts it, hiding erases it, and shown()
 * gives out the list itself.
 */
#include "engine/effect/effect_part.h"

#include <algorithm>

#include "engine/ui/panel.h"

namespace engine {

REGISTER_CLASS(EffectPart)

static std::vector<EffectPart*> shownParts;

float EffectPart::reach() const { return std::numeric_limits<float>::infinity(); }

// Siblings stand in their order, whenever each is shown.
void EffectPart::onShown() {
  const SceneObject* parent = object()->parent();
  // Goes before the first listed sibling that it precedes; without such a sibling, or without a
  // parent, to the end.
  const auto next = std::find_if(shownParts.begin(), shownParts.end(), [&](const EffectPart* other) {
    return parent && other->object()->parent() == parent && comesFirst(*object(), *other->object());
  });
  shownParts.insert(next, this);
}

void EffectPart::onHidden() { std::erase(shownParts, this); }
const std::vector<EffectPart*>& EffectPart::shown() { return shownParts; }

}  // namespace engine
