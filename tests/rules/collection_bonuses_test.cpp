/*
 * Checks the bonuses a player gets from what was collected: costumes, card formations, the weapon
 * depot, tower badges and enchantment levels. Each test fills the tables and the store itself,
 * since the fixture adds nothing to its base. The formation and depot tests grow the collection
 * step by step and ask again after each step, so the order of their lines matters.
 */
#include "rules/collection_bonuses.h"

#include "rules/screen_hooks.h"
#include "support/rules.h"

using namespace GameSupport;

class CollectionBonuses : public RulesTest {};

TEST_F(CollectionBonuses, ofCostumesAddUpPerCharacter) {
  const std::pair<int32_t, int32_t> costumes[] = {{7, 10}, {7, 15}, {8, 40}};
  int32_t id = 0;
  for (const auto& [character, attack] : costumes) {
    auto& costume = row(table->Costumes, ++id);
    costume.CharacterID = character;
    costume.ATK = attack;
    store().CostumeList.push_back(id);
  }
  const Shared<CharData> hero = addChar(1, 7);
  // Only the two costumes of character 7 count, 10 + 15; the 40 belongs to character 8.
  EXPECT_EQ(GetCostumeStat(*hero, eCHARABILITY::ATK), 25);
  EXPECT_EQ(GetCostumeStat(*hero, eCHARABILITY::HP), 0);

  auto& costume = row(table->Costumes, 1);
  costume.CRI = 3;
  std::vector<int32_t> stats;
  GetCostumePassvieStatList(costume, stats);
  // Stats are listed by number, 1 for ATK and 3 for CRI. HP and DEF are zero in this row and are
  // left out.
  EXPECT_EQ(stats, (std::vector<int32_t>{1, 3}));
  EXPECT_EQ(GetCostumePassvieStatCount(costume), 2);
  EXPECT_TRUE(IsOnCostumePassvie(costume));
  EXPECT_FALSE(IsOnCostumePassvie(row(table->Costumes, 9)));
}

TEST_F(CollectionBonuses, ofFormationsAskForAllTheirCards) {
  // The values 1, 2 and 4 make each sum tell which parts were counted: 3 is owning plus level, 7
  // is all three.
  table->CardFormations.fill(
      {{.ID = 1, .CardID1 = 101, .CardID2 = 102, .GetHP = 1, .LevelHP = 2, .FavorHP = 4}});
  const auto add = [&](int32_t card) {
    return store().CardBookList.emplace_back(std::make_shared<CardBookData>(card, 0));
  };
  const Shared<CardBookData> first = add(101);
  EXPECT_EQ(GetTotalCardFormationEffectValue(), 0);
  EXPECT_EQ(GetAddHpFromCardFormations(), 0);
  const Shared<CardBookData> second = add(102);
  EXPECT_EQ(GetTotalCardFormationEffectValue(), 1);
  first->DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  // One card at its highest level isn't enough; a part counts once both cards have its flag.
  EXPECT_EQ(GetTotalCardFormationEffectValue(), 1);
  second->DoOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
  EXPECT_EQ(GetTotalCardFormationEffectValue(), 3);
  first->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  second->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
  EXPECT_EQ(GetTotalCardFormationEffectValue(), 7);
  EXPECT_EQ(GetAddHpFromCardFormations(), 1) << "here the further parts need three cards";
}

TEST_F(CollectionBonuses, knowTheFormationThatIsPicked) {
  store().UserData->CardFormationID = 1;
  store().UserData->ArenaCardFormationID = 2;
  store().UserData->ArenaTowerCardFormationID = 3;
  EXPECT_EQ(GetSelectCardFormationID(), 1);
  eCharSelectFlag asked{};
  // The hook reads the local variable by reference, so each change of it in the loop below shows
  // at the next call.
  CardFormationType = {&store(), [&] { return asked; }};
  const std::pair<eCharSelectFlag, int32_t> cases[] = {
      {eCharSelectFlag::ARENA, 2}, {eCharSelectFlag::ARENATOWER, 3}, {eCharSelectFlag::STAGE, 1}};
  for (const auto& [flag, id] : cases) {
    asked = flag;
    EXPECT_EQ(GetSelectCardFormationID(), id);
  }
}

TEST_F(CollectionBonuses, ofTheDepotGrowWithItsGroups) {
  client->WpnDepotSets.fill({{.GroupID = 3, .GroupOrder = 1, .ReqCnt = 2, .BonusATK = 1.5f},
                             {.GroupID = 12, .GroupOrder = 1, .ReqCnt = 1, .BonusATK = 8},
                             {.GroupID = 3, .GroupOrder = 2, .ReqCnt = 4, .BonusATK = 2.5f}});
  row(table->Weapons, 1).WpnDepotSetFlag = "3";
  row(table->Weapons, 2).WpnDepotSetFlag = "3,12";
  row(table->Weapons, 1).Grade = row(table->Weapons, 2).Grade = 1;
  config->WpnDepotBaseRatio = {0, 0.5f};
  config->WpnDepotLvRatio = {0, 0.25f};
  auto& depot = store().WeaponArmoryData->ArmoryWeaponUIDList;
  for (const int64_t uid : {1, 2, 3}) {
    addWeapon(uid, 1)->Level = 2;
    depot.push_back(uid);
  }
  depot.push_back(99);  // was sold
  EXPECT_EQ(GetWeaponDepotEffectValue(3), 1.5f);
  // Each weapon gives 0.5 + 2 * 0.25 = 1 for its grade and level 2. Three weapons reach the first
  // step of group 3 but not the second, which asks for four. The unknown 99 adds nothing.
  EXPECT_EQ(GetTotalWeaponDepotEffectValue(), 3 * 1.0f + 1.5f);
  addWeapon(4, 2)->Level = 2;
  EXPECT_FALSE(GetEquipWeaponDepotWeaponUID(4));
  depot.push_back(4);
  EXPECT_EQ(GetEquipArmoryWeaponDepot(3), 4);
  EXPECT_EQ(GetEquipArmoryWeaponDepot(1), 0);
  // Now four weapons carry group 3, so both its steps add up to 1.5 + 2.5 = 4, and the single
  // weapon of group 12 brings 8.
  EXPECT_EQ(GetTotalWeaponDepotEffectValue(), 4 * 1.0f + 4 + 8);
  EXPECT_TRUE(GetArmoryWeaponDepotFlagCheck(12, 2));
  // Groups are compared as whole numbers: the 2 inside "3,12" is no group of its own.
  EXPECT_FALSE(GetArmoryWeaponDepotFlagCheck(2, 2));
  addWeapon(5, 2);
  EXPECT_TRUE(GetEquipWeaponDepotWeaponUID(5)) << "a copy of it is there";
}

TEST_F(CollectionBonuses, placeBadgesBySlot) {
  for (const int32_t slot : {2, 0, 2, 7, -1}) {
    auto& badge = store().BadgeList.emplace_back(std::make_shared<BadgeData>());
    badge->PosKind = toNumber(eContentsPosKind::ARENA_TOWER);
    badge->PosSlotNum = slot;
  }
  const auto& badges = store().BadgeList;
  // There are three places. The first badge wins slot 2 over the later one, slot 1 stays null, and
  // 7 and -1 are out of range and dropped.
  EXPECT_EQ(GetEquipTowerBadgeList(), (SharedList<BadgeData>{badges[1], nullptr, badges[0]}));
}

TEST_F(CollectionBonuses, endAtTheLastEnchantment) {
  table->Enchants.fill({{.GroupID = 4, .Level = 1}, {.GroupID = 4, .Level = 2}});
  EXPECT_FALSE(IsMaxEnchantLevel(4, 1));
  EXPECT_TRUE(IsMaxEnchantLevel(4, 2));
  // Group 9 has no rows, yet level 0 isn't taken for its end while level 1 is.
  EXPECT_FALSE(IsMaxEnchantLevel(9, 0));
  EXPECT_TRUE(IsMaxEnchantLevel(9, 1));
}
