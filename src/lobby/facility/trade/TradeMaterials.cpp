/*
 * Lays out the places of a trade, each with its chosen thing, an empty sign or a lock. Show walks
 * kTradeItemList and reads the other lists at the same index; they may be shorter, since at gives
 * null past their end.
 */
#include "lobby/facility/trade/TradeMaterials.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/facility_choices.h"
#include "state/GameInfo.h"

REGISTER_CLASS(TradeMaterials)

template <class T>
static T* at(const std::vector<Ref<T>>& widgets, size_t place) {
  return place < widgets.size() ? widgets[place].get() : nullptr;
}

void TradeMaterials::Show(const FacilityData& facility, eFacilityTradeType kind,
                          std::span<const int64_t> things) {
  const int32_t open = GameSupport::GetTradePlaces(facility);
  for (size_t i = 0; i < kTradeItemList.size(); ++i) {
    const int32_t place = static_cast<int32_t>(i);
    // ShowThing runs for locked places too, as it also hides a cell that has nothing to show.
    // Places past the end of things get 0.
    const bool isOpen = place < open, isTaken = ShowThing(i, kind, i < things.size() ? things[i] : 0);
    Utility::SetActive(at(kTradeItemEmptyList, i), isOpen && !isTaken);
    Utility::SetActive(at(kTradeItemLockList, i), !isOpen);
    // One place is reckoned per level: at level 3 with 2 open places, index 2 names level 3 + 2 -
    // 2 + 1 = 4, and index 3 names 5.
    FLocalizeString::SetLabel(at(kTradeItemLockLabelList, i), eTEXTID::OPENS_AT_LEVEL,
                              facility.Level + place - open + 1);
    if (Sprite* sign = at(kTradeItemEmptySprList, i))
      sign->setSpriteName(kind == eFacilityTradeType::WEAPON ? "ico_Weapon" : "ico_Supporter");
  }
}

// False when there is nothing to show.
bool TradeMaterials::ShowThing(size_t place, eFacilityTradeType kind, int64_t uid) const {
  using enum UIItemListSlot::ePosType;
  UIItemListSlot* cell = kTradeItemList[place];
  if (!cell) return false;
  const auto weapon = kind == eFacilityTradeType::WEAPON ? account().GetWeaponData(uid) : nullptr;
  const auto card = kind == eFacilityTradeType::CARD ? account().GetCardData(uid) : nullptr;
  cell->SetActive(weapon || card);
  if (weapon) cell->UpdateSlot(None, static_cast<int32_t>(place), weapon);
  if (card) cell->UpdateSlot(None, static_cast<int32_t>(place), card);
  return weapon || card;
}
