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

// The four stats that characters and their equipment add up to.
ENUM(eCHARABILITY, int32_t, HP = 0, ATK = 1, DEF = 2, CRI = 3, MAX_ = 4)
ENUM_SPELLING(eCHARABILITY, {eCHARABILITY::MAX_, "_MAX_"})

// A character carries two weapons; the one in hand counts in full, the other one in part.
ENUM(eWeaponSlot, int32_t, MAIN = 0, SUB = 1, Count = 2)

// What a passive skill asks of the character's cards before it works: at least so many of a type, or the main
// card being of it.
ENUM(eCHARSKILLCONDITION, int32_t, NONE = 0, ASSIST_CARD_CNT = 1, PROTECT_CARD_CNT = 2, DOMINATE_CARD_CNT = 3,
     MAIN_ASSIST_CARD = 4, MAIN_PROTECT_CARD = 5, MAIN_DOMINATE_CARD = 6, ANY_CARD_CNT = 7, MAX_ = 8)
ENUM_SPELLING(eCHARSKILLCONDITION, {eCHARSKILLCONDITION::MAX_, "_MAX_"})

// The UPGRADE_ ones are raised level by level, the SELECT_ ones are learned once and put into a slot.
ENUM(eCHARSKILLPASSIVETYPE, int32_t, UPGRADE_NORMAL = 0, UPGRADE_ULTIMATE = 1, SELECT_NORMAL = 2,
     SELECT_ULTIMATE = 3, CONDITION_SKILL = 4)

// What a stage asks of a character's cards; 1 to 3 name the card type of the same number.
ENUM(eSTAGE_CONDI, int32_t, NONE = 0, ASSIST_CARD_CNT = 1, PROTECT_CARD_CNT = 2, DOMINATE_CARD_CNT = 3,
     STAGE_CONDI_MAX_ = 4, INFLUENCE_CONDI = 11, NOT_CHECK_CONDI = 99)
ENUM_SPELLING(eSTAGE_CONDI, {eSTAGE_CONDI::STAGE_CONDI_MAX_, "_STAGE_CONDI_MAX_"})
