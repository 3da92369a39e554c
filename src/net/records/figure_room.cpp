/*
 * Writes the figure room's records out as text and looks for figures without a pose. The text of a
 * list puts its own name around the texts of its pieces, one piece to a line, and records that
 * hold others build on their GetStr.
 */
#include "net/records/figure_room.h"

#include "net/records/PN_MarshalerEx.h"
#include "net/records/texts.h"

RECORD_CODECS(FIGURE_ROOM_RECORDS)

std::string PktInfoRoomPurchase::Piece::GetStr() const { return fillIn("TP:{0} TID:{1}", type_, tableID_); }
std::string PktInfoRoomPurchase::GetStr() const { return "RoomPurchase[" + textOfAll(infos_, "\n") + "]"; }

std::string PktInfoRoomStorePurchase::Piece::GetStr() const {
  return fillIn("StoreTID:{0} Purchase[{1}]", storeTID_, purchase_.GetStr());
}

// The lights in data_ are not part of the text.
std::string PktInfoRoomThemeSlot::Piece::GetStr() const {
  return fillIn("Slot:{0} TID:{1} State:{2}", slotNum_, tableID_, funcStateFlag_);
}
std::string PktInfoRoomThemeSlot::GetStr() const { return "ThemeSlot[" + textOfAll(infos_, "\n") + "]"; }

// skinStateFlag_ and costumeClr_ are left out here.
std::string PktInfoRoomFigureSlot::Piece::GetStr() const {
  return fillIn("Slot:{0} ThemeSlot:{1} TID:{2} ActionID1:{3} ActionID2:{4} Detail:{5}", figureSlotNum_,
                themeSlotNum_, tableID_, actionID1_, actionID2_, detail_.GetStr());
}
// An empty list gives false, as there is no figure that could lack a pose.
bool PktInfoRoomFigureSlot::IsExistEmptyDefail() const {
  return std::any_of(infos_.begin(), infos_.end(), [](const Piece& piece) { return piece.IsEmptyDefail(); });
}
std::string PktInfoRoomFigureSlot::GetStr() const { return "FigureSlot[" + textOfAll(infos_, "\n") + "]"; }

std::string PktInfoRoomThemeSlotDetail::GetStr() const {
  return fillIn("RoomThemeSlotDetail[{0}\n{1}]", themeSlot_.GetStr(), figureSlot_.GetStr());
}
