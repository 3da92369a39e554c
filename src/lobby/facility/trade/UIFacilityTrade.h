#pragma once
// UIFacilityTrade: the half of the facility screen that trades cards or weapons for others. UIFacilityPanel
// shows it for the trading post, and tells it when to begin anew and what time it is. Its button that speeds up
// the next trade is the panel's: OnClick_SpeedUpBtn.

#include "core/widgets/FSlot.h"
#include "state/records/places.h"

class UIFacilityTrade : public FUnit {
  CLASS(UIFacilityTrade, FUnit)

  // --- For the panel
  void InitComponent(const Shared<FacilityData>& facility);  // it was opened: nothing is chosen yet
  void Renewal();                                            // everything, for a facility that is built
  void ShowTime();                                           // in each step
  bool IsTrading() const { return false; }                   // the scales still move, and nobody leaves

 private:
  Shared<FacilityData> _facilitydata;
};
