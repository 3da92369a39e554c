#pragma once
// What the inventory lists of one kind of things, and in which order. A kind is that of `eContentsPosKind`.

#include <cstdint>
#include <vector>

#include "core/enums/items.h"
#include "engine/text/enum_names.h"

ENUM(eItemSort, int32_t, None = 0, Grade = 1, Level = 2, Wake = 3, SkillLevel = 4, Get = 5, Enchant = 6,
     MainStat = 7, SubStat = 8)

namespace GameSupport {

// All of these must hold. What a kind doesn't have is not asked for.
struct BagFilter {
  static constexpr uint32_t kAll = 0x7fffffff;
  uint32_t grades = kAll;                   // a bit for each, from 1 on
  uint32_t types = kAll;                    // of cards and heroes, and of what gems raise first, likewise
  uint32_t tribes = kAll;                   // of heroes
  uint32_t characters = kAll;               // that carry a weapon: a bit for each row, in the table's order
  bool isNew = false;                       // of level 1
  bool isSkillNew = false;                  // of skill level 1
  bool isAsleep = false;                    // never awakened
  bool isPlain = false;                     // never enchanted
  int32_t badgeLevel = 0;                   // 1: level 0 only; 2: the others
  int32_t badgeTries = 0;                   // 1: all attempts are left; 2: some were used
  int32_t mainOption = -1, subOption = -1;  // of a badge, by its number
  uint32_t teamStates = kAll;               // of teams of cards, see CardTeamFilter
  uint32_t teamEffects = kAll;
  uint32_t teamStars = kAll;
  bool operator==(const BagFilter&) const = default;
};

struct BagOrder {
  eItemSort key = eItemSort::Grade;
  bool isUp = false;  // the lowest first; whatever is equal keeps its usual order
  bool usedFirst = true;
};

// Unique ids. Items have an order of their own and no filter.
std::vector<int64_t> ListBag(eContentsPosKind kind, const BagFilter& filter, const BagOrder& order);
eItemSort NextSort(eContentsPosKind kind, eItemSort key);  // that the kind has, and then the first again

}  // namespace GameSupport
