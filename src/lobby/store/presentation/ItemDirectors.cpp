#include "lobby/store/presentation/ItemDirectors.h"

#include "rules/card_growth.h"

REGISTER_CLASS(ItemChangeDirector)
REGISTER_CLASS(ItemWakeUpDirector)

void ItemChangeDirector::InitWeapon(const WeaponData& weapon) {
  if (!kBefore || !kAfter || !weapon.TableData) return;
  kBefore->ShowWeapon(*weapon.TableData, false);
  kAfter->ShowWeapon(*weapon.TableData, true);
}

void ItemChangeDirector::InitCard(const CardData& card) {
  if (!kBefore || !kAfter || !card.TableData) return;
  kBefore->ShowCard(*card.TableData, false);
  kAfter->ShowCard(*card.TableData, true);
}

void ItemWakeUpDirector::InitWeapon(const WeaponData& weapon) {
  ItemType = eContentsPosKind::WEAPON;
  if (kThing && weapon.TableData) kThing->ShowWeapon(*weapon.TableData, false);
}

void ItemWakeUpDirector::InitCard(const CardData& card) {
  ItemType = eContentsPosKind::CARD;
  if (kThing && card.TableData) kThing->ShowCard(*card.TableData, GameSupport::GetCardImageNum(card) == 1);
}

void ItemWakeUpDirector::InitGem(const GemData& gem) {
  ItemType = eContentsPosKind::GEM;
  if (kThing && gem.TableData) kThing->ShowItem(gem.TableData->Icon);
}
