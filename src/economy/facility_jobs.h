#pragma once
// Jobs of facilities: how long they take and what they bring. A card that helps there shortens each job by
// its grade and level. Its own skill helps one kind of facility only: it raises what comes of the job, or
// shortens the making of items once more.

#include "economy/deals.h"

namespace economy {

using Facility = GameTable::Facility::Param;

struct Helper {
  const GameTable::Card::Param* card = nullptr;  // nobody
  int32_t level = 1, skillLevel = 1;
};
float ShorteningBy(const Helper& helper);                           // percent of the time
float SkillRateOf(const Helper& helper, const Facility& facility);  // 0.1 for 10 %; 0 for another kind
float JobMinutes(float minutes, const Facility& facility, const Helper& helper);
int32_t JobEffect(const Facility& facility, int32_t level, const Helper& helper);

// What building it (from level 0) or improving it costs; null when it can't be.
const Price* FacilityPrice(const GameTable& tables, const Facility& facility, int32_t level, int32_t rank);

// Whoever stops the making of items gets back what it took.
std::vector<Gain> StoppedMaking(const GameTable& tables, int32_t recipe, int32_t times);

}  // namespace economy
