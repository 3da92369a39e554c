#pragma once
// Widget: a rectangle of the user interface, and the base of everything that is drawn in it.
//
// Units: the interface is 1280 x 720 units, whatever the screen (see root.h); x runs right, y up. A widget's
// pivot lies at its object's position. Sizes are whole units.
//
// Drawing order: panels by sorting order, then depth; inside a panel widgets by depth; equal ones in the
// order of the tree. A widget belongs to the nearest panel above it and is cut at that panel's clip region.
// Opacity multiplies down the tree. Widgets keep all their state when nothing is drawn: rules may read it
// back.

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Panel;
class Canvas;

ENUM(Pivot, int32_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// In parts of a rectangle's size from its lower left corner.
Vec2 pointOf(Pivot pivot);

class Widget : public Component {
  CLASS(Widget, Component)

  // --- Size
  int32_t width() const { return width_; }
  int32_t height() const { return height_; }
  void setWidth(int32_t width) { setSize(width, height_); }
  void setHeight(int32_t height) { setSize(width_, height); }
  void setSize(int32_t width, int32_t height);  // never below 0
  virtual Vec2 naturalSize() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  void makeNaturalSize();  // also takes back its object's scale, but for a mirrored side

  Pivot pivot() const { return pivot_; }
  void setPivot(Pivot pivot) { pivot_ = pivot; }  // the rectangle moves around the object
  Vec2 pivotOffset() const { return pointOf(pivot_); }
  Rect rect() const;  // in the space of its object

  // --- Look
  const Color& color() const { return color_; }
  void setColor(const Color& color) { color_ = color; }
  float alpha() const { return color_.a; }
  void setAlpha(float alpha) { color_.a = clamp01(alpha); }
  int32_t depth() const { return depth_; }
  void setDepth(int32_t depth) { depth_ = depth; }

  // --- In the interface
  Panel* panel() const;      // the nearest one above; null outside any
  float finalAlpha() const;  // with everything above it
  // Shown with its panel, not transparent, and at least partly inside the clip regions above it.
  bool isVisible() const;
  // Its place in the order of all that is drawn, see Panel::startingRenderQueue().
  int32_t renderQueue() const;

  // Adds its shapes in the space of its object; `color` is its colour with the final opacity.
  virtual void draw(Canvas& /*canvas*/, const Color& /*color*/) const {}

 protected:
  virtual void onSizeChanged() {}

  int32_t width_ = 100;
  int32_t height_ = 100;
  Pivot pivot_ = Pivot::Center;
  Color color_;
  int32_t depth_ = 0;

 public:
  FIELDS((width_, "width"), (height_, "height"), (pivot_, "pivot"), (color_, "color"), (depth_, "depth"))
};

// From the space of one object to that of another. Whole numbers stay whole, as they would not on the way
// over the world.
Affine betweenSpaces(const SceneObject& from, const SceneObject& to);
Bounds boxOf(const Rect& rect, const Affine& place);  // around a rectangle that was placed elsewhere

// The box around the widgets on and below an object, in the space of another. A clipping panel below it
// counts with its window, whatever it holds. Hidden objects below it count when asked for; whether it is
// shown itself makes no difference. Without children only the widgets of the object itself count.
Bounds widgetBounds(const SceneObject& object, const SceneObject& relativeTo, bool withInactive = false,
                    bool withChildren = true);

// Shows or hides the object of a widget, a button or any component; nothing when there is none.
void setActive(const Component* component, bool active);

}  // namespace engine
