#pragma once
// The events with new missions every day: for new players, for those who return, and for all.

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"

namespace GameSupport {

using DailyMissionSet = GameTable::DailyMissionSet::Param;

// It has begun, and goes on or has rewards left. Screens show its button then.
bool HasDailyEventState(const DailyMissionSet& missionSetData);
bool HasDailyEventState(eEventTarget target);  // some event for them

// A reward of it can be taken now.
bool IsValidDailyEventState(const DailyMissionSet& missionSetData);
bool IsValidDailyEventState(eEventTarget eTarget);

}  // namespace GameSupport
