/*
 * Passes the record types listed in REWARD_ANSWERS_RECORDS to RECORD_CODECS.
 */
#include "net/records/reward_answers.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(REWARD_ANSWERS_RECORDS)
