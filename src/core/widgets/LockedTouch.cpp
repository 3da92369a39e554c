/*
 * Passes a click on only if the object has a Button and that is disabled.
 */
#include "core/widgets/LockedTouch.h"

#include "engine/ui/button.h"

REGISTER_CLASS(LockedTouch)

void LockedTouch::onClick() {
  const auto* button = get<Button>();
  if (button && !button->enabled()) touched();
}
