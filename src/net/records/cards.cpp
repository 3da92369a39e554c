/*
 * Builds the card codecs from CARDS_RECORDS and looks up favourite formations.
 */
#include "net/records/cards.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(CARDS_RECORDS)

bool PktInfoCardFormaFavi::IsOnFlag(uint32_t index) const {
  // Flag 70 is bit 6 of word 1. From 256 on the word lies outside flags_, and the size check
  // answers false before it is read.
  return index / 64 < flags_.size() && IsOnBitIdx(flags_[index / 64], index % 64);
}
