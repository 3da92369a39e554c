/*
 * Checks which figure a view keeps clear, and that an inactive or absent one leaves nothing to
 * show.
 */
#include "engine/model/clear_view.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "support/frames.h"

namespace engine {
namespace {

TEST(ClearView, KeepsAFigureAndWhatItCarriesWhole) {
  Lifecycle::reset();
  auto* view = create("Camera")->add<ClearView>();
  EXPECT_EQ(view->shown().w, 0) << "nobody must be seen";
  SceneObject *hero = create("Hero"), *sword = create("Sword", create("Hand", hero)), *tree = create("Tree");
  hero->setPosition({2, 1, 5});
  view->of = hero;
  // The first three numbers are the middle, one radius above the figure's position, and w is the
  // radius; w = 0 stands for nobody.
  EXPECT_EQ(view->shown(), (Vec4{2, 1 + view->radius, 5, view->radius}));
  EXPECT_TRUE(view->spares(hero) && view->spares(sword));
  EXPECT_FALSE(view->spares(tree) || view->spares(nullptr));
  hero->setActive(false);
  EXPECT_EQ(view->shown().w, 0);
  Lifecycle::reset();
}

}  // namespace
}  // namespace engine
