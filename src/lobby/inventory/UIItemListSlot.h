#pragma once
// UIItemListSlot: the cell that shows one thing, in lists and alone.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIItemListSlot : public FSlot {
  CLASS(UIItemListSlot, FSlot)

  // What the cell is shown for.
  NESTED_ENUM(ePosType, int32_t, None = -1, Mat = 2)

  Ref<Sprite> kBGSpr;
  Ref<Picture> kIconSpr;
  Ref<Sprite> kFrmGradeSpr;
  Ref<Label> kCountLabel;
  FIELDS(kBGSpr, kIconSpr, kFrmGradeSpr, kCountLabel)

  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Item::Param* item);  // null: empty
  void SetCountLabel(std::string_view text);

 private:
  ePosType postype_ = ePosType::None;
  int32_t index_ = -1;
  const GameTable::Item::Param* tabledata_ = nullptr;
};
