/*
 * Turns a press of Return, keypad Enter, Space or, with WithEscape, Escape into onClick() on the
 * shown components of its own object. It waits until clip 0 of the screen has stopped, and a hit
 * test at the middle of the touch area must find this very object.
 */
#include "core/widgets/EnterKey.h"

#include "core/FComponent.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/pointer.h"

REGISTER_CLASS(EnterKey)

bool EnterKey::isOpening() const {
  constexpr int32_t kOpenClip = 0;
  const auto* screen = object()->getInParents<FComponent>();
  return screen && screen->IsPlayAnimtion(kOpenClip);
}

bool EnterKey::isWithinReach() const {
  const auto* button = get<Button>();
  const auto* area = get<TouchArea>();
  const Camera* camera = Camera::ofLayer(object()->layer());
  if (!button || !button->enabled() || !area || !camera) return false;
  const Vec3 middle = object()->toWorld() * Vec3(area->rect().center());
  return pointer::hitTest(camera->worldToScreen(middle).xy()) == object();
}

void EnterKey::onFrame() {
  // The exchange stands first, so the flag is cleared even in a frame that ends here because the
  // clip still plays.
  if (std::exchange(isNew_, false) || isOpening()) return;
  for (const int32_t key : {key::kReturn, key::kKeypadEnter, key::kSpace, key::kEscape}) {
    if (key == key::kEscape && !WithEscape) continue;
    if (!input::keyDown(key) || !isWithinReach()) continue;
    // One press clicks once: the key is used up before the callbacks run, and the return below
    // skips the other keys.
    input::useUp(key);
    std::vector<Ref<Component>> touched;  // a press may end any of them
    for (const auto& component : object()->components()) touched.emplace_back(component.get());
    for (const Ref<Component>& component : touched)
      if (component && component->isShown()) component->onClick();
    return;
  }
}
