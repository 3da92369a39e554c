#pragma once
// Missions of all kinds, passes, achievements, the server's campaigns and the faction event.
//
// Missions count down: 0 left to do is done. Rewards that were taken are bits beside them.

#include <array>
#include <cstdint>
#include <string>

#include "assets/tables/game_table.h"
#include "net/records/arena.h"
#include "net/records/mail.h"
#include "net/records/missions.h"
#include "net/records/server_tables.h"
#include "state/Persist.h"

// --- The player's missions

// The welcome and comeback events, which bring new missions every day. Days of ended events stay.
struct DailyMissionData {
  struct Piece {
    Piece() = default;
    explicit Piece(const PktInfoMission::Daily::Piece& day);

    DateTime StartTime;  // local; of the event
    DateTime EndTime;    // local
    uint32_t GroupID = 0;
    uint32_t RwdFlag = 0;             // by PktInfoMission::Daily::Piece::ENUM
    std::array<uint8_t, 10> NoVal{};  // left to do
    uint8_t Day = 0;                  // from 1
  };

  void ApplyPktData(const PktInfoMission::Daily& days);  // merges by group and day

  SharedList<Piece> Infos;
};

struct WeekMissionData : Persistent<WeekMissionData> {
  void SetPktData(const PktInfoMission::Weekly& missions);
  void Persist(Saved& saved);
  int32_t GetComplateCount() const;

  uint32_t fWeekMissionSetID = 0;
  std::array<uint32_t, 7> fMissionRemainCntSlot{};  // left to do
  uint32_t fMissionRewardFlag = 0;                  // by PktInfoMission::Weekly::ENUM
  DateTime fWeekMissionResetDate;                   // local
};

// How far the player is in one group of the server's campaign missions.
struct GllaMissionData {
  void SetPktData(const PktInfoMission::Guerrilla::Piece& mission);  // keeps the flag

  int32_t GroupID = 0;
  int32_t Count = 0;  // done of the current mission
  int32_t Step = 0;   // the current mission's GroupOrder
  bool LoginBonusDisplayFlag = false;
};

class AchieveData : public Persistent<AchieveData> {
 public:
  AchieveData() = default;
  AchieveData(int32_t group, int32_t order, int32_t value);

  void SetPktData(const PktInfoAchieve::Piece& achieve);
  void SetTable();
  void Persist(Saved& saved, int32_t n);

  int32_t GroupID = -1;
  int32_t GroupOrder = -1;  // the current step
  int32_t Value = 0;
  bool bTotalComplete = false;                           // no step is left
  const GameTable::Achieve::Param* TableData = nullptr;  // of the step, or of the last one
};

// --- Passes

ENUM(ePassSystemType, int32_t, Gold = 1, Rank = 2, Story = 3)

struct PassSetData {
  void SetPassSetData(const PktInfoPass::Piece& pass);

  int32_t PassID = 0;
  DateTime PassBuyEndTime;        // local: until when special rewards can be taken; none without them
  int32_t Pass_NormalReward = 0;  // points up to which rewards were taken
  int32_t Pass_SPReward = 0;      // the same of the special ones
  const GameTable::PassSet::Param* PassTableData = nullptr;
};

struct PassMissionData {
  int32_t PassID = 0;
  const GameTable::PassMission::Param* PassMissionTableData = nullptr;
  int32_t PassMissionID = 0;
  int32_t PassMissionValue = 0;  // left to do
  int32_t PassMissionState = 0;  // not 0: the reward was taken
};

// --- The server's campaigns

// Changes a rule of the game for some time.
struct GuerrillaCampData : Persistent<GuerrillaCampData> {
  void SetPktData(const PktInfoTblSvrGuerrillaCamp::Piece& campaign);
  void Persist(Saved& saved, int32_t n);

  DateTime StartDate;  // local
  DateTime EndDate;    // local
  int32_t EffectValue = 0;
  std::string Type;       // member name of eGuerrillaCampaignType
  int32_t Name = 0;       // text id
  int32_t Desc = 0;       // text id
  int32_t Condition = 0;  // what it is limited to; 0 for no limit
};

// One mission of a group that the server announced.
struct GuerrillaMissionData : Persistent<GuerrillaMissionData> {
  void SetPktData(const PktInfoTblSvrGuerrillaMission::Piece& mission);
  void Persist(Saved& saved, int32_t n);

  DateTime StartDate;  // local
  DateTime EndDate;    // local
  std::string Type;    // member name of eGuerrillaMissionType
  int32_t Name = 0;    // text id
  int32_t Desc = 0;    // text id
  int32_t Condition = 0;
  int32_t Count = 0;  // to reach
  int32_t GroupID = 0;
  int32_t GroupOrder = 0;
  int32_t RewardType = 0;  // eREWARDTYPE
  int32_t RewardIndex = 0;
  int32_t RewardValue = 0;
};

// --- The faction event

struct InfluenceData {
  struct Piece {
    Piece() = default;
    explicit Piece(const PktInfoInfluence::Piece& faction)
        : Point(faction.point_), InfluID(faction.influID_), UserCount(faction.userCnt_) {}

    uint64_t Point = 0;
    uint32_t InfluID = 0;
    uint32_t UserCount = 0;
  };

  void SetPktData(const PktInfoInfluence& factions);

  uint64_t TotalPoint = 0;  // of all factions
  SharedList<Piece> Infos;
};

struct InfluenceMissionData {
  void SetPktData(const PktInfoMission::Influ& missions);

  uint32_t GroupID = 0;
  uint32_t InfluID = 0;           // the player's faction; 0 for none yet
  uint32_t RwdFlag = 0;           // by PktInfoMission::Influ::ENUM
  uint32_t TgtRwdFlag = 0;        // by PktInfoMission::Influ::TARGET
  std::array<uint8_t, 20> Val{};  // left to do
};

struct InfluenceRankData {
  struct Piece {
    Piece() = default;
    explicit Piece(const PktInfoRankInfluence::Piece& user);

    std::string Name;
    uint64_t UUID = 0;
    uint32_t MarkID = 0;
    uint32_t InfluencePoint = 0;
    uint8_t Rank = 0;
    uint8_t Level = 0;
  };

  void SetPktData(const PktInfoRankInfluence& ranking);  // nothing if it is the ranking at hand

  SharedList<Piece> Infos;
  PktInfoTime LaseUpdateTime;  // server; names the ranking at hand
  uint32_t IdInRankTable = 0;
  uint8_t NowRank = 0;
};
