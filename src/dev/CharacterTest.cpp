/*
 * Turns touches into camera moves, once a frame. It first picks the finger to follow and zooms if
 * there are two, then updates the drag state, and moves the camera by the way since the last
 * frame.
 */
#include "dev/CharacterTest.h"

#include "engine/render/camera.h"
#include "engine/time/time.h"

REGISTER_CLASS(CharacterTest)

// By how much two fingers came closer to each other in this frame, in pixels.
static float pinch(const Touch& a, const Touch& b) {
  const Vec2 before = (a.position - a.delta) - (b.position - b.delta);
  return length(before) - length(a.position - b.position);
}

void CharacterTest::UpdateInput() {
  constexpr float kZoom = time::kPhysicsStep * 4, kMove = time::kPhysicsStep * 0.1f;  // for one pixel
  engine::Camera* camera = engine::Camera::main();
  if (!camera) return;

  const std::vector<Touch>& touches = input::touches();
  const bool isPinching = touches.size() >= 2;
  Vec2 point = touches.empty() ? Vec2() : touches[0].position;
  if (isPinching) {
    // The finger that stays is followed from now on, so the camera doesn't jump when the first one
    // lifts.
    if (touches[0].phase == TouchPhase::Ended) point = touches[1].position;
    camera->fieldOfView = clamp(camera->fieldOfView + pinch(touches[0], touches[1]) * kZoom, 20, 100);
  }

  if (input::keyDown(key::kMouse0)) {
    // Makes the first way of a drag zero.
    m_beforeTouchPos = point;
    m_eTouchCtrl = eTouchControl::Camera;
  }
  if (input::keyUp(key::kMouse0)) m_eTouchCtrl = eTouchControl::None;
  if (!isPinching && m_eTouchCtrl == eTouchControl::Camera) {
    const Vec2 way = (m_beforeTouchPos - point) * kMove;
    Vec3 position = camera->object()->position();
    position.x = clamp(position.x - way.x, -3, 2);
    position.y = clamp(position.y + way.y, 0.2f, 2);
    camera->object()->setPosition(position);
  }
  // Also kept up to date during a pinch, so that a drag afterwards starts where the finger is.
  m_beforeTouchPos = point;
}
