// What the lobby server sells: the offers of the store, with their sales, what belongs into rooms, and items
// that somebody lacks.

#include "core/CurrentGameConfig.h"
#include "economy/purchases.h"
#include "economy/things.h"
#include "rules/purchases.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Offer = GameTable::Store::Param;
using SaleRecord = PktInfoStoreSale::Piece;

// Takes the first announced sale whose TableID matches. An offer without one gives nullopt, which
// ReqStorePurchase turns into a null sale and so into the ordinary price.
std::optional<StoreSaleData> SaleOf(const ServerWorld& world, uint32_t storeId) {
  for (const PktInfoTblSvrStoreSale::Piece& announced : world.announced.sale_.infos_) {
    if (announced.TableID != storeId) continue;
    StoreSaleData sale;
    sale.SetPktData(announced);
    return sale;
  }
  return std::nullopt;
}

// How often a limited sale can still be used; a cyclic one once its time is over.
int64_t LeftOf(const StoreSaleData& sale, const SaleRecord& record) {
  const uint64_t now = ServerTime().time_;
  const auto kind = static_cast<eStoreSaleKind>(sale.LimitType);
  // For a cyclic sale typeVal_ holds a point in time and not a count, so the comparison itself is
  // the answer: 1 once that time has passed, 0 before.
  if (kind == eStoreSaleKind::CycleMinute) return record.typeVal_ < now;
  // For the other kinds typeVal_ counts uses. With a LimitValue of 3 and 2 uses, 1 is left until
  // resetTM_ has passed and 3 afterwards; LimitCnt never starts anew.
  const bool isOver = kind != eStoreSaleKind::LimitCnt && record.resetTM_ < now;
  return isOver ? sale.LimitValue : sale.LimitValue - static_cast<int64_t>(record.typeVal_);
}

// Only things that one can have once count as owned; whatever falls to the default can be bought
// again and again.
bool IsOwned(Account& account, const Offer& offer) {
  using enum eREWARDTYPE;
  const auto id = static_cast<uint32_t>(offer.ProductIndex);
  switch (economy::GainOf(offer).type) {
    case CHAR: return Find(account.charInfo_, &PktInfoChar::tableID_, id) != nullptr;
    case COSTUME: return Find(account.costumes_.infos_, &PktInfoCostume::Piece::tableID_, id) != nullptr;
    case USERMARK: return HasMark(account, id);
    // Passes are looked up by the ID of the offer and not by its ProductIndex, just as GiveOffer
    // hands them out.
    case PASS: return !CanBuyPass(account, offer.ID);
    case MONTHLYFEE: {
      const auto* running = Find(account.monFees_.infos_, &PktInfoMonthlyFee::Piece::tableID_, id);
      // A running fee blocks the purchase only as long as it can't be renewed yet. If there is
      // none, the null pointer ends the test early.
      return running &&
             !economy::CanRenew(CurrentGameConfig(), running->endTM_.GetTime(), ServerTime().GetTime());
    }
    default: return false;
  }
}

// Hands out the offer once, so ReqStorePurchase calls it for each piece bought. Payment must have
// succeeded before, as nothing is checked here.
void GiveOffer(Gift& gift, Account& account, const Offer& offer) {
  const economy::Gain gain = economy::GainOf(offer);
  if (gain.type == eREWARDTYPE::MONTHLYFEE)
    gift.Join(gain.index);
  else if (gain.type == eREWARDTYPE::PASS)
    HoldSpecialPass(account, offer.ID);
  else if (gain.type == eREWARDTYPE::GACHA)
    for (const economy::Bought& bought : economy::ContentsOf(Tables(), offer))
      gift.Show(bought.gain, bought.isRaised);
  else
    for (const economy::Bought& bought : economy::ContentsOf(Tables(), offer)) gift.Add(bought.gain);
  // Stands outside the branches, so the bonus comes with every kind of product.
  gift.AddGoods(eGOODSTYPE{static_cast<uint8_t>(offer.BonusGoodsType)}, offer.BonusGoodsValue);
}

// In goods, or in items of which any one stack has to be enough; false, and nothing is taken, when there are
// too few.
bool PayFor(Account& account, const Offer& offer, int64_t price, Gift& gift, PktInfoConsumeItem& used) {
  if (offer.PurchaseType != toNumber(eREWARDTYPE::ITEM)) {
    // PurchaseIndex has two meanings: a kind of goods here, the table id of an item further down.
    const auto currency = eGOODSTYPE{static_cast<uint8_t>(offer.PurchaseIndex)};
    if (Goods(account, currency) < static_cast<uint64_t>(price)) return false;
    gift.AddGoods(currency, -price);
    return true;
  }
  const auto* stack =
      Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(offer.PurchaseIndex));
  const auto count = static_cast<uint32_t>(price);
  if (!stack || stack->cnt_ < count) return false;
  // Only a payment in items fills this list; one in goods is booked through the gift instead.
  used.infos_ = {TakeItems(account, stack->itemUID_, count)};
  return true;
}

}  // namespace

// First come the tests, then the payment, the products, and last the record of the sale. Every
// refusal happens before anything is handed out.
void LobbyServer::ReqStorePurchase(Client& client, const std::shared_ptr<PktInfoStorePurchaseReq>& wanted) {
  Account& account = *client.account;
  const Offer* offer = Tables().FindStore(static_cast<int32_t>(wanted->storeID_));
  const auto refuse = [&] { Refuse(client, LobbyC2S::Common::ReqStorePurchase); };
  if (!offer || !economy::IsSold(*offer) || IsOwned(account, *offer)) return refuse();
  // A count of zero or less buys one piece, while the answer repeats the number as the client sent
  // it.
  const int32_t count = std::max<int32_t>(wanted->purchaseCnt_, 1);
  const auto sale = SaleOf(world, wanted->storeID_);
  // Points into the list of the account, so it may only be read until that list is changed near
  // the end.
  const SaleRecord* known = Find(account.storeSales_.infos_, &SaleRecord::tableID_, wanted->storeID_);
  const int64_t left = sale ? LeftOf(*sale, known ? *known : SaleRecord()) : 0;
  // Cyclic sales and those on GACHA products never block a purchase: once used up, they only stop
  // lowering the price. Elsewhere, buying 2 with 1 left is refused.
  const bool isLimited = sale && sale->LimitType != toNumber(eStoreSaleKind::CycleMinute) &&
                         offer->ProductType != toNumber(eREWARDTYPE::GACHA);
  const int64_t price = GameSupport::GetPriceInSale(*offer, count, left > 0 ? &*sale : nullptr);
  const int32_t wishes = offer->NeedDesirePoint * count;
  uint64_t& wished = Goods(account, eGOODSTYPE::DESIREPOINT);

  PktInfoStorePurchase purchase;
  Gift gift(world, account);
  // PayFor has to be the last test, since it takes the price as soon as it succeeds. Placed
  // earlier, a later refusal would keep the payment.
  if ((isLimited && left < count) || wished < static_cast<uint64_t>(wishes) ||
      !PayFor(account, *offer, price, gift, purchase.consumeItem_))
    return refuse();
  gift.AddGoods(eGOODSTYPE::DESIREPOINT, -wishes);
  for (int32_t i = 0; i < count; ++i) GiveOffer(gift, account, *offer);
  // Measured after the needed points were taken, so that these make room for the new ones.
  const int64_t room = CurrentGameConfig().LimitMaxDP - static_cast<int64_t>(wished);
  // Points above the limit are lost: with a limit of 100, 95 held and 10 earned, 5 are added. The
  // inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow.
  gift.AddGoods(eGOODSTYPE::DESIREPOINT, std::clamp<int64_t>(GameSupport::GetDesirePoints(*offer, count), 0,
                                                             std::max<int64_t>(room, 0)));
  if (offer->ProductType == toNumber(eREWARDTYPE::GACHA)) CountWishes(client, *offer, count);

  StoreData counted;
  // Works on a copy, so the old record stays as it is until the new one replaces it below.
  counted.SetPktData(known ? *known : SaleRecord());
  GameSupport::CountPurchase(counted, sale ? &*sale : nullptr, count, ServerTime().GetTime());
  SaleRecord record;
  record.tableID_ = wanted->storeID_;
  record.typeVal_ = static_cast<uint64_t>(counted.TypeVal);
  record.resetTM_ = static_cast<uint64_t>(counted.ResetTime);
  (known ? purchase.updateSaleInfo_ : purchase.addSaleInfo_).infos_ = {record};
  // Keeps one record for each offer. From here on the pointer to the old record must not be used
  // any more.
  std::erase_if(account.storeSales_.infos_,
                [&](const SaleRecord& r) { return r.tableID_ == record.tableID_; });
  account.storeSales_.infos_.push_back(record);

  purchase.storeID_ = wanted->storeID_;
  purchase.purchaseCnt_ = wanted->purchaseCnt_;
  // Packed last, when products, bonus, price and points are all in the gift.
  purchase.products_ = gift.Pack();
  lobby.AckStorePurchase(client.host, purchase);
}

void LobbyServer::ReqRoomPurchase(Client& client, uint32_t storeRoomId) {
  Account& account = *client.account;
  auto& owned = account.roomPackage_.purchase_.infos_;
  const auto* offer = Tables().FindStoreRoom(static_cast<int32_t>(storeRoomId));
  const auto refuse = [&] { Refuse(client, LobbyC2S::Common::ReqRoomPurchase); };
  if (!offer) return refuse();
  PktInfoRoomStorePurchase answer;
  PktInfoRoomStorePurchase::Piece& bought = answer.infos_.emplace_back();
  bought.storeTID_ = storeRoomId;
  bought.purchase_.type_ = eREWARDTYPE{static_cast<uint8_t>(offer->ProductType)};
  bought.purchase_.tableID_ = static_cast<uint32_t>(offer->ProductIndex);
  // Compares the thing itself and not the number in the store, so something sold under two numbers
  // can still be bought only once.
  const bool isOwned = std::ranges::any_of(owned, [&](const auto& piece) {
    return piece.type_ == bought.purchase_.type_ && piece.tableID_ == bought.purchase_.tableID_;
  });
  const auto currency = eGOODSTYPE{static_cast<uint8_t>(offer->PurchaseType)};
  // Both balances are tested before either is touched, so a refusal leaves the account as it was.
  if (isOwned || Goods(account, currency) < static_cast<uint64_t>(offer->PurchaseValue) ||
      Goods(account, eGOODSTYPE::ROOMPOINT) < static_cast<uint64_t>(offer->NeedRoomPoint))
    return refuse();
  Gift price(world, account);
  price.AddGoods(currency, -offer->PurchaseValue);
  price.AddGoods(eGOODSTYPE::ROOMPOINT, -offer->NeedRoomPoint);
  owned.push_back(bought.purchase_);
  // Takes over only the goods; what was bought already stands in the answer.
  answer.retConsume_.goods_ = price.Pack().retGoods_;
  lobby.AckRoomPurchase(client.host, answer);
}

void LobbyServer::ReqItemExchangeCash(Client& client, const std::shared_ptr<PktInfoItemTIDCnt>& wanted) {
  // Exactly one kind of item can be asked for at a time. An empty or longer list leads to no item,
  // then to no deal, and is refused.
  const auto* item =
      wanted->infos_.size() == 1 ? Tables().FindItem(static_cast<int32_t>(wanted->infos_[0].tid_)) : nullptr;
  const auto deal = item ? economy::BuyMissing(*item, wanted->infos_[0].cnt_) : std::nullopt;
  PktInfoConsumeItem paid;
  Gift gift(world, *client.account);
  // The deal is tested first because it is dereferenced for Close.
  if (!deal || !Close(*client.account, *deal, paid, gift))
    return Refuse(client, ProductC2S::Common::ReqItemExchangeCash);
  PktInfoRwdItemGoods answer;
  answer.items_.rets_ = gift.Pack().items_;
  answer.items_.adds_ = gift.Pack().addItemInfos_;
  answer.goods_ = gift.Pack().retGoods_;
  product.AckItemExchangeCash(client.host, answer);
}
