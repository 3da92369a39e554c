#pragma once
// What the steps of the tutorial do once the player has pressed the place that they show: they press the real
// buttons there, so the lobby goes on as if the player had found them alone.

#include "assets/tables/game_client_table.h"
#include "rules/tutorial.h"

using TutorialRow = GameClientTable::Tutorial::Param;

// False when the screen that has the button isn't open. Most steps only tell something, and do nothing.
bool ActInTutorial(const TutorialRow& step);
void LogSkippedTutorial(eTutorialState state);  // for the analytics service
