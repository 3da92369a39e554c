#pragma once
// Occasions on which a character, a supporter or a monster speaks. The names are part of the voice files'
// names.

#include "engine/text/enum_names.h"

ENUM(eVOICECHAR, int32_t, None = 0, FirstGreetings = 1, GradeUp = 2, GradeMax = 3, Emotion = 4, Greetings = 5,
     ChangeWeapon = 6, ChangeWeaponUp = 7, SkillSet = 8, CostumeBuy = 9, CostumeChange = 10, MainChar = 11,
     PlayStageSel = 12, UIMove = 13, UIChar = 14, UIInven = 15, UIGacha = 16, UIStore = 17, UIMission = 18,
     UIToLobby = 19, Start = 20, Ultimate = 21, Death = 22, Revival = 23, Giveup = 24, Success = 25,
     Failure = 26, AttackWeakness = 27, AttackStrength = 28, AttackCharge = 29, AttackLast = 30,
     BeAttackedW = 31, BeAttackedS = 32, ArenaWin = 33, WeaponSkill = 34, Count = 35)

ENUM(eVOICESUPPORTER, int32_t, None = 0, Greetings = 1, LevelUp = 2, SkillLvUp = 3, SkillLvMax = 4,
     FavorUp = 5, FavorMax = 6, WakeUp = 7, WakeMax = 8, Equip = 9, FacilityStart = 10, FacilityComplete = 11,
     FacilityHelp = 12, DispatchStart = 13, DispatchComplete = 14, Wait = 15, Warning = 16, Crisis = 17,
     StatusEffect = 18, TimeLimit = 19, Combo = 20, SkillGauge = 21, Skill = 22, GaugeCharge = 23, Count = 24)

ENUM(eVOICEMONSTER, int32_t, None = 0, Test = 1, Count = 2)

ENUM(eVOICEARENATYPE, int32_t, None = 0, ArenaEnter = 1, ArenaCheer = 2, Count = 3)

// R is a line for anybody, S one for the same character, C one for those that the sound table lists.
ENUM(eVOICEARENATYPENAME, int32_t, None = 0, ArenaEnterR = 1, ArenaEnterS = 2, ArenaEnterC = 3,
     ArenaCheerR = 4, ArenaCheerC = 5, Count = 6)
