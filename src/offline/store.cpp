// The store, rooms, and the collection book.

#include "economy/purchases.h"
#include "offline/NetLocalSvr.h"
#include "rules/passes.h"
#include "rules/purchases.h"
#include "rules/store_sales.h"
#include "state/times.h"

namespace {

// An offer counts as a pass for sale only if a row names it, its season isn't over and the pass
// isn't in use yet.
bool CanBuyPass(int32_t storeId) {
  const auto* pass = Rows().FindPassSet(
      [storeId](const GameTable::PassSet::Param& row) { return row.PassStoreID == storeId; });
  return pass && !GameSupport::IsPassOver(static_cast<ePassSystemType>(pass->PassID)) &&
         !GameSupport::GetUseSPItem(pass->PassID);
}

// True means that the offer must not be sold, either because the player has it or because the
// tables don't describe it: a pass or monthly fee without a row is refused too. Kinds not named
// here can be bought again and again.
bool IsOwned(const GameTable::Store::Param& offer) {
  using enum eREWARDTYPE;
  switch (static_cast<eREWARDTYPE>(offer.ProductType)) {
    case CHAR: return account().GetCharDataByTableID(offer.ProductIndex) != nullptr;
    case COSTUME: return account().HasCostume(offer.ProductIndex);
    case USERMARK: return account().IsUserMark(offer.ProductIndex);
    case PASS: return !CanBuyPass(offer.ID);
    case MONTHLYFEE:
      return !Rows().FindMonthlyFee(offer.ProductIndex) || !GameSupport::GetRunningUntil(offer).isNone();
    default: return false;
  }
}

bool IsAffordable(const GameTable::Store::Param& offer, int32_t count) {
  const UserData& user = *account().UserData;
  // The price already covers the whole count, so it isn't multiplied again.
  const int64_t price = GameSupport::GetStorePrice(offer, count);
  // Desire points are asked for on top of the price. The factor is widened before it is
  // multiplied, so a large count doesn't overflow 32 bits.
  if (!user.IsGoods(eGOODSTYPE::DESIREPOINT, int64_t{offer.NeedDesirePoint} * count)) return false;
  switch (static_cast<eREWARDTYPE>(offer.PurchaseType)) {
    case eREWARDTYPE::GOODS: return user.IsGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex), price);
    case eREWARDTYPE::ITEM: return account().GetItemIDCount(offer.PurchaseIndex) >= price;
    // Other kinds of payment take nothing from the account, so there is nothing to compare;
    // PayPurchase leaves them alone as well.
    default: return true;
  }
}

}  // namespace

void NetLocalSvr::Proc_Purchase(int32_t storeid, bool bfree, int32_t count, const Done& done) {
  const auto* offer = Rows().FindStore(storeid);
  if (!offer || count < 1 || !economy::IsSold(*offer) || IsOwned(*offer) ||
      !GameSupport::IsStoreLeft(*offer, count))
    return done(1, nullptr);
  // A free purchase skips this check and the payment, but not the checks above, and it is counted
  // below like any other.
  if (!bfree && !IsAffordable(*offer, count)) return done(1, nullptr);
  account().RewardList.clear();
  // The offer is granted once for each piece, all into the one list that was emptied before.
  for (int32_t i = 0; i < count; ++i) GrantPurchase(*offer);
  if (offer->ProductType == toNumber(eREWARDTYPE::GACHA)) {
    // A gacha counts by its draws: an offer of 10 bought twice is 20, for the mission as well as
    // for the wishes.
    SetClearMission(eMISSIONTYPE::WM_Con_GachaGetItem, offer->ProductValue * count);
    CountWishes(offer->ProductIndex, offer->ProductValue * count);
  }
  // Paying can come after granting because the price was checked above. Bonus goods are part of
  // PayPurchase, so a free purchase brings none.
  if (!bfree) PayPurchase(*offer, count);
  // Read only after PayPurchase, which may take desire points and so make room for new ones.
  const auto wished = static_cast<int32_t>(account().UserData->GetGoods(eGOODSTYPE::DESIREPOINT));
  // With a limit of 300 and 295 held, a purchase worth 10 points adds 5. Someone above the limit
  // gets 0 and loses nothing.
  const int32_t room = std::max(CurrentGameConfig().LimitMaxDP - wished, 0);
  account().RewardGachaDesirePoint = std::min(GameSupport::GetDesirePoints(*offer, count), room);
  account().UserData->AddGoods(eGOODSTYPE::DESIREPOINT, account().RewardGachaDesirePoint);
  StoreData& record = firstOrNew(account().StoreList, &StoreData::TableID, storeid);
  // A record that was just made has no id yet; for one that was found this changes nothing.
  record.TableID = storeid;
  const auto sale = GameSupport::SaleOf(storeid);
  // There may be no sale for the offer, in which case a null pointer is handed over.
  GameSupport::CountPurchase(record, sale.get(), count, GameSupport::GetServerClock());
  Save(done);
}

// Works for a single piece; Proc_Purchase repeats it. Monthly fees and passes have their own ways
// in and skip the contents below.
void NetLocalSvr::GrantPurchase(const GameTable::Store::Param& offer) {
  const auto product = static_cast<eREWARDTYPE>(offer.ProductType);
  if (product == eREWARDTYPE::MONTHLYFEE) return Join(offer.ProductIndex, account().RewardList);
  if (product == eREWARDTYPE::PASS) return account().ApplyItemWithStoreID(offer.ID);
  // Bought cash is also counted in HardCash; the contents of the offer are still granted after
  // that.
  if (product == eREWARDTYPE::GOODS && offer.ProductIndex == toNumber(eGOODSTYPE::CASH))
    account().UserData->HardCash += offer.ProductValue;
  for (const economy::Bought& bought : economy::ContentsOf(Rows(), offer))
    GrantGain(bought.gain, account().RewardList, bought.isRaised);
  const bool givesPoints = offer.BonusGoodsType == toNumber(eGOODSTYPE::SUPPORTERPOINT);
  // Each gacha writes this anew, with 0 where the bonus is something else, so points of an earlier
  // purchase don't linger.
  if (product == eREWARDTYPE::GACHA)
    account().RewardGachaSupporterPoint = givesPoints ? offer.BonusGoodsValue : 0;
}

// Relies on IsAffordable for the amounts and works out the price in the same way. A change to one
// needs the same change to the other.
void NetLocalSvr::PayPurchase(const GameTable::Store::Param& offer, int32_t count) {
  UserData& user = *account().UserData;
  const int64_t price = GameSupport::GetStorePrice(offer, count);
  if (offer.PurchaseType == toNumber(eREWARDTYPE::GOODS))
    user.SubGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex), price);
  // The stack is looked up by table id, whatever the payment is, but it is touched only if items
  // are the price.
  const auto stack = account().GetItemData(offer.PurchaseIndex);
  if (offer.PurchaseType == toNumber(eREWARDTYPE::ITEM) && stack)
    DelItem(stack->ItemUID, static_cast<int32_t>(price));
  user.SubGoods(eGOODSTYPE::DESIREPOINT, int64_t{offer.NeedDesirePoint} * count);
  // A type outside the range of goods means no bonus; the check has to stand before the cast.
  if (offer.BonusGoodsType >= 0 && offer.BonusGoodsType < toNumber(eGOODSTYPE::COUNT))
    user.AddGoods(static_cast<eGOODSTYPE>(offer.BonusGoodsType), int64_t{offer.BonusGoodsValue} * count);
}

// The request has told it as a server would.
void NetLocalSvr::Proc_RoomThemeSlotSave(const Shared<RoomThemeSlotData>&,
                                         const SharedList<RoomThemeFigureSlotData>&, const Done& done) {
  // The list is emptied and the account's own RoomThemeSlotDetail is handed over, which is why the
  // arguments have no names.
  account().RoomThemeSlotList.clear();
  account().SetPktInfoRoomThemeSlotDetail(*account().RoomThemeSlotDetail);
  Save(done);
}

void NetLocalSvr::Proc_RoomPurchase(int32_t storeroomtid, const Done& done) {
  const auto* offer = Rows().FindStoreRoom(storeroomtid);
  if (!offer) return done(1, nullptr);
  UserData& user = *account().UserData;
  const auto paidWith = static_cast<eGOODSTYPE>(offer->PurchaseType);
  if (!user.IsGoods(paidWith, offer->PurchaseValue) ||
      !user.IsGoods(eGOODSTYPE::ROOMPOINT, offer->NeedRoomPoint))
    return done(1, nullptr);

  // -1 is also what the Add methods return for something unknown or already owned, so products of
  // other kinds and repeated purchases are refused alike.
  int64_t added = -1;
  switch (static_cast<eREWARDTYPE>(offer->ProductType)) {
    case eREWARDTYPE::ROOMTHEME: added = AddRoomTheme(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMFUNC: added = AddRoomFunc(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMACTION: added = AddRoomAction(offer->ProductIndex); break;
    case eREWARDTYPE::ROOMFIGURE: added = AddRoomFigure(offer->ProductIndex); break;
    default: break;
  }
  if (added == -1) return done(1, nullptr);
  // Taken only once the thing has been added, so a refused purchase costs nothing.
  user.SubGoods(paidWith, offer->PurchaseValue);
  user.SubGoods(eGOODSTYPE::ROOMPOINT, offer->NeedRoomPoint);
  Save(done);
}

void NetLocalSvr::Proc_ReqBookNewConfirm(int32_t type, int32_t tableid, const Done& done) {
  // One answer for three kinds of entries: a missing one is refused, an existing one is marked and
  // saved.
  const auto seen = [&](const auto& entry) {
    if (!entry) return done(1, nullptr);
    entry->DoOnFlag(eBookStateFlag::NEW_CHK);
    Save(done);
  };
  switch (static_cast<eBookGroup>(type)) {
    case eBookGroup::Weapon: return seen(account().GetWeaponBookData(tableid));
    case eBookGroup::Supporter: return seen(account().GetCardBookData(tableid));
    case eBookGroup::Monster: return seen(account().GetMonsterBookData(tableid));
    // Other groups have no entry to mark and are not refused.
    default: return Save(done);
  }
}
