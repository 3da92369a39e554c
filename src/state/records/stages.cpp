/*
 * Keeps the player's results in stages: the missions done in a cleared stage, and the best time in
 * time attack with the character's id. Packets and saves carry only a stage's id, so its row is
 * looked up after either. The row tells which missions a stage has, while the record holds the ids
 * of those that were done.
 */
#include "state/records/stages.h"

#include "state/GameInfo.h"
#include "state/times.h"

// --- Cleared stages

static std::array<int32_t, 3> missionsOf(const GameTable::Stage::Param* stage) {
  // Gives three zeros, so a stage without a row counts as having no missions.
  if (!stage) return {};
  return {stage->Mission_00, stage->Mission_01, stage->Mission_02};  // -1 or 0 for none
}

StageClearData::StageClearData(int32_t tableid) : TableID(tableid), TableData(Rows().FindStage(tableid)) {}

void StageClearData::SetPktData(const PktInfoStageClear::Piece& stage) {
  TableID = static_cast<int32_t>(stage.tableID_);
  TableData = Rows().FindStage(TableID);
  const std::array<int32_t, 3> missions = missionsOf(TableData);
  // With missions 11, 0 and 13 and all bits on, places 0 and 2 get 11 and 13, and place 1 is not
  // written. Places whose bit is off keep what they held.
  for (uint32_t i = 0; i < missions.size(); ++i)
    if (missions[i] > 0 && stage.IsOnClear(i)) Mission[i] = missions[i];
}

// Counts what the table offers, whether done or not.
int32_t StageClearData::GetMissionCount() const {
  const std::array<int32_t, 3> missions = missionsOf(TableData);
  return static_cast<int32_t>(
      std::count_if(missions.begin(), missions.end(), [](int32_t id) { return id > 0; }));
}

// A place other than 0 is a mission done: 11, 0 and 13 give 3 - 1 = 2.
int32_t StageClearData::GetClearCount() const {
  return static_cast<int32_t>(Mission.size()) -
         static_cast<int32_t>(std::count(Mission.begin(), Mission.end(), 0));
}

bool StageClearData::IsClearMission(int32_t index) const {
  const int32_t* mission = entryAt(Mission, index, "A stage's missions");
  return mission && *mission == 0;
}

int32_t StageClearData::CompareFuncStageID(const StageClearData& a, const StageClearData& b) {
  // A record without a row is compared as id 0.
  const int32_t first = a.TableData ? a.TableData->ID : 0;
  const int32_t second = b.TableData ? b.TableData->ID : 0;
  // The comparison on the right gives 1 or 0, so ids 5 and 9 give -1, 9 and 5 give 1, and equal
  // ids give 0.
  const int32_t order = first < second ? -1 : first > second;
  return SortUp ? -order : order;
}

void StageClearData::Persist(Saved& saved, int32_t n) {
  saved("StageClearData_TableID_", n, TableID);
  saved("StageClearData_Mission_", n, Mission);
  if (saved.isLoading()) TableData = Rows().FindStage(TableID);
}

// --- Time attack

TimeAttackClearData::TimeAttackClearData(int32_t tableid)
    : TableID(tableid), TableData(Rows().FindStage(tableid)) {}

void TimeAttackClearData::SetPktData(const PktInfoTimeAtkStageRec::Piece& record) {
  // Converted to local time here and saved that way, so Persist passes it on unchanged.
  HighestScoreRemainTime = GameSupport::GetLocalTime(record.delTime_);
  CharCUID = static_cast<int64_t>(record.charUID_);
  TableID = static_cast<int32_t>(record.stageTID_);
  HighestScore = static_cast<int32_t>(record.timeRecord_Ms_);
  TableData = Rows().FindStage(TableID);
}

void TimeAttackClearData::Persist(Saved& saved, int32_t n) {
  saved("TimeAttackClearData_TableID_", n, TableID);
  saved("TimeAttackClearData_HighestScore_", n, HighestScore);
  saved("TimeAttackClearData_CharCUID_", n, CharCUID);
  saved("TimeAttackClearData_HighestScoreRemainTime_", n, HighestScoreRemainTime);
  if (saved.isLoading()) TableData = Rows().FindStage(TableID);
}
