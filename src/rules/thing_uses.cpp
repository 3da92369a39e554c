/*
 * Finds what holds a thing by asking the account, one possible holder after another; the first hit
 * is the answer, so a weapon found with a hero is not looked for in the depot. UseOf() comes here
 * only for things that aren't locked.
 */
#include "rules/thing_uses.h"

#include "rules/growth_checks.h"
#include "state/GameInfo.h"

namespace GameSupport {

ThingUse HolderOf(const WeaponData& weapon) {
  if (account().GetEquipWeaponCharData(weapon.WeaponUID)) return ThingUse::Hero;
  if (account().GetEquipWeaponFacilityData(weapon.WeaponUID)) return ThingUse::Facility;
  return GetEquipWeaponDepot(weapon.WeaponUID) ? ThingUse::Depot : ThingUse::None;
}

ThingUse HolderOf(const CardData& card) {
  if (account().GetEquiCardCharData(card.CardUID)) return ThingUse::Hero;
  if (account().GetEquiCardFacilityData(card.CardUID)) return ThingUse::Facility;
  return account().IsUsingDispatch(card) ? ThingUse::Dispatch : ThingUse::None;
}

ThingUse HolderOf(const GemData& gem) {
  return account().GetEquipGemWeaponData(gem.GemUID) ? ThingUse::Weapon : ThingUse::None;
}

// A badge records its own place, so no lookup is needed.
ThingUse HolderOf(const BadgeData& badge) { return badge.PosKind != 0 ? ThingUse::Team : ThingUse::None; }

}  // namespace GameSupport
