/*
 * Fits objects to a rectangle: that of their container widget, or without one the whole interface.
 * layOut() finds the rectangle and hands it to the subclass's fit() with the object in whose space
 * it is measured. Each fit() converts from there, so the two may lie under differently scaled
 * parents.
 */
#include "engine/ui/anchor.h"

#include "engine/ui/panel.h"
#include "engine/ui/root.h"

namespace engine {

REGISTER_CLASS(Fitted)
REGISTER_CLASS(Anchor)
REGISTER_CLASS(Stretch)
REGISTER_CLASS(Cover)

// Lists fill their rows anew when their window changes, so any of these may end meanwhile.
static void layOutAll(const std::vector<Fitted*>& all) {
  for (Fitted* fitted : all)
    if (fitted->isAlive() && fitted->enabled()) fitted->layOut();
}

void Fitted::layOut() {
  if (layingOut_ || !object()->parent()) return;
  layingOut_ = true;  // two may name each other
  if (const Widget* widget = container) {
    // The container's own fitting goes first, as its rectangle depends on it. On the same object
    // this would lay out this very component and its neighbours.
    if (widget->object() != object()) layOutAll(widget->object()->getAll<Fitted>());
    fit(widget->rect(), *widget->object());
  } else if (const UIRoot* root = UIRoot::of(*object())) {
    const auto width = static_cast<float>(root->activeWidth());
    const auto height = static_cast<float>(root->activeHeight());
    fit({-width * 0.5f, -height * 0.5f, width, height}, *root->object());
  }
  layingOut_ = false;
}

void Fitted::onScreenResized() {
  if (enabled()) layOut();
}

void Fitted::layOutBelow(const SceneObject& object) { layOutAll(object.getAllInChildren<Fitted>()); }

void Anchor::fit(const Rect& area, const SceneObject& space) {
  const Vec2 part = pointOf(side) + relativeOffset;
  const Vec2 point = Vec2{area.x + area.width * part.x, area.y + area.height * part.y} + offset;
  const Vec3 place = betweenSpaces(space, *object()->parent()) * Vec3(point);
  object()->setPosition({place.x, place.y, object()->position().z});
}

void Stretch::fit(const Rect& area, const SceneObject& space) {
  // Into the object's own space, so its scale counts: an area 800 wide with margin 20 and a factor
  // of 0.5 gives (800 - 40) * 0.5 = 380.
  const Affine place = betweenSpaces(space, *object());
  const float width = std::max((area.width - margin.x * 2) * length(place.x), 0.0f);
  const float height = std::max((area.height - margin.y * 2) * length(place.y), 0.0f);
  if (Widget* widget = object()->get<Widget>())
    widget->setSize(horizontal ? roundHalfEven(width) : widget->width(),
                    vertical ? roundHalfEven(height) : widget->height());
  if (Panel* panel = object()->get<Panel>(); panel && panel->clips()) {
    Panel::Region region = panel->baseClip();
    if (horizontal) region.width = width;
    if (vertical) region.height = height;
    panel->setBaseClip(region);
  }
}

void Cover::fit(const Rect& area, const SceneObject& space) {
  const Widget* widget = object()->get<Widget>();
  if (!widget || widget->width() <= 0 || widget->height() <= 0) return;
  // Measured in the parent's space, since the object's own scale is what is being set. For an area
  // of 1600 x 900 and a widget of 1000 x 500 the larger of 1.6 and 1.8 wins, so no edge stays
  // bare.
  const Affine place = betweenSpaces(space, *object()->parent());
  const float scale = std::max(area.width * length(place.x) / static_cast<float>(widget->width()),
                               area.height * length(place.y) / static_cast<float>(widget->height()));
  object()->setScale({scale, scale, 1});
}

}  // namespace engine
