#pragma once
// What all screens of limited-time events share. The board names the event by its id, and the server
// announces its pictures.
//
// First an event is open as a whole. Then its stages close, and what was won there can still be spent.

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"
#include "engine/ui/sprite.h"
#include "state/records/store.h"

namespace events {

using Event = GameTable::EventSet::Param;

const Event* Chosen();                    // on the board; null for one that the account has no record of
bool IsPlayable(int32_t eventId);         // its stages are open, too
std::string EndText(const Event& event);  // until when all that is open now stays so

// How often a reward is still there. The record counts those of one box, or of one step of an exchange.
int32_t LeftOf(const Shared<EventSetData>& record, int32_t reward, int32_t unknown = 0);

Texture* ItemIcon(int32_t itemId);                                      // null for none
void ShowPicture(Picture* picture, eBannerType type, int32_t eventId);  // stays as it is without such a one
void ShowRules();                                                       // of the chosen event

}  // namespace events
