#pragma once
// The order of lists of characters: who stands in the lobby, then the other owned ones, then the others.

#include <functional>
#include <vector>

#include "assets/tables/game_table.h"

using CharacterRow = GameTable::Character::Param;

std::vector<const CharacterRow*> OwnedCharactersFirst(const std::function<bool(const CharacterRow&)>& passes);
void LobbyCharactersFirst(std::vector<const CharacterRow*>& rows);  // those of them that are listed
