#pragma once
// What keeps a thing where it is: whatever is locked or in use can't be sold, taken apart or used up.

#include "state/records/equipment.h"

namespace GameSupport {

enum class ThingUse { None, Locked, Hero, Facility, Depot, Dispatch, Weapon, Team };

// The first of them, in this order.
ThingUse UseOf(const WeaponData& weapon);
ThingUse UseOf(const CardData& card);
ThingUse UseOf(const GemData& gem);  // walks through all weapons: for many, see WeaponsOfGems()
ThingUse UseOf(const BadgeData& badge);

}  // namespace GameSupport
