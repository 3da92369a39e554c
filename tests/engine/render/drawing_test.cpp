/*
 * Checks cameras and textures by drawing small pictures and reading single pixels back. Cameras
 * are made in code or from content, and their result is taken from the screen or from a
 * RenderTexture they aim at. Other tests do without drawing and check how points map between world
 * and screen, how cameras are chosen by tag and layer, and when a texture's pixels are kept or
 * loaded again. Scene and screen are shared by the process, so the fixture resets both around each
 * test.
 */
#include <gtest/gtest.h>

#include "engine/asset/assets.h"
#include "engine/object/content.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/store/files.h"
#include "support/temp_folder.h"

namespace engine {
namespace {

class Drawing : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    // Twice as wide as high, so that a mix-up of width and height shows in the results.
    screen::setResolution(64, 32, screen::Mode::Windowed);
  }
  void TearDown() override {
    Lifecycle::reset();
    screen::setResolution(1280, 720, screen::Mode::Windowed);
  }

  static Camera* camera(const char* name, float depth, const Color& background) {
    Camera* c = create(name)->add<Camera>();
    c->orthographic = true;
    c->depth = depth;
    c->background = background;
    return c;
  }
  // Rows follow each other from the top, four bytes a pixel: in a picture 64 wide, (5, 5) starts
  // at byte 1300. The bytes become ints so that a failed comparison prints numbers, not
  // characters.
  static std::array<int, 4> pixel(const Image& image, int32_t x, int32_t y) {
    const uint8_t* p = &image.rgba[size_t{4} * (y * image.width + x)];
    return {p[0], p[1], p[2], p[3]};
  }
};
using Pixel = std::array<int, 4>;

// Both cameras fill the whole screen, so the colour tells which one was drawn last. The greater
// depth wins although that camera was made first, and with no camera left the screen is opaque
// black.
TEST_F(Drawing, TheScreenShowsTheUppermostCamera) {
  camera("upper", 2, {1, 0, 0, 1});
  camera("lower", 1, {0, 1, 0, 1});
  const std::optional<Image> shown = screen::capture();
  ASSERT_TRUE(shown);
  EXPECT_EQ(shown->width, 64);
  EXPECT_EQ(shown->height, 32);
  EXPECT_EQ(pixel(*shown, 5, 5), (Pixel{255, 0, 0, 255}));
  scenes::find("upper")->setActive(false);
  EXPECT_EQ(pixel(*screen::capture(), 5, 5), (Pixel{0, 255, 0, 255}));
  scenes::find("lower")->setActive(false);
  EXPECT_EQ(pixel(*screen::capture(), 5, 5), (Pixel{0, 0, 0, 255}));
}

TEST_F(Drawing, AHiddenCameraDrawsIntoATextureOnDemand) {
  Camera* c = camera("camera", 0, {0, 0, 1, 0.5f});
  c->object()->setActive(false);
  RenderTexture* picture = RenderTexture::make(8, 4, true);
  // A new texture reads as transparent black before anything is drawn into it.
  EXPECT_EQ(pixel(picture->read(), 0, 0), (Pixel{0, 0, 0, 0}));
  c->target = picture;
  // The shape now comes from the target, 8 / 4 = 2. An opacity of 0.5 is stored as 128.
  EXPECT_EQ(c->aspect(), 2);
  c->render();
  EXPECT_EQ(pixel(picture->read(), 7, 3), (Pixel{0, 0, 255, 128}));
  // The camera still refers to the destroyed texture, but must count it as none and go back to the
  // size of the screen.
  destroy(picture);
  EXPECT_EQ(c->pixelSize(), (Vec2{64, 32}));
}

// A stage on which screens show a figure: one texture for all of them.
TEST_F(Drawing, ATextureOfContentShowsWhatACameraSees) {
  struct Folder : ContentSource {
    // A description with width and height opens as a RenderTexture. The folder owns it, so the
    // test doesn't destroy it.
    std::unique_ptr<Asset> stage = Texture::open({.name = "Stage", .bytes = R"({"width": 8, "height": 4})"});
    Asset* asset(std::string_view name, std::string_view kind) override {
      return name == "Stage" && kind == Texture::kAssetKind ? stage.get() : nullptr;
    }
    SceneObject* templateRoot(std::string_view) override { return nullptr; }
  } folder;
  std::vector<ContentError> errors;
  SceneObject* stage = buildTemplate(
      Json::parse(R"({"components": [{"class": "Camera", "background": "#00FF00", "target": "Stage"}]})"),
      folder, errors);
  auto& picture = dynamic_cast<RenderTexture&>(*folder.stage);
  EXPECT_EQ(picture.width(), 8);
  SceneObject* shown = instantiate(stage);
  // The picture returned is not needed: capturing also draws the cameras that aim at textures.
  screen::capture();
  EXPECT_EQ(pixel(picture.read(), 7, 3), (Pixel{0, 255, 0, 255}));
  // Once its camera is hidden the texture reads as empty, with no stale picture left, though
  // nothing was drawn in between.
  shown->setActive(false);
  EXPECT_EQ(pixel(picture.read(), 7, 3), (Pixel{0, 0, 0, 0}));
  // Without a height there is no texture to make.
  EXPECT_EQ(Texture::open({.name = "Flat", .bytes = R"({"width": 8})"}), nullptr);
  dropTemplate(stage);
}

TEST_F(Drawing, PointsGoThroughACameraAndBack) {
  Camera* c = camera("camera", 0, {});
  c->object()->setPosition({3, 1, -10});
  const auto expectNear = [](const Vec3& a, const Vec3& b) {
    EXPECT_NEAR(a.x, b.x, 1e-3f);
    EXPECT_NEAR(a.y, b.y, 1e-3f);
    EXPECT_NEAR(a.z, b.z, 1e-3f);
  };
  expectNear(c->worldToViewport({3, 1, 0}), {0.5f, 0.5f, 10});
  // The view reaches 1 unit up from its middle, which is 16 pixels a unit. The point lies 2 units
  // right and 1 up, so it lands at 32 + 2 * 16 = 64 and 16 + 16 = 32; z is the distance from the
  // camera.
  expectNear(c->worldToScreen({5, 2, 0}), {64, 32, 10});  // 2 world units up are 4 across

  c->orthographic = false;
  c->fieldOfView = 90;
  // At 90 degrees the view reaches as far up as the point is away: 10 units up at a distance of 10
  // is the upper edge.
  expectNear(c->worldToViewport({3, 11, 0}), {0.5f, 1, 10});
  // 5 units up at a distance of -10 gives -0.5 of the half height, so y is 0.5 - 0.25 = 0.25.
  expectNear(c->worldToViewport({3, 6, -20}), {0.5f, 0.25f, -10});  // behind: mirrored
  c->object()->setRotation(Quat::euler({10, 200, 30}));
  for (const bool flat : {true, false}) {
    c->orthographic = flat;
    expectNear(c->worldToScreen(c->screenToWorld({10, 20, 5})), {10, 20, 5});
  }
}

// A layer that no camera lists has no camera, and a disabled camera no longer counts as the main
// one.
TEST_F(Drawing, CamerasAreFoundByTagAndLayer) {
  EXPECT_EQ(Camera::main(), nullptr);
  Camera* world = camera("world", 0, {});
  world->object()->tag = "MainCamera";
  world->layers = {0, 8};
  Camera* ui = camera("ui", 1, {});
  ui->layers = {5};
  EXPECT_EQ(Camera::main(), world);
  EXPECT_EQ(Camera::ofLayer(5), ui);
  EXPECT_EQ(Camera::ofLayer(6), nullptr);
  world->setEnabled(false);
  EXPECT_EQ(Camera::main(), nullptr);
}

TEST_F(Drawing, CamerasLoseLayersOneByOneAndGetThemBack) {
  Camera* everything = camera("everything", 0, {});
  everything->showLayer(8, false);
  EXPECT_EQ(everything->layerMask(), ~(1u << 8));
  // A 32-bit mask has no bit 99, so this call must be survived without an effect on the layers set
  // next.
  everything->showLayer(99, false);
  everything->setLayerMask(1u << 9);
  // Losing the last layer must leave a camera that draws nothing, not one that is taken to draw
  // everything.
  everything->showLayer(9, false);  // the last one
  EXPECT_FALSE(everything->draws(9));
  EXPECT_EQ(everything->layerMask(), 0u);
  everything->showLayer(3, true);
  EXPECT_EQ(everything->layerMask(), 1u << 3);
  // The layers to restore must outlast both the mask set above and a spell of being inactive.
  everything->object()->setActive(false);
  everything->object()->setActive(true);
  everything->restoreLayers();
  EXPECT_EQ(everything->layerMask(), ~0u);
}

TEST_F(Drawing, TexturesKeepWhatCannotBeLoadedAgain) {
  Texture* texture = Texture::make({2, 2, std::vector<uint8_t>(16, 10)});
  EXPECT_NE(texture->handle(), 0u);
  // One column of two pixels goes to x = 1, so its second pixel ends up at (1, 1).
  texture->setPixels(1, 0, {1, 2, {1, 2, 3, 4, 5, 6, 7, 8}});
  // Written without a check, this would wrap around to (0, 1), which is why that pixel is looked
  // at below.
  texture->setPixels(2, 0, {1, 1, {9, 9, 9, 9}});  // outside
  EXPECT_NE(texture->handle(), 0u);
  // This texture was made from pixels and has no file to come back from, so they must survive.
  texture->releaseMemory();
  EXPECT_EQ(pixel(texture->pixels(), 1, 1), (Pixel{5, 6, 7, 8}));
  EXPECT_EQ(pixel(texture->pixels(), 0, 1), (Pixel{10, 10, 10, 10}));
  destroy(texture);
}

TEST_F(Drawing, TexturesAreReadFromPictureFilesWhenTheyAreNeeded) {
  struct Folder : ContentSource {
    std::unique_ptr<Asset> file;
    Asset* asset(std::string_view name, std::string_view) override {
      return name == "Door.png.json" ? file.get() : nullptr;
    }
    SceneObject* templateRoot(std::string_view) override { return nullptr; }
  } folder;
  // The settings of a picture lie beside it under its name with .json added; the fourth border
  // value arrives as w.
  folder.file = FileAsset::open({.bytes = R"({"border": [1, 2, 3, 4]})"});

  const std::string png = encodePng({3, 2, std::vector<uint8_t>(24, 77)});
  const std::unique_ptr<Asset> opened = Texture::open({.name = "Door.png", .bytes = png, .source = &folder});
  auto& texture = static_cast<Texture&>(*opened);
  EXPECT_EQ(texture.width(), 3);
  EXPECT_EQ(texture.border.w, 4);
  // The second round starts after releaseMemory(), so it must read the picture anew.
  for (int round = 0; round < 2; ++round) {
    EXPECT_NE(texture.handle(), 0u);
    EXPECT_EQ(pixel(texture.pixels(), 2, 1), (Pixel{77, 77, 77, 77}));
    texture.releaseMemory();
  }
  texture.setPixels({1, 1, {1, 1, 1, 1}});  // others share it
  EXPECT_EQ(texture.width(), 3);

  EXPECT_EQ(Texture::open({.name = "Text.png", .bytes = "text"}), nullptr);
  // 50 bytes hold the whole PNG header but not all the pixels. The size is therefore known and the
  // texture opens, yet its pixels read as transparent black.
  const std::unique_ptr<Asset> cut =
      Texture::open({.name = "Cut.png", .bytes = std::string_view(png).substr(0, 50)});
  EXPECT_EQ(pixel(static_cast<Texture&>(*cut).pixels(), 2, 1), (Pixel{0, 0, 0, 0}));
}

TEST_F(Drawing, PicturesOfAFolderNeedNoBundle) {
  const TempFolder folder;
  const std::string file = folder / "banner.png";
  EXPECT_EQ(Texture::fromFile(file), nullptr);
  files::write(file, encodePng({1, 1, {1, 2, 3, 255}}));
  Texture* texture = Texture::fromFile(file);
  // The file may vanish right after fromFile(), since the pixels are asked for only afterwards.
  std::filesystem::remove(file);
  ASSERT_TRUE(texture);
  EXPECT_EQ(pixel(texture->pixels(), 0, 0), (Pixel{1, 2, 3, 255}));
  destroy(texture);
}

}  // namespace
}  // namespace engine
