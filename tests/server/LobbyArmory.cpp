// What the lobby server keeps of the armory, where weapons hang for all heroes.

#include "core/CurrentGameConfig.h"
#include "rules/requirements.h"
#include "server/TestServer.h"
#include "server/accounts.h"

using namespace ProductC2S;

void LobbyServer::ReqAddSlotInWpnDepot(Client& client, uint8_t count) {
  Account& account = *client.account;
  uint8_t& places = account.wnpDepot_.value_.maxCnt_;
  const auto* price = GameSupport::requirementAt(CurrentGameConfig().WpnDepotItemReqGroup, places + 1);
  PktInfoWpnDepotSlotAdd added;
  if (count != 1 || !price || std::ssize(account.weaponBooks_.infos_) < price->LimitLevel ||
      !Pay(account, price, added.comsume_.items_))
    return Refuse(client, Common::ReqAddSlotInWpnDepot);
  added.comsume_.goods_ = GoodsNow(account, {eGOODSTYPE::GOLD});
  added.value_.maxCnt_ = ++places;
  product.AckAddSlotInWpnDepot(client.host, added);
}

void LobbyServer::ReqApplySlotInWpnDepot(Client& client,
                                         const std::shared_ptr<PktInfoWpnDepotApply>& wanted) {
  Account& account = *client.account;
  const auto isOwned = [&](const PktInfoWpnDepotSet::Piece& place) {
    return Find(account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, place.wnpUID_) != nullptr;
  };
  if (wanted->slots_.size() > account.wnpDepot_.value_.maxCnt_ ||
      !std::ranges::all_of(wanted->slots_, isOwned))
    return Refuse(client, Common::ReqApplySlotInWpnDepot);
  account.wnpDepot_.infos_ = wanted->slots_;
  product.AckApplySlotInWpnDepot(client.host, *wanted);
}
