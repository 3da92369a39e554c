/*
 * Turns a touch into a direction by moving the thumb after it. Each frame reads the touch and
 * either lets go through Init or passes the offset to MoveThumb, which sets both the thumb and
 * dir_, so the two agree.
 */
#include "battle/hud/VirtualJoystick.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/geometry.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(VirtualJoystick)

Vec3 VirtualJoystick::dir() const { return Utility::Get3DDirFrom2DDir(dir_, true); }

void VirtualJoystick::Init() {
  if (sprBg) sprBg->object()->setPosition({});
  MoveThumb({});
  isDragging_ = false;
}

void VirtualJoystick::onFrame() {
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  const Camera* camera = Camera::ofLayer(object()->layer());
  if (!input || !camera || input->IsNoTouch()) return Init();
  const Vec3 touch = input->GetTouchPos();
  if (!Utility::IsInJoystickArea(touch.xy())) return;
  if (input->IsTouchEnd) return Init();
  if (input->IsTouchBegin) {
    Init();
    // Dragging starts only with a touch that begins in the area; one that slides in from elsewhere
    // doesn't move the stick.
    isDragging_ = true;
  }
  if (isDragging_) MoveThumb((camera->screenToWorld(touch) - object()->worldPosition()).xy());
}

void VirtualJoystick::MoveThumb(Vec2 offset) {
  const float way = length(offset);
  // Keeps the way and cuts the length: an offset 0.5 long is halved to 0.25.
  if (way > MAX_THUMB_RADIUS) offset = offset * (MAX_THUMB_RADIUS / way);
  dir_ = {};
  if (!sprThumb) return;
  SceneObject& thumb = *sprThumb->object();
  thumb.setWorldPosition(object()->worldPosition() + Vec3{offset.x, offset.y, 0});
  sprThumb->setAlpha(offset == Vec2{} ? 0.4f : 0.8f);
  // Read back from the thumb's position, not from the offset in the world, so without a thumb
  // there is no direction.
  const Vec2 pushed = thumb.position().xy() * (1 / MAX_THUMB_RADIUS);
  if (length(pushed) > MIN_MOVE_DISTANCE) dir_ = pushed;
}
