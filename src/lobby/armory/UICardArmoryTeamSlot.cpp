/*
 * Looks up the team that is selected for the given content and copies its three cards, name and
 * bonus text into the slot. When no such team is found it returns before touching anything, so the
 * former contents stay.
 */
#include "lobby/armory/UICardArmoryTeamSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "rules/collection_bonuses.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICardArmoryTeamSlot)

void UICardArmoryTeamSlot::UpdateSlot(eCharSelectFlag content) {
  const CardTeam* team = Rows().FindCardFormation(GameSupport::GetSelectCardFormationID(content));
  if (!team) return;
  SetCardItem(kCardItemListSlot00, team->CardID1);
  SetCardItem(kCardItemListSlot01, team->CardID2);
  SetCardItem(kCardItemListSlot02, team->CardID3);
  FLocalizeString::SetLabel(kCardTeamNameLabel, team->Name);
  FLocalizeString::SetLabel(kCardTeamValueLabel, CardTeamDesc(*team));
}

void UICardArmoryTeamSlot::SetCardItem(UIItemListSlot* cardSlot, int32_t cardTableId) {
  if (!cardSlot) return;
  cardSlot->ParentGO = object();
  // A card without a book entry is passed on as 0 instead of its id; the name and the bonus are
  // shown either way.
  const bool isCollected = account().GetCardBookData(cardTableId) != nullptr;
  ShowTeamCard(cardSlot, isCollected ? cardTableId : 0, false);
}
