#pragma once
// A scene with a UI root and a panel, for tests that build widgets in code.

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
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

  Ref<UIRoot> root;
  Ref<Panel> panel;
};

}  // namespace engine
