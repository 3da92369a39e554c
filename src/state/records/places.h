#pragma once
// Facilities, dispatched cards, the notices about them, and the rooms that figures stand in.

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "state/records/equipment.h"

class FacilityData {
 public:
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Stats = 0;
  int64_t EquipCardUID = 0;
  int64_t Selete = 0;
  DateTime RemainTime;
  const GameTable::Facility::Param* TableData = nullptr;
  int32_t OperationCnt = 0;
};

// What the last collected job changed; FacilityID -1 means none.
struct FacilityResultData {
  int32_t FacilityID = -1;
  int32_t UserBeforeLevel = 0, UserAfterLevel = 0, UserBeforeExp = 0, UserAfterExp = 0;
  int64_t TargetUID = 0;
  int32_t TargetBeforeLevel = 0, TargetAfterLevel = 0, TargetBeforeExp = 0, TargetAfterExp = 0;
  int64_t ItemUID = 0;
  int32_t ItemCount = 0;
  int64_t CardUID = 0;
  int32_t CardBeforeLevel = 0, CardAfterLevel = 0, CardBeforeExp = 0, CardAfterExp = 0;
  void Init() { *this = {}; }
};

struct FacilitySupport {
  static inline std::vector<int64_t> TempTradeMaterialUIDs = std::vector<int64_t>(4);  // 0 for a free place
};

class Dispatch {
 public:
  DateTime EndTime;     // local; none while no mission runs
  int32_t TableID = 0;  // of the slot
  int32_t MissionID = 0;
  const GameTable::CardDispatchMission::Param* TableData = nullptr;
  SharedList<CardData> UsingCardData;
};

struct NoticeBaseData {
  NESTED_ENUM(eTYPE, int32_t, NONE = 0, USER_ACHIEVEMENT = 1, CHAR_FAVOR = 2, CHAR_GRADEUP = 3,
              CHAR_SKILLOPEN = 4, CHAR_SkLLSLOTOPEN = 5, CHAR_CARDSLOTOPEN = 6, FACILITY_OPEN = 7,
              BOOK_OPEN = 8, WMISSION_COMPLATE = 9, CARD_FAVOR = 10, CARD_WAKE = 11)
  eTYPE Type = eTYPE::NONE;
  std::string Text;
  int64_t uuid = 0;
  int64_t Value1 = -1;  // often the unique id of a character, so it must be as wide as one
  int32_t Value2 = -1;
};
struct NoticeFacilityData {
  int32_t FacilityID = 0;
  int64_t RemainTimeTick = 0;
};
struct NoticeDispatchData {
  int32_t TableID = 0;
  int32_t MissionID = 0;
  int64_t RemainTimeTick = 0;
};

struct RoomThemeFuncData {
  int32_t TableID = 0;
  bool On = false;
  const GameTable::RoomFunc::Param* TableData = nullptr;
};
class RoomThemeSlotData {
 public:
  int32_t SlotNum = 0;
  int32_t TableID = 0;
  SharedList<RoomThemeFuncData> RoomThemeFuncList;
  const GameTable::RoomTheme::Param* TableData = nullptr;
  Block ArrLightInfo;
};
class RoomThemeFigureSlotData {
 public:
  int32_t SlotNum = 0;
  int32_t RoomThemeSlotNum = 0;
  int32_t TableID = 0;
  int32_t Action1 = 0;
  Block detailarry;
  const GameTable::RoomFigure::Param* TableData = nullptr;
  int32_t CostumeStateFlag = 0;
  int32_t CostumeColor = 0;
};
struct LobbyThemeData {
  uint64_t SysFlag = 0;
  uint64_t Flag0 = 0;
  uint64_t Flag1 = 0;
};
