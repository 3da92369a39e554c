/*
 * Draws a white square on red and checks what PictureEffects and RadialBlur make of single pixels.
 * Values come from a PictureProfile, which the component refers to and weighs, and each effect can
 * be switched off by itself. The tests change one setting at a time and capture again, so a
 * difference belongs to that setting. Timing and loading are checked through the values alone,
 * without looking at pixels.
 */
#include "engine/render/picture_effects.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "support/frames.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// The effects take a plain pointer, so the caller must hold on to the result for as long as they
// use it.
std::unique_ptr<PictureProfile> profileOf(const PictureValues& values) {
  auto profile = std::make_unique<PictureProfile>();
  profile->values = values;
  return profile;
}

// Squares of 2 x 2 whose every colour is the opposite one.
Image opposites() {
  // Red changes from pixel to pixel, blue from square to square and green from row to row. The
  // first entry, for black, is therefore white.
  Image image{4, 2, {}};
  for (const int green : {0, 255})
    for (const int blue : {0, 255})
      for (const int red : {0, 255})
        for (const int part : {255 - red, 255 - green, 255 - blue, 255})
          image.rgba.push_back(static_cast<uint8_t>(part));
  return image;
}

// A red picture of 64 x 64 pixels with a white square of 8 x 8 in its middle.
class PicturesWithEffects : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    screen::setResolution(64, 64, screen::Mode::Windowed);
    camera = create("camera")->add<Camera>();
    camera->object()->setPosition({0, 0, -10});
    camera->orthographic = true;
    // The view is 8 units high on 64 pixels, so a unit is 8 pixels and the box of 1 unit covers
    // pixels 28 to 35.
    camera->size = 4;
    // 0.6 is stored as 153, the red that the tests expect wherever no effect reaches.
    camera->background = {0.6f, 0, 0, 1};
    renderer = create("square")->add<MeshRenderer>();
    renderer->mesh = mesh = Mesh::make(boxes({{"", {}, {1, 1, 1}, {255, 255, 255, 255}}}));
    renderer->materials = {material = Material::make(unlit.get())};
    effects = camera->object()->add<PictureEffects>();
  }
  void TearDown() override {
    // The objects go first, as the renderer still refers to the mesh and the material.
    Lifecycle::reset();
    destroy(mesh);
    destroy(material);
    screen::setResolution(1280, 720, screen::Mode::Windowed);
  }
  static std::array<int, 3> pixel(int32_t x, int32_t y) {
    // Each call draws the screen anew, so a changed setting shows in the next pixel asked for.
    const Image image = *screen::capture();
    const uint8_t* p = &image.rgba[size_t{4} * (y * 64 + x)];
    return {p[0], p[1], p[2]};
  }
  using Pixel = std::array<int, 3>;

  const std::unique_ptr<Look> unlit = lookOf(R"({"draw": "unlit", "values": {"_Color": "#FFFFFF"}})");
  Camera* camera = nullptr;
  MeshRenderer* renderer = nullptr;
  PictureEffects* effects = nullptr;

 private:
  Mesh* mesh = nullptr;
  Material* material = nullptr;
};

TEST_F(PicturesWithEffects, StayAsTheyAreWithoutAProfile) {
  const std::vector<uint8_t> plain = screen::capture()->rgba;
  // A tint alone changes nothing while there is no profile.
  effects->tint = {0, 0, 0, 1};
  EXPECT_EQ(screen::capture()->rgba, plain);
  const auto profile = profileOf({.bloom = 1, .vignette = 1});
  effects->profile = profile.get();
  EXPECT_NE(screen::capture()->rgba, plain);
  effects->setEnabled(false);
  EXPECT_EQ(screen::capture()->rgba, plain);
  effects->setEnabled(true);
  effects->weight = 0;
  EXPECT_EQ(screen::capture()->rgba, plain);
}

TEST_F(PicturesWithEffects, TakeTheirColorsFromATable) {
  Texture* table = Texture::make(opposites());
  const auto profile = profileOf({.table = table});
  effects->profile = profile.get();
  EXPECT_EQ(pixel(32, 32), (Pixel{0, 0, 0}));
  // The opposite of the background (153, 0, 0): 255 - 153 = 102, and full green and blue.
  EXPECT_EQ(pixel(5, 5), (Pixel{102, 255, 255}));
  // Half the weight leaves the green halfway between 0 and 255.
  effects->weight = 0.5f;
  EXPECT_NEAR(pixel(5, 5)[1], 128, 1);
  effects->colors = false;
  EXPECT_EQ(pixel(5, 5), (Pixel{153, 0, 0}));

  // Rules may lay one of their own over the profile's, and tint all.
  profile->values.table = nullptr;
  effects->colors = true;
  effects->weight = 1;
  effects->table = table;
  effects->tint = {1, 0, 1, 1};
  // The table gives (102, 255, 255) first; the tint then takes the green away.
  EXPECT_EQ(pixel(5, 5), (Pixel{102, 0, 255}));
  // A destroyed table counts as none. The tint is still on, but the background has no green to
  // lose.
  destroy(table);
  EXPECT_EQ(pixel(5, 5), (Pixel{153, 0, 0}));
}

TEST_F(PicturesWithEffects, SpreadLightAndDarkenTheirCorners) {
  const auto profile = profileOf({.bloom = 1, .vignette = 1, .edge = {0, 0, 1, 1}});
  effects->profile = profile.get();
  effects->vignette = false;
  // The background has no green, so green here, three pixels past the square, can have come only
  // from the square.
  EXPECT_GT(pixel(38, 32)[1], 30);  // beside the white square
  EXPECT_LT(pixel(2, 2)[1], 10);
  EXPECT_EQ(pixel(32, 32), (Pixel{255, 255, 255}));
  effects->vignette = true;
  effects->bloom = false;
  // Close to the middle the vignette leaves the colour alone; its blue edge shows in the corner.
  EXPECT_EQ(pixel(38, 32), (Pixel{153, 0, 0}));
  EXPECT_GT(pixel(0, 0)[2], 200);

  // The red background is too dark to spread light, so without the square the bloom adds nothing.
  renderer->setEnabled(false);  // nothing shines
  effects->bloom = true;
  EXPECT_EQ(pixel(38, 32), (Pixel{153, 0, 0}));
}

TEST_F(PicturesWithEffects, DarkenWhatLiesBesideThings) {
  MeshRenderer* wall = create("wall")->add<MeshRenderer>();
  wall->mesh = renderer->mesh;
  wall->materials = renderer->materials;
  // Fills the screen, with its front 0.3 units behind that of the square. Both are white, so any
  // darker pixel comes from the occlusion.
  wall->object()->setPlace({0, 0, 0.3f}, {}, {8, 8, 1});
  const auto profile = profileOf({.occlusion = 1});
  effects->profile = profile.get();
  // Pixel 37 lies just beside the square and is shaded; pixel 60 is too far from it.
  EXPECT_LT(pixel(37, 32)[0], 255);
  EXPECT_EQ(pixel(60, 32), (Pixel{255, 255, 255}));
  effects->occlusion = false;
  EXPECT_EQ(pixel(37, 32), (Pixel{255, 255, 255}));
}

TEST_F(PicturesWithEffects, BlurOutwardFromTheirMiddle) {
  renderer->object()->setPosition({3, 0, 0});  // pixels 52 to 60
  auto* blur = camera->object()->add<RadialBlur>();
  // Pixel 50 lies on the line from the middle of the screen to the square, so the smear reaches
  // it. (56, 42) lies to the side of that line.
  EXPECT_GT(pixel(50, 32)[1], 5);
  EXPECT_EQ(pixel(56, 42)[1], 0);  // not across
  blur->distance = 0;
  EXPECT_LT(pixel(50, 32)[1], 5);
  blur->distance = 2;
  EXPECT_GT(pixel(50, 32)[1], 40);
  blur->setEnabled(false);
  EXPECT_EQ(pixel(50, 32), (Pixel{153, 0, 0}));
}

// All of it can be read without a display.
TEST_F(PicturesWithEffects, ShowAnotherProfileForATime) {
  const auto usual = profileOf({.bloom = 0.2f}), other = profileOf({.bloom = 0.8f});
  effects->profile = usual.get();
  effects->weight = 0.5f;
  const auto after = [this](int frames) {
    for (int i = 0; i < frames; ++i) playFrame(0.1f);
    return effects->values().bloom;
  };
  // Nothing has been played yet: half the weight of a bloom of 0.2 is 0.1.
  EXPECT_FLOAT_EQ(after(0), 0.1f);
  // Shown for 1 s and at full strength: the weight of 0.5 isn't applied to it, so 0.8 is expected,
  // not 0.4.
  effects->use(other.get(), 1);
  EXPECT_FLOAT_EQ(after(9), 0.8f);
  // 0.9 s have passed. Had the time not begun anew, the next 9 frames would run past its end; now
  // the usual profile returns after 10.
  effects->use(other.get(), 1);  // begins the time anew
  EXPECT_FLOAT_EQ(after(9), 0.8f);
  EXPECT_FLOAT_EQ(after(1), 0.1f);
  // Without a time it stays until reset().
  effects->use(other.get());
  EXPECT_FLOAT_EQ(after(99), 0.8f);
  effects->reset();
  EXPECT_FLOAT_EQ(after(0), 0.1f);
}

TEST(PictureProfiles, TellOfTablesThatAreNone) {
  // A table is a row of squares, such as 4 x 2 for two of 2 x 2. 3 x 2 can't be divided so.
  Texture* picture = Texture::make({3, 2, std::vector<uint8_t>(24)});
  struct Folder : ContentSource {
    Texture* picture;
    Asset* asset(std::string_view, std::string_view) override { return picture; }
    SceneObject* templateRoot(std::string_view) override { return nullptr; }
  } folder;
  folder.picture = picture;
  std::vector<ContentError> errors;
  const auto profile = PictureProfile::open(
      {.bytes = "{\"bloom\": 0.5,\n\"table\": \"Dusk\"}", .source = &folder, .errors = &errors});
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_EQ(errors[0].line, 2);
  EXPECT_EQ(static_cast<const PictureProfile&>(*profile).values.bloom, 0.5f);
  destroy(picture);
}

}  // namespace
}  // namespace engine
