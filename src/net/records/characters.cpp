/*
 * Builds the codecs for the records listed in CHARACTERS_RECORDS.
 */
#include "net/records/characters.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(CHARACTERS_RECORDS)
