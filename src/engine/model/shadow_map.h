#pragma once
// ShadowMap: what the light sees of the figures near a camera, so that the stage can tell where it doesn't
// reach. One small map serves all of them.

#include <array>
#include <vector>

#include "engine/math/math.h"
#include "engine/render/graphics.h"

namespace engine {

class ShadowMap {
 public:
  static constexpr int32_t kSide = 1024;  // pixels

  // Turns the map toward those figures, given by their bounds. Their shadows fall the way that the light
  // goes.
  void aim(const std::vector<Bounds>& figures, const Vec3& light);
  void beginDrawing();  // into it, until endDrawing()
  void endDrawing();

  uint32_t handle() const { return map_.name(); }
  const std::array<float, 16>& matrix() const { return matrix_; }  // from the world to 0 to 1 in the map
  float softness() const { return softness_; }                     // of its edges, in parts of the map

 private:
  void make();

  std::array<float, 16> matrix_{};
  float softness_ = 0;
  int32_t outerTarget_ = 0;
  std::array<int32_t, 4> outerView_{};
  CardObject map_{CardObject::Kind::Texture};
  CardObject target_{CardObject::Kind::FrameBuffer};
};

}  // namespace engine
