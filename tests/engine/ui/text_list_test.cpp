/*
 * Fills a text list inside a clipping window and checks the scroll value and where the text's top
 * edge stands, with 0 as the top of the text.
 */
#include "engine/ui/text_list.h"

#include "support/fonts.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class TextLists : public UITest {};

TEST_F(TextLists, ALongTextStartsAtItsTopAndScrolls) {
  auto* window = add<Panel>("window");
  window->setClips(true);
  window->setBaseClip({0, 0, 300, 100});
  auto* label = add<Label>("label", window);
  label->setFont(testFont());
  label->setSize(300, 20);
  label->setFontSize(20);
  window->object()->setActive(false);
  auto* list = window->object()->add<TextList>();
  list->label = label;
  list->onCreated();

  list->add("short");
  // Text that fits its window has nowhere to scroll, so the value stays 0.
  list->setScrollValue(1);
  EXPECT_EQ(list->scrollValue(), 0);
  for (int32_t i = 1; i < 20; ++i) list->add("line");
  EXPECT_EQ(label->height(), 476);
  EXPECT_EQ(list->scrollValue(), 0);
  const auto top = [&] { return widgetBounds(*label->object(), *panel->object()).max.y; };
  EXPECT_NEAR(top(), 50, 0.01);
  // The text is 476 high and the window 100, which leaves 376 to scroll; half of that lifts the
  // top by 188.
  list->setScrollValue(0.5f);
  EXPECT_NEAR(list->scrollValue(), 0.5f, 1e-3f);
  EXPECT_NEAR(top(), 50 + 188, 0.01);

  label->setText(label->text());  // as some screens do after adding
  EXPECT_NEAR(list->scrollValue(), 0.5f, 1e-3f);
  list->clear();
  EXPECT_EQ(label->text(), "");
  EXPECT_EQ(list->scrollValue(), 0);
}

}  // namespace
}  // namespace engine
