/*
 * Opens a drop-down by pointer and keyboard, chooses from it and closes it in the ways a player
 * can. A plain subclass supplies the list itself: show() builds it and registers it as the one
 * open list, which openOwner() and openList() hand to the tests. A listener counts changes, so a
 * list that closes without a choice can be told from one that chose.
 */
#include "engine/ui/drop_down.h"

#include "engine/input/input.h"
#include "engine/time/time.h"
#include "engine/ui/pointer.h"
#include "support/fonts.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

// Builds the plainest list: a line of 30 units for each item.
class PlainDropDown : public DropDown {
  CLASS(PlainDropDown, DropDown)
  void show() override {
    // There is one open list at a time. While one is open, a click on its own control or on
    // another's only closes it.
    if (openOwner() || !isValid() || items().empty()) return closeOpenOne();
    openOwner() = this;
    openList() = create("List", object()->parent());
    openList()->add<Panel>()->setDepth(10);
    openList()->setPosition(object()->position());
    background_ = create("Background", openList())->add<Widget>();
    highlight_ = create("Highlight", openList())->add<Widget>();
    for (size_t i = 0; i < items().size(); ++i) {
      // The object is named after its item, which is how line() finds it.
      auto* line = create(items()[i], openList())->add<Label>();
      line->setSize(200, 30);
      // The lines stand at -30, -60 and -90; the tests read the highlight by these places.
      line->object()->setPosition({0, -30.0f * static_cast<float>(i + 1)});
      addLabel(*line, items()[i]);
    }
    animateColor(*background_);
    pointer::select(object());
    watch(object());
  }
  float highlightPlace() const { return highlight_->object()->position().y; }
};
REGISTER_CLASS(PlainDropDown)

class DropDownTest : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    Font::setStandard(testFont());
    list = make({0, 100});
    // Each item has its text and, apart from it, a number as data; value() gives the first, data()
    // the second.
    for (const int32_t width : {800, 1280, 1920}) list->addItem(std::to_string(width), width);
    list->changed.add(Callback<void()>::unowned([this] { ++changes; }));
  }
  void TearDown() override {
    UITest::TearDown();
    Font::setStandard(nullptr);
  }
  PlainDropDown* make(const Vec3& position) {
    return addWidget("DropDown", 200, 30, position)->object()->add<PlainDropDown>();
  }
  static const Component* line(std::string_view item) {
    return DropDown::openList()->child(item)->get<Label>();
  }
  static void wait(int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) frame();
  }
  Ref<PlainDropDown> list;
  int32_t changes = 0;
};

TEST_F(DropDownTest, AClickOpensAndAnotherChooses) {
  // Set silently, so that the one change counted below is the click's.
  list->set("1280", false);
  EXPECT_EQ(std::any_cast<int32_t>(list->data()), 1280);
  click(list);
  ASSERT_TRUE(list->isOpen());
  EXPECT_EQ(list->highlightPlace(), -60) << "on the selected item";
  moveTo(pixelOf(line("800")));
  wait(10);
  EXPECT_EQ(list->highlightPlace(), -30);

  // Kept before the click, because openList() no longer leads to this list once it has closed.
  const Ref<SceneObject> opened = DropDown::openList();
  click(line("1920"));
  EXPECT_EQ(list->value(), "1920");
  EXPECT_EQ(std::any_cast<int32_t>(list->data()), 1920);
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(list->isOpen());
  wait(20);
  EXPECT_EQ(opened, nullptr) << "it fades and goes";
  // A text that is no item leaves nothing selected, and so no data.
  list->set("none of them");
  EXPECT_FALSE(list->data().has_value());
}

TEST_F(DropDownTest, AnythingElseClosesIt) {
  PlainDropDown* other = make({0, 300});
  other->addItem("a");
  const auto opened = [&] {
    click(list);
    return list->isOpen();
  };
  ASSERT_TRUE(opened());
  press({10, 10});
  release();
  EXPECT_FALSE(list->isOpen());

  ASSERT_TRUE(opened());
  click(list);
  EXPECT_FALSE(list->isOpen());

  ASSERT_TRUE(opened());
  click(other);
  EXPECT_FALSE(list->isOpen());

  other->set("a");
  other->close();
  ASSERT_TRUE(opened());
  // Hiding the control must give up the ownership as well, or no other list could open.
  list->object()->setActive(false);
  EXPECT_EQ(DropDown::openOwner(), nullptr);
  EXPECT_EQ(changes, 0);
}

TEST_F(DropDownTest, TheKeyboardChoosesToo) {
  time::setScale(0);  // options are open in a paused game
  click(list);
  // From 800 the keys lead to 1280, 1920 and back to 1280. Each is let go for a frame, so that the
  // second Down is a new press.
  for (const int32_t code : {key::kDown, key::kDown, key::kUp, key::kReturn}) {
    inputSource::key(code, true);
    frame();
    inputSource::key(code, false);
    frame();
  }
  EXPECT_EQ(list->value(), "1280");
  click(list);
  inputSource::key(key::kEscape, true);
  frame();
  EXPECT_FALSE(list->isOpen());
  // The list uses the key up within the same frame.
  EXPECT_FALSE(input::keyDown(key::kEscape)) << "the screen below stays";
  // The scale is shared by all tests, so it goes back to normal.
  time::setScale(1);
}

}  // namespace
}  // namespace engine
