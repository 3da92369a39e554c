#pragma once
// What "Choose for me" takes of weapons, cards, gems and badges. Whatever wishes cost, or work went into, is
// left to the player's own hand: SR, UR, and all that was raised or awakened.

#include <cstdint>
#include <span>
#include <vector>

#include "core/enums/items.h"

namespace GameSupport {

std::vector<int64_t> Expendables(eContentsPosKind kind, std::span<const int64_t> uids);  // the simplest first

}  // namespace GameSupport
