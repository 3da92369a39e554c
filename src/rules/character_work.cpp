/*
 * Looks for something to do in the order character, weapon, cards, gift and stops at the first
 * find, while the object keeps its checks and the answer about gifts from one character to the
 * next.
 */
#include "rules/character_work.h"

#include <algorithm>

#include "rules/character_growth.h"
#include "rules/requirements.h"
#include "state/GameInfo.h"

namespace GameSupport {

static bool hasGift() {
  return std::ranges::any_of(account().ItemList, [](const Shared<ItemData>& item) {
    return item->TableData && item->TableData->SubType == toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
  });
}

bool CharacterWork::TakesGift(const CharData& character) {
  // Looked up once per object, so a gift gained or spent later goes unnoticed until a new object
  // is made.
  if (!hasGift_) hasGift_ = hasGift();
  if (!*hasGift_ || character.FavorPreCnt < 1 || !character.TableData) return false;
  const auto* level = rowAt(Rows().LevelUps, &GameTable::LevelUp::Param::Group,
                            character.TableData->PreferenceLevelGroup, character.FavorLevel);
  // A level that asks for no experience has nothing left to fill.
  return level && level->Exp >= 1;
}

bool CharacterWork::IsThereFor(const CharData& character) {
  if (CheckCharData(character, checks_)) return true;
  if (const auto weapon = account().GetWeaponData(character.EquipWeaponUID);
      weapon && checks_.CanGrow(*weapon))
    return true;
  const bool hasCard = std::ranges::any_of(character.EquipCard, [&](int64_t uid) {
    const auto card = account().GetCardData(uid);
    return card && checks_.CanGrow(*card);
  });
  return hasCard || TakesGift(character);
}

}  // namespace GameSupport
