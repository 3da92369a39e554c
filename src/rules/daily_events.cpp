#include "rules/daily_events.h"

#include "state/GameInfo.h"

namespace GameSupport {

namespace {

using Day = DailyMissionData::Piece;
constexpr int32_t kDayRewardBit = 10, kFirstDayRewardBit = 11;

bool isTaken(const Day& day, int32_t reward) { return reward < 32 && (day.RwdFlag >> reward & 1) != 0; }

SharedList<Day> daysOf(const DailyMissionSet& event) {
  SharedList<Day> days;
  for (const auto& day : GameInfo::Instance()->DailyMissionData->Infos)
    if (static_cast<int32_t>(day->GroupID) == event.ID) days.push_back(day);
  return days;
}

int32_t missionsOf(const Day& day) {
  const auto& missions = Rows().DailyMissions;
  return static_cast<int32_t>(std::count_if(missions.begin(), missions.end(), [&](const auto& mission) {
    return mission.GroupID == static_cast<int32_t>(day.GroupID) && mission.Day == day.Day;
  }));
}

bool isAllTaken(const Day& day, int32_t missions) {
  for (int32_t i = 0; i < missions; ++i)
    if (!isTaken(day, i)) return false;
  return isTaken(day, kDayRewardBit) && (day.Day != 1 || isTaken(day, kFirstDayRewardBit));
}

// Counts only while the event still runs.
bool isAllReceived(const SharedList<Day>& days, DateTime now) {
  for (const auto& day : days) {
    const int32_t missions = missionsOf(*day);
    if (missions == 0) break;
    if (!isAllTaken(*day, missions)) return false;
  }
  return days.back()->EndTime >= now;
}

bool isReached(const Day& day, int32_t mission) {
  return mission < std::ssize(day.NoVal) && day.NoVal[static_cast<size_t>(mission)] == 0;
}

template <class Holds>
bool someEventFor(eEventTarget target, Holds&& holds) {
  const auto& events = Rows().DailyMissionSets;
  return std::any_of(events.begin(), events.end(), [&](const DailyMissionSet& event) {
    return event.EventTarget == toNumber(target) && holds(event);
  });
}

}  // namespace

bool HasDailyEventState(const DailyMissionSet& missionSetData) {
  const SharedList<Day> days = daysOf(missionSetData);
  const DateTime now = GameInfo::Instance()->GetNetworkTime();
  if (days.empty() || days.front()->StartTime > now || isAllReceived(days, now)) return false;
  return days.back()->EndTime >= now || IsValidDailyEventState(missionSetData);
}

bool HasDailyEventState(eEventTarget target) {
  return someEventFor(target, [](const DailyMissionSet& event) { return HasDailyEventState(event); });
}

bool IsValidDailyEventState(const DailyMissionSet& missionSetData) {
  const SharedList<Day> days = daysOf(missionSetData);
  for (const auto& day : days) {
    const int32_t missions = missionsOf(*day);
    if (missions == 0) return false;
    for (int32_t i = 0; i < missions; ++i)
      if (isReached(*day, i) && !isTaken(*day, i)) return true;
  }
  return std::any_of(days.begin(), days.end(), [](const auto& day) {
    return !isTaken(*day, kDayRewardBit) &&
           std::all_of(day->NoVal.begin(), day->NoVal.end(), [](uint8_t left) { return left == 0; });
  });
}

bool IsValidDailyEventState(eEventTarget eTarget) {
  return someEventFor(eTarget, [](const DailyMissionSet& event) { return IsValidDailyEventState(event); });
}

}  // namespace GameSupport
