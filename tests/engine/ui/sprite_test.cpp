/*
 * Draws sprites and pictures into a recorder of triangles and checks the shape they cover and
 * which spot of the texture shows at a given point. The fixture is itself the content source that
 * hands its atlas the texture, so the texture must exist before the atlas is opened. Points count
 * upwards in the widget's units, while the atlas pixels they are turned back into count down from
 * the top.
 */
#include "engine/ui/sprite.h"

#include "engine/object/content.h"
#include "engine/ui/round_picture.h"
#include "support/drawn_shapes.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

// An atlas of 100 x 50 pixels with one picture of 20 x 10 in its lower right.
class Sprites : public UITest, public ContentSource {
 protected:
  void SetUp() override {
    UITest::SetUp();
    texture = Texture::make({100, 50, std::vector<uint8_t>(100 * 50 * 4, 255)});
    const std::string json = R"({"texture": "Common.atlas.png", "pixelSize": 0.5, "pictures": [
        {"name": "plain", "pixels": [80, 40, 20, 10]},
        {"name": "frame", "pixels": [80, 40, 20, 10], "border": [4, 2, 6, 3]}]})";
    atlas = Atlas::open({.name = "Common", .bytes = json, .source = this});
    sprite = add<Sprite>("sprite");
    sprite->setAtlas(static_cast<Atlas*>(atlas.get()));
    sprite->setSpriteName("plain");
    sprite->setSize(200, 100);
    sprite->setPivot(Pivot::BottomLeft);
  }
  void TearDown() override {
    destroy(texture);
    UITest::TearDown();
  }
  Asset* asset(std::string_view name, std::string_view kind) override {
    return name == "Common.atlas.png" && kind == "texture" ? texture : nullptr;
  }
  SceneObject* templateRoot(std::string_view) override { return nullptr; }

  DrawnShapes drawn() const {
    DrawnShapes canvas;
    sprite->draw(canvas, {});
    return canvas;
  }
  // Where on the atlas, in pixels, the sprite's point lies.
  static Vec2 pixelAt(const DrawnShapes& canvas, Vec2 point) {
    const Vec2 uv = canvas.uvAt(point).value_or(Vec2{-1, -1});
    return {std::round(uv.x * 1000) / 10, std::round(uv.y * 500) / 10};
  }

  Texture* texture = nullptr;
  std::unique_ptr<Asset> atlas;
  Sprite* sprite = nullptr;
};

TEST_F(Sprites, NaturalSizeCountsThePixelSize) {
  EXPECT_EQ(sprite->naturalSize(), Vec2(10, 5));
  sprite->setSpriteName("frame");
  EXPECT_EQ(sprite->border(), (Vec4{2, 1, 3, 1.5f}));
  sprite->object()->setScale({-0.5f, 0.5f, 1});
  // The scale goes back to 1 but keeps its sign, so a mirrored sprite stays mirrored.
  sprite->makeNaturalSize();
  EXPECT_EQ(sprite->width(), 10);
  EXPECT_EQ(sprite->object()->scale(), Vec3(-1, 1, 1));
  for (const char* name : {"", "unknown"}) {
    sprite->setSpriteName(name);
    EXPECT_TRUE(drawn().shapes.empty());
    EXPECT_EQ(sprite->naturalSize(), Vec2(10, 5));
  }

  auto* picture = add<Picture>("picture");
  picture->setTexture(texture);
  // Half of the 100 pixels across remain, and a plain texture counts one unit to a pixel.
  picture->uv = {0.5f, 0, 0.5f, 1};
  EXPECT_EQ(picture->naturalSize(), Vec2(50, 50));
}

TEST_F(Sprites, AFillCutsThePictureAndDoesNotSquashIt) {
  const struct {
    FillDirection direction;
    bool inverted;
    Rect box;
  } cases[] = {
      {FillDirection::Right, false, {0, 0, 50, 100}},  {FillDirection::Right, true, {150, 0, 50, 100}},
      {FillDirection::Left, false, {150, 0, 50, 100}}, {FillDirection::Up, false, {0, 0, 200, 25}},
      {FillDirection::Down, false, {0, 75, 200, 25}},  {FillDirection::Radial, false, {100, 50, 100, 50}},
      {FillDirection::Radial, true, {0, 50, 100, 50}}};
  sprite->setFill(0.25f);
  for (const auto& c : cases) {
    sprite->setFillDirection(c.direction);
    sprite->setFillInverted(c.inverted);
    const DrawnShapes canvas = drawn();
    EXPECT_NEAR(length(canvas.box().center() - c.box.center()), 0, 0.001) << enumName(c.direction);
    EXPECT_FLOAT_EQ(canvas.area(), 5000) << enumName(c.direction);
    // 200 units show 20 pixels, so ten units make one. A squashed picture would show other pixels
    // at the same point.
    const Vec2 point = c.box.center() + Vec2{1, 2}, pixel{80 + point.x / 10, 50 - point.y / 10};
    EXPECT_NEAR(length(pixelAt(canvas, point) - pixel), 0, 0.1) << enumName(c.direction);
  }
}

TEST_F(Sprites, ARadialFillPassesEveryCorner) {
  sprite->setFillDirection(FillDirection::Radial);
  for (int32_t eighth = 0; eighth <= 8; ++eighth) {
    sprite->setFill(static_cast<float>(eighth) / 8);
    // An eighth is the triangle between the middle, the middle of a side and a corner, 100 * 50 /
    // 2 = 2500. The corners come at whole eighths although the sides differ in length, which they
    // would not by the true angle.
    EXPECT_NEAR(drawn().area(), 2500 * eighth, 0.1) << eighth;
  }
  sprite->setFill(0.6f);
  // 0.6 goes clockwise from the top past the lower middle and into the lower left quarter, but not
  // as far as the corner at 0.625.
  EXPECT_TRUE(drawn().uvAt({90, 10}));
  EXPECT_FALSE(drawn().uvAt({10, 60}));
  sprite->setFill(std::numeric_limits<float>::quiet_NaN());  // a share of nothing
  EXPECT_TRUE(drawn().shapes.empty());
}

TEST_F(Sprites, ASlicedPictureKeepsItsEdges) {
  sprite->setSpriteName("frame");
  sprite->setMode(ImageMode::Sliced);
  DrawnShapes canvas = drawn();
  EXPECT_FLOAT_EQ(canvas.area(), 20000);
  // Edges keep two pixels to a unit, so 1 unit from the left is 80 + 2.
  EXPECT_EQ(pixelAt(canvas, {1, 0.5f}), Vec2(82, 49));            // within the lower left corner
  EXPECT_EQ(pixelAt(canvas, {198.5f, 99.25f}), Vec2(97, 41.5f));  // and the upper right one
  // 97.5 is half of the 195 units between the edges, and 89 is half way between pixels 84 and 94.
  EXPECT_EQ(pixelAt(canvas, {2 + 97.5f, 50}), Vec2(89, 45.5f));   // the middle is stretched

  // The edges want 2 + 3 = 5 units and must share 4; if they overlapped, the area would exceed
  // 400.
  sprite->setSize(4, 100);  // narrower than both edges
  canvas = drawn();
  EXPECT_EQ(canvas.box(), (Rect{0, 0, 4, 100}));
  EXPECT_FLOAT_EQ(canvas.area(), 400);
}

TEST_F(Sprites, TilesAreCutAtTheEnds) {
  sprite->setMode(ImageMode::Tiled);
  sprite->setSize(25, 7);
  const DrawnShapes canvas = drawn();
  // Tiles of 10 x 5 on 25 x 7 make three columns and two rows, six tiles of two triangles.
  EXPECT_EQ(canvas.shapes.size(), 12u);
  EXPECT_EQ(canvas.box(), (Rect{0, 0, 25, 7}));
  EXPECT_EQ(pixelAt(canvas, {21, 6}), Vec2(82, 48));
}

TEST_F(Sprites, AGradientRunsOverTheWholePicture) {
  auto* picture = add<Picture>("picture");
  picture->setTexture(texture);
  picture->setGradient(true, {1, 0, 0, 1}, {0, 0, 1, 1});
  picture->setFillDirection(FillDirection::Up);
  picture->setFill(0.5f);
  int32_t draws = 0;
  picture->onDraw.add(Callback<void()>::unowned([&] { ++draws; }));
  DrawnShapes canvas;
  picture->draw(canvas, {1, 1, 1, 0.5f});
  EXPECT_EQ(draws, 1);
  // The fill ends at half height, where a gradient over the whole picture is an even mix; over the
  // filled part alone it would be full red there. The tint halves the alpha.
  for (const auto& triangle : canvas.shapes)
    for (const CanvasVertex& v : triangle.corners)
      EXPECT_EQ(v.color, v.position.y > -1 ? (Color{0.5f, 0, 0.5f, 0.5f}) : (Color{0, 0, 1, 0.5f}));
}

TEST_F(Sprites, ARoundPictureShowsTheSamePlacesButForItsCorners) {
  auto* picture = add<RoundPicture>("round");
  picture->setTexture(texture);
  picture->setSize(100, 60);
  picture->setPivot(Pivot::BottomLeft);
  picture->uv = {0.5f, 0, 0.5f, 1};
  DrawnShapes canvas;
  picture->draw(canvas, {});
  EXPECT_EQ(canvas.box(), (Rect{0, 0, 100, 60}));
  // 10 of 60 units up are 8.3 of 50 pixels, so 41.7 from the top. The round corners shift nothing:
  // 10 of 100 units across are 5 pixels from 50 on.
  EXPECT_EQ(pixelAt(canvas, {50, 10}), Vec2(75, 41.7f));
  EXPECT_EQ(pixelAt(canvas, {10, 10}), Vec2(55, 41.7f));
  for (const Vec2 corner : {Vec2{3, 3}, Vec2{97, 3}, Vec2{3, 57}, Vec2{97, 57}})
    EXPECT_FALSE(canvas.uvAt(corner)) << corner.x << " " << corner.y;
}

}  // namespace
}  // namespace engine
