// The store, rooms, and the collection book.

#include "engine/math/random.h"
#include "offline/NetLocalSvr.h"
#include "rules/store_prices.h"
#include "rules/store_sales.h"

namespace {

GameInfo& Account() { return *GameInfo::Instance(); }

// Costumes are bought once, so their sales need no count of what was bought.
int32_t PriceOf(const GameTable::Store::Param& offer) {
  const bool isCostume = offer.ProductType == toNumber(eREWARDTYPE::COSTUME);
  return GameSupport::GetSalePrice(offer.PurchaseValue,
                                   isCostume ? GameSupport::GetStoreDiscountRate(offer.ID) : 0);
}

bool IsAffordable(const GameTable::Store::Param& offer, int32_t count) {
  const int64_t price = int64_t{PriceOf(offer)} * count;
  switch (static_cast<eREWARDTYPE>(offer.PurchaseType)) {
    case eREWARDTYPE::GOODS:
      return Account().UserData->IsGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex), price);
    case eREWARDTYPE::ITEM: return Account().GetItemIDCount(offer.PurchaseIndex) >= price;
    default: return true;
  }
}

}  // namespace

void NetLocalSvr::Proc_Purchase(int32_t storeid, bool bfree, int32_t count, const Done& done) {
  const auto* offer = Rows().FindStore(storeid);
  if (!offer || count < 1 || (!bfree && !IsAffordable(*offer, count))) return done(1, nullptr);
  Account().RewardList.clear();
  for (int32_t i = 0; i < count; ++i) GrantPurchase(*offer);
  if (offer->ProductType == toNumber(eREWARDTYPE::GACHA))
    SetClearMission(eMISSIONTYPE::WM_Con_GachaGetItem, offer->ProductValue * count);
  if (!bfree) PayPurchase(*offer, count);
  Save(done);
}

void NetLocalSvr::GrantPurchase(const GameTable::Store::Param& offer) {
  Rewards& rewards = Account().RewardList;
  const auto product = static_cast<eREWARDTYPE>(offer.ProductType);
  if (product == eREWARDTYPE::GACHA) {
    int32_t left = offer.ProductValue;
    if (offer.Value1 > 0) {
      Purchase_Random(offer.Value1, 1, rewards, false);
      --left;
    }
    if (offer.Value2 > 0 && random::below(0, 100) < offer.Value2) {
      Purchase_Random(offer.Value3, 1, rewards, true);
      --left;
    }
    Purchase_Random(offer.ProductIndex, left, rewards, false);
    const bool givesPoints = offer.BonusGoodsType == toNumber(eGOODSTYPE::SUPPORTERPOINT);
    Account().RewardGachaSupporterPoint = givesPoints ? offer.BonusGoodsValue : 0;
    return;
  }
  if (product == eREWARDTYPE::PACKAGE) {
    Purchase_Package(offer.ProductIndex, rewards);
    return;
  }
  const bool isKnown = product > eREWARDTYPE::GACHA && product <= eREWARDTYPE::ITEM;
  const int64_t uid = isKnown ? Grant(offer.ProductType, offer.ProductIndex, offer.ProductValue) : 0;
  if (product == eREWARDTYPE::GOODS && offer.ProductIndex == toNumber(eGOODSTYPE::CASH))
    Account().UserData->HardCash += offer.ProductValue;
  rewards.push_back(std::make_shared<RewardData>(uid, offer.ProductType, offer.ProductIndex,
                                                 offer.ProductValue, false, false, false));
}

void NetLocalSvr::PayPurchase(const GameTable::Store::Param& offer, int32_t count) {
  UserData& user = *Account().UserData;
  const int32_t price = PriceOf(offer) * count;
  if (offer.PurchaseType == toNumber(eREWARDTYPE::GOODS))
    user.SubGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex), price);
  const auto stack = Account().GetItemData(offer.PurchaseIndex);
  if (offer.PurchaseType == toNumber(eREWARDTYPE::ITEM) && stack) DelItem(stack->ItemUID, price);
  if (offer.BonusGoodsType >= 0 && offer.BonusGoodsType < toNumber(eGOODSTYPE::COUNT))
    user.AddGoods(static_cast<eGOODSTYPE>(offer.BonusGoodsType), int64_t{offer.BonusGoodsValue} * count);
}

void NetLocalSvr::Proc_RoomPurchase(int32_t storeroomtid, const Done& done) {
  const auto* offer = Rows().FindStoreRoom(storeroomtid);
  if (!offer) return done(1, nullptr);
  UserData& user = *Account().UserData;
  const auto paidWith = static_cast<eGOODSTYPE>(offer->PurchaseType);
  if (!user.IsGoods(paidWith, offer->PurchaseValue) ||
      !user.IsGoods(eGOODSTYPE::ROOMPOINT, offer->NeedRoomPoint))
    return done(1, nullptr);

  int64_t added = -1;
  switch (static_cast<eREWARDTYPE>(offer->ProductType)) {
    case eREWARDTYPE::ROOMTHEME: added = AddRoomTheme(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMFUNC: added = AddRoomFunc(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMACTION: added = AddRoomAction(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMFIGURE: added = AddRoomFigure(offer->ProductIndex); break;
    default: break;
  }
  if (added == -1) return done(1, nullptr);
  user.SubGoods(paidWith, offer->PurchaseValue);
  user.SubGoods(eGOODSTYPE::ROOMPOINT, offer->NeedRoomPoint);
  Save(done);
}

void NetLocalSvr::Proc_ReqBookNewConfirm(int32_t type, int32_t tableid, const Done& done) {
  const auto seen = [&](const auto& entry) {
    if (!entry) return done(1, nullptr);
    entry->DoOnFlag(eBookStateFlag::NEW_CHK);
    Save(done);
  };
  switch (static_cast<eBookGroup>(type)) {
    case eBookGroup::Weapon: return seen(Account().GetWeaponBookData(tableid));
    case eBookGroup::Supporter: return seen(Account().GetCardBookData(tableid));
    case eBookGroup::Monster: return seen(Account().GetMonsterBookData(tableid));
    default: return Save(done);
  }
}
