#pragma once
// Anchor keeps an object at a side of the screen or of another widget; Stretch keeps a widget, or the window
// of a clipping panel, as large as it; Cover scales a background until it covers it. They lay out when they
// are shown or enabled and whenever the screen changes.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

// What they have in common.
class Fitted : public Component {
  CLASS(Fitted, Component)

  Ref<Widget> container;  // none: the whole interface
  FIELDS(container)

  void layOut();  // after the container, where that is fitted itself
  void onShown() override { layOut(); }
  void onScreenResized() override;

  static void layOutBelow(const SceneObject& object);  // every enabled one, hidden objects included

 protected:
  // `area` is the container's rectangle in the space of `space`.
  virtual void fit(const Rect& area, const SceneObject& space) = 0;

 private:
  bool layingOut_ = false;
};

class Anchor : public Fitted {
  CLASS(Anchor, Fitted)

  Pivot side = Pivot::Center;
  Vec2 offset;          // in UI units
  Vec2 relativeOffset;  // in parts of the container's size
  FIELDS(side, offset, relativeOffset)

 protected:
  void fit(const Rect& area, const SceneObject& space) override;
};

class Stretch : public Fitted {
  CLASS(Stretch, Fitted)

  bool horizontal = true;
  bool vertical = true;
  Vec2 margin;  // left free on each side, in UI units
  FIELDS(horizontal, vertical, margin)

 protected:
  void fit(const Rect& area, const SceneObject& space) override;
};

// The widget keeps its size and shape; what is too much of it stands over.
class Cover : public Fitted {
  CLASS(Cover, Fitted)

 protected:
  void fit(const Rect& area, const SceneObject& space) override;
};

}  // namespace engine
