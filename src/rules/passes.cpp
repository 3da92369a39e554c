#include "rules/passes.h"

#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

using Random = GameTable::Random::Param;

Shared<PassSetData> passOf(int32_t passId) {
  return firstOf(GameInfo::Instance()->UserData->PassSetDataList, &PassSetData::PassID, passId);
}

int32_t missionPoints(int32_t passId) {
  int32_t points = 0;
  for (const auto& mission : GameInfo::Instance()->PassMissionData)
    if (mission->PassID == passId && mission->PassMissionState != 0 && mission->PassMissionTableData)
      points += mission->PassMissionTableData->RewardPoint;
  return points;
}

// The rewards of the story pass ask for stages: the highest of these that was cleared.
int32_t storyPoints() {
  const auto* pass = Rows().FindPassSet(
      [](const GameTable::PassSet::Param& row) { return row.Type == toNumber(ePassSystemType::Story); });
  if (!pass) return 0;
  const GameInfo& store = *GameInfo::Instance();
  int32_t highest = 0;
  for (const Random& reward : Rows().Randoms) {
    const bool isOfPass = reward.GroupID == pass->N_RewardID || reward.GroupID == pass->S_RewardID;
    if (isOfPass && reward.Value > highest && store.GetStageClearData(reward.Value)) highest = reward.Value;
  }
  return highest;
}

bool hasReward(int32_t group, int32_t taken, int32_t points) {
  return taken < points && Rows().FindRandom([=](const Random& reward) {
    return reward.GroupID == group && taken < reward.Value && reward.Value <= points;
  });
}

}  // namespace

int32_t GetActivePassMission() {
  const DateTime now = GameInfo::Instance()->GetNetworkTime();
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
  if (!passOf(passSetId)) return 0;
  switch (static_cast<ePassSystemType>(passSetId)) {
    case ePassSystemType::Gold: return missionPoints(passSetId);
    case ePassSystemType::Rank: return GameInfo::Instance()->UserData->Level;
    case ePassSystemType::Story: return storyPoints();
  }
  return 0;
}

bool GetPassRewardFlag(int32_t passSetId) {
  const Shared<PassSetData> pass = passOf(passSetId);
  if (!pass || !pass->PassTableData) return false;
  const int32_t points = GetPassMissionPoint(passSetId);
  return hasReward(pass->PassTableData->N_RewardID, pass->Pass_NormalReward, points) ||
         (GetUseSPItem(passSetId) && hasReward(pass->PassTableData->S_RewardID, pass->Pass_SPReward, points));
}

bool GetPassMissionFlag() {
  const int32_t running = GetActivePassMission();
  const auto& missions = GameInfo::Instance()->PassMissionData;
  return running > 0 && std::any_of(missions.begin(), missions.end(), [running](const auto& mission) {
           return mission->PassID == running && mission->PassMissionState == 0 &&
                  mission->PassMissionValue == 0;
         });
}

}  // namespace GameSupport
