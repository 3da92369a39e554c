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
// cards of an account are checked in the time of a few walks through them.
class GrowthChecks {
 public:
  bool CanGrow(const CardData& card);
  bool CanGrow(const WeaponData& weapon);

 private:
  // The things of one kind: where they are in use, and how many are free to be used up, by table row.
  struct Copies {
    std::unordered_set<int64_t> working;    // in a facility or dispatched: they don't grow now
    std::unordered_set<int64_t> displayed;  // in the depot: their skill isn't raised
    std::unordered_set<int64_t> equipped;   // by a character
    std::unordered_map<int32_t, int32_t> spare;
    bool isCounted = false;
  };
  struct Rules;

  template <class Thing>
  bool CanGrow(const Thing& thing, const Copies& copies, const Rules& rules);
  bool HasMaterials(int32_t group, int32_t level);
  bool CanEnchant(int32_t group, int32_t level);
  const Copies& Cards();
  const Copies& Weapons();

  Copies cards_, weapons_;
  std::map<std::pair<int32_t, int32_t>, bool> materials_, enchants_;  // by group and level
};

inline bool CheckCardData(const CardData& card) { return GrowthChecks().CanGrow(card); }
inline bool CheckWeaponData(const WeaponData& weapon) { return GrowthChecks().CanGrow(weapon); }

}  // namespace GameSupport
