#include "lobby/facility/trade/UIFacilityTrade.h"

REGISTER_CLASS(UIFacilityTrade)

void UIFacilityTrade::InitComponent(const Shared<FacilityData>& facility) { _facilitydata = facility; }

void UIFacilityTrade::Renewal() {}

void UIFacilityTrade::ShowTime() {}
