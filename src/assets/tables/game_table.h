/*
 * Puts the sheets of characters, equipment, items, places and stages side by side in one struct,
 * so that a single load brings them in together. Each SHEET line adds one sheet, and the closing
 * FIELDS list names the same sheets again in the same order. Rows of GameClientTable refer to rows
 * in here by plain id, so code that follows such an id needs both tables.
 */
#pragma once
// GameTable: the rules of the game as data. Its ids are those that the server and the account use.
// Loaded whole from the bundle "system" and never changed; see sheet.h for the lookups.

#include "assets/tables/characters_sheets.h"
#include "assets/tables/equipment_sheets.h"
#include "assets/tables/items_sheets.h"
#include "assets/tables/places_sheets.h"
#include "assets/tables/sheet.h"
#include "assets/tables/stages_sheets.h"

// Ids in here are held as bare numbers by the client's sheets, so the compiler can't catch one
// that no longer matches. For example, a HelpEnemyInfo row with StageType 1 and StageID 12 means
// Stage 12, but with StageType 2 it means ArenaTower 12. Book.ItemID leads to Weapons, Cards or
// Costumes for sections 1, 2 and 4, while section 3 stays within GameClientTable.
struct GameTable {
  // The second name is the first plus an s, even where English differs, as in Facilitys and
  // LoginBonuss. A new sheet needs a SHEET line and an entry in FIELDS at the matching position;
  // the order is not strictly alphabetical, as PassSets comes before PassMissions.
  SHEET(Achieve, Achieves)
  SHEET(ArenaGrade, ArenaGrades)
  SHEET(ArenaReward, ArenaRewards)
  SHEET(ArenaTower, ArenaTowers)
  SHEET(AwakeSkill, AwakeSkills)
  SHEET(BadgeOpt, BadgeOpts)
  SHEET(Buff, Buffs)
  SHEET(Card, Cards)
  SHEET(CardDispatchSlot, CardDispatchSlots)
  SHEET(CardDispatchMission, CardDispatchMissions)
  SHEET(CardFormation, CardFormations)
  SHEET(Character, Characters)
  SHEET(CharacterSkillPassive, CharacterSkillPassives)
  SHEET(Costume, Costumes)
  SHEET(DailyMission, DailyMissions)
  SHEET(DailyMissionSet, DailyMissionSets)
  SHEET(Enchant, Enchants)
  SHEET(EventExchangeReward, EventExchangeRewards)
  SHEET(EventResetReward, EventResetRewards)
  SHEET(EventSet, EventSets)
  SHEET(Facility, Facilitys)
  SHEET(FacilityItemCombine, FacilityItemCombines)
  SHEET(FacilityOperationRoom, FacilityOperationRooms)
  SHEET(FacilityTrade, FacilityTrades)
  SHEET(FacilityTradeAddon, FacilityTradeAddons)
  SHEET(Gem, Gems)
  SHEET(GemRandOpt, GemRandOpts)
  SHEET(InfluenceInfo, InfluenceInfos)
  SHEET(InfluenceMission, InfluenceMissions)
  SHEET(InfluenceMissionSet, InfluenceMissionSets)
  SHEET(InfluenceRank, InfluenceRanks)
  SHEET(Item, Items)
  SHEET(ItemReqList, ItemReqLists)
  SHEET(LevelUp, LevelUps)
  SHEET(LobbyAnimation, LobbyAnimations)
  SHEET(LobbyTheme, LobbyThemes)
  SHEET(LoginBonus, LoginBonuss)
  SHEET(LoginEvent, LoginEvents)
  SHEET(MonthlyFee, MonthlyFees)
  SHEET(NPCUserData, NPCUserDatas)
  SHEET(PassSet, PassSets)
  SHEET(PassMission, PassMissions)
  SHEET(Random, Randoms)
  SHEET(RankUPReward, RankUPRewards)
  SHEET(RoomAction, RoomActions)
  SHEET(RoomFigure, RoomFigures)
  SHEET(RoomFunc, RoomFuncs)
  SHEET(RoomTheme, RoomThemes)
  SHEET(RotationGacha, RotationGachas)
  SHEET(ServerMergeSet, ServerMergeSets)
  SHEET(SecretQuestBOSet, SecretQuestBOSets)
  SHEET(SecretQuestLevel, SecretQuestLevels)
  SHEET(Stage, Stages)
  SHEET(Store, Stores)
  SHEET(StoreRoom, StoreRooms)
  SHEET(UserMark, UserMarks)
  SHEET(UnexpectedPackage, UnexpectedPackages)
  SHEET(Weapon, Weapons)
  SHEET(WeeklyMissionSet, WeeklyMissionSets)

  FIELDS(Achieves, ArenaGrades, ArenaRewards, ArenaTowers, AwakeSkills, BadgeOpts, Buffs, Cards,
         CardDispatchSlots, CardDispatchMissions, CardFormations, Characters, CharacterSkillPassives,
         Costumes, DailyMissions, DailyMissionSets, Enchants, EventExchangeRewards, EventResetRewards,
         EventSets, Facilitys, FacilityItemCombines, FacilityOperationRooms, FacilityTrades,
         FacilityTradeAddons, Gems, GemRandOpts, InfluenceInfos, InfluenceMissions, InfluenceMissionSets,
         InfluenceRanks, Items, ItemReqLists, LevelUps, LobbyAnimations, LobbyThemes, LoginBonuss,
         LoginEvents, MonthlyFees, NPCUserDatas, PassSets, PassMissions, Randoms, RankUPRewards, RoomActions,
         RoomFigures, RoomFuncs, RoomThemes, RotationGachas, ServerMergeSets, SecretQuestBOSets,
         SecretQuestLevels, Stages, Stores, StoreRooms, UserMarks, UnexpectedPackages, Weapons,
         WeeklyMissionSets)
};
