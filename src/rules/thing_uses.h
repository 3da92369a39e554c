#pragma once
// What keeps a thing of the account where it is. Screens and the device ask this before it is sold, taken
// apart, traded or used up.

#include "economy/thing_uses.h"
#include "state/records/equipment.h"

namespace GameSupport {

using economy::ThingUse;

// Who has it, whether or not it is locked.
ThingUse HolderOf(const WeaponData& weapon);
ThingUse HolderOf(const CardData& card);
ThingUse HolderOf(const GemData& gem);  // walks through all weapons: for many, see WeaponsOfGems()
ThingUse HolderOf(const BadgeData& badge);

template <class Thing>
requires requires(const Thing& thing) { HolderOf(thing); }
ThingUse UseOf(const Thing& thing) { return thing.Lock ? ThingUse::Locked : HolderOf(thing); }

}  // namespace GameSupport
