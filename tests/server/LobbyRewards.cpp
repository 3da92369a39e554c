// What the lobby server sells and gives: the store, mails and weekly missions.

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Offer = GameTable::Store::Param;

// Any one stack has to be enough.
PktInfoItem::Piece* PriceIn(Account& account, const Offer& offer, int32_t price) {
  PktInfoItem::Piece* stack =
      Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(offer.PurchaseIndex));
  return stack ? FindItems(account, stack->itemUID_, static_cast<uint32_t>(price)) : nullptr;
}

void GiveGacha(Gift& gift, const Offer& offer) {
  int32_t draws = offer.ProductValue;
  if (offer.Value1 > 0) gift.Draw(offer.Value1, 1), --draws;
  if (random::below(0, 100) < offer.Value2) gift.Draw(offer.Value3, 1), --draws;
  gift.Draw(offer.ProductIndex, draws);
}

void Give(Gift& gift, const Offer& offer) {
  const auto type = eREWARDTYPE{static_cast<uint8_t>(offer.ProductType)};
  if (type == eREWARDTYPE::GACHA)
    GiveGacha(gift, offer);
  else if (type == eREWARDTYPE::PACKAGE)
    gift.AddPackage(offer.ProductIndex);
  else
    gift.Add(type, offer.ProductIndex, offer.ProductValue);
  gift.AddGoods(eGOODSTYPE{static_cast<uint8_t>(offer.BonusGoodsType)}, offer.BonusGoodsValue);
}

}  // namespace

void LobbyServer::ReqStorePurchase(Client& client, const std::shared_ptr<PktInfoStorePurchaseReq>& wanted) {
  Account& account = *client.account;
  const Offer* offer = Tables().FindStore(static_cast<int32_t>(wanted->storeID_));
  const int32_t count = std::max<int32_t>(wanted->purchaseCnt_, 1);
  const int32_t price = offer ? offer->PurchaseValue * count : 0;
  const bool isForItems = offer && offer->PurchaseType == toNumber(eREWARDTYPE::ITEM);
  const auto currency = eGOODSTYPE{static_cast<uint8_t>(offer ? offer->PurchaseIndex : 0)};
  PktInfoItem::Piece* items = isForItems ? PriceIn(account, *offer, price) : nullptr;
  if (!offer || (isForItems ? !items : Goods(account, currency) < static_cast<uint64_t>(price)))
    return Refuse(client, LobbyC2S::Common::ReqStorePurchase);

  PktInfoStorePurchase purchase;
  purchase.storeID_ = wanted->storeID_;
  purchase.purchaseCnt_ = wanted->purchaseCnt_;
  Gift gift(world, account);
  if (isForItems)
    purchase.consumeItem_.infos_ = {TakeItems(account, items->itemUID_, static_cast<uint32_t>(price))};
  else
    gift.AddGoods(currency, -price);
  for (int32_t i = 0; i < count; ++i) Give(gift, *offer);
  if (offer->ProductType == toNumber(eREWARDTYPE::GACHA))
    Count(client, eMISSIONTYPE::WM_Con_GachaGetItem, offer->ProductValue * count);
  purchase.products_ = gift.Pack();
  lobby.AckStorePurchase(client.host, purchase);
}

// --- Mails

PktInfoMail LobbyServer::PageOf(const Account& account, size_t start, size_t count) {
  const std::vector<PktInfoMail::Piece>& mails = account.mails_.infos_;
  PktInfoMail page;
  page.maxCnt_ = static_cast<uint16_t>(mails.size());
  for (size_t i = start; i < std::min(start + count, mails.size()); ++i) page.infos_.push_back(mails[i]);
  return page;
}

void LobbyServer::ReqMailList(Client& client, const std::shared_ptr<PktInfoMailListReq>& wanted) {
  lobby.AckMailList(client.host, PageOf(*client.account, wanted->startIdx_, wanted->cnt_));
}

void LobbyServer::ReqMailTakeProductList(Client& client,
                                         const std::shared_ptr<PktInfoMailProductTakeReq>& wanted) {
  constexpr size_t kPage = 20;
  Account& account = *client.account;
  std::vector<PktInfoMail::Piece>& mails = account.mails_.infos_;
  Gift gift(world, account);
  PktInfoMailProductTake taken;
  for (const uint64_t uid : wanted->mailIDs_.uids_) {
    const PktInfoMail::Piece* mail = Find(mails, &PktInfoMail::Piece::mailUID_, uid);
    if (!mail) continue;
    gift.Add(mail->productInfo_.type_, static_cast<int32_t>(mail->productInfo_.index_),
             static_cast<int32_t>(mail->productInfo_.value_));
    taken.delList_.uids_.push_back(uid);
    mails.erase(mails.begin() + (mail - mails.data()));
  }
  account.mails_.maxCnt_ = static_cast<uint16_t>(mails.size());
  taken.takeProduct_ = gift.Pack();
  taken.mails_ = PageOf(account, 0, kPage);
  lobby.AckMailTakeProductList(client.host, taken);
}

// --- Weekly missions

void LobbyServer::Count(Client& client, eMISSIONTYPE type, int32_t times) {
  if (CountMission(*client.account, type, times))
    global.NotiUpdateWeekMission(client.host, client.account->mission_.weekly_);
}

void LobbyServer::ReqRewardWeekMission(Client& client, const std::shared_ptr<PktInfoComRwd>& wanted) {
  Account& account = *client.account;
  PktInfoMission::Weekly& week = account.mission_.weekly_;
  const auto* set = Tables().FindWeeklyMissionSet(static_cast<int32_t>(week.comInfo_.tableID_));
  const auto rewards =
      Tables().FindAllRandom([set](const auto& row) { return set && row.GroupID == set->RewardGroupID; });
  uint32_t taken = week.rewardFlag_;
  for (const uint8_t index : wanted->idxs_.vals_) {
    const bool isDone = index >= week.condiVal_.size() || week.condiVal_[index] == 0;
    if (index >= rewards.size() || !isDone || (taken >> index & 1) != 0)
      return Refuse(client, GlobalC2S::Common::ReqRewardWeekMission);
    taken |= 1u << index;
  }
  week.rewardFlag_ = taken;
  for (const uint8_t index : wanted->idxs_.vals_) {
    PktInfoProductOne product;
    product.type_ = eREWARDTYPE{static_cast<uint8_t>(rewards[index]->ProductType)};
    product.index_ = static_cast<uint32_t>(rewards[index]->ProductIndex);
    product.value_ = static_cast<uint32_t>(rewards[index]->ProductValue);
    AddMail(world, account, CurrentGameConfig().WeeklyMailTypeID, 1, product);
  }
  global.NotiAddMail(client.host, PageOf(account, 0, 0));
  global.AckRewardWeekMission(client.host, taken);
}
