#pragma once
// What attacks are like, and who fights. Event files hold the numbers.

#include "engine/text/enum_names.h"

ENUM(EAttackAttr, int32_t, NONE = 0, NORMAL = 1, FIRE = 2, ICE = 3, ELECTRIC = 4, POISON = 5, BLEEDING = 6,
     Freeze = 7)

// Where an attack reaches, seen from the attacker. Skip leaves that to something else, such as a projectile.
ENUM(eAttackDirection, int32_t, Front = 0, Back = 1, Around = 2, Angle = 3, Skip = 4)

ENUM(eHitDirection, int32_t, None = 0, Left = 1, Right = 2, Down = 3, Up = 4)

ENUM(eCharacterType, int32_t, Character = 1, Monster = 2, Supporter = 3, Other = 4, Figure = 5, Summons = 6)

// What came of a hit; on its way to the target, what it would be: Success, OnlyDamage or OnlyEffect.
ENUM(eHitState, int32_t, Success = 0, Fail = 1, Evade = 2, OnlyDamage = 3, OnlyEffect = 4, Crash = 5)
