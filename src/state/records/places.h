#pragma once
// Work that goes on while the player does something else: jobs of facilities, dispatched cards, and the
// notices about them.

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "net/records/events.h"
#include "net/records/facilities.h"
#include "state/Persist.h"
#include "state/records/equipment.h"

ENUM(eFACILITYSTATS, int32_t, WAIT = 0, USE = 1, COMPLETE = 2)
ENUM(eFacilityTradeType, int32_t, NONE = 0, CARD = 1, WEAPON = 2, MAX_ = 3)
ENUM_SPELLING(eFacilityTradeType, {eFacilityTradeType::MAX_, "_MAX_"})

class FacilityData : public Persistent<FacilityData> {
 public:
  FacilityData() = default;
  FacilityData(int32_t tableid, int32_t level, DateTime time, int32_t operationCnt);

  void SetPktData(const PktInfoFacility::Piece& piece);
  void Persist(Saved& saved, int32_t n);

  int32_t GetEffectValue() const;
  int32_t GetEffectValue(int32_t level) const;  // 0 for level 0
  int32_t GetEffectTime() const { return TableData ? TableData->Time : 0; }

  int32_t TableID = 0;
  int32_t Level = 0;         // 0: not built yet
  int32_t Stats = 0;         // eFACILITYSTATS; a job can be over without being COMPLETE, see RemainTime
  int64_t EquipCardUID = 0;  // 0 for none
  int64_t Selete = 0;        // what the job works on: a character, a weapon or a recipe; 0 for nothing
  DateTime RemainTime;       // local: when the job ends
  const GameTable::Facility::Param* TableData = nullptr;
  int32_t OperationCnt = 1;  // how often the job repeats
};

// The account, the card and what was worked on, before and after the last collected job.
struct FacilityResultData {
  int32_t FacilityID = 0;  // -1 for no result
  int32_t UserBeforeLevel = 0, UserAfterLevel = 0, UserBeforeExp = 0, UserAfterExp = 0;
  int64_t TargetUID = 0;
  int32_t TargetBeforeLevel = 0, TargetAfterLevel = 0, TargetBeforeExp = 0, TargetAfterExp = 0;
  int64_t ItemUID = 0;
  int32_t ItemCount = 0;
  int64_t CardUID = 0;
  int32_t CardBeforeLevel = 0, CardAfterLevel = 0, CardBeforeExp = 0, CardAfterExp = 0;

  void Init() { *this = {.FacilityID = -1}; }
};

// The materials chosen for a trade, by unique id; 0 for a free place. Only one trade screen is open at a
// time.
struct FacilitySupport {
  static std::vector<int64_t> TempTradeMaterialUIDs;

  static void CopyToTempTradeMaterialUIDs(std::span<const int64_t> uids);
  static void TardeToggleMaterial(int64_t uid, const FacilityData& facility);
  static bool IsTradeSelectMaterial(int64_t uid);
  static int32_t GetCurTradeMaterialGrade(eFacilityTradeType eType);  // of the first one still owned, else 0
};

// A place for a mission that cards are sent on.
class Dispatch {
 public:
  Dispatch() = default;
  explicit Dispatch(const PktInfoDispatch::Piece& piece) { SetDispatchData(piece); }
  Dispatch(int32_t mid, int32_t tid, DateTime etime);

  void SetDispatchData(const PktInfoDispatch::Piece& piece);
  void RefreshData();  // also whenever cards were sent or taken back

  DateTime EndTime;       // local; none while no mission runs
  int32_t TableID = 0;    // of the place
  int32_t MissionID = 0;  // offered or running
  const GameTable::CardDispatchMission::Param* TableData = nullptr;
  SharedList<CardData> UsingCardData;
};

// A line of the lobby's notice board.
struct NoticeBaseData {
  NESTED_ENUM(eTYPE, int32_t, NONE = 0, USER_ACHIEVEMENT = 1, CHAR_FAVOR = 2, CHAR_GRADEUP = 3,
              CHAR_SKILLOPEN = 4, CHAR_SkLLSLOTOPEN = 5, CHAR_CARDSLOTOPEN = 6, FACILITY_OPEN = 7,
              BOOK_OPEN = 8, WMISSION_COMPLATE = 9, CARD_FAVOR = 10, CARD_WAKE = 11, WEAPON_WAKE = 12,
              CARD_SKILLLEVELUP = 13, WEAPON_SKILLLEVELUP = 14, MAIL = 15, BOOK_OPEN_COUNT_CHAR = 16,
              BOOK_OPEN_COUNT_CARD = 17, BOOK_OPEN_COUNT_WEAPON = 18, BOOK_OPEN_COUNT_MONSTER = 19,
              DISPATCH_OPEN = 20, CHAR_AWAKEN = 21, BOOK_OPEN_COUNT_COSTUME = 22)

  NoticeBaseData() = default;
  NoticeBaseData(eTYPE type, std::string_view text1, int64_t value1, int32_t value2);
  NoticeBaseData(eTYPE type, std::string_view text1, std::string_view text2, int64_t value1, int32_t value2);

  eTYPE Type = eTYPE::NONE;
  std::string Text;
  int64_t uuid = 0;    // of the character, card or weapon it is about
  int64_t Value1 = 0;  // often the unique id of a character, so it must be as wide as one
  int32_t Value2 = 0;
};

// Time left of a job; 0 or less when it is over. The first to end comes first.
struct NoticeFacilityData {
  int32_t FacilityID = 0;
  int64_t RemainTimeTick = 0;
  static int32_t CompareFuncTick(const NoticeFacilityData& a, const NoticeFacilityData& b);
};
struct NoticeDispatchData {
  int32_t TableID = 0;
  int32_t MissionID = 0;
  int64_t RemainTimeTick = 0;
  static int32_t CompareFuncTick(const NoticeDispatchData& a, const NoticeDispatchData& b);
};
