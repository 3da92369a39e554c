/*
 * Passes the profile, skill and dye records listed in USER_RECORDS to RECORD_CODECS.
 */
#include "net/records/user.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(USER_RECORDS)
