// What the lobby server does when a weapon or a card at its highest level is awakened.

#include "rules/card_growth.h"
#include "rules/requirements.h"
#include "rules/weapon_growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

// Shared by weapons and cards, which differ in their data class, their two tests and their books.
// All tests and the payment come first; after them nothing can fail, so the thing is never changed
// halfway.
template <class Data>
bool Wake(Account& account, auto* thing, bool (*isGrown)(const Data&), bool (*isAwake)(const Data&),
          auto& books, uint64_t uid, auto& grown) {
  if (!thing) return false;
  Data data;
  data.SetPktData(*thing);
  if (!data.TableData || !isGrown(data) || isAwake(data)) return false;
  // The price depends on how often it was awakened so far, so it must be read before wake_ goes
  // up.
  const auto* price = GameSupport::requirementAt(data.TableData->WakeReqGroup, data.Wake);
  if (!Pay(account, price, grown.comGrow_.materItems_)) return false;

  // Level and experience start over, while skillLv_ and encLv_ are kept and only reported.
  thing->lv_ = 1;
  thing->exp_ = 0;
  // Must precede the loop, which tests the new value: going from 1 to 2 turns a stateFlag_ of 0
  // into 1, and any other flag stays.
  ++thing->wake_;
  for (auto& book : books)  // awakened a second time, it stands there as seen anew
    if (book.tableID_ == thing->tableID_ && book.stateFlag_ == 0 && thing->wake_ == 2) book.stateFlag_ = 1;
  grown.comGrow_.targetUID_ = uid;
  grown.comGrow_.expLv_.exp_ = thing->exp_;
  grown.comGrow_.expLv_.lv_ = thing->lv_;
  // Read after Pay, so the client gets the balance that remains.
  grown.comGrow_.userGold_ = Goods(account, eGOODSTYPE::GOLD);
  grown.retWake_ = thing->wake_;
  grown.retSkillLv_ = thing->skillLv_;
  grown.retEnc_ = thing->encLv_;
  return true;
}

}  // namespace

void LobbyServer::ReqWakeWeapon(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  Account& account = *client.account;
  const uint64_t uid = growth->targetUID_;
  PktInfoWeaponGrow grown;
  // An unknown uid gives a null pointer, which Wake refuses like a weapon that isn't grown.
  if (!Wake<WeaponData>(account, Find(account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, uid),
                        &GameSupport::IsMaxLevelWeapon, &GameSupport::IsMaxWakeWeapon,
                        account.weaponBooks_.infos_, uid, grown))
    return Refuse(client, ProductC2S::Common::ReqWakeWeapon);
  product.AckWakeWeapon(client.host, grown);
}

void LobbyServer::ReqWakeCard(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  Account& account = *client.account;
  const uint64_t uid = growth->targetUID_;
  PktInfoCardGrow grown;
  if (!Wake<CardData>(account, Find(account.cards_.infos_, &PktInfoCard::Piece::cardUID_, uid),
                      &GameSupport::IsMaxLevelCard, &GameSupport::IsMaxWakeCard, account.cardBooks_.infos_,
                      uid, grown))
    return Refuse(client, ProductC2S::Common::ReqWakeCard);
  product.AckWakeCard(client.host, grown);
}
