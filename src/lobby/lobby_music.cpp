/*
 * Chooses the lobby's background music by slot and starts it.
 */
#include "lobby/lobby_music.h"

#include "assets/audio/SoundManager.h"
#include "state/GameInfo.h"

namespace GameSupport {

void PlayLobbyBGM(int32_t slot) {
  constexpr int32_t kLobby = 1000, kNone = -1;
  SoundManager& sounds = *SoundManager::Instance();
  int32_t music = kNone;
  if (slot == -1 || (slot >= 10 && slot <= 12)) {
    music = kLobby;
  } else if (slot >= 0 && slot <= 2) {
    // The slot only says that a room is meant; which theme it has comes from the user's data.
    const auto* theme = Rows().FindRoomTheme(account().UserData->RoomThemeSlot);
    if (theme) music = theme->Bgm;
  } else {
    // Slots such as 3 or 13 stop the music and leave `music` at -1.
    sounds.StopBgm();
  }
  sounds.PlayBgm(music, 1, true);
}

}  // namespace GameSupport
