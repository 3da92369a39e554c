#pragma once
// UIFacilityItemPanel: a room with a work place for each facility of its group: the smithy, the apothecary,
// the operations room.

#include "lobby/facility/FacilityScreen.h"
#include "lobby/facility/workshop/UIFacilityItemUnit.h"

class UIFacilityItemPanel : public FacilityScreen {
  CLASS(UIFacilityItemPanel, FacilityScreen)

  std::vector<Ref<UIFacilityItemUnit>> kFacilityItemUnitList;  // in the order of the facilities
  FIELDS(kFacilityItemUnitList)

  void Renewal(bool bChildren = false) override;
};
