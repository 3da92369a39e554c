#pragma once
// ScrollView: lets the player drag, flick and wheel the contents of its panel.
//
// It sits on the panel's object and moves that object; the panel's clip offset moves against it, so that the
// window stays. Whoever moves the contents by hand changes both alike. Contents that leave the window spring
// back. The pointer brings the drags that begin in its window, on whatever lies there. Scrolling uses
// unscaled time, so lists move in a paused game.

#include "engine/object/component.h"
#include "engine/ui/panel.h"
#include "engine/ui/slider.h"

namespace engine {

ENUM(Movement, int32_t, Horizontal, Vertical, Free, Custom)  // Custom: by code alone

class ScrollView : public Component {
  CLASS(ScrollView, Component)

  Movement movement = Movement::Vertical;
  bool dragOnlyWhenLarger = true;       // contents that fit stay where they are
  float wheelFactor = 0.25f;            // parts of the window a step; 0: the wheel does nothing
  Pivot contentPivot = Pivot::TopLeft;  // where resetPosition() and contents that fit lie in the window
  Ref<ScrollBar> horizontalBar;
  Ref<ScrollBar> verticalBar;
  Event<> dragFinished;
  Event<> pressMoving;  // every frame in which a held pointer moves the contents
  FIELDS(movement, dragOnlyWhenLarger, wheelFactor, contentPivot, horizontalBar, verticalBar, dragFinished,
         pressMoving)

  Panel* panel() const;
  Bounds contents() const;  // in the panel's space; measured again after invalidateBounds() and at a press
  void invalidateBounds();
  void resetPosition();     // the start of the contents at the start of the window, where it can move
  void moveBy(Vec2 delta);  // UI units, at once, also beyond the ends
  bool isDragging() const { return dragging_; }
  Vec2 momentum() const { return momentum_; }
  void setMomentum(Vec2 unitsPerSecond) { momentum_ = unitsPerSecond; }

  // Lets the contents glide until the panel's object lies at `position`; a higher strength is faster.
  void springTo(const Vec3& position, float strength = 8);
  void stopSpring() { springing_ = false; }
  bool isSpringing() const { return springing_; }

  void onShown() override;
  void onHidden() override;
  void onLateFrame() override;

  // --- The pointer's side
  static const std::vector<ScrollView*>& shown();
  void press(bool pressed);  // contents stand still under a finger
  void drag(Vec2 delta);     // once a frame, also when it rests
  void endDrag();
  bool scroll(float steps);        // false when the wheel doesn't move it
  Vec2 partTaken(Vec2 way) const;  // what of a drag would move the contents

 private:
  Rect window() const;     // in the panel's space
  Vec2 toPivot() const;    // in the panel's space, from the contents to their place at a start
  Vec2 toWindow() const;   // the same to where they fill the window
  Vec2 overshoot() const;  // the same in the space around the panel
  void place(const Vec3& position);
  void pull(Vec2 way);
  void glide(float seconds);
  void spring(float seconds);
  void updateBars();
  void onBarMoved();

  mutable Bounds contents_;
  mutable bool contentsKnown_ = false;
  int32_t fingers_ = 0;  // on its contents
  bool dragging_ = false;
  Vec2 momentum_;
  bool bounces_ = false;  // a flick may pass the end a little, the wheel may not
  bool springing_ = false;
  Vec3 springTarget_;
  float springStrength_ = 8;
  bool barsStale_ = true;
};

}  // namespace engine
