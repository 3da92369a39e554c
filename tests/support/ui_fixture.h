#pragma once
// A scene with a UI root, its camera and a panel, for tests that build widgets in code and touch them.

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/widget.h"

namespace engine {

class UITest : public testing::Test {
 protected:
  void SetUp() override;  // a screen of 1280 x 720 pixels
  void TearDown() override;

  // A new object with that component; below the panel when no parent is given.
  template <class T>
  T* add(std::string_view name, const Component* parent = nullptr, const Vec3& position = {}) {
    SceneObject* object = create(name, parent ? parent->object() : panel->object());
    object->setPosition(position);
    return object->add<T>();
  }
  Widget* addWidget(std::string_view name, int32_t width, int32_t height, const Vec3& position = {},
                    const Component* parent = nullptr);

  // A frame with the input that came meanwhile.
  static void frame(float seconds = 1.0f / 60);

  // --- The mouse. A place is that of an object, or a point in its space; each of these takes a frame.
  static Vec2 pixelOf(const Component* on, Vec2 point = {});
  static void moveTo(Vec2 pixel);
  static void press(Vec2 pixel);
  static void release();
  static void click(const Component* on);
  // Goes there in even steps and lets go.
  static void drag(Vec2 from, Vec2 way, int32_t frames = 10);

  Ref<UIRoot> root;
  Ref<Panel> panel;
};

}  // namespace engine
