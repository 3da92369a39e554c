// What the lobby server does with equipment and items: by the same rules and tables as the game's, so that an
// account ends the same wherever it is played.

#include "core/CurrentGameConfig.h"
#include "economy/things.h"
#include "rules/account_growth.h"
#include "rules/card_growth.h"
#include "rules/growth.h"
#include "rules/store_prices.h"
#include "rules/weapon_growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

// How weapons and cards differ in what they have in common.
struct Weapons {
  using Data = WeaponData;
  using Piece = PktInfoWeapon::Piece;
  static constexpr eContentsPosKind kKind = eContentsPosKind::WEAPON;
  // These members and functions have the same names in Cards, which lets Sell, TakeApart, Lock and
  // LevelUp be written once. Whatever one of the two gains for a template, the other needs too.
  static constexpr auto kUid = &Piece::weaponUID_;
  static constexpr auto kExp = &GameSupport::GetWeaponMatExp;
  static constexpr auto kPrice = &GameSupport::GetWeaponLevelUpCost;
  static constexpr auto kItemPrice = &GameSupport::GetWeaponLevelUpItemCost;
  static constexpr auto kMissingExp = &GameSupport::GetRemainWeaponExpToMaxLevel;
  static constexpr auto kLevel = &GameSupport::GetWeaponExpLevel;
  static auto Row(int32_t id) { return Tables().FindWeapon(id); }
  // A reference to the account's own list: the templates erase from it directly.
  static std::vector<Piece>& Of(Account& account) { return account.weapons_.infos_; }
};
// Has to match Weapons name for name, with functions that can be called the same way.
struct Cards {
  using Data = CardData;
  using Piece = PktInfoCard::Piece;
  static constexpr eContentsPosKind kKind = eContentsPosKind::CARD;
  static constexpr auto kUid = &Piece::cardUID_;
  static constexpr auto kExp = &GameSupport::GetCardMatExp;
  static constexpr auto kPrice = &GameSupport::GetCardLevelUpCost;
  static constexpr auto kItemPrice = &GameSupport::GetCardLevelUpItemCost;
  static constexpr auto kMissingExp = &GameSupport::GetRemainCardExpToMaxLevel;
  static constexpr auto kLevel = &GameSupport::GetCardExpLevel;
  static auto Row(int32_t id) { return Tables().FindCard(id); }
  static std::vector<Piece>& Of(Account& account) { return account.cards_.infos_; }
};

// As the rules know it.
template <class Data, class Piece>
Shared<Data> ThingDataOf(const Piece& piece) {
  // The functions of the rules take these shared objects and not the pieces from the account.
  const auto data = std::make_shared<Data>();
  data->SetPktData(piece);
  return data;
}

// False, and nothing is sold, when one can't be. What isn't there any more is no fault: a client that lost
// the answer asks again.
template <class Kind, class Sale>
bool Sell(Account& account, Sale& sale, uint64_t Sale::Piece::*uid) {
  std::vector<typename Kind::Piece>& owned = Kind::Of(account);
  // This first round only looks. One thing that isn't free stops the whole sale before any gold is
  // added or anything is erased.
  for (const auto& sold : sale.infos_) {
    const auto* thing = Find(owned, Kind::kUid, sold.*uid);
    if (thing && !IsFree(account, *thing)) return false;
  }
  for (auto& sold : sale.infos_) {
    const auto* thing = Find(owned, Kind::kUid, sold.*uid);
    // This also covers a uid that is named twice: the first sale erases the thing, so the second
    // finds nothing and adds nothing.
    if (!thing) continue;
    if (const auto* row = Kind::Row(static_cast<int32_t>(thing->tableID_))) {
      sold.addGold_ = static_cast<uint32_t>(row->SellPrice);
      sold.addSP_ = static_cast<uint32_t>(row->SellMPoint);
    }
    Goods(account, eGOODSTYPE::GOLD) += sold.addGold_;
    Goods(account, eGOODSTYPE::SUPPORTERPOINT) += sold.addSP_;
    // The index is worked out from the pointer, as Find gives no iterator. It comes last, because
    // thing is no longer valid once the element is erased.
    owned.erase(owned.begin() + (thing - owned.data()));
  }
  // The totals are read once, after all sales, so they hold for the whole request.
  sale.userGold_ = Goods(account, eGOODSTYPE::GOLD);
  sale.userSP_ = Goods(account, eGOODSTYPE::SUPPORTERPOINT);
  return true;
}

// False, and nothing is taken apart, when one can't be.
template <class Kind>
bool TakeApart(Account& account, const std::vector<uint64_t>& uids, Gift& gift) {
  std::vector<typename Kind::Piece>& owned = Kind::Of(account);
  // All reasons to refuse are checked in this round, also that there are parts to gain. The round
  // below can then rely on them and has no way to fail halfway.
  for (const uint64_t uid : uids) {
    const auto* thing = Find(owned, Kind::kUid, uid);
    // The row is looked up only for a thing that was found, and a missing row also stands for a
    // missing thing in the check below.
    const auto* row = thing ? Kind::Row(static_cast<int32_t>(thing->tableID_)) : nullptr;
    if (!row || !IsFree(account, *thing) || !economy::CanTakeApart(*row) ||
        economy::PartsOf(Tables(), row->Decomposition).empty())
      return false;
  }
  for (const uint64_t uid : uids) {
    const auto* thing = Find(owned, Kind::kUid, uid);
    if (!thing) continue;  // named twice
    // The row is used without a check, since the round above has found it for this uid.
    for (const economy::Gain& part :
         economy::PartsOf(Tables(), Kind::Row(static_cast<int32_t>(thing->tableID_))->Decomposition))
      gift.Add(part.type, part.index, part.value);
    // Comes after the parts are added, because the row was found through thing, which the erasing
    // makes invalid.
    owned.erase(owned.begin() + (thing - owned.data()));
  }
  return true;
}

// All or nothing: each uid is looked up before the first lock is set. The second loop can then use
// what Find returns directly. When a uid is named twice, the last entry counts.
template <class Kind, class Locks>
bool Lock(Account& account, const Locks& locks, uint64_t Locks::Piece::*uid) {
  for (const auto& lock : locks.infos_)
    if (!Find(Kind::Of(account), Kind::kUid, lock.*uid)) return false;
  for (const auto& lock : locks.infos_) Find(Kind::Of(account), Kind::kUid, lock.*uid)->lock_ = lock.lock_;
  return true;
}

// By things of its kind or by items. False, and nothing changes, when it can't be.
template <class Kind, class Grown>
bool LevelUp(const ServerWorld& world, Account& account, const PktInfoProductComGrowReq& growth,
             Grown& grown) {
  using Data = typename Kind::Data;
  std::vector<typename Kind::Piece>& owned = Kind::Of(account);
  auto* target = Find(owned, Kind::kUid, growth.targetUID_);
  // The target's own uid is passed along with the materials, so CanUseUp can compare them. These
  // checks come first, as the loops below use what they find without asking again.
  if (!target || !CanUseUp(account, owned, Kind::kUid, growth.maters_.uids_, growth.targetUID_) ||
      !HasItems(account, growth.materItems_.infos_))
    return false;
  SharedList<Data> things;
  for (const uint64_t uid : growth.maters_.uids_)
    things.push_back(ThingDataOf<Data>(*Find(owned, Kind::kUid, uid)));
  SharedList<MatItemData> items;
  // One entry is one stack together with the number of items to use from it. The stack is looked
  // up for 1, since HasItems has already been asked about the numbers.
  for (const PktInfoItemCnt::Piece& item : growth.materItems_.infos_)
    items.push_back(
        std::make_shared<MatItemData>(ThingDataOf<ItemData>(*FindItems(account, item.uid_, 1)), item.cnt_));

  // Shows the target before it grows. The price and the missing experience are worked out from
  // this state.
  const Shared<Data> data = ThingDataOf<Data>(*target);
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  const int32_t missing = Kind::kMissingExp(*data);
  const int32_t exp = items.empty() ? Kind::kExp(things) : GameSupport::GetItemMatExp(items);
  // A running campaign can lower the price, and kKind asks for the effect on weapons or on cards.
  const int32_t price = GameSupport::GetSalePrice(
      items.empty() ? Kind::kPrice(*data, things) : Kind::kItemPrice(*data, items),
      CampaignEffect(world, eGuerrillaCampaignType::GC_Upgrade_PriceRateDown, toNumber(Kind::kKind)));
  // Refused when no material is named, when the target has no experience left to gain, or when
  // there is too little gold. It is the last check, and nothing in the account has changed up to
  // here.
  if (things.size() + items.size() == 0 || missing <= 0 || gold < static_cast<uint64_t>(price)) return false;

  gold -= static_cast<uint64_t>(price);
  // Experience beyond the highest level is lost, though the full price is paid: with 500 to gain
  // and 120 missing, 120 are added.
  target->exp_ += static_cast<uint32_t>(std::min(exp, missing));
  // The level follows from the total experience, so the line above has to come first. One step can
  // raise it by several levels.
  target->lv_ = static_cast<uint8_t>(Kind::kLevel(*data, static_cast<int32_t>(target->exp_)));
  // The answer is filled while target is still valid, as it points into the list that is erased
  // from at the end.
  grown.comGrow_.targetUID_ = growth.targetUID_;
  grown.comGrow_.maters_ = growth.maters_;
  grown.comGrow_.expLv_.exp_ = target->exp_;
  grown.comGrow_.expLv_.lv_ = target->lv_;
  grown.comGrow_.userGold_ = gold;
  grown.retWake_ = target->wake_;
  grown.retSkillLv_ = target->skillLv_;
  grown.retEnc_ = target->encLv_;
  // Each stack is taken from the account here, and what TakeItems returns tells the client about
  // it.
  for (const PktInfoItemCnt::Piece& item : growth.materItems_.infos_)
    grown.comGrow_.materItems_.infos_.push_back(TakeItems(account, item.uid_, item.cnt_));
  // Kept for last, because erasing moves the elements and would leave target pointing at another
  // thing or past the end.
  std::erase_if(owned, [&](const auto& thing) {
    const auto& used = growth.maters_.uids_;
    return std::find(used.begin(), used.end(), thing.*Kind::kUid) != used.end();
  });
  return true;
}

// Counts entries and not single items: two weapons make 2, and one stack with 10 items to use
// makes 1.
int32_t MaterialsOf(const PktInfoProductComGrowReq& growth) {
  return static_cast<int32_t>(growth.maters_.uids_.size() + growth.materItems_.infos_.size());
}

}  // namespace

// --- Weapons and cards

void LobbyServer::ReqSellWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSell>& sale) {
  // Sell writes the gains and the new totals into the request itself, which then goes back as the
  // answer.
  if (!Sell<Weapons>(*client.account, *sale, &PktInfoWeaponSell::Piece::weaponUID_))
    return Refuse(client, ProductC2S::Common::ReqSellWeapon);
  product.AckSellWeapon(client.host, *sale);
}
void LobbyServer::ReqSellCard(Client& client, const std::shared_ptr<PktInfoCardSell>& sale) {
  if (!Sell<Cards>(*client.account, *sale, &PktInfoCardSell::Piece::cardUID_))
    return Refuse(client, ProductC2S::Common::ReqSellCard);
  product.AckSellCard(client.host, *sale);
}

void LobbyServer::ReqDecomposition(Client& client, const std::shared_ptr<PktInfoDecompositionReq>& wanted) {
  Gift gift(world, *client.account);
  const std::vector<uint64_t>& uids = wanted->decompositionList_.uids_;
  // Whatever isn't WEAPON is looked for among the cards. A uid that isn't found there leads to a
  // refusal.
  if (!(wanted->kind_ == eContentsPosKind::WEAPON ? TakeApart<Weapons>(*client.account, uids, gift)
                                                  : TakeApart<Cards>(*client.account, uids, gift)))
    return Refuse(client, ProductC2S::Common::ReqDecomposition);
  PktInfoDecompositionAck answer;
  answer.kind_ = wanted->kind_;
  answer.decompositionList_ = wanted->decompositionList_;
  // Packed after TakeApart has added the parts of all things, so the client gets them together.
  answer.takeProduct_ = gift.Pack();
  product.AckDecomposition(client.host, answer);
}

void LobbyServer::ReqSetLockWeapon(Client& client, const std::shared_ptr<PktInfoWeaponLock>& locks) {
  // The request is sent back as it came, since the locks it names are now those of the account.
  if (!Lock<Weapons>(*client.account, *locks, &PktInfoWeaponLock::Piece::weaponUID_))
    return Refuse(client, ProductC2S::Common::ReqSetLockWeapon);
  product.AckSetLockWeapon(client.host, *locks);
}
void LobbyServer::ReqSetLockCard(Client& client, const std::shared_ptr<PktInfoCardLock>& locks) {
  if (!Lock<Cards>(*client.account, *locks, &PktInfoCardLock::Piece::cardUID_))
    return Refuse(client, ProductC2S::Common::ReqSetLockCard);
  product.AckSetLockCard(client.host, *locks);
}

void LobbyServer::ReqLvUpWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  PktInfoWeaponGrow grown;
  if (!LevelUp<Weapons>(world, *client.account, *growth, grown))
    return Refuse(client, ProductC2S::Common::ReqLvUpWeapon);
  // Missions count only what has succeeded, so this stays behind the refusal.
  Count(client, eMISSIONTYPE::WM_Con_WpnUpgrade, MaterialsOf(*growth));
  product.AckLvUpWeapon(client.host, grown);
}
void LobbyServer::ReqLvUpCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  PktInfoCardGrow grown;
  if (!LevelUp<Cards>(world, *client.account, *growth, grown))
    return Refuse(client, ProductC2S::Common::ReqLvUpCard);
  Count(client, eMISSIONTYPE::WM_Con_SptUpgrade, MaterialsOf(*growth));
  product.AckLvUpCard(client.host, grown);
}

// --- Items

void LobbyServer::ReqSellItem(Client& client, const std::shared_ptr<PktInfoItemSell>& sale) {
  Account& account = *client.account;
  // A sale is about one stack. An empty list is refused here too, before its first element is
  // read.
  if (sale->infos_.size() != 1) return Refuse(client, ProductC2S::Common::ReqSellItem);
  PktInfoItemSell::Piece& sold = sale->infos_[0];
  // Asked with the number to sell, so a stack that is too small is refused like one that isn't
  // there.
  const PktInfoItem::Piece* stack = FindItems(account, sold.itemUID_, sold.sellCnt_);
  if (!stack) return Refuse(client, ProductC2S::Common::ReqSellItem);

  const auto* row = Tables().FindItem(static_cast<int32_t>(stack->tableID_));
  // Three items at 50 each bring 150. An item without a row in the table is still taken, but
  // brings nothing.
  sold.addGold_ = row ? static_cast<uint32_t>(row->SellPrice) * sold.sellCnt_ : 0;
  Goods(account, eGOODSTYPE::GOLD) += sold.addGold_;
  // By now tableID_ has been read from the stack. It isn't used after this, as taking the last
  // items may remove it.
  const PktInfoConsumeItem::Piece left = TakeItems(account, sold.itemUID_, sold.sellCnt_);
  sold.cnt_ = left.remainCnt_;
  sold.delFlag_ = left.delFlag_;
  sale->userGold_ = Goods(account, eGOODSTYPE::GOLD);
  Count(client, eMISSIONTYPE::WM_Con_ItemSell, sold.sellCnt_);
  product.AckSellItem(client.host, *sale);
}
