#pragma once
// Cleared stages, the result of the last one, and the player's records of time attack.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "assets/tables/game_table.h"
#include "net/records/stages.h"
#include "state/Persist.h"

// The missions of a stage that are done. They only become more.
class StageClearData : public Persistent<StageClearData> {
 public:
  StageClearData() = default;
  explicit StageClearData(int32_t tableid);

  void SetPktData(const PktInfoStageClear::Piece& stage);
  void Persist(Saved& saved, int32_t n);

  int32_t GetMissionCount() const;
  int32_t GetClearCount() const;
  bool IsClearMission(int32_t index) const;  // in spite of its name: whether it is still to do
  bool IsClearAll() const { return GetClearCount() == GetMissionCount(); }

  // By stage id, the highest first when SortUp is set: set it just before sorting.
  static int32_t CompareFuncStageID(const StageClearData& a, const StageClearData& b);
  static inline bool SortUp = true;

  int32_t TableID = -1;
  std::array<int32_t, 3> Mission{};  // the mission's id once it is done, 0 before
  const GameTable::Stage::Param* TableData = nullptr;
};

class TimeAttackClearData : public Persistent<TimeAttackClearData> {
 public:
  TimeAttackClearData() = default;
  explicit TimeAttackClearData(int32_t tableid);

  void SetPktData(const PktInfoTimeAtkStageRec::Piece& record);
  void Persist(Saved& saved, int32_t n);

  int32_t TableID = 0;
  int32_t HighestScore = 0;  // milliseconds
  int64_t CharCUID = 0;
  DateTime HighestScoreRemainTime;  // local: when the record expires
  const GameTable::Stage::Param* TableData = nullptr;
};

// The account before and after the last stage.
struct GameResultData {
  int32_t StageID = 0;
  int32_t UserBeforeLevel = 0, UserAfterLevel = 0, UserBeforeExp = 0, UserAfterExp = 0;
  int64_t CharUID = 0;
  int32_t CharBeforeGrade = 0;
  int32_t CharBeforeLevel = 0, CharAfterLevel = 0, CharBeforeExp = 0, CharAfterExp = 0;
  std::array<int64_t, 3> CardUID{};
  std::array<int32_t, 3> CardFavorBeforeLevel{}, CardFavorAfterLevel{}, CardFavorBeforeExp{},
      CardFavorAfterExp{};
  std::array<int64_t, toNumber(eGOODSTYPE::COUNT)> Goods{};  // by eGOODSTYPE
  std::vector<int32_t> ClearMissionIDList;
  void Init() { *this = {}; }
};
