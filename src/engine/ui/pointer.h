#pragma once
// The pointer: which object a finger or the mouse is on, and what it does there.
//
// What it does is told to every enabled component on that object through the hooks of component.h. An object
// is touched through its TouchArea. The uppermost one under the pointer gets everything: by panel, then by
// the depth of the widget on the object, or of the lowest widget below it. Areas outside the clip regions
// above them, and those whose widget is fully transparent, are not there.
//
// A press and a release on the same object make a click, unless the pointer moved more than kClickRange in
// between (kFingerClickRange for a finger), a scroll view took the drag, or a hook used the click up. From
// kClickRange on it drags: a class with an onDrag hook gets the drags that begin on its object; otherwise the
// scroll view around the object that moves in their direction takes them, and the object gets its release.
// Whoever is hidden while it is pressed or hovered gets its release and its leave.

#include "engine/input/input.h"
#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Widget;

// Buttons, toggles, sliders and their like bring their own.
class TouchArea : public Component {
  CLASS(TouchArea, Component)

  // In the space of its object. Where the size is 0, across or up, the area follows the widget on the object.
  Vec3 center;
  Vec3 size;
  FIELDS(center, size)

  Rect rect() const;
  void onShown() override;
  void onHidden() override;

 private:
  mutable Ref<Widget> widget_;
  size_t listed_ = 0;  // its place in the list of shown areas
};

namespace pointer {

constexpr float kClickRange = 12;  // UI units
constexpr float kFingerClickRange = 30;

// One touch. The record stays where it is and readable after its end, until another finger needs it.
struct State {
  int32_t finger = 0;
  Vec2 position;             // pixels
  Vec2 delta;                // pixels, of this frame
  Vec2 pressPosition;        // pixels
  Ref<SceneObject> over;     // the object under it now
  Ref<SceneObject> pressed;  // the object it went down on
  Ref<SceneObject> dragged;  // the same, once it drags
  bool clickUsedUp = false;  // the release is no click then
};

// The pointer whose hook runs now; the last one outside any hook.
State& current();
Vec2 mousePosition();                   // or where a pad has steered it
Vec2 lastPosition();                    // of the last event, pixels
void useUpClick(SceneObject* pressed);  // of every pointer that is down on it, as a completed hold does

SceneObject* hitTest(Vec2 screenPoint);  // the object there; null for none
bool isOverUI(Vec2 screenPoint);
// Where a point of the screen lies on the plane of an object, in the object's space.
Vec2 pointOn(const SceneObject& object, Vec2 screenPoint);

SceneObject* selected();  // what was pressed last, unless something else was selected since; has the keyboard
void select(SceneObject* object);  // nobody for a hidden one

bool multiTouch();
void setMultiTouch(bool on);  // off: only the first finger counts

// A cursor that a game pad moves takes the mouse's place in the next frame; tell it anew in each.
void steer(Vec2 position, bool pressed);

void step();  // once a frame, from the engine
void reset();

}  // namespace pointer
}  // namespace engine
