#pragma once
// EffectCanvas: where the parts of effects put their shapes. It knows from where they are seen, and keeps the
// corners until somebody draws them. Places are in the world.

#include <array>
#include <span>
#include <vector>

#include "engine/effect/effect_part.h"
#include "engine/math/math.h"
#include "engine/model/mesh.h"

namespace engine {

class Camera;

class EffectCanvas {
 public:
  using Bytes = std::array<uint8_t, 4>;
  struct Corner {
    Vec3 place;
    std::array<uint16_t, 2> uv{};  // of 65535, rows from the top
    Bytes color{};                 // not multiplied by its opacity
    Bytes adds{};                  // the first one: how much of it adds its light to what is behind
  };

  // --- From where it is seen; the shapes before are forgotten
  void lookFrom(const Camera& camera);
  void lookAtPlane(const Affine& plane);  // of the interface, from straight in front
  bool isFlat() const { return isFlat_; }
  const Vec3& right() const { return right_; }
  const Vec3& up() const { return up_; }
  Vec3 towardEye(const Vec3& from) const;

  // --- Shapes, in the picture, colour and blend of the part whose turn it is
  void take(const EffectPart& part);
  Texture* texture() const { return texture_; }  // null for a plain one
  float aspect() const { return aspect_; }       // width of its picture by its height
  // Around `middle`, with x and y half its sides. It comes forward by `lift`, so that the ground doesn't cut
  // it off, and looks as large as before.
  void quad(const Vec3& middle, const Vec3& x, const Vec3& y, const Color& color,
            const Rect& part = {0, 0, 1, 1}, float lift = 0);
  // A cut through a band, from the lower to the upper edge of its picture.
  struct Rib {
    Vec3 low, high;
    float along = 0;  // the picture's length up to here
    Color color;
  };
  void band(std::span<const Rib> ribs);
  void mesh(const Mesh& mesh, const Affine& place, const Color& color);  // a convex one

  const std::vector<Corner>& corners() const { return corners_; }
  const std::vector<uint32_t>& indices() const { return indices_; }

 private:
  void reset();
  Bytes bytesOf(const Color& color) const;
  void add(const Vec3& place, Vec2 uv, const Bytes& color);

  Vec3 eye_, right_, up_, forward_;
  bool isFlat_ = false, hasPerspective_ = false;
  Texture* texture_ = nullptr;
  Rect uv_;
  Color color_;
  uint8_t adds_ = 0;
  float aspect_ = 1;
  std::vector<Corner> corners_;
  std::vector<uint32_t> indices_;
};

}  // namespace engine
