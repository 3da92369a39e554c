/*
 * Writes a reward, and the request and answer of a growth step, out as text.
 */
#include "net/records/growth.h"

#include "engine/text/format.h"
#include "net/records/PN_MarshalerEx.h"

RECORD_CODECS(GROWTH_RECORDS)

std::string PktInfoProductOne::GetStr() const {
  return fillIn("[Product-TP:{0}, Idx:{1}, Val:{2}]", type_, index_, value_);
}

std::string PktInfoProductComGrowReq::GetStr() const {
  return fillIn("tgtUID:{0} maters:{1} materItems:{2}", targetUID_, maters_.GetStr(), materItems_.GetStr());
}

std::string PktInfoProductComGrowAck::GetStr() const {
  std::string items;
  // Each item's text ends in a space, so the closing bracket follows it directly, and without
  // items the list reads "[ ]". Only the amount used up is shown.
  for (const PktInfoConsumeItem::Piece& item : materItems_.infos_)
    items += fillIn("UID:{0} cnt:{1} ", item.uid_, item.delCnt_);
  return fillIn("tgtUID:{0} userGold:{1} {2} maters:{3} materItems:[ {4}]", targetUID_, userGold_,
                expLv_.GetExpLvStr(), maters_.GetStr(), items);
}
