/*
 * Answers what screens ask about daily events: whether to show one, whether a reward waits, and
 * which day it is. The account holds the days of its events in one list, from which daysOf picks
 * those of one event; nearly everything else works on that selection. A day keeps its progress in
 * NoVal and its taken rewards as bits of RwdFlag, and the mission table says how many missions it
 * has. Nothing here changes the account.
 */
#include "rules/daily_events.h"

#include "state/GameInfo.h"

namespace GameSupport {

namespace {

using Day = DailyMissionData::Piece;
// Mission i has bit i. With two missions, a flag of 1027 (bits 0, 1 and 10) means that all is
// taken on a later day, while day 1 needs bit 11 too, so 3075.
constexpr int32_t kDayRewardBit = 10, kFirstDayRewardBit = 11;

// A reward from 32 up counts as not taken, which keeps the shift below 32.
bool isTaken(const Day& day, int32_t reward) { return reward < 32 && (day.RwdFlag >> reward & 1) != 0; }

// The days keep the order of Infos. Callers take the front as the first day and the back as the
// last, so Infos has to hold them in that order.
SharedList<Day> daysOf(int32_t groupId) {
  SharedList<Day> days;
  for (const auto& day : account().DailyMissionData->Infos)
    if (static_cast<int32_t>(day->GroupID) == groupId) days.push_back(day);
  return days;
}
SharedList<Day> daysOf(const DailyMissionSet& event) { return daysOf(event.ID); }

int32_t missionsOf(const Day& day) { return static_cast<int32_t>(GetDailyMissions(day).size()); }

bool isAllTaken(const Day& day, int32_t missions) {
  for (int32_t i = 0; i < missions; ++i)
    if (!isTaken(day, i)) return false;
  return isTaken(day, kDayRewardBit) && (day.Day != 1 || isTaken(day, kFirstDayRewardBit));
}

// NoVal counts down to zero. A mission without a counter is never reached.
bool isReached(const Day& day, int32_t mission) {
  return mission < std::ssize(day.NoVal) && day.NoVal[static_cast<size_t>(mission)] == 0;
}

DateTime now() { return account().GetNetworkTime(); }

template <class Holds>
bool someEventFor(eEventTarget target, Holds&& holds) {
  // The target is compared first, so holds is asked about events for that target only.
  return Rows().FindDailyMissionSet(
      [&](const DailyMissionSet& event) { return event.EventTarget == toNumber(target) && holds(event); });
}

}  // namespace

// --- Whether its button is shown

bool HasDailyEventState(const DailyMissionSet& missionSetData) {
  // After the last day an event still counts while a reward of it can be taken.
  return HasDailyEventPlayPossibleFlag(missionSetData) &&
         (DailyEventLastDayCheck(missionSetData) || IsValidDailyEventState(missionSetData));
}

bool HasDailyEventState(eEventTarget target) {
  return someEventFor(target, [target](const DailyMissionSet& event) {
    return HasDailyEventPlayPossibleFlag(event) &&
           (DailyEventLastDayCheck(event) || IsValidDailyEventState(target));
  });
}

bool HasDailyEventPlayPossibleFlag(const DailyMissionSet& missionSetData) {
  const SharedList<Day> days = daysOf(missionSetData);
  return !days.empty() && days.front()->StartTime <= now() && !IsAllReceivedReward(days);
}

bool DailyEventLastDayCheck(const DailyMissionSet& missionSetData) {
  const SharedList<Day> days = daysOf(missionSetData);
  return !days.empty() && days.back()->EndTime >= now();
}

// --- Its missions and rewards

std::vector<const GameTable::DailyMission::Param*> GetDailyMissions(const Day& day) {
  auto missions = Rows().FindAllDailyMission([&](const auto& mission) {
    return mission.GroupID == static_cast<int32_t>(day.GroupID) && mission.Day == day.Day;
  });
  // What is left has a counter in NoVal, and the number of these missions is what missionsOf gives
  // to the reward checks.
  std::erase_if(missions, [&](const auto* mission) {
    const bool hasPlace = mission->No >= 0 && mission->No < std::ssize(day.NoVal);
    if (!hasPlace)
      log::warn("Day {0} of event {1} can't have a mission {2}", mission->Day, mission->GroupID, mission->No);
    return !hasPlace;
  });
  return missions;
}

bool IsAllReceivedReward(const SharedList<Day>& missionDataList) {
  for (const auto& day : missionDataList) {
    const int32_t missions = missionsOf(*day);
    // The first day without missions ends the search, and later days aren't looked at.
    if (missions == 0) break;
    if (!isAllTaken(*day, missions)) return false;
  }
  return missionDataList.empty() || missionDataList.back()->EndTime >= now();
}

bool IsValidDailyEventState(const DailyMissionSet& missionSetData) {
  const SharedList<Day> days = daysOf(missionSetData);
  for (const auto& day : days) {
    const int32_t missions = missionsOf(*day);
    // The answer is no at such a day, but a mission reward waiting on an earlier day has returned
    // yes before.
    if (missions == 0) return false;
    for (int32_t i = 0; i < missions; ++i)
      if (isReached(*day, i) && !isTaken(*day, i)) return true;
  }
  // Asked only when no mission reward waits. The reward of a whole day needs every counter at
  // zero, also those that no mission uses.
  return std::any_of(days.begin(), days.end(), [](const auto& day) {
    return !isTaken(*day, kDayRewardBit) &&
           std::all_of(day->NoVal.begin(), day->NoVal.end(), [](uint8_t left) { return left == 0; });
  });
}

bool IsValidDailyEventState(eEventTarget eTarget) {
  return someEventFor(eTarget, [](const DailyMissionSet& event) { return IsValidDailyEventState(event); });
}

// --- Which event and day

eEventTarget GetWelcomeEventState() {
  const auto& days = account().DailyMissionData->Infos;
  const auto* event =
      days.empty() ? nullptr : Rows().FindDailyMissionSet(static_cast<int32_t>(days.front()->GroupID));
  return event ? static_cast<eEventTarget>(event->EventTarget) : eEventTarget::NONE;
}

int32_t GetCurrentDailyEventDay(int32_t groupID) {
  const SharedList<Day> days = daysOf(groupID);
  if (days.empty()) return -1;
  // The time is read once, so the days are compared with the same moment. Both ends belong to a
  // day; where two days share a moment, the earlier one wins.
  const auto today = std::find_if(days.begin(), days.end(), [time = now()](const auto& day) {
    return day->StartTime <= time && time <= day->EndTime;
  });
  // Of seven days, the third gives 3; with no match the search stops at the end and gives 8.
  return static_cast<int32_t>(today - days.begin()) + 1;
}

bool GetCurrentDailyFlag(int32_t groupID) {
  const SharedList<Day> days = daysOf(groupID);
  // The moment of EndTime itself no longer counts here, while DailyEventLastDayCheck still
  // includes it.
  return !days.empty() && days.front()->StartTime <= now() && days.back()->EndTime > now();
}

}  // namespace GameSupport
