/*
 * Checks what trails, beams and flat pictures in the world leave to be seen. Geometry is measured
 * without pixels: extent() lets a part draw into a canvas and boxes its corners. Order, layers and
 * distance are checked on pixels that seen() reads from a captured screen. Both look through the
 * fixture's one camera, and trails need a frame played after each move.
 */
#include <gtest/gtest.h>

#include "engine/effect/beam.h"
#include "engine/effect/effect_canvas.h"
#include "engine/effect/trail.h"
#include "engine/effect/world_picture.h"
#include "engine/model/model_painter.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/ui/model_group.h"
#include "support/frames.h"

namespace engine {
namespace {

// 4 m of the world on 64 x 64 pixels, seen along z.
class EffectParts : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    screen::setResolution(64, 64, screen::Mode::Windowed);
    camera = create("camera")->add<Camera>();
    camera->object()->setPosition({0, 0, -10});
    camera->orthographic = true;
    camera->size = 2;
    thing = create("thing");
  }
  void TearDown() override {
    Lifecycle::reset();
    screen::setResolution(1280, 720, screen::Mode::Windowed);
  }

  // Each call fills a fresh canvas, so measurements don't add up. A part that draws nothing gives
  // an empty box.
  Bounds extent(const EffectPart& part) const {
    EffectCanvas canvas;
    canvas.lookFrom(*camera);
    canvas.take(part);
    part.draw(canvas);
    Bounds box;
    for (const EffectCanvas::Corner& corner : canvas.corners()) box.add(corner.place);
    return box;
  }
  void moveTo(const Vec3& place) {
    thing->setPosition(place);
    playFrame(0.02f);
  }
  // A metre is 16 pixels and rows count downwards, so (-0.5, 0) is column 24, row 32. The division
  // by 255 is one of integers: only a full channel gives 1, anything less gives 0, so colours can
  // be compared exactly.
  static Color seen(float x, float y) {
    const Image image = *screen::capture();
    const auto column = static_cast<int32_t>(32 + x * 16), row = static_cast<int32_t>(32 - y * 16);
    const uint8_t* p = &image.rgba[size_t{4} * (row * 64 + column)];
    return {static_cast<float>(p[0] / 255), static_cast<float>(p[1] / 255), static_cast<float>(p[2] / 255)};
  }

  Camera* camera = nullptr;
  SceneObject* thing = nullptr;
};

TEST_F(EffectParts, TrailsFollowForTheirLifetimeAndForgetWhenTheyAreHidden) {
  auto* trail = thing->add<Trail>();
  trail->lifetime = 0.1f;
  trail->widths = {0.2f};
  for (int i = 0; i <= 10; ++i) moveTo({static_cast<float>(i), 0, 0});  // 50 m a second
  // A lifetime of 0.1 s is five frames of 0.02 s, so the trail ends 5 m behind the object at 10.
  EXPECT_NEAR(extent(*trail).min.x, 5, 0.01f);
  EXPECT_NEAR(extent(*trail).max.x, 10, 0.01f);
  EXPECT_NEAR(extent(*trail).size().y, 0.2f, 0.01f);

  thing->setActive(false);
  // The jump happens while the object is hidden. The old places would still be within the lifetime
  // two frames later, so only forgetting them keeps the box from starting near 10.
  thing->setPosition({50, 0, 0});
  thing->setActive(true);
  playFrame(0.02f);
  moveTo({51, 0, 0});
  EXPECT_NEAR(extent(*trail).min.x, 50, 0.01f) << "no stripe from the last place";

  trail->lifetime = 0;
  for (int i = 0; i < 300; ++i) moveTo({51, static_cast<float>(i), 0});
  EXPECT_NEAR(extent(*trail).size().y, 299, 0.5f) << "endless";
  trail->clear();
  moveTo({0, 0, 0});
  EXPECT_TRUE(extent(*trail).empty());
}

TEST_F(EffectParts, TrailsOfBladesAreRound) {
  auto* trail = thing->add<Trail>();
  trail->low = {0.2f, 0, 0};
  trail->high = {1, 0, 0};
  trail->widths = {1};
  for (int i = 0; i < 5; ++i) {  // 45 degrees a frame
    thing->setRotation(Quat::euler({0, 0, static_cast<float>(i) * 45}));
    playFrame(0.02f);
  }
  EffectCanvas canvas;
  canvas.lookFrom(*camera);
  canvas.take(*trail);
  trail->draw(canvas);
  // Five places with two corners each would make 10, so more than 30 means that places are added
  // between the frames. A straight chord over 45 degrees would dip to cos 22.5 = 0.92 of the
  // radius, outside the 0.03 allowed below.
  EXPECT_GT(canvas.corners().size(), 30);
  for (size_t i = 0; i < canvas.corners().size(); i += 2) {
    EXPECT_NEAR(length(canvas.corners()[i].place), 1, 0.03f);
    EXPECT_NEAR(length(canvas.corners()[i + 1].place), 0.2f, 0.01f);
  }
}

TEST_F(EffectParts, BeamsReachFromOnePlaceToAnother) {
  auto* beam = thing->add<Beam>();
  thing->setPosition({1, 0, 0});
  thing->setScale({2, 2, 2});
  beam->reachTo({1, 5, 0});
  beam->tile = 0.7f;
  beam->flow = 3;
  for (int i = 0; i < 5; ++i) {
    playFrame(0.03f);
    // The end is a place in the world: the object's scale of 2 neither moves it to 10 nor doubles
    // the width of 0.1, and tile and flow leave the corners alone.
    EXPECT_NEAR(extent(*beam).min.y, 0, 0.001f);
    EXPECT_NEAR(extent(*beam).max.y, 5, 0.001f);
    EXPECT_NEAR(extent(*beam).size().x, 0.1f, 0.001f);
  }
  SceneObject* target = create("target");
  target->setPosition({4, 0, 0});
  beam->target = target;
  beam->jagged = 0.2f;
  EXPECT_NEAR(extent(*beam).max.x, 4, 0.001f);
  EXPECT_GT(extent(*beam).size().y, 0.15f);
}

TEST_F(EffectParts, PicturesLieInTheirOrderOnTheLayersOfTheCamera) {
  const auto add = [&](std::string_view name, const Color& color) {
    auto* picture = create(name, thing)->add<WorldPicture>();
    picture->color = color;
    picture->size = {2, 1};
    // With the pivot on its left edge the picture covers x from -1 to 1, and a scale of 0.5
    // shortens it to -1 to 0 without moving that edge.
    picture->pivot = {0, 0.5f};
    picture->object()->setPosition({-1, 0, 0});
    return picture;
  };
  const WorldPicture* back = add("back", {1, 0, 0});
  const WorldPicture* gauge = add("gauge", {0, 1, 0});
  gauge->object()->setScale({0.5f, 1, 1});
  EXPECT_EQ(seen(-0.5f, 0), (Color{0, 1, 0}));
  EXPECT_EQ(seen(0.5f, 0), (Color{1, 0, 0})) << "half full, from the left";
  back->object()->setActive(false);
  back->object()->setActive(true);
  EXPECT_EQ(seen(-0.5f, 0), (Color{0, 1, 0})) << "whichever was shown last";

  back->object()->setLayer(9);
  camera->showLayer(9, false);
  EXPECT_EQ(seen(0.5f, 0), (Color{0, 0, 0}));
  EXPECT_EQ(seen(-0.5f, 0), (Color{0, 1, 0}));
  EXPECT_EQ(modelPainter::lastCost().draws, 1);

  // Among the models of a screen.
  auto* group = create("group")->add<ModelGroup>();
  thing->setParent(group->object());
  thing->setPosition({0, 0, 500});
  EXPECT_EQ(seen(-0.5f, 0), (Color{0, 1, 0})) << "none is too far away";
}

}  // namespace
}  // namespace engine
