/*
 * Folds the book's entries into one state that begins with all flags set, so a single card that
 * lags behind clears a flag for the whole team.
 */
#include "economy/card_teams.h"

namespace economy {

CardTeamState CardTeamState::Of(std::initializer_list<int32_t> cards, const CardBook& book) {
  CardTeamState state;
  for (const int32_t card : cards) {
    if (card == 0) continue;
    const std::optional<BookedCard> entry = book(card);
    if (!entry) return {.isThere = false, .isGrown = false, .isLoved = false};
    state.isGrown &= entry->isGrown;
    state.isLoved &= entry->isLoved;
  }
  return state;
}

}  // namespace economy
