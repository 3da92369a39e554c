/*
 * Passes the weapon, depot and book records listed in WEAPONS_RECORDS to RECORD_CODECS.
 */
#include "net/records/weapons.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(WEAPONS_RECORDS)
