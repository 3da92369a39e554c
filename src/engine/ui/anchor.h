#pragma once
// Anchor keeps an object at a side of the screen or of another widget; Stretch keeps a widget as large as it.
// Both lay out when they are shown or enabled and whenever the screen changes.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

class Anchor : public Component {
  CLASS(Anchor, Component)

  Ref<Widget> container;  // none: the whole interface
  Pivot side = Pivot::Center;
  Vec2 offset;          // in UI units
  Vec2 relativeOffset;  // in parts of the container's size
  FIELDS(container, side, offset, relativeOffset)

  void layOut();
  void onShown() override { layOut(); }
  void onScreenResized() override { layOut(); }
};

class Stretch : public Component {
  CLASS(Stretch, Component)

  Ref<Widget> container;  // none: the whole interface
  bool horizontal = true;
  bool vertical = true;
  Vec2 margin;  // left free on each side, in UI units
  FIELDS(container, horizontal, vertical, margin)

  void layOut();
  void onShown() override { layOut(); }
  void onScreenResized() override { layOut(); }
};

}  // namespace engine
