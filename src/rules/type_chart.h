#pragma once
// Who has the upper hand over whom in the arena, by the chart that players can look up.

#include <string_view>
#include <vector>

#include "assets/tables/game_table.h"

namespace GameSupport {

// The characters whose ids stand in a text, between commas: "1, 4,, 7". Those that don't exist are left out.
std::vector<const GameTable::Character::Param*> CharactersIn(std::string_view ids);

enum class Advantage { None, Strong, Weak };
Advantage GetAdvantage(int32_t characterId, int32_t overCharacterId);

}  // namespace GameSupport
