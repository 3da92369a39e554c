#pragma once
// How long a facility works, what comes of it, and what ends the job at once.
//
// A card that is placed there helps: economy/facility_jobs.h reckons how much.

#include <cstdint>
#include <string>

#include "state/records/places.h"

namespace GameSupport {

float GetFacilityTime(const FacilityData& facilitydata, int32_t itemcnt = 1);  // minutes
float GetHelperShortening(const CardData& card);  // percent of that time that it takes off
// How much the placed card leaves of a job's time, in the unit of that time.
float GetFacilityItemCombineTime(int32_t time, const FacilityData& facilitydata);

float GetFacilitySptOptValRate(const FacilityData& facilitydata, const CardData& carddata);  // 0.1 for 10 %
int32_t GetFacilityEffectValue(const FacilityData& facilitydata,
                               bool isOptValue = false);  // with the card's option

// The items that end the running job now; 0 or less when it is over.
int32_t GetFacilityNeedSpeedItem(const FacilityData& facilitydata);
int32_t GetFacilitySpeedItemTableID();  // 0 without such an item

std::string GetFacilityIconName(const FacilityData& facilityData);
std::string GetFacilitySign(
    const FacilityData& facilityData);  // the same as a sprite; empty for unknown kinds

}  // namespace GameSupport
