/*
 * Sends requests that sell, use, exchange and break down what the player holds, and brings the
 * account in line with their answers. Using an item has one request but four kinds of answer, and
 * each settles the used item before it applies its own gain. The RecvAck functions end with
 * RecvProtocolData, after the account has been changed. The record and the offline method are
 * given the same values, so a change to a request's arguments has to be made on both sides.
 */
#include "requests/items.h"

#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/items.h"
#include "requests/pieces.h"
#include "state/times.h"

namespace {

// Both overloads of Send_ReqUseItem build their record here, the 32-bit value being widened on the
// way in. A negative value would wrap: -1 becomes the largest uint64_t.
PktInfoUseItemReq Use(int64_t uid, int32_t count, int64_t value) {
  PktInfoUseItemReq use;
  use.item_ = Requests::ItemCount(uid, count);
  use.value1_ = static_cast<uint64_t>(value);
  return use;
}

}  // namespace

Request Send_ReqSellItemList(int64_t uid, int32_t count, const OnReceiveCallBack& callback) {
  auto sale = Requests::Pieces<PktInfoItemSell>(&PktInfoItemSell::Piece::itemUID_, {uid});
  // The list was made from a single uid, so its one piece is at index 0 and takes the count.
  sale.infos_[0].sellCnt_ = static_cast<uint32_t>(count);
  return Ask<Requests::ReqSellItem>(sale, callback, &IItemsOffline::Proc_ReqSellItemList, uid, count);
}
void RecvAckSellItem(const std::shared_ptr<PktInfoItemSell>& sale) {
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  std::vector<uint64_t> gone;
  // A piece with delFlag_ set means that the whole stack is gone, whatever its cnt_ says.
  // Otherwise cnt_ is the new count and not the number sold: a piece with cnt_ 7 leaves the item
  // at 7. The uids of the gone items are gathered first and removed together after the loop.
  for (const PktInfoItemSell::Piece& sold : sale->infos_)
    if (sold.delFlag_ != 0)
      gone.push_back(sold.itemUID_);
    else if (const auto item = account().GetItemData(static_cast<int64_t>(sold.itemUID_)))
      item->Count = static_cast<int32_t>(sold.cnt_);
  removeEach(account().ItemList, &ItemData::ItemUID, gone);
  RecvProtocolData(sale);
}

// --- Use

Request Send_ReqUseItem(int64_t uid, int32_t count, int32_t value, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUseItem>(Use(uid, count, value), callback, &IItemsOffline::Proc_ReqUseItem, uid,
                                   count, value);
}
// The type of `value` picks the overload. An argument such as uint64_t converts equally well to
// both and does not compile without a cast.
Request Send_ReqUseItem(int64_t uid, int32_t count, int64_t value, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUseItem>(Use(uid, count, value), callback, &IItemsOffline::Proc_ReqUseItem, uid,
                                   count, value);
}

void RecvAckUseItemGoods(const std::shared_ptr<PktInfoUseItemGoodsAck>& used) {
  account().ApplyPktInfoMaterItem(used->useItem_);
  // The answer itself names the kind of goods, and its value replaces the amount held.
  account().UserData->SetGoods(used->type_, static_cast<int64_t>(used->userVal_));
  RecvProtocolData(used);
}
void RecvAckUseItemProduct(const std::shared_ptr<PktInfoUseItemProductAck>& used) {
  account().ApplyPktInfoMaterItem(used->useItem_);
  account().ApplyProduct(used->products_, false, false);
  RecvProtocolData(used);
}
void RecvAckUseItemCode(const std::shared_ptr<PktInfoUseItemCodeAck>& used) {
  account().ApplyPktInfoMaterItem(used->useItem_);
  RecvProtocolData(used);
}
void RecvAckUseItemStageSpecial(const std::shared_ptr<PktInfoUseItemStageSpecialAck>& used) {
  account().ApplyPktInfoMaterItem(used->useItem_);
  // The time from the server is converted to local time before it is kept, so whatever compares it
  // must use local time too.
  account().UserData->LastPlaySpecialModeTime = GameSupport::GetLocalTime(used->special_.nextTime_);
  account().UserData->NextPlaySpecialModeTableID = static_cast<int32_t>(used->special_.tableID_);
  RecvProtocolData(used);
}

// --- Others

Request Send_ReqAddItemSlot(int32_t addCount, const OnReceiveCallBack& callback) {
  // The count is sent as 16 bits, and the offline method is given no count at all.
  return Ask<Requests::ReqAddItemSlot>(static_cast<uint16_t>(addCount), callback,
                                       &IItemsOffline::Proc_ReqAddItemSlot);
}
void RecvAckAddItemSlot(const std::shared_ptr<PktInfoAddSlot>& slots) {
  // This is the new total of slots, not the number added.
  account().UserData->ItemSlotCnt = slots->nowSlotCnt_;
  account().ApplyPktInfoMaterItemGoods(slots->comsume_);
  RecvProtocolData(slots);
}

Request Send_ReqDecomposition(eContentsPosKind kind, const Requests::Uids& uids,
                              const OnReceiveCallBack& callback) {
  PktInfoDecompositionReq decomposition;
  decomposition.kind_ = kind;
  decomposition.decompositionList_ = UIDList(uids);
  return AskConnectedOrDevice<Requests::ReqDecomposition>(decomposition, callback,
                                                          &IItemsOffline::Proc_ReqDecomposition, kind, uids);
}
void RecvAckDecomposition(const std::shared_ptr<PktInfoDecompositionAck>& decomposition) {
  // The kind in the answer decides whether the list is applied to cards or to weapons. With
  // another kind the list is left unused, while the product below is still applied.
  if (decomposition->kind_ == eContentsPosKind::CARD)
    account().ApplyPktInfoMaterCard(decomposition->decompositionList_);
  if (decomposition->kind_ == eContentsPosKind::WEAPON)
    account().ApplyPktInfoMaterWeapon(decomposition->decompositionList_);
  account().ApplyProduct(decomposition->takeProduct_, false, true);
  RecvProtocolData(decomposition);
}

Request Send_ReqItemExchangeCash(int32_t itemTableID, int32_t itemCnt, const OnReceiveCallBack& callback) {
  PktInfoItemTIDCnt bought;
  // The record can carry several items, but one exchange fills exactly one entry, whose count must
  // fit 16 bits.
  bought.infos_.resize(1);
  bought.infos_[0].tid_ = static_cast<uint32_t>(itemTableID);
  bought.infos_[0].cnt_ = static_cast<uint16_t>(itemCnt);
  return AskConnectedOrDevice<Requests::ReqItemExchangeCash>(
      bought, callback, &IItemsOffline::Proc_ReqItemExchangeCash, itemTableID, itemCnt);
}
void RecvAckItemExchangeCash(const std::shared_ptr<PktInfoRwdItemGoods>& bought) {
  account().UserData->SetPktData(bought->goods_);
  account().AddPktItemList(bought->items_.rets_);
  // The reward list is emptied first so that it holds this exchange alone. The items held are
  // updated from rets_, while the rewards to show come from adds_, with addCnt_ as their amount.
  account().RewardList.clear();
  for (const PktInfoAddItem::Piece& item : bought->items_.adds_.infos_)
    account().RewardList.push_back(std::make_shared<RewardData>(
        toNumber(eREWARDTYPE::ITEM), static_cast<int32_t>(item.tid_), static_cast<int32_t>(item.addCnt_)));
  RecvProtocolData(bought);
}

Request Send_ReqUnexpectedPackageDailyReward(int32_t tableId, int32_t dayNumber,
                                             const OnReceiveCallBack& callback) {
  PktInfoUnexpectedPackageDailyRewardReq reward;
  reward.unexpectedPackageTID_ = static_cast<uint32_t>(tableId);
  reward.dayNumber_ = static_cast<uint8_t>(dayNumber);
  // No offline method is passed here, unlike in the other requests of this group.
  return AskConnected<Requests::ReqUnexpectedPackageDailyReward>(reward, callback);
}
void RecvAckUnexpectedPackageDailyReward(
    const std::shared_ptr<PktInfoUnexpectedPackageDailyRewardAck>& reward) {
  // The account takes packages as a list, so the single piece is wrapped in a list of one.
  PktInfoUnexpectedPackage package;
  package.infos_ = {reward->piece_};
  account().AddPktUnexpectedPackage(package);
  account().ApplyProduct(reward->productReward_, false, true);
  RecvProtocolData(reward);
}
