#pragma once
// What a facility can work with: cards that help it, weapons to train, and what can be given away in a trade.
// Lists begin with what suits best. What somebody has, or what is at work elsewhere, isn't offered.

#include <cstdint>

#include "economy/trades.h"
#include "state/records/places.h"

namespace GameSupport {

SharedList<CardData> GetFacilityHelpers(const FacilityData& facility);  // the one that is there comes first
bool HasFacilityHelpers(const FacilityData& facility);  // false: all cards are needed elsewhere
SharedList<WeaponData> GetFreeWeapons();                // that nobody carries, trains or keeps in the depot

// --- Trades take what isn't locked and may be given away. How many places a facility has for it:
int32_t GetTradePlaces(const FacilityData& facility);
SharedList<CardData> GetTradeCards();
SharedList<WeaponData> GetTradeWeapons();
economy::TradeThing GetTradeThing(int64_t uid, eFacilityTradeType kind);  // as the rules want to know it

// How often the account can pay for something that is made: at least once, and what it has none of doesn't
// count, since that can be bought.
int32_t GetCombineMaxCount(const GameTable::ItemReqList::Param& cost);

}  // namespace GameSupport
