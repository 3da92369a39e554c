#pragma once
// RoomRow: base of the rows that name something which a room or a figure can have: whether it is owned,
// whether they have it now, and the way to the shop.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class RoomRow : public FSlot {
  CLASS(RoomRow, FSlot)

  Ref<Label> lbName;
  Ref<Sprite> sprDisable;  // it isn't owned
  Ref<Sprite> sprSet;      // they have it
  Ref<Button> btnBuy;
  FIELDS(lbName, sprDisable, sprSet, btnBuy)

 protected:
  void Show(int32_t name, bool isOwned, bool isSet, bool isSold);
  bool IsOwned() const { return isOwned_; }

 private:
  bool isOwned_ = false;
};
