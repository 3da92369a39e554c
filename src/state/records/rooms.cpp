/*
 * Fills, copies and saves the rooms, their switchable functions and the figures placed in them. A
 * room owns its list of functions and rebuilds it from the table whenever a packet comes, taking
 * only the on or off states from the packet. Records are saved by position, and a room hands its
 * own position down to its functions. Table rows are never saved: loading finds them again by
 * TableID, which is therefore read first.
 */
#include "state/records/rooms.h"

#include "state/GameInfo.h"
#include "state/records/characters.h"

namespace {

// Makes a new block each time, so copies that still share the former one keep their bytes.
Block blockOf(const PktInfoStream& stream) { return std::make_shared<std::vector<uint8_t>>(stream.stm_); }

}  // namespace

// --- Functions of a room

RoomThemeFuncData::RoomThemeFuncData(int32_t tableid)
    : TableID(tableid), TableData(Rows().FindRoomFunc(tableid)) {}

// TableData stays null in the copy, unlike in copies of rooms and figures.
Shared<RoomThemeFuncData> RoomThemeFuncData::DeepCopy() const {
  auto copy = std::make_shared<RoomThemeFuncData>();
  copy->TableID = TableID;
  copy->On = On;
  return copy;
}

// The room's position is part of the key itself; with n alone, the functions of two rooms would
// overwrite each other.
void RoomThemeFuncData::Persist(Saved& saved, int32_t room, int32_t n) {
  saved(fillIn("RoomThemeFuncData_TableID_{0}_", room), n, TableID);
  saved(fillIn("RoomThemeFuncData_On_{0}_", room), n, On);
  if (saved.isLoading()) TableData = Rows().FindRoomFunc(TableID);
}

// --- Rooms

RoomThemeSlotData::RoomThemeSlotData(int32_t slot, int32_t tableid)
    : SlotNum(slot), TableID(tableid), TableData(Rows().FindRoomTheme(tableid)) {}

// Each function is copied as an object of its own, so switching one in the copy leaves the
// original as it was. The lights are only shared.
Shared<RoomThemeSlotData> RoomThemeSlotData::DeepCopy() const {
  auto copy = std::make_shared<RoomThemeSlotData>(SlotNum, TableID);
  copy->ArrLightInfo = ArrLightInfo;
  for (const Shared<RoomThemeFuncData>& function : RoomThemeFuncList)
    copy->RoomThemeFuncList.push_back(function->DeepCopy());
  return copy;
}

void RoomThemeSlotData::SetPktData(const PktInfoRoomThemeSlot::Piece& piece) {
  SlotNum = static_cast<int32_t>(piece.slotNum_);
  TableID = static_cast<int32_t>(piece.tableID_);
  TableData = Rows().FindRoomTheme(TableID);
  ArrLightInfo = blockOf(piece.data_);
  RoomThemeFuncList.clear();
  for (const auto& row : Rows().RoomFuncs) {
    if (row.RoomTheme != TableID) continue;
    auto function = std::make_shared<RoomThemeFuncData>(row.ID);
    // The list's size before the push is the number of the bit. For theme 4 and rows of themes 4,
    // 7 and 4, the first row reads bit 0 and the third reads bit 1.
    function->SetPktData(piece.IsOnFunc(RoomThemeFuncList.size()));  // bits follow the theme's order, not ids
    RoomThemeFuncList.push_back(std::move(function));
  }
}

void RoomThemeSlotData::Persist(Saved& saved, int32_t n) {
  saved("RoomThemeSlotData_SlotNum_", n, SlotNum);
  saved("RoomThemeSlotData_TableID_", n, TableID);
  saved.list(Saved::numbered("RoomThemeSlotData_RoomThemeFuncListCount_", n), RoomThemeFuncList, n);
  // Loading always asks for the block, while saving does so only when there are bytes to write.
  if (saved.isLoading() || (ArrLightInfo && !ArrLightInfo->empty()))
    saved.kept("RoomThemeSlotData_LightInfo_", n, ArrLightInfo);
  else  // the room that was saved here before may have had lights
    settings::erase(Saved::numbered("RoomThemeSlotData_LightInfo_", n));
  if (saved.isLoading()) TableData = Rows().FindRoomTheme(TableID);
}

// --- Figures

RoomThemeFigureSlotData::RoomThemeFigureSlotData(int32_t tableid)
    : TableID(tableid), TableData(Rows().FindRoomFigure(tableid)) {}

Shared<RoomThemeFigureSlotData> RoomThemeFigureSlotData::DeepCopy() const {
  auto copy = std::make_shared<RoomThemeFigureSlotData>(*this);
  // The original may still point to a row of a table that was replaced since, so the copy looks up
  // its own.
  copy->TableData = Rows().FindRoomFigure(TableID);
  return copy;
}

void RoomThemeFigureSlotData::SetPktData(const PktInfoRoomFigureSlot::Piece& piece) {
  SlotNum = piece.figureSlotNum_;
  RoomThemeSlotNum = piece.themeSlotNum_;
  TableID = static_cast<int32_t>(piece.tableID_);
  Action1 = static_cast<int32_t>(piece.actionID1_);
  TableData = Rows().FindRoomFigure(TableID);
  detailarry = blockOf(piece.detail_);
  // Needs the row found above, because the flags are worked out with its ContentsIndex; without a
  // row, 0 stands in.
  CostumeStateFlag = CostumeStateOf(piece.skinStateFlag_, TableData ? TableData->ContentsIndex : 0);
  CostumeColor = piece.costumeClr_;
}

void RoomThemeFigureSlotData::Persist(Saved& saved, int32_t n) {
  saved("RoomThemeFigureSlotData_SlotNum_", n, SlotNum);
  saved("RoomThemeFigureSlotData_RoomThemeSlotNum_", n, RoomThemeSlotNum);
  saved("RoomThemeFigureSlotData_TableID_", n, TableID);
  saved("RoomThemeFigureSlotData_Action1_", n, Action1);
  // Saved as already converted by SetPktData, so loading must not convert it again.
  saved("RoomThemeFigureSlotData_CostumeStateFlag_", n, CostumeStateFlag);
  saved("RoomThemeFigureSlotData_CostumeColor_", n, CostumeColor);
  saved("RoomThemeFigureSlotData_DetailArr_", n, detailarry);
  if (saved.isLoading()) TableData = Rows().FindRoomFigure(TableID);
}
