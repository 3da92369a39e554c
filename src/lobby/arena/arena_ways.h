#pragma once
// What the arena's screens share: how they look, and how an opponent is found.

#include <string>

#include "core/enums/screens.h"
#include "core/widgets/FList.h"
#include "engine/time/date_time.h"
#include "requests/Request.h"

namespace GameSupport {

void SetArenaBG(int32_t bgIndex, bool isSeasonOpen);  // the panel's background, its candles burning or out

void ShowOwnRow(FList& list, int32_t index);  // scrolls to the player's row where it lies below the others

// A season may end while the player looks at it: then true, and the panel between two seasons comes.
bool LeaveEndedSeason();

int32_t GetArenaSearchPrice();  // gold; it follows the player's grade
// Looks for another opponent, if that can be paid and the team may fight. `answered` hears only of a search.
void SearchArenaOpponent(const OnReceiveCallBack& answered);

// Let the player choose who stands at a place of the arena's team, or of the tower's, where `mode` is one of
// its two screens.
void ShowArenaMemberChoice(int32_t place);
void ShowCharSeletePopupArenaTower(int32_t place, eCharSelectFlag mode);

}  // namespace GameSupport
