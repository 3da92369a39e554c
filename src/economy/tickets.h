#pragma once
// Stamina and battle points: they come back by themselves, one after the other, until all are there.

#include <cstdint>

#include "engine/time/date_time.h"

namespace economy {

struct Tickets {
  int64_t count = 0;
  engine::DateTime next;  // when one more comes; while none is missing, when it would if one were used now
  bool operator==(const Tickets&) const = default;
};

// What `tickets` have become by `now`. Who has more than all keeps them.
Tickets Recover(const Tickets& tickets, int64_t all, int32_t secondsForOne, engine::DateTime now);

}  // namespace economy
