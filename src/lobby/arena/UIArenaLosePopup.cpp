/*
 * Fills one team card, drawn as an enemy's, from the account's MatchTeam each time the popup is
 * renewed.
 */
#include "lobby/arena/UIArenaLosePopup.h"

#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaLosePopup)
SCREEN_LAYOUT(UIArenaLosePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIArenaLosePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (kArenaBattleListSlot) kArenaBattleListSlot->UpdateSlot(false, account().MatchTeam, true);
}
