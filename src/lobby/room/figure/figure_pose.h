#pragma once
// The pose of a figure as the server and the device keep it: where it stands, how each of its bones is turned
// in the world, and its own dye. Angles are degrees, stored in tenths.
//
// Friends whose rooms one visits write these bytes, too. What isn't whole is no pose, and the figure stands
// as it was made.

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"

struct sBoneSaveData {
  engine::Vec3 Rot;
  float Scale = 1;
};

struct sSaveData {
  static constexpr int32_t VERSION = 22;  // is written; from this one on figures have a dye of their own

  int32_t Version = VERSION;  // of the bytes that it was read from
  engine::Vec3 Pos;
  engine::Vec3 Rot;
  std::vector<sBoneSaveData> ListBoneSaveData;  // in the order of the figure's bones
  bool UseDye = false;
  std::array<engine::Color, 3> PartsColors;

  std::vector<uint8_t> ToBytes() const;
  static std::optional<sSaveData> FromBytes(const std::vector<uint8_t>& bytes);
  // As a file of its own: the pose alone, with all its digits.
  std::string ToFile() const;
  static std::optional<sSaveData> FromFile(std::string_view bytes);
};
