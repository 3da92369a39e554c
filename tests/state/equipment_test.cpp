/*
 * Checks how weapons, cards, gems, items, badges and book entries take their numbers from table
 * rows, packets and saved settings, and how lists of them are ordered. SetUp puts a small set of
 * rates into the store; the tests of stats then shape table rows through row(), since a stat is
 * worked out from both. The sorting direction is a static switch on each type, so sorted() sets it
 * for one run and puts it back. The id 999 stands for something that the tables don't know.
 */
#include "assets/config/game_config.h"
#include "engine/store/settings.h"
#include "support/account.h"
#include "support/saved_keys.h"

class Equipment : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    auto config = std::make_shared<GameConfig>();
    // Rates are found by position: awakening 0 gives 1 and awakening 1 gives 1.1. Skill levels
    // count from 1, so their entry for 0 is only a filler. Awakening 2 and skill level 3 lie past
    // the end.
    config->WeaponWakeStatRate = config->CardWakeStatRate = config->GemWakeStatRate = {1, 1.1f};
    config->WeaponSkillLvStatRate = config->CardSkillLvStatRate = {0, 1, 1.05f};
    store().GameConfig = config;
  }

  // What sorting makes of things 1, 2, 3 and so on.
  template <class Thing>
  static std::string sorted(std::vector<Thing> things, int32_t (*compare)(const Thing&, const Thing&),
                            bool sortUp, int64_t Thing::*uid) {
    Thing::SortUp = sortUp;
    int64_t number = 0;
    // The numbers are given before sorting, so each digit of the result names a starting place.
    // They are joined without a separator, which reads clearly only up to nine things.
    for (Thing& thing : things) thing.*uid = ++number;
    // A stable sort keeps things that compare as equal in their starting order, so a tie gives the
    // same text with every library.
    std::stable_sort(things.begin(), things.end(),
                     [compare](const Thing& a, const Thing& b) { return compare(a, b) < 0; });
    // The switch belongs to the whole type: left at false, it would turn round whatever sorts this
    // type next.
    Thing::SortUp = true;
    std::string order;
    for (const Thing& thing : things) order += std::to_string(thing.*uid);
    return order;
  }
};

TEST_F(Equipment, growsByLevelAwakeningSkillAndEnchantment) {
  auto& sword = row(table->Weapons, 5);
  auto& friendly = row(table->Cards, 5);
  sword.ATK = sword.CRI = friendly.HP = friendly.DEF = 100;
  // Level 4 is three steps up: 3 x 3.5 = 10.5, of which 10 counts. The half makes that cut
  // visible: with the enchantment 110 leads to 152.46, while 110.5 would lead to 153.15.
  sword.IncATK = sword.IncCRI = friendly.IncHP = friendly.IncDEF = 3.5f;
  sword.EnchantGroup = friendly.EnchantGroup = 7;
  auto& enchant = row(table->Enchants, 7);
  // A percentage on top, so 20 multiplies by 1.2.
  enchant.IncreaseValue = 20;

  const struct {
    int32_t level, wake, skill, enchanted, enchantRow, stat;
  } cases[] = {
      {4, 1, 2, 0, 2, 127},                      // 1.1 x 110 x 1.05 = 127.05
      {4, 1, 2, 2, 2, 152},                      // x 1.2
      {4, 1, 2, 1, 2, 127},                      // no such row
      {4, 1, 2, 0, 0, 127},                      // not enchanted, whatever the row says
      {1, 0, 1, 0, 2, 100}, {4, 2, 2, 0, 2, 0},  // numbers that the configuration doesn't know
      {4, 1, 3, 0, 2, 0},
  };
  for (const auto& [level, wake, skill, enchanted, enchantRow, stat] : cases) {
    // The only enchantment row moves to another level for each case, so that it fits the record's
    // EnchantLv or misses it.
    enchant.Level = enchantRow;
    WeaponData weapon(1, 5);
    CardData card(1, 5);
    weapon.Level = card.Level = level;
    weapon.Wake = card.Wake = wake;
    weapon.SkillLv = card.SkillLv = skill;
    weapon.EnchantLv = card.EnchantLv = enchanted;
    EXPECT_EQ(weapon.GetWeaponATK(), stat) << level << wake << skill << enchanted;
    EXPECT_EQ(weapon.GetWeaponCRI(), stat);
    EXPECT_EQ(card.GetCardHP(), stat);
    EXPECT_EQ(card.GetCardDEF(), stat);
  }
  // The argument replaces the record's own level. Awakening and skill level of a fresh weapon both
  // have the rate 1, so only the growth is left: 100 + 10.
  EXPECT_EQ(WeaponData(1, 5).GetWeaponATK(4), 110) << "at another level than its own";
  EXPECT_EQ(WeaponData(1, 999).GetWeaponATK(), 0);
  EXPECT_EQ(CardData(1, 999).GetCardHP(), 0);
}

TEST_F(Equipment, ofGemsGrowsByLevelAndAwakening) {
  auto& ruby = row(table->Gems, 5);
  ruby.HP = 10;
  ruby.ATK = 20;
  ruby.DEF = 30;
  ruby.CRI = 40;
  ruby.IncHP = ruby.IncATK = ruby.IncDEF = ruby.IncCRI = 0.6f;
  GemData gem(1, 5);
  gem.Level = 3;
  gem.Wake = 1;
  // Level 3 is two steps up: 2 x 0.6 = 1.2, cut to 1. HP is then 1.1 x 11 = 12.1, kept as 12.
  // Types 1 to 4 are HP, ATK, DEF and CRI in this order; 0 and 5 name no stat and give 0.
  const int32_t stats[] = {0, 12, 23, 34, 45, 0};  // 1.1 x (base + 1)
  for (int32_t type = 0; type < 6; ++type) EXPECT_EQ(gem.GetTypeStatus(type), stats[type]) << type;
  // At level 1 nothing has grown yet, so this is 1.1 x 20.
  EXPECT_EQ(gem.GetTypeStatus(2, 1), 22);
  EXPECT_EQ(GemData(1, 999).GetGemHP(), 0);
}

TEST_F(Equipment, isFilledFromPackets) {
  PktInfoGem::Piece gemInfo;
  // The index alone means nothing: as long as the option beside it has the id 0, SetPktData stores
  // -1 instead of this 2.
  gemInfo.rstIdx_ = 2;
  gemInfo.opt_[4].optID_ = 6;
  gemInfo.opt_[4].value_ = 60;
  GemData gem;
  gem.SetPktData(gemInfo);
  EXPECT_EQ(gem.TempOptIndex, -1) << "no new option waits";
  EXPECT_EQ(gem.RandOptID[4], 6);
  EXPECT_EQ(gem.RandOptValue[4], 60);
  gemInfo.rstOpt_.optID_ = 7;
  gem.SetPktData(gemInfo);
  EXPECT_EQ(gem.TempOptIndex, 2);

  row(table->Cards, 5).Type = 1;
  // A packet type of 0 leaves the choice to the table row, so card 5 becomes 1, but 3 if the
  // packet says so. Without a row there is nothing to fall back on and the type stays 0.
  const struct {
    uint32_t tableId;
    uint8_t packet;
    int32_t type;
  } types[] = {{5, 0, 1}, {5, 3, 3}, {999, 0, 0}};
  for (const auto& [tableId, packet, type] : types) {
    PktInfoCard::Piece info;
    info.tableID_ = tableId;
    info.type_ = packet;
    CardData card;
    card.SetPktData(info);
    // Without int{} the stream would print the uint8_t as a character.
    EXPECT_EQ(card.Type, type) << tableId << " as " << int{packet};
  }

  PktInfoWeapon::Piece weaponInfo;
  weaponInfo.weaponUID_ = UINT64_MAX;
  weaponInfo.slot_[3].gemUID_ = 4;
  WeaponData weapon;
  // Set beforehand to show that filling from a packet leaves this mark alone.
  weapon.New = true;
  weapon.SetPktData(weaponInfo);
  EXPECT_EQ(weapon.WeaponUID, -1) << "the same bits";
  EXPECT_EQ(weapon.SlotGemUID, (std::array<int64_t, 4>{0, 0, 0, 4}));
  EXPECT_TRUE(weapon.New);

  WeaponArmoryData depot;
  PktInfoWpnDepotSet slots;
  slots.value_.maxCnt_ = 8;
  // A uid of 0 is an empty slot and is left out, so places in the list aren't slot numbers.
  for (const uint64_t uid : {5, 0, 9}) slots.infos_.emplace_back().wnpUID_ = uid;
  depot.SetWeaponArmoryData(slots);
  EXPECT_EQ(depot.ArmoryWeaponUIDList, (std::vector<int64_t>{5, 9}));
  PktInfoWpnDepotApply change;
  // Brings 0 and 9 only. The list is replaced and not merged, so 5 disappears, while the number of
  // slots stays.
  change.slots_.assign(slots.infos_.begin() + 1, slots.infos_.end());
  depot.SetWeaponArmorySlot(change);
  EXPECT_EQ(depot.ArmoryWeaponUIDList, std::vector<int64_t>{9});
  EXPECT_EQ(depot.ArmorySlotCnt, 8);
}

TEST_F(Equipment, isSortedBothWays) {
  for (const int32_t id : {10, 20}) row(table->Weapons, id).Grade = row(table->Gems, id).Grade = 3;
  row(table->Weapons, 30).Grade = row(table->Gems, 30).Grade = 1;
  row(table->Items, 10).Grade = 2;

  // Upwards the weapon without a row comes first, then grade 1, then grade 3 by id. Downwards is
  // the exact reverse, even for 2 and 4, which share an id: a tie would have left 2 before 4, so
  // the comparison itself tells them apart.
  const std::vector<WeaponData> weapons{{0, 20}, {0, 10}, {0, 30}, {0, 10}, {0, 999}};
  EXPECT_EQ(sorted(weapons, WeaponData::CompareFuncGradeLevel, true, &WeaponData::WeaponUID), "53241");
  EXPECT_EQ(sorted(weapons, WeaponData::CompareFuncGradeLevel, false, &WeaponData::WeaponUID), "14235");

  // Gems run against the weapons: upwards starts with the high grade, and the gem of level 5 comes
  // before its twin 2.
  std::vector<GemData> gems{{0, 20}, {0, 10}, {0, 30}, {0, 10}};
  gems[3].Level = 5;
  EXPECT_EQ(sorted(gems, GemData::CompareFuncGradeLevel, true, &GemData::GemUID), "4213");
  EXPECT_EQ(sorted(gems, GemData::CompareFuncGradeLevel, false, &GemData::GemUID), "3124");

  // Only the grade turns round here: 1 stays before 3 in both directions.
  const std::vector<ItemData> items{{0, 20}, {0, 10}, {0, 30}};
  EXPECT_EQ(sorted(items, ItemData::CompareFuncGrade, true, &ItemData::ItemUID), "213");
  EXPECT_EQ(sorted(items, ItemData::CompareFuncGrade, false, &ItemData::ItemUID), "132");

  // Badge 1 has the higher option and comes last upwards. 2 and 3 share their options and differ
  // in level.
  std::vector<BadgeData> badges(3);
  badges[0].OptID[0] = 2;
  badges[2].Level = 1;
  EXPECT_EQ(sorted(badges, BadgeData::CompareFuncOptID, true, &BadgeData::BadgeUID), "321");
  EXPECT_EQ(sorted(badges, BadgeData::CompareFuncOptID, false, &BadgeData::BadgeUID), "123");
}

TEST_F(Equipment, keepsItsNamesInTheSettings) {
  // The # is the place of the number given to SaveData: number 3 turns WeaponData_Lock_# into
  // WeaponData_Lock_3. Arrays add their own index, of which the first and the last are checked.
  // Players' saved values lie under these names, so a renamed key would no longer find them.
  expectKeys<WeaponData>({"WeaponData_UID_#", "WeaponData_TableID_#", "WeaponData_Level_#",
                          "WeaponData_Exp_#", "WeaponData_Wake_#", "WeaponData_SkillLv_#",
                          "WeaponData_SlotGemUID_#_0", "WeaponData_SlotGemUID_#_3"});
  expectKeys<GemData>({"GemData_UID_#", "GemData_TableID_#", "GemData_Level_#", "GemData_Exp_#",
                       "GemData_Wake_#", "GemData_TempOptIndex_#", "GemData_TempOptID_#",
                       "GemData_TempOptValue_#", "GemData_RandOptID_#_0", "GemData_RandOptID_#_4",
                       "GemData_RandOptValue_#_0", "GemData_RandOptValue_#_4"});
  expectKeys<CardData>({"CardData_UID_#", "CardData_TableID_#", "CardData_Level_#", "CardData_Exp_#",
                        "CardData_Wake_#", "CardData_SkillLv_#"});
  expectKeys<ItemData>({"ItemData_UID_#", "ItemData_TableID_#", "ItemData_Count_#"});
  expectKeys<WeaponBookData>({"WeaponBookData_TableID_#", "WeaponBookData_StateFlag_#"});
  expectKeys<MonsterBookData>({"MonsterBookData_TableID_#", "MonsterBookData_StateFlag_#"});
  expectKeys<CardBookData>({"CardBookData_TableID_#", "CardBookData_StateFlag_#", "CardBookData_FavorLevel_#",
                            "CardBookData_FavorExp_#"});
}

TEST_F(Equipment, comesBackAsItWasSaved) {
  WeaponData saved(6, 5);
  saved.Level = 40;
  saved.EnchantLv = 2;
  saved.Lock = true;
  saved.SaveData(3);
  WeaponData weapon;
  // A value that differs from the saved one, to show that loading overwrites what the record held.
  weapon.EnchantLv = 9;
  weapon.LoadData(3);
  EXPECT_EQ(weapon.WeaponUID, 6);
  EXPECT_EQ(weapon.Level, 40);
  EXPECT_TRUE(weapon.Lock);
  EXPECT_EQ(weapon.EnchantLv, 2);
  // The row isn't saved itself; it is found again from the table id.
  EXPECT_EQ(weapon.TableData, table->FindWeapon(5));
  // The record still has Lock set from the first load, so a missing key must reset it and not
  // merely be skipped.
  settings::erase("WeaponData_Lock_3");
  weapon.LoadData(3);
  EXPECT_FALSE(weapon.Lock);
}

TEST_F(Equipment, booksHoldFlags) {
  // 3 is both lowest bits. Taking NEW_CHK (1) away leaves 2, and FAVOR_RWD_GET_5 adds 32768
  // without touching the other.
  WeaponBookData entry(300, 3);
  EXPECT_TRUE(entry.IsOnFlag(eBookStateFlag::NEW_CHK));
  EXPECT_TRUE(entry.IsOnFlag(eBookStateFlag::MAX_WAKE_AND_LV));
  entry.DoOffFlag(eBookStateFlag::NEW_CHK);
  entry.DoOnFlag(eBookStateFlag::FAVOR_RWD_GET_5);
  EXPECT_EQ(entry.StateFlag, 32768 + 2);
}
