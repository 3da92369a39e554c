// What can be used up to raise the level of a thing, and what the player chooses of it.

#include "rules/level_up.h"

#include "support/rules.h"

namespace {

using GameSupport::LevelUp, GameSupport::LevelUpOf;
using enum LevelUp::Materials;
using enum LevelUp::Reply;

// Weapon 1 is the one to be raised in the tests, except where a gem takes its place. Each of them
// calls Begin with its uid, then Offer for things or items, and then chooses with Add or Fill.
class LevelUps : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    config->WeaponMaxLevel = config->CardMaxLevel = {0, 10, 10};
    config->WeaponWakeIncLevel = config->CardWakeIncLevel = {0, 0, 0};
    config->WeaponLevelupCostByLevel = 100;
    config->GemLevelupCostByGrade = {0, 50, 300};
    config->GemMaxLevel = 10;
    // How many materials fit in at once.
    config->MatCount = 4;
    // Total experience, counted from level 1: level 7 ends at 70, and level 10, the highest, is
    // reached at 90.
    addCurve(1, 1, {10, 20, 30, 40, 50, 60, 70, 80, 90});
    table->Weapons.fill({{.ID = 1, .Grade = 1, .LevelUpGroup = 1, .Exp = 15},
                         {.ID = 2, .Grade = 1, .LevelUpGroup = 1, .Exp = 15},
                         {.ID = 3, .Grade = 2, .LevelUpGroup = 1, .Exp = 15}});
    table->Gems.fill({{.ID = 1, .Grade = 2, .LevelUpGroup = 1, .Exp = 5}});
    table->Items.fill({{.ID = 1, .Type = 0, .SubType = 0, .Grade = 2, .Value = 1},
                       {.ID = 2, .Type = 0, .SubType = 0, .Grade = 1, .Value = 1},
                       {.ID = 3, .Type = 0, .SubType = 1, .Grade = 1, .Value = 1}});
    weapon = addWeapon(1, 1);
  }
  Shared<WeaponData> weapon;
  LevelUpOf<WeaponData> growth;
};

TEST_F(LevelUps, TakeWhatNobodyNeeds) {
  // Of the same row as weapon 1, so it isn't offered. Weapon 3 is locked and 4 is in a hero's
  // second place, which leaves 5 and 6.
  addWeapon(2, 1);  // a copy, for awakening
  addWeapon(3, 2)->Lock = true;
  addChar(9, 1)->EquipWeapon2UID = addWeapon(4, 2)->WeaponUID;
  addWeapon(5, 2);
  addWeapon(6, 3);
  ASSERT_TRUE(growth.Begin(1));
  growth.Offer(Things, false);
  EXPECT_EQ(growth.List(), (std::vector<int64_t>{6, 5}));
  EXPECT_EQ(growth.Add(5), Taken);
  // Turns the order round, now with the lower grade first, and keeps what was chosen.
  growth.Sort(true);
  EXPECT_EQ(growth.List(), (std::vector<int64_t>{5, 6}));
  EXPECT_EQ(growth.ChosenThings(), std::vector<int64_t>{5});
  EXPECT_FALSE(growth.Begin(77));

  for (const int64_t uid : {11, 12, 13}) addGem(uid, 1);
  weapon->SlotGemUID[0] = 12;
  LevelUpOf<GemData> gem;
  ASSERT_TRUE(gem.Begin(11));
  gem.Offer(Things, false);
  EXPECT_EQ(gem.List(), std::vector<int64_t>{13}) << "of the same kind, but in no weapon";
  gem.Fill();
  // One gem of grade 2 costs the third entry of the list.
  EXPECT_EQ(gem.Cost(), 300);
  EXPECT_FALSE(gem.HasItems());
}

TEST_F(LevelUps, ByThemselvesSpareWhatIsDear) {
  // The gain of 1 is so small that the highest level doesn't stop the choice here.
  table->Weapons.fill({{.ID = 1, .Grade = 1, .LevelUpGroup = 1, .Exp = 15},
                       {.ID = 2, .Grade = 1, .Exp = 1},
                       {.ID = 3, .Grade = 2, .Exp = 1},
                       {.ID = 4, .Grade = 3, .Exp = 1}});
  // Filling the table replaced its rows, so the weapon has to be given its new one.
  weapon->TableData = table->FindWeapon(1);
  addWeapon(4, 4);
  addWeapon(5, 2)->Level = 2;
  addWeapon(6, 2)->Wake = 1;
  addWeapon(7, 2)->EnchantLv = 1;
  ASSERT_TRUE(growth.Begin(1));
  growth.Offer(Things, false);
  // Weapon 4 is of grade 3, and the others have been raised, awakened or enchanted. Fill passes
  // over them, but Add still takes them.
  EXPECT_FALSE(growth.Fill()) << "the player chooses those";
  EXPECT_EQ(growth.Count(), 0);
  EXPECT_EQ(growth.Add(4), Taken);

  addWeapon(8, 3);
  addWeapon(9, 2);
  // With a single place it shows which weapon is preferred: 9 is of grade 1, 8 of grade 2. Weapon
  // 4, chosen above, is no longer among the chosen.
  config->MatCount = 1;
  for (const bool sortUp : {false, true}) {
    growth.Offer(Things, sortUp);
    EXPECT_TRUE(growth.Fill());
    EXPECT_EQ(growth.ChosenThings(), std::vector<int64_t>{9}) << "the simplest, however they are listed";
  }
}

TEST_F(LevelUps, CostByTheirLevel) {
  weapon->Level = 7;
  // 30 are missing up to 90, which two weapons of 15 fill exactly, so Fill leaves the third alone.
  weapon->Exp = 60;
  for (const int64_t uid : {5, 6, 7}) addWeapon(uid, 2);
  hold(1, 9);
  growth.Begin(1);
  growth.Offer(Things, false);
  growth.Fill();
  EXPECT_EQ(growth.Count(), 2) << "that is enough";
  // The chosen weapons no longer count after this: three items at level 7 cost 3 * 7 * 100 = 2100.
  growth.Offer(Items, false);
  for (int32_t i = 0; i < 3; ++i) EXPECT_EQ(growth.Add(growth.List()[0]), Taken);
  EXPECT_EQ(growth.Cost(), 2100);
}

TEST_F(LevelUps, EndAtTheHighestLevel) {
  weapon->Level = 8;
  // 20 are missing up to 90. The first weapon brings 15, and of the second only 5 still count, so
  // Gain stops at 20.
  weapon->Exp = 70;
  for (const int64_t uid : {5, 6, 7}) addWeapon(uid, 2);
  growth.Begin(1);
  growth.Offer(Things, false);
  EXPECT_EQ(growth.Add(5), Taken);
  EXPECT_EQ(growth.Add(5), NoMore);
  EXPECT_EQ(growth.Gain(), 15);
  EXPECT_EQ(growth.Add(6), Taken) << "it may be a little too much";
  EXPECT_EQ(growth.Gain(), 20);
  EXPECT_EQ(growth.Add(7), Enough);
}

TEST_F(LevelUps, UseTheSimplestItemsFirst) {
  hold(1, 9);
  hold(2, 3);
  hold(3, 9);  // for cards
  growth.Begin(1);
  growth.Offer(Items, false);
  // MatCount is 4: the three items of grade 1 go first, and one of grade 2 takes the last place.
  growth.Fill();
  const auto simple = growth.List()[0], fine = growth.List()[1];
  EXPECT_EQ(growth.List().size(), 2u);
  EXPECT_EQ(growth.CountOf(simple), 3);
  EXPECT_EQ(growth.CountOf(fine), 1) << "so many at once";
  // Eight more are held, but the places are full.
  EXPECT_EQ(growth.Add(fine), NoMore);
  EXPECT_EQ(growth.ChosenItems().size(), 2u);
}

}  // namespace
