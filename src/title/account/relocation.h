#pragma once
// What the popups that prepare a move to another edition of the game share: how many accounts may still move
// this week.

#include "engine/ui/label.h"

namespace relocation {

bool IsFull();
void ShowCount(engine::Label* label);  // moves of this week and their limit, red once it is reached

}  // namespace relocation
