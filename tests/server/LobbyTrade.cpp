// What the trading post of the lobby server gives for cards and weapons.

#include "economy/trades.h"
#include "server/facilities.h"

namespace {

using Mater = PktInfoFacilityOperationReq::Mater;

// Finds the card or weapon that the client names. Any kind other than WEAPON is searched among the
// cards, and a uid that the account lacks gives an empty thing.
economy::TradeThing TradedThingOf(const Account& account, const Mater& given) {
  // Something without a row in the tables also becomes an empty thing. It counts as free only if
  // the account can spare it and its row has Selectable at 1.
  const auto tell = [&given](const auto* row, bool isFree) {
    return row ? economy::TradeThing{given.uid_, row->Grade, isFree && row->Selectable == 1}
               : economy::TradeThing();
  };
  for (const auto& card : account.cards_.infos_)
    if (given.kind_ != eContentsPosKind::WEAPON && card.cardUID_ == given.uid_)
      return tell(Tables().FindCard(static_cast<int32_t>(card.tableID_)), IsFree(account, card));
  for (const auto& weapon : account.weapons_.infos_)
    if (given.kind_ == eContentsPosKind::WEAPON && weapon.weaponUID_ == given.uid_)
      return tell(Tables().FindWeapon(static_cast<int32_t>(weapon.tableID_)), IsFree(account, weapon));
  return {};
}

}  // namespace

bool BeginTrade(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                PktInfoFacilityOperationAck& begun) {
  Account& account = work.account;
  const auto* formula = Tables().FindFacilityTrade(static_cast<int32_t>(wanted.operationValue_));
  const auto* addOn = Tables().FindFacilityTradeAddon(static_cast<int32_t>(wanted.tradeAddonTID_));
  // The test for an empty list must come before front() is called. An add-on of 0 means none, but
  // an unknown one is refused.
  if (!formula || wanted.maters_.empty() || (wanted.tradeAddonTID_ != 0 && !addOn)) return false;
  // The first thing decides for the whole trade whether it is one of weapons.
  const bool areWeapons = wanted.maters_.front().kind_ == eContentsPosKind::WEAPON;
  std::vector<economy::TradeThing> given;
  for (const Mater& thing : wanted.maters_) given.push_back(TradedThingOf(account, thing));
  const auto deal = economy::Trade(Tables(), {*formula, areWeapons, addOn}, given,
                                   economy::TradePlaces(work.row, work.place.lv_));
  Gift gift(work.world, account);
  if (!deal || !Close(account, *deal, begun.itemMaters_, gift)) return false;
  // Copies the list into the answer and walks through that copy. Things leave the account only
  // now, when the deal has been made and paid.
  for (const Mater& thing : begun.maters_ = wanted.maters_) {
    std::erase_if(account.cards_.infos_, [&](const auto& card) { return card.cardUID_ == thing.uid_; });
    std::erase_if(account.weapons_.infos_,
                  [&](const auto& weapon) { return weapon.weaponUID_ == thing.uid_; });
  }
  begun.products_ = gift.Pack();
  return true;
}
