/*
 * Checks which contact and trigger calls reach whom, and in which order. A Hearer turns the calls
 * that its object gets into short words, tell() adds them to the shared story, and a test compares
 * the story of some steps with the expected text. A reaction filed under a word runs in the middle
 * of the callbacks, so a test can hide, destroy or push things there. Story and reactions are
 * globals that outlive a test, which is why SetUp empties both.
 */
#include <functional>
#include <map>

#include "engine/physics/physics_world.h"

namespace engine {
namespace {

std::string story;                                       // who heard what, in order
std::map<std::string, std::function<void()>> reactions;  // to parts of the story

// The part is written before its reaction runs, so whatever the reaction causes to be told comes
// after it. A reaction stays in the map and runs again when the same part is told again.
void tell(const std::string& part) {
  story += part + " ";
  const auto found = reactions.find(part);
  if (found == reactions.end()) return;
  const auto reaction = found->second;  // which may change the list
  reaction();
}

// "A+B": A hears that B has begun to touch it. With a dot behind for triggers.
class Hearer : public Component {
  CLASS(Hearer, Component)
  bool hearsStay = false;
  std::vector<Contact::Point> points;

  void hear(const char* what, const Collider& other, const char* end = "") {
    tell(object()->name + what + other.object()->name + end);
  }
  void onContactBegin(const Contact& contact) override {
    EXPECT_EQ(contact.own.body(), getInParents<RigidBody>());
    points = contact.points;
    hear("+", contact.other);
  }
  // Silent unless asked, since a stay comes in each step and would fill the stories of the other
  // tests.
  void onContactStay(const Contact& contact) override {
    if (hearsStay) hear("=", contact.other);
  }
  void onContactEnd(const Contact& contact) override {
    EXPECT_TRUE(contact.points.empty());
    hear("-", contact.other);
  }
  void onTriggerBegin(Collider& other) override { hear("+", other, "."); }
  void onTriggerStay(Collider& other) override {
    if (hearsStay) hear("=", other, ".");
  }
  void onTriggerEnd(Collider& other) override { hear("-", other, "."); }
};
REGISTER_CLASS(Hearer)

class Contacts : public PhysicsWorld {
 protected:
  void SetUp() override {
    PhysicsWorld::SetUp();
    story.clear();
    reactions.clear();
  }
  // What is told in so many steps.
  static std::string after(int32_t count) {
    story.clear();
    steps(count);
    return story;
  }
  static Hearer& hearer(Component& of) { return *of.object()->add<Hearer>(); }
  static RigidBody& resting(std::string_view name, const Vec3& place) {
    RigidBody& body = figure(name, place);
    body.useGravity = false;
    hearer(body);
    return body;
  }
  static BoxCollider& zone(std::string_view name, const Vec3& center) {
    BoxCollider& box = PhysicsWorld::box(name, center, {1, 1, 1});
    box.trigger = true;
    hearer(box);
    return box;
  }
};

TEST_F(Contacts, BeginOnceAndLastUntilTheTwoPart) {
  hearer(floor());
  RigidBody& body = figure("A", {0, 0.5f, 0});
  Hearer& hears = hearer(body);
  EXPECT_EQ(after(10), "");
  EXPECT_EQ(after(20), "Floor+A A+Floor ");
  ASSERT_FALSE(hears.points.empty());
  expectNear(hears.points[0].normal, {0, 1, 0}, 1e-4f, "toward the one who is told");
  expectNear(hears.points[0].position, {}, 1e-2f);

  // These are applied one after the other and add up: gravity is off and y frozen before the body
  // is freed again, so it stays on the floor. The contact goes on quietly even while the body is
  // kinematic, though such a pair would not begin one.
  const std::function<void()> changes[] = {
      [&] { body.mass = 1000; },
      [&] { body.useGravity = false; },
      [&] { body.frozen = RigidBody::Rotation | RigidBody::PositionY; },
      [&] { body.isKinematic = true; },
      [&] { body.isKinematic = false; },
      [&] {
        body.moveTo(body.position() + Vec3{0.5f, 0, 0});
      },
      [&] {
        body.velocity = {0, 0, 1};
      },
      [&] {
        body.object()->setScale({1.1f, 1.1f, 1.1f});
      },
  };
  for (const auto& change : changes) {
    change();
    EXPECT_EQ(after(2), "") << &change - changes;
  }

  hears.hearsStay = true;
  EXPECT_EQ(after(2), "A=Floor A=Floor ");
  body.moveTo(body.position() + Vec3{0, 0.3f, 0});
  EXPECT_EQ(after(2), "Floor-A A-Floor ");
}

struct Kind {
  bool body, free, trigger;
};

TEST_F(Contacts, NeedAFreeBodyAndTriggersAnyBody) {
  // A solid pair needs a body that is not kinematic on at least one side; with a trigger in the
  // pair, a body of either sort will do. Both boxes are put in the same place, so a silent pair is
  // silent by this rule and not for want of touching.
  const Kind level{}, zone{false, false, true}, kinematic{true}, free{true, true}, shot{true, false, true};
  const struct {
    Kind a, b;
    const char* told;
  } cases[] = {
      {level, level, ""},
      {level, zone, ""},
      {zone, zone, ""},
      {level, kinematic, ""},
      {kinematic, kinematic, ""},
      {free, level, "A+B B+A "},
      {level, free, "A+B B+A "},
      {free, kinematic, "A+B B+A "},
      {free, free, "A+B B+A "},
      {zone, free, "A+B. B+A. "},
      {zone, kinematic, "A+B. B+A. "},
      {shot, level, "A+B. B+A. "},
      {shot, zone, "A+B. B+A. "},
      {shot, kinematic, "A+B. B+A. "},
      {shot, shot, "A+B. B+A. "},
  };
  for (const auto& c : cases) {
    const auto make = [](const char* name, const Kind& kind) {
      BoxCollider& collider = box(name, {}, {1, 1, 1});
      collider.trigger = kind.trigger;
      hearer(collider);
      if (kind.body) collider.object()->add<RigidBody>()->isKinematic = !kind.free;
      return collider.object();
    };
    SceneObject* a = make("A", c.a);
    SceneObject* b = make("B", c.b);
    EXPECT_EQ(after(1), c.told) << &c - cases;
    destroy(a);
    destroy(b);
  }
}

TEST_F(Contacts, EndForWhoeverIsStillThere) {
  const struct {
    const char* what;
    std::function<void(RigidBody&)> end;
    const char* told;
  } cases[] = {
      {"hidden", [](RigidBody& a) { a.object()->setActive(false); }, "Zone-A. "},
      {"switched off", [](RigidBody& a) { a.get<CapsuleCollider>()->setEnabled(false); }, "Zone-A. "},
      {"destroyed", [](RigidBody& a) { destroy(a.object()); }, "Zone-A. "},
      {"its collider destroyed", [](RigidBody& a) { destroy(a.get<CapsuleCollider>()); }, "Zone-A. "},
      {"another layer", [](RigidBody& a) { a.object()->setLayer(3); }, "A-Zone. Zone-A. "},
      {"layers apart", [](RigidBody&) { physics::ignoreLayers(0, 0, true); }, "A-Zone. Zone-A. "},
      {"gone",
       [](RigidBody& a) {
         a.moveTo({9, 0, 0});
       },
       "A-Zone. Zone-A. "},
      {"solid",
       [](RigidBody& a) {
         // A solid box without a body and a kinematic one begin no contact, so the old one ends
         // and no new one follows. The end is still told as that of a trigger, with the dot.
         scenes::find("Zone")->get<Collider>()->trigger = false;
         a.isKinematic = true;
       },
       "A-Zone. Zone-A. "},
  };
  // Holds for the whole loop, as a round restores just layer 0 against itself. It is what parts
  // the two when A goes to layer 3.
  physics::ignoreLayers(0, 3, true);
  for (const auto& c : cases) {
    const Ref<RigidBody> a = &resting("A", {});
    BoxCollider& there = zone("Zone", {});
    EXPECT_EQ(after(2), "A+Zone. Zone+A. ");
    // Emptied before the change and not through after(), so that a call made by the change itself
    // would show up too.
    story.clear();
    c.end(*a);
    steps(2);
    EXPECT_EQ(story, c.told) << c.what;
    if (a) destroy(a->object());
    destroy(there.object());
    physics::ignoreLayers(0, 0, false);
  }
}

TEST_F(Contacts, FollowOneTableOfLayers) {
  using physics::layersCollide;
  physics::ignoreLayers(8, 9, true);
  physics::ignoreLayers(8, 31, true);
  EXPECT_TRUE(!layersCollide(8, 9) && !layersCollide(9, 8) && layersCollide(8, 8));
  physics::ignoreLayers(9, 8, false);  // the last call wins
  EXPECT_TRUE(layersCollide(8, 9) && !layersCollide(31, 8));
  for (const int32_t none : {-1, 32}) physics::ignoreLayers(8, none, true);
  physics::resetLayers();
  EXPECT_TRUE(layersCollide(8, 31) && layersCollide(8, 0));
}

TEST_F(Contacts, BeginInTheStepAfterShowing) {
  RigidBody& a = resting("A", {});
  SceneObject* area = zone("Zone", {}).object();
  area->setActive(false);
  EXPECT_EQ(after(1), "");
  area->setActive(true);
  area->setActive(false);
  EXPECT_EQ(after(1), "") << "gone before anybody saw it";
  area->setActive(true);
  EXPECT_EQ(after(1), "A+Zone. Zone+A. ");
  // A hears the end of the old showing and the beginning of the new one in a single step. The zone
  // was hidden itself, so it hears no end.
  area->setActive(false);
  area->setActive(true);
  EXPECT_EQ(after(1), "A-Zone. A+Zone. Zone+A. ") << "a new use of it hits anew";
  a.object()->setActive(false);
  area->setActive(false);
  EXPECT_EQ(after(1), "") << "nobody is left";

  a.object()->setActive(true);
  area->setActive(true);
  EXPECT_EQ(after(1), "A+Zone. Zone+A. ");
  area->setActive(false);
  a.object()->setActive(false);
  a.object()->setActive(true);
  EXPECT_EQ(after(1), "") << "who is shown anew has met nobody yet";
}

TEST_F(Contacts, ReachTheBodyAndTheCollidersOwnObject) {
  RigidBody& a = resting("A", {});
  // The hand has no body of its own, so its collider belongs to A: A and Hand are both told, while
  // the zone hears the name of the collider's object. At x = 2 the zone is out of reach of A's own
  // capsule.
  SceneObject* hand = create("Hand", a.object());
  hand->setPosition({2, 0, 0});
  hand->add<Hearer>();
  hand->add<BoxCollider>();
  create("Other", a.object())->add<Hearer>();  // has nothing to do with it
  zone("Zone", {2, 0, 0});
  EXPECT_EQ(after(1), "A+Zone. Hand+Zone. Zone+Hand. ");
}

TEST_F(Contacts, AreToldInTheOrderOfTheirCollidersAndAskedAgainBeforeEachCall) {
  RigidBody& a = resting("A", {});
  BoxCollider& one = zone("1", {});
  BoxCollider& two = zone("2", {});
  zone("3", {});
  // Takes A out for one step and back in. The ends are told in that first step and wiped by
  // after(), which leaves the beginnings.
  const auto again = [&] {
    a.moveTo({9, 0, 0});
    steps();
    a.moveTo({});
    return after(1);
  };
  EXPECT_EQ(after(1), "A+1. 1+A. A+2. 2+A. A+3. 3+A. ");
  reactions["A+1."] = [&] { two.object()->setActive(false); };
  EXPECT_EQ(again(), "A+1. 1+A. A+3. 3+A. ");
  // Zone 2 is still hidden. Zone 1 is gone before its own turn, so 1+A is missing, and A hears the
  // end within the same step.
  reactions["A+1."] = [&] { destroy(one.object()); };
  EXPECT_EQ(again(), "A+1. A-1. A+3. 3+A. ");
  // Layer 0 stops meeting itself between the two calls for zone 3. A has heard the beginning and
  // the zone has not, so the end in the next step goes to A alone.
  reactions["A+3."] = [&] { physics::ignoreLayers(0, 0, true); };
  EXPECT_EQ(again(), "A+3. ");
  EXPECT_EQ(after(1), "A-3. ") << "an end comes to whoever heard the beginning";
  reactions = {{"A+3.", [&] { destroy(a.object()); }}};
  physics::ignoreLayers(0, 0, false);
  EXPECT_EQ(after(2), "A+3. ");
}

TEST_F(Contacts, BeginAnewForWhatWasHiddenAndShownByACallback) {
  resting("A", {});
  SceneObject* shot = zone("Shot", {}).object();
  reactions["A+Shot."] = [&] {
    // Emptied first, or the new beginning in the next step would hide the shot once more.
    reactions.clear();
    shot->setActive(false);
    shot->setActive(true);
  };
  EXPECT_EQ(after(1), "A+Shot. ");
  EXPECT_EQ(after(1), "A-Shot. A+Shot. Shot+A. ");
}

// Each time that a pickup lands it gets a smaller push, the last one lifts it by millimetres.
TEST_F(Contacts, TellEveryBounce) {
  floor();
  BoxCollider& box = PhysicsWorld::box("Coin", {0, 1, 0}, {0.3f, 0.3f, 0.3f});
  auto* body = box.object()->add<RigidBody>();
  body->frozen = RigidBody::Rotation;
  hearer(box);
  const Vec3 launch{4, 5, -4};
  body->addImpulse(launch);
  float strength = 1;
  reactions["Coin+Floor"] = [&] {
    // The strengths are 0.7, 0.4 and 0.1, then -0.2 stops the coin: three bounces and a fourth
    // landing that lasts. The upward part of the last push is (5 * 0.4 + 1) * 0.1 = 0.3, and even
    // that small hop needs its own end and beginning.
    strength -= 0.3f;
    if (strength > 0)
      body->addImpulse((launch * 0.4f + Vec3{0, 1, 0}) * strength);
    else
      body->velocity = {};
  };
  const std::string bounces = "Coin+Floor Coin-Floor ";
  EXPECT_EQ(after(200), bounces + bounces + bounces + "Coin+Floor ");
  EXPECT_EQ(body->velocity, Vec3{});
}

}  // namespace
}  // namespace engine
