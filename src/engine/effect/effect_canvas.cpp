/*
 * Collects the triangles of effects as corners and indices for one view. The view comes first,
 * from lookFrom or lookAtPlane, which both empty the lists; then take sets the texture, color and
 * blending of a part, and quad, band and mesh add shapes with these until the next take. Texture
 * coordinates are given within the part's picture and turned into those of the whole texture.
 */
#include "engine/effect/effect_canvas.h"

#include "engine/object/scene_object.h"
#include "engine/render/camera.h"

namespace engine {

void EffectCanvas::reset() {
  corners_.clear();
  indices_.clear();
}

void EffectCanvas::lookFrom(const Camera& camera) {
  reset();
  const SceneObject& object = *camera.object();
  eye_ = object.worldPosition();
  right_ = object.right();
  up_ = object.up();
  forward_ = object.forward();
  hasPerspective_ = !camera.orthographic;
  isFlat_ = false;
}

void EffectCanvas::lookAtPlane(const Affine& plane) {
  reset();
  right_ = normalized(plane.x);
  up_ = normalized(plane.y);
  forward_ = normalized(plane.z);
  // This leaves eye_, which keeps its last value, without influence: towardEye gives one direction
  // for all places, and quad doesn't lift.
  hasPerspective_ = false;
  isFlat_ = true;
}

Vec3 EffectCanvas::towardEye(const Vec3& from) const {
  return hasPerspective_ ? normalized(eye_ - from) : -forward_;
}

void EffectCanvas::take(const EffectPart& part) {
  // A texture of the part's own goes before the atlas; when the atlas gives no picture, the part
  // is drawn without a texture.
  const Atlas::Picture* picture = part.atlas && !part.texture ? part.atlas->find(part.spriteName) : nullptr;
  texture_ = picture ? part.atlas->texture() : part.texture.get();
  color_ = part.color;
  adds_ = part.blend == Blend::Add ? 255 : 0;
  uv_ = {0, 0, 1, 1};
  aspect_ = 1;
  if (!texture_) return;
  const auto width = static_cast<float>(texture_->width()), height = static_cast<float>(texture_->height());
  const Rect pixels = picture ? picture->pixels : Rect{0, 0, width, height};
  // A picture 64 wide at x 128 of a texture 256 wide gives x 0.5 and width 0.25.
  uv_ = {pixels.x / width, pixels.y / height, pixels.width / width, pixels.height / height};
  aspect_ = pixels.width / std::max(pixels.height, 1.0f);
}

EffectCanvas::Bytes EffectCanvas::bytesOf(const Color& color) const {
  const auto byte = [](float part) { return static_cast<uint8_t>(clamp01(part) * 255 + 0.5f); };
  return {byte(color.r * color_.r), byte(color.g * color_.g), byte(color.b * color_.b),
          byte(color.a * color_.a)};
}

// Spreads 0 to 1 over 16 bits; what lies outside is clamped, so coordinates can't make a texture
// repeat.
static uint16_t shareOf(float part) { return static_cast<uint16_t>(clamp01(part) * 65535 + 0.5f); }

void EffectCanvas::add(const Vec3& place, Vec2 uv, const Bytes& color) {
  corners_.push_back(
      {place, {shareOf(uv_.x + uv_.width * uv.x), shareOf(uv_.y + uv_.height * uv.y)}, color, {adds_}});
}

void EffectCanvas::quad(const Vec3& middle, const Vec3& x, const Vec3& y, const Color& color,
                        const Rect& part, float lift) {
  // Every corner goes the same share of its way to the eye, which leaves it where it is in the picture.
  const float nearer =
      lift > 0 && hasPerspective_ ? std::min(lift / std::max(length(eye_ - middle), 1e-3f), 0.5f) : 0;
  // With a lift of 1 and the eye 10 away, each corner goes 0.1 of its way; the cap of 0.5 keeps a
  // close quad from reaching the eye.
  const auto seen = [&](const Vec3& place) { return place + (eye_ - place) * nearer; };
  const Bytes bytes = bytesOf(color);
  const uint16_t left = shareOf(uv_.x + uv_.width * part.x), top = shareOf(uv_.y + uv_.height * part.y);
  const uint16_t right = shareOf(uv_.x + uv_.width * (part.x + part.width));
  const uint16_t bottom = shareOf(uv_.y + uv_.height * (part.y + part.height));
  const auto first = static_cast<uint32_t>(corners_.size());
  const Corner corners[] = {{seen(middle - x + y), {left, top}, bytes, {adds_}},
                            {seen(middle + x + y), {right, top}, bytes, {adds_}},
                            {seen(middle + x - y), {right, bottom}, bytes, {adds_}},
                            {seen(middle - x - y), {left, bottom}, bytes, {adds_}}};
  corners_.insert(corners_.end(), std::begin(corners), std::end(corners));
  // Both triangles share the diagonal from top left to bottom right.
  const uint32_t indices[] = {first, first + 1, first + 2, first, first + 2, first + 3};
  indices_.insert(indices_.end(), std::begin(indices), std::end(indices));
}

void EffectCanvas::band(std::span<const Rib> ribs) {
  for (size_t i = 0; i < ribs.size(); ++i) {
    const auto at = static_cast<uint32_t>(corners_.size());
    const Bytes color = bytesOf(ribs[i].color);
    add(ribs[i].high, {ribs[i].along, 0}, color);
    add(ribs[i].low, {ribs[i].along, 1}, color);
    // The indices below also name at + 2 and at + 3, the corners that the next round adds, so the
    // last rib must not write any.
    if (i + 1 == ribs.size()) break;
    for (const uint32_t corner : {0u, 2u, 3u, 0u, 3u, 1u}) indices_.push_back(at + corner);
  }
}

// In two tones, as all things are. Only the sides toward the eye: without depths the others would lie above.
void EffectCanvas::mesh(const Mesh& mesh, const Affine& place, const Color& color) {
  static const Vec3 kLight = normalized(Vec3{-0.4f, 0.8f, -0.45f});
  static constexpr Color kShade{0.68f, 0.64f, 0.88f};
  const MeshData& data = mesh.data();
  for (const MeshData::Slot& slot : data.slots) {
    const MeshData::Range range = slot.battle.count ? slot.battle : slot.near;
    // An incomplete triangle at the end is left out.
    for (uint32_t i = range.first; i + 2 < range.first + range.count; i += 3) {
      std::array<Vec3, 3> places;
      for (uint32_t c = 0; c < 3; ++c) places[c] = place * data.corners[data.indices[i + c]].position;
      const Vec3 out = normalized(cross(places[1] - places[0], places[2] - places[0]));
      // Every place on the triangle's plane gives the same sign, so the first corner will do.
      if (dot(out, towardEye(places[0])) <= 0) continue;
      // The first corner's color serves the whole triangle. A red of 200 turned from the light
      // becomes 200 * 0.68 = 136, if the other colors are white.
      const auto& c = data.corners[data.indices[i]].color;
      const Color own{static_cast<float>(c[0]) / 255, static_cast<float>(c[1]) / 255,
                      static_cast<float>(c[2]) / 255};
      const Bytes tone = bytesOf(color * own * (dot(out, kLight) > 0 ? Color() : kShade));
      for (const Vec3& corner : places) {
        // Has to come before add, while the size is still the number of the new corner. Corners
        // aren't shared, since neighboring triangles may differ in tone.
        indices_.push_back(static_cast<uint32_t>(corners_.size()));
        add(corner, {0.5f, 0.5f}, tone);
      }
    }
  }
}

}  // namespace engine
