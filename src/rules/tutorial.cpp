#include "rules/tutorial.h"

#include "state/GameInfo.h"

namespace GameSupport {

bool IsTutorial() { return GameInfo::Instance()->IsTutorial(); }

static bool isNextInBattle() {
  constexpr int32_t kStart = 0, kStage2Clear = 4, kStage3Clear = 8;
  const int32_t step = GameInfo::Instance()->UserData->GetTutorialState();
  return step == kStart || step == kStage2Clear || step == kStage3Clear;
}

bool IsInGameTutorial() { return IsTutorial() && isNextInBattle(); }
bool IsInLobbyTutorial() { return IsTutorial() && !isNextInBattle(); }

}  // namespace GameSupport
