/*
 * Works out a new line-up of the lobby on its own copy of the list, and gives it back unchanged
 * for a place outside it.
 */
#include "rules/lobby_places.h"

#include <algorithm>

namespace GameSupport {

static bool isThere(const std::vector<int64_t>& places, int32_t place) {
  return place >= 0 && place < std::ssize(places);
}

std::vector<int64_t> WithCharacterAt(std::vector<int64_t> places, int32_t place, int64_t characterUid) {
  if (!isThere(places, place)) return places;
  const int64_t before = places[static_cast<size_t>(place)];
  std::ranges::replace(places, characterUid, before);
  places[static_cast<size_t>(place)] = characterUid;
  return places;
}

std::vector<int64_t> WithoutCharacterAt(std::vector<int64_t> places, int32_t place) {
  if (isThere(places, place)) places[static_cast<size_t>(place)] = 0;
  return places;
}

}  // namespace GameSupport
