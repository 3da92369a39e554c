/*
 * Fixes the numbers that tell apart stages, characters, object layers and the goals of a stage.
 * The enumerations don't depend on each other; the input code reads eSTAGETYPE to decide whether
 * bound keys work.
 */
#pragma once
// Stages, characters and physics layers.

#include "engine/text/enum_names.h"

// The numbers are consecutive up to STAGE_SECRET at 11 and then jump to STAGE_TOWER at 99, so a
// loop or an array over the range meets numbers without a name. STAGE_SPECIAL is the one for which
// BaseCustomInput::BoundKeysWork returns false.
ENUM(eSTAGETYPE, int32_t, STAGE_NONE = 0, STAGE_MAIN_STORY = 1, STAGE_CHAR_STORY = 2, STAGE_DAILY = 3,
     STAGE_EVENT = 4, STAGE_SPECIAL = 5, STAGE_TIMEATTACK = 6, STAGE_PVP = 7, STAGE_TRAINING = 8,
     STAGE_PVP_PROLOGUE = 9, STAGE_EVENT_BONUS = 10, STAGE_SECRET = 11, STAGE_TOWER = 99)

// The playable characters; the numbers are their table ids.
ENUM(ePlayerCharType, int32_t, Velsa = 1, Mirenne = 2, Dorvane = 3, Brivet = 4, Quenra = 5, Fenwye = 6,
     Ondrel = 7, Corvey = 8, Lisvane = 9, Haldis = 10, Pernel = 11, Yselt = 12, Zarova = 13, Tavik = 14,
     Gromel = 15, Ulvina = 16, Kaelor = 17, Dresny = 18, Ebrisa = 19)

// Layers sort objects for collision, touch and drawing.
ENUM(eLayer, int32_t, Default = 0, TransparentFX = 1, IgnoreRaycast = 2, AniEventEditor = 3, Water = 4,
     UI = 5, Empty2 = 6, Empty3 = 7, Player = 8, Enemy = 9, Figure = 10, PostProcess = 11, BattleArea = 12,
     Wall = 13, Floor = 14, Pick = 15, EnvObject = 16, EnemyClone = 17, BattleAreaScenario = 18,
     OtherObject = 19, Wall_Inside = 20, BattleAreaPortal = 21, FacilityArea = 22, LobbyCamera = 23,
     DropItem = 24, Projectile = 25, RenderTarget = 26, Director = 27, PlayerClone = 28,
     RenderTargetWeapon = 29, HitBox = 30, EnemyGate = 31)

// What a stage's missions measure.
ENUM(eStageClearCondition, int32_t, NONE = 0, STAGE_CLEAR = 1, MAX_COMBO_COUNT = 2, REMAIN_HP_PERCENTAGE = 3,
     CLEAR_TIME = 4, HIT_COUNT = 5, NPC_REMAIN_HP_PERCENTAGE = 6, NPC_HIT_COUNT = 7)
