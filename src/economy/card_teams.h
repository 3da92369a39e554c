#pragma once
// Teams of cards, the rows of CardFormation: how far a player has come with one.

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>

namespace economy {

struct BookedCard {
  bool isGrown = false;  // awake and at the highest level
  bool isLoved = false;  // at the highest favour
};
using CardBook = std::function<std::optional<BookedCard>(int32_t card)>;  // none for one that isn't in it

// Of all cards of a team, or of one. Each of the others needs the first.
struct CardTeamState {
  static CardTeamState Of(std::initializer_list<int32_t> cards, const CardBook& book);  // 0: no card there

  bool isThere = true;  // in the book
  bool isGrown = true, isLoved = true;
  int32_t GetFlagCount() const { return isThere + isGrown + isLoved; }
  bool IsComplete() const { return isThere && isGrown && isLoved; }  // it can be chosen
};

}  // namespace economy
