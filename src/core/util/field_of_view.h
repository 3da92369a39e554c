#pragma once
// High screens, such as those of tablets, show as much to the sides as others do.

#include <algorithm>
#include <cmath>

#include "engine/render/camera.h"

namespace Utility {

// The angle from top to bottom, in degrees, for one that was chosen on a screen of 16:9.
inline float GetFittingFOV(const engine::Camera& camera, float usual) {
  constexpr float kUsualAspect = 16.0f / 9;
  const float wider = std::max(kUsualAspect / camera.aspect(), 1.0f);
  return std::atan(std::tan(usual * engine::kPi / 360) * wider) * 360 / engine::kPi;
}

}  // namespace Utility
