/*
 * Answers queries in two stages: ColliderSpace names candidates, then the layer bits and the
 * shapes themselves decide. Both ray queries share one walk over the candidates and differ in what
 * they keep; the box and sphere queries build a Shape and share another. Results are put in order
 * by distance or number, so the order in which candidates turn up doesn't show. The step is passed
 * on to the Solver only while `simulating` is set.
 */
#include "engine/physics/physics.h"

#include <algorithm>

#include "engine/physics/collider_space.h"
#include "engine/physics/solver.h"

namespace engine::physics {

namespace {

bool simulating = true;

// The shift comes before the `&`: layer 3 asks for bit 8. It needs a layer from 0 to 31.
bool isOn(const Placed& placed, uint32_t layers) { return layers & 1u << placed.layer(); }

template <class Nearer>
void forEachHit(const Vec3& from, const Vec3& direction, float length, uint32_t layers, const Nearer& visit) {
  const Vec3 way = normalized(direction);
  // Put as a negation so that a length that is NaN ends here too.
  if (way == Vec3{} || !(length > 0)) return;
  for (Placed* placed : ColliderSpace::along(from, way, length)) {
    if (!isOn(*placed, layers)) continue;
    if (const std::optional<Shape::RayHit> hit = placed->shape.hitBy(from, way, length))
      visit(*placed, Hit{&placed->collider, from + way * hit->distance, hit->normal, hit->distance});
  }
}

std::vector<Collider*> inShape(const Shape& shape, uint32_t layers) {
  std::vector<Placed*> found;
  for (Placed* placed : ColliderSpace::near(shape.bounds()))
    if (isOn(*placed, layers) && gapBetween(placed->shape, shape, 0).count > 0) found.push_back(placed);
  std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->number < b->number; });
  std::vector<Collider*> colliders;
  for (Placed* placed : found) colliders.push_back(&placed->collider);
  return colliders;
}

}  // namespace

std::optional<Hit> ray(const Vec3& from, const Vec3& direction, float length, uint32_t layers) {
  std::optional<Hit> first;
  int64_t number = 0;
  forEachHit(from, direction, length, layers, [&](const Placed& placed, const Hit& hit) {
    // At equal distances the lower number wins, which makes the answer the same however the
    // candidates are ordered.
    if (first &&
        (hit.distance > first->distance || (hit.distance == first->distance && placed.number > number)))
      return;
    first = hit;
    number = placed.number;
  });
  return first;
}

std::vector<Hit> rayAll(const Vec3& from, const Vec3& direction, float length, uint32_t layers) {
  std::vector<std::pair<int64_t, Hit>> found;
  forEachHit(from, direction, length, layers,
             [&](const Placed& placed, const Hit& hit) { found.emplace_back(placed.number, hit); });
  std::sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
    return std::pair(a.second.distance, a.first) < std::pair(b.second.distance, b.first);
  });
  std::vector<Hit> hits;
  for (const auto& [number, hit] : found) hits.push_back(hit);
  return hits;
}

std::optional<Hit> line(const Vec3& from, const Vec3& to, uint32_t layers) {
  // The way is normalised in forEachHit; two equal ends give a length of 0 and so no hit.
  return ray(from, to - from, length(to - from), layers);
}

std::vector<Collider*> inBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation,
                             uint32_t layers) {
  return inShape(Shape::box(center, rotation, halfSize), layers);
}
std::vector<Collider*> inSphere(const Vec3& center, float radius, uint32_t layers) {
  // A capsule whose line has no length is a ball.
  return inShape(Shape::capsule(center, {}, 0, radius), layers);
}

void setSimulating(bool on) { simulating = on; }

void step(float seconds) {
  if (simulating) Solver::step(seconds);
}

}  // namespace engine::physics
