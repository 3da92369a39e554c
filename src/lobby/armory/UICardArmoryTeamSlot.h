#pragma once
// UICardArmoryTeamSlot: the team of cards that the player has chosen for some content: those of its cards
// that were ever collected, its name, and what it brings.

#include "core/enums/screens.h"
#include "core/widgets/FSlot.h"
#include "lobby/inventory/UIItemListSlot.h"

class UICardArmoryTeamSlot : public FSlot {
  CLASS(UICardArmoryTeamSlot, FSlot)

  Ref<UIItemListSlot> kCardItemListSlot00, kCardItemListSlot01, kCardItemListSlot02;
  Ref<Label> kCardTeamNameLabel, kCardTeamValueLabel;  // may be missing
  FIELDS(kCardItemListSlot00, kCardItemListSlot01, kCardItemListSlot02, kCardTeamNameLabel,
         kCardTeamValueLabel)

  void UpdateSlot(eCharSelectFlag content);  // without such a team it stays as it is

 private:
  void SetCardItem(UIItemListSlot* cardSlot, int32_t cardTableId);
};
