/*
 * Checks the helpers that work on a tree of scene objects: moving it between layers, placing and
 * naming it, finding components, wiring buttons, and converting between world, screen and
 * interface positions. Most tests share a fixture with an interface and its camera, build a small
 * tree, call a helper and read the objects back. Cutting a part out of a picture needs no scene
 * and is tested on plain bytes.
 */
#include "core/util/scene_objects.h"

#include <gtest/gtest.h>

#include "core/util/texts.h"
#include "engine/render/draw_target.h"
#include "engine/render/screen.h"
#include "engine/ui/anchor.h"
#include "support/ui_fixture.h"

namespace {

using namespace Utility;

class Shop : public Component {
  CLASS(Shop, Component)
  int64_t bought = 0;
  void OnBuy(int32_t id) { bought = id; }
  OPERATIONS(OnBuy)
};
REGISTER_CLASS(Shop)

class SceneObjects : public UITest {};

TEST_F(SceneObjects, LayersMoveButForThoseToSkip) {
  SceneObject* model = create("model");
  SceneObject* body = create("body", model);
  SceneObject* weapon = create("weapon", body);
  SceneObject* glow = create("glow", model);
  auto* shadow = create("shadow", model)->add<DrawTarget>();
  weapon->setLayer(9);
  glow->setLayer(1);

  // The weapon keeps 9 because that layer is named as the one to skip. The glow keeps 1 although
  // nobody named it: that layer is left alone by itself.
  SetLayer(model, eLayer::Player, true, eLayer::Enemy);
  EXPECT_EQ(model->layer(), 8);
  EXPECT_EQ(body->layer(), 8);
  EXPECT_EQ(weapon->layer(), 9);
  EXPECT_EQ(glow->layer(), 1);
  EXPECT_EQ(shadow->layerMask, ~0u);  // it draws the skipped ones too
  // Without recursion the body stays on 8, but the draw target below still has its mask narrowed
  // to the new layer.
  SetLayer(model, eLayer::Figure, false);
  EXPECT_EQ(model->layer(), 10);
  EXPECT_EQ(body->layer(), 8);
  EXPECT_EQ(shadow->layerMask, 1u << 10);

  // The counterpart of SetLayer: it moves just what is on layer 1, so the glow goes to 9 and the
  // body stays.
  ForceChangeTransparentFXLayer(model, eLayer::Enemy, true);
  EXPECT_EQ(glow->layer(), 9);
  EXPECT_EQ(body->layer(), 8);
  ChangeLayersRecursively(model, "UI");
  EXPECT_EQ(weapon->layer(), 5);
  // An unknown layer name, a number past 31 and a null object must leave the tree as it is.
  ChangeLayersRecursively(model, "Nowhere");
  SetLayer(model, 32, true);
  EXPECT_EQ(weapon->layer(), 5);
  SetLayer(nullptr, 5, true);
}

TEST_F(SceneObjects, PlacesAndNames) {
  SceneObject* object = create("Slot", create("List", create("Panel")));
  object->setPosition({1, 2, 3});
  object->setScale({2, 2, 2});
  // The flag keeps the scale and resets the rest; without it the scale returns to 1 as well.
  InitTransform(object, true);
  EXPECT_EQ(object->position(), Vec3());
  EXPECT_EQ(object->scale(), Vec3(2, 2, 2));
  InitTransform(object);
  EXPECT_EQ(object->scale(), Vec3(1, 1, 1));
  EXPECT_EQ(GetFullName(object), "Panel/List/Slot");

  // A second Shop under another name, so that taking the first one found would fail. The wanted
  // one is inactive and must be found all the same.
  create("Shelf", object)->add<Shop>();
  SceneObject* hidden = create("Counter", object);
  hidden->setActive(false);
  Shop* counter = hidden->add<Shop>();
  EXPECT_EQ(GetComponentInChildrenByName<Shop>(object, "Counter"), counter);
  EXPECT_EQ(GetComponentInChildrenByName<Shop>(object, "Slot"), nullptr);
}

TEST_F(SceneObjects, ButtonsCallWhatIsNamed) {
  Shop* shop = create("shop")->add<Shop>();
  Button* button = add<Button>("button");
  AddOnClickEvent(shop, button, "OnBuy", int64_t{12});
  // An operation that the shop does not list and a null target must not disturb the click: the 12
  // from the valid entry is what remains.
  AddOnClickEvent(shop, button, "OnSteal", int64_t{13});
  AddOnClickEvent(nullptr, button, "OnBuy", int64_t{14});
  button->clicked();
  EXPECT_EQ(shop->bought, 12);
}

TEST_F(SceneObjects, TheWorldOnTheScreen) {
  screen::setResolution(1920, 1080, screen::Mode::Windowed);
  // The area reaches to 0.3 of the width and 0.45 of the height, 576 and 486 at this resolution,
  // edges included.
  EXPECT_TRUE(IsInJoystickArea({576, 486}));
  EXPECT_FALSE(IsInJoystickArea({577, 100}));
  // The limits bound x, edge included, while y = 1 passes beyond 0.8. A negative z lies behind the
  // camera and fails.
  EXPECT_TRUE(IsInViewPort({0.2f, 1, 3}, 0.2f, 0.8f));
  EXPECT_FALSE(IsInViewPort({0.5f, 0.5f, -3}, 0.2f, 0.8f));

  Camera* world = create("world")->add<Camera>();
  world->layers = {0};
  // Moving the interface camera up by 100 shows that its position enters the result: the middle of
  // the screen becomes (0, 100, 0), and local positions have it taken off again.
  Camera::ofLayer(5)->object()->setPosition({0, 100, 0});
  const Vec3 seen = Get3DPos(world, {960, 540}, 10);
  EXPECT_LT(length(seen - Vec3(0, 0, 10)), 1e-4f);
  EXPECT_LT(length(GetUIPosFrom3DPos(world, eLayer::UI, seen) - Vec3(0, 100, 0)), 1e-4f);
  EXPECT_LT(length(GetUIAbsoluteLocalPos({1, 101, 7}) - Vec3(1, 1, 0)), 1e-4f);
  EXPECT_EQ(GetUIPosFrom3DPos(nullptr, eLayer::UI, seen), Vec3());
}

TEST_F(SceneObjects, AnchorsFollowWhenAsked) {
  auto* corner = add<Anchor>("corner");
  corner->side = Pivot::TopRight;
  RefreshUIAnchor();
  EXPECT_EQ(corner->object()->position(), Vec3(640, 360, 0));
}

TEST(Pictures, PartsAreCutOut) {
  const Image image{3, 2, {1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5, 6, 6, 6, 6}};
  // Five columns are asked for from x = 1 but just two are left, so the width is clipped to 2. Row
  // 1 holds pixels 4, 5 and 6, which leaves 5 and 6.
  const Image part = cropped(image, 1, 1, 5, 1);
  EXPECT_EQ(part.width, 2);
  EXPECT_EQ(part.height, 1);
  EXPECT_EQ(part.rgba, (std::vector<uint8_t>{5, 5, 5, 5, 6, 6, 6, 6}));
  EXPECT_TRUE(cropped(image, 4, 0, 1, 1).rgba.empty());
}

}  // namespace
