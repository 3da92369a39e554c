#pragma once
// The pointer: which widget a touch or the mouse is on, and what it does there.
//
// What a pointer does to an object is told to every enabled component on it through the hooks of component.h.
// An object is touched through its TouchArea. The uppermost one under the pointer gets everything: by panel,
// then by the depth of the widget on the object, or of the lowest widget below it. Areas outside their
// panel's clip region, and those whose widget is fully transparent, are not there.
//
// A press and a release on the same object make a click, unless the pointer moved more than kClickRange in
// between or a hook used the click up. From then on it drags: the object that was pressed gets every drag,
// and the objects it comes over learn of it.

#include "engine/input/input.h"
#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Camera;

class TouchArea : public Component {
  CLASS(TouchArea, Component)

  Vec3 center;
  Vec3 size;                 // zero and followWidget: taken from the widget on the object
  bool followWidget = true;  // keeps the size of that widget
  FIELDS(center, size, followWidget)

  Rect rect() const;  // in the space of its object
  void onShown() override;
  void onHidden() override;
};

namespace pointer {

constexpr float kClickRange = 12;  // UI units

struct State {
  int32_t finger = 0;
  Vec2 position;  // pixels
  Vec2 delta;     // pixels, of this frame
  Vec2 pressPosition;
  Ref<SceneObject> over;     // the object under it now
  Ref<SceneObject> pressed;  // the object it went down on
  Ref<SceneObject> dragged;  // the same, once it drags
  bool clickUsedUp = false;  // a completed hold sets it: the release is no click then
};

// The pointer whose hook runs now; the last one outside any hook.
State& current();
Vec2 lastPosition();  // of the last event, pixels

SceneObject* hitTest(Vec2 screenPoint);  // the object there; null for none
bool isOverUI(Vec2 screenPoint);

SceneObject* selected();  // has the keyboard: an input, an open list
void select(SceneObject* object);

bool multiTouch();
void setMultiTouch(bool on);  // off: only the first finger counts

void step();  // once a frame, from the engine
void reset();

}  // namespace pointer
}  // namespace engine
