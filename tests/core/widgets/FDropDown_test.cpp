/*
 * Checks where a drop-down's list appears, how large it is and which panel it is drawn on. The
 * fixture supplies a font and a bordered texture, and builds a list of three sizes with animation
 * off, so that the opened list can be measured at once. Tests open it by a click or by show,
 * inspect the one open list, and close it before the next case.
 */
#include "core/widgets/FDropDown.h"

#include "core/AppMgr.h"
#include "support/fonts.h"
#include "support/screen_fixture.h"

namespace {

class GameDropDown : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    Font::setStandard(testFont());
    // The picture itself is empty; its border is what the expected list height depends on.
    texture = Texture::make(Image());
    texture->border = {6, 6, 6, 8};
  }
  void TearDown() override {
    // The font and texture are released before the base class takes the screen down.
    Font::setStandard(nullptr);
    destroy(texture.get());
    ScreenTest::TearDown();
  }
  FDropDown* make(const Vec3& place) {
    auto* widget = addWidget("Sizes", 200, 40, place);
    auto* list = widget->object()->add<FDropDown>();
    list->backgroundPicture = list->highlightPicture = texture;
    list->animated = false;
    for (const char* size : {"1280 x 720", "1920 x 1080", "2560 x 1440"}) list->addItem(size);
    return list;
  }
  static SceneObject* open() { return DropDown::openList(); }
  // The background's rectangle on the interface.
  Rect box() const {
    const SceneObject& background = *open()->child("Background");
    const Bounds all = widgetBounds(background, *root->object());
    return {all.min.x, all.min.y, all.size().x, all.size().y};
  }
  Ref<Texture> texture;
};

TEST_F(GameDropDown, OpensTowardTheFreeHalfAndStaysOnTheScreen) {
  struct Case {
    Vec3 place;
    float top;
    bool above;
  };
  // A drop-down is 40 high, so at y = 200 its lower edge is 180 and the list hangs from there. At
  // -200 the upper edge is -180 and the list stands on it. At x = 600 a width of 200 would reach
  // 700, past the screen's edge at 640.
  const Case cases[] = {{{0, 200}, 180, false}, {{0, -200}, -180, true}, {{600, 340}, 320, false}};
  for (const Case& c : cases) {
    FDropDown* list = make(c.place);
    click(list);
    ASSERT_TRUE(open());
    const Rect box = this->box();
    // Three rows of 28 plus 20 around them make 104.
    EXPECT_FLOAT_EQ(box.height, 2 * 8 + 4 + 3 * 28);
    EXPECT_GE(box.width, 200);
    if (c.above)
      EXPECT_NEAR(box.y, c.top, 2 * 8) << "it stands on the drop-down";
    else
      EXPECT_FLOAT_EQ(box.y + box.height, c.top);
    EXPECT_LE(box.x + box.width, 640);
    click(open()->child("1")->get<Label>());
    EXPECT_EQ(list->value(), "1920 x 1080");
    EXPECT_FALSE(open());
    destroy(list->object());
  }
}

TEST_F(GameDropDown, LiesAboveTheInterfaceOfABattle) {
  panel->setDepth(70);
  panel->setSortingOrder(5);
  FDropDown* list = make({});
  list->show();
  EXPECT_EQ(open()->parent(), root->object());
  EXPECT_EQ(open()->get<Panel>()->depth(), 71) << "never below what it belongs to";
  EXPECT_EQ(open()->get<Panel>()->sortingOrder(), 5);
  list->show();
  EXPECT_FALSE(open()) << "it was open";

  // In a stage the list gets a fixed depth, layer and order; the panel's own depth of 0 no longer
  // matters.
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
  panel->setDepth(0);
  list->show();
  EXPECT_EQ(open()->get<Panel>()->depth(), 52);
  EXPECT_EQ(open()->get<Panel>()->sortingLayer(), "Layer3");
  EXPECT_EQ(open()->get<Panel>()->sortingOrder(), 2);
  list->close();

  // Without a panel of its own the list hangs under the drop-down's panel instead of the root.
  list->separatePanel = false;
  list->show();
  EXPECT_EQ(open()->parent(), panel->object());
  EXPECT_FALSE(open()->get<Panel>());
  list->close();
  // The first pass has items but is disabled, the second is enabled but empty; neither may open.
  for (const bool isEmpty : {false, true}) {
    if (isEmpty) list->clear();
    list->setEnabled(isEmpty);
    list->show();
    EXPECT_FALSE(open());
  }
}

}  // namespace
