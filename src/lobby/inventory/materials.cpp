/*
 * Fills material cells from a cost row and reports whether the account owns enough for the given
 * number of times.
 */
#include "lobby/inventory/materials.h"

#include "rules/requirements.h"
#include "state/GameInfo.h"

bool ShowMaterials(std::span<const Ref<UIItemListSlot>> cells, const GameTable::ItemReqList::Param& cost,
                   int32_t times) {
  std::vector<int32_t> materials, counts;
  GameSupport::SetMatList(cost, materials, counts);
  bool hasAll = true;
  for (size_t i = 0; i < cells.size(); ++i) {
    UIItemListSlot* cell = cells[i];
    // Cells past the last material get no item and are hidden: five cells and three materials
    // leave two hidden.
    const auto* item = i < materials.size() ? Rows().FindItem(materials[i]) : nullptr;
    setActive(cell, item != nullptr);
    if (!cell || !item) continue;
    const int64_t owned = account().GetItemIDCount(materials[i]);
    // Widened before multiplying: 3,000,000 times 1,000 wouldn't fit in 32 bits.
    const int64_t needed = int64_t{counts[i]} * times;
    cell->UpdateSlot(UIItemListSlot::ePosType::Mat, static_cast<int32_t>(i), item);
    cell->SetCountLabel(OwnedOfNeeded(owned, needed));
    hasAll = hasAll && owned >= needed;
  }
  return hasAll;
}
