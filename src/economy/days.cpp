/*
 * Moves a player's calendar on at the first arrival of a date and writes the letters due then;
 * also reckons when a week of missions ends and which set follows. BeginDay works on a copy of the
 * calendar and hands it back with the letters, so nothing counts until the caller keeps the
 * result.
 */
#include "economy/days.h"

#include "assets/config/game_config.h"

namespace economy {
namespace {

const GameTable::LoginBonus::Param* BonusOf(const GameTable& tables, const Calendar& calendar) {
  return tables.FindLoginBonus([&](const GameTable::LoginBonus::Param& row) {
    return row.LoginGroupID == calendar.group && row.LoginCnt == calendar.day;
  });
}

}  // namespace

std::optional<NewDay> BeginDay(const GameTable& tables, const Calendar& calendar,
                               std::span<const Membership> memberships, engine::DateTime now) {
  constexpr int32_t kPastTheLastDay = 8;
  // Dates are compared, not spans of 24 hours: 23:59 and then 0:01 are two days. A clock that was
  // set back gives nothing.
  if (calendar.group == 0 || calendar.day >= kPastTheLastDay || calendar.last.date() >= now.date())
    return std::nullopt;
  NewDay begun{calendar, {}};
  Calendar& today = begun.calendar;
  today.daysInARow = calendar.last.date().addDays(1) == now.date() ? calendar.daysInARow + 1 : 1;
  ++today.days;
  today.last = now;
  // The row of the old day names the group that follows, so it is looked up before the day moves
  // on.
  const auto* before = BonusOf(tables, calendar);
  if (before && before->NextGroupID != 0)
    today.group = before->NextGroupID, today.day = 1;
  else
    ++today.day;

  const auto* bonus = BonusOf(tables, today);
  if (const auto gift = bonus ? FirstOf(tables, bonus->RewardGroupID) : std::nullopt)
    begun.letters.push_back({static_cast<eMailType>(bonus->SendMailTypeID), bonus->LoginCnt, *gift});
  for (const Membership& membership : memberships) {
    const auto* row = tables.FindMonthlyFee(membership.id);
    const auto daysLeft = static_cast<int32_t>((membership.end.date() - now.date()).totalDays());
    if (const auto gift = row ? FirstOf(tables, row->D_RewardID) : std::nullopt)
      begun.letters.push_back({static_cast<eMailType>(row->SendMailTypeID), daysLeft, *gift});
  }
  return begun;
}

engine::DateTime EndOfWeek(const GameConfig& config, engine::DateTime now) {
  constexpr int32_t kWeek = 7;
  // Adding kWeek keeps the remainder from being negative: from day 3 to reset day 1 it is (1 - 3 +
  // 7) % 7 = 5. On the reset day itself it is 0, and once the hour has passed the end lies a week
  // further.
  const int32_t days = (config.WeeklyResetDay - now.dayOfWeek() + kWeek) % kWeek;
  const engine::DateTime end = now.date().addDays(days).addHours(config.WeeklyResetTime);
  return end > now ? end : end.addDays(kWeek);
}

int32_t NextWeek(const GameTable& tables, int32_t missions) {
  return tables.FindWeeklyMissionSet(missions + 1) ? missions + 1 : 1;
}

}  // namespace economy
