#include "economy/tickets.h"

#include <algorithm>

namespace economy {

using engine::DateTime;
using engine::TimeSpan;

Tickets Recover(const Tickets& tickets, int64_t all, int32_t secondsForOne, DateTime now) {
  const TimeSpan one = TimeSpan::fromSeconds(std::max(secondsForOne, 1));
  if (tickets.count >= all) return {tickets.count, now + one};
  // A clock that was ahead made it later than it can be.
  const DateTime next = std::min(tickets.next, now + one);
  if (next > now) return {tickets.count, next};
  const int64_t came = 1 + (now - next).ticks() / one.ticks();
  if (came >= all - tickets.count) return {all, now + one};
  return {tickets.count + came, next + TimeSpan(came * one.ticks())};
}

}  // namespace economy
