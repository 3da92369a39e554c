#pragma once
// Words that battle and its tables share.

#include "engine/text/enum_names.h"

// What an animation event does; 1 to 9 are attacks at close range.
ENUM(eBehaviour, int32_t, None = 0, Attack = 1, UpperAttack = 2, KnockBackAttack = 3, FastFallAttack = 4,
     SpecialAttack = 5, DownAttack = 6, BoundingAttack = 7, StunAttack = 8, GroggyAttack = 9,
     StepForward = 10, Hit = 11, Projectile = 12, ChangeColor = 13, Jump = 14, All = 15, AnyAttack = 16)

// Seen from a unit.
ENUM(eDirection, int32_t, None = 0, Left = 1, Right = 2, LeftForward = 3, RightForward = 4, Back = 5,
     LeftBack = 6, RightBack = 7, Forward = 8, ToTarget = 9, FromTarget = 10, Random = 11, Max = 12)

ENUM(eCompareType, int32_t, None = 0, Equal = 1, NotEqual = 2, Less = 3, LessEqual = 4, Greater = 5,
     GreaterEqual = 6)
