/*
 * Keeps what is offered for a level-up and how much of it is chosen, and works out the gain and
 * cost. LevelUp handles only uids and counts and leaves what depends on the kind to LevelUpOf,
 * which follows the rules in its ThingGrowth. Begin() has to succeed first, since the rest reads
 * the thing it found; then Offer() fills the list, and Add() or Fill() choose from it. Whether the
 * chosen uids are things or items depends on kind_, so Offer() clears them when it sets it.
 */
#include "rules/level_up.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "rules/expendables.h"
#include "rules/gem_growth.h"
#include "rules/growth.h"
#include "rules/thing_uses.h"
#include "state/GameInfo.h"

namespace GameSupport {

static const SharedList<WeaponData>& owned(const WeaponData&) { return account().WeaponList; }
static const SharedList<CardData>& owned(const CardData&) { return account().CardList; }
static const SharedList<GemData>& owned(const GemData&) { return account().GemList; }

// --- What can be used up

void LevelUp::Offer(Materials kind, bool sortUp) {
  kind_ = kind;
  chosen_.clear();
  Sort(sortUp);
}

void LevelUp::Sort(bool sortUp) {
  // Only the list is rebuilt here; what was chosen stays chosen when the order changes.
  list_ = kind_ == Materials::Items ? FindItems(sortUp) : FindThings(sortUp);
}

// What is locked or in use stays, and so does another copy of a weapon or card: awakening needs it.
template <class Data>
std::vector<int64_t> LevelUpOf<Data>::FindThings(bool sortUp) const {
  constexpr bool kIsGem = std::is_same_v<Data, GemData>;
  // Gathered once before the loop, so that isFree() needs just a lookup for each gem.
  std::unordered_map<int64_t, int64_t> weaponsOfGems;
  if constexpr (kIsGem) weaponsOfGems = WeaponsOfGems();
  const auto isFree = [&](const Data& thing) {
    if constexpr (kIsGem)
      return !thing.Lock && !weaponsOfGems.contains(thing.GemUID);
    else
      return thing.TableID != thing_->TableID && UseOf(thing) == ThingUse::None;
  };
  SharedList<Data> things;
  // The thing's own uid is excluded separately because isFree() doesn't compare TableIDs for gems,
  // and a gem would otherwise be offered to itself.
  for (const Shared<Data>& thing : owned(*thing_))
    if (UidOf(*thing) != UidOf(*thing_) && isFree(*thing)) things.push_back(thing);
  // The direction is a static member of the record, so it has to be set before sorting and stays
  // set afterwards. Equal things keep the account's order.
  Data::SortUp = sortUp;
  std::ranges::stable_sort(
      things, [](const auto& a, const auto& b) { return Data::CompareFuncGradeLevel(*a, *b) < 0; });
  std::vector<int64_t> uids;
  for (const Shared<Data>& thing : things) uids.push_back(UidOf(*thing));
  return uids;
}

template <class Data>
std::vector<int64_t> LevelUpOf<Data>::FindItems(bool sortUp) const {
  constexpr auto kSubType = std::is_same_v<Data, WeaponData> ? eITEMSUBTYPE::MATERIAL_WEAPON_LEVELUP
                                                             : eITEMSUBTYPE::MATERIAL_CARD_LEVELUP;
  SharedList<ItemData> items;
  // A kind whose rules have no costOfItems takes no items: the list stays empty and HasItems() is
  // false.
  if (rules_.costOfItems)
    for (const Shared<ItemData>& item : account().ItemList)
      if (item->TableData && item->TableData->Type == toNumber(eITEMTYPE::MATERIAL) &&
          item->TableData->SubType == toNumber(kSubType))
        items.push_back(item);
  ItemData::SortUp = sortUp;
  std::ranges::stable_sort(
      items, [](const auto& a, const auto& b) { return ItemData::CompareFuncGrade(*a, *b) < 0; });
  std::vector<int64_t> uids;
  for (const Shared<ItemData>& item : items) uids.push_back(item->ItemUID);
  return uids;
}

// --- What is chosen

LevelUp::Reply LevelUp::Add(int64_t uid) {
  // MatCount limits the total over all stacks, not the number of different ones.
  if (Count() >= CurrentGameConfig().MatCount) return Reply::NoMore;
  const auto stack = kind_ == Materials::Items ? account().GetItemData(uid) : nullptr;
  // A thing counts as a stack of one, so a second Add() of the same uid gives NoMore.
  if (CountOf(uid) >= (stack ? stack->Count : 1)) return Reply::NoMore;
  // Tested before adding, so the last one taken may go past the limit. With 900 missing and items
  // worth 500, two are taken and the third gets Enough.
  if (LevelAt(Now().exp + ChosenExp()) >= MaxLevel()) return Reply::Enough;
  ++chosen_[uid];
  return Reply::Taken;
}

bool LevelUp::Fill() {
  Clear();
  const std::vector<int64_t> offered = kind_ == Materials::Items ? list_ : Expendables(KindOfThings(), list_);
  for (const int64_t uid : offered) {
    Reply reply = Reply::Taken;
    while (reply == Reply::Taken) reply = Add(uid);
    // NoMore can mean that this stack is used up or that the total is reached. Only the second
    // ends the search, hence the look at Count().
    if (reply == Reply::Enough || Count() >= CurrentGameConfig().MatCount) break;
  }
  // An empty list isn't a failure; false means that things are listed and Expendables() picked
  // none of them.
  return !offered.empty() || list_.empty();
}

int32_t LevelUp::Count() const {
  int32_t count = 0;
  for (const auto& [uid, number] : chosen_) count += number;
  return count;
}

int32_t LevelUp::ChosenExp() const {
  return kind_ == Materials::Items ? GetItemMatExp(ChosenItems()) : ExpOfThings();
}

// What the last material brings beyond the highest level is cut off here.
int32_t LevelUp::Gain() const { return std::min(ChosenExp(), ExpLeft()); }
int32_t LevelUp::Cost() const { return kind_ == Materials::Items ? CostOfItems() : CostOfThings(); }

std::vector<int64_t> LevelUp::ChosenThings() const {
  std::vector<int64_t> uids;
  if (kind_ == Materials::Things)
    for (const auto& [uid, count] : chosen_) uids.push_back(uid);
  return uids;
}

SharedList<MatItemData> LevelUp::ChosenItems() const {
  SharedList<MatItemData> items;
  // The map is ordered by uid, so the items come in that order and not as they were chosen. A
  // stack that has left the account is skipped.
  if (kind_ == Materials::Items)
    for (const auto& [uid, count] : chosen_)
      if (auto item = account().GetItemData(uid)) items.push_back(std::make_shared<MatItemData>(item, count));
  return items;
}

template <class Data>
Shared<Data> LevelUpOf<Data>::Find(int64_t uid) const {
  // The rules hold a pointer to the account's member function that looks up this kind.
  return (account().*rules_.find)(uid);
}

template <class Data>
SharedList<Data> LevelUpOf<Data>::Chosen() const {
  SharedList<Data> things;
  for (const int64_t uid : ChosenThings())
    if (auto thing = Find(uid)) things.push_back(std::move(thing));
  return things;
}

template <class Data>
int32_t LevelUpOf<Data>::CostOfItems() const {
  return rules_.costOfItems ? rules_.costOfItems(*thing_, ChosenItems()) : 0;
}

// The header declares these three as extern templates, so their code has to be instantiated here.
template class LevelUpOf<WeaponData>;
template class LevelUpOf<CardData>;
template class LevelUpOf<GemData>;

}  // namespace GameSupport
