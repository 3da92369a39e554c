/*
 * Finds what a level costs, compares it with the account, and works out drop chances.
 * IsItemReqList takes a row such as requirementAt returns and has SetMatList unfold it into two
 * lists that share their index.
 */
#include "rules/requirements.h"

#include "economy/deals.h"
#include "state/GameInfo.h"

namespace GameSupport {

const GameTable::ItemReqList::Param* requirementAt(int32_t group, int32_t level) {
  return rowAt(Rows().ItemReqLists, &GameTable::ItemReqList::Param::Group, group, level);
}
const GameTable::Enchant::Param* enchantAt(int32_t group, int32_t level) {
  return rowAt(Rows().Enchants, &GameTable::Enchant::Param::GroupID, group, level);
}

void SetMatList(const GameTable::ItemReqList::Param& reqdata, std::vector<int32_t>& idlist,
                std::vector<int32_t>& countlist) {
  // The lists aren't cleared, so what a caller already had in them stays in front.
  for (const auto& [item, count] : economy::MaterialsOf(reqdata)) {
    idlist.push_back(item);
    countlist.push_back(count);
  }
}

bool IsItemReqList(const GameTable::ItemReqList::Param* reqdata) {
  if (!reqdata) return false;
  std::vector<int32_t> ids, counts;
  SetMatList(*reqdata, ids, counts);
  const GameInfo& store = account();
  for (size_t i = 0; i < ids.size(); ++i)
    if (store.GetItemIDCount(ids[i]) < counts[i]) return false;
  return store.UserData->IsGoods(eGOODSTYPE::GOLD, reqdata->Gold);
}

float GetDropPersent(int32_t randomGroupID, int32_t productType, int32_t productIndex) {
  const auto rows =
      Rows().FindAllRandom([&](const GameTable::Random::Param& row) { return row.GroupID == randomGroupID; });
  int64_t total = 0;
  for (const auto* row : rows) total += row->Prob;
  // An empty group, or one whose weights are all 0, would otherwise lead to a division by zero.
  if (total == 0) return 0;
  float share = 0;
  // A product may have several rows, whatever their amounts: with weights 50, 30 and 20, one in
  // the first and last row gets 70 percent.
  for (const auto* row : rows)
    if (row->ProductType == productType && row->ProductIndex == productIndex)
      share += static_cast<float>(row->Prob) / static_cast<float>(total);
  return 100 * share;
}

}  // namespace GameSupport
