/*
 * Works out what selling or taking apart things brings, and whether either is allowed. visit()
 * picks the account's lookup by kind and hands the record over in its own type, so the lambdas
 * choose at compile time by the fields that type has. Where nothing is found they don't run, and
 * the result keeps its starting value: 0, false or an empty list.
 */
#include "rules/thing_sales.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "economy/things.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

using enum eContentsPosKind;

// Calls it with the thing, if it is there.
template <class Visit>
void visit(eContentsPosKind kind, int64_t uid, Visit&& with) {
  const auto call = [&with](const auto& thing) {
    if (thing) with(*thing);
  };
  switch (kind) {
    case WEAPON: return call(account().GetWeaponData(uid));
    case GEM: return call(account().GetGemData(uid));
    case CARD: return call(account().GetCardData(uid));
    case BADGE: return call(account().GetBadgeData(uid));
    case ITEM: return call(account().GetItemData(uid));
    default: return;
  }
}

}  // namespace

SaleValue SaleValueOf(eContentsPosKind kind, std::span<const int64_t> uids, int32_t count) {
  // The kind alone sets the currency, so it is right even when no uid is found.
  SaleValue value{.goods = kind == BADGE ? eGOODSTYPE::BATTLECOIN : eGOODSTYPE::GOLD};
  for (const int64_t uid : uids)
    visit(kind, uid, [&](const auto& thing) {
      if constexpr (requires { thing.TableData->SellPrice; }) {
        if (!thing.TableData) return;
        // Widened before multiplying, so a big stack can't overflow 32 bits. An item priced 50
        // with a count of 3 brings 150; a weapon at 50 brings 50 whatever the count.
        value.amount += int64_t{thing.TableData->SellPrice} * (kind == ITEM ? count : 1);
        if constexpr (requires { thing.TableData->SellMPoint; })
          value.supporterPoints += thing.TableData->SellMPoint;
      } else {
        // Reached by record types without a SellPrice in their table: one flat price from the
        // config for each.
        value.amount += CurrentGameConfig().BadgeSellPrice;
      }
    });
  return value;
}

int32_t GradeOf(eContentsPosKind kind, int64_t uid) {
  int32_t grade = 0;
  visit(kind, uid, [&grade](const auto& thing) {
    if constexpr (requires { thing.TableData->Grade; }) grade = thing.TableData ? thing.TableData->Grade : 0;
  });
  return grade;
}

bool CanSell(eContentsPosKind kind, int64_t uid) {
  bool can = false;
  visit(kind, uid, [&can](const auto& thing) {
    // UseOf() exists only for types that have a HolderOf(). Those sell when neither locked nor
    // held; the others go by their table row.
    if constexpr (requires { UseOf(thing); })
      can = UseOf(thing) == ThingUse::None;
    else
      can = thing.TableData && IsAbleSellItem(*thing.TableData);
  });
  return can;
}

bool CanTakeApart(eContentsPosKind kind, int64_t uid) {
  // A card only has to be sellable. A weapon must also pass the check of its table row below;
  // other kinds are refused.
  if (kind != WEAPON) return kind == CARD && CanSell(kind, uid);
  const auto weapon = account().GetWeaponData(uid);
  return weapon && weapon->TableData && economy::CanTakeApart(*weapon->TableData) && CanSell(kind, uid);
}

SharedList<RewardData> PartsOf(eContentsPosKind kind, std::span<const int64_t> uids) {
  SharedList<RewardData> parts;
  // Merges by type and index: gains of 2 and 3 of the same product end as one entry of 5.
  const auto add = [&parts](const economy::Gain& gain) {
    const int32_t type = toNumber(gain.type);
    const auto known = std::ranges::find_if(parts, [&](const Shared<RewardData>& part) {
      return part->Type == type && part->Index == gain.index;
    });
    if (known != parts.end())
      (*known)->Value += gain.value;
    else
      parts.push_back(std::make_shared<RewardData>(type, gain.index, gain.value));
  };
  for (const int64_t uid : uids)
    visit(kind, uid, [&add](const auto& thing) {
      if constexpr (requires { thing.TableData->Decomposition; })
        if (thing.TableData)
          std::ranges::for_each(economy::PartsOf(Rows(), thing.TableData->Decomposition), add);
    });
  // The grades must be set before the sort, which reads them. Products of equal grade stay in the
  // order they were first found.
  for (const Shared<RewardData>& part : parts) part->SetGrade();
  std::ranges::stable_sort(parts, std::greater<>(),
                           [](const Shared<RewardData>& part) { return part->eGrade; });
  return parts;
}

}  // namespace GameSupport
