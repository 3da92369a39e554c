/*
 * Finds shown colliders near a box or a ray by means of a Bullet bounding tree. Changes only put a
 * collider on the list of moved ones; each question first works that list off, renewing shape,
 * body and tree leaf, and then answers. near() and along() share one result list.
 */
#include "engine/physics/collider_space.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <utility>

namespace engine {

namespace {

struct State {
  btDbvt tree;
  std::vector<Placed*> moved;
  std::vector<Placed*> found;
};
State& state() {
  // Never destroyed, so colliders that are hidden while the program exits still find it.
  static State& state = *new State;
  return state;
}

// Bullet's boxes are a little larger than what lies in them, so that small moves don't touch its tree.
constexpr float kAround = 0.05f;

btVector3 toBullet(const Vec3& v) { return {v.x, v.y, v.z}; }

struct Finder final : btDbvt::ICollide {
  std::vector<Placed*>& found;
  explicit Finder(std::vector<Placed*>& found) : found(found) { found.clear(); }
  void Process(const btDbvtNode* leaf) override { found.push_back(static_cast<Placed*>(leaf->data)); }
};

}  // namespace

void Placed::placeChanged() {
  // The flag keeps a collider on the list once, however often it moves between two questions.
  if (!std::exchange(isMoved_, true)) state().moved.push_back(this);
}

void ColliderSpace::add(Collider& collider) {
  collider.placed_ = std::make_unique<Placed>(collider);
  collider.object()->watchPlace(*collider.placed_);
  collider.placed_->placeChanged();
}

void ColliderSpace::remove(Collider& collider) {
  // Taken out of the collider but alive to the end of the function, because the tree, the moved
  // list and the body's list may hold bare pointers to it, which must go first.
  const std::unique_ptr<Placed> placed = std::move(collider.placed_);
  if (!placed) return;
  collider.object()->unwatchPlace(*placed);
  if (placed->leaf_) state().tree.remove(placed->leaf_);
  if (placed->isMoved_) std::erase(state().moved, placed.get());
  if (placed->body) std::erase(placed->body->carried_, placed.get());
}

void ColliderSpace::changed(Collider& collider) {
  if (collider.placed_) collider.placed_->placeChanged();
}

void ColliderSpace::changed(RigidBody& body) {
  body.object()->forEachBelow(Collider::staticClass(), true,
                              [](Component& c) { changed(static_cast<Collider&>(c)); });
}

void ColliderSpace::update(Placed& placed) {
  State& s = state();
  placed.isMoved_ = false;
  placed.shape = placed.collider.shape();
  RigidBody* body = placed.collider.body();
  if (body && !body->isShown()) body = nullptr;  // it is just coming or going
  if (placed.body.get() != body) {
    if (placed.body) std::erase(placed.body->carried_, &placed);
    placed.body = body;
    if (body) body->carried_.push_back(&placed);
  }
  const Bounds bounds = placed.shape.bounds();
  btDbvtVolume volume = btDbvtVolume::FromMM(toBullet(bounds.min), toBullet(bounds.max));
  // Bullet leaves the leaf alone while its box still holds the new one, and otherwise enlarges the
  // new one by kAround: a side refitted to 1.05 stays for a move to 1.03.
  if (placed.leaf_)
    s.tree.update(placed.leaf_, volume, kAround);
  else
    placed.leaf_ = s.tree.insert(volume, &placed);
}

void ColliderSpace::update() {
  std::vector<Placed*>& moved = state().moved;
  if (moved.empty()) return;
  for (Placed* placed : moved) update(*placed);
  moved.clear();
  state().tree.optimizeIncremental(1);
}

const std::vector<Placed*>& ColliderSpace::carriedBy(const RigidBody& body) {
  update();
  return body.carried_;
}

std::span<Placed* const> ColliderSpace::near(Bounds box) {
  update();
  State& s = state();
  Finder finder(s.found);
  s.tree.collideTV(s.tree.m_root, btDbvtVolume::FromMM(toBullet(box.min), toBullet(box.max)), finder);
  return s.found;
}

std::span<Placed* const> ColliderSpace::along(const Vec3& from, const Vec3& way, float length) {
  update();
  State& s = state();
  Finder finder(s.found);
  // Infinity would give NaN for a ray that starts exactly in a side's plane, hence a large finite
  // number.
  const auto inverse = [](float speed) { return speed == 0 ? BT_LARGE_FLOAT : 1 / speed; };
  const btVector3 inverses(inverse(way.x), inverse(way.y), inverse(way.z));
  unsigned signs[3] = {inverses.x() < 0, inverses.y() < 0, inverses.z() < 0};
  const btVector3 around(kAround, kAround, kAround);  // rays along a side's plane meet it, too
  btNodeStack stack;
  // Bullet ignores the second point and ends the ray at `length` times `way`, so 10 with way (0,
  // 0, 1) reaches 10 metres.
  s.tree.rayTestInternal(s.tree.m_root, toBullet(from), toBullet(from), inverses, signs, length, -around,
                         around, stack, finder);
  return s.found;
}

}  // namespace engine
