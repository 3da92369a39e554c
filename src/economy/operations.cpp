/*
 * Finds an operation by its exact number of participants, counts the places still open and rolls
 * what comes home.
 */
#include "economy/operations.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"

namespace economy {

const Operation* FindOperation(const GameTable& tables, int32_t group, int32_t participants) {
  return tables.FindFacilityOperationRoom(
      [=](const Operation& row) { return row.GroupID == group && row.ParticipantCount == participants; });
}

// With 12 allowed and 9 away, 3 may still go; with 13 away it is 0, not -1.
int32_t PlacesOnTheWay(int32_t away) { return std::max(CurrentGameConfig().ParticipantMaxCount - away, 0); }

Gain BringHome(const Operation& operation) {
  return {eREWARDTYPE::ITEM, operation.ProductIndex,
          random::inclusive(operation.ProductValueMin, operation.ProductValueMax)};
}

}  // namespace economy
