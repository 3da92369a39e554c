/*
 * Packs item requests into packets and writes their answers into the account. A send through Ask
 * also names the IOfflineServer method for the same request, with plain arguments for it; a send
 * through AskConnected names none. The answer comes back to a RecvAck method, which updates goods,
 * items, cards or weapons from the values in the packet. RecvProtocolData is called last in each
 * of them, so the account is already up to date by then.
 */
#include "state/requests/GameInfoItems.h"

#include "state/ask.h"
#include "state/requests/id_lists.h"
#include "state/requests/pieces.h"
#include "state/times.h"

namespace {

// Shared by both overloads of Send_ReqUseItem. The packet has one unsigned 64-bit field for the
// value, so a 32-bit value is widened first and a negative one wraps: -1 becomes
// 18446744073709551615.
PktInfoUseItemReq Use(int64_t uid, int32_t count, int64_t value) {
  PktInfoUseItemReq use;
  use.item_ = Requests::ItemCount(uid, count);
  use.value1_ = static_cast<uint64_t>(value);
  return use;
}

}  // namespace

Request GameInfoItems::Send_ReqSellItemList(int64_t uid, int32_t count, const OnReceiveCallBack& callback) {
  // The list is made from a single uid, so the count belongs in infos_[0], the piece of that uid.
  auto sale = Requests::Pieces<PktInfoItemSell>(&PktInfoItemSell::Piece::itemUID_, {uid});
  sale.infos_[0].sellCnt_ = static_cast<uint32_t>(count);
  return Ask<Requests::ReqSellItem>(sale, callback, &IOfflineServer::Proc_ReqSellItemList, uid, count);
}
void GameInfoItems::RecvAckSellItem(const std::shared_ptr<PktInfoItemSell>& sale) {
  // Gold is taken from the answer; nothing is reckoned here from a price and a count.
  UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  std::vector<uint64_t> gone;
  // A piece with delFlag_ set names an item that is used up, so its uid is put aside for removal.
  // Otherwise cnt_ is the amount left and replaces Count: a cnt_ of 7 gives 7, whatever stood
  // there before. An item that GetItemData doesn't find is skipped.
  for (const PktInfoItemSell::Piece& sold : sale->infos_)
    if (sold.delFlag_ != 0)
      gone.push_back(sold.itemUID_);
    else if (const auto item = GetItemData(static_cast<int64_t>(sold.itemUID_)))
      item->Count = static_cast<int32_t>(sold.cnt_);
  // Removal waits until the loop is over, so ItemList keeps its entries while GetItemData looks
  // items up.
  removeEach(ItemList, &ItemData::ItemUID, gone);
  RecvProtocolData(sale);
}

// --- Use

Request GameInfoItems::Send_ReqUseItem(int64_t uid, int32_t count, int32_t value,
                                       const OnReceiveCallBack& callback) {
  // The type of the third argument picks the overload. A literal 0 is an int and lands here, so
  // the uid of a character has to be passed as int64_t to reach the other one whole.
  return Ask<Requests::ReqUseItem>(Use(uid, count, value), callback, &IOfflineServer::Proc_ReqUseItem, uid,
                                   count, value);
}
Request GameInfoItems::Send_ReqUseItem(int64_t uid, int32_t count, int64_t value,
                                       const OnReceiveCallBack& callback) {
  // The full 64 bits travel in the packet only; the offline method takes 32 bits and gets 0.
  return Ask<Requests::ReqUseItem>(Use(uid, count, value), callback, &IOfflineServer::Proc_ReqUseItem, uid,
                                   count, int32_t{0});  // which knows no item for a character
}

// Each RecvAckUseItem method books useItem_ first and then what the item gave. Here type_ picks
// the kind of goods and userVal_ is the value handed to SetGoods for it.
void GameInfoItems::RecvAckUseItemGoods(const std::shared_ptr<PktInfoUseItemGoodsAck>& used) {
  ApplyPktInfoMaterItem(used->useItem_);
  UserData->SetGoods(used->type_, static_cast<int64_t>(used->userVal_));
  RecvProtocolData(used);
}
void GameInfoItems::RecvAckUseItemProduct(const std::shared_ptr<PktInfoUseItemProductAck>& used) {
  ApplyPktInfoMaterItem(used->useItem_);
  ApplyProduct(used->products_, false, false);
  RecvProtocolData(used);
}
void GameInfoItems::RecvAckUseItemCode(const std::shared_ptr<PktInfoUseItemCodeAck>& used) {
  ApplyPktInfoMaterItem(used->useItem_);
  RecvProtocolData(used);
}
void GameInfoItems::RecvAckUseItemStageSpecial(const std::shared_ptr<PktInfoUseItemStageSpecialAck>& used) {
  ApplyPktInfoMaterItem(used->useItem_);
  // Both fields come from one answer and are set together, so the time and the table id stay a
  // matching pair. The time is converted by GetLocalTime first; compare it with local times.
  UserData->LastPlaySpecialModeTime = GameSupport::GetLocalTime(used->special_.nextTime_);
  UserData->NextPlaySpecialModeTableID = static_cast<int32_t>(used->special_.tableID_);
  RecvProtocolData(used);
}

// --- Others

Request GameInfoItems::Send_ReqAddItemSlot(int32_t addCount, const OnReceiveCallBack& callback) {
  // The count travels in 16 bits, so it has to lie between 0 and 65535. The offline method isn't
  // told the count.
  return Ask<Requests::ReqAddItemSlot>(static_cast<uint16_t>(addCount), callback,
                                       &IOfflineServer::Proc_ReqAddItemSlot);
}
void GameInfoItems::RecvAckAddItemSlot(const std::shared_ptr<PktInfoAddSlot>& slots) {
  // nowSlotCnt_ is the new total and is assigned, not added: an answer of 120 means 120 slots.
  UserData->ItemSlotCnt = slots->nowSlotCnt_;
  ApplyPktInfoMaterItemGoods(slots->comsume_);
  RecvProtocolData(slots);
}

Request GameInfoItems::Send_ReqDecomposition(eContentsPosKind kind, const Uids& uids,
                                             const OnReceiveCallBack& callback) {
  // The kind goes out with the uids because they don't tell by themselves which list they belong
  // to; the answer carries a kind again for the same reason.
  PktInfoDecompositionReq decomposition;
  decomposition.kind_ = kind;
  decomposition.decompositionList_ = UIDList(uids);
  return AskConnected<Requests::ReqDecomposition>(decomposition, callback);
}
void GameInfoItems::RecvAckDecomposition(const std::shared_ptr<PktInfoDecompositionAck>& decomposition) {
  // The kind decides whether the list is applied to cards or to weapons. With another kind neither
  // is touched, but the products below are still applied.
  if (decomposition->kind_ == eContentsPosKind::CARD)
    ApplyPktInfoMaterCard(decomposition->decompositionList_);
  if (decomposition->kind_ == eContentsPosKind::WEAPON)
    ApplyPktInfoMaterWeapon(decomposition->decompositionList_);
  ApplyProduct(decomposition->takeProduct_, false, true);
  RecvProtocolData(decomposition);
}

Request GameInfoItems::Send_ReqItemExchangeCash(int32_t itemTableID, int32_t itemCnt,
                                                const OnReceiveCallBack& callback) {
  PktInfoItemTIDCnt bought;
  // Makes the one entry that the next lines write to. Its count has 16 bits, so 65535 is the most
  // one request can name.
  bought.infos_.resize(1);
  bought.infos_[0].tid_ = static_cast<uint32_t>(itemTableID);
  bought.infos_[0].cnt_ = static_cast<uint16_t>(itemCnt);
  return AskConnected<Requests::ReqItemExchangeCash>(bought, callback);
}
void GameInfoItems::RecvAckItemExchangeCash(const std::shared_ptr<PktInfoRwdItemGoods>& bought) {
  // The answer tells the items twice: rets_ goes to the account's items, while adds_ says what was
  // gained and goes to RewardList alone.
  UserData->SetPktData(bought->goods_);
  AddPktItemList(bought->items_.rets_);
  // Cleared first, as the loop appends; otherwise rewards from earlier would be listed with this
  // purchase.
  RewardList.clear();
  for (const PktInfoAddItem::Piece& item : bought->items_.adds_.infos_)
    RewardList.push_back(std::make_shared<RewardData>(
        toNumber(eREWARDTYPE::ITEM), static_cast<int32_t>(item.tid_), static_cast<int32_t>(item.addCnt_)));
  RecvProtocolData(bought);
}

Request GameInfoItems::Send_ReqUnexpectedPackageDailyReward(int32_t tableId, int32_t dayNumber,
                                                            const OnReceiveCallBack& callback) {
  PktInfoUnexpectedPackageDailyRewardReq reward;
  reward.unexpectedPackageTID_ = static_cast<uint32_t>(tableId);
  // The day travels in one byte, so it has to lie between 0 and 255.
  reward.dayNumber_ = static_cast<uint8_t>(dayNumber);
  return AskConnected<Requests::ReqUnexpectedPackageDailyReward>(reward, callback);
}
void GameInfoItems::RecvAckUnexpectedPackageDailyReward(
    const std::shared_ptr<PktInfoUnexpectedPackageDailyRewardAck>& reward) {
  // Sorting is needed only when AddPktUnexpectedPackagePiece returns true.
  if (AddPktUnexpectedPackagePiece(reward->piece_)) SortUnexpectedPackages();
  ApplyProduct(reward->productReward_, false, true);
  RecvProtocolData(reward);
}
