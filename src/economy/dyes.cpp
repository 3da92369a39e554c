/*
 * Prices and draws random colours for the parts left open, and reads fixed colours from text.
 * DrawDyes takes its cost from DyeCount, so price and colours follow the same locks.
 */
#include "economy/dyes.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "engine/text/text.h"

namespace economy {

int32_t DyeCount(uint8_t locks) {
  constexpr int32_t kMostCounted = 2;
  const ::GameConfig& config = CurrentGameConfig();
  int32_t locked = 0;
  for (size_t part = 0; part < kDyedParts; ++part) locked += IsPartLocked(locks, part) ? 1 : 0;
  // With a base of 5 and 3 for each lock, one lock makes 8 and two make 11; a third adds nothing.
  return config.RandomDyeingCost + config.RandomDyeingRockCost * std::min(locked, kMostCounted);
}

std::optional<DyeDraw> DrawDyes(uint8_t locks) {
  constexpr int32_t kDarkest = 40;
  // Each channel lies between 40 and 255, so a drawn colour can't be mistaken for the black of a
  // locked part.
  const auto byte = [] { return static_cast<uint8_t>(random::below(kDarkest, 256)); };
  DyeDraw drawn{{.price = {.ItemID1 = CurrentGameConfig().RandomDyeingMat, .Count1 = DyeCount(locks)}}, {}};
  bool isAnyOpen = false;
  for (size_t part = 0; part < kDyedParts; ++part) {
    if (IsPartLocked(locks, part)) continue;
    isAnyOpen = true;
    for (Dye& dye : drawn.dyes[part]) dye = {byte(), byte(), byte()};
  }
  return isAnyOpen ? std::optional(drawn) : std::nullopt;
}

Dye DyeFromText(const std::string& text) {
  Dye dye;
  uint8_t* const bytes[] = {&dye.red, &dye.green, &dye.blue};
  const auto parts = split(text, U',');
  for (size_t i = 0; i < std::min(parts.size(), std::size(bytes)); ++i)
    *bytes[i] = static_cast<uint8_t>(parseInt32(parts[i]).value_or(0));
  return dye;
}

}  // namespace economy
