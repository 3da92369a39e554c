#pragma once
// UITradableListSlot: a line with a weapon or a card that a trade can bring. Its button tells all about it.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/server.h"

class UITradableListSlot : public FSlot {
  CLASS(UITradableListSlot, FSlot)

  Ref<Sprite> kGradeIconSpr;
  Ref<Label> kNameLabel;
  Ref<Picture> kWeaponCharTex;  // whose weapon it is
  Ref<Sprite> kCardTypeSpr;
  FIELDS(kGradeIconSpr, kNameLabel, kWeaponCharTex, kCardTypeSpr)

  void UpdateSlot(const GameTable::Card::Param* card);  // null: an empty line
  void UpdateSlot(const GameTable::Weapon::Param* weapon);
  void SetState(bool state);  // shows its grade and its name

  void OnClick_DetailInfo();
  OPERATIONS(OnClick_DetailInfo)

 private:
  template <class Row>
  void Fill(eREWARDTYPE type, const Row* row);
  std::optional<RewardData> rewardData_;
};
