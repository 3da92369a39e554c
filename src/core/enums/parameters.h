/*
 * Gives each value that one screen leaves for another a key of its own, so that the writer and the
 * reader agree on a number. The code is a single enumeration; the values themselves are kept
 * elsewhere.
 */
#pragma once
// The values that screens leave for each other. The table id of a thing always stands 5 behind its unique id.

#include "engine/text/enum_names.h"

// The numbers run from 0 to 90 without gap or repeat, so 91 is the next free one. The distance of
// 5 joins WeaponUID 23 to WeaponTableID 28, GemUID 24 to 29, CardUID 25 to 30 and ItemUID 26 to
// 31; moving one of a pair breaks it. It reaches no further: CharUID 22 plus 5 is StageCharCUID,
// and CharSelTableID follows CharSelUID directly.
ENUM(EParamType, int32_t, None = 0, CharInfoTab = 1, CharSelUID = 2, CharSelTableID = 3,
     CharEquipCardSlot = 4, CharEquipSkillSlot = 5, CharSkillPassiveID = 6, CharSeletePopupType = 7,
     CharCostumeID = 8, GachaRewardIndex = 9, GachaGreetings = 10, StageID = 11, DeckSel = 12, StoreTab = 13,
     ArenaStoreTab = 14, GachaTab = 15, GachaDetailStoreID = 16, BookItemListType = 17, BookItemID = 18,
     FacilityID = 19, WebViewTitle = 20, WebViewAddr = 21, CharUID = 22, WeaponUID = 23, GemUID = 24,
     CardUID = 25, ItemUID = 26, StageCharCUID = 27, WeaponTableID = 28, GemTableID = 29, CardTableID = 30,
     ItemTableID = 31, ItemTableCount = 32, ScenarioGroupID = 33, ScenarioFavorBGStr = 34,
     ScenarioFavorBGSprite = 35, SellSingleType = 36, SellSingleUID = 37, WeaponGemIndex = 38,
     SelectRewardType = 39, StroyID = 40, StoryStageID = 41, EventStageID = 42, TimeAttackRankStageID = 43,
     TimeAttackRankUUID = 44, UserLevel = 45, NoticeLevelUpType = 46, TestString = 47, LastPlayStageID = 48,
     LoadingType = 49, LoadingStage = 50, HowToBeStrongCUID = 51, EventID = 52, TutorialState = 53,
     TutorialStep = 54, UserInfoPopup = 55, ShowHelpPopupInPausePopup = 56, CharEquipWeaponSlot = 57,
     ChoicePopupType = 58, EventStagePopupType = 59, ArenaPrologueStageID = 60, RulePopupType = 61,
     BadgeSlotIndex = 62, BadgeUID = 63, ArenaTeamCharSlot = 64, ArenaCharInfoFlag = 65, RankUserType = 66,
     TimeAttackClearScore = 67, SkipCinemaPictureMode = 68, FirstClearStageID = 69, IsFriendPVP = 70,
     ArenaTowerTeamCharSlot = 71, ArenaTowerChoiceStage = 72, ArenaTowerFriendCUID = 73, BadgeType = 74,
     ArmoryWeaponUID = 75, CardFormationType = 76, TradeMaterial = 77, StageType = 78, EnchantUID = 79,
     ItemTab = 80, TemporaryCharTraining = 81, DailyEventType = 82, TemporaryWeaponTraining = 83,
     TemporaryWeaponBookTraining = 84, LobbyAnimTableID = 85, RandomTableID = 86, LobbyToTrainingRoom = 87,
     TrainingCharTID = 88, FilterOpenUI = 89, GradeUpValue = 90)
