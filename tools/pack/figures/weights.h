#pragma once
// Which bones move a place on a part, and how strongly. Each shape pulls the places near it along with its
// bone; what lies over another part moves as that one does, so that cloth never pokes through armour.

#include <array>

#include "../skeleton.h"
#include "shape.h"

namespace pack {

struct Weights {
  std::array<int32_t, 4> bones{-1, -1, -1, -1};  // strongest first; -1 for none
  std::array<uint8_t, 4> shares{};               // together 255, or all 0 where nothing moves the place
};

Weights weightsAt(const engine::Vec3& place, const Field& field, const Skeleton& skeleton);

}  // namespace pack
