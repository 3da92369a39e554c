// What the lobby server does with weapons and cards beside their levels: better skills, light, and other
// types.

#include "core/CurrentGameConfig.h"
#include "economy/enchanting.h"
#include "economy/things.h"
#include "rules/growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

// Copies the state as it is at this moment, so it has to be called after the payment and after the
// thing has changed.
template <class Piece>
void Tell(const Account& account, const Piece& thing, uint64_t uid, auto& grown) {
  grown.comGrow_.targetUID_ = uid;
  grown.comGrow_.expLv_.exp_ = thing.exp_;
  grown.comGrow_.expLv_.lv_ = thing.lv_;
  grown.comGrow_.userGold_ = account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)];
  grown.retWake_ = thing.wake_;
  grown.retSkillLv_ = thing.skillLv_;
  grown.retEnc_ = thing.encLv_;
}

// False, and nothing is used up, when it can't be.
bool Enchant(ServerWorld& world, Account& account, auto* thing, const auto* row, uint64_t uid, auto& grown) {
  // The callers find the row through the thing, so a missing thing has no row either. That is why
  // thing may be read here once row is known.
  const auto attempt =
      row ? economy::TryEnchanting(Tables(), row->EnchantGroup, thing->encLv_) : std::nullopt;
  Gift nothing(world, account);
  // The attempt is closed before its outcome is looked at, so one that fails goes through the same
  // payment as one that succeeds. False means refused, not failed.
  if (!attempt || !Close(account, *attempt, grown.comGrow_.materItems_, nothing)) return false;
  grown.growState_ = attempt->succeeds ? eGrowState::SUCC_NOR : eGrowState::FAIL;
  // A failed attempt keeps the level it had, and the client still gets an answer, with FAIL in it.
  if (attempt->succeeds) ++thing->encLv_;
  Tell(account, *thing, uid, grown);
  return true;
}

// By one more of its kind, which brings its own levels, or by an item.
template <class Piece>
bool RaiseSkill(Account& account, std::vector<Piece>& owned, uint64_t Piece::*uid, const auto& rows,
                const std::vector<int32_t>& prices, int32_t most, const PktInfoProductComGrowReq& growth,
                auto& grown) {
  Piece* thing = Find(owned, uid, growth.targetUID_);
  const auto* kind = thing ? rows.find(static_cast<int32_t>(thing->tableID_)) : nullptr;
  // The price depends on the grade alone, not on the level or on how many levels are gained. The 0
  // for an unknown thing is never charged, as the next check refuses it.
  const auto price =
      kind ? static_cast<uint64_t>(GameSupport::valueAt(prices, kind->Grade, "SkillLevelupCost")) : 0;
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  // All that doesn't depend on the material is checked first, before an item could be taken below.
  if (!kind || thing->skillLv_ >= most || gold < price) return false;
  int32_t levels = 0;
  // One copy or one item is needed. When neither branch applies, levels stays 0 and the request is
  // refused further down.
  if (growth.maters_.uids_.size() == 1) {
    const uint64_t used = growth.maters_.uids_[0];
    const Piece* copy = Find(owned, uid, used);
    // CanUseUp comes first, and copy is read only after it has passed. The copy must have the same
    // tableID_, so another weapon or card of the same grade won't do.
    if (!CanUseUp(account, owned, uid, growth.maters_.uids_, growth.targetUID_) ||
        copy->tableID_ != thing->tableID_)
      return false;
    // A copy at skill level 2 raises the thing by 2, so one at level 1 gets to 3.
    levels = copy->skillLv_;
  } else if (growth.materItems_.infos_.size() == 1) {
    const PktInfoItem::Piece* stack = FindItems(account, growth.materItems_.infos_[0].uid_, 1);
    const auto* row = stack ? Tables().FindItem(static_cast<int32_t>(stack->tableID_)) : nullptr;
    // Checked before TakeItems, because from there on the item is gone and the request must not
    // fail any more. A positive Value also gets past the check for levels below.
    if (!row || row->Value <= 0) return false;
    levels = row->Value;
    grown.comGrow_.materItems_.infos_ = {TakeItems(account, stack->itemUID_, 1)};
  }
  if (levels <= 0) return false;
  gold -= price;
  // What goes beyond the highest level is lost: from 4, with 3 levels to add and a limit of 5, it
  // becomes 5. The sum is made in int32_t and limited before it is narrowed.
  thing->skillLv_ = static_cast<uint8_t>(std::min(thing->skillLv_ + levels, most));
  // Must come before the copy is erased, since thing points into the same list and erasing moves
  // the elements behind the copy.
  Tell(account, *thing, growth.targetUID_, grown);
  grown.comGrow_.maters_ = growth.maters_;
  // Removes what was used up from the account. When an item was used and no uids were sent, this
  // finds nothing.
  std::erase_if(owned, [&](const Piece& one) {
    const auto& used = growth.maters_.uids_;
    return std::find(used.begin(), used.end(), one.*uid) != used.end();
  });
  return true;
}

}  // namespace

void LobbyServer::ReqSkillLvUpWeapon(Client& client,
                                     const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  const ::GameConfig& config = CurrentGameConfig();
  PktInfoWeaponGrow grown;
  // Weapons and cards follow the same steps and differ in what is passed here: the list, the uid's
  // member, the table, the prices by grade and the highest level.
  if (!RaiseSkill(*client.account, client.account->weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_,
                  Tables().Weapons, config.WeaponSkillLevelupCostByGrade, config.WeaponMaxSkillLevel, *growth,
                  grown))
    return Refuse(client, ProductC2S::Common::ReqSkillLvUpWeapon);
  product.AckSkillLvUpWeapon(client.host, grown);
}

void LobbyServer::ReqSkillLvUpCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  const ::GameConfig& config = CurrentGameConfig();
  PktInfoCardGrow grown;
  if (!RaiseSkill(*client.account, client.account->cards_.infos_, &PktInfoCard::Piece::cardUID_,
                  Tables().Cards, config.CardSkillLevelupCostByGrade, config.CardMaxSkillLevel, *growth,
                  grown))
    return Refuse(client, ProductC2S::Common::ReqSkillLvUpCard);
  product.AckSkillLvUpCard(client.host, grown);
}

void LobbyServer::ReqEnchantWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  Account& account = *client.account;
  // A weapon that isn't there gives a null row, which Enchant turns into a refusal.
  auto* weapon = Find(account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, growth->targetUID_);
  const auto* row = weapon ? Tables().FindWeapon(static_cast<int32_t>(weapon->tableID_)) : nullptr;
  PktInfoWeaponGrow grown;
  if (!Enchant(world, account, weapon, row, growth->targetUID_, grown))
    return Refuse(client, ProductC2S::Common::ReqEnchantWeapon);
  product.AckEnchantWeapon(client.host, grown);
}

void LobbyServer::ReqEnchantCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  Account& account = *client.account;
  auto* card = Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, growth->targetUID_);
  const auto* row = card ? Tables().FindCard(static_cast<int32_t>(card->tableID_)) : nullptr;
  PktInfoCardGrow grown;
  if (!Enchant(world, account, card, row, growth->targetUID_, grown))
    return Refuse(client, ProductC2S::Common::ReqEnchantCard);
  product.AckEnchantCard(client.host, grown);
}

void LobbyServer::ReqChangeTypeCard(Client& client, const std::shared_ptr<PktInfoCardTypeChangeReq>& change) {
  Account& account = *client.account;
  auto* card = Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, change->cardUID_);
  const auto* row = card ? Tables().FindCard(static_cast<int32_t>(card->tableID_)) : nullptr;
  // A card whose type_ is 0 still has the type of its table row, so that one counts as the current
  // type. Once changed, the card's own type_ goes before the row's.
  const auto deal =
      row ? economy::ChangeType(CurrentGameConfig(), *row, card->type_ != 0 ? card->type_ : row->Type,
                                change->type_, change->goodsTP_)
          : std::nullopt;
  PktInfoConsumeItem nothingPaid;
  Gift nothing(world, account);
  // The new type is written only after Close has succeeded, so a card that can't be paid for keeps
  // its type.
  if (!deal || !Close(account, *deal, nothingPaid, nothing))
    return Refuse(client, ProductC2S::Common::ReqChangeTypeCard);
  card->type_ = change->type_;
  PktInfoCardTypeChangeAck answer;
  // Read after the payment, so that the client gets the amount that is left of the goods it chose
  // to pay with.
  answer.goods_ = GoodsNow(account, {change->goodsTP_});
  answer.cardUID_ = change->cardUID_;
  answer.type_ = change->type_;
  product.AckChangeTypeCard(client.host, answer);
}
