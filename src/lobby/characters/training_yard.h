#pragma once
// The way into the training yard and back. A hero that the player doesn't have is lent for it.

#include <cstdint>
#include <string>

void EnterTrainingYard(int32_t characterId, const std::string& screen);  // who comes back finds that screen
void GiveBackLentCharacter();
