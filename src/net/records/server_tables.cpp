/*
 * Passes the table records and their pieces, listed in SERVER_TABLES_RECORDS, to RECORD_CODECS.
 */
#include "net/records/server_tables.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(SERVER_TABLES_RECORDS)
