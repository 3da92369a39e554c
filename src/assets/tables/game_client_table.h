#pragma once
// GameClientTable: what only the client needs to know: monsters, battle options, drops, help and display.
// Loaded whole from the bundle "system" and never changed; see sheet.h for the lookups.

#include "assets/tables/battle_sheets.h"
#include "assets/tables/help_sheets.h"
#include "assets/tables/sheet.h"

struct GameClientTable {
  ~GameClientTable();  // not in each file that holds one

  SHEET(Acquisition, Acquisitions)
  SHEET(BattleOption, BattleOptions)
  SHEET(BattleOptionSet, BattleOptionSets)
  SHEET(Book, Books)
  SHEET(BookMonster, BookMonsters)
  SHEET(Chapter, Chapters)
  SHEET(CommonEffect, CommonEffects)
  SHEET(DropItem, DropItems)
  SHEET(FacilityTradeHelp, FacilityTradeHelps)
  SHEET(GachaTab, GachaTabs)
  SHEET(GoodsIcon, GoodsIcons)
  SHEET(HelpBuffDebuff, HelpBuffDebuffs)
  SHEET(HelpCharInfo, HelpCharInfos)
  SHEET(HelpEnemyInfo, HelpEnemyInfos)
  SHEET(HowToBeStrong, HowToBeStrongs)
  SHEET(LoadingTip, LoadingTips)
  SHEET(Menu, Menus)
  SHEET(MiniGameShoot, MiniGameShoots)
  SHEET(Monster, Monsters)
  SHEET(NPCCharRnd, NPCCharRnds)
  SHEET(RandomDrop, RandomDrops)
  SHEET(StageMission, StageMissions)
  SHEET(StageBOSet, StageBOSets)
  SHEET(StoreDisplayGoods, StoreDisplayGoodss)
  SHEET(Tutorial, Tutorials)
  SHEET(WpnDepotSet, WpnDepotSets)

  FIELDS(Acquisitions, BattleOptions, BattleOptionSets, Books, BookMonsters, Chapters, CommonEffects,
         DropItems, FacilityTradeHelps, GachaTabs, GoodsIcons, HelpBuffDebuffs, HelpCharInfos, HelpEnemyInfos,
         HowToBeStrongs, LoadingTips, Menus, MiniGameShoots, Monsters, NPCCharRnds, RandomDrops,
         StageMissions, StageBOSets, StoreDisplayGoodss, Tutorials, WpnDepotSets)
};
