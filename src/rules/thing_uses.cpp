#include "rules/thing_uses.h"

#include "rules/growth_checks.h"
#include "state/GameInfo.h"

namespace GameSupport {

ThingUse UseOf(const WeaponData& weapon) {
  if (weapon.Lock) return ThingUse::Locked;
  if (account().GetEquipWeaponCharData(weapon.WeaponUID)) return ThingUse::Hero;
  if (account().GetEquipWeaponFacilityData(weapon.WeaponUID)) return ThingUse::Facility;
  return GetEquipWeaponDepot(weapon.WeaponUID) ? ThingUse::Depot : ThingUse::None;
}

ThingUse UseOf(const CardData& card) {
  if (card.Lock) return ThingUse::Locked;
  if (account().GetEquiCardCharData(card.CardUID)) return ThingUse::Hero;
  if (account().GetEquiCardFacilityData(card.CardUID)) return ThingUse::Facility;
  return account().IsUsingDispatch(card) ? ThingUse::Dispatch : ThingUse::None;
}

ThingUse UseOf(const GemData& gem) {
  if (gem.Lock) return ThingUse::Locked;
  return account().GetEquipGemWeaponData(gem.GemUID) ? ThingUse::Weapon : ThingUse::None;
}

ThingUse UseOf(const BadgeData& badge) {
  if (badge.Lock) return ThingUse::Locked;
  return badge.PosKind != 0 ? ThingUse::Team : ThingUse::None;
}

}  // namespace GameSupport
