/*
 * Declares the requests to choose, buy, read and save a room, and the methods that take in their
 * answers.
 */
#pragma once
// Requests on rooms and the figures in them.

#include "state/requests/GameInfoStore.h"

class GameInfoRooms : public GameInfoStore {
 public:
  Request Send_SetMainRoomTheme(int32_t roomthemeslotnum, const OnReceiveCallBack& callback);
  Request Send_RoomPurchase(int32_t storeroomtid, const OnReceiveCallBack& callback);
  Request Send_RoomThemeSlotDetailInfo(int32_t roomthemeslotnum, const OnReceiveCallBack& callback);
  // The room, its functions and the figures are read through their pointers without a check, so
  // none may be null. Gives back an empty Request while IsProtocolData() holds.
  Request Send_RoomThemeSlotSave(const Shared<RoomThemeSlotData>& room,
                                 const SharedList<RoomThemeFigureSlotData>& figures,
                                 const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckSetMainRoomTheme(uint8_t roomThemeSlotNum);
  void RecvAckRoomPurchase(const std::shared_ptr<PktInfoRoomStorePurchase>& purchase);
  void RecvAckRoomThemeSlotDetailInfo(const std::shared_ptr<PktInfoRoomThemeSlotDetail>& room);
  void RecvAckRoomThemeSlotSave();
};
