#include "rules/thing_sales.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

using enum eContentsPosKind;

// Calls it with the thing, if it is there.
template <class Visit>
void visit(eContentsPosKind kind, int64_t uid, Visit&& with) {
  const GameInfo& account = *GameInfo::Instance();
  const auto call = [&with](const auto& thing) {
    if (thing) with(*thing);
  };
  switch (kind) {
    case WEAPON: return call(account.GetWeaponData(uid));
    case GEM: return call(account.GetGemData(uid));
    case CARD: return call(account.GetCardData(uid));
    case BADGE: return call(account.GetBadgeData(uid));
    case ITEM: return call(account.GetItemData(uid));
    default: return;
  }
}

}  // namespace

SaleValue SaleValueOf(eContentsPosKind kind, std::span<const int64_t> uids, int32_t count) {
  SaleValue value{.goods = kind == BADGE ? eGOODSTYPE::BATTLECOIN : eGOODSTYPE::GOLD};
  for (const int64_t uid : uids)
    visit(kind, uid, [&](const auto& thing) {
      if constexpr (requires { thing.TableData->SellPrice; }) {
        if (!thing.TableData) return;
        value.amount += int64_t{thing.TableData->SellPrice} * (kind == ITEM ? count : 1);
        if constexpr (requires { thing.TableData->SellMPoint; })
          value.supporterPoints += thing.TableData->SellMPoint;
      } else {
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
    if constexpr (requires { UseOf(thing); })
      can = UseOf(thing) == ThingUse::None;
    else
      can = thing.TableData && IsAbleSellItem(*thing.TableData);
  });
  return can;
}

// Cards can always be taken apart.
bool CanTakeApart(eContentsPosKind kind, int64_t uid) {
  if (kind != WEAPON) return kind == CARD && CanSell(kind, uid);
  const auto weapon = GameInfo::Instance()->GetWeaponData(uid);
  return weapon && weapon->TableData && weapon->TableData->Decomposable == 1 && CanSell(kind, uid);
}

SharedList<RewardData> PartsOf(eContentsPosKind kind, std::span<const int64_t> uids) {
  SharedList<RewardData> parts;
  const auto add = [&parts](const GameTable::Random::Param& row) {
    const auto known = std::ranges::find_if(parts, [&row](const Shared<RewardData>& part) {
      return part->Type == row.ProductType && part->Index == row.ProductIndex;
    });
    if (known != parts.end())
      (*known)->Value += row.ProductValue;
    else
      parts.push_back(std::make_shared<RewardData>(row.ProductType, row.ProductIndex, row.ProductValue));
  };
  for (const int64_t uid : uids)
    visit(kind, uid, [&add](const auto& thing) {
      if constexpr (requires { thing.TableData->Decomposition; })
        if (thing.TableData)
          for (const auto& row : Rows().Randoms)
            if (row.GroupID == thing.TableData->Decomposition) add(row);
    });
  for (const Shared<RewardData>& part : parts) part->SetGrade();
  std::ranges::stable_sort(parts, std::greater<>(),
                           [](const Shared<RewardData>& part) { return part->eGrade; });
  return parts;
}

}  // namespace GameSupport
