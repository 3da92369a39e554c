/*
 * Answers from the account's records and the game tables what can be claimed or joined at this
 * moment. For weekly rewards, the number of a reward is both its bit in the flag and its place in
 * the order of slots, so the two must stay in step. Events are placed by comparing the present
 * time with the time strings of their rows. Nothing here changes the account.
 */
#include "rules/missions.h"

#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

// --- Weekly missions

bool IsComplateMissionRecive(uint32_t ComplateFlag, int32_t rewardCount) {
  // A number outside 0 to 31 has no bit in the flag and counts as not taken; the range is tested
  // first, so IsOnBitIdx isn't asked about it.
  return rewardCount >= 0 && rewardCount < 32 && IsOnBitIdx(ComplateFlag, rewardCount);
}

std::array<WeeklyMission, 7> GetWeeklyMissions(const GameTable::WeeklyMissionSet::Param& week) {
  const auto mission = [](const std::string& name, int32_t count) {
    return WeeklyMission{static_cast<eMISSIONTYPE>(CompareMissionString(name)), count};
  };
  return {mission(week.WMCon0, week.WMCnt0), mission(week.WMCon1, week.WMCnt1),
          mission(week.WMCon2, week.WMCnt2), mission(week.WMCon3, week.WMCnt3),
          mission(week.WMCon4, week.WMCnt4), mission(week.WMCon5, week.WMCnt5),
          mission(week.WMCon6, week.WMCnt6)};
}

std::vector<int32_t> GetPossibleWeeklyRewards() {
  const WeekMissionData& missions = *account().WeekMissionData;
  const auto isTaken = [&](int32_t reward) {
    return IsComplateMissionRecive(missions.fMissionRewardFlag, reward);
  };
  std::vector<int32_t> waiting;
  // The number runs on through both loops, so the second one starts at 7 only if there are seven
  // slots.
  int32_t reward = 0, taken = 0;
  for (const uint32_t left : missions.fMissionRemainCntSlot) {
    if (isTaken(reward))
      ++taken;
    else if (left == 0)
      waiting.push_back(reward);
    ++reward;
  }
  // What counts is rewards taken, not missions done. With 5 taken, rewards 7 and 8 wait, while 9
  // still needs 7.
  for (const int32_t needed : kMissionsForCountRewards) {
    if (!isTaken(reward) && taken >= needed) waiting.push_back(reward);
    ++reward;
  }
  return waiting;
}

int32_t GetPossibleReciveMissionRewardCount() {
  return static_cast<int32_t>(GetPossibleWeeklyRewards().size());
}

int32_t CompareMissionString(std::string_view desc) {
  for (const auto& [type, name] : enumEntries<eMISSIONTYPE>())
    if (type != eMISSIONTYPE::MAX_ && equalIgnoringCase(name, desc)) return toNumber(type);
  return 0;
}

// --- Logins

bool IsPossibleLoginBonus() {
  // The time of day is cut off: after a bonus on the 5th at 23:50, the next is possible from the
  // 6th at 00:00.
  return account().UserData->LoginBonusRecentDate.addDays(1).date() <= GetServerClock();
}

bool HasLoginEvent() {
  const auto& events = account().UserData->ListLoginEventInfo;
  const DateTime now = GetServerClock();
  return std::any_of(events.begin(), events.end(), [now](const auto& event) { return event.EndTime >= now; });
}

// --- Events

int32_t GetJoinEventState(int32_t eventid) {
  constexpr int32_t kUnknown = 0, kNotBegun = -1, kPlayable = 2, kRewardsOnly = 1, kOver = -2;
  const Shared<EventSetData> event = account().GetEventSetData(eventid);
  if (!event || !event->TableData) return kUnknown;
  const DateTime now = account().GetNetworkTime();
  // The tests follow the course of an event, and each relies on the earlier ones having failed.
  if (GetTimeWithString(event->TableData->StartTime) > now) return kNotBegun;
  if (GetTimeWithString(event->TableData->PlayCloseTime, true) > now) return kPlayable;
  return GetTimeWithString(event->TableData->EndTime, true) > now ? kRewardsOnly : kOver;
}

const GameTable::InfluenceMissionSet::Param* GetCurrentInfluenceMissionSet(bool isRewardTime) {
  const DateTime now = GetCurrentServerTime();
  return Rows().FindInfluenceMissionSet([=](const GameTable::InfluenceMissionSet::Param& event) {
    // Both windows open at StartTime, so the one for rewards can also find an event that is still
    // being played.
    const std::string& end = isRewardTime ? event.RewardTime : event.EndTime;
    return GetTimeWithString(event.StartTime) <= now && now <= GetTimeWithString(end, true);
  });
}

int32_t GetCurrentInfluenceEventItemID() {
  const auto* event = GetCurrentInfluenceMissionSet(true);
  return event ? event->EventItemID : 0;
}

}  // namespace GameSupport
