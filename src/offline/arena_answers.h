#pragma once
// What a server answers about matches of the arena: the one inside the program and the test server, which
// keep accounts in ways of their own. Results are those of PktInfoArenaGameEndReq::eRESULT.

#include "net/records/arena_user.h"

void SetArenaScore(PktInfoUserArenaRec& record, int64_t score);  // the league follows it
void CountArenaMatch(PktInfoUserArenaRec& record, int32_t result);
int32_t GetArenaCoins(int32_t result, bool hasCoinBuff);
