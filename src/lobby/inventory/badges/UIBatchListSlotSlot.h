#pragma once
// UIBatchListSlotSlot: the cell that shows a badge: in a team's three places, where an empty one can be
// filled, and in the list to choose from. Held there, it tells all about its badge.

#include "core/enums/items.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "engine/ui/tween.h"
#include "state/records/equipment.h"

// A row of a list that shows a team with its badges: a component of the object that ParentGO names.
class BadgeTeamRow {
 public:
  virtual ~BadgeTeamRow() = default;
  virtual void OnShowBadgeToolTip() = 0;
};

class UIBatchListSlotSlot : public FSlot {
  CLASS(UIBatchListSlotSlot, FSlot)

  // Somebody's team, the player's own, and the list to choose from.
  NESTED_ENUM(eBadgeSlotType, int32_t, Info = 0, Equip = 1, EquipSlot = 2, Slot = 3)

  Ref<Picture> kBatchTex;
  Ref<Label> kBatchLevelLabel;
  Ref<Sprite> kPlusSpr, kRefreshSpr;  // can be filled, can be changed
  Ref<Sprite> kSlotbgSpr;             // with the number of the place
  Ref<Label> kSlotNumLabel;
  Ref<Sprite> kSelSpr;  // its main option is the team's
  Ref<engine::Tween> kSelTweenScale, kSelTweenAlpha;
  Ref<Sprite> kFrmSpr, kSelFrmSpr;  // around all that can be chosen, and the one that is
  FIELDS(kBatchTex, kBatchLevelLabel, kPlusSpr, kRefreshSpr, kSlotbgSpr, kSlotNumLabel, kSelSpr,
         kSelTweenScale, kSelTweenAlpha, kFrmSpr, kSelFrmSpr)

  // `index` is the number of the place, 1 to 3, or the one in the list; without a badge the cell is empty.
  void UpdateSlot(int32_t index, int32_t mainOptID, const Shared<BadgeData>& badge, eBadgeSlotType type,
                  eContentsPosKind posKind, bool selected);

  void OnClick_Slot();
  void OnPressStart();
  void OnPressed();
  void OnPressing_Slot();
  OPERATIONS(OnClick_Slot, OnPressStart, OnPressed, OnPressing_Slot)

 private:
  void ShowNumber(int32_t number);
  void ChooseBadge() const;  // for this place

  Shared<BadgeData> badge_;
  eBadgeSlotType type_ = eBadgeSlotType::Info;
  eContentsPosKind posKind_{};
  int32_t index_ = 0;
};
