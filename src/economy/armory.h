#pragma once
// The armory: weapons that hang there strengthen all heroes. Its hooks are opened one after the other, by
// players who have seen enough weapons.

#include <span>

#include "economy/deals.h"

namespace economy {

const Price* FindHook(const GameTable& tables, int32_t number);  // from 1 on; null: there aren't so many
std::optional<Deal> OpenNextHook(const GameTable& tables, int32_t hooks, int32_t seenWeapons);

// By their table ids: each kind hangs there once.
bool CanHang(int32_t hooks, std::span<const int32_t> weapons);

}  // namespace economy
