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
  auto unit = kFacilityItemUnitList.begin();
  for (const auto& facility : GameInfo::Instance()->FacilityList)
    if (unit != kFacilityItemUnitList.end() && facility->TableData &&
        facility->TableData->ParentsID == head->TableID) {
      setActive(*unit, true);
      if (*unit) (*unit)->UpdateSlot(facility->TableID);
      ++unit;
    }
  for (; unit != kFacilityItemUnitList.end(); ++unit) setActive(*unit, false);
}
