#include "rules/missions.h"

#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

// --- Weekly missions

bool IsComplateMissionRecive(uint32_t ComplateFlag, int32_t rewardCount) {
  return rewardCount >= 0 && rewardCount < 32 && IsOnBitIdx(ComplateFlag, rewardCount);
}

int32_t GetPossibleReciveMissionRewardCount() {
  constexpr int32_t kRewardsAfter[] = {2, 5, 7};  // taken rewards of missions
  const WeekMissionData& missions = *GameInfo::Instance()->WeekMissionData;
  const auto slots = static_cast<int32_t>(missions.fMissionRemainCntSlot.size());
  const auto isTaken = [&](int32_t reward) {
    return IsComplateMissionRecive(missions.fMissionRewardFlag, reward);
  };
  int32_t waiting = 0, taken = 0;
  for (int32_t slot = 0; slot < slots; ++slot) {
    if (isTaken(slot))
      ++taken;
    else if (missions.fMissionRemainCntSlot[static_cast<size_t>(slot)] == 0)
      ++waiting;
  }
  int32_t reward = slots;
  for (const int32_t needed : kRewardsAfter)
    if (!isTaken(reward++) && taken >= needed) ++waiting;
  return waiting;
}

int32_t CompareMissionString(std::string_view desc) {
  for (const auto& [type, name] : enumEntries<eMISSIONTYPE>())
    if (type != eMISSIONTYPE::MAX_ && equalIgnoringCase(name, desc)) return toNumber(type);
  return 0;
}

// --- Logins

bool IsPossibleLoginBonus() {
  return GameInfo::Instance()->UserData->LoginBonusRecentDate.addDays(1).date() <= GetServerClock();
}

bool HasLoginEvent() {
  const auto& events = GameInfo::Instance()->UserData->ListLoginEventInfo;
  const DateTime now = GetServerClock();
  return std::any_of(events.begin(), events.end(), [now](const auto& event) { return event.EndTime >= now; });
}

// --- Events

int32_t GetJoinEventState(int32_t eventid) {
  constexpr int32_t kUnknown = 0, kNotBegun = -1, kPlayable = 2, kRewardsOnly = 1, kOver = -2;
  const Shared<EventSetData> event = GameInfo::Instance()->GetEventSetData(eventid);
  if (!event || !event->TableData) return kUnknown;
  const DateTime now = GameInfo::Instance()->GetNetworkTime();
  if (GetTimeWithString(event->TableData->StartTime) > now) return kNotBegun;
  if (GetTimeWithString(event->TableData->PlayCloseTime, true) > now) return kPlayable;
  return GetTimeWithString(event->TableData->EndTime, true) > now ? kRewardsOnly : kOver;
}

const GameTable::InfluenceMissionSet::Param* GetCurrentInfluenceMissionSet(bool isRewardTime) {
  const DateTime now = GetCurrentServerTime();
  return Rows().FindInfluenceMissionSet([=](const GameTable::InfluenceMissionSet::Param& event) {
    const std::string& end = isRewardTime ? event.RewardTime : event.EndTime;
    return GetTimeWithString(event.StartTime) <= now && now <= GetTimeWithString(end, true);
  });
}

int32_t GetCurrentInfluenceEventItemID() {
  const auto* event = GetCurrentInfluenceMissionSet(true);
  return event ? event->EventItemID : 0;
}

}  // namespace GameSupport
