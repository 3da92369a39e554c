/*
 * Turns experience into levels along the LevelUp rows of one group, adds up what material items
 * are worth, and reads battle constants and option values with a fallback when they are absent.
 * Gauge() takes its limits from Bounds(), while LevelAt() walks the rows itself.
 */
#include "rules/growth.h"

#include "assets/config/battle_config.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"

namespace GameSupport {

void LevelCurve::Bounds(int32_t level, int32_t& min, int32_t& max) const {
  const auto* row = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, group, level);
  if (!row) return;
  if (level <= firstLevel) {
    min = 0;
  } else {
    const auto* before = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, group, level - 1);
    if (!before) return;
    min = before->Exp;
  }
  max = row->Exp;
}

float LevelCurve::Gauge(int32_t level, int32_t exp) const {
  if (level >= maxLevel) return 1;
  int32_t min = 0, max = 0;
  Bounds(level, min, max);
  if (min == max) return 0;  // the curve lacks this level
  return static_cast<float>(int64_t{exp} - min) / static_cast<float>(int64_t{max} - min);
}

int32_t LevelCurve::LevelAt(int32_t exp) const {
  int32_t begin = 0;
  // begin carries the end of the group's previous row, so the rows have to stand in rising order.
  // With Exp 100 and 250, an exp of 99 gives the first row's Level and 100 the second's. What fits
  // no row gives maxLevel.
  for (const auto& row : Rows().LevelUps) {
    if (row.Group != group) continue;
    if (begin <= exp && exp < row.Exp) return row.Level;
    begin = row.Exp;
  }
  return maxLevel;
}

int32_t LevelCurve::RemainingToMax(int32_t exp) const {
  // The highest level begins where the row before it ends: with 1000 there and an exp of 400, 600
  // remain.
  const auto* last = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group, group, maxLevel - 1);
  return last ? static_cast<int32_t>(int64_t{last->Exp} - exp) : 0;
}

const ::BattleConfig& CurrentBattleConfig() {
  static const ::BattleConfig first;
  const GameInfo* store = GameInfo::Instance();
  return store && store->BattleConfig ? *store->BattleConfig : first;
}

int32_t GetItemMatExp(const SharedList<MatItemData>& matlist) {
  int64_t sum = 0;
  for (const Shared<MatItemData>& material : matlist)
    if (const auto* row = material->ItemData->TableData) sum += int64_t{row->Value} * material->Count;
  return static_cast<int32_t>(sum);
}

int64_t countOf(const SharedList<MatItemData>& items) {
  int64_t count = 0;
  for (const Shared<MatItemData>& item : items) count += item->Count;
  return count;
}

float battleOptionValue(int32_t setId, int32_t steps) {
  const auto& table = account().GameClientTable;
  const auto* set = table && setId >= 1 ? table->FindBattleOptionSet(setId) : nullptr;
  if (!set) return 0;
  // An increase of 0.5 over 4 steps on a base of 10 gives 12.
  const float growth = set->BOFuncIncValue * static_cast<float>(steps);
  return growth + static_cast<float>(set->BOFuncValue);
}

}  // namespace GameSupport
