/*
 * Makes New, Read and Write for the records in ACCOUNT_RECORDS.
 */
#include "net/records/account.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(ACCOUNT_RECORDS)
