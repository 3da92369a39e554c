/*
 * Works out the size, opacity, visibility and drawing place of widgets, and measures boxes around
 * them. Nothing is cached: opacity and visibility walk up the tree at each call. The measuring
 * functions build on betweenSpaces(), which joins the places of objects up to a shared ancestor,
 * and on boxOf(), which encloses a placed rectangle; isVisible() and widgetBounds() use both.
 */
#include "engine/ui/widget.h"

#include <cmath>

#include "engine/ui/panel.h"

namespace engine {

REGISTER_CLASS(Widget)

void Widget::setSize(int32_t width, int32_t height) {
  // Limited before the comparison, so that a negative size on a widget that is already at 0
  // doesn't report a change.
  width = std::max(width, 0);
  height = std::max(height, 0);
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  onSizeChanged();
}

void Widget::makeNaturalSize() {
  const Vec2 size = naturalSize();
  setSize(roundHalfEven(size.x), roundHalfEven(size.y));
  const Vec3& scale = object()->scale();
  object()->setScale({std::copysign(1.0f, scale.x), std::copysign(1.0f, scale.y), 1});
}

Vec2 pointOf(Pivot pivot) {
  // The pivots are numbered in rows of three from the top, while y runs up: Right is 5, so column
  // 2 and row 1 give (1, 0.5).
  const int32_t column = toNumber(pivot) % 3, row = toNumber(pivot) / 3;
  return {static_cast<float>(column) * 0.5f, 1 - static_cast<float>(row) * 0.5f};
}

Rect Widget::rect() const {
  const Vec2 pivot = pivotOffset();
  const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
  return {-pivot.x * width, -pivot.y * height, width, height};
}

Panel* Widget::panel() const { return Panel::of(*object()); }

float Widget::finalAlpha() const {
  float alpha = 1;
  for (const SceneObject* o = object(); o; o = o->parent()) {
    if (const auto* widget = o->get<Widget>()) alpha *= widget->color_.a;
    if (const auto* panel = o->get<Panel>()) alpha *= panel->alpha();
  }
  return alpha;
}

bool Widget::isVisible() const {
  const Panel* panel = this->panel();
  if (!isShown() || (panel && !panel->isShown()) || finalAlpha() <= 0) return false;
  // Each clipping panel above is tested in its own space, from the nearest outwards. A box that
  // just touches the window's edge counts as outside.
  for (; panel; panel = panel->object()->parent() ? Panel::of(*panel->object()->parent()) : nullptr) {
    if (!panel->clips()) continue;
    const Bounds box = boxOf(rect(), betweenSpaces(*object(), *panel->object()));
    const Rect window = panel->window();
    if (box.max.x <= window.x || box.min.x >= window.x + window.width || box.max.y <= window.y ||
        box.min.y >= window.y + window.height)
      return false;
  }
  return true;
}

int32_t Widget::renderQueue() const {
  const Panel* panel = this->panel();
  // The range keeps a widget within its panel's kQueueStep places: depth -500 and below gives 0,
  // depth 0 gives 500, and the highest gives kQueueStep - 1.
  constexpr int32_t kLowest = -500, kHighest = Panel::kQueueStep + kLowest - 1;
  return (panel ? panel->startingRenderQueue() : 0) + std::clamp(depth_, kLowest, kHighest) - kLowest;
}

// --- Measures

static Affine placeInParent(const SceneObject& o) {
  return Affine::of(o.position(), o.rotation(), o.scale());
}

// The place of an object in one above it, or in the world for null.
static Affine placeBelow(const SceneObject* object, const SceneObject* above) {
  Affine place;
  for (; object && object != above; object = object->parent()) place = placeInParent(*object) * place;
  return place;
}

Affine betweenSpaces(const SceneObject& from, const SceneObject& to) {
  if (&from == &to) return {};
  // The nearest object from `to` upwards that `from` lies below. Without one this ends as null,
  // and both places are taken in the world.
  const SceneObject* shared = &to;
  while (shared && !from.isBelow(shared)) shared = shared->parent();
  const Affine up = placeBelow(&from, shared);
  return shared == &to ? up : placeBelow(&to, shared).inverse() * up;
}

Bounds boxOf(const Rect& rect, const Affine& place) {
  Bounds box;
  // All four corners are needed, since a turned rectangle can reach furthest with any of them.
  for (const float x : {rect.x, rect.x + rect.width})
    for (const float y : {rect.y, rect.y + rect.height}) box.add(place * Vec3{x, y});
  return box;
}

static void addWidgets(const SceneObject& object, const Affine& place, bool isTop, bool withInactive,
                       bool withChildren, Bounds& box) {
  if (!withInactive && !isTop && !object.activeSelf()) return;
  // The window of the object that was asked about doesn't replace its content; that holds for
  // clipping panels further down.
  const auto* panel = isTop ? nullptr : object.get<Panel>();
  if (panel && panel->clips()) {
    box.add(boxOf(panel->window(), place));
    return;
  }
  for (const auto& c : object.components())
    if (c->isAlive() && c->classInfo().isA(Widget::staticClass()) && (withInactive || c->enabled()))
      box.add(boxOf(static_cast<const Widget&>(*c).rect(), place));
  if (!withChildren) return;
  for (size_t i = 0; i < object.childCount(); ++i) {
    const SceneObject& child = *object.childAt(i);
    addWidgets(child, place * placeInParent(child), false, withInactive, true, box);
  }
}

Bounds widgetBounds(const SceneObject& object, const SceneObject& relativeTo, bool withInactive,
                    bool withChildren) {
  Bounds box;
  addWidgets(object, betweenSpaces(object, relativeTo), true, withInactive, withChildren, box);
  return box;
}

void setActive(const Component* component, bool active) {
  if (component && component->object()) component->object()->setActive(active);
}

}  // namespace engine
