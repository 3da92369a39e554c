#pragma once
// What a server answers about missions that cards are sent on: the one inside the program and the test
// server, which keep accounts in ways of their own. Times are the server's.

#include "assets/tables/game_table.h"
#include "engine/time/date_time.h"
#include "net/records/events.h"
#include "state/records/places.h"

// A place that waits with a mission, or whose cards are away with it.
PktInfoDispatch TellDispatch(int32_t place, int32_t mission, PktInfoTime end = {});

// A new mission for the place, drawn by its rates, and never the same twice in a row. `last`: 0 when it has
// just been opened.
PktInfoDispatch OfferMission(const GameTable::CardDispatchSlot::Param& place, int32_t last = 0);

// The cards leave, each for the next position.
PktInfoDispatchOperAck SendCards(const Dispatch& dispatch, const std::vector<uint64_t>& cards,
                                 engine::DateTime now);
