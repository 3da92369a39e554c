/*
 * Plays small scenes of rigid bodies and checks where they end up and how fast they go. A test
 * builds its scene with the fixture's floor, box and figure, changes a body directly or through
 * moveTo, forces and impulses, plays some steps and compares the result with numbers worked out by
 * hand. A change of place has to show without a step, while gravity, forces and pushes out of an
 * overlap need one. Exact comparisons stand where rest or a replay must match to the last bit.
 */
#include "engine/physics/physics_world.h"

namespace engine {
namespace {

constexpr float kStep = time::kPhysicsStep;
const Vec3 kFall = physics::kGravity * kStep;  // what gravity adds to the speed in a step

class Bodies : public PhysicsWorld {};

TEST_F(Bodies, AreAtOnceWhereTheyArePlaced) {
  RigidBody& body = figure("A", {0, 0, 0});
  SceneObject* hand = create("Hand", body.object());
  hand->setPosition({0.5f, 1, 0});
  auto* box = hand->add<BoxCollider>();
  box->setSize({0.2f, 0.2f, 0.2f});
  body.velocity = {1, 2, 3};
  // Plays no frame, so the checks below see what the setters did by themselves.
  steps(0);

  for (int i = 0; i < 3; ++i) body.moveTo(body.position() + Vec3{10, 0, 0});
  expectNear(body.object()->position(), {30, 0, 0}, 0);
  expectNear(hand->worldPosition(), {30.5f, 1, 0}, 1e-4f);
  expectNear(box->bounds().center(), {30.5f, 1, 0}, 1e-4f);
  EXPECT_EQ(physics::inSphere({30.5f, 1, 0}, 0.05f), std::vector<Collider*>{box});
  EXPECT_TRUE(physics::inSphere({0.5f, 1, 0}, 0.05f).empty());
  EXPECT_EQ(body.velocity, (Vec3{1, 2, 3}));

  body.turnTo(Quat::euler({0, 180, 0}));
  body.object()->setScale({2, 2, 2});
  // Half a turn takes the hand from (0.5, 1, 0) to (-0.5, 1, 0), the scale of 2 makes that (-1, 2,
  // 0), and the body is at x = 30. The centre set next is scaled too: 10 becomes 20, at a height
  // of 22.
  EXPECT_EQ(physics::inSphere({29, 2, 0}, 0.05f), std::vector<Collider*>{box});
  box->setCenter({0, 10, 0});
  EXPECT_EQ(physics::inSphere({29, 22, 0}, 0.05f), std::vector<Collider*>{box});
}

TEST_F(Bodies, FallAndRest) {
  floor();
  RigidBody& body = figure("A", {0, 1, 0});
  steps();
  EXPECT_EQ(body.velocity, kFall);
  expectNear(body.position(), Vec3{0, 1, 0} + kFall * kStep, 1e-6f, "gravity comes before the move");
  // The next step adds one kFall and leaves 1 - 0.993 = 0.007 of it, a speed near zero that must
  // not be taken for rest in the air.
  body.velocity = kFall * -0.993f;
  steps();
  expectNear(body.velocity, kFall * 0.007f, 1e-5f, "a body that hovers sinks slowly, nothing is rounded");
  EXPECT_NE(body.velocity.y, 0);

  steps(50);
  EXPECT_EQ(body.velocity, Vec3{}) << "exactly, on the ground";
  EXPECT_NEAR(body.position().y, 0, 1e-3f);
  const Vec3 place = body.position();
  steps(50);
  EXPECT_EQ(body.position(), place);
  EXPECT_FALSE(physics::inSphere(place, 0.01f, 1).empty());
  body.object()->setLayer(8);
  const Vec3 feet = place - Vec3{0, 5e-4f, 0};  // as low as it may stand
  EXPECT_TRUE(physics::ray(feet + Vec3{0, 0.1f, 0}, {0, -1, 0}, 0.25f, 1))
      << "rays from the feet begin higher";
}

TEST_F(Bodies, LeaveWhatTheyAreIn) {
  // The wall fills x from -1 to 1 and a figure reaches 0.3 m to each side, so at 1.3 and -1.3 it
  // just touches.
  box("Wall", {0, 5, 0}, {2, 10, 10});
  RigidBody& walker = figure("Walker", {1.3f, 1, 0});
  walker.useGravity = false;
  walker.velocity = {0, 1, 0};
  steps();
  walker.moveTo(walker.position() - Vec3{0.4f, 0, 0});
  steps();
  expectNear(walker.position(), {1.3f, 1 + 2 * kStep, 0}, 1e-3f, "the level pushes it out whole");
  expectNear(walker.velocity, {0, 1, 0}, 1e-3f);

  walker.moveTo({-1.3f, 1, 0});
  steps();
  EXPECT_NEAR(walker.position().x, -1.3f, 1e-3f) << "what is placed touches nothing on the way";

  // The step at x = 5 makes that the last place simulated. From -0.8 the way out is 0.5 m to the
  // left or 2.1 m to the right, and the side it was on before does not count for a body that was
  // placed.
  walker.moveTo({5, 1, 0});
  steps();
  walker.moveTo({-0.8f, 1, 0});
  steps();
  EXPECT_NEAR(walker.position().x, -1.3f, 1e-3f) << "by the nearest side";

  walker.isKinematic = true;
  walker.moveTo({0.5f, 1, 0});
  steps();
  EXPECT_EQ(walker.position().x, 0.5f) << "a kinematic one goes through everything";
}

// One pair of figures and how far they are pushed along x. Two free bodies share the 0.1 m by the
// mass of the other: with 1 and 3, A goes 0.1 * 3 / 4 = 0.075 and B 0.025. A body that is
// kinematic or frozen along x takes no share, whatever the masses are.
struct Push {
  const char* what;
  float massA, massB;
  bool kinematicB;
  int32_t frozenA;
  float movesA, movesB;  // in the first step, 0.1 m deep in each other
};

TEST_F(Bodies, PushEachOtherByTheirMasses) {
  const Push pushes[] = {
      {"equals", 1, 1, false, 0, 0.05f, 0.05f},
      {"a heavy one", 1, 3, false, 0, 0.075f, 0.025f},
      {"scenery", 1, 10000, false, 0, 0.1f, 0},
      {"a kinematic one", 1000, 1, true, 0, 0.1f, 0},
      {"one that is frozen", 1, 1000, false, RigidBody::PositionX, 0, 0.1f},
      {"one that is frozen another way", 1, 1, false, RigidBody::PositionZ, 0.05f, 0.05f},
  };
  for (const Push& push : pushes) {
    RigidBody& a = figure("A", {0, 0, 0});
    RigidBody& b = figure("B", {0.5f, 0, 0});
    a.useGravity = b.useGravity = false;
    a.mass = push.massA;
    a.frozen |= push.frozenA;
    b.mass = push.massB;
    b.isKinematic = push.kinematicB;
    steps();
    EXPECT_NEAR(a.position().x, -push.movesA, 1e-3f) << push.what;
    EXPECT_NEAR(b.position().x, 0.5f + push.movesB, 1e-3f) << push.what;
    EXPECT_EQ(a.velocity, Vec3{}) << push.what;
    EXPECT_EQ(b.velocity, Vec3{}) << push.what;
    destroy(a.object());
    destroy(b.object());
  }
}

TEST_F(Bodies, AreNotThrownOutOfACrowd) {
  floor();
  std::vector<RigidBody*> crowd;
  for (int i = 0; i < 8; ++i) crowd.push_back(&figure("A", {0, 0, 0}));
  // Comes before the first step, or eight figures in one place would push each other at once. The
  // floor is on layer 0 too and does not hold them now, so they sink a little until moveTo puts
  // them back.
  physics::ignoreLayers(0, 0, true);
  steps(1);
  for (RigidBody* body : crowd) {
    body->object()->setLayer(1);  // the floor stays on 0
    body->moveTo({});
  }
  physics::ignoreLayers(1, 1, true);
  steps(5);
  for (RigidBody* body : crowd) expectNear(body->position(), {}, 1e-3f, "their layers don't meet");

  physics::ignoreLayers(1, 1, false);  // meets those who are in each other already
  for (int i = 0; i < 100; ++i) {
    std::vector<Vec3> before;
    for (RigidBody* body : crowd) before.push_back(body->position());
    steps();
    for (size_t k = 0; k < crowd.size(); ++k) {
      // Even out of a complete overlap a body may go 0.2 m in a step, checked with 1 mm to spare.
      EXPECT_LE(length(crowd[k]->position() - before[k]), 0.201f);
      EXPECT_LT(length(crowd[k]->velocity), 0.1f);
    }
  }
  for (size_t a = 0; a < crowd.size(); ++a)
    for (size_t b = 0; b < a; ++b) {
      const Vec3 apart = crowd[a]->position() - crowd[b]->position();
      EXPECT_GT(length(apart), 0.55f);
      EXPECT_NEAR(crowd[a]->position().y, 0, 0.01f);
    }
}

TEST_F(Bodies, MoveTheSameWayEachTime) {
  // Builds the same scene from nothing and returns the places at the end. The figures stand in a
  // spiral, i * 0.05 m from the middle, so many overlap and their pushes depend on each other.
  const auto play = [] {
    Lifecycle::reset();
    for (int x = 0; x < 8; ++x) floor(static_cast<float>(x) - 4, 1);
    std::vector<RigidBody*> crowd;
    for (int i = 0; i < 20; ++i) {
      const float angle = static_cast<float>(i) * 2.4f;
      crowd.push_back(
          &figure("A", Vec3{std::cos(angle), 0, std::sin(angle)} * (0.05f * static_cast<float>(i))));
    }
    steps(40);
    std::vector<Vec3> places;
    for (const RigidBody* body : crowd) places.push_back(body->position());
    return places;
  };
  const std::vector<Vec3> first = play();
  for (int round = 0; round < 4; ++round) EXPECT_EQ(play(), first);
}

TEST_F(Bodies, GoWithTheirParentsAndLeaveTheFamilyAlone) {
  RigidBody& boss = figure("Boss", {0, 0, 0});
  boss.useGravity = false;
  SceneObject* bone = create("Bone", boss.object());
  // The bone has no body of its own, so this capsule belongs to the boss and must not push against
  // the boss's first one, though they overlap.
  bone->add<CapsuleCollider>();  // in the main one
  RigidBody& rider = figure("Rider", {0, 0.5f, 0});
  rider.isKinematic = true;
  rider.object()->setParent(boss.object());
  steps(3);
  EXPECT_EQ(boss.position(), Vec3{});
  boss.moveTo({5, 0, 0});
  expectNear(rider.position(), {5, 0.5f, 0}, 1e-5f);
  steps(3);
  expectNear(boss.position(), {5, 0, 0}, 0);
  expectNear(rider.position(), {5, 0.5f, 0}, 1e-5f);
  // Now the parent is kinematic and the child free. They still overlap and gravity is off, so a
  // push between the two would be what moves the rider.
  boss.isKinematic = true;
  rider.isKinematic = rider.useGravity = false;
  steps(3);
  expectNear(rider.position(), {5, 0.5f, 0}, 1e-5f);
}

// A piece of armour that is blown off, and is back for the next fight.
TEST_F(Bodies, FlyOffAndReturn) {
  floor();
  RigidBody& boss = figure("Boss", {0, 0, 0});
  SceneObject* shoulder = create("Shoulder", boss.object());
  shoulder->setPosition({0.2f, 1.2f, 0});
  SceneObject* piece = create("Piece", shoulder);
  auto* capsule = piece->add<CapsuleCollider>();
  capsule->setRadius(0.1f);
  capsule->setHeight(0.4f);
  auto* body = piece->add<RigidBody>();
  // Puts the piece back on the shoulder from whatever state the last flight left. As a kinematic
  // trigger it goes with its parent and pushes nobody, though it sits inside the boss's capsule.
  // Its speed is cleared so that the next blow starts from zero.
  const auto attach = [&] {
    piece->setParent(shoulder, false);
    piece->setPlace({}, {}, {1, 1, 1});
    capsule->trigger = body->isKinematic = true;
    body->useGravity = false;
    body->velocity = {};
  };
  for (int round = 0; round < 2; ++round) {
    attach();
    steps(2);
    boss.moveTo({1, 0, 0});
    steps(2);
    expectNear(piece->worldPosition(), {1.2f, 1.2f, 0}, 1e-3f);
    expectNear(boss.position(), {1, 0, 0}, 1e-3f);

    piece->setParent(nullptr);
    capsule->trigger = body->isKinematic = false;
    body->useGravity = true;
    // The way from the boss to the piece is (0.2, 1.2, 0), so it flies mostly upward. It starts
    // inside the boss, who may be shifted by 0.2 m at most.
    body->changeVelocity(normalized(body->position() - boss.position()) * 5);
    steps(200);
    EXPECT_GT(piece->worldPosition().x, 1.8f);
    EXPECT_NEAR(piece->worldPosition().y, 0.1f, 0.02f) << "it lies on the floor";
    expectNear(boss.position(), {1, 0, 0}, 0.2f);
    boss.moveTo({});
  }
}

TEST_F(Bodies, TakeForcesImpulsesAndDrag) {
  RigidBody& body = figure("A", {0, 0, 0});
  body.mass = 4;
  body.useGravity = false;
  // An impulse is divided by the mass, 8 / 4 = 2; changeVelocity is not.
  body.addImpulse({8, 0, 0});
  EXPECT_EQ(body.velocity, (Vec3{2, 0, 0})) << "at once";
  body.changeVelocity({0, 0, 1});
  EXPECT_EQ(body.velocity, (Vec3{2, 0, 1}));
  body.addForce({0, 100, 0});
  steps(2);
  expectNear(body.velocity, {2, 100 * kStep / 4, 1}, 1e-5f, "a force works for one step");

  body.frozen |= RigidBody::PositionX | RigidBody::PositionY;
  steps();
  expectNear(body.velocity, {0, 0, 1}, 1e-5f);
  body.moveTo({1, 2, 3});
  steps();
  expectNear(body.position(), {1, 2, 3 + kStep}, 1e-5f, "frozen axes bind no moves");
  body.drag = 0.5f;
  steps();
  EXPECT_FLOAT_EQ(body.velocity.z, 1 - 0.5f * kStep);

  body.isKinematic = true;
  const Vec3 place = body.position();
  steps();
  EXPECT_EQ(body.position(), place) << "a kinematic one goes only where it is put";
  // Cleared first, so that a speed found at the end could only come from the impulse or the force.
  // What a kinematic body is given is dropped, not kept until it is free.
  body.velocity = {};
  body.addImpulse({8, 0, 0});
  body.addForce({8, 0, 0});
  steps();
  body.isKinematic = false;
  steps();
  EXPECT_EQ(body.velocity, Vec3{});
}

TEST_F(Bodies, WalkOverSeamsAndStepsUpRampsAndAlongWalls) {
  // Tiles 0.7 m wide lie 0.7 m apart, and the face of the wall is at z = 0.3, where a figure at z
  // = 0 just touches it.
  for (int i = 0; i < 20; ++i) {
    const float x = static_cast<float>(i) * 0.7f;
    floor(x, 0.7f);
    if (i < 10) box("Wall", {x, 1, 1.3f}, {0.7f, 2, 2});
  }
  // The top is at 0.05 from x = 3 to 5. The ramp rises toward +x and comes out of the floor near x
  // = 8.8.
  box("Kerb", {4, -0.95f, 0}, {2, 2, 4});
  SceneObject* ramp = box("Ramp", {9, 0, 0}, {8, 0.2f, 4}).object();
  ramp->setRotation(Quat::euler({0, 0, 25}));

  RigidBody& body = figure("A", {0, 0, 0});
  // Walks by placing the body anew before each step, so obstacles act on it as overlaps that it is
  // pushed out of. The limit on the speed catches a push that turns into a throw.
  const auto walk = [&](const Vec3& by, int32_t count) {
    for (; count > 0; --count) {
      body.moveTo(body.position() + by);
      steps();
      EXPECT_LT(length(body.velocity), 1.1f) << body.position().x;
    }
  };
  walk({0.1f, 0, 0}, 20);
  expectNear(body.position(), {2, 0, 0}, 1e-3f, "seams hold nobody");
  walk({0.1f, 0, 0.05f}, 15);
  expectNear(body.position(), {3.5f, 0.05f, 0}, 2e-2f, "up the kerb, along the wall");
  walk({0.1f, 0, 0}, 70);
  EXPECT_GT(body.position().x, 9);
  EXPECT_GT(body.position().y, 0.2f);
  const Vec3 place = body.position();
  steps(50);
  expectNear(body.position(), place, 1e-2f, "friction holds it on the slope");

  Surface smooth;
  smooth.friction = 0;
  body.get<CapsuleCollider>()->surface = &smooth;
  steps(25);
  EXPECT_LT(body.position().x, place.x - 0.3f);
}

// The fastest falls go deeper than a figure is wide; the side that it came from counts then.
TEST_F(Bodies, LandWhereTheyFall) {
  // Two slabs that meet at x = 0. Close to the seam the shortest way out of a slab may be
  // sideways, which would change x; a body that fell in has to come out at the top.
  floor(-5, 10);
  floor(5, 10);
  const auto crate = [](const Vec3& place) -> RigidBody& {
    SceneObject* object = create("Crate");
    object->setPosition(place);
    object->add<BoxCollider>()->setSize({0.4f, 0.4f, 0.4f});
    auto* body = object->add<RigidBody>();
    body->frozen = RigidBody::Rotation;
    return *body;
  };
  for (const float x : {-0.2f, -0.02f, 0.0f, 0.05f, 0.25f}) {
    RigidBody& body = figure("A", {x, 3, 0});
    RigidBody& box = crate({x, 3, 3});
    body.velocity = box.velocity = {0, -34, 0};
    steps(6);
    expectNear(body.position(), {x, 0, 0}, 1e-3f);
    expectNear(box.position(), {x, 0.2f, 3}, 1e-3f);
    destroy(body.object());
    destroy(box.object());
  }
}

TEST_F(Bodies, TumbleUnlessTheyAreFrozen) {
  floor();
  SceneObject* object = create("Crate");
  object->setPosition({0, 1, 0});
  object->setRotation(Quat::euler({20, 0, 30}));
  object->add<BoxCollider>()->setSize({0.4f, 0.4f, 0.4f});
  auto* body = object->add<RigidBody>();
  body->velocity = {2, 0, 0};
  steps(40);
  EXPECT_GT(length(body->angularVelocity), 1);
  steps(200);
  EXPECT_EQ(body->velocity, Vec3{});
  EXPECT_EQ(body->angularVelocity, Vec3{});
  // Half of the size of 0.4. Balanced on an edge it would be at about 0.28.
  EXPECT_NEAR(body->position().y, 0.2f, 5e-3f) << "on one of its sides";
}

TEST_F(Bodies, StandStillWhileTheSimulationIsOff) {
  RigidBody& body = figure("A", {0, 5, 0});
  physics::setSimulating(false);
  steps(5);
  EXPECT_EQ(body.position().y, 5);
  body.moveTo({0, 7, 0});
  // After the move the capsule reaches from 7 to 8.5, and no step has been played since.
  EXPECT_EQ(physics::inSphere({0, 8, 0}, 0.1f).size(), 1u) << "queries go on";
  physics::setSimulating(true);
  steps();
  EXPECT_LT(body.position().y, 7);
}

}  // namespace
}  // namespace engine
