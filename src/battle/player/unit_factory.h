#pragma once
// GameSupport: makes the units of a battle from their templates. Each comes out of play, set up; null for a
// row or a template that is missing.

#include "core/prelude.h"

class PlayerMinion;
class Unit;

namespace GameSupport {
PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner);  // of a monster's row
}
