/*
 * Places colliders in the world and passes their changes on. Showing one enters it in
 * ColliderSpace, a change of size queues it there again, and hiding takes it out of both Contacts
 * and ColliderSpace. The shapes are worked out anew from the object's place at each call, so no
 * world position is stored in the collider classes.
 */
#include "engine/physics/collider.h"

#include <algorithm>
#include <cmath>

#include "engine/asset/asset_reader.h"
#include "engine/physics/collider_space.h"
#include "engine/physics/contacts.h"

namespace engine {

REGISTER_ASSET(Surface, Surface::open)
REGISTER_CLASS(Collider)
REGISTER_CLASS(BoxCollider)
REGISTER_CLASS(CapsuleCollider)

std::unique_ptr<Asset> Surface::open(const AssetData& data) {
  auto surface = std::make_unique<Surface>();
  AssetReader reader(data);
  reader.read(*surface);
  if (surface->friction < 0) reader.fail(reader.json()["friction"], "friction is 0 or more");
  return surface;
}

// --- All

static int64_t made = 0;
Collider::Collider() : number_(++made) {}
Collider::~Collider() = default;

RigidBody* Collider::body() const {
  // A body that is switched off is passed over, so the next enabled one further up takes the
  // collider.
  for (const SceneObject* o = object(); o; o = o->parent())
    if (RigidBody* body = o->get<RigidBody>(); body && body->enabled()) return body;
  return nullptr;
}

bool Collider::boundsContain(const Vec3& point) const {
  constexpr float kRounding = 1e-4f;
  const Bounds box = bounds();
  const Vec3 away = point - box.center(), size = box.size() * 0.5f;
  return std::abs(away.x) <= size.x + kRounding && std::abs(away.y) <= size.y + kRounding &&
         std::abs(away.z) <= size.z + kRounding;
}

void Collider::onShown() { ColliderSpace::add(*this); }
void Collider::onHidden() {
  // Meetings go first: Contacts reads placed_ of both colliders in a meeting, and remove() takes
  // it away.
  Contacts::forget(*this);
  ColliderSpace::remove(*this);
}
void Collider::onDestroyed() { Contacts::tellGone(*this); }

void Collider::sizeChanged() { ColliderSpace::changed(*this); }

// --- Boxes

Shape BoxCollider::shape() const {
  const Vec3 scale = object()->worldScale();
  return Shape::box(
      object()->toWorld() * center_, object()->worldRotation(),
      {std::abs(size_.x) * scale.x / 2, std::abs(size_.y) * scale.y / 2, std::abs(size_.z) * scale.z / 2});
}

// --- Capsules

Shape CapsuleCollider::shape() const {
  const Vec3 scale = object()->worldScale();
  const Quat rotation = object()->worldRotation();
  float along = scale.y, around = std::max(scale.x, scale.z);
  Quat axis;
  if (direction_ == Axis::X) {
    along = scale.x;
    around = std::max(scale.y, scale.z);
    axis = Quat::angleAxis(-90, {0, 0, 1});
  } else if (direction_ == Axis::Z) {
    along = scale.z;
    around = std::max(scale.x, scale.y);
    axis = Quat::angleAxis(90, {1, 0, 0});
  }
  // With radius 0.5, height 2 and scale (1, 3, 2) along Y, the larger cross scale gives a radius
  // of 0.5 * 2 = 1, and half the straight part is 2 * 3 / 2 - 1 = 2. A height too small for the
  // round ends gives 0, a ball.
  const float radius = std::abs(radius_) * around;
  return Shape::capsule(object()->toWorld() * center_, rotation * axis,
                        std::max(std::abs(height_) * along / 2 - radius, 0.0f), radius);
}

}  // namespace engine
