#pragma once
// ScrollView: lets the player drag, flick and wheel the contents of its panel.
//
// It sits on the panel's object and moves that object; the panel's clip offset moves against it. Contents
// that leave the window spring back. Touches reach it from every widget below its panel; a drag along its
// axis takes the click away from the widget that was pressed. Scrolling uses unscaled time, so lists move in
// a paused game.

#include "engine/object/component.h"
#include "engine/ui/panel.h"
#include "engine/ui/slider.h"

namespace engine {

ENUM(Movement, int32_t, Horizontal, Vertical, Free, Custom)

class ScrollView : public Component {
  CLASS(ScrollView, Component)

  Movement movement = Movement::Vertical;
  bool dragOnlyWhenLarger = true;  // contents that fit stay where they are
  float wheelFactor = 0.25f;       // parts of the window a step; 0: the wheel does nothing
  Ref<ScrollBar> horizontalBar;
  Ref<ScrollBar> verticalBar;
  Event<> dragFinished;
  Event<> pressMoving;  // every frame in which a held pointer moves the contents
  FIELDS(movement, dragOnlyWhenLarger, wheelFactor, horizontalBar, verticalBar, dragFinished, pressMoving)

  Panel* panel() const;
  Bounds contents() const;  // in the panel's space; measured again after invalidateBounds()
  void invalidateBounds();
  void resetPosition();     // the start of the contents at the start of the window
  void moveBy(Vec2 delta);  // UI units, at once
  bool isDragging() const { return dragging_; }
  Vec2 momentum() const { return momentum_; }
  void setMomentum(Vec2 unitsPerSecond) { momentum_ = unitsPerSecond; }

  // Lets the contents glide until the panel's object lies at `position`; a higher strength is faster.
  void springTo(const Vec3& position, float strength = 8);
  void stopSpring();
  bool isSpringing() const { return springing_; }

  void onCreated() override;
  void onLateFrame() override;
  // From the widgets below its panel.
  void press(bool pressed);
  void drag(Vec2 delta);
  void scroll(float steps);

 private:
  Vec2 allowed(Vec2 delta) const;
  Vec2 overshoot() const;
  void updateBars();

  mutable Bounds contents_;
  mutable bool contentsKnown_ = false;
  bool dragging_ = false;
  bool moved_ = false;
  Vec2 momentum_;
  bool springing_ = false;
  Vec3 springTarget_;
  float springStrength_ = 8;
};

// Puts one on any widget that should hand its drags to the scroll view above it; buttons and toggles of lists
// get theirs from the packer.
class DragArea : public Component {
  CLASS(DragArea, Component)
  Ref<ScrollView> scrollView;  // none: the nearest one above
  FIELDS(scrollView)

  void onPress(bool pressed) override;
  void onDrag(Vec2 delta) override;
  void onScroll(float steps) override;

 private:
  ScrollView* view();
};

}  // namespace engine
