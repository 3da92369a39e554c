/*
 * Checks the helpers that turn a unit's facing, its target, the camera, points in space and
 * collision layers into plain values. The direction tests build real scene objects carrying a
 * small component that has just the members the direction templates read. Their fixture resets the
 * lifecycle before and after each test, so no object leaks from one test into another. The layer
 * tests hold the side rules as bit masks, one bit per layer number, and compare three functions
 * with the same table. Collision switches and the camera callback are shared state outside the
 * fixture, so the tests that use them reset them by hand.
 */
#include "core/util/geometry.h"

#include <gtest/gtest.h>

#include <set>

#include "core/util/layers.h"
#include "engine/math/random.h"
#include "engine/physics/layers.h"
#include "support/near.h"

namespace {

using namespace Utility;

// As much of a unit as directions ask for.
class Wanderer : public Component {
  CLASS(Wanderer, Component)
  struct Hull {
    // A target's collider leads back to its unit through Owner, and the direction is measured to
    // that unit's position.
    Wanderer* Owner;
  };
  Ref<Wanderer> mainTarget;
  // Not owned: it points at a hull on the test's stack, so it must not be read after that test
  // ends. The collider getter ignores its arguments and returns this pointer, null meaning no
  // target.
  Hull* chosen = nullptr;
  Hull* GetMainTargetCollider(bool, float, bool, bool) { return chosen; }
};
REGISTER_CLASS(Wanderer)

class Hand : public Component {
  CLASS(Hand, Component)
};
REGISTER_CLASS(Hand)

class Directions : public testing::Test {
 protected:
  void SetUp() override { Lifecycle::reset(); }
  void TearDown() override { Lifecycle::reset(); }
  static Wanderer* fighter(const Vec3& place) {
    auto* made = create("fighter")->add<Wanderer>();
    made->object()->setPosition(place);
    return made;
  }
};

TEST_F(Directions, LeadWhereTheUnitLooks) {
  Wanderer* unit = fighter({1, 0, 0});
  // A quarter turn about y takes z to x and the left side, -x, to z. RightBack is therefore the
  // sum of -z and -x, scaled back to length one.
  unit->object()->setRotation(Quat::euler({0, 90, 0}));  // looks along x
  const float half = std::sqrt(0.5f);
  expectNear(GetDirectionVector(unit, eDirection::Forward), {1, 0, 0});
  expectNear(GetDirectionVector(unit, eDirection::Left), {0, 0, 1});
  expectNear(GetDirectionVector(unit, eDirection::RightBack), {-half, 0, -half});
  // A value that is no direction and a missing unit both give the zero vector instead of failing.
  expectNear(GetDirectionVector(unit, eDirection::Max), {});
  expectNear(GetDirectionVector<Wanderer>(nullptr, eDirection::Left), {});

  // With neither a main target nor a collider, ToTarget falls back to the unit's forward and
  // FromTarget to its opposite.
  expectNear(GetDirectionVector(unit, eDirection::ToTarget), {1, 0, 0});
  expectNear(GetDirectionVector(unit, eDirection::FromTarget), {-1, 0, 0});
  // The offset from (1, 0, 0) to (1, 3, 4) is (0, 3, 4) with length 5. Normalising gives (0, 0.6,
  // 0.8), and dropping y afterwards leaves a vector shorter than one.
  Wanderer::Hull hull{fighter({1, 3, 4})};
  unit->chosen = &hull;
  expectNear(GetDirectionVector(unit, eDirection::ToTarget), {0, 0, 0.8f});  // flat after it was normalised
  // The hull is still chosen here, yet the main target at z = -2 decides: away from it is +z,
  // while the hull would have given -z.
  unit->mainTarget = fighter({1, 0, -2});
  expectNear(GetDirectionVector(unit, eDirection::FromTarget), {0, 0, 1});

  // The fixed seed makes the draws repeatable. The set is sorted, so its first element is the
  // shortest direction drawn and its last the longest.
  random::seed(1);
  std::set<float> drawn;
  for (int i = 0; i < 200; ++i) drawn.insert(length(GetDirectionVector(unit, eDirection::Random)));
  EXPECT_EQ(*drawn.begin(), 0);  // the draw of "random" itself
  EXPECT_GT(*drawn.rbegin(), 0.99f);
}

TEST_F(Directions, CollidersBelongToTheNearestUnitAbove) {
  Wanderer* unit = fighter({});
  // The collider sits two levels below the unit, so the search has to climb past the arm, which
  // has no Wanderer.
  const Component* collider = create("hand", create("arm", unit->object()))->add<Hand>();
  EXPECT_EQ(GetUnitByCollider<Wanderer>(collider), unit);
  EXPECT_EQ(GetUnitByCollider<Wanderer>(nullptr), nullptr);
}

TEST_F(Directions, SticksTurnWithTheCamera) {
  // A stick vector of length 2 comes back with length 1. While no camera callback is set, asking
  // for the camera's turn changes nothing.
  expectNear(Get3DDirFrom2DDir({0, 2}, false), {0, 0, 1});
  expectNear(Get3DDirFrom2DDir({0, 2}, true), {0, 0, 1});
  // The camera also looks down by 30 degrees, but the result must stay flat: only the turn of 90
  // about y may reach it.
  BattleCameraRotation = Callback<Quat()>::unowned([] { return Quat::euler({30, 90, 0}); });
  expectNear(Get3DDirFrom2DDir({0, 2}, true), {1, 0, 0});
  // The callback is global, so leaving it set would turn the sticks of later tests.
  BattleCameraRotation = {};
}

TEST(UtilityGeometry, PointsAndAngles) {
  // The offsets 3 and 4 give 5, and the height difference of 18 is ignored. The direction below
  // runs from the second point to the first: z is 5 - 1, scaled to 1.
  EXPECT_EQ(GetDistanceWithoutY({3, 9, 0}, {0, -9, 4}), 5);
  expectNear(GetDirWithoutY({0, 7, 5}, {0, 0, 1}), {0, 0, 1});
  // The sign tells the side on which the second vector lies: 1 for right, -1 for left, and 0 when
  // it is straight ahead or, as here, straight behind.
  EXPECT_EQ(AngleDir({0, 0, 1}, {1, 0, 0}, {0, 1, 0}), 1);
  EXPECT_EQ(AngleDir({0, 0, 1}, {-1, 0, 1}, {0, 1, 0}), -1);
  EXPECT_EQ(AngleDir({0, 0, 1}, {0, 0, -1}, {0, 1, 0}), 0);
  // At 0.5 the three points weigh 0.25, 0.5 and 0.25, so 4, 8 and 4 become 1, 4 and 1.
  EXPECT_EQ(Bezier({4, 0, 0}, {0, 8, 0}, {0, 0, 4}, 0.5f), Vec3(1, 4, 1));
  EXPECT_EQ(EulerAngleToSignedAngle(180), 180);
  EXPECT_EQ(EulerAngleToSignedAngle(270), -90);
}

TEST(UtilityLayers, Sides) {
  const auto mask = [](std::initializer_list<eLayer> layers) {
    uint32_t bits = 0;
    for (const eLayer layer : layers) bits |= 1u << toNumber(layer);
    return bits;
  };
  using enum eLayer;
  // Masks of the layers that count as the same side and as enemies, then the mask that
  // GetEnemyLayer must return, which can differ from the enemies.
  struct Case {
    int32_t layer;
    uint32_t mine, enemies, targets;
  };
  const uint32_t monsters = mask({Enemy, EnemyClone, EnemyGate});
  const uint32_t players = mask({Player, PlayerClone});
  const uint32_t againstPlayers = mask({Enemy, EnvObject, EnemyGate});
  const uint32_t againstMonsters = mask({Player, EnvObject, OtherObject});
  // Layers without a target mask of their own yield 1, the bit of layer 0, and so do numbers
  // outside the range. Layer 31 belongs to the monsters' side but has no enemies, and layer 16 has
  // a wider target mask than its one enemy layer.
  const Case cases[] = {
      {8, players, againstPlayers, againstPlayers},
      {28, players, againstPlayers, againstPlayers},
      {9, monsters, againstMonsters, againstMonsters},
      {17, monsters, againstMonsters, againstMonsters},
      {31, monsters, 0, 1},
      {16, 0, mask({Player}), againstMonsters},
      {13, 0, 0, 1},
      {40, 0, 0, 1},
      {-1, 0, 0, 1},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(GetEnemyLayer(c.layer), c.targets) << c.layer;
    for (int32_t other = -1; other < 34; ++other) {
      // Tested before the shift, because shifting a 32-bit value by a negative count or by 32 and
      // more is undefined.
      const bool exists = other >= 0 && other < 32;
      EXPECT_EQ(IsMySideLayer(c.layer, other), exists && (c.mine >> other & 1)) << c.layer << " " << other;
      EXPECT_EQ(IsEnemyLayer(c.layer, other), exists && (c.enemies >> other & 1)) << c.layer << " " << other;
    }
  }
}

TEST(UtilityLayers, CollisionsAreSwitchedForBothSides) {
  physics::resetLayers();
  // The pair is switched in one order and queried in the other, so the setting has to hold both
  // ways round.
  IgnorePhysics(eLayer::Player, eLayer::Enemy);
  EXPECT_FALSE(physics::layersCollide(9, 8));
  EXPECT_TRUE(physics::layersCollide(8, 8));
  SetPhysicsLayerCollision(eLayer::Enemy, eLayer::Player);
  EXPECT_TRUE(physics::layersCollide(8, 9));
  // Numbers outside 0 to 31 must be tolerated; there is no result to compare, the call just has to
  // return.
  IgnorePhysics(32, -1);
}

TEST(UtilityLayers, KindsOfAttack) {
  enum class Attribute { NORMAL, KNOCKBACK };
  // Local to the test, so the check has to accept a projectile type that it does not name itself.
  struct Shot {
    Attribute ProjectileAtkAttr;
  };
  const Shot plain{Attribute::NORMAL}, strong{Attribute::KNOCKBACK};
  EXPECT_TRUE(IsAnyAttack(eBehaviour::Projectile));
  EXPECT_FALSE(IsAnyMeleeAttack(eBehaviour::Projectile));
  EXPECT_FALSE(IsAnyAttack(eBehaviour::StepForward));
  // A knockback projectile matters only when the behaviour is Projectile; a plain attack stays
  // plain even if one is passed.
  EXPECT_FALSE(IsSpecialAttack(eBehaviour::Attack, &strong));
  EXPECT_TRUE(IsSpecialAttack(eBehaviour::GroggyAttack));
  EXPECT_FALSE(IsSpecialAttack(eBehaviour::Projectile));
  EXPECT_FALSE(IsSpecialAttack(eBehaviour::Projectile, &plain));
  EXPECT_TRUE(IsSpecialAttack(eBehaviour::Projectile, &strong));
}

}  // namespace
