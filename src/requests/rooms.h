/*
 * Sends changes to the player's rooms and asks for their details; each call takes along a
 * callback.
 */
#pragma once
// Requests on rooms and the figures in them.

#include "requests/Request.h"

Request Send_SetMainRoomTheme(int32_t roomthemeslotnum, const OnReceiveCallBack& callback);
Request Send_RoomPurchase(int32_t storeroomtid, const OnReceiveCallBack& callback);
Request Send_RoomThemeSlotDetailInfo(int32_t roomthemeslotnum, const OnReceiveCallBack& callback);
// The account must hold a RoomThemeSlotDetail before this call.
Request Send_RoomThemeSlotSave(const Shared<RoomThemeSlotData>& room,
                               const SharedList<RoomThemeFigureSlotData>& figures,
                               const OnReceiveCallBack& callback);
