#pragma once
// Samples of what a game server announces about its store. Accounts without a network begin with them, and
// the test server sends them.

#include "engine/time/date_time.h"
#include "net/records/server_tables.h"

PktInfoTblSvrStoreSale SampleSales();
PktInfoTblSvrGuerrillaStore SampleFestival(
    engine::DateTime serverTime);  // what its stall sells, and how long
