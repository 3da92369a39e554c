#pragma once
// TradeMaterials: the places for what is given away in a trade. Each has its card or weapon, is free, or
// stays locked until the facility has grown; it opens one more with every level.
//
// The places are shown as they are told: what a touch on one of them does is the screen's matter.

#include <span>

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/places.h"

class TradeMaterials : public FUnit {
  CLASS(TradeMaterials, FUnit)

  // --- Set by the template, with an entry for each place
  std::vector<Ref<UIItemListSlot>> kTradeItemList;
  std::vector<Ref<SceneObject>> kTradeItemEmptyList;
  std::vector<Ref<Sprite>> kTradeItemEmptySprList;  // the sign of what belongs there
  std::vector<Ref<SceneObject>> kTradeItemLockList;
  std::vector<Ref<Label>> kTradeItemLockLabelList;  // the level that opens it
  FIELDS(kTradeItemList, kTradeItemEmptyList, kTradeItemEmptySprList, kTradeItemLockList,
         kTradeItemLockLabelList)

  // By unique id, in the order of the places; 0 for a free one.
  void Show(const FacilityData& facility, eFacilityTradeType kind, std::span<const int64_t> things);

  Callback<void(int32_t place)> EventTouched;
  void OnClick_Place(int32_t place) { EventTouched(place); }
  OPERATIONS(OnClick_Place)

 private:
  bool ShowThing(size_t place, eFacilityTradeType kind, int64_t uid) const;
};
