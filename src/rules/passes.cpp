/*
 * Works out which rewards of a pass can be taken. GetPassTrack gathers one track into a snapshot,
 * and the methods of PassTrack decide from that alone. Waiting is their base: UpTo filters its
 * list, NextPoint takes its lowest step, and StateOf asks NextPoint. The points come from another
 * source for each pass, and a pass that is over has no rows, so nothing waits on it. A snapshot
 * doesn't follow the account, so get a new one after a reward was taken.
 */
#include "rules/passes.h"

#include "engine/base/log.h"
#include "state/GameInfo.h"
#include "state/times.h"

using Row = GameTable::Random::Param;

// --- A track

PassTrack::Steps PassTrack::Waiting() const {
  Steps waiting;
  // Taken itself is excluded and Value included: with Taken 10 and Value 30, the steps at 20 and
  // 30 wait, those at 10 and 40 don't. A closed track gives an empty list.
  if (IsOpen)
    std::ranges::copy_if(Rows, std::back_inserter(waiting),
                         [this](const Row* step) { return Taken < step->Value && step->Value <= Value; });
  return waiting;
}

PassTrack::Steps PassTrack::UpTo(int32_t point) const {
  Steps steps = Waiting();
  // The point must be that of a waiting step. With 20, 30 and 40 waiting, 30 brings the steps at
  // 20 and 30, but 25 brings nothing.
  if (std::ranges::find(steps, point, &Row::Value) == steps.end()) return {};
  std::erase_if(steps, [point](const Row* step) { return step->Value > point; });
  return steps;
}

int32_t PassTrack::NextPoint() const {
  const Steps waiting = Waiting();
  // The rows are in the order of the table, so the lowest step has to be searched for. A step at 0
  // points can't wait while Taken is 0 or more, which leaves 0 free to mean none.
  const auto next = std::ranges::min_element(waiting, {}, &Row::Value);
  return next == waiting.end() ? 0 : (*next)->Value;
}

ePassRewardState PassTrack::StateOf(int32_t point) const {
  if (point <= Taken) return ePassRewardState::Reward_Complete;
  // Reward_After covers steps out of reach as well as reached ones with a lower step before them.
  // With Taken 10, Value 30 and steps at each ten, 20 is Reward_Use and 30 is Reward_After.
  return point == NextPoint() ? ePassRewardState::Reward_Use : ePassRewardState::Reward_After;
}

namespace GameSupport {
namespace {

Shared<PassSetData> passOf(int32_t passId) {
  return firstOf(account().UserData->PassSetDataList, &PassSetData::PassID, passId);
}

// Searches by Type, while passOf compares the PassID. Callers give both the number of the same
// ePassSystemType, so the two columns have to agree.
const GameTable::PassSet::Param* rowOf(ePassSystemType pass) {
  return Rows().FindPassSet(
      [pass](const GameTable::PassSet::Param& row) { return row.Type == toNumber(pass); });
}

int32_t missionPoints() {
  int32_t points = 0;
  // A state other than 0 means that the points of the mission were taken; one that is done but
  // unclaimed adds nothing yet.
  for (const auto& mission : account().PassMissionData)
    if (mission->PassID == toNumber(ePassSystemType::Gold) && mission->PassMissionState != 0 &&
        mission->PassMissionTableData)
      points += mission->PassMissionTableData->RewardPoint;
  return points;
}

// The steps of the story pass are stages: the highest of these that was won.
int32_t storyPoints() {
  // A gap doesn't hold the player back: with steps at stages 5, 9 and 12, and 5 and 12 won, the
  // result is 12. Once the pass is over there are no rows, and it is 0.
  int32_t highest = 0;
  for (const bool isSpecial : {false, true})
    for (const Row* step : GetPassRows(ePassSystemType::Story, isSpecial))
      if (step->Value > highest && account().GetStageClearData(step->Value)) highest = step->Value;
  return highest;
}

}  // namespace

// --- One pass

bool IsPassOver(ePassSystemType pass) {
  const auto* row = rowOf(pass);
  // A pass without a row isn't over, so callers that need the row must test for it themselves.
  return row && GetTimeWithString(row->EndTime) < GetCurrentServerTime();
}

int32_t GetPassValue(ePassSystemType pass) {
  switch (pass) {
    case ePassSystemType::Gold: return missionPoints();
    case ePassSystemType::Rank: return account().UserData->Level;
    case ePassSystemType::Story: return storyPoints();
  }
  return 0;
}

PassTrack::Steps GetPassRows(ePassSystemType pass, bool isSpecial) {
  constexpr int32_t kHighestPoint = 255;  // that a request can name
  const auto* row = rowOf(pass);
  if (!row || IsPassOver(pass)) return {};
  const int32_t group = isSpecial ? row->S_RewardID : row->N_RewardID;
  auto steps = Rows().FindAllRandom([group](const Row& step) { return step.GroupID == group; });
  std::erase_if(steps, [](const Row* step) {
    const bool isTooHigh = step->Value > kHighestPoint;
    if (isTooHigh)
      log::warnOnce("nobody could take a step of a pass at {0} points: it is left out", step->Value);
    return isTooHigh;
  });
  return steps;
}

PassTrack GetPassTrack(ePassSystemType pass, bool isSpecial) {
  const Shared<PassSetData> held = passOf(toNumber(pass));
  PassTrack track;
  // Without a record of the pass, Taken stays 0, and the normal track is open all the same.
  if (held) track.Taken = isSpecial ? held->Pass_SPReward : held->Pass_NormalReward;
  track.Value = GetPassValue(pass);
  track.IsOpen = !isSpecial || GetUseSPItem(toNumber(pass));
  track.Rows = GetPassRows(pass, isSpecial);
  return track;
}

std::vector<PassRewardData> GetPassSteps(ePassSystemType pass) {
  std::vector<PassRewardData> steps;
  for (const Row* reward : GetPassRows(pass, false)) steps.push_back({reward->Value, reward, nullptr});
  // Special rewards join the step with the same points or add one of their own. Normal steps at 10
  // and 20 and special ones at 20 and 30 make three entries, of which 20 holds both.
  for (const Row* reward : GetPassRows(pass, true)) {
    const auto step = std::ranges::find(steps, reward->Value, &PassRewardData::PassPoint);
    if (step == steps.end())
      steps.push_back({reward->Value, nullptr, reward});
    else
      step->SpecialRewardTableData = reward;
  }
  // Steps that only the special track has were appended at the end, so the list must be sorted
  // before it is shown.
  std::ranges::stable_sort(steps, {}, &PassRewardData::PassPoint);
  return steps;
}

// --- Its missions

bool HasPassMissionBegun(const PassMissionData& mission) {
  return mission.PassMissionTableData &&
         GetTimeWithString(mission.PassMissionTableData->ActiveTime) <= GetCurrentServerTime();
}

bool CanTakePassMission(const PassMissionData& mission) {
  // The value is what remains to be done, so 0 means finished; the state stays 0 until the points
  // are taken.
  return mission.PassMissionState == 0 && mission.PassMissionValue == 0 && HasPassMissionBegun(mission);
}

// --- As the account holds them

int32_t GetActivePassMission() {
  const DateTime now = account().GetNetworkTime();
  const auto* pass = Rows().FindPassSet([now](const GameTable::PassSet::Param& row) {
    return GetTimeWithString(row.StartTime) < now && now < GetTimeWithString(row.EndTime, true);
  });
  return pass ? pass->PassID : 0;
}

bool GetUseSPItem(int32_t passSetId) {
  const Shared<PassSetData> pass = passOf(passSetId);
  return pass && GetCurrentServerTime() < pass->PassBuyEndTime;
}

int32_t GetPassMissionPoint(int32_t passSetId) {
  return passOf(passSetId) ? GetPassValue(static_cast<ePassSystemType>(passSetId)) : 0;
}

bool GetPassRewardFlag(int32_t passSetId) {
  const auto pass = static_cast<ePassSystemType>(passSetId);
  // A special track that isn't held is closed and gives 0, so its rewards don't raise the flag.
  return passOf(passSetId) &&
         (GetPassTrack(pass, false).NextPoint() != 0 || GetPassTrack(pass, true).NextPoint() != 0);
}

bool GetPassMissionFlag() {
  const int32_t running = GetActivePassMission();
  const auto& missions = account().PassMissionData;
  return running > 0 && std::any_of(missions.begin(), missions.end(), [running](const auto& mission) {
           return mission->PassID == running && mission->PassMissionState == 0 &&
                  mission->PassMissionValue == 0;
         });
}

}  // namespace GameSupport
