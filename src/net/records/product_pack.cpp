/*
 * Tells whether a drawn card or weapon is new by looking up its table row in the pack's own books.
 */
#include "net/records/product_pack.h"

#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(PRODUCT_PACK_RECORDS)

bool PktInfoProductPack::IsNew(const Lottery& lottery) const {
  const auto hasEntry = [&](const auto& book) {
    return std::any_of(book.infos_.begin(), book.infos_.end(),
                       [&](const auto& entry) { return entry.tableID_ == lottery.idx_; });
  };
  // Two draws of the same row both count as new; with an empty book none does.
  if (lottery.rwdTP_ == eREWARDTYPE::CARD) return hasEntry(cardBooks_);
  if (lottery.rwdTP_ == eREWARDTYPE::WEAPON) return hasEntry(weaponBooks_);
  return false;
}
