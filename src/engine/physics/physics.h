#pragma once
// What lies where: rays and shapes that find colliders, and the world's gravity.
//
// Queries find enabled colliders of shown objects where they are now, triggers too. Rays and lines leave out
// every collider that they begin in, and a direction or length of 0 finds nothing. Several results come in
// the order in which the colliders were made, those of rays by distance. Layers are bits: bit n for layer n.

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "engine/math/math.h"
#include "engine/physics/collider.h"

namespace engine::physics {

constexpr float kEndless = std::numeric_limits<float>::infinity();
constexpr uint32_t kAllLayers = ~0u;

struct Hit {
  Collider* collider = nullptr;
  Vec3 point;
  Vec3 normal;
  float distance = 0;
};

// --- Along a way. The direction may have any length but 0.
std::optional<Hit> ray(const Vec3& from, const Vec3& direction, float length, uint32_t layers = kAllLayers);
std::vector<Hit> rayAll(const Vec3& from, const Vec3& direction, float length, uint32_t layers = kAllLayers);
std::optional<Hit> line(const Vec3& from, const Vec3& to, uint32_t layers = kAllLayers);

// --- In a space, whatever touches it
std::vector<Collider*> inBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation = {},
                             uint32_t layers = kAllLayers);
std::vector<Collider*> inSphere(const Vec3& center, float radius, uint32_t layers = kAllLayers);

// --- The world
constexpr Vec3 kGravity{0, -9.81f, 0};  // metres a second, every second
void setSimulating(bool on);            // bodies stand still while it is off; queries go on

void step(float seconds);  // one physics step, from the engine: moves bodies, then tells who met whom

}  // namespace engine::physics
