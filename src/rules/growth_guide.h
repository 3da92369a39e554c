#pragma once
// The guide that tells a player how a character gets stronger.

#include "assets/tables/game_client_table.h"
#include "state/records/characters.h"

namespace GameSupport {

// The pages of the sheet HowToBeStrong.
enum class GuideGroup : int32_t { Character = 1, Cards = 2, Weapon = 3, Gems = 4 };

// Whether what the entry is about can be done now, so that it shows a mark. No character has no marks.
bool IsHowToBeStrongNotice(const Shared<CharData>& CharacterData,
                           const GameClientTable::HowToBeStrong::Param& Param);

}  // namespace GameSupport
