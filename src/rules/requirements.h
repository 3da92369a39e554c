#pragma once
// What a step of growth or trade asks for, and the chances of drawn rewards.

#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/util/flag_bits.h"

namespace GameSupport {

// The first row of a group and level, in sheets whose key is the group; null when there is none.
template <class Row>
const Row* rowAt(const Sheet<Row>& sheet, int32_t Row::*group, int32_t groupId, int32_t level) {
  const Row* const first = sheet.find(groupId);
  if (!first) return nullptr;
  const Row* const end = sheet.rows().data() + sheet.size();
  const Row* const found =
      std::find_if(first, end, [&](const Row& row) { return row.*group == groupId && row.Level == level; });
  return found == end ? nullptr : found;
}

const GameTable::ItemReqList::Param* requirementAt(int32_t group, int32_t level);
const GameTable::Enchant::Param* enchantAt(int32_t group, int32_t level);

// Appends the materials and their counts, in step with each other.
void SetMatList(const GameTable::ItemReqList::Param& reqdata, std::vector<int32_t>& idlist,
                std::vector<int32_t>& countlist);

// Whether the account has the materials and the gold. No row is never met; GoodsValue and LimitLevel are for
// the caller to ask.
bool IsItemReqList(const GameTable::ItemReqList::Param* reqdata);

// The chance in percent that a draw from the group gives this product.
float GetDropPersent(int32_t randomGroupID, int32_t productType, int32_t productIndex);

}  // namespace GameSupport
