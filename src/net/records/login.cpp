/*
 * Applies RECORD_CODECS to the records that LOGIN_RECORDS lists.
 */
#include "net/records/login.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(LOGIN_RECORDS)
