/*
 * Builds the packets for choosing, buying, loading and saving rooms, and puts the answers into the
 * account. The packet goes to the queue along with plain values for the offline procedure. Every
 * answer updates the account before it calls RecvProtocolData, so whatever that call sets off
 * finds the new state. Saving shares the account's RoomThemeSlotDetail between request and answer.
 */
#include "requests/rooms.h"

#include "requests/ask.h"
#include "requests/offline/rooms.h"
#include "state/records/characters.h"

namespace {

// A null block gives a stream with nothing added, so a room without light data or a figure without
// details can still be packed.
PktInfoStream StreamOf(const Block& bytes) {
  PktInfoStream stream;
  if (bytes) stream.DoAdd(*bytes);
  return stream;
}

PktInfoRoomFigureSlot::Piece PieceOf(const RoomThemeFigureSlotData& figure) {
  PktInfoRoomFigureSlot::Piece piece;
  piece.tableID_ = static_cast<uint32_t>(figure.TableID);
  piece.actionID1_ = static_cast<uint32_t>(figure.Action1);
  // A figure without its table row counts as costume 0 when its state flag is worked out.
  const int32_t costume = figure.TableData ? figure.TableData->ContentsIndex : 0;
  piece.skinStateFlag_ =
      static_cast<uint32_t>(CostumeStateOf(static_cast<uint32_t>(figure.CostumeStateFlag), costume));
  // These three are cut to 8 bits and must lie in 0 to 255: 256 would go out as 0.
  piece.costumeClr_ = static_cast<uint8_t>(figure.CostumeColor);
  piece.figureSlotNum_ = static_cast<uint8_t>(figure.SlotNum);
  piece.themeSlotNum_ = static_cast<uint8_t>(figure.RoomThemeSlotNum);
  piece.detail_ = StreamOf(figure.detailarry);
  return piece;
}

}  // namespace

Request Send_SetMainRoomTheme(int32_t roomthemeslotnum, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqSetMainRoomTheme>(static_cast<uint8_t>(roomthemeslotnum), callback,
                                            &IRoomsOffline::Proc_SetMainRoomTheme, roomthemeslotnum);
}

void RecvAckSetMainRoomTheme(uint8_t roomThemeSlotNum) {
  account().UserData->RoomThemeSlot = roomThemeSlotNum;
  RecvProtocolData();
}

Request Send_RoomPurchase(int32_t storeroomtid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRoomPurchase>(static_cast<uint32_t>(storeroomtid), callback,
                                        &IRoomsOffline::Proc_RoomPurchase, storeroomtid);
}

void RecvAckRoomPurchase(const std::shared_ptr<PktInfoRoomStorePurchase>& purchase) {
  for (const PktInfoRoomStorePurchase::Piece& bought : purchase->infos_)
    account().SetPktInfoRoomPurchaseOne(bought.purchase_);
  account().ApplyPktInfoMaterItemGoods(purchase->retConsume_);
  RecvProtocolData(purchase);
}

Request Send_RoomThemeSlotDetailInfo(int32_t roomthemeslotnum, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRoomThemeSlotDetailInfo>(static_cast<uint8_t>(roomthemeslotnum), callback,
                                                   &IRoomsOffline::Proc_RoomThemeSlotDetailInfo,
                                                   roomthemeslotnum);
}

void RecvAckRoomThemeSlotDetailInfo(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room) {
  account().SetPktInfoRoomThemeSlotDetail(*room);
  RecvProtocolData(room);
}

// The answer doesn't repeat the room, so what was sent is kept until then.
Request Send_RoomThemeSlotSave(const Shared<RoomThemeSlotData>& room,
                               const SharedList<RoomThemeFigureSlotData>& figures,
                               const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  // A reference into the account, which must already hold a RoomThemeSlotDetail. The edits below
  // change that record before any answer comes, which is why IsProtocolData is asked first.
  PktInfoRoomThemeSlot::Piece& theme = account().RoomThemeSlotDetail->themeSlot_;
  theme.slotNum_ = static_cast<uint32_t>(room->SlotNum);
  theme.tableID_ = static_cast<uint32_t>(room->TableID);
  // Switches are written both ways, because the record may still have others from before.
  for (size_t i = 0; i < room->RoomThemeFuncList.size(); ++i)
    room->RoomThemeFuncList[i]->On ? theme.DoOnFunc(i) : theme.DoOffFunc(i);
  theme.data_ = StreamOf(room->ArrLightInfo);
  // The loop after this appends, so earlier figures must be gone by then or they would be sent
  // again.
  account().RoomThemeSlotDetail->DoClear();
  for (const Shared<RoomThemeFigureSlotData>& figure : figures)
    account().RoomThemeSlotDetail->figureSlot_.infos_.push_back(PieceOf(*figure));

  return Ask<Requests::ReqRoomThemeSlotSave>(*account().RoomThemeSlotDetail, callback,
                                             &IRoomsOffline::Proc_RoomThemeSlotSave, room, figures);
}

void RecvAckRoomThemeSlotSave() {
  // The account's own record is passed back in, so it must still be what the save wrote, and
  // SetPktInfoRoomThemeSlotDetail has to cope with an argument that belongs to the account itself.
  account().SetPktInfoRoomThemeSlotDetail(*account().RoomThemeSlotDetail);
  RecvProtocolData();
}
