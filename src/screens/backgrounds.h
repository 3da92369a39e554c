#pragma once
// What the pictures behind panels and loading screens have in common.

#include <cstdint>

#include "engine/ui/sprite.h"
#include "state/records/store.h"

// 1: as it is; 2 and 3: violet and red. Another difficulty changes nothing, and so does no picture.
void TintBackground(engine::Picture* picture, int32_t difficulty);

// The server's picture for the stages of an event; null without one.
std::shared_ptr<BannerData> FindEventBackground(int32_t eventId);
