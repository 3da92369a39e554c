#pragma once
// The events with new missions every day: for new players, for those who return, and for all.

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"
#include "state/records/missions.h"

namespace GameSupport {

using DailyMissionSet = GameTable::DailyMissionSet::Param;

// It has begun, and goes on or has rewards left. Screens show its button then.
bool HasDailyEventState(const DailyMissionSet& missionSetData);
bool HasDailyEventState(eEventTarget target);  // some event for them

// A reward of it can be taken now.
bool IsValidDailyEventState(const DailyMissionSet& missionSetData);
bool IsValidDailyEventState(eEventTarget eTarget);

eEventTarget GetWelcomeEventState();  // whom the player's first event is for; NONE without one
bool HasDailyEventPlayPossibleFlag(
    const DailyMissionSet& missionSetData);                          // begun, and not all rewards taken
bool DailyEventLastDayCheck(const DailyMissionSet& missionSetData);  // not over yet

// In the order of the table; without those whose No a day has no place for.
std::vector<const GameTable::DailyMission::Param*> GetDailyMissions(const DailyMissionData::Piece& day);

// Of all days of one event, in their order. Once the last day is over the answer is no.
bool IsAllReceivedReward(const SharedList<DailyMissionData::Piece>& missionDataList);

// --- By DailyMissionSet.ID
int32_t GetCurrentDailyEventDay(
    int32_t groupID);                       // from 1; one more than it has when none runs; -1: no event
bool GetCurrentDailyFlag(int32_t groupID);  // it runs

}  // namespace GameSupport
