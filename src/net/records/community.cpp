/*
 * Builds the community codecs and prints a flag change for logs.
 */
#include "net/records/community.h"

#include "engine/text/format.h"
#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(COMMUNITY_RECORDS)

std::string PktInfoFlagUpdate::GetExpLvStr() const {
  return fillIn("[FlagIdx:{0},On:{1}]", flagIdx_, onFlag_);
}
