#pragma once
// Where the tutorial stands. A build without a tutorial is never in it.

namespace GameSupport {

bool IsTutorial();         // not finished yet
bool IsInGameTutorial();   // the next step is played in a battle
bool IsInLobbyTutorial();  // the next step is shown in the lobby

}  // namespace GameSupport
