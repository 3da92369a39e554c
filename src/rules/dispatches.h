#pragma once
// Missions that cards are sent on. Each has up to five positions for cards of one type, or of any, and takes
// no two cards of a kind.
//
// Until they are sent, the cards on a mission are the client's matter alone: their records say where they
// are.

#include <vector>

#include "assets/tables/game_table.h"
#include "state/records/places.h"

namespace GameSupport {

using DispatchMission = GameTable::CardDispatchMission::Param;

bool IsDispatchAway(const Dispatch& dispatch);  // also when its cards are back and wait to be met

// --- What a mission asks for
std::vector<int32_t> GetDispatchPositions(const DispatchMission& mission);  // those that it has, of 0 to 4
int32_t GetDispatchType(const DispatchMission& mission, int32_t position);  // of its card; below 1 for none
bool IsForAnyCard(int32_t type);

// --- Cards on a mission
bool IsFreeCard(const CardData& card);  // nobody has it and it's nowhere
Shared<CardData> GetDispatchCard(const Dispatch& dispatch, int32_t position);
SharedList<CardData> GetDispatchCandidates(const Dispatch& dispatch, int32_t position);    // the best first
void SetDispatchCard(Dispatch& dispatch, int32_t position, const Shared<CardData>& card);  // null: nobody
void ClearDispatch(Dispatch& dispatch);
void ClearUnsentDispatches();

enum class DispatchLack { None, Everybody, Cards, BestCards };
DispatchLack GetDispatchLack(const Dispatch& dispatch);  // why it can't leave
DispatchLack FillDispatch(Dispatch& dispatch);           // as well as the free cards allow

// Whether a server lets these cards go, named in the order of the positions.
bool CanSendCards(const Dispatch& dispatch, const SharedList<CardData>& cards);

}  // namespace GameSupport
