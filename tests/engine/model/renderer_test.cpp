/*
 * Tests skinned figures built in memory from box meshes. The fixture hangs a hip, a head and a
 * renderer below one figure, and each test using it changes bones, materials or visibility and
 * then reads the outcome back from the renderer. The last test needs no objects: it sends mesh
 * data through its byte form and back.
 */
#include <gtest/gtest.h>

#include "engine/model/animator.h"
#include "engine/object/scenes.h"
#include "engine/physics/physics.h"
#include "support/frames.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// Its white is what the material tests compare with Color{} to show that nobody recoloured a
// material.
const std::unique_ptr<Look> toon = lookOf(R"({"draw": "figure", "values": {"_Color": "#FFFFFF"}})");

// A figure with a hip at 1 m and a head at 2 m, all without a display.
class Renderers : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    figure = create("figure");
    hip = create("hip", figure);
    hip->setPosition({0, 1, 0});
    head = create("head", hip);
    head->setPosition({0, 1, 0});
    renderer = create("body", figure)->add<SkinnedRenderer>();
    renderer->mesh = mesh = Mesh::make(boxes({{"hip", {0, 1, 0}}, {"head", {0, 2, 0}}}));
  }
  // The mesh was made by hand, so it is destroyed by hand, after the reset has ended the figure
  // that uses it.
  void TearDown() override {
    Lifecycle::reset();
    destroy(mesh);
  }
  // Bone 0 starts at height 1 and bone 1 at height 2, so its matrix times that starting point
  // tells where the bone is now: with the hip 5 to the right, bone 1 takes (0, 2, 0) to (5, 2, 0).
  Vec3 placeOf(size_t bone) const { return renderer->pose()[bone] * Vec3{0, bone + 1.0f, 0}; }

  SceneObject *figure = nullptr, *hip = nullptr, *head = nullptr;
  SkinnedRenderer* renderer = nullptr;
  Mesh* mesh = nullptr;
};

TEST_F(Renderers, FollowTheirBonesAtOnce) {
  EXPECT_EQ(placeOf(1), (Vec3{0, 2, 0}));
  EXPECT_NEAR(renderer->bounds().max.y, 2.87f, 0.01f);
  hip->setPosition({5, 1, 0});
  EXPECT_EQ(placeOf(1), (Vec3{5, 2, 0}));
  EXPECT_GT(renderer->bounds().min.x, 4);

  // A bone that goes leaves its part with the object; a new one of its name counts from rebind() on.
  destroy(head);
  // The hip still stands at x = 5, so x = 0 shows that the part fell back to the object, not to
  // the parent bone.
  EXPECT_EQ(placeOf(1), (Vec3{0, 2, 0}));
  create("head", figure)->setPosition({0, 7, 0});
  EXPECT_EQ(placeOf(1), (Vec3{0, 2, 0}));
  renderer->rebind();
  EXPECT_EQ(placeOf(1), (Vec3{0, 7, 0}));

  // Another figure on its back has a head, too.
  SceneObject* rider = create("rider", hip);
  // The Animator marks the rider as a figure of its own. A plain depth-first search would meet its
  // head first, as the hip comes before the new head.
  rider->add<Animator>();
  create("head", rider);
  renderer->rebind();
  EXPECT_EQ(placeOf(1), (Vec3{0, 7, 0}));

  SceneObject* other = create("other");
  create("head", other)->setPosition({0, 9, 0});
  // A new skeleton counts without a call of rebind().
  renderer->skeleton = other;
  EXPECT_EQ(placeOf(1), (Vec3{0, 9, 0}));
}

TEST_F(Renderers, OfTwoCopiesHaveMaterialsOfTheirOwn) {
  Material* shared = Material::make(toon.get());
  renderer->materials = {shared, shared};
  auto* first = instantiate(figure)->getInChildren<SkinnedRenderer>();
  auto* second = instantiate(figure)->getInChildren<SkinnedRenderer>();
  first->material()->setColor("_Color", {1, 0, 0, 1});
  EXPECT_EQ(first->material(0), first->material(1));  // one for both slots, as in the template
  EXPECT_EQ(first->material(7), first->material(1));
  EXPECT_EQ(second->material()->color("_Color"), Color{});
  EXPECT_EQ(shared->color("_Color"), Color{});

  // The material belongs to the renderer it was made for. The second renderer only refers to it,
  // so its slot is empty once the first is gone.
  const Ref<Material> own = first->material();
  second->materials = {own};
  destroy(first->object());
  EXPECT_EQ(own, nullptr);
  EXPECT_EQ(second->material(), nullptr);
  destroy(shared);
}

TEST_F(Renderers, ThatAreOffHideNothingButTheirMesh) {
  const auto isShown = [&] {
    const auto& all = Renderer::shown();
    return std::find(all.begin(), all.end(), renderer) != all.end();
  };
  EXPECT_TRUE(isShown());
  Motion walk;
  walk.length = 1;
  // The hip goes from x = 0 to x = 4 in one second, so a frame of half a second leaves it at 2,
  // with its collider.
  walk.tracks = {{"hip", {{0, 1, 0}, {4, 1, 0}}, {}, {}}};
  Controller controller;
  controller.states = {{"Walk", &walk, ""}};
  auto* animator = figure->add<Animator>();
  animator->controller = &controller;
  animator->play("Walk");
  auto* collider = hip->add<BoxCollider>();

  renderer->setEnabled(false);
  EXPECT_FALSE(isShown());
  playFrame(0.5f);
  EXPECT_EQ(placeOf(0), (Vec3{2, 1, 0}));
  EXPECT_EQ(physics::inSphere({2, 1, 0}, 0.1f), std::vector<Collider*>{collider});
  // Switched on again first, so that only the inactive figure can explain why the renderer is
  // missing.
  renderer->setEnabled(true);
  figure->setActive(false);
  EXPECT_FALSE(isShown());
}

TEST_F(Renderers, LeaveStillImagesBehind) {
  Material* material = Material::make(toon.get());
  renderer->materials = {material};
  {
    // The image keeps the pose and colours of this moment. The block ends it before the list is
    // checked again.
    const StillImage image(*renderer);
    hip->setPosition({9, 1, 0});
    material->setColor("_Color", {0, 0, 0, 1});
    EXPECT_EQ(image.pose()[1] * Vec3(0, 2, 0), (Vec3{0, 2, 0}));
    EXPECT_EQ(image.materials()[0]->color("_Color"), Color{});
    EXPECT_EQ(StillImage::all().size(), 1u);
  }
  EXPECT_TRUE(StillImage::all().empty());
  destroy(material);
}

TEST(Meshes, AreReadAsTheyWereWritten) {
  const MeshData data = boxes({{"hip", {0, 1, 0}}, {"head", {0, 2, 0}}});
  const std::string bytes = data.bytes();
  MeshData read;
  ASSERT_TRUE(MeshData::read(bytes, read));
  EXPECT_EQ(read.bytes(), bytes);
  EXPECT_EQ(read.bones[1].name, "head");
  // No shortened form may pass, and neither may one with a byte too many.
  for (size_t length = 0; length < bytes.size(); length += 7)
    EXPECT_FALSE(MeshData::read(bytes.substr(0, length), read));
  EXPECT_FALSE(MeshData::read(bytes + "x", read));

  MeshData wrong = data;
  wrong.indices.back() = 999;
  EXPECT_FALSE(MeshData::read(wrong.bytes(), read));
  // Each spoiled copy starts from the good data, so one wrong value alone causes the refusal. With
  // two bones, for instance, index 2 is already out of range.
  wrong = data;
  wrong.corners[3].bones[0] = 2;
  EXPECT_FALSE(MeshData::read(wrong.bytes(), read));
  wrong = data;
  wrong.slots[0].near.first = 1;
  EXPECT_FALSE(MeshData::read(wrong.bytes(), read));
}

}  // namespace
}  // namespace engine
