/*
 * Gives the facility records their codecs and works out a facility's state.
 */
#include "net/records/facilities.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(FACILITIES_RECORDS)

int32_t PktInfoFacility::Piece::GetState() const {
  if (operationEndTime_.time_ == 0) return 0;
  // IsOver must be set before this is reached.
  return IsOver(operationEndTime_.GetTime()) ? 2 : 1;
}
