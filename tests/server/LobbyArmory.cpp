// What the lobby server keeps of the armory, where weapons hang for all heroes.

#include "economy/armory.h"

#include "server/TestServer.h"
#include "server/accounts.h"

using namespace ProductC2S;

// Opens one hook per request. The deal depends on how many hooks there are and how many weapons
// the book lists.
void LobbyServer::ReqAddSlotInWpnDepot(Client& client, uint8_t count) {
  Account& account = *client.account;
  uint8_t& hooks = account.wnpDepot_.value_.maxCnt_;
  const auto deal =
      economy::OpenNextHook(Tables(), hooks, static_cast<int32_t>(account.weaponBooks_.infos_.size()));
  PktInfoWpnDepotSlotAdd added;
  Gift nothing(world, account);
  // Close settles the deal with the account, so it stands last: a wrong count or a missing deal
  // stops before it.
  if (count != 1 || !deal || !Close(account, *deal, added.comsume_.items_, nothing))
    return Refuse(client, Common::ReqAddSlotInWpnDepot);
  added.comsume_.goods_ = GoodsNow(account, {eGOODSTYPE::GOLD});
  added.value_.maxCnt_ = ++hooks;
  product.AckAddSlotInWpnDepot(client.host, added);
}

// Replaces the whole arrangement or leaves it untouched.
void LobbyServer::ReqApplySlotInWpnDepot(Client& client,
                                         const std::shared_ptr<PktInfoWpnDepotApply>& wanted) {
  Account& account = *client.account;
  std::vector<int32_t> kinds;
  for (const PktInfoWpnDepotSet::Piece& place : wanted->slots_)
    if (const auto* weapon = Find(account.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, place.wnpUID_))
      kinds.push_back(static_cast<int32_t>(weapon->tableID_));
  // A weapon the account doesn't own adds no kind, so the list comes out shorter than the request
  // and the sizes differ. Three places with one unknown weapon give 2 kinds against 3.
  if (kinds.size() != wanted->slots_.size() || !economy::CanHang(account.wnpDepot_.value_.maxCnt_, kinds))
    return Refuse(client, Common::ReqApplySlotInWpnDepot);
  account.wnpDepot_.infos_ = wanted->slots_;
  product.AckApplySlotInWpnDepot(client.host, *wanted);
}
