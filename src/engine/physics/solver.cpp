#include "engine/physics/solver.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/contacts.h"
#include "engine/physics/physics.h"

namespace engine {

namespace {

constexpr float kDeep = 1e-4f;         // what lies less deep in something stays there
constexpr float kFarthestPush = 0.2f;  // that a body gets from others in a step
constexpr float kAtRest = 0.01f;       // metres a second
constexpr float kSpinAtRest = 0.05f;   // radians a second
constexpr float kToDegrees = 180 / kPi;

Vec3 each(const Vec3& a, const Vec3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

// 1 for each axis that isn't frozen.
Vec3 freeAxes(int32_t frozen, int32_t x, int32_t y, int32_t z) {
  return {frozen & x ? 0.0f : 1.0f, frozen & y ? 0.0f : 1.0f, frozen & z ? 0.0f : 1.0f};
}

Bounds grown(Bounds box, float by) {
  const Vec3 around{by, by, by};
  return {box.min - around, box.max + around};
}

}  // namespace

// A free body during a step.
struct Solver::Mover {
  RigidBody* body;
  Vec3 start;       // where its object was
  Vec3 center;      // of its mass
  Vec3 free;        // axes
  float lightness;  // one by its mass
  Vec3 spinFree;    // axes
  Vec3 spinLightness;
  Vec3 spin;   // radians a second
  Vec3 shift;  // how far it has gone
  Quat turn;
  bool turns = false;
  Vec3 glide;   // the part of that which its speed made and nothing has taken back
  Vec3 pushed;  // the part that other bodies made
  size_t firstPair = 0, pairCount = 0;

  float lightnessAlong(const Vec3& way) const { return lightness * dot(way, each(free, way)); }
  void move(const Vec3& by) { shift += each(free, by); }
  // Since the last step. Whoever came from farther away was placed, and where it came from says nothing.
  Vec3 way() const {
    constexpr float kFarthest = 1;
    const Vec3 way = start + shift - body->before_;
    return length(way) <= kFarthest ? way : Vec3{};
  }
};

// A collider of a free body and a solid one near it.
struct Solver::Pair {
  Placed* own;
  Placed* other;
  Gap gap;

  float friction() const {  // none as soon as one of them has none
    const auto of = [](const Placed& p) {
      const Surface* surface = p.collider.surface;
      return surface ? std::max(surface->friction, 0.0f) : Surface::kUsualFriction;
    };
    return std::sqrt(of(*own) * of(*other));
  }
};

// A point in which a free body touches something, and what it does there to the speeds.
struct Solver::Grip {
  Mover* a;
  Mover* b;  // null for what isn't moved by it
  Vec3 normal;
  Vec3 armA, armB;  // from the middle of the mass
  float friction;
  float push = 0;
  Vec3 rub;

  static Vec3 speedAt(const Mover* m, const Vec3& arm) {
    return m ? m->body->velocity + cross(m->spin, arm) : Vec3{};
  }
  Vec3 speed() const { return speedAt(a, armA) - speedAt(b, armB); }
  static float lightnessAt(const Mover* m, const Vec3& arm, const Vec3& way) {
    if (!m) return 0;
    const Vec3 lever = cross(arm, way);
    return m->lightnessAlong(way) + dot(lever, each(m->spinLightness, lever));
  }
  float lightness(const Vec3& way) const { return lightnessAt(a, armA, way) + lightnessAt(b, armB, way); }
  static void give(Mover* m, const Vec3& arm, const Vec3& impulse) {
    if (!m) return;
    m->body->velocity += each(m->free, impulse) * m->lightness;
    m->spin += each(m->spinLightness, cross(arm, impulse));
  }
  void give(const Vec3& impulse) {
    give(a, armA, impulse);
    give(b, armB, -impulse);
  }
  float work();  // how much speed it had to take
};

struct Solver::State {
  std::vector<RigidBody*> bodies;
  std::vector<Mover> movers;
  std::vector<Pair> pairs;
  std::vector<Grip> grips;
};

Solver::State& Solver::state() {
  static State& state = *new State;
  return state;
}

void Solver::add(RigidBody& body) { state().bodies.push_back(&body); }
void Solver::remove(RigidBody& body) { std::erase(state().bodies, &body); }

Solver::Mover* Solver::moverOf(const Placed& placed) {
  return placed.body && placed.body->mover_ >= 0 ? &state().movers[placed.body->mover_] : nullptr;
}

Shape Solver::shapeOf(const Placed& placed) {
  Shape shape = placed.shape;
  const Mover* mover = moverOf(placed);
  if (!mover) return shape;
  if (mover->turns) {
    shape.center = mover->center + mover->turn * (shape.center - mover->center);
    for (Vec3& axis : shape.axes) axis = mover->turn * axis;
  }
  shape.center += mover->shift;
  return shape;
}

void Solver::step(float seconds) {
  State& s = state();
  s.movers.clear();
  s.pairs.clear();
  for (RigidBody* body : s.bodies) start(*body, seconds);
  for (Mover& mover : s.movers) findPairs(mover);
  for (Pair& pair : s.pairs)
    if (pair.other->body) pushApart(pair);
  for (Mover& mover : s.movers) leaveLevel(mover);
  stopAtContacts();
  for (Mover& mover : s.movers) place(mover);

  for (const Pair& pair : s.pairs)
    if (pair.gap.count > 0) Contacts::found(*pair.own, *pair.other, pair.gap);
  for (RigidBody* body : s.bodies) findTriggers(*body);
  Contacts::tell();
}

// --- Going where the speed leads

void Solver::start(RigidBody& body, float seconds) {
  const Vec3 force = std::exchange(body.force_, {});
  body.mover_ = -1;
  if (body.isKinematic) {
    body.before_ = body.position();
    return;
  }
  using enum RigidBody::Freeze;
  Mover m{.body = &body, .start = body.position()};
  m.free = freeAxes(body.frozen, PositionX, PositionY, PositionZ);
  m.lightness = body.mass > 0 ? 1 / body.mass : 0;
  body.velocity += force * (m.lightness * seconds);
  if (body.useGravity) body.velocity += physics::kGravity * seconds;
  body.velocity = each(m.free, body.velocity * std::max(0.0f, 1 - body.drag * seconds));
  m.shift = m.glide = body.velocity * seconds;

  m.center = body.object()->toWorld() * body.centerOfMass;
  m.spinFree = freeAxes(body.frozen, RotationX, RotationY, RotationZ);
  if (m.spinFree != Vec3{}) {
    m.spin = each(m.spinFree, body.angularVelocity * (1 / kToDegrees));
    Bounds box;  // it tumbles as a box of its size would
    for (const Placed* p : ColliderSpace::carriedBy(body))
      if (!p->collider.trigger) box.add(p->shape.bounds());
    const Vec3 size = each(box.size(), box.size());
    const auto lightness = [&](float a, float b) { return a + b > 0 ? 12 * m.lightness / (a + b) : 0; };
    m.spinLightness =
        each(m.spinFree, {lightness(size.y, size.z), lightness(size.x, size.z), lightness(size.x, size.y)});
    m.turns = m.spin != Vec3{};
    if (m.turns) m.turn = Quat::angleAxis(length(m.spin) * seconds * kToDegrees, m.spin);
  }
  body.mover_ = static_cast<int32_t>(state().movers.size());
  state().movers.push_back(m);
}

// --- Out of what is in the way

// In the order in which they were made: who is pushed first decides where a crowd ends, and scripts repeat.
void Solver::findPairs(Mover& mover) {
  State& s = state();
  mover.firstPair = s.pairs.size();
  for (Placed* own : ColliderSpace::carriedBy(*mover.body)) {
    if (own->collider.trigger) continue;
    const auto first = static_cast<ptrdiff_t>(s.pairs.size());
    for (Placed* other : ColliderSpace::near(grown(shapeOf(*own).bounds(), kFarthestPush))) {
      const bool isTwice = other->number < own->number && moverOf(*other);
      if (!isTwice && Contacts::mayPush(*own, *other)) s.pairs.push_back({own, other, {}});
    }
    std::sort(s.pairs.begin() + first, s.pairs.end(),
              [](const Pair& a, const Pair& b) { return a.other->number < b.other->number; });
  }
  mover.pairCount = s.pairs.size() - mover.firstPair;
}

void Solver::pushApart(Pair& pair) {
  const Gap at = gapBetween(shapeOf(*pair.own), shapeOf(*pair.other), 0);
  const float depth = -at.distance();
  if (at.count == 0 || depth <= kDeep) return;
  Mover* a = moverOf(*pair.own);
  Mover* b = moverOf(*pair.other);
  const float lightA = a->lightnessAlong(at.normal), lightB = b ? b->lightnessAlong(at.normal) : 0;
  if (lightA + lightB <= 0) return;
  const auto push = [&](Mover* m, const Vec3& by) {
    if (!m) return;
    const Vec3 before = m->pushed;
    m->pushed += by;
    if (const float far = length(m->pushed); far > kFarthestPush)
      m->pushed = m->pushed * (kFarthestPush / far);
    m->move(m->pushed - before);
  };
  push(a, at.normal * (depth * lightA / (lightA + lightB)));
  push(b, at.normal * (-depth * lightB / (lightA + lightB)));
}

// The deepest first: where two pieces of a floor meet, the one below the feet lifts a body over the other.
void Solver::leaveLevel(Mover& mover) {
  constexpr int32_t kMostTries = 8;
  const std::span<Pair> pairs{state().pairs.data() + mover.firstPair, mover.pairCount};
  for (int32_t tries = 0;; ++tries) {
    const Pair* deepest = nullptr;
    float depth = kDeep;
    for (Pair& pair : pairs) {
      if (pair.other->body) continue;
      pair.gap = gapBetween(shapeOf(*pair.own), pair.other->shape, Contacts::kReach, mover.way());
      if (pair.gap.count == 0 || -pair.gap.distance() <= depth) continue;
      depth = -pair.gap.distance();
      deepest = &pair;
    }
    if (!deepest || tries == kMostTries) return;
    const Vec3& out = deepest->gap.normal;
    mover.move(out * depth);

    // Friction takes back what the speed has moved it along the surface while it led into that.
    const float into = std::min(depth, -dot(mover.glide, out));
    if (into <= 0) continue;
    mover.glide += out * into;
    const Vec3 along = mover.glide - out * dot(mover.glide, out);
    const float most = into * deepest->friction(), far = length(along);
    const Vec3 back = far > most ? along * (most / far) : along;
    mover.move(-back);
    mover.glide -= back;
  }
}

// --- The speeds that are left

float Solver::Grip::work() {
  float changed = 0;
  const float straight = lightness(normal);
  if (straight <= 0) return 0;
  const float push = std::max(this->push - dot(speed(), normal) / straight, 0.0f);
  if (const float more = push - this->push; more != 0) {
    give(normal * more);
    this->push = push;
    changed = std::abs(more) * straight;
  }
  const Vec3 speed = this->speed();
  const Vec3 along = speed - normal * dot(speed, normal);
  const float far = length(along);
  if (far < 1e-5f || friction <= 0) return changed;
  Vec3 rub = this->rub - along * (1 / std::max(lightness(along * (1 / far)), 1e-9f));
  if (const float most = friction * push, much = length(rub); much > most) rub = rub * (most / much);
  const Vec3 more = rub - this->rub;
  give(more);
  this->rub = rub;
  return changed + length(more) * straight;
}

void Solver::stopAtContacts() {
  constexpr int32_t kMostRounds = 12;
  constexpr float kEnough = 1e-4f;
  State& s = state();
  s.grips.clear();
  for (Pair& pair : s.pairs) {
    if (pair.other->body) pair.gap = gapBetween(shapeOf(*pair.own), shapeOf(*pair.other), Contacts::kReach);
    Mover* a = moverOf(*pair.own);
    Mover* b = moverOf(*pair.other);
    for (int32_t i = 0; i < pair.gap.count; ++i) {
      const Vec3& at = pair.gap.points[i].position;
      s.grips.push_back({.a = a,
                         .b = b,
                         .normal = pair.gap.normal,
                         .armA = at - a->center - a->shift,
                         .armB = b ? at - b->center - b->shift : Vec3{},
                         .friction = pair.friction()});
    }
  }
  for (int32_t round = 0; round < kMostRounds; ++round) {
    float changed = 0;
    for (Grip& grip : s.grips) changed = std::max(changed, grip.work());
    if (changed < kEnough) break;
  }
  for (const Grip& grip : s.grips)
    for (Mover* m : {grip.a, grip.b}) {
      if (!m || length(m->body->velocity) >= kAtRest || length(m->spin) >= kSpinAtRest) continue;
      m->body->velocity = m->spin = {};
    }
}

void Solver::place(Mover& mover) {
  constexpr float kRounding = 1e-5f;  // metres, of a body that rests
  RigidBody& body = *mover.body;
  SceneObject& object = *body.object();
  body.angularVelocity = mover.spin * kToDegrees;
  if (mover.turns) {
    const Quat rotation = mover.turn * object.worldRotation();
    object.setWorldPosition(mover.center + mover.turn * (mover.start - mover.center) + mover.shift);
    object.setWorldRotation(rotation);
  } else if (body.velocity != Vec3{} || length(mover.shift) > kRounding) {
    object.setWorldPosition(mover.start + mover.shift);
  }
  body.before_ = object.worldPosition();
}

void Solver::findTriggers(RigidBody& body) {
  for (Placed* own : ColliderSpace::carriedBy(body))
    for (Placed* other : ColliderSpace::near(own->shape.bounds())) {
      if (!own->collider.trigger && !other->collider.trigger) continue;
      if (other->body && other->number < own->number) continue;  // found from there
      if (!Contacts::mayMeet(*own, *other)) continue;
      if (gapBetween(own->shape, other->shape, Contacts::kReach).count > 0)
        Contacts::foundTrigger(*own, *other);
    }
}

}  // namespace engine
