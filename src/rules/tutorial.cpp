/*
 * Reads the tutorial's state from the account and splits a running tutorial in two: while
 * IsTutorial() holds, exactly one of the battle and lobby checks does; otherwise neither.
 */
#include "rules/tutorial.h"

#include "state/GameInfo.h"

namespace GameSupport {

eTutorialState GetTutorialState() {
  return static_cast<eTutorialState>(account().UserData->GetTutorialState());
}

bool IsTutorial() { return account().IsTutorial(); }

static bool isNextInBattle() {
  using enum eTutorialState;
  const eTutorialState state = GetTutorialState();
  // A state not listed here counts as lobby.
  return state == TUTORIAL_STATE_Init || state == TUTORIAL_STATE_Stage2Clear ||
         state == TUTORIAL_STATE_Stage3Clear;
}

bool IsInGameTutorial() { return IsTutorial() && isNextInBattle(); }
bool IsInLobbyTutorial() { return IsTutorial() && !isNextInBattle(); }

}  // namespace GameSupport
