/*
 * Makes the codecs of the arena records and a readable text of season times.
 */
#include "net/records/arena.h"

#include "engine/text/format.h"
#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(ARENA_RECORDS)

std::string PktInfoArenaSeasonTime::GetStr() const {
  return fillIn("SetTime:{0} {1}", endTime_.GetStr(false), nextStartTime_.GetStr(false));
}
