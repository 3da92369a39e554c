#pragma once
// UIItemListSlot: the cell that shows one thing, in lists and alone.

#include "assets/tables/game_table.h"
#include "core/enums/battle.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/server.h"

class UIItemListSlot : public FSlot {
  CLASS(UIItemListSlot, FSlot)

  // What the cell is shown for.
  NESTED_ENUM(ePosType, int32_t, None = -1, Mat = 2, Result = 21)

  Ref<Sprite> kBGSpr;
  Ref<Picture> kIconSpr;
  Ref<Sprite> kFrmGradeSpr;
  Ref<Label> kCountLabel;
  Ref<Sprite> kGradeSpr;
  Ref<Sprite> kTypeSpr;          // of a card
  Ref<Sprite> kGoodsSpr;         // in place of the icon
  Ref<Sprite> kCardTypeFlagSpr;  // it is there thanks to cards of this type
  FIELDS(kBGSpr, kIconSpr, kFrmGradeSpr, kCountLabel, kGradeSpr, kTypeSpr, kGoodsSpr, kCardTypeFlagSpr)

  void UpdateSlot(ePosType postype, int32_t index, const GameTable::Item::Param* item);  // null: empty
  void UpdateSlot(ePosType postype, int32_t index, const RewardData& reward);
  void SetCardTypeFlag(eSTAGE_CONDI type, bool isShown);
  void SetCountLabel(std::string_view text);

 private:
  ePosType postype_ = ePosType::None;
  int32_t index_ = -1;
  const GameTable::Item::Param* tabledata_ = nullptr;
};
