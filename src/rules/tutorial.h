#pragma once
// Where the tutorial stands. A build without a tutorial is never in it.

#include "engine/text/enum_names.h"

ENUM(eTutorialState, int32_t, TUTORIAL_STATE_Init = 0, TUTORIAL_STATE_CardEquip = 1,
     TUTORIAL_STATE_CardLevelUp = 2, TUTORIAL_STATE_Stage2Join = 3, TUTORIAL_STATE_Stage2Clear = 4,
     TUTORIAL_STATE_SkillSpt = 5, TUTORIAL_STATE_SkillEquip = 6, TUTORIAL_STATE_Stage3Join = 7,
     TUTORIAL_STATE_Stage3Clear = 8, TUTORIAL_STATE_Gacha = 9, TUTORIAL_STATE_Mail = 10,
     TUTORIAL_STATE_EndTutorial = 11)

// Guides that come once, when a feature is opened for the first time: bits of UserData.TutorialFlag.
ENUM(eTutorialFlag, int32_t, DAILY = 0, EVENT = 1, SPECIAL = 2, TIMEATTACK = 3, FAC_CHAR_SP = 4,
     FAC_CHAR_EXP = 5, FAC_ITEM_COMBINE = 6, FAC_WEAPON_EXP = 7, PRIVATEROOM = 8, WEAPON = 9)

namespace GameSupport {

eTutorialState GetTutorialState();
bool IsTutorial();         // not finished yet
bool IsInGameTutorial();   // the next step is played in a battle
bool IsInLobbyTutorial();  // the next step is shown in the lobby

}  // namespace GameSupport
