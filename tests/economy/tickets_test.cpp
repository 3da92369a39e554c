/*
 * Checks how many tickets have come back by a given time and when the next is due, where one comes
 * every three minutes until there are ten.
 */
#include "economy/tickets.h"

#include <gtest/gtest.h>

using economy::Recover;
using economy::Tickets;
using engine::DateTime;

TEST(Tickets, ComeBackOneAfterTheOther) {
  constexpr int32_t kThreeMinutes = 180;
  const DateTime noon(2030, 6, 1, 12);
  const auto recovered = [&](Tickets before, DateTime now) {
    return Recover(before, 10, kThreeMinutes, now);
  };
  // After seven minutes those of 12:00, 12:03 and 12:06 are back, so 4 become 7 and the next is
  // due at 12:09. A due time 400 days off is brought back to three minutes from now.
  const struct {
    const char* what;
    Tickets before;
    DateTime now;
    Tickets after;
  } cases[] = {
      {"none yet", {4, noon}, noon.addSeconds(-1), {4, noon}},
      {"one", {4, noon}, noon, {5, noon.addMinutes(3)}},
      {"several, and the next is on its way", {4, noon}, noon.addMinutes(7), {7, noon.addMinutes(9)}},
      {"all", {4, noon}, noon.addDays(1), {10, noon.addDays(1).addMinutes(3)}},
      {"the first that is used comes back later",
       {10, noon},
       noon.addDays(1),
       {10, noon.addDays(1).addMinutes(3)}},
      {"who has more keeps them", {25, noon}, noon.addDays(1), {25, noon.addDays(1).addMinutes(3)}},
      {"a clock that was ahead", {4, noon.addDays(400)}, noon, {4, noon.addMinutes(3)}},
  };
  for (const auto& [what, before, now, after] : cases) EXPECT_EQ(recovered(before, now), after) << what;
}
