#pragma once
// Events where the player spends the event's items: he draws from boxes, one after the other, or trades for
// the rewards of up to three steps.
//
// `left` says how often each reward of a box or a step can still be had, in the order of its rows. A reward
// of a step whose row has no count never runs out.

#include "economy/deals.h"

namespace economy {

using EventSet = GameTable::EventSet::Param;

// What a new record begins with.
std::vector<int32_t> FullBox(const GameTable& tables, const EventSet& event, int32_t step);
int32_t StepCount(const GameTable& tables, const EventSet& event);

// --- Boxes
Price DrawPrice(const EventSet& event, int32_t draws);
// Once it is empty, or one of its best rewards is gone.
bool CanLeaveBox(const GameTable& tables, const EventSet& event, int32_t step,
                 const std::vector<int32_t>& left);
int32_t NextBox(const GameTable& tables, const EventSet& event,
                int32_t step);  // the last comes again and again

// --- Trades
Price TradePrice(const GameTable::EventExchangeReward::Param& reward);

struct EventDeal : Deal {
  std::vector<int32_t> left;  // afterwards
};
// So many draws from a box, or one trade for the reward at `index`. None when there is too little left.
std::optional<EventDeal> TakeEventReward(const GameTable& tables, const EventSet& event, int32_t step,
                                         const std::vector<int32_t>& left, int32_t draws, int32_t index);

}  // namespace economy
