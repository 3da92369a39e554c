// What the trading post of the lobby server gives for cards and weapons.

#include "engine/math/random.h"
#include "rules/facility_trades.h"
#include "server/facilities.h"

namespace {

using Mater = PktInfoFacilityOperationReq::Mater;

const TradeAddOn* AddOnOf(const PktInfoFacilityOperationReq& wanted) {
  return Tables().FindFacilityTradeAddon(static_cast<int32_t>(wanted.tradeAddonTID_));
}

// The one that belongs to a thing in the scales; null when the account has no such thing.
const GameTable::Card::Param* CardOf(const Account& account, const Mater& thing) {
  for (const auto& card : account.cards_.infos_)
    if (card.cardUID_ == thing.uid_) return Tables().FindCard(static_cast<int32_t>(card.tableID_));
  return nullptr;
}
const GameTable::Weapon::Param* WeaponOf(const Account& account, const Mater& thing) {
  for (const auto& weapon : account.weapons_.infos_)
    if (weapon.weaponUID_ == thing.uid_) return Tables().FindWeapon(static_cast<int32_t>(weapon.tableID_));
  return nullptr;
}

// One of the best that the wish leaves; or else of all, for nobody goes away with nothing.
template <class Row>
int32_t Draw(const std::vector<const Row*>& products, int32_t grade, auto isWished) {
  std::vector<int32_t> ids, others;
  for (const Row* product : products) {
    if (product->Grade == grade && isWished(*product)) ids.push_back(product->ID);
    others.push_back(product->ID);
  }
  const std::vector<int32_t>& from = ids.empty() ? others : ids;
  return from.empty() ? 0 : from[static_cast<size_t>(random::below(0, static_cast<int32_t>(from.size())))];
}

bool IsLucky(const TradeFormula& formula, const TradeAddOn* addOn) {
  constexpr int32_t kCertain = 100000;
  const int32_t times =
      addOn && addOn->AddFuncType == GameSupport::kTradeMoreLuck ? 1 + addOn->AddFuncValue / 100 : 1;
  return random::below(0, kCertain) < formula.SuccessProb * times;
}

}  // namespace

bool BeginTrade(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                PktInfoFacilityOperationAck& begun) {
  Account& account = work.account;
  const auto* formula = Tables().FindFacilityTrade(static_cast<int32_t>(wanted.operationValue_));
  if (!formula || std::ssize(wanted.maters_) != formula->MaterialCount) return false;
  const bool areWeapons = wanted.maters_.front().kind_ == eContentsPosKind::WEAPON;
  const auto fits = [&](const Mater& thing) {
    const auto* card = areWeapons ? nullptr : CardOf(account, thing);
    const auto* weapon = areWeapons ? WeaponOf(account, thing) : nullptr;
    return (card && card->Grade == formula->MaterialGrade) ||
           (weapon && weapon->Grade == formula->MaterialGrade);
  };
  if (!std::ranges::all_of(wanted.maters_, fits)) return false;

  const TradeAddOn* addOn = AddOnOf(wanted);
  if (addOn) {
    const auto* stack =
        Find(account.items_.infos_, &PktInfoItem::Piece::tableID_, static_cast<uint32_t>(addOn->AddItemID));
    const auto count = static_cast<uint32_t>(addOn->AddItemCount);
    if (!stack || stack->cnt_ < count || !GameSupport::IsTradeAllowed(*addOn, formula->MaterialGrade))
      return false;
    begun.itemMaters_.infos_.push_back(TakeItems(account, stack->itemUID_, count));
  }
  for (const Mater& thing : begun.maters_ = wanted.maters_) {
    std::erase_if(account.cards_.infos_, [&](const auto& card) { return card.cardUID_ == thing.uid_; });
    std::erase_if(account.weapons_.infos_,
                  [&](const auto& weapon) { return weapon.weaponUID_ == thing.uid_; });
  }

  const int32_t grade = formula->MaterialGrade + (IsLucky(*formula, addOn) ? 1 : 0);
  const int32_t wish = addOn ? addOn->AddFuncType : 0, value = addOn ? addOn->AddFuncValue : 0;
  const int32_t limit = wish == GameSupport::kTradeForCharacter ? 2 : formula->TradeGroup;
  const auto comesOut = [limit](const auto& row) { return row.Tradeable == limit; };
  Gift gift(work.world, account);
  for (int32_t i = 0; i < (wish == GameSupport::kTradeExtra ? 2 : 1); ++i)
    if (areWeapons)
      gift.Add(eREWARDTYPE::WEAPON,
               Draw(Tables().FindAllWeapon(comesOut), grade,
                    [&](const auto& weapon) {
                      return wish != GameSupport::kTradeForCharacter || weapon.CharacterID == value;
                    }),
               1);
    else
      gift.Add(
          eREWARDTYPE::CARD,
          Draw(Tables().FindAllCard(comesOut), grade,
               [&](const auto& card) { return wish != GameSupport::kTradeCardType || card.Type == value; }),
          1);
  begun.products_ = gift.Pack();
  return true;
}
