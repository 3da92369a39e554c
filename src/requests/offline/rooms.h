/*
 * Each body here is empty and so never calls its Done, which counts as a refusal; a room operation
 * works offline only once a derived class overrides it.
 */
#pragma once
// IRoomsOffline: what the device answers about rooms.

#include "requests/offline/OfflineFamily.h"
#include "state/records/rooms.h"

class IRoomsOffline : public OfflineFamily {
 public:
  virtual void Proc_RoomPurchase(int32_t /*storeroomtid*/, const Done&) {}
  virtual void Proc_SetMainRoomTheme(int32_t /*roomthemeslotnum*/, const Done&) {}
  virtual void Proc_RoomThemeSlotDetailInfo(int32_t /*roomthemeslotnum*/, const Done&) {}
  virtual void Proc_RoomThemeSlotSave(const Shared<RoomThemeSlotData>&,
                                      const SharedList<RoomThemeFigureSlotData>&, const Done&) {}
};
