#pragma once
// How long a facility works, what comes of it, and what ends the job at once.
//
// A card that is placed in a facility shortens the job by its grade and level. Its own option helps one kind
// of facility only: it raises the effect, or shortens the making of items once more.

#include <cstdint>
#include <string>

#include "state/records/places.h"

namespace GameSupport {

float GetFacilityTime(const FacilityData& facilitydata, int32_t itemcnt = 1);  // minutes
float GetHelperShortening(const CardData& card);  // percent of that time that it takes off
// How much the placed card leaves of the time to make items, in the unit of that time.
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
