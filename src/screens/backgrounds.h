#pragma once
// What the pictures behind panels and loading screens have in common.

#include <cstdint>

#include "core/enums/campaigns.h"
#include "engine/ui/sprite.h"
#include "state/records/store.h"

// 1: as it is; 2 and 3: violet and red. Another difficulty changes nothing, and so does no picture.
void TintBackground(engine::Picture* picture, int32_t difficulty);

// A picture that the server announces for an event, the first of its kind; null without one. Where there is
// no server, the tables' own.
std::shared_ptr<BannerData> FindEventBanner(eBannerType type, int32_t eventId);
std::shared_ptr<BannerData> FindEventBackground(
    int32_t eventId);  // of its stages, for one that the account has
