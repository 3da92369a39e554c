#pragma once
// Samples of what a game server announces about its store. Accounts without a network begin with them, and
// the test server sends them.

#include "assets/tables/game_table.h"
#include "engine/time/date_time.h"
#include "net/records/server_tables.h"
#include "net/records/stages.h"

PktInfoTblSvrStoreSale SampleSales();
PktInfoTblSvrGuerrillaStore SampleFestival(
    engine::DateTime serverTime);  // what its stall sells, and how long
// At home, each leads to a tab of the pier.
PktInfoTblSvrBanner SampleBanners(engine::DateTime from, engine::DateTime to);
// What many wishes in one draw (a group of the sheet Random) bring besides: one group of missions.
PktInfoTblSvrGuerrillaMission SampleWishGifts(uint32_t draw, uint32_t group, engine::DateTime start,
                                              engine::DateTime end);
PktInfoSecretQuestOpt SampleSecretQuests(const GameTable& rows);  // who waits behind each door
