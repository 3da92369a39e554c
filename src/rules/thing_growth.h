#pragma once
// Weapons, cards and gems grow in the same way: others of their kind, or items, are used up for experience
// and gold. This is where the rules of each kind are found.

#include "core/enums/items.h"
#include "state/GameInfo.h"
#include "state/records/equipment.h"

namespace GameSupport {

template <class Thing>
struct ThingGrowth {
  using Things = SharedList<Thing>;
  using Items = SharedList<MatItemData>;

  eContentsPosKind kind;
  Shared<Thing> (GameInfo::*find)(int64_t uid) const;
  int32_t (*maxLevel)(const Thing&);
  int32_t (*levelAt)(const Thing&, int32_t exp);
  float (*gaugeAt)(const Thing&, int32_t level, int32_t exp);
  int32_t (*expLeft)(const Thing&);  // to the highest level

  int32_t (*expOf)(const Things&);
  int32_t (*costOf)(const Thing&, const Things&);        // in gold
  int32_t (*costOfItems)(const Thing&, const Items&);    // null: it takes no items
  int32_t (*skillCostOf)(const Thing&, int32_t levels);  // null: it has no skill
  int32_t (*maxSkillLevel)();
};

template <class Thing>
const ThingGrowth<Thing>& GrowthOf();  // of a WeaponData, a CardData or a GemData

}  // namespace GameSupport
