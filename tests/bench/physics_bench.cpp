// A physics step of 50 walking figures, beside the same in Bullet alone: it may take 1.2 times as long. Then
// one of the fullest battle, which is to cost less than 1 ms.

#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

#include "engine/object/scenes.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "engine/time/time.h"

namespace engine {
namespace {

constexpr int32_t kFigures = 50;
// The height includes both round ends of the capsule.
constexpr float kRadius = 0.3f, kHeight = 1.5f;

struct Block {
  Vec3 center, size;
};

// A yard of 16 pieces of floor with a wall around it and 60 crates on it.
std::vector<Block> stage() {
  // The floor's pieces are 2 thick with their centers at -1, so the ground is at height 0. Centers
  // from -15 to 15 with a width of 10 cover -20 to 20 both ways.
  std::vector<Block> blocks;
  for (int x = 0; x < 4; ++x)
    for (int z = 0; z < 4; ++z)
      blocks.push_back({{static_cast<float>(x * 10 - 15), -1, static_cast<float>(z * 10 - 15)}, {10, 2, 10}});
  // The walls are 1 thick and begin at 20, where the floor ends. A length of 42 closes the
  // corners.
  for (const float side : {-20.5f, 20.5f}) {
    blocks.push_back({{side, 2, 0}, {1, 4, 42}});
    blocks.push_back({{0, 2, side}, {42, 4, 1}});
  }
  for (int i = 0; i < 60; ++i)
    blocks.push_back(
        {{static_cast<float>(i % 10) * 4 - 18, 0.5f, static_cast<float>(i / 10) * 6 - 15}, {1, 1, 1}});
  return blocks;
}

// Ten to a row, 2 m beside the crates' columns and 3 m beside their rows, so nobody starts inside
// a crate.
Vec3 startOf(int32_t figure) {
  return {static_cast<float>(figure % 10) * 4 - 16, 0, static_cast<float>(figure / 10) * 6 - 12};
}

// All walk in circles at 5 m a second and run into crates, walls and each other.
Vec3 speedOf(int32_t figure, int32_t step) {
  // A circle takes about 314 steps. The figure's number shifts the angle by one radian each, so
  // neighbours walk in different directions and meet.
  const float angle = static_cast<float>(step) * 0.02f + static_cast<float>(figure);
  return Vec3{std::cos(angle), 0, std::sin(angle)} * 5;
}

// The box has no body of its own; a caller who wants it to move adds one.
BoxCollider* addBox(const char* name, const Vec3& center, const Vec3& size) {
  SceneObject* object = create(name);
  object->setPosition(center);
  auto* box = object->add<BoxCollider>();
  box->setSize(size);
  return box;
}

// The figures on their stage.
class Yard {
 public:
  Yard() {
    // The scene is shared by all benchmarks, so it is emptied before and after. Otherwise objects
    // left from one would be measured in the next.
    Lifecycle::reset();
    for (const Block& block : stage()) addBox("Block", block.center, block.size);
    for (int32_t i = 0; i < kFigures; ++i) {
      SceneObject* object = create("Figure");
      object->setPosition(startOf(i));
      auto* capsule = object->add<CapsuleCollider>();
      // Half the height up, so that the object's position is at its feet.
      capsule->setCenter({0, kHeight / 2, 0});
      capsule->setHeight(kHeight);
      capsule->setRadius(kRadius);
      bodies.push_back(object->add<RigidBody>());
      // Without this the capsules would tip over when they run into something.
      bodies.back()->frozen = RigidBody::Rotation;
    }
  }
  ~Yard() { Lifecycle::reset(); }

  void walk() {
    ++step;
    for (int32_t i = 0; i < kFigures; ++i)
      bodies[i]->moveTo(bodies[i]->position() + speedOf(i, step) * time::kPhysicsStep);
  }

  std::vector<RigidBody*> bodies;
  int32_t step = 0;
};

void stepBodies(benchmark::State& state) {
  // Built outside the loop, so only walking and stepping are timed.
  Yard yard;
  for (auto _ : state) {
    yard.walk();
    physics::step(time::kPhysicsStep);
  }
}
BENCHMARK(stepBodies)->Unit(benchmark::kMicrosecond);

// Each figure looks for the floor, a wall and its enemies, 200 projectiles fly about and 100 pickups lie
// there.
void stepFullBattle(benchmark::State& state) {
  Yard yard;
  std::vector<RigidBody*> shots;
  // The first 200 are kinematic triggers that are moved by hand, the other 100 are solid and fall
  // to the ground. Six share each starting place.
  for (int32_t i = 0; i < 300; ++i) {
    const bool flies = i < 200;
    BoxCollider* box =
        addBox(flies ? "Shot" : "Coin", startOf(i % kFigures) + Vec3{1, 1, 1}, {0.3f, 0.3f, 0.3f});
    auto* body = box->object()->add<RigidBody>();
    box->trigger = body->isKinematic = flies;
    body->frozen = RigidBody::Rotation;
    if (flies) shots.push_back(body);
  }
  for (auto _ : state) {
    yard.walk();
    for (const RigidBody* body : yard.bodies) {
      const Vec3 chest = body->position() + Vec3{0, 1, 0};
      // DoNotOptimize keeps the compiler from dropping queries whose results nobody reads.
      benchmark::DoNotOptimize(physics::ray(chest, {0, -1, 0}, physics::kEndless));
      benchmark::DoNotOptimize(physics::line(chest, chest + Vec3{2, 0, 0}));
      benchmark::DoNotOptimize(physics::inSphere(chest, 3));
    }
    // At speed 5 this is 0.2 m a step. The yard's own step counter is used, which walk has just
    // raised.
    for (size_t i = 0; i < shots.size(); ++i)
      shots[i]->moveTo(shots[i]->position() + speedOf(static_cast<int32_t>(i), yard.step) * 0.04f);
    physics::step(time::kPhysicsStep);
  }
}
BENCHMARK(stepFullBattle)->Unit(benchmark::kMicrosecond);

void stepBulletAlone(benchmark::State& state) {
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
  world.setGravity({0, physics::kGravity.y, 0});
  // Bodies refer to their shapes without owning them. Declared after the shapes, they are
  // destroyed first.
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::vector<std::unique_ptr<btRigidBody>> bodies;
  const auto add = [&](std::unique_ptr<btCollisionShape> shape, const Vec3& center, float mass) {
    bodies.push_back(std::make_unique<btRigidBody>(mass, nullptr, shape.get()));
    shapes.push_back(std::move(shape));
    // Placed before it joins the world, so that the broadphase takes it in at its real position.
    bodies.back()->setWorldTransform(
        btTransform(btQuaternion::getIdentity(), {center.x, center.y, center.z}));
    world.addRigidBody(bodies.back().get());
    return bodies.back().get();
  };
  // Bullet's boxes take half the size, and a mass of 0 makes them static.
  for (const Block& block : stage())
    add(std::make_unique<btBoxShape>(btVector3(block.size.x, block.size.y, block.size.z) / 2), block.center,
        0);
  std::vector<btRigidBody*> figures;
  for (int32_t i = 0; i < kFigures; ++i) {
    // Bullet counts a capsule's height without its round ends: 1.5 less twice 0.3 leaves 0.9. Its
    // origin is in the middle, hence half the height added to the start.
    figures.push_back(add(std::make_unique<btCapsuleShape>(kRadius, kHeight - 2 * kRadius),
                          startOf(i) + Vec3{0, kHeight / 2, 0}, 1));
    figures.back()->setAngularFactor(0);
    // A sleeping body would be left out of the step and make the comparison too cheap.
    figures.back()->setActivationState(DISABLE_DEACTIVATION);
  }
  int32_t step = 0;
  for (auto _ : state) {
    ++step;
    for (int32_t i = 0; i < kFigures; ++i) {
      const Vec3 speed = speedOf(i, step);
      // The vertical speed is kept, or gravity would be undone at every step.
      figures[i]->setLinearVelocity({speed.x, figures[i]->getLinearVelocity().y(), speed.z});
    }
    // With 0 substeps Bullet makes exactly one step of the given length instead of saving up time
    // for fixed ones.
    world.stepSimulation(time::kPhysicsStep, 0, time::kPhysicsStep);
  }
  // The world is destroyed after the bodies, so it has to let go of them first.
  for (const auto& body : bodies) world.removeRigidBody(body.get());
}
BENCHMARK(stepBulletAlone)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
