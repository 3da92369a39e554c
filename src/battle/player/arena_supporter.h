#pragma once

class Player;

// A fighter of the arena calls its supporter, and its side of the screen tells who comes. False while it
// can't be called: there is none with a skill, its cool time runs, or the fighter is in the air.
bool CallSupporterInArena(Player& fighter);
