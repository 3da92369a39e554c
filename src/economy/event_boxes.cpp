/*
 * Keeps count of the rewards of event boxes and trades, and works out what a draw or a trade
 * costs, gives and leaves. The event's type decides which of two sheets the rewards come from, and
 * TakeEventReward passes the request to Draw or Trade accordingly. Counts and rows belong together
 * by position only, from FullBox on, so the rows of a step have to be found in the same order each
 * time. Draw and Trade change a copy of the counts and return it in the deal; after a refusal the
 * caller's own are as before.
 */
#include "economy/event_boxes.h"

#include <algorithm>
#include <numeric>

#include "core/CurrentGameConfig.h"
#include "core/enums/campaigns.h"
#include "engine/math/random.h"

namespace economy {
namespace {

bool IsTrade(const EventSet& event) {
  return static_cast<eEventRewardKind>(event.EventType) == eEventRewardKind::EXCHANGE;
}

template <class Row>
std::vector<const Row*> StepRowsOf(const Sheet<Row>& sheet, const EventSet& event, int32_t step) {
  return sheet.findAll(
      [&](const Row& row) { return row.EventID == event.EventID && row.RewardStep == step; });
}

template <class Row>
int32_t LastStep(const Sheet<Row>& sheet, const EventSet& event) {
  // Steps count from 1, so an event without rows still has one.
  int32_t last = 1;
  for (const Row& row : sheet)
    if (row.EventID == event.EventID) last = std::max(last, row.RewardStep);
  return last;
}

// Each thing in the box is as likely as any other.
std::optional<EventDeal> Draw(const GameTable& tables, const EventSet& event, int32_t step,
                              std::vector<int32_t> left, int32_t draws) {
  const auto rows = StepRowsOf(tables.EventResetRewards, event, step);
  // A record with fewer counts than rows is filled up with zeros: those rewards count as gone, and
  // the places below stay in range.
  left.resize(rows.size());
  int32_t things = std::accumulate(left.begin(), left.end(), 0);
  // Too few things refuse the whole request, nothing is drawn in part. The walk below relies on
  // it, too: it would run past the last count if nothing were left.
  if (draws < 1 || things < draws) return std::nullopt;
  EventDeal deal{{.price = DrawPrice(event, draws)}};
  for (; draws > 0; --draws) {
    // The number is walked through the counts. With 2, 0 and 5 left, a 3 passes the first row and
    // becomes 1, passes the empty second and takes the third. One thing fewer is in the box for
    // the next draw.
    int32_t drawn = random::below(0, things--);
    size_t place = 0;
    while (drawn >= left[place]) drawn -= left[place++];
    --left[place];
    deal.gains.push_back(GainOf(*rows[place]));
  }
  deal.left = std::move(left);
  return deal;
}

std::optional<EventDeal> Trade(const GameTable& tables, const EventSet& event, int32_t step,
                               std::vector<int32_t> left, int32_t index) {
  const auto rows = StepRowsOf(tables.EventExchangeRewards, event, step);
  if (index < 0 || index >= std::ssize(rows)) return std::nullopt;
  left.resize(rows.size());
  const auto place = static_cast<size_t>(index);
  const bool isLimited = rows[place]->ExchangeCnt != 0;
  // The last one can still be had: a count of 1 passes and becomes 0. Rewards without a limit
  // aren't counted down.
  if (isLimited && left[place]-- < 1) return std::nullopt;
  return EventDeal{{.price = TradePrice(*rows[place]), .gains = {GainOf(*rows[place])}}, std::move(left)};
}

}  // namespace

std::vector<int32_t> FullBox(const GameTable& tables, const EventSet& event, int32_t step) {
  std::vector<int32_t> counts;
  if (IsTrade(event))
    for (const auto* row : StepRowsOf(tables.EventExchangeRewards, event, step))
      counts.push_back(row->ExchangeCnt);
  else
    for (const auto* row : StepRowsOf(tables.EventResetRewards, event, step))
      counts.push_back(row->RewardCnt);
  return counts;
}

int32_t StepCount(const GameTable& tables, const EventSet& event) {
  return IsTrade(event) ? LastStep(tables.EventExchangeRewards, event)
                        : LastStep(tables.EventResetRewards, event);
}

Price DrawPrice(const EventSet& event, int32_t draws) {
  return {.ItemID1 = event.EventItemID1, .Count1 = CurrentGameConfig().EvtResetGachaReqCnt * draws};
}

bool CanLeaveBox(const GameTable& tables, const EventSet& event, int32_t step,
                 const std::vector<int32_t>& left) {
  const auto rows = StepRowsOf(tables.EventResetRewards, event, step);
  bool isEmpty = true;
  for (size_t i = 0; i < rows.size(); ++i) {
    // A missing count means gone, in keeping with Draw, which fills up with zeros.
    const bool isGone = i >= left.size() || left[i] < 1;
    // One row with ResetFlag 1 that has run out is enough, whatever else is left. Otherwise every
    // row has to be gone.
    if (isGone && rows[i]->ResetFlag == 1) return true;
    isEmpty &= isGone;
  }
  return isEmpty;
}

int32_t NextBox(const GameTable& tables, const EventSet& event, int32_t step) {
  // Of 5 boxes, the fourth leads to the fifth and the fifth to itself.
  return std::min(step + 1, StepCount(tables, event));
}

Price TradePrice(const GameTable::EventExchangeReward::Param& reward) {
  return {.ItemID1 = reward.ReqItemID1,
          .Count1 = reward.ReqItemCnt1,
          .ItemID2 = reward.ReqItemID2,
          .Count2 = reward.ReqItemCnt2,
          .ItemID3 = reward.ReqItemID3,
          .Count3 = reward.ReqItemCnt3};
}

std::optional<EventDeal> TakeEventReward(const GameTable& tables, const EventSet& event, int32_t step,
                                         const std::vector<int32_t>& left, int32_t draws, int32_t index) {
  // Trades ignore `draws`, and boxes ignore `index`.
  return IsTrade(event) ? Trade(tables, event, step, left, index) : Draw(tables, event, step, left, draws);
}

}  // namespace economy
