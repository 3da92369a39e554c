/*
 * Passes the stage and ranking records listed in STAGES_RECORDS to RECORD_CODECS.
 */
#include "net/records/stages.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(STAGES_RECORDS)
