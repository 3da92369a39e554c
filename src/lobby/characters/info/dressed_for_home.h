#pragma once
// On most pages the character stands there with empty hands, without what it only wears in battle.

#include "lobby/characters/LobbyPlayer.h"

LobbyPlayer* DressForHome();  // who stands on the stage; null for nobody
