// What the lobby server does when a weapon or a card at its highest level is awakened.

#include "rules/card_growth.h"
#include "rules/requirements.h"
#include "rules/weapon_growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

// False, and nothing is taken, when the account lacks something of it.
bool Pay(Account& account, const GameTable::ItemReqList::Param& price, PktInfoConsumeItem& used) {
  std::vector<int32_t> ids, counts;
  GameSupport::SetMatList(price, ids, counts);
  const auto stackOf = [&](size_t i) {
    return Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(ids[i]));
  };
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  if (gold < static_cast<uint64_t>(price.Gold)) return false;
  for (size_t i = 0; i < ids.size(); ++i) {
    const auto* stack = stackOf(i);
    if (!stack || stack->cnt_ < static_cast<uint32_t>(counts[i])) return false;
  }
  for (size_t i = 0; i < ids.size(); ++i)
    used.infos_.push_back(TakeItems(account, stackOf(i)->itemUID_, static_cast<uint32_t>(counts[i])));
  gold -= static_cast<uint64_t>(price.Gold);
  return true;
}

template <class Data>
bool Wake(Account& account, auto* thing, bool (*isGrown)(const Data&), bool (*isAwake)(const Data&),
          auto& books, uint64_t uid, auto& grown) {
  if (!thing) return false;
  Data data;
  data.SetPktData(*thing);
  if (!data.TableData || !isGrown(data) || isAwake(data)) return false;
  const auto* price = GameSupport::requirementAt(data.TableData->WakeReqGroup, data.Wake);
  if (!price || !Pay(account, *price, grown.comGrow_.materItems_)) return false;

  thing->lv_ = 1;
  thing->exp_ = 0;
  ++thing->wake_;
  for (auto& book : books)  // awakened a second time, it stands there as seen anew
    if (book.tableID_ == thing->tableID_ && book.stateFlag_ == 0 && thing->wake_ == 2) book.stateFlag_ = 1;
  grown.comGrow_.targetUID_ = uid;
  grown.comGrow_.expLv_.exp_ = thing->exp_;
  grown.comGrow_.expLv_.lv_ = thing->lv_;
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
