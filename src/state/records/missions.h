#pragma once
// Missions, passes, achievements, campaigns and the faction event.

#include <array>
#include <cstdint>
#include <string>

#include "assets/tables/game_table.h"
#include "core/prelude.h"
#include "net/records/PktMsgType.h"
#include "net/records/common.h"
#include "state/records/shared.h"

struct DailyMissionData {
  struct Piece {
    DateTime StartTime;  // local
    DateTime EndTime;    // local
    uint32_t GroupID = 0;
    uint32_t RwdFlag = 0;
    std::array<uint8_t, 10> NoVal{};
    uint8_t Day = 0;
  };
  SharedList<Piece> Infos;
};
struct WeekMissionData {
  uint32_t fWeekMissionSetID = 0;
  std::array<uint32_t, 7> fMissionRemainCntSlot{};
  uint32_t fMissionRewardFlag = 0;
  DateTime fWeekMissionResetDate;  // local
};
struct GllaMissionData {
  int32_t GroupID = 0;
  int32_t Count = 0;
  int32_t Step = 0;
  bool LoginBonusDisplayFlag = false;
};
struct GuerrillaCampData {
  DateTime StartDate;  // local
  DateTime EndDate;    // local
  int32_t EffectValue = 0;
  std::string Type;
  int32_t Name = 0;
  int32_t Desc = 0;
  int32_t Condition = 0;
};
struct GuerrillaMissionData {
  DateTime StartDate;  // local
  DateTime EndDate;    // local
  std::string Type;
  int32_t Name = 0;
  int32_t Desc = 0;
  int32_t Condition = 0;
  int32_t Count = 0;
  int32_t GroupID = 0;
  int32_t GroupOrder = 0;
  int32_t RewardType = 0;
  int32_t RewardIndex = 0;
  int32_t RewardValue = 0;
};
struct InfluenceData {
  struct Piece {
    uint64_t Point = 0;
    uint32_t InfluID = 0;
    uint32_t UserCount = 0;
  };
  uint64_t TotalPoint = 0;
  SharedList<Piece> Infos;
};
struct InfluenceMissionData {
  uint32_t GroupID = 0;
  uint32_t InfluID = 0;
  uint32_t RwdFlag = 0;
  uint32_t TgtRwdFlag = 0;
  std::array<uint8_t, 20> Val{};
};
struct InfluenceRankData {
  struct Piece {
    std::string Name;
    uint64_t UUID = 0;
    uint32_t MarkID = 0;
    uint32_t InfluencePoint = 0;
    uint8_t Rank = 0;
    uint8_t Level = 0;
  };
  SharedList<Piece> Infos;
  PktInfoTime LaseUpdateTime;
  uint32_t IdInRankTable = 0;
  uint8_t NowRank = 0;
};
ENUM(ePassSystemType, int32_t, Gold = 1, Rank = 2, Story = 3)
struct PassSetData {
  int32_t PassID = 0;
  DateTime PassBuyEndTime;  // local
  int32_t Pass_NormalReward = 0;
  int32_t Pass_SPReward = 0;
  const GameTable::PassSet::Param* PassTableData = nullptr;
};
struct PassMissionData {
  int32_t PassID = 0;
  const GameTable::PassMission::Param* PassMissionTableData = nullptr;
  int32_t PassMissionID = 0;
  int32_t PassMissionValue = 0;  // still to do
  int32_t PassMissionState = 0;  // not 0: the reward was taken
};
struct AchieveData {
  int32_t GroupID = -1;
  int32_t GroupOrder = -1;
  int32_t Value = 0;
  bool bTotalComplete = false;
  const GameTable::Achieve::Param* TableData = nullptr;
};
