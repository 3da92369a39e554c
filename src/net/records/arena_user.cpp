/*
 * Makes New, Read and Write for the records in ARENA_USER_RECORDS.
 */
#include "net/records/arena_user.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(ARENA_USER_RECORDS)
