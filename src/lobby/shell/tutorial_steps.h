#pragma once
// Opens the tutorial's overlay in the lobby, above the screen that its step is about.

#include "core/prelude.h"
#include "rules/tutorial.h"

namespace GameSupport {

void ShowTutorial();                       // the step that the account has reached
void TutorialNext();                       // the open overlay goes one step on
bool ShowTutorialFlag(eTutorialFlag etf);  // the guide to a feature, unless it was seen

void ShowMainCharacter(int32_t page);  // in front of the player, with that page about it

}  // namespace GameSupport
