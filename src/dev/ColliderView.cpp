/*
 * Gives a collider a visible shape by building a mesh of the same size when it is first shown.
 * MeshMaker gathers quads for a box or a capsule; ColliderView turns them into a mesh and a
 * material that it owns until it is destroyed. Light from outside lasts for one frame: lightUp
 * stores it, and onLateFrame applies and clears it.
 */
#include "dev/ColliderView.h"

#include "engine/physics/collider.h"

REGISTER_CLASS(ColliderView)

namespace {

class MeshMaker {
 public:
  MeshMaker(int32_t surface, uint8_t opacity) : surface_(static_cast<uint8_t>(surface)), opacity_(opacity) {}

  // Places have to go around the edge in order, as the two triangles share the diagonal from 0 to
  // 2. Each quad gets corners of its own, so neighbours can have different normals.
  void quad(const std::array<Vec3, 4>& places, const std::array<Vec3, 4>& normals,
            const std::array<Vec2, 4>& metres = {}) {
    const auto first = static_cast<uint32_t>(data.corners.size());
    for (size_t i = 0; i < 4; ++i) {
      const auto part = [](float v) { return static_cast<int8_t>(v * 127); };
      // Packs -128 to almost 128 m into 16 bits, in steps of 1/256 m: 0 becomes 32768, 2.5 becomes
      // 33408. What lies beyond is cut off, not wrapped.
      const auto along = [](float v) { return static_cast<uint16_t>(clamp(v + 128, 0, 255.9f) * 256); };
      data.corners.push_back({.position = places[i],
                              .normal = {part(normals[i].x), part(normals[i].y), part(normals[i].z), 0},
                              .color = {255, 255, 255, opacity_},
                              .marks = {0, 0, 100, surface_},
                              .uv = {along(metres[i].x), along(metres[i].y)}});
      data.bounds.add(places[i]);
    }
    for (const uint32_t i : {0, 1, 2, 0, 2, 3}) data.indices.push_back(first + i);
  }

  // `metres` are the size in the world, for patterns.
  void box(const Vec3& center, const Vec3& size, const Vec3& metres) {
    const std::array axes{&Vec3::x, &Vec3::y, &Vec3::z};
    for (size_t axis = 0; axis < 3; ++axis)
      for (const float side : {-1.0f, 1.0f}) {
        const auto u = axes[(axis + 1) % 3], v = axes[(axis + 2) % 3];
        Vec3 out;
        out.*axes[axis] = side;
        std::array<Vec3, 4> places;
        std::array<Vec2, 4> along;
        for (size_t i = 0; i < 4; ++i) {
          Vec3 corner = out;
          // Mirrored on the negative side, so that the corners run the same way around when seen
          // from outside. Without it, half of the faces would be turned inwards.
          corner.*u = (i == 1 || i == 2 ? 1.0f : -1.0f) * side;
          corner.*v = i >= 2 ? 1.0f : -1.0f;
          places[i] = center + Vec3{corner.x * size.x, corner.y * size.y, corner.z * size.z} * 0.5f;
          // Measured from the middle of the face: a side of 4 m runs from -2 to 2.
          along[i] = {corner.*u * metres.*u / 2, corner.*v * metres.*v / 2};
        }
        quad(places, {out, out, out, out}, along);
      }
  }

  void capsule(const Vec3& center, const Quat& turned, float radius, float halfLine) {
    constexpr int32_t kAround = 20, kRings = 10;
    const auto normal = [&](int32_t ring, int32_t side) {
      // From -90 degrees at ring 0 to 90 at the last ring; the middle one lies level.
      const float up = (static_cast<float>(ring) / kRings - 0.5f) * kPi;
      const float around = static_cast<float>(side) / kAround * 2 * kPi;
      return Vec3{std::cos(up) * std::sin(around), std::sin(up), std::cos(up) * std::cos(around)};
    };
    for (int32_t ring = 0; ring <= kRings; ++ring)  // the one in the middle is the straight part
      for (int32_t side = 0; side < kAround; ++side) {
        // Rows 0 to 4 form the lower cap and 6 to 10 the upper one. Row 5 takes ring 5 for both
        // edges, and only halfLine pulls them apart; with a halfLine of 0 it has no height and the
        // capsule is a sphere.
        const int32_t low = ring > kRings / 2 ? ring - 1 : ring, high = ring >= kRings / 2 ? ring : ring + 1;
        const std::array<Vec3, 4> normals{normal(low, side), normal(low, side + 1), normal(high, side + 1),
                                          normal(high, side)};
        std::array<Vec3, 4> places, facing;
        for (size_t i = 0; i < 4; ++i) {
          const bool isUpper = ring > kRings / 2 || (ring == kRings / 2 && i >= 2);
          places[i] = center + turned * (normals[i] * radius + Vec3{0, isUpper ? halfLine : -halfLine});
          facing[i] = turned * normals[i];
        }
        quad(places, facing);
      }
  }

  MeshData data;

 private:
  uint8_t surface_;
  uint8_t opacity_;  // 0 for looks that take it for the light of lamps
};

}  // namespace

void ColliderView::onFirstShown() {
  MeshMaker maker(surface, look && look->program == "unlit" ? 255 : 0);
  if (const auto* box = get<BoxCollider>()) {
    const Vec3 scale = object()->worldScale(), size = box->size();
    // The mesh stays in the object's own space and only the pattern gets the scale: size 1 at
    // scale 4 has corners at ±0.5 but a pattern from -2 to 2.
    maker.box(box->center(), size, {size.x * scale.x, size.y * scale.y, size.z * scale.z});
  } else if (const auto* capsule = get<CapsuleCollider>()) {
    using enum CapsuleCollider::Axis;
    // MeshMaker builds capsules along y, so the other two directions need a quarter turn.
    const Quat turned = capsule->direction() == X   ? Quat::angleAxis(-90, {0, 0, 1})
                        : capsule->direction() == Z ? Quat::angleAxis(90, {1, 0, 0})
                                                    : Quat{};
    // Height includes the caps: 2 m with a radius of 0.5 leaves 0.5 on either side of the centre.
    // Less than two radii gives 0.
    const float halfLine = std::max(capsule->height() / 2 - capsule->radius(), 0.0f);
    maker.capsule(capsule->center(), turned, capsule->radius(), halfLine);
  }
  // One slot over all indices, set before the data is moved into the mesh.
  maker.data.slots = {{"", {0, static_cast<uint32_t>(maker.data.indices.size())}, {}}};
  mesh_ = Mesh::make(std::move(maker.data));
  material_ = Material::make(look);
  material_->setColor("_Color", color);
  auto* renderer = object()->add<MeshRenderer>();
  renderer->mesh = mesh_;
  renderer->materials = {material_};
}

// The last call before onLateFrame wins.
void ColliderView::lightUp(const Color& light) { light_ = light; }

void ColliderView::onLateFrame() {
  material_->setColor("_Color", light_.value_or(color));
  light_.reset();
}

void ColliderView::onDestroyed() {
  destroy(mesh_.get());
  destroy(material_.get());
}
