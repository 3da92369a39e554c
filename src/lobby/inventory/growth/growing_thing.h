#pragma once
// What all screens of growth need of the weapon, card or gem that they are about.

#include <type_traits>

#include "engine/ui/sprite.h"
#include "screens/UIValue.h"
#include "state/records/equipment.h"

// Whoever opens such a screen names it on the board; 0 for none.
template <class Data>
int64_t UidOnBoard() {
  constexpr EParamType kKey = std::is_same_v<Data, WeaponData> ? EParamType::WeaponUID
                              : std::is_same_v<Data, CardData> ? EParamType::CardUID
                                                               : EParamType::GemUID;
  return UIValue::Instance()->GetValue<kKey>().value_or(0);
}

void ShowPicture(Picture* picture, const WeaponData& weapon);
void ShowPicture(Picture* picture, const CardData& card);  // the large one, if there is one
void ShowPicture(Picture* picture, const GemData& gem);

std::string WakeSprite(const WeaponData& weapon);  // how often it was awakened
std::string WakeSprite(const CardData& card);
std::string WakeSprite(const GemData& gem);
