#pragma once
// A player's days: the first arrival of each brings a gift, and some things begin anew.

#include <span>

#include "economy/gifts.h"
#include "engine/time/date_time.h"

struct GameConfig;

namespace economy {

// How far somebody is in the calendar of gifts. A new account has a group and no day of it yet.
struct Calendar {
  int32_t group = 0, day = 0;
  engine::DateTime last;  // arrival that counted
  int32_t days = 0, daysInARow = 0;
};

struct Membership {  // one that runs
  int32_t id = 0;
  engine::DateTime end;
};

struct NewDay {
  Calendar calendar;
  std::vector<Letter> letters;
};
// None for whoever has been here today, by whoever's clock `now` is.
std::optional<NewDay> BeginDay(const GameTable& tables, const Calendar& calendar,
                               std::span<const Membership> memberships, engine::DateTime now);

engine::DateTime EndOfWeek(const GameConfig& config, engine::DateTime now);  // of its missions
int32_t NextWeek(const GameTable& tables, int32_t missions);  // the set of the week after; they take turns

}  // namespace economy
