/*
 * Checks how the interface's units follow the screen's resolution and how anchored, stretched and
 * covering widgets are laid out again when it changes. The tests set a resolution and read the
 * result at once, without running a frame in between.
 */
#include "engine/ui/root.h"

#include "engine/render/screen.h"
#include "engine/ui/anchor.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class Roots : public UITest {};

TEST_F(Roots, TheInterfaceFitsEveryScreen) {
  const struct {
    int32_t width, height;
    bool fitWidth, fitHeight;
    int32_t activeWidth, activeHeight;
  } cases[] = {
      {1280, 720, false, true, 1280, 720},  {1920, 1080, false, true, 1280, 720},
      {2400, 1080, false, true, 1600, 720}, {1024, 768, false, true, 960, 720},
      {2400, 1080, true, false, 1280, 576}, {1024, 768, true, false, 1280, 960},
      {2400, 1080, true, true, 1600, 720},  {1024, 768, true, true, 1280, 960},
  };
  // The base is 1280 x 720 units. Fitting the height keeps 720 and widens to 720 * 2400 / 1080 =
  // 1600; fitting the width keeps 1280. With both on, neither side may fall below the base, so
  // 1024 x 768 becomes 1280 x 960.
  for (const auto& c : cases) {
    root->setFit(c.fitWidth, c.fitHeight);
    screen::setResolution(c.width, c.height, screen::Mode::Windowed);
    EXPECT_EQ(root->activeWidth(), c.activeWidth) << c.width << " " << c.fitWidth;
    EXPECT_EQ(root->activeHeight(), c.activeHeight) << c.width << " " << c.fitWidth;
    EXPECT_FLOAT_EQ(root->pixelSize() * static_cast<float>(c.height), static_cast<float>(c.activeHeight));
    // Two world units from the bottom to the top.
    EXPECT_FLOAT_EQ(root->object()->worldScale().y * static_cast<float>(c.activeHeight), 2);
  }
}

TEST_F(Roots, OnlyShownRootsAreListed) {
  auto* other = create("Other")->add<UIRoot>();
  EXPECT_EQ(UIRoot::all(), (std::vector<UIRoot*>{root, other}));
  root->object()->setActive(false);
  EXPECT_EQ(UIRoot::all(), std::vector<UIRoot*>{other});
  EXPECT_EQ(UIRoot::of(*panel->object()), root);
}

TEST_F(Roots, AnchorsFollowTheScreenAndOtherWidgets) {
  // The mark hangs on a bar that lies behind it in the tree and is itself fitted.
  Widget* mark = addWidget("mark", 20, 20);
  Widget* bar = addWidget("bar", 10, 50);
  auto* barSize = bar->object()->add<Stretch>();
  barSize->vertical = false;
  barSize->margin = {100, 0};
  bar->setHeight(50);  // it was stretched both ways when it was added
  auto* barPlace = bar->object()->add<Anchor>();
  barPlace->side = Pivot::Bottom;
  barPlace->offset = {0, 25};
  auto* markPlace = mark->object()->add<Anchor>();
  markPlace->container = bar;
  markPlace->side = Pivot::TopRight;
  markPlace->offset = {-10, 5};

  screen::setResolution(2400, 1080, screen::Mode::Windowed);
  // The root is 1600 x 720 here, and 100 less on both sides leaves 1400. The bar's upper right
  // corner lies at 700, -310, and the offset takes the mark to 690, -305.
  EXPECT_EQ(bar->width(), 1400);
  EXPECT_EQ(bar->height(), 50);
  EXPECT_EQ(bar->object()->position(), Vec3(0, -335));
  EXPECT_EQ(mark->object()->position(), Vec3(690, -305));

  markPlace->setEnabled(false);
  screen::setResolution(1280, 720, screen::Mode::Windowed);
  EXPECT_EQ(mark->object()->position(), Vec3(690, -305));
  // Switching it on places the mark at once: the bar is 1080 wide by now, so 540 - 10.
  markPlace->setEnabled(true);
  EXPECT_EQ(mark->object()->position(), Vec3(530, -305));
}

TEST_F(Roots, ABackgroundCoversEveryScreen) {
  root->setFit(true, true);
  const SceneObject& background = *addWidget("background", 1720, 720)->object();
  background.get<Widget>()->object()->add<Cover>();
  // The larger of both ratios counts, so 1024 x 768, which gives 1280 x 960 units, needs 960 /
  // 720. The last case shows that the scale also goes back.
  const std::tuple<int32_t, int32_t, float> cases[] = {
      {1280, 720, 1}, {1024, 768, 960 / 720.0f}, {3440, 720, 2}, {1720, 720, 1}};
  for (const auto& [width, height, scale] : cases) {
    screen::setResolution(width, height, screen::Mode::Windowed);
    EXPECT_FLOAT_EQ(background.scale().x, scale) << width;
    EXPECT_EQ(background.scale().x, background.scale().y);
  }
}

TEST_F(Roots, ListsMayRefillWhileTheyAreLaidOut) {
  for (int32_t i = 0; i < 3; ++i) {
    auto* list = add<Panel>("list");
    list->setClips(true);
    list->object()->add<Stretch>();
    list->setBaseClip({0, 0, 1, 1});
    // The callback destroys the list that is being laid out and adds anchors below the panel that
    // is being refreshed, so the refresh must bear a tree that changes under it.
    list->clipMoved = Callback<void()>(list, [this, list] {
      destroy(list->object());
      for (int32_t row = 0; row < 20; ++row) addWidget("row", 10, 10)->object()->add<Anchor>();
    });
  }
  panel->refreshAnchors();
  EXPECT_EQ(panel->object()->childCount(), 60u);
}

TEST_F(Roots, AWindowIsMeasuredRightAfterRefreshingItsAnchors) {
  panel->setClips(true);
  auto* size = panel->object()->add<Stretch>();
  size->margin = {0, 60};
  panel->object()->setActive(false);
  root->setFit(true, true);
  screen::setResolution(1024, 768, screen::Mode::Windowed);
  panel->refreshAnchors();
  // 1280 x 960 units less 60 at the top and the bottom leave 840, although the panel is hidden.
  EXPECT_EQ(panel->viewSize(), Vec2(1280, 840));
}

}  // namespace
}  // namespace engine
