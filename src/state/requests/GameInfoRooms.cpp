/*
 * Turns rooms and their figures into packets and applies the answers to the account. Saving is the
 * case to watch: the send writes the room into RoomThemeSlotDetail and the answer, which has no
 * data, applies it from there. Nothing else may change that object in between. The other answers
 * bring their own data.
 */
#include "state/requests/GameInfoRooms.h"
#include "state/ask.h"
#include "state/records/characters.h"

namespace {

// Null bytes give an empty stream, so a room or figure without details can be sent as well.
PktInfoStream StreamOf(const Block& bytes) {
  PktInfoStream stream;
  if (bytes) stream.DoAdd(*bytes);
  return stream;
}

PktInfoRoomFigureSlot::Piece PieceOf(const RoomThemeFigureSlotData& figure) {
  PktInfoRoomFigureSlot::Piece piece;
  piece.tableID_ = static_cast<uint32_t>(figure.TableID);
  piece.actionID1_ = static_cast<uint32_t>(figure.Action1);
  // A figure without table data counts as costume 0.
  const int32_t costume = figure.TableData ? figure.TableData->ContentsIndex : 0;
  // The flag isn't copied as it stands but passed through CostumeStateOf together with the costume
  // it belongs to.
  piece.skinStateFlag_ =
      static_cast<uint32_t>(CostumeStateOf(static_cast<uint32_t>(figure.CostumeStateFlag), costume));
  piece.costumeClr_ = static_cast<uint8_t>(figure.CostumeColor);
  piece.figureSlotNum_ = static_cast<uint8_t>(figure.SlotNum);
  piece.themeSlotNum_ = static_cast<uint8_t>(figure.RoomThemeSlotNum);
  piece.detail_ = StreamOf(figure.detailarry);
  return piece;
}

}  // namespace

Request GameInfoRooms::Send_SetMainRoomTheme(int32_t roomthemeslotnum, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSetMainRoomTheme>(static_cast<uint8_t>(roomthemeslotnum), callback,
                                            &IOfflineServer::Proc_SetMainRoomTheme, roomthemeslotnum);
}

void GameInfoRooms::RecvAckSetMainRoomTheme(uint8_t roomThemeSlotNum) {
  UserData->RoomThemeSlot = roomThemeSlotNum;
  RecvProtocolData();
}

Request GameInfoRooms::Send_RoomPurchase(int32_t storeroomtid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRoomPurchase>(static_cast<uint32_t>(storeroomtid), callback,
                                        &IOfflineServer::Proc_RoomPurchase, storeroomtid);
}

void GameInfoRooms::RecvAckRoomPurchase(const std::shared_ptr<PktInfoRoomStorePurchase>& purchase) {
  // One purchase can bring several pieces, each entered by itself; what they cost is booked once,
  // after them.
  for (const PktInfoRoomStorePurchase::Piece& bought : purchase->infos_)
    SetPktInfoRoomPurchaseOne(bought.purchase_);
  ApplyPktInfoMaterItemGoods(purchase->retConsume_);
  RecvProtocolData(purchase);
}

Request GameInfoRooms::Send_RoomThemeSlotDetailInfo(int32_t roomthemeslotnum,
                                                    const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRoomThemeSlotDetailInfo>(static_cast<uint8_t>(roomthemeslotnum), callback,
                                                   &IOfflineServer::Proc_RoomThemeSlotDetailInfo,
                                                   roomthemeslotnum);
}

void GameInfoRooms::RecvAckRoomThemeSlotDetailInfo(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room) {
  SetPktInfoRoomThemeSlotDetail(*room);
  RecvProtocolData(room);
}

// The answer doesn't repeat the room, so what was sent is kept until then.
Request GameInfoRooms::Send_RoomThemeSlotSave(const Shared<RoomThemeSlotData>& room,
                                              const SharedList<RoomThemeFigureSlotData>& figures,
                                              const OnReceiveCallBack& callback) {
  // Has to come first: the lines below overwrite RoomThemeSlotDetail, which an earlier save may
  // still need for its answer.
  if (IsProtocolData()) return {};
  // A reference, so the writes below go straight into the kept room.
  PktInfoRoomThemeSlot::Piece& theme = RoomThemeSlotDetail->themeSlot_;
  theme.slotNum_ = static_cast<uint32_t>(room->SlotNum);
  theme.tableID_ = static_cast<uint32_t>(room->TableID);
  // The place in the list is the number of the function, so the order of RoomThemeFuncList
  // matters. On, off, on switches 0 and 2 on and 1 off. Switching off is done explicitly because
  // the kept room may still have the function on from before.
  for (size_t i = 0; i < room->RoomThemeFuncList.size(); ++i)
    room->RoomThemeFuncList[i]->On ? theme.DoOnFunc(i) : theme.DoOffFunc(i);
  theme.data_ = StreamOf(room->ArrLightInfo);
  // Figures are appended below, so those of an earlier save have to be gone first.
  RoomThemeSlotDetail->DoClear();
  for (const Shared<RoomThemeFigureSlotData>& figure : figures)
    RoomThemeSlotDetail->figureSlot_.infos_.push_back(PieceOf(*figure));

  // Without the network the room is applied at once, ahead of the answer. Clearing the list first
  // leaves this room as the only one.
  if (!netFlag) {  // the device keeps one room
    RoomThemeSlotList.clear();
    SetPktInfoRoomThemeSlotDetail(*RoomThemeSlotDetail);
  }
  return Ask<Requests::ReqRoomThemeSlotSave>(*RoomThemeSlotDetail, callback,
                                             &IOfflineServer::Proc_RoomThemeSlotSave, room, figures);
}

void GameInfoRooms::RecvAckRoomThemeSlotSave() {
  SetPktInfoRoomThemeSlotDetail(*RoomThemeSlotDetail);
  RecvProtocolData();
}
