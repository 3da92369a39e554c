/*
 * Builds a figure's data from its table row, or from a saved slot, which starts with the same row
 * and then lays the saved values over it.
 */
#include "lobby/room/figure/FigureData.h"

#include "state/GameInfo.h"

FigureData::FigureData(int32_t tableId) : tableId(tableId), tableData(Rows().FindRoomFigure(tableId)) {
  // Kind is NONE_ without a row, so tableData is not null where it is read.
  const auto* costume =
      Kind() == eContentsPosKind::COSTUME ? Rows().FindCostume(tableData->ContentsIndex) : nullptr;
  if (costume && costume->SubHairChange == 1) CostumeStateFlag = 1 << toNumber(eCostumeStateFlag::CSF_HAIR);
}

FigureData::FigureData(const RoomThemeFigureSlotData& slot) : FigureData(slot.TableID) {
  placement = true;
  if (slot.detailarry) saveData = sSaveData::FromBytes(*slot.detailarry).value_or(sSaveData());
  ChangeFigureActionData(slot.Action1);
  // Replaces the hair bit that the first constructor may have set from the costume's row.
  CostumeStateFlag = slot.CostumeStateFlag;
  CostumeColor = slot.CostumeColor;
}

void FigureData::ChangeFigureActionData(int32_t id) { actionData = {id, Rows().FindRoomAction(id)}; }

eContentsPosKind FigureData::Kind() const {
  return tableData ? static_cast<eContentsPosKind>(tableData->ContentsType) : eContentsPosKind::NONE_;
}
