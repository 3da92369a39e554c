/*
 * Sets a row's name, marks and shop button; an owned thing can't be bought again.
 */
#include "lobby/room/RoomRow.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(RoomRow)

void RoomRow::Show(int32_t name, bool isOwned, bool isSet, bool isSold) {
  isOwned_ = isOwned;
  FLocalizeString::SetLabel(lbName, name);
  setActive(sprDisable, !isOwned);
  setActive(sprSet, isSet);
  setActive(btnBuy, !isOwned && isSold);
}
