/*
 * Fills a room's work places with the facilities whose ParentsID is the room's head, in the order
 * of FacilityList. Units are matched by position; those left over are hidden, and facilities
 * beyond the last unit are not shown.
 */
#include "lobby/facility/workshop/UIFacilityItemPanel.h"

#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityItemPanel)
SCREEN_LAYOUT(UIFacilityItemPanel, {.scenes = {"Lobby"},
                                    .values = {{"Type", "Panel"}},
                                    .counts = {{"kFacilityBtns", 6}, {"OnClick_MoveFacility", 10}}})

void UIFacilityItemPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto head = Head();
  if (!head) return;
  const bool trainsWeapons = head->TableData->EffectType == "FAC_WEAPON_EXP";
  if (!trainsWeapons) {  // elsewhere each piece of work says what it brings
    setActive(kInfoEffectTitleLabel, false);
    setActive(kInfoEffectDescLabel, false);
  }
  std::vector<int32_t> places;
  for (const auto& facility : account().FacilityList)
    if (facility->TableData && facility->TableData->ParentsID == head->TableID)
      places.push_back(facility->TableID);
  // With two facilities and three units, units 0 and 1 are filled and unit 2 is hidden.
  for (size_t i = 0; i < kFacilityItemUnitList.size(); ++i) {
    UIFacilityItemUnit* unit = kFacilityItemUnitList[i];
    setActive(unit, i < places.size());
    if (unit && i < places.size()) unit->UpdateSlot(places[i]);
  }
}
