// The test server's events with new missions every day. They begin when the account does, and a day begins 24
// hours after the one before. What is done counts for all days that have begun.

#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Day = PktInfoMission::Daily::Piece;
using EventRow = GameTable::DailyMissionSet::Param;
using DayMission = GameTable::DailyMission::Param;

// Rewards are numbered by their bit in rwdFlag_. Numbers below kDayReward are those of single
// missions, kDayReward is for a finished day, and what follows up to kLastReward is for the whole
// event.
constexpr uint8_t kDayReward = toNumber(Day::ENUM::DAY_1), kLastReward = toNumber(Day::ENUM::COM_1);

// Missions whose No has no slot in noVal_ are left out here, so the callers can use No as an index
// without checking again. An empty result also tells that the event has no such day.
std::vector<const DayMission*> MissionsOfDay(const Day& day) {
  return Tables().FindAllDailyMission([&](const DayMission& mission) {
    return mission.GroupID == static_cast<int32_t>(day.groupID_) && mission.Day == day.day_ &&
           mission.No >= 0 && mission.No < std::ssize(day.noVal_);
  });
}

// The slot counts down from MissionValue, and 0 means that the mission is done.
uint8_t& LeftToDo(Day& day, const DayMission& mission) { return day.noVal_[static_cast<size_t>(mission.No)]; }
// With rwdFlag_ at 5, which is 101 in binary, rewards 0 and 2 are taken and reward 1 is not.
bool IsTaken(const Day& day, uint8_t reward) { return (day.rwdFlag_ >> reward & 1) != 0; }
bool HasBegun(const Day& day) { return day.startTM_.time_ <= ServerTime().time_; }

// Gives it when the player has earned it.
bool GiveForDay(Gift& gift, const std::vector<Day>& days, const Day& day, uint8_t reward) {
  // The upper limit is checked first, since the number comes from the client and is used as a
  // shift in IsTaken.
  if (reward > kLastReward || !HasBegun(day) || IsTaken(day, reward)) return false;
  if (reward < kDayReward) {
    const auto missions = MissionsOfDay(day);
    const auto mission = std::ranges::find(missions, int32_t{reward}, &DayMission::No);
    // A mission must be found before its slot is read: that proves the number is within noVal_. A
    // slot without a mission holds 0 as well and would otherwise look done.
    if (mission == missions.end() || day.noVal_[reward] != 0) return false;
    gift.AddPackage((*mission)->RewardGroupID);
    return true;
  }
  // Slots without a mission are 0 from the start and don't stand in the way of the day's reward.
  // The event's reward belongs to day 1 and needs the day's reward taken, not just earned, on each
  // day of the same group.
  const bool isEarned = reward == kDayReward
                            ? std::ranges::all_of(day.noVal_, [](uint8_t left) { return left == 0; })
                            : day.day_ == 1 && std::ranges::all_of(days, [&](const Day& other) {
                                return other.groupID_ != day.groupID_ || IsTaken(other, kDayReward);
                              });
  const EventRow* event = Tables().FindDailyMissionSet(static_cast<int32_t>(day.groupID_));
  // The row for a day has the day's number as its Value, so day 3 looks for 3. The reward for the
  // whole event is the row with 0.
  const auto* row = Tables().FindRandom([&](const auto& r) {
    return event && r.GroupID == event->RewardGroupID && r.Value == (reward == kDayReward ? day.day_ : 0);
  });
  if (!isEarned || !row) return false;
  gift.Add(eREWARDTYPE{static_cast<uint8_t>(row->ProductType)}, row->ProductIndex, row->ProductValue);
  return true;
}

}  // namespace

PktInfoMission::Daily DailyMissionsFromToday(uint8_t rank) {
  // This is the target to leave out. An account of rank 1 gets no COMEBACK events and one of rank
  // 2 no WELCOME events, while events for other targets are kept for both.
  const eEventTarget others = rank > 1 ? eEventTarget::WELCOME : eEventTarget::COMEBACK;
  PktInfoMission::Daily days;
  for (const EventRow& event : Tables().DailyMissionSets) {
    if (event.EventTarget == toNumber(others)) continue;
    Day day;
    day.groupID_ = static_cast<uint32_t>(event.ID);
    // Days are counted up until one has no missions, so a gap in the table ends the event there.
    for (day.day_ = 1; !MissionsOfDay(day).empty(); ++day.day_) {
      // Day 1 begins now, and day 3 begins after 48 hours and ends after 72.
      day.startTM_ = ServerTime(TimeSpan::fromDays(day.day_ - 1));
      day.endTM_ = ServerTime(TimeSpan::fromDays(day.day_));
      // The same object serves for all days of an event, so the counts of the day before must be
      // cleared first.
      day.noVal_ = {};
      for (const DayMission* mission : MissionsOfDay(day))
        LeftToDo(day, *mission) = static_cast<uint8_t>(mission->MissionValue);
      days.infos_.push_back(day);
    }
  }
  return days;
}

// Returns just the days whose counts have moved, as copies made after the change. It is empty when
// nothing was left to count.
PktInfoMission::Daily CountDailyMissions(Account& account, eMISSIONTYPE type, int32_t times) {
  PktInfoMission::Daily changed;
  for (Day& day : account.mission_.daily_.infos_) {
    const auto before = day.noVal_;
    // No more is taken off than is left, because the unsigned count would wrap around: with 3 left
    // and 5 done it stops at 0.
    if (HasBegun(day))
      for (const DayMission* mission : MissionsOfDay(day))
        if (equalIgnoringCase(mission->MissionType, enumName(type)))
          LeftToDo(day, *mission) -= static_cast<uint8_t>(std::min<int32_t>(LeftToDo(day, *mission), times));
    if (day.noVal_ != before) changed.infos_.push_back(day);
  }
  return changed;
}

void LobbyServer::ReqRewardDailyMission(Client& client,
                                        const std::shared_ptr<PktInfoRwdDailyMissionReq>& wanted) {
  std::vector<Day>& days = client.account->mission_.daily_.infos_;
  const auto day = std::ranges::find_if(
      days, [&](const Day& d) { return d.groupID_ == wanted->groupID_ && d.day_ == wanted->day_; });
  Gift gift(world, *client.account);
  // One reward is given per request. The order of the checks matters, as the day and the first
  // number are read only once both are known to exist.
  if (day == days.end() || wanted->idxs_.idxs_.vals_.size() != 1 ||
      !GiveForDay(gift, days, *day, wanted->idxs_.idxs_.vals_.front()))
    return Refuse(client, GlobalC2S::Common::ReqRewardDailyMission);
  // GiveForDay only reads this flag. Setting it here is what makes a second request for the same
  // reward fail, and what counts towards the event's reward.
  day->rwdFlag_ |= 1u << wanted->idxs_.idxs_.vals_.front();
  PktInfoRwdDailyMissionAck answer;
  answer.products_ = gift.Pack();
  answer.retRwdFlag_ = day->rwdFlag_;
  answer.groupID_ = day->groupID_;
  answer.day_ = day->day_;
  global.AckRewardDailyMission(client.host, answer);
}
