#pragma once
// How the lights of a room shine, as the server keeps them. Friends whose rooms one visits write these bytes,
// too.

#include <vector>

#include "engine/math/math.h"

struct LightPose {
  engine::Vec3 Pos;
  engine::Vec3 Rot;  // degrees
  engine::Color LightColor;
  float Intensity = 1;

  static std::vector<uint8_t> ToBytes(const std::vector<LightPose>& lights);
  static std::vector<LightPose> FromBytes(const std::vector<uint8_t>& bytes);  // none when they aren't whole
};
