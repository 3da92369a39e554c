#pragma once
// The music behind the lobby.

#include <cstdint>

namespace GameSupport {

// -1 and 10 to 12: the lobby's own; 0 to 2: that of the chosen room's theme; other slots are silent. Music
// that plays already goes on.
void PlayLobbyBGM(int32_t slot);

}  // namespace GameSupport
