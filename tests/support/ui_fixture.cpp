#include "support/ui_fixture.h"

#include "engine/render/screen.h"
#include "engine/time/time_control.h"

namespace engine {

void UITest::SetUp() {
  Lifecycle::reset();
  time::reset();
  screen::setResolution(1280, 720, screen::Mode::Windowed);
  root = create("Root")->add<UIRoot>();
  panel = create("Panel", root->object())->add<Panel>();
}

void UITest::TearDown() { Lifecycle::reset(); }

Widget* UITest::addWidget(std::string_view name, int32_t width, int32_t height, const Vec3& position,
                          const Component* parent) {
  auto* widget = add<Widget>(name, parent, position);
  widget->setSize(width, height);
  return widget;
}

}  // namespace engine
