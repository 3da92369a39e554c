#pragma once
// Facilities that can be built, raised or emptied now, and achievements whose reward can be taken.

#include <cstdint>

#include "state/records/missions.h"
#include "state/records/places.h"

namespace GameSupport {

bool IsFacilityActive(const FacilityData& facilitydata);  // it isn't built yet and can be
bool IsFacilityLevelUp(
    const FacilityData& facilitydata);  // not at the highest level, and materials are there
bool IsFacilityComplete(const FacilityData& facilitydata);  // its job is over

bool IsAchievementComplete(const AchieveData& achievedata);
// How far it is, and the target. A character that isn't owned leaves the value that the server counted.
void GetAchievementNowMaxValue(const AchieveData& achievedata, int32_t& nowvalue, int32_t& maxvalue);

}  // namespace GameSupport
