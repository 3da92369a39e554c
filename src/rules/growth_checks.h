#pragma once
// Whether a weapon or card can grow at once with what the account holds: be awakened, raised in skill by
// using up a copy of it, or enchanted. The red dots of the lobby show it.

#include <cstdint>
#include <map>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "state/records/equipment.h"

namespace GameSupport {

// Answers for the account as it is at the first question. What many questions share is found out once: all
// cards of an account are checked in the time of a few walks through them. A Thing is a WeaponData or a
// CardData.
class GrowthChecks {
 public:
  template <class Thing>
  bool CanGrow(const Thing& thing);  // in any way, with all it takes but skill items
  template <class Thing>
  bool CanWake(const Thing& thing, bool withMaterials);
  template <class Thing>
  bool CanRaiseSkill(const Thing& thing, bool alsoWithItems);  // by a free copy of it, or by an item instead
  template <class Thing>
  bool HasSkillMaterials(const Thing& thing);     // such a copy or item, whether or not it can be raised now
  bool CanEnchant(int32_t group, int32_t level);  // the price in gold isn't asked for
  bool HasMaterials(int32_t group, int32_t level);  // of a step of growth, and its price in gold

 private:
  // The things of one kind: where they are in use, and how many are free to be used up, by table row.
  struct Copies {
    std::unordered_set<int64_t> working;    // in a facility or dispatched: they don't grow now
    std::unordered_set<int64_t> displayed;  // in the depot: their skill isn't raised
    std::unordered_set<int64_t> equipped;   // by a character
    std::unordered_map<int32_t, int32_t> spare;
    bool isKnown = false;    // where they are in use
    bool isCounted = false;  // how many are free
  };

  template <class Thing>
  bool HasSpareCopy(const Thing& thing);
  Copies& CopiesOf(const CardData&);
  Copies& CopiesOf(const WeaponData&);

  Copies cards_, weapons_;
  std::map<std::pair<int32_t, int32_t>, bool> materials_, enchants_;  // by group and level
};

// --- One question at a time

inline bool CheckCardData(const CardData& card) { return GrowthChecks().CanGrow(card); }
inline bool IsCardWakeUp(const CardData& card, bool bmat) { return GrowthChecks().CanWake(card, bmat); }
inline bool IsCardSkillUp(const CardData& card, bool bitemcheck) {
  return GrowthChecks().CanRaiseSkill(card, bitemcheck);
}
bool IsEquipAndUsingCardData(int64_t uid);  // in a facility or dispatched

inline bool CheckWeaponData(const WeaponData& weapon) { return GrowthChecks().CanGrow(weapon); }
inline bool IsWeaponWakeUp(const WeaponData& weapon, bool bmat) {
  return GrowthChecks().CanWake(weapon, bmat);
}
inline bool IsWeaponSkillUp(const WeaponData& weapon, bool bitemcheck) {
  return GrowthChecks().CanRaiseSkill(weapon, bitemcheck);
}
bool GetEquipWeaponDepot(int64_t weaponUID);  // owned and in the depot

inline bool IsPossibleEnchant(int32_t EnchatnGroupID, int32_t CurLevel) {
  return GrowthChecks().CanEnchant(EnchatnGroupID, CurLevel);
}

// Red dots: whether each card and weapon can grow now, noted in its record.
void CheckAllRedDotCard();
void CheckAllRedDotWeapon();

}  // namespace GameSupport
