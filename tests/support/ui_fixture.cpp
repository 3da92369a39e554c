/*
 * Builds a small UI scene and plays the mouse in it. The helpers hand their input to inputSource
 * and then play a frame, in which the pointer takes it up, so its effects are there when they
 * return.
 */
#include "support/ui_fixture.h"

#include "engine/input/input.h"
#include "engine/ui/pointer.h"
#include "support/frames.h"

namespace engine {

void UITest::SetUp() {
  root = create("Root")->add<UIRoot>();
  panel = create("Panel", root->object())->add<Panel>();
  auto* camera = create("Camera")->add<Camera>();
  camera->orthographic = true;
}

void UITest::TearDown() { Lifecycle::reset(); }

Widget* UITest::addWidget(std::string_view name, int32_t width, int32_t height, const Vec3& position,
                          const Component* parent) {
  auto* widget = add<Widget>(name, parent, position);
  widget->setSize(width, height);
  return widget;
}

void UITest::frame(float seconds) {
  playFrame(seconds, [] {
    inputSource::beginFrame();
    pointer::step();
  });
}

Vec2 UITest::pixelOf(const Component* on, Vec2 point) {
  const SceneObject& object = *on->object();
  return Camera::ofLayer(object.layer())->worldToScreen(object.toWorld() * Vec3(point)).xy();
}

void UITest::moveTo(Vec2 pixel) {
  inputSource::mouseMove(pixel);
  frame();
}
// The move comes before the key within one frame, so the button goes down at the new place.
void UITest::press(Vec2 pixel) {
  inputSource::mouseMove(pixel);
  inputSource::key(key::kMouse0, true);
  frame();
}
void UITest::release() {
  inputSource::key(key::kMouse0, false);
  frame();
}
void UITest::click(const Component* on) {
  press(pixelOf(on));
  release();
}

// With a way of 100 pixels in 10 frames each step goes 10, and the last ends exactly at from +
// way. Press and release add a frame each, 12 in all.
void UITest::drag(Vec2 from, Vec2 way, int32_t frames) {
  press(from);
  for (int32_t i = 1; i <= frames; ++i)
    moveTo(from + way * (static_cast<float>(i) / static_cast<float>(frames)));
  release();
}

}  // namespace engine
