#pragma once
// The pictures of events. A server announces them as banners; without one the event's row names them.

#include <string>

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"

namespace GameSupport {

std::string GetEventPicture(const GameTable::EventSet::Param& event, eBannerType type);  // empty for none

}  // namespace GameSupport
