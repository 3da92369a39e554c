/*
 * Keeps facilities, the materials chosen for trades, dispatches and notices. Where a card is
 * placed is recorded on the card itself; facilities and dispatches find theirs by searching the
 * account's CardList, so the cards must be up to date before that search. The chosen materials are
 * one static list shared by all trades, in which 0 marks a free place.
 */
#include "state/records/places.h"

#include "core/FLocalizeString.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace {

// The growth is cut to a whole number before the base is added. With EffectValue 10,
// IncEffectValue 0.5 and level 4, 1.5 becomes 1 and the result is 11.
int32_t effectAt(const GameTable::Facility::Param* row, int32_t level) {
  if (!row) return 0;
  const float added = row->IncEffectValue * (static_cast<float>(level) - 1);
  return toInt(row->EffectValue + std::trunc(double{added}));
}

// The kind must match too, since PosValue is a character's unique id for some cards and could
// equal a table id.
bool isPlacedOn(const CardData& card, eContentsPosKind kind, int32_t id) {
  return card.PosKind == toNumber(kind) && card.PosValue == id;
}

// The text id is 4000 plus the number of the type, except for CHAR_AWAKEN, which has its own.
std::string noticeText(NoticeBaseData::eTYPE type) {
  const bool isAwaken = type == NoticeBaseData::eTYPE::CHAR_AWAKEN;
  return TextOf(isAwaken ? 4011 : 4000 + toNumber(type));
}

// Compares instead of subtracting, as a difference of ticks could overflow or not fit the result.
int32_t compareTicks(int64_t a, int64_t b) { return a < b ? -1 : a > b; }

}  // namespace

// --- Facilities

FacilityData::FacilityData(int32_t tableid, int32_t level, DateTime time, int32_t operationCnt)
    : TableID(tableid),
      Level(level),
      RemainTime(time),
      TableData(Rows().FindFacility(tableid)),
      OperationCnt(operationCnt) {}

int32_t FacilityData::GetEffectValue() const { return effectAt(TableData, Level); }
// Level 0 is answered with 0 here, while the overload without a level always goes by the row.
int32_t FacilityData::GetEffectValue(int32_t level) const {
  return level == 0 ? 0 : effectAt(TableData, level);
}

void FacilityData::SetPktData(const PktInfoFacility::Piece& piece) {
  TableID = static_cast<int32_t>(piece.tableID_);
  Level = piece.lv_;
  Stats = piece.GetState();
  Selete = static_cast<int64_t>(piece.operationValue_);
  RemainTime = GameSupport::GetLocalTime(piece.operationEndTime_);
  OperationCnt = piece.operationCnt_;
  TableData = Rows().FindFacility(TableID);
  // The packet doesn't give the card, so the first one placed on this facility is taken. The
  // return ends the whole method: steps added after the loop wouldn't run when a card is found.
  for (const Shared<CardData>& card : account().CardList)
    if (isPlacedOn(*card, eContentsPosKind::FACILITY, TableID)) {
      EquipCardUID = card->CardUID;
      return;
    }
}

void FacilityData::Persist(Saved& saved, int32_t n) {
  saved("FacilityData_TableID_", n, TableID);
  saved("FacilityData_Level_", n, Level);
  saved("FacilityData_Stats_", n, Stats);
  saved("FacilityData_EquipCardUID_", n, EquipCardUID);
  saved("FacilityData_Selete_", n, Selete);
  saved("FacilityData_RemainTime_", n, RemainTime);
  saved("FacilityData_OperationCnt_", n, OperationCnt);
  if (saved.isLoading()) TableData = Rows().FindFacility(TableID);
}

// --- Trades

std::vector<int64_t> FacilitySupport::TempTradeMaterialUIDs(4);

// Takes over the length as well as the ids, and so limits how many materials TardeToggleMaterial
// can place.
void FacilitySupport::CopyToTempTradeMaterialUIDs(std::span<const int64_t> uids) {
  TempTradeMaterialUIDs.assign(uids.begin(), uids.end());
}

void FacilitySupport::TardeToggleMaterial(int64_t uid, const FacilityData& facility) {
  std::vector<int64_t>& chosen = TempTradeMaterialUIDs;
  // Searches all places, not just the open ones, so any chosen material can be taken back. Its
  // place becomes 0 and the others don't move.
  if (const auto at = std::find(chosen.begin(), chosen.end(), uid); at != chosen.end()) {
    *at = 0;
    return;
  }
  // Each level above the first opens one more place: EffectValue 2 at level 2 gives 3. Without a
  // row there are none.
  const int64_t places =
      facility.TableData ? int64_t{facility.TableData->EffectValue} + facility.Level - 1 : 0;
  // The clamp keeps the end within the list, whatever the table and level give.
  const auto end = chosen.begin() + std::clamp<int64_t>(places, 0, std::ssize(chosen));
  // When all open places are taken, the material is left out without notice.
  if (const auto free = std::find(chosen.begin(), end, 0); free != end) *free = uid;
}

bool FacilitySupport::IsTradeSelectMaterial(int64_t uid) {
  return std::find(TempTradeMaterialUIDs.begin(), TempTradeMaterialUIDs.end(), uid) !=
         TempTradeMaterialUIDs.end();
}

// The first chosen material that the account still has decides, and the later ones aren't looked
// at. The result is 0 if none is found, if its row is missing or for other kinds of trade.
int32_t FacilitySupport::GetCurTradeMaterialGrade(eFacilityTradeType eType) {
  const GameInfo& store = account();
  const auto gradeOf = [](const auto& thing) { return thing->TableData ? thing->TableData->Grade : 0; };
  for (const int64_t uid : TempTradeMaterialUIDs) {
    if (uid <= 0) continue;
    if (eType == eFacilityTradeType::WEAPON)
      if (const auto weapon = store.GetWeaponData(uid)) return gradeOf(weapon);
    if (eType == eFacilityTradeType::CARD)
      if (const auto card = store.GetCardData(uid)) return gradeOf(card);
  }
  return 0;
}

// --- Dispatches

Dispatch::Dispatch(int32_t mid, int32_t tid, DateTime etime) : EndTime(etime), TableID(tid), MissionID(mid) {
  RefreshData();
}

// UsingCardData stays as it was; RefreshData has to be called to collect the cards.
void Dispatch::SetDispatchData(const PktInfoDispatch::Piece& piece) {
  EndTime = GameSupport::GetLocalTime(piece.operEndTime_);
  TableID = static_cast<int32_t>(piece.tableID_);
  MissionID = static_cast<int32_t>(piece.missionID_);
  TableData = Rows().FindCardDispatchMission(MissionID);
}

// The row goes by MissionID but the cards by TableID, so a new mission at the same dispatch keeps
// finding its cards.
void Dispatch::RefreshData() {
  TableData = Rows().FindCardDispatchMission(MissionID);
  UsingCardData.clear();
  for (const Shared<CardData>& card : account().CardList)
    if (isPlacedOn(*card, eContentsPosKind::DISPATCH, TableID)) UsingCardData.push_back(card);
}

// --- Notices

NoticeBaseData::NoticeBaseData(eTYPE type, std::string_view text1, int64_t value1, int32_t value2)
    : Type(type), Text(fillIn(noticeText(type), text1)), Value1(value1), Value2(value2) {}

NoticeBaseData::NoticeBaseData(eTYPE type, std::string_view text1, std::string_view text2, int64_t value1,
                               int32_t value2)
    : Type(type), Text(fillIn(noticeText(type), text1, text2)), Value1(value1), Value2(value2) {}

// The notice with the least time left comes first in ascending order.
int32_t NoticeFacilityData::CompareFuncTick(const NoticeFacilityData& a, const NoticeFacilityData& b) {
  return compareTicks(a.RemainTimeTick, b.RemainTimeTick);
}
int32_t NoticeDispatchData::CompareFuncTick(const NoticeDispatchData& a, const NoticeDispatchData& b) {
  return compareTicks(a.RemainTimeTick, b.RemainTimeTick);
}
