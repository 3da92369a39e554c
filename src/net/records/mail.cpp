/*
 * Applies RECORD_CODECS to the records that MAIL_RECORDS lists.
 */
#include "net/records/mail.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(MAIL_RECORDS)
