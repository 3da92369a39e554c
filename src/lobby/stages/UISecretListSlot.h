#pragma once
// UISecretListSlot: one of the secret stages. Its enemies and the rules of its fight change with the server.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UISecretListSlot : public FSlot {
  CLASS(UISecretListSlot, FSlot)

  Ref<Sprite> kTypeSpr;
  std::vector<Ref<Sprite>> kOptionSprList;
  Ref<SceneObject> kSelect, kOpen, kClose, kClear;
  Ref<Label> kChapterLabel;
  FIELDS(kTypeSpr, kOptionSprList, kSelect, kOpen, kClose, kClear, kChapterLabel)

  Callback<void(int32_t index)> OnSelect;
  void UpdateSlot(int32_t index, int32_t selectIndex, const GameTable::Stage::Param& stage);

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  int32_t index_ = 0;
  bool isSelected_ = false;
};
