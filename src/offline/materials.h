#pragma once
// Weapons, gems and cards grow in the same way: others of their kind, or items, are used up for experience
// and gold. This says for one kind how to find, measure and use it up.

#include "economy/enchanting.h"
#include "offline/NetLocalSvr.h"
#include "rules/growth.h"
#include "rules/thing_growth.h"
#include "rules/thing_uses.h"

template <class Thing>
struct MaterialRules {
  const GameSupport::ThingGrowth<Thing>& growth;
  bool (NetLocalSvr::*use)(int64_t uid);
  eMISSIONTYPE mission;
};

// Whether others of its kind can be used up for it.
template <class Thing>
bool CanUseUp(const MaterialRules<Thing>& rules, const Thing& thing, const std::vector<int64_t>& others) {
  return economy::CanUseUp(others, GameSupport::UidOf(thing), [&rules](int64_t uid) {
    const Shared<Thing> other = (account().*rules.growth.find)(uid);
    return other && GameSupport::UseOf(*other) == GameSupport::ThingUse::None;
  });
}

// False, and nothing has changed, when a material is missing or in use, or the gold doesn't suffice.
template <class Thing>
bool NetLocalSvr::Raise(const MaterialRules<Thing>& rules, Thing& thing, bool byItems, const Uids& things,
                        const Materials& items) {
  int32_t exp = 0, cost = 0;
  if (byItems) {
    for (const Shared<MatItemData>& item : items) {
      const auto stack = item->ItemData ? account().GetItemData(item->ItemData->ItemUID) : nullptr;
      if (!stack || item->Count < 0 || stack->Count < item->Count) return false;
    }
    if (items.empty() || !rules.growth.costOfItems) return false;
    exp = GameSupport::GetItemMatExp(items);
    cost = rules.growth.costOfItems(thing, items);
  } else {
    if (things.empty() || !CanUseUp(rules, thing, things)) return false;
    const SharedList<Thing> materials = FindAll(rules.growth.find, things);
    exp = rules.growth.expOf(materials);
    cost = rules.growth.costOf(thing, materials);
  }
  if (!account().UserData->IsGoods(eGOODSTYPE::GOLD, cost)) return false;

  if (byItems)
    for (const Shared<MatItemData>& item : items) DelItem(item->ItemData->ItemUID, item->Count);
  else
    for (const int64_t uid : things) (this->*rules.use)(uid);
  SetClearMission(rules.mission, static_cast<int32_t>(byItems ? items.size() : things.size()));
  thing.Exp += std::min(exp, rules.growth.expLeft(thing));
  thing.Level = rules.growth.levelAt(thing, thing.Exp);
  account().UserData->SubGoods(eGOODSTYPE::GOLD, cost);
  return true;
}

// By one of its kind, which gives its own skill levels, or by one item when `mattype` is 0.
template <class Thing>
bool NetLocalSvr::RaiseSkill(const MaterialRules<Thing>& rules, Thing& thing, int32_t mattype, int64_t matuid,
                             int32_t maxLevel) {
  const auto material = mattype != 0 ? (account().*rules.growth.find)(matuid) : nullptr;
  const auto item = mattype == 0 ? account().GetItemData(matuid) : nullptr;
  const int32_t cost = rules.growth.skillCostOf(thing, 1);
  if ((!material && !item) || (material && !CanUseUp(rules, thing, {matuid})) ||
      !account().UserData->IsGoods(eGOODSTYPE::GOLD, cost))
    return false;

  const int32_t gain = material ? material->SkillLv : item->TableData ? item->TableData->Value : 0;
  if (material)
    (this->*rules.use)(matuid);
  else
    DelItem(matuid, 1);
  thing.SkillLv = std::min(thing.SkillLv + gain, maxLevel);
  account().UserData->SubGoods(eGOODSTYPE::GOLD, cost);
  return true;
}

template <class Thing>
void NetLocalSvr::Sell(const SharedList<Thing>& things, const Uids& uids,
                       bool (NetLocalSvr::*remove)(int64_t)) {
  int64_t gold = 0, supporterPoints = 0;
  for (size_t i = 0; i < things.size(); ++i) {
    const auto* row = things[i]->TableData;
    if (!(this->*remove)(uids[i]) || !row) continue;  // named twice, it is sold once
    gold += row->SellPrice;
    if constexpr (requires { row->SellMPoint; }) supporterPoints += row->SellMPoint;
  }
  UserData& user = *account().UserData;
  user.AddGoods(eGOODSTYPE::GOLD, gold);
  user.AddGoods(eGOODSTYPE::SUPPORTERPOINT, supporterPoints);
}

// One step, which may fail; null when it can't be tried. The answer tells screens what came of it.
template <class Grown, class Thing>
std::shared_ptr<Grown> NetLocalSvr::Enchant(Thing* thing, int64_t uid) {
  const auto* row = thing ? thing->TableData : nullptr;
  const auto attempt =
      row ? economy::TryEnchanting(Rows(), row->EnchantGroup, thing->EnchantLv) : std::nullopt;
  Rewards nothing;
  if (!attempt || !Close(*attempt, nothing)) return nullptr;
  if (attempt->succeeds) ++thing->EnchantLv;
  auto grown = std::make_shared<Grown>();
  grown->comGrow_.targetUID_ = static_cast<uint64_t>(uid);
  grown->growState_ = attempt->succeeds ? eGrowState::SUCC_NOR : eGrowState::FAIL;
  grown->retEnc_ = static_cast<uint8_t>(thing->EnchantLv);
  return grown;
}

// Awakened a second time, a thing stands in its book as seen anew.
template <class Thing>
void Awaken(Thing& thing) {
  thing.Level = 1;
  thing.Exp = 0;
  ++thing.Wake;
}
template <class Book>
void NoteAwakening(Book* book, int32_t wake) {
  if (book && book->StateFlag == 0 && wake == 2) book->StateFlag = 1;
}

// 0 when all can be sold, else why the first of the others can't.
template <class Thing>
int32_t RefusalOfSale(const SharedList<Thing>& things) {
  using GameSupport::ThingUse;
  for (const Shared<Thing>& thing : things) {
    if (!thing) return 1;
    const ThingUse use = GameSupport::UseOf(*thing);
    if (use != ThingUse::None) return use == ThingUse::Locked ? 2 : 3;
  }
  return 0;
}

template <class Thing>
SharedList<Thing> FindAll(Shared<Thing> (GameInfo::*find)(int64_t) const, std::span<const int64_t> uids) {
  SharedList<Thing> found;
  for (const int64_t uid : uids) found.push_back((account().*find)(uid));
  return found;
}

// False when one of them isn't there or the lists don't match.
template <class Thing>
bool SetLocks(const SharedList<Thing>& things, const std::vector<bool>& locks) {
  if (things.size() != locks.size() || std::count(things.begin(), things.end(), nullptr) > 0) return false;
  for (size_t i = 0; i < things.size(); ++i) things[i]->Lock = locks[i];
  return true;
}
