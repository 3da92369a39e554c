#pragma once
// Dyeing costumes: colours are drawn for each part that isn't locked, and the player chooses among them.

#include <array>
#include <cstdint>

#include "economy/deals.h"

namespace economy {

struct Dye {
  uint8_t red = 0, green = 0, blue = 0;
  bool operator==(const Dye&) const = default;
};
inline constexpr size_t kDyedParts = 3, kDyeChoices = 3;

// In locks, bit i keeps part i as it is; what is kept costs more.
constexpr bool IsPartLocked(uint8_t locks, size_t part) { return (locks >> part & 1) != 0; }
int32_t DyeCount(uint8_t locks);  // of the item RandomDyeingMat

using Dyes = std::array<std::array<Dye, kDyeChoices>, kDyedParts>;  // black for locked parts
struct DyeDraw : Deal {
  Dyes dyes;
};
std::optional<DyeDraw> DrawDyes(uint8_t locks);  // none while everything is locked

Dye DyeFromText(const std::string& text);  // "255,200,87", as the tables tell a costume's own colours

}  // namespace economy
