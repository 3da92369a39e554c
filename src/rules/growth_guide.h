#pragma once
// The guide that tells a player how a character gets stronger.

#include "assets/tables/game_client_table.h"
#include "state/records/characters.h"

namespace GameSupport {

// Whether what the entry is about can be done now, so that it shows a mark. No character has no marks.
bool IsHowToBeStrongNotice(const Shared<CharData>& CharacterData,
                           const GameClientTable::HowToBeStrong::Param& Param);

}  // namespace GameSupport
