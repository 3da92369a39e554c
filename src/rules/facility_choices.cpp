/*
 * Builds the lists from which the player picks cards and weapons for a facility, and reckons how
 * often a recipe can be made. The lists go through one helper that filters the account's things
 * and sorts them by grade and level. Callers differ in the filter: helpers and weapons to train
 * must have no holder, while things to trade must have no use at all and be selectable.
 */
#include "rules/facility_choices.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "rules/facility_times.h"
#include "rules/requirements.h"
#include "rules/thing_uses.h"
#include "state/GameInfo.h"

namespace {

// Things without a table row are dropped before isOffered runs, so the filters may read TableData
// unchecked.
template <class Data, class Condition>
SharedList<Data> theBestOf(const SharedList<Data>& things, Condition isOffered) {
  SharedList<Data> offered;
  std::ranges::copy_if(things, std::back_inserter(offered),
                       [&](const auto& thing) { return thing->TableData && isOffered(*thing); });
  // SortUp is static and belongs to the whole type: it stays false after this call, for every
  // later sort that reads it.
  Data::SortUp = false;
  std::ranges::stable_sort(
      offered, [](const auto& a, const auto& b) { return Data::CompareFuncGradeLevel(*a, *b) < 0; });
  return offered;
}

template <class Data>
bool isFree(const Data& thing) {
  return GameSupport::HolderOf(thing) == GameSupport::ThingUse::None;
}

template <class Data>
bool canBeTraded(const Data& thing) {
  return GameSupport::UseOf(thing) == GameSupport::ThingUse::None && thing.TableData->Selectable == 1;
}

}  // namespace

namespace GameSupport {

// Those whose skill helps this facility lead, by the level of that skill.
SharedList<CardData> GetFacilityHelpers(const FacilityData& facility) {
  // In a trading facility, a card that already lies among the trade's materials can't be its
  // helper as well.
  const bool trades = facility.TableData && facility.TableData->EffectType == "FAC_CARD_TRADE";
  SharedList<CardData> cards = theBestOf(account().CardList, [&](const CardData& card) {
    return isFree(card) && !(trades && FacilitySupport::IsTradeSelectMaterial(card.CardUID));
  });
  const auto helpsMore = [&](const auto& card) { return GetFacilitySptOptValRate(facility, *card) != 0; };
  // Cards that help move to the front, and only they are sorted by skill level. The stable steps
  // keep the order by grade and level among equals and in the rest.
  const auto others = std::ranges::stable_partition(cards, helpsMore);
  std::ranges::stable_sort(cards.begin(), others.begin(), std::greater(),
                           [](const auto& card) { return card->SkillLv; });
  // Added after sorting, so that it stays first whatever its skill. The filter above looks for
  // cards without a holder.
  if (const auto placed = account().GetCardData(facility.EquipCardUID)) cards.insert(cards.begin(), placed);
  return cards;
}

bool HasFacilityHelpers(const FacilityData& facility) {
  return std::ranges::any_of(account().CardList, [&facility](const auto& card) {
    return card->CardUID == facility.EquipCardUID || isFree(*card);
  });
}

SharedList<WeaponData> GetFreeWeapons() {
  return theBestOf(account().WeaponList, [](const WeaponData& weapon) { return isFree(weapon); });
}

int32_t GetTradePlaces(const FacilityData& facility) {
  return facility.TableData ? economy::TradePlaces(*facility.TableData, facility.Level) : 0;
}

SharedList<CardData> GetTradeCards() {
  return theBestOf(account().CardList, [](const CardData& card) { return canBeTraded(card); });
}

SharedList<WeaponData> GetTradeWeapons() {
  return theBestOf(account().WeaponList, [](const WeaponData& weapon) { return canBeTraded(weapon); });
}

economy::TradeThing GetTradeThing(int64_t uid, eFacilityTradeType kind) {
  // A thing that isn't owned or has no row becomes a default TradeThing. Kinds other than WEAPON
  // are looked up as cards.
  const auto tell = [uid](const auto& thing) {
    if (!thing || !thing->TableData) return economy::TradeThing();
    return economy::TradeThing{static_cast<uint64_t>(uid), thing->TableData->Grade, canBeTraded(*thing)};
  };
  return kind == eFacilityTradeType::WEAPON ? tell(account().GetWeaponData(uid))
                                            : tell(account().GetCardData(uid));
}

int32_t GetCombineMaxCount(const GameTable::ItemReqList::Param& cost) {
  std::vector<int32_t> materials, counts;
  SetMatList(cost, materials, counts);
  // The configured maximum is lowered by each material that is owned. With a maximum of 10, 7
  // owned and 2 needed give 3; 1 owned and 2 needed give 0, which the last line raises to 1.
  int32_t most = CurrentGameConfig().FacCombineCntMax;
  for (size_t i = 0; i < materials.size(); ++i)
    if (const int32_t owned = account().GetItemIDCount(materials[i]); owned > 0 && counts[i] > 0)
      most = std::min(most, owned / counts[i]);
  return std::max(most, 1);
}

}  // namespace GameSupport
