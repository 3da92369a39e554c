/*
 * Asks where rays, lines, balls and boxes meet colliders, and compares names, distances, normals
 * and bounds with values worked out by hand. No test here plays a step, so the answers must follow
 * creation, moves, hiding and destruction at once. Lists of colliders are turned into names, which
 * checks their order along with their content: by distance for rays, by age for volumes.
 */
#include "engine/physics/physics_world.h"

namespace engine {
namespace {

using Names = std::vector<std::string>;
Names namesOf(const std::vector<Collider*>& colliders) {
  Names names;
  for (const Collider* c : colliders) names.push_back(c->object()->name);
  return names;
}

class Queries : public PhysicsWorld {
 protected:
  // Along its axis it reaches 1.5 m from the centre: 1 m of straight part and a round end of 0.5
  // m.
  static CapsuleCollider& capsule(std::string_view name, const Vec3& center, CapsuleCollider::Axis axis) {
    SceneObject* object = create(name);
    object->setPosition(center);
    auto* collider = object->add<CapsuleCollider>();
    collider->setRadius(0.5f);
    collider->setHeight(3);
    collider->setDirection(axis);
    return *collider;
  }
};

TEST_F(Queries, RaysMeetSurfaces) {
  box("Box", {}, {2, 4, 6});
  box("Turned", {20, 0, 0}, {2, 2, 2}).object()->setRotation(Quat::euler({0, 45, 0}));
  capsule("Y", {0, 0, 20}, CapsuleCollider::Axis::Y);
  capsule("X", {0, 0, 30}, CapsuleCollider::Axis::X);
  // The scale of 2 makes the radius 1 and the half length 3, and the turn lays it along x, so a
  // ray from x = 5 meets its tip after 2 m.
  SceneObject* large = capsule("Z", {0, 0, 50}, CapsuleCollider::Axis::Z).object();
  large->setScale({2, 2, 2});
  large->setRotation(Quat::euler({0, 90, 0}));
  const float root = std::sqrt(2.0f);

  // An empty name stands for a miss, an empty normal for one that is not checked. The distance
  // does not depend on the length of the way: (0, -7, 0) from 9 down to the top at 2 gives 7. At a
  // height of 1.3 the ray is 0.3 above the centre of Y's round end, so it meets the surface 0.4
  // out, with the normal (0, 0.6, 0.8).
  const struct {
    const char* name;
    Vec3 from, way;
    float distance;
    Vec3 normal;
  } cases[] = {
      {"Box", {5, 0, 0}, {-1, 0, 0}, 4, {1, 0, 0}},
      {"Box", {0, 9, 2}, {0, -7, 0}, 7, {0, 1, 0}},
      {"Box", {-3, 0, 0}, {1, 0, 1}, 2 * root, {-1, 0, 0}},
      {"", {1.001f, 9, 0}, {0, -1, 0}, 0, {}},
      {"", {5, 0, 0}, {1, 0, 0}, 0, {}},
      {"Turned", {20, 0, -9}, {0, 0, 1}, 9 - root, {}},
      {"Y", {0, 1, 15}, {0, 0, 1}, 4.5f, {0, 0, -1}},
      {"Y", {0, 50, 20}, {0, -1, 0}, 48.5f, {0, 1, 0}},
      {"Y", {0, 1.3f, 100}, {0, 0, -1}, 80 - 0.4f, {0, 0.6f, 0.8f}},
      {"", {0, 1.51f, 15}, {0, 0, 1}, 0, {}},
      {"X", {5, 0, 30}, {-1, 0, 0}, 3.5f, {1, 0, 0}},
      {"X", {1, 0, 25}, {0, 0, 1}, 4.5f, {0, 0, -1}},
      {"Z", {5, 0, 50}, {-1, 0, 0}, 2, {1, 0, 0}},
  };
  for (const auto& c : cases) {
    const std::optional<physics::Hit> hit = physics::ray(c.from, c.way, 99.99f, 1);
    const std::string name = hit ? hit->collider->object()->name : "";
    const auto index = &c - cases;
    // Others may lie behind one that is missed.
    ASSERT_TRUE(name == c.name || (*c.name == 0 && hit->distance > 3)) << index << name;
    if (*c.name == 0) continue;
    EXPECT_NEAR(hit->distance, c.distance, 1e-3f) << index;
    expectNear(hit->point, c.from + normalized(c.way) * c.distance, 1e-3f);
    if (c.normal != Vec3{}) expectNear(hit->normal, c.normal, 1e-3f);
    // A ray that ends 1 cm short must find nothing, so the length is a hard limit.
    EXPECT_FALSE(physics::ray(c.from, c.way, c.distance - 0.01f)) << index;
  }
}

TEST_F(Queries, FindWhatIsShownWhereItIsNow) {
  BoxCollider& a = box("A", {3, 0, 0}, {1, 1, 1});
  BoxCollider& b = box("B", {2, 0, 0}, {1, 1, 1});
  b.trigger = true;
  b.object()->setLayer(7);
  box("C", {5, 0, 0}, {1, 1, 1});
  box("Around", {}, {1, 1, 1});
  // Also checks that ray and rayAll agree on whether there is a hit.
  const auto seen = [](uint32_t layers = physics::kAllLayers) {
    std::vector<Collider*> found;
    for (const physics::Hit& hit : physics::rayAll({}, {1, 0, 0}, physics::kEndless, layers))
      found.push_back(hit.collider);
    EXPECT_EQ(physics::ray({}, {1, 0, 0}, physics::kEndless, layers).has_value(), !found.empty());
    return namesOf(found);
  };
  EXPECT_EQ(seen(), (Names{"B", "A", "C"})) << "the nearest first, never the one that the ray begins in";
  EXPECT_EQ(seen(1u << 7), Names{"B"});
  EXPECT_EQ(seen(~(1u << 7)), (Names{"A", "C"}));
  EXPECT_EQ(namesOf(physics::inBox({3, 0, 0}, {4, 1, 1})), (Names{"A", "B", "C", "Around"}))
      << "as they were made";

  a.object()->setActive(false);
  b.setEnabled(false);
  EXPECT_EQ(seen(), Names{"C"});
  b.setEnabled(true);
  a.object()->setActive(true);
  a.object()->setPosition({1, 0, 0});
  EXPECT_EQ(seen(), (Names{"A", "B", "C"}));
  destroy(a.object());
  EXPECT_EQ(physics::line({}, {9, 0, 0})->collider, &b);
  EXPECT_FALSE(physics::line({}, {1.4f, 0, 0}));

  BoxCollider& first = box("D", {0, 0, 5}, {1, 1, 1});
  box("E", {0, 0, 5}, {1, 1, 1});
  EXPECT_EQ(physics::line({}, {0, 0, 9})->collider, &first) << "of equals the one that was made first";

  // No direction, no length and two equal ends give no hit.
  EXPECT_FALSE(physics::ray({}, {}, 10));
  EXPECT_FALSE(physics::ray({}, {1, 0, 0}, 0));
  EXPECT_FALSE(physics::line({1, 0, 0}, {1, 0, 0}));
}

TEST_F(Queries, BoxesAndSpheresFindAllThatTheyTouch) {
  box("Box", {}, {2, 2, 2});
  capsule("Capsule", {0, 0, 10}, CapsuleCollider::Axis::Y);
  const float root = std::sqrt(2.0f);
  const Quat turned = Quat::euler({0, 45, 0});
  // Most cases come in pairs around a border. From (2, 2, 0) the corner (1, 1, 0) is 1.414 away,
  // so 1.4 misses and 1.42 finds it. A box turned by 45 degrees reaches 1.414 along x instead of
  // 1, so from 2.3 it gets to 0.89.
  const struct {
    const char* finds;
    Vec3 center;
    Vec3 half;  // a ball of that radius when only x is given
    Quat rotation;
  } cases[] = {
      {"Box", {2, 0, 0}, {1.001f, 0}, {}},
      {"", {2, 0, 0}, {0.999f, 0}, {}},
      {"", {2, 2, 0}, {1.4f, 0}, {}},
      {"Box", {2, 2, 0}, {1.42f, 0}, {}},
      {"Box", {}, {0.1f, 0}, {}},         // inside
      {"Box", {2, 0, 0}, {1, 1, 1}, {}},  // the border counts
      {"", {2.01f, 0, 0}, {1, 1, 1}, {}},
      {"Box", {2.3f, 0, 0}, {1, 1, 1}, turned},
      {"", {2.01f + root - 0.5f, 0, 0}, {1, 1, 1}, turned},
      {"Capsule", {0, 0, 9}, {0.501f, 0}, {}},
      {"", {0, 0, 9}, {0.499f, 0}, {}},
      {"Capsule", {0, 1.9f, 10}, {0.5f, 0.5f, 0.5f}, {}},
      {"", {0, 2.1f, 10}, {0.5f, 0.5f, 0.5f}, {}},
      {"Capsule", {1.1f, 0, 10}, {0.5f, 0.5f, 0.5f}, turned},
      {"", {1.1f, 0, 10}, {0.5f, 0.5f, 0.5f}, {}},
  };
  for (const auto& c : cases) {
    const bool isBall = c.half.y == 0;
    const std::vector<Collider*> found =
        isBall ? physics::inSphere(c.center, c.half.x) : physics::inBox(c.center, c.half, c.rotation);
    EXPECT_EQ(namesOf(found), *c.finds ? Names{c.finds} : Names{}) << &c - cases;
  }
}

TEST_F(Queries, BoundsAreRightAtOnce) {
  SceneObject* unit = create("Unit");
  unit->setActive(false);
  auto* area = create("Area", unit)->add<BoxCollider>();
  area->setSize({2, 2, 4});
  area->setEnabled(false);  // only its place counts
  auto* main = unit->add<CapsuleCollider>();
  main->setCenter({0, 1, 0});
  unit->setPosition({10, 0, 0});
  // The quarter turn swaps x and z, so the size (2, 2, 4) becomes (4, 2, 2) in the world, and z =
  // 1.5 is outside though the unturned box would hold it.
  unit->setRotation(Quat::euler({0, 90, 0}));
  unit->setActive(true);

  expectNear(area->bounds().size(), {4, 2, 2}, 1e-3f);
  expectNear(area->worldCenter(), {10, 0, 0}, 1e-3f);
  EXPECT_TRUE(area->boundsContain({12, 1, 0})) << "the border";
  EXPECT_FALSE(area->boundsContain({12.01f, 0, 0}));
  EXPECT_FALSE(area->boundsContain({10, 0, 1.5f}));
  EXPECT_TRUE(main->boundsContain({10.5f, 2, 0.5f})) << "all of its box";
  expectNear(main->bounds().min, {9.5f, 0, -0.5f}, 1e-3f);
  // Across its axis the capsule takes the larger scale: its radius is 0.5 * 2 = 1 and its height 2
  // * 3 = 6. The box is stretched along its own axes before the turn.
  unit->setScale({2, 3, 1});
  expectNear(main->bounds().size(), {2, 6, 2}, 1e-3f);
  expectNear(area->bounds().size(), {4, 6, 4}, 1e-3f);
  // A capsule does not get lower than it is wide, so a height of 0 leaves a ball of 2 m.
  main->setHeight(0);
  expectNear(main->bounds().size(), {2, 2, 2}, 1e-3f);
}

}  // namespace
}  // namespace engine
