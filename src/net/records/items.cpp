/*
 * Writes the two lists of item counts out as text.
 */
#include "net/records/items.h"

#include "net/records/PN_MarshalerEx.h"
#include "net/records/texts.h"

RECORD_CODECS(ITEMS_RECORDS)

std::string PktInfoItemCnt::Piece::GetStr() const { return fillIn("UID:{0} cnt:{1} ", uid_, cnt_); }
// The pieces bring their own trailing space, so textOfAll is given no separator.
std::string PktInfoItemCnt::GetStr() const { return "[ " + textOfAll(infos_) + "]"; }

std::string PktInfoItemTIDCnt::Piece::GetStr() const { return fillIn("UID:{0} cnt:{1} ", tid_, cnt_); }
std::string PktInfoItemTIDCnt::GetStr() const { return "[ " + textOfAll(infos_) + "]"; }
