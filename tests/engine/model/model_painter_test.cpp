/*
 * Draws small scenes with the real renderer and reads pixels back, to check depth, fading,
 * shadows, materials and the order among widgets. The fixture sets up one tagged camera and a sun;
 * a test puts boxes in front of them with box() and asks seen() for the colour at a place in
 * metres. A call of seen() draws the scene as it stands at that moment, so a change between two
 * calls shows in the second, and the costs read from modelPainter belong to the last picture.
 */
#include "engine/model/model_painter.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/asset/assets.h"
#include "engine/model/light.h"
#include "engine/model/shadow.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/model_group.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// A blue widget.
class Square : public Widget {
  CLASS(Square, Widget)
  void draw(Canvas& canvas, const Color&) const override {
    canvas.rectangle(nullptr, rect(), {0, 0, 1, 1}, {0, 0, 1, 1}, {0, 0, 1, 1});
  }
};
REGISTER_CLASS(Square)

// Pictures of 64 x 64 pixels, 4 m wide, of boxes around the origin, seen along z. The light comes from the
// camera.
class Models : public testing::Test {
 protected:
  // The reset comes first so that nothing left in the scene gets into the picture. With size 2 the
  // camera sees 2 m above and below its middle, so 64 pixels cover 4 m, 16 to the metre. The
  // built-in content is looked up beside the running program, whose path Linux gives as
  // /proc/self/exe.
  void SetUp() override {
    Lifecycle::reset();
    assets::openBuiltIn(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin");
    screen::setResolution(64, 64, screen::Mode::Windowed);
    camera = create("camera")->add<Camera>();
    camera->object()->tag = "MainCamera";
    camera->object()->setPosition({0, 0, -10});
    camera->orthographic = true;
    camera->size = 2;
    create("sun")->add<Light>();
  }
  // The renderers go before the meshes and materials they point to. The window size is put back
  // for tests that come after.
  void TearDown() override {
    Lifecycle::reset();
    for (Mesh* mesh : meshes_) destroy(mesh);
    for (Material* material : materials_) destroy(material);
    screen::setResolution(1280, 720, screen::Mode::Windowed);
  }

  // Makes an object named after its look, with a mesh around its own origin, so moving the object
  // moves the box. Mesh and material are new for each call and stay in the lists until TearDown,
  // even if a test destroys the object before.
  MeshRenderer* box(const char* look, const Vec3& middle, const Vec3& size, std::array<uint8_t, 4> color,
                    SceneObject* parent = nullptr) {
    auto* renderer = create(look, parent)->add<MeshRenderer>();
    renderer->object()->setPosition(middle);
    renderer->mesh = meshes_.emplace_back(Mesh::make(boxes({{"", {}, size, color}})));
    renderer->materials = {materials_.emplace_back(Material::make(assets::loadBuiltIn<Look>(look)))};
    return renderer;
  }

  // The colour at a place of the plane z = 0: its strongest part, or "dark".
  static std::string seen(float x, float y) {
    const Image image = *screen::capture();
    // At 16 pixels a metre, (1, 1) is column 48 and row 16, as rows count downward. x must stay
    // below 2: column 64 would be read from the start of the next row.
    const auto column = static_cast<int32_t>(32 + x * 16), row = static_cast<int32_t>(32 - y * 16);
    const uint8_t* p = &image.rgba[size_t{4} * (row * 64 + column)];
    if (p[0] < 40 && p[1] < 40 && p[2] < 40) return "dark";
    // A colour has a name when one part is more than twice each of the others; a mixture comes
    // back as its three numbers, such as "255 0 255".
    return p[0] > 2 * p[1] && p[0] > 2 * p[2]   ? "red"
           : p[1] > 2 * p[0] && p[1] > 2 * p[2] ? "green"
           : p[2] > 2 * p[0] && p[2] > 2 * p[1] ? "blue"
                                                : fillIn("{0} {1} {2}", p[0], p[1], p[2]);
  }

  static constexpr std::array<uint8_t, 4> kRed{255, 0, 0, 0}, kGreen{0, 255, 0, 0}, kBlue{0, 0, 255, 0};
  Camera* camera = nullptr;

 private:
  std::vector<Mesh*> meshes_;
  std::vector<Material*> materials_;
};

TEST_F(Models, HideEachOtherByTheirDepths) {
  box("Figure", {0, 0, -1}, {1, 1, 1}, kRed);
  // Green reaches from x = -0.5 to 1.5 and red from -0.5 to 0.5 before it, so 0 shows red, 1 green
  // and -1 neither.
  Renderer* behind = box("Stage", {0.5f, 0, 1}, {2, 2, 1}, kGreen);
  EXPECT_EQ(seen(0, 0), "red");
  EXPECT_EQ(seen(1, 0), "green");
  EXPECT_EQ(seen(-1, 0), "dark");
  EXPECT_EQ(modelPainter::lastCost().draws, 4);  // two surfaces, an outline, a shadow

  behind->object()->setLayer(9);
  camera->showLayer(9, false);
  EXPECT_EQ(seen(1, 0), "dark");
  camera->restoreLayers();
  EXPECT_EQ(seen(1, 0), "green");
  behind->object()->setPosition({9, 0, 0});  // beside the picture
  EXPECT_EQ(seen(1, 0), "dark");
  EXPECT_EQ(modelPainter::lastCost().draws, 2);
}

// Figures of 100 bones, so that three of them fill what the card reads at once.
TEST_F(Models, ThatLookTheSameAreDrawnTogether) {
  std::vector<BoxPart> parts(100, {"bone", {}, {0.3f, 0.3f, 0.3f}, kRed});
  Mesh* mesh = Mesh::make(boxes(parts));
  Renderer* first = box("Figure", {-1.5f, 0, 0}, {}, kRed);
  first->mesh = mesh;
  std::vector<Renderer*> all{first};
  for (int i = 1; i < 7; ++i) {
    all.push_back(instantiate(first->object())->get<Renderer>());
    all.back()->object()->setPosition({-1.5f + 0.5f * static_cast<float>(i), 0, 0});
  }
  const auto row = [] {
    std::string colors;
    for (int i = 0; i < 7; ++i) colors += seen(-1.5f + 0.5f * static_cast<float>(i), 0)[0];
    return colors;
  };
  EXPECT_EQ(row(), "rrrrrrr");
  // Seven figures in groups of three make 3 + 3 + 1, so three groups, drawn once as surfaces and
  // once as outlines. A figure has 100 boxes of 12 triangles.
  EXPECT_EQ(modelPainter::lastCost().draws, 6);  // three surfaces, three outlines
  EXPECT_EQ(modelPainter::lastCost().triangles, 2 * 7 * 1200);
  all[1]->material()->setColor("_Color", {0, 0, 0, 1});
  // A negative scale mirrors the figure and turns the winding of its triangles round; it must show
  // its outside all the same.
  all[5]->object()->setScale({-1, 1, 1});
  EXPECT_EQ(row(), "rdrrrrr");
  destroy(mesh);
}

TEST_F(Models, FadeAsAWhole) {
  SceneObject* figure = create("figure");
  box("Stage", {0, 0, 3}, {4, 4, 1}, kGreen);
  Renderer* face = box("Figure", {0, 0, 0}, {1, 1, 1}, kBlue, figure);
  Renderer* hair = box("Figure", {0, 0, -1}, {1, 1, 0.5f}, kRed, figure);
  create("bones", figure)->add<SkinnedRenderer>();
  // Both parts are half clear, yet the face mustn't be seen through the hair: only the nearest
  // surface is blended with the stage behind.
  for (const Renderer* part : {face, hair}) part->material()->setColor("_Color", {1, 1, 1, 0.5f});
  const auto isRedOverGreen = [] {  // without any blue
    const std::string color = seen(0, 0);
    int r = 0, g = 0, b = 0;
    return std::sscanf(color.c_str(), "%d %d %d", &r, &g, &b) == 3 && r > 100 && g > 60 && b < 40;
  };
  EXPECT_TRUE(isRedOverGreen());
  const StillImage hairThen(*hair), faceThen(*face);
  destroy(figure);
  EXPECT_TRUE(isRedOverGreen());
}

TEST_F(Models, LeaveImagesThatShowThroughEachOther) {
  SceneObject* figure = create("figure");
  create("bones", figure)->add<SkinnedRenderer>();
  Renderer* body = box("Figure", {}, {1, 1, 1}, kRed, figure);
  body->material()->setColor("_Color", {1, 1, 1, 0.5f});
  const StillImage first(*body);
  figure->setPosition({0, 0, -2});
  const StillImage second(*body);
  // Half clear over black, one layer gives 1/2 of the red, two 3/4 and three 7/8: about 127, 191
  // and 223 before shading. Hence three is clearly more than two, and two more than 140.
  const auto red = [] { return screen::capture()->rgba[size_t{4} * (32 * 64 + 32)]; };
  const int three = red();
  destroy(figure);
  const int two = red();
  EXPECT_GT(three, two + 10);
  EXPECT_GT(two, 140);  // one alone has less than half of the full red
}

TEST_F(Models, SeeThroughThingsFollowTheirQueueThenTheirDistance) {
  Renderer* near = box("Unlit", {0, 0, -1}, {1, 1, 0.1f}, {255, 0, 0, 255});
  Renderer* far = box("Unlit", {0, 0, 1}, {1, 1, 0.1f}, {0, 0, 255, 255});
  EXPECT_EQ(seen(0, 0), "red");
  far->object()->setPosition({0, 0, -2});
  EXPECT_EQ(seen(0, 0), "blue");
  // The queue counts before the distance: red is drawn later and so lies over blue, which is
  // nearer.
  near->material()->queue = 3001;
  EXPECT_EQ(seen(0, 0), "red");
  near->material()->setNumber("_DstBlend", 1);  // adds its light
  EXPECT_EQ(seen(0, 0), "255 0 255");
  box("Figure", {0, 0, -4}, {1, 1, 1}, kGreen);
  EXPECT_EQ(seen(0, 0), "green");
}

TEST_F(Models, ThrowShadowsOnTheStageAlone) {
  // Seen from above, x stays x and the picture's y is the world's z. The floor's top is at y = 0,
  // and light along (1, -1, 0) carries the shadow of a box 1 m up by 1 m to the right, from x = -1
  // to 0.
  camera->object()->setPosition({0, 10, 0});
  camera->object()->setRotation(Quat::euler({90, 0, 0}));
  scenes::find("sun")->setRotation(Quat::lookRotation({1, -1, 0}));
  Renderer* floor = box("Stage", {0, -1, 0}, {8, 2, 8}, {255, 255, 255, 0});
  Renderer* figure = box("Figure", {-1, 1, 0}, {0.5f, 0.5f, 0.5f}, kRed);
  const std::string lit = seen(-0.4f, 1.5f), shaded = seen(0, 0);
  EXPECT_NE(lit, shaded);
  EXPECT_EQ(seen(1, 0), lit);
  scenes::find("sun")->setRotation(Quat::lookRotation({2, -1, 0}));
  EXPECT_EQ(seen(0, 0), seen(0, 1.5f));
  EXPECT_NE(seen(1, 0), seen(1, 1.5f));  // it follows the light
  scenes::find("sun")->setRotation(Quat::lookRotation({1, -1, 0}));

  // A model's own shadow holds for all of it, and leaves out layers.
  figure->castsShadow = false;
  EXPECT_EQ(seen(0, 0), lit);
  Shadow* shadow = create("shadow", figure->object())->add<Shadow>();
  EXPECT_EQ(seen(0, 0), shaded);
  floor->object()->setLayer(16);
  shadow->skippedLayers = {9, 16};
  EXPECT_EQ(seen(0, 0), lit);
  shadow->skippedLayers = {9};
  EXPECT_EQ(seen(0, 0), shaded);

  // Its subject, its colour, and whether it is there at all can change; a new dress throws one, too.
  Renderer* hat = box("Figure", {1, 1, 0}, {0.5f, 0.5f, 0.5f}, kRed);
  hat->castsShadow = false;
  // The hat's shadow would lie around x = 2, the edge of the picture, so it is sought at 1.9.
  EXPECT_EQ(seen(1.9f, 0), lit);
  shadow->subject = hat->object();
  EXPECT_EQ(seen(0, 0), lit);
  EXPECT_NE(seen(1.9f, 0), lit);
  hat->object()->setParent(figure->object());
  // Without a subject it is the shadow of its parent and what hangs below that, the hat included.
  shadow->subject = nullptr;
  EXPECT_EQ(seen(0, 0), shaded);
  EXPECT_NE(seen(1.9f, 0), lit);
  shadow->material = figure->material();
  figure->material()->setColor("_Color", {0, 1, 0, 1});
  EXPECT_EQ(seen(0, 0), "green");
  shadow->object()->setActive(false);
  EXPECT_EQ(seen(0, 0), lit);
  shadow->object()->setActive(true);
  EXPECT_EQ(seen(0, 0), "green");
  screen::setQualityLevel(0);
  EXPECT_EQ(seen(0, 0), lit);
  // Level 0 has no shadows; the rest of the test needs them again, and TearDown doesn't touch the
  // level.
  screen::setQualityLevel(2);
  scenes::find("sun")->setActive(false);  // then the light comes from above the camera
  EXPECT_EQ(seen(-0.4f, 0), "green");
  destroy(shadow->object());
  EXPECT_EQ(seen(-0.4f, 0), seen(1.5f, 1.5f));
}

TEST_F(Models, HaveAMaterialForEachSlot) {
  MeshData data = boxes({{"", {-1, 0, 0}, {1, 1, 1}, {255, 255, 255, 255}, {0, 0, 100, MeshData::Lit}},
                         {"", {1, 0, 0}, {1, 1, 1}, {255, 255, 255, 255}}});
  // A box takes 12 triangles, or 36 indices, so the first slot covers the left box and the second
  // the right one.
  data.slots = {{"", {0, 36}, {}}, {"", {36, 36}, {}}};
  Mesh* mesh = Mesh::make(data);
  Renderer* lamp = box("Stage", {}, {}, kRed);
  const Renderer* other = box("Unlit", {9, 0, 0}, {}, kRed);
  lamp->mesh = mesh;
  lamp->materials.push_back(other->material());
  lamp->material(1)->setColor("_Color", {0, 1, 0, 1});
  const std::string bright = seen(-1, 0);
  EXPECT_EQ(seen(1, 0), "green");
  lamp->material(0)->setNumber("_Emission_power", 0);  // not lit yet
  EXPECT_NE(seen(-1, 0), bright);
  EXPECT_EQ(seen(1, 0), "green");
  destroy(mesh);
}

TEST_F(Models, AreDyedWhereAMaskSaysSo) {
  Renderer* coat = box("Figure", {}, {1, 1, 1}, kBlue);
  Texture* mask = Texture::make({1, 1, {255, 255, 255, 255}});
  MeshData dyed = boxes({{"", {}, {1, 1, 1}, kBlue, {0, 2, 100, 0}}});
  Mesh* mesh = Mesh::make(dyed);
  coat->mesh = mesh;
  // The dye turns blue into black, but only where a mask is set and while "_UsePartsColor" isn't
  // 0.
  coat->material()->setColor("_PartsBaseG", {0, 0, 1, 1});
  coat->material()->setColor("_PartsColorG", {0, 0, 0, 1});
  EXPECT_EQ(seen(0, 0), "blue");
  coat->material()->setTexture("_PartsColorMask", mask);
  EXPECT_EQ(seen(0, 0), "dark");
  coat->material()->setNumber("_UsePartsColor", 0);
  EXPECT_EQ(seen(0, 0), "blue");
  destroy(mesh);
  destroy(mask);
}

// One material takes the place of all; it gets the texture of the first one.
TEST_F(Models, DissolveWithTheirFace) {
  Renderer* body = box("Dissolve", {-1, 0, 0}, {1, 1, 1}, kRed);
  Renderer* face = box("Figure", {1, 0, 0}, {1, 1, 1}, kRed);
  Mesh* mesh = Mesh::make(boxes({{"", {}, {1, 1, 1}, kRed, {MeshData::Face, 0, 100, 0}}}));
  Texture* drawing = Texture::make({1, 1, {0, 255, 0, 255}});
  face->mesh = mesh;
  EXPECT_EQ(seen(1, 0), "red");
  // Both now share one material, yet its texture shows on the face alone: that mesh marks its
  // corners with MeshData::Face.
  face->materials = body->materials;
  body->material()->setTexture("_Main_Tex", drawing);
  EXPECT_EQ(seen(-1, 0), "red");
  EXPECT_EQ(seen(1, 0), "green");
  body->material()->setColor("_Main_Tex_Color", {0, 0, 0, 1});
  EXPECT_EQ(seen(1, 0), "dark");
  body->material()->setColor("_Main_Tex_Color", {});
  body->material()->setNumber("_Dissolve_power", 0);
  EXPECT_EQ(seen(-1, 0), "dark");
  EXPECT_EQ(seen(1, 0), "dark");
  destroy(mesh);
  destroy(drawing);
}

TEST_F(Models, ShowWhateverRulesSetOnTheirMaterials) {
  scenes::find("sun")->setRotation(Quat::lookRotation({1, 0, 0.2f}));
  // Its alpha of 128 / 255, about 0.5, lies between the cutoffs 0.1 and 0.9 used below, so raising
  // the cutoff changes the picture.
  Texture* picture = Texture::make({1, 1, {200, 100, 100, 128}});
  Mesh* mesh = Mesh::make(boxes({{"",
                                  {},
                                  {1, 1, 1},
                                  {255, 255, 255, 0},
                                  {MeshData::Shine | MeshData::Metal | MeshData::Picture, 0, 100, 0}}}));
  Renderer* figure = box("Figure", {}, {}, kRed);
  figure->mesh = mesh;
  figure->object()->setRotation(Quat::euler({0, 40, 0}));  // a bright side and a dark one
  Material& material = *figure->material();
  material.setTexture("_MainTex", picture);
  material.setNumber("_Cutoff", 0.1f);
  material.setNumber("_Outline", 10);
  material.setNumber("_RimMin", 0);
  material.setColor("_RimColor", {0, 1, 0, 0.5f});
  const std::vector<uint8_t> before = screen::capture()->rgba;
  for (const char* name : {"_Color", "_HColor", "_SColor", "_OutlineColor", "_RimColor"}) {
    const Color old = material.color(name);
    // The picture must differ with the new value and be the same to the byte once the old one is
    // back, so a value that stuck would show.
    material.setColor(name, {0.45f, 0.45f, 0.45f, 1});
    EXPECT_NE(screen::capture()->rgba, before) << name;
    material.setColor(name, old);
    EXPECT_EQ(screen::capture()->rgba, before) << name;
  }
  for (const auto& [name, value] : {std::pair("_Outline", 5.0f),
                                    {"_RimMin", 0.9f},
                                    {"_RimMax", 0.3f},
                                    {"_Value", 0},
                                    {"_Cutoff", 0.9f}}) {
    const float old = material.number(name);
    material.setNumber(name, value);
    EXPECT_NE(screen::capture()->rgba, before) << name;
    material.setNumber(name, old);
    EXPECT_EQ(screen::capture()->rgba, before) << name;
  }
  destroy(mesh);
  destroy(picture);
}

TEST_F(Models, FadeWithTheirOutlines) {
  Renderer* figure = box("Figure", {}, {1, 1, 1}, kRed);
  figure->object()->setRotation(Quat::euler({0, 45, 0}));
  box("Unlit", {0, 0, 3}, {4, 4, 1}, {0, 0, 255, 255});
  Material& material = *figure->material();
  material.setNumber("_Outline", 20);
  material.setColor("_OutlineColor", {0, 1, 0, 1});
  const auto green = [] {
    const Image image = *screen::capture();
    // Turned by 45 degrees, the box reaches 0.71 m, or 11.3 pixels, from the middle; column 44
    // lies just past that, in the outline.
    return int{image.rgba[size_t{4} * (32 * 64 + 44) + 1]};  // beside the figure
  };
  const int whole = green();
  EXPECT_GT(whole, 100);
  material.setColor("_Color", {1, 1, 1, 0.5f});
  EXPECT_NEAR(green(), whole / 2, 3);
  material.setColor("_Color", {1, 1, 1, 0});
  EXPECT_EQ(green(), 0);
}

TEST_F(Models, EveryLookOfTheProgramDraws) {
  for (const char* look : {"Figure", "Dissolve", "Stage", "Unlit", "Glow", "Sky"}) {
    Renderer* box_ = box(look, {}, {1, 1, 1}, {255, 255, 255, 255});
    EXPECT_NE(seen(0, 0), "dark") << look;
    destroy(box_->object());
  }
}

TEST_F(Models, OfAGroupHaveAPlaceAmongTheWidgets) {
  const auto add = [](const char* name, int32_t depth) {
    auto* widget = create(name)->add<Square>();
    widget->setSize(4, 4);
    widget->setDepth(depth);
    return widget;
  };
  Square* below = add("below", 1);
  Square* above = add("above", 3);
  above->object()->setPosition({1, 0, 0});
  auto* group = create("group")->add<ModelGroup>();
  group->setSize(4, 4);
  group->setDepth(2);
  SceneObject* models = group->object();
  box("Figure", {0, 0, -500}, {3, 1, 1}, kRed, models);  // too near for the camera, but for others in a group
  box("Figure", {0, 0, 5000}, {3, 1, 1}, kGreen, models);
  // The models have the depth 2 between the two squares and reach up to y = 0.5. At x = -1.2 the
  // upper square, moved by 1, has no part, so red lies over blue; at y = 1 the lower square shows.
  EXPECT_EQ(seen(-1.2f, 0), "red");
  EXPECT_EQ(seen(-1.2f, 1), "blue");
  EXPECT_EQ(seen(1.2f, 0), "blue");
  above->setDepth(0);
  EXPECT_EQ(seen(1.2f, 0), "red");
  group->setDepth(-1);
  EXPECT_EQ(seen(0, 0), "blue");
  group->setDepth(9);
  group->setEnabled(false);
  EXPECT_EQ(seen(0, 0), "blue");
  destroy(below->object());
}

TEST_F(Models, ImagesThatStandStillNeedNoObject) {
  Renderer* figure = box("Figure", {}, {1, 1, 1}, kRed);
  const StillImage image(*figure);
  destroy(figure->object());
  EXPECT_EQ(seen(0, 0), "red");
  // The models are drawn for the camera with the tag "MainCamera", so without it the picture stays
  // dark.
  camera->object()->tag = "";
  EXPECT_EQ(seen(0, 0), "dark");
}

}  // namespace
}  // namespace engine
