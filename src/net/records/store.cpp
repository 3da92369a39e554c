/*
 * Passes the store and package records listed in STORE_RECORDS to RECORD_CODECS.
 */
#include "net/records/store.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(STORE_RECORDS)
