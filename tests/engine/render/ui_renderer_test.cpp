/*
 * Builds small interfaces from coloured plates, draws them through a camera and compares single
 * pixels with what geometry, order, clipping, opacity and blending should give. Most tests place
 * widgets, call shoot() and read the stored picture with at(), so a change needs another shoot()
 * before it can be seen. Some use a UiRenderer of their own instead, to count what it builds or to
 * ask about its scale while a widget draws. Plate stands in for real widgets and can run a test's
 * code in the middle of drawing.
 */
#include "engine/ui/ui_renderer.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/render/screen.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/soft_picture.h"
#include "engine/ui/widget.h"

namespace engine {
namespace {

// A widget that fills its rectangle.
class Plate : public Widget {
  CLASS(Plate, Widget)
  Texture* texture = nullptr;
  Blend blend = Blend::Normal;
  bool striped = false;  // drawn in parts that touch each other
  // Runs at the start of draw(), before the plate adds its rectangle, so a test can act while the
  // renderer is still busy.
  std::function<void()> whileDrawing;

  void draw(Canvas& canvas, const Color& color) const override {
    if (whileDrawing) whileDrawing();
    const Rect all = rect();
    const int32_t parts = striped ? 7 : 1;
    for (int32_t i = 0; i < parts; ++i) {
      // A part's right edge and the next one's left edge come from the same formula, so that
      // neighbours meet.
      const float left = all.x + all.width * i / parts, right = all.x + all.width * (i + 1) / parts;
      canvas.rectangle(texture, {left, all.y, right - left, all.height}, {0, 0, 1, 1}, color, color, blend);
    }
  }
};
REGISTER_CLASS(Plate)

using Pixel = std::array<int, 4>;
constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kWhite{1, 1, 1, 1};

class UiDrawing : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    screen::setResolution(1280, 720, screen::Mode::Windowed);  // one pixel a unit
    root = create("UI")->add<UIRoot>()->object();
    // The camera keeps its default layers and fills the screen with black, which is what uncovered
    // pixels show.
    camera = create("camera")->add<Camera>();
    camera->orthographic = true;
  }
  void TearDown() override { Lifecycle::reset(); }

  Plate* plate(const Color& color, Vec2 center, Vec2 size, SceneObject* parent = nullptr, int32_t depth = 0) {
    SceneObject* object = create("plate", parent ? parent : root);
    object->setPosition(center);
    Plate* plate = object->add<Plate>();
    plate->setSize(toInt(size.x), toInt(size.y));
    plate->setColor(color);
    plate->setDepth(depth);
    return plate;
  }
  // The region gives the middle first and then the size, as {50, 0, 100, 40} for x from 0 to 100
  // and y from -20 to 20.
  static Panel* clippingPanel(const char* name, SceneObject* parent, const Panel::Region& region) {
    Panel* panel = create(name, parent)->add<Panel>();
    panel->setClips(true);
    panel->setBaseClip(region);
    return panel;
  }

  void shoot() { picture = screen::capture().value_or(Image{}); }
  // At a point of the interface, that of the pixel to its upper right.
  Pixel at(int32_t x, int32_t y) const {
    // The interface counts from the middle upward, the picture from the top downward: (0, 0) is
    // column 640 of row 359, and y = 359 is the top row.
    const uint8_t* p = &picture.rgba[size_t{4} * ((359 - y) * 1280 + 640 + x)];
    return {p[0], p[1], p[2], p[3]};
  }

  SceneObject* root = nullptr;
  Camera* camera = nullptr;
  Image picture;
};

TEST_F(UiDrawing, WidgetsCoverExactlyTheirPixels) {
  plate(kRed, {0, 0}, {100, 50});
  shoot();
  EXPECT_EQ(at(0, 0), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(-50, -25), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(49, 24), (Pixel{255, 0, 0, 255}));
  // These are the first pixels outside on each side; the plate covers -50 to 49 across and -25 to
  // 24 up.
  for (const auto& [x, y] : {std::pair{-51, 0}, {50, 0}, {0, -26}, {0, 25}})
    EXPECT_EQ(at(x, y), (Pixel{0, 0, 0, 255})) << x << " " << y;
}

TEST_F(UiDrawing, PanelsThenDepthsThenTheTreeGiveTheOrder) {
  Panel* upper = create("upper", root)->add<Panel>();
  upper->setDepth(5);
  // Its own depth of -100 doesn't matter against widgets of other panels, as the depth of the
  // panel is compared first.
  plate(kBlue, {0, 0}, {20, 20}, upper->object(), -100);
  plate(kGreen, {10, 0}, {40, 20}, nullptr, 3);
  plate(kRed, {0, 0}, {60, 20}, nullptr, 3);
  plate(kWhite, {0, 0}, {80, 20}, nullptr, 2);
  shoot();
  EXPECT_EQ(at(0, 0), (Pixel{0, 0, 255, 255}));
  EXPECT_EQ(at(15, 0), (Pixel{255, 0, 0, 255}));  // the later of two at the same depth
  EXPECT_EQ(at(35, 0), (Pixel{255, 255, 255, 255}));
  // Disabling a panel takes its widgets away as well, and the red plate below comes to light.
  upper->setEnabled(false);
  shoot();
  EXPECT_EQ(at(0, 0), (Pixel{255, 0, 0, 255}));
}

TEST_F(UiDrawing, NestedClipRegionsCut) {
  Panel* outer = clippingPanel("outer", root, {0, 0, 100, 100});
  // The outer region ends at 50 and the inner begins at 0, so together they leave x from 0 to 50
  // and y from -20 to 20.
  Panel* inner = clippingPanel("inner", outer->object(), {50, 0, 100, 40});
  plate(kRed, {0, 0}, {400, 400}, outer->object());
  plate(kGreen, {0, 0}, {400, 400}, inner->object());
  shoot();
  EXPECT_EQ(at(-50, 49), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(-51, 0), (Pixel{0, 0, 0, 255}));
  EXPECT_EQ(at(0, 50), (Pixel{0, 0, 0, 255}));
  EXPECT_EQ(at(-1, 0), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(0, 0), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(at(49, 19), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(at(49, 20), (Pixel{255, 0, 0, 255}));
  // Within the inner region but outside the outer one: a nested panel can't show more than its
  // parent.
  EXPECT_EQ(at(50, 0), (Pixel{0, 0, 0, 255}));
}

TEST_F(UiDrawing, SoftEdgesFadeInsideTheRegion) {
  Panel* panel = clippingPanel("panel", root, {0, 0, 200, 100});
  // The fade takes up the last 50 units before the left and right edges. At 75 it is half done; at
  // 40 it hasn't begun. With 0 upward, the upper edge stays hard.
  panel->setClipSoftness({50, 0});
  plate(kWhite, {0, 0}, {400, 400}, panel->object());
  shoot();
  EXPECT_NEAR(at(75, 0)[0], 128, 4);
  EXPECT_NEAR(at(-76, 0)[0], 128, 4);
  EXPECT_EQ(at(40, 0)[0], 255);
  EXPECT_LT(at(98, 0)[0], 12);
  EXPECT_EQ(at(0, 49)[0], 255);
}

TEST_F(UiDrawing, OpacityMultipliesDownTheTree) {
  Panel* panel = create("panel", root)->add<Panel>();
  panel->setAlpha(0.5f);
  Plate* parent = plate(kWhite, {0, 0}, {20, 20}, panel->object());
  parent->setAlpha(0.5f);
  plate(kWhite, {100, 0}, {20, 20}, parent->object());
  shoot();
  // 0.5 * 0.5 * 255 is about 64. The child has full opacity itself but takes on that of both plate
  // and panel.
  EXPECT_NEAR(at(0, 0)[0], 64, 1);
  EXPECT_NEAR(at(100, 0)[0], 64, 1);
}

TEST_F(UiDrawing, BlendsMeetWhatLiesBelow) {
  const Color gray{0.5f, 0.5f, 0.5f, 1}, half{1, 0.5f, 0, 0.5f};
  plate(gray, {0, 0}, {400, 100});
  plate(half, {-150, 0}, {50, 50}, nullptr, 1)->blend = Blend::Normal;
  plate(half, {-50, 0}, {50, 50}, nullptr, 1)->blend = Blend::Add;
  plate(half, {50, 0}, {50, 50}, nullptr, 1)->blend = Blend::Multiply;
  plate({0.5f, 0.25f, 0, 1}, {150, 0}, {50, 50}, nullptr, 1)->blend = Blend::Dodge;
  shoot();
  const auto near = [&](int32_t x, int r, int g, int b) {
    const Pixel p = at(x, 0);
    EXPECT_TRUE(std::abs(p[0] - r) <= 2 && std::abs(p[1] - g) <= 2 && std::abs(p[2] - b) <= 2)
        << x << ": " << p[0] << " " << p[1] << " " << p[2];
  };
  // Normal mixes half and half: 0.5 * 1 + 0.5 * 0.5 = 0.75, or 191.
  near(-150, 191, 128, 64);
  // Add leaves the gray whole: 0.5 + 0.5 * 1 = 1 for red and 0.5 + 0.5 * 0.5 = 0.75 for green.
  near(-50, 255, 191, 128);
  // Multiply first fades the colour toward white by its opacity: green 0.5 becomes 0.75, and 0.75
  // * 0.5 is 0.375, or 96.
  near(50, 128, 96, 64);
  // Red gives 0.5 / 0.5 = 1, green 0.25 / 0.75 = a third, or 85.
  near(150, 255, 85, 0);  // each colour through what it lacks to full
}

// A picture that is black on the left and white on the right, beside a green one on the same texture.
TEST_F(UiDrawing, BlurMixesTheColoursOfOnePicture) {
  constexpr int32_t kSide = 100;
  Image image{kSide * 2, kSide, std::vector<uint8_t>(size_t{4} * kSide * 2 * kSide, 255)};
  for (size_t i = 0; i < image.rgba.size(); i += 4) {
    const size_t x = i / 4 % (kSide * 2);
    // Columns 0 to 49 are black, 50 to 99 white, and from 100 on only the green is full. The
    // opacity stays at 255.
    for (size_t c = 0; c < 3; ++c) image.rgba[i + c] = (x >= kSide ? c == 1 : x >= kSide / 2) ? 255 : 0;
  }
  Texture* texture = Texture::make(image);
  auto* picture = create("Picture", root)->add<SoftPicture>();
  picture->setTexture(texture);
  // The left half of the texture, so the green picture begins right at the widget's edge.
  picture->uv = {0, 0, 0.5f, 1};
  picture->setSize(kSide, kSide);
  shoot();
  EXPECT_EQ(at(-2, 0)[0], 0);
  EXPECT_EQ(at(2, 0)[0], 255);
  picture->blur = 1;  // over 5 units
  shoot();
  EXPECT_EQ(at(-20, 0)[0], 0);
  EXPECT_NEAR(at(-2, 0)[0], 80, 50);
  EXPECT_NEAR(at(2, 0)[0], 175, 50);
  // Two units from the edge, the blur would reach into the green picture if it weren't held to uv.
  EXPECT_EQ(at(48, 0), (Pixel{255, 255, 255, 255})) << "nothing of its neighbour";
  destroy(texture);
}

TEST_F(UiDrawing, TurnedAndMirroredWidgetsShowAllSides) {
  plate(kRed, {0, 0}, {100, 100})->object()->setRotation(Quat::euler({0, 0, 45}));
  plate(kGreen, {200, 0}, {50, 50})->object()->setScale({-1, 2, 1});
  shoot();
  // Turned by 45 degrees, the square reaches 70.7 units up, so 68 is inside, while its old corner
  // near (45, 45) is empty.
  EXPECT_EQ(at(0, 68), (Pixel{255, 0, 0, 255}));
  EXPECT_EQ(at(45, 45), (Pixel{0, 0, 0, 255}));
  // A negative scale turns the corners the other way round, which must not make the plate vanish.
  // The scale of 2 lets it reach up to 50.
  EXPECT_EQ(at(200, 48), (Pixel{0, 255, 0, 255}));
}

TEST_F(UiDrawing, PartsThatTouchLeaveNoSeams) {
  // Half opaque, because that shows both faults: a gap would be darker than 128 and an overlap
  // brighter. The odd place and the slant keep the borders off the pixel grid.
  Plate* striped = plate({1, 1, 1, 0.5f}, {0.3f, 0.7f}, {333, 50});
  striped->striped = true;
  striped->object()->setRotation(Quat::euler({0, 0, 3}));
  shoot();
  for (int32_t x = -150; x < 150; ++x) EXPECT_EQ(at(x, 0)[0], 128) << x;
}

TEST_F(UiDrawing, TransparentPixelsAddNoDarkFringe) {
  // White with opacity beside black without: every mixture of the two is white.
  Texture* texture = Texture::make({2, 1, {255, 255, 255, 255, 0, 0, 0, 0}});
  plate(kWhite, {0, 0}, {300, 100});
  plate(kWhite, {0, 0}, {200, 50}, nullptr, 1)->texture = texture;
  shoot();
  // Mixing colours without regard to opacity would give gray in between: half of it over white is
  // about 191.
  for (int32_t x = -99; x < 99; ++x) EXPECT_GE(at(x, 0)[0], 254) << x;
  destroy(texture);
}

TEST_F(UiDrawing, OnlyWhatCanBeSeenIsBuilt) {
  Panel* panel = clippingPanel("panel", root, {0, 0, 100, 100});
  // The region ends at 50 and the second plate begins at 75, so of these fifty just the first can
  // be seen.
  for (int32_t i = 0; i < 50; ++i) plate(kRed, {0, 100.0f * i}, {50, 50}, panel->object());
  plate(kRed, {2000, 0}, {50, 50});
  plate(kRed, {0, 0}, {50, 50})->setAlpha(0);
  plate(kRed, {0, 0}, {50, 50})->object()->setLayer(7);
  camera->layers = {0};
  UiRenderer renderer;
  renderer.build(*camera);
  // The other plates drop out for being off the screen, fully transparent or on a layer the camera
  // doesn't draw.
  EXPECT_EQ(renderer.widgetCount(), 1u);
  EXPECT_EQ(renderer.lotCount(), 1u);
}

TEST_F(UiDrawing, WidgetsMayDrawAndDestroyWhileTheyAreDrawn) {
  Camera* other = create("other")->add<Camera>();
  // Disabled, this camera draws only when render() is called.
  other->setEnabled(false);
  other->orthographic = true;
  // No widget here is on layer 3. Were the mirror seen by this camera, drawing it would start the
  // same drawing again without end.
  other->layers = {3};
  other->background = kGreen;
  RenderTexture* texture = RenderTexture::make(16, 16, false);
  other->target = texture;
  Plate* doomed = plate(kRed, {200, 0}, {50, 50}, nullptr, 2);
  Plate* mirror = plate(kWhite, {0, 0}, {50, 50}, nullptr, 1);
  mirror->texture = texture;
  // The mirror has the lower depth and is drawn first, so the doomed plate goes while it still
  // awaits its turn. The texture is filled before the mirror uses it.
  mirror->whileDrawing = [&] {
    other->render();
    destroy(doomed->object());
  };
  shoot();
  EXPECT_EQ(at(0, 0), (Pixel{0, 255, 0, 255}));
  EXPECT_EQ(at(200, 0), (Pixel{0, 0, 0, 255}));
  destroy(texture);
}

TEST_F(UiDrawing, GlyphsFindTheScreensPixels) {
  screen::setResolution(1920, 1080, screen::Mode::Windowed);
  Plate* label = plate(kWhite, {10.3f, 0}, {50, 50});
  float pixels = 0, inPixels = 0;
  UiRenderer renderer;
  // The scale belongs to the widget being drawn, so it is read from inside draw(). Adding the
  // label's place of 10.3 and multiplying by 1920 / 1280 = 1.5 gives pixels, which must be whole.
  label->whileDrawing = [&] {
    pixels = renderer.pixelsPerUnit();
    inPixels = (renderer.snapped({3.1f, 0}).x + 10.3f) * 1.5f;
  };
  renderer.build(*camera);
  EXPECT_FLOAT_EQ(pixels, 1.5f);
  EXPECT_NEAR(inPixels, std::round(inPixels), 1e-3f);
  label->object()->setScale({0.97f, 0.97f, 1});  // near the end of an opening: the same glyphs
  renderer.build(*camera);
  // Not 1.455: a scale this close to 1 is taken as 1, while a scale of 2 does double the pixels.
  EXPECT_FLOAT_EQ(pixels, 1.5f);
  label->object()->setScale({2, 2, 1});
  renderer.build(*camera);
  EXPECT_FLOAT_EQ(pixels, 3);
}

}  // namespace
}  // namespace engine
