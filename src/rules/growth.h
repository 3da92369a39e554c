#pragma once
// What all growing things have in common: how experience becomes levels, and what materials are worth.

#include <cstdint>
#include <string_view>
#include <vector>

#include "assets/tables/game_table.h"
#include "state/records/equipment.h"
#include "state/records/shared.h"

struct BattleConfig;

namespace GameSupport {

inline int64_t UidOf(const WeaponData& weapon) { return weapon.WeaponUID; }
inline int64_t UidOf(const CardData& card) { return card.CardUID; }
inline int64_t UidOf(const GemData& gem) { return gem.GemUID; }

// A curve of the sheet LevelUp. Each level lasts from the end of the one before to its own row's Exp, which
// belongs to the next level; the first one begins at 0.
struct LevelCurve {
  int32_t group;
  int32_t firstLevel;
  int32_t maxLevel;

  void Bounds(int32_t level, int32_t& min, int32_t& max) const;  // unchanged for an unknown level
  float Gauge(int32_t level, int32_t exp) const;                 // 1 from the highest level on; not clamped
  int32_t LevelAt(int32_t exp) const;
  int32_t RemainingToMax(int32_t exp) const;  // negative beyond it
};

// An entry of the configuration's lists by grade, awakening or level; 0 where the list ends too early.
template <class Number>
Number valueAt(const std::vector<Number>& list, int32_t index, std::string_view what) {
  const Number* value = entryAt(list, index, what);
  return value ? *value : Number{};
}

// A limit by grade, and what each awakening adds to it.
inline int32_t limitAt(const std::vector<int32_t>& byGrade, const std::vector<int32_t>& perWake,
                       int32_t grade, int32_t wake, std::string_view what) {
  return static_cast<int32_t>(valueAt(byGrade, grade, what) + int64_t{wake} * valueAt(perWake, grade, what));
}

// The battle's constants; their first values until they were loaded.
const ::BattleConfig& CurrentBattleConfig();

template <class Thing>
int32_t gradeOf(const Thing& thing) {
  return thing.TableData ? thing.TableData->Grade : 0;
}

// Things used up give the experience of their row and a share of what they had collected themselves.
template <class Thing>
int32_t materialExp(const SharedList<Thing>& materials, float share) {
  int64_t sum = 0;
  for (const Shared<Thing>& material : materials) {
    if (material->TableData) sum += material->TableData->Exp;
    sum += toInt(share * static_cast<float>(material->Exp));
  }
  return static_cast<int32_t>(sum);
}

int32_t GetItemMatExp(const SharedList<MatItemData>& matlist);  // of items, for weapons and cards alike
int64_t countOf(const SharedList<MatItemData>& items);

// Prices are products cut to 32 bits, as the server counts them.
inline int32_t priceOf(int64_t count, int64_t price, int64_t level = 1) {
  return static_cast<int32_t>(static_cast<uint64_t>(count) * static_cast<uint64_t>(price) *
                              static_cast<uint64_t>(level));
}

// A value of the option sets that skills are described with, after so many steps; 0 without the set.
float battleOptionValue(int32_t setId, int32_t steps);

}  // namespace GameSupport
