/*
 * Checks how weapons, cards and gems grow: level limits, experience, costs, awakening, skill texts
 * and the gems set into weapons. The three kinds share most rules, so one test often runs the same
 * numbers through all of them. The first fixture fills lists that are indexed by grade, with a
 * weapon of grade 3, a card of grade 4 and a gem of grade 1. The second builds on it and adds a
 * weapon with gem slots, so its SetUp has to run the first one's before anything else.
 */
#include "rules/card_growth.h"
#include "rules/gem_growth.h"
#include "rules/growth.h"
#include "rules/weapon_growth.h"
#include "support/rules.h"
#include "support/texts.h"

using namespace GameSupport;

class EquipmentGrowth : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    config->WeaponMaxLevel = config->CardMaxLevel = {0, 0, 0, 50, 60};
    config->WeaponWakeIncLevel = config->CardWakeIncLevel = {0, 0, 0, 10, 5};
    config->WeaponWakeMax = config->CardWakeMax = {0, 0, 0, 2, 3};
    config->WeaponSkillLevelupCostByGrade = config->CardSkillLevelupCostByGrade = {0, 0, 0, 300, 400};
    config->WeaponExpMatWeigth = config->CardExpMatWeigth = config->GemExpMatWeigth = 0.5f;
    config->WeaponLevelupCostByLevel = config->CardLevelupCostByLevel = 100;
    row(table->Weapons, 1).Grade = 3;
    row(table->Cards, 1).Grade = 4;
    row(table->Gems, 1).Grade = 1;
    row(table->Weapons, 1).Exp = row(table->Cards, 1).Exp = row(table->Gems, 1).Exp = 100;
  }
  // A client's option set: what it is worth at first, and by how much that grows.
  void addOption(int32_t id, int32_t value, float growth) {
    auto rows = client->BattleOptionSets.rows();
    rows.emplace_back();
    rows.back().ID = id;
    rows.back().BOFuncValue = value;
    rows.back().BOFuncIncValue = growth;
    client->BattleOptionSets.fill(std::move(rows));
  }
};

TEST_F(EquipmentGrowth, endsAtALevelThatAwakeningRaises) {
  const Shared<WeaponData> weapon = addWeapon(1, 1);
  weapon->Wake = 2;
  // Grade 3 ends at 50 and each awakening adds 10, so two of them make 70. A wake given as
  // argument takes the place of the weapon's own.
  EXPECT_EQ(GetWeaponMaxLevel(*weapon), 70);
  EXPECT_EQ(GetWeaponMaxLevel(*weapon, 1), 60);
  EXPECT_FALSE(IsMaxLevelWeapon(*weapon, 69));
  EXPECT_TRUE(IsMaxLevelWeapon(*weapon, 70));
  // Fully awakened isn't enough; the level must be at its end too.
  EXPECT_FALSE(IsWeaponOpenTerms_Effect(*weapon));
  weapon->Level = 70;
  EXPECT_TRUE(IsWeaponOpenTerms_Effect(*weapon));

  const Shared<CardData> card = addCard(1, 1);
  card->Wake = 3;
  card->Level = 74;
  EXPECT_EQ(GetMaxLevelCard(*card), 75);
  EXPECT_EQ(GetCardImageNum(*card), 0);
  card->Level = 75;
  EXPECT_EQ(GetCardImageNum(*card), 1);
  card->Wake = 2;
  // With one awakening less the limit is 60 + 2 * 5 = 70. Level 75 lies above it and still counts
  // as the highest, but the image changes only when the awakenings are complete too.
  EXPECT_TRUE(IsMaxLevelCard(*card));
  EXPECT_EQ(GetCardImageNum(*card), 0);
  EXPECT_FALSE(IsCardOpenTerms_Effect(*card));
  // This switch opens the effect for cards as well, despite its name.
  battle->TestWeaponMaxWakeView = true;
  EXPECT_TRUE(IsCardOpenTerms_Effect(*card));
}

TEST_F(EquipmentGrowth, takesExperienceOutOfMaterials) {
  // A material gives its row's 100 and half of what it has collected: 250 gives 225. The half of 3
  // is cut to 1, for each gem on its own, so two of them give 202 and not 203.
  const struct { int32_t collected, given; } cases[] = {{0, 100}, {250, 225}, {3, 101}};
  for (const auto& [collected, given] : cases) {
    const Shared<WeaponData> weapon = addWeapon(1, 1);
    const Shared<CardData> card = addCard(1, 1);
    const Shared<GemData> gem = addGem(1, 1);
    weapon->Exp = card->Exp = gem->Exp = collected;
    EXPECT_EQ(GetWeaponMatExp({weapon}), given);
    EXPECT_EQ(GetCardMatExp({card}), given);
    EXPECT_EQ(GetGemMatExp({gem, gem}), 2 * given);
  }
  hold(5, 99);
  row(table->Items, 5).Value = 40;
  // The amount chosen as material counts, 3 * 40, not the 99 that are held.
  EXPECT_EQ(GetItemMatExp({std::make_shared<MatItemData>(store().ItemList[0], 3)}), 120);
}

TEST_F(EquipmentGrowth, costsGold) {
  const Shared<WeaponData> weapon = addWeapon(1, 1);
  const Shared<CardData> card = addCard(1, 1);
  const Shared<GemData> gem = addGem(1, 1);
  config->GemLevelupCostByGrade = {0, 70};
  hold(5, 99);
  const SharedList<MatItemData> items{std::make_shared<MatItemData>(store().ItemList[0], 3),
                                      std::make_shared<MatItemData>(store().ItemList[0], 2)};
  // Cards and weapons cost 100 for each material and level of the piece that grows. Items count by
  // amount, 3 + 2 = 5, not by entry.
  for (const int32_t level : {1, 40}) {
    weapon->Level = card->Level = gem->Level = level;
    EXPECT_EQ(GetWeaponLevelUpCost(*weapon, {weapon, weapon}), 200 * level);
    EXPECT_EQ(GetCardLevelUpCost(*card, {card}), 100 * level);
    EXPECT_EQ(GetWeaponLevelUpItemCost(*weapon, items), 500 * level);
    EXPECT_EQ(GetCardLevelUpItemCost(*card, items), 500 * level);
    EXPECT_EQ(GetGemLevelUpCost(*gem, {gem, gem}), 140) << "whatever its level";
  }
  EXPECT_EQ(GetWeaponSkillLevelUpCost(*weapon, 2), 600);
  EXPECT_EQ(GetCardSkillLevelUpCost(*card, 2), 800);
}

TEST_F(EquipmentGrowth, followsTheCurveOfTheRow) {
  // The numbers are total experience at which a level ends, beginning with level 1: up to 10 is
  // level 1, up to 30 level 2. Level 3 is the limit, so 30 is all one needs and 12 leaves 18 to
  // go.
  addCurve(1000, 1, {10, 30, 60});
  config->WeaponMaxLevel[3] = config->CardMaxLevel[4] = config->GemMaxLevel = 3;
  row(table->Weapons, 1).LevelUpGroup = row(table->Cards, 1).LevelUpGroup = row(table->Gems, 1).LevelUpGroup =
      1000;
  const Shared<WeaponData> weapon = addWeapon(1, 1);
  const Shared<CardData> card = addCard(1, 1);
  const Shared<GemData> gem = addGem(1, 1);
  weapon->Exp = card->Exp = gem->Exp = 12;
  // The second argument is the total, not an addition: 12 + 29 would already be level 3.
  EXPECT_EQ(GetWeaponExpLevel(*weapon, 29), 2);
  EXPECT_EQ(GetCardExpLevel(*card, 60), 3);
  EXPECT_EQ(GetGemExpLevel(*gem, 9), 1);
  EXPECT_EQ(GetRemainWeaponExpToMaxLevel(*weapon), 18);
  EXPECT_EQ(GetRemainCardExpToMaxLevel(*card), 18);
  EXPECT_EQ(GetRemainGemExpToMaxLevel(*gem), 18);
  // Level 2 runs from 10 to 30, so 15 is a quarter of the way. At the highest level the gauge is
  // full whatever the experience.
  EXPECT_EQ(GetWeaponLevelExpGauge(*weapon, 2, 15), 0.25f);
  EXPECT_EQ(GetCardLevelExpGauge(*card, 2, 15), 0.25f);
  EXPECT_EQ(GetGemLevelExpGauge(*gem, 3, 15), 1.0f);

  // Favor begins at level 0, which ends at 5. Level 2 is reached at 20.
  addCurve(1001, 0, {5, 20});
  row(table->Cards, 1).FavorGroup = 1001;
  config->CardFavorMaxLevel = 2;
  CardBookData entry(1, 0);
  entry.FavorExp = 6;
  EXPECT_EQ(GetCardFavorLevel(1, 4), 0);
  EXPECT_EQ(GetCardFavorLevel(1, 20), 2);
  EXPECT_EQ(GetCardFavorLevel(999, 20), 0);
  EXPECT_EQ(GetCardFavorLevelExpGauge(1, 0, 1), 0.2f);
  EXPECT_EQ(GetRemainCardFavorToMaxLevel(entry), 14);
  EXPECT_FALSE(IsCardOpenTerms_Favor(entry));
  // The level noted in the entry decides, not its experience, which is still 6.
  entry.FavorLevel = 2;
  EXPECT_TRUE(IsCardOpenTerms_Favor(entry));
}

TEST_F(EquipmentGrowth, isDescribed) {
  const OpenTexts texts({{1, "{0}/{1}"}, {2, "{0}/{1}/{2}"}, {3, "main {0}/{1}/{2}"}});
  addOption(10, 20, 2.5f);
  addOption(11, 100000, 0.1f);
  auto& weapon = row(table->Weapons, 1);
  weapon.SkillEffectDesc = 1;
  weapon.WpnAddBOSetID1 = 10;
  weapon.WpnAddBOSetID2 = 99;
  EXPECT_EQ(GetWeaponSkillDesc(weapon, 1), "20/0");
  // Each level above the first adds the growth once, 20 + 2.5. Option set 99 doesn't exist and
  // reads as 0.
  EXPECT_EQ(GetWeaponSkillDesc(weapon, 2), "22.5/0");

  auto& card = row(table->Cards, 1);
  card.SkillEffectDesc = 2;
  card.MainSkillEffectDesc = 3;
  card.SptAddBOSetID1 = card.SptMainBOSetID2 = 10;
  card.SptAddBOSetID2 = 11;
  card.SptSvrOptValue = card.SptSvrMainOptValue = 5;
  card.SptSvrOptIncValue = card.SptSvrMainOptIncValue = 1.5f;
  EXPECT_EQ(GetCardSubSkillDesc(card, 1), "20/100000/5");
  // Two steps above level 1: 20 + 2 * 2.5, 100000 + 2 * 0.1 and 5 + 2 * 1.5. Large numbers must be
  // written out with their fraction.
  EXPECT_EQ(GetCardSubSkillDesc(card, 3), "25/100000.2/8");
  // The main skill counts from 0, so here 0 gives the plain values. Its first option set isn't
  // given and reads as 0.
  EXPECT_EQ(GetCardMainSkillDesc(card, 0), "main 0/20/5");
  EXPECT_EQ(GetCardMainSkillDesc(card, 1), "main 0/22.5/6.5");
}

TEST_F(EquipmentGrowth, countsCardsForStages) {
  const Shared<CharData> hero = addChar(1, 7);
  addCard(11, 1)->Type = 2;
  hero->EquipCard = {0, 11, 0};
  EXPECT_TRUE(GetCardCondiCheck(hero, eSTAGE_CONDI::PROTECT_CARD_CNT, 1));
  EXPECT_FALSE(GetCardCondiCheck(hero, eSTAGE_CONDI::PROTECT_CARD_CNT, 2));
  // A demand of 0 is met without any such card, but a kind that counts no cards fails even with 0.
  EXPECT_TRUE(GetCardCondiCheck(hero, eSTAGE_CONDI::ASSIST_CARD_CNT, 0));
  EXPECT_FALSE(GetCardCondiCheck(hero, eSTAGE_CONDI::NONE, 0));
  EXPECT_FALSE(GetCardCondiCheck(nullptr, eSTAGE_CONDI::ASSIST_CARD_CNT, 0));
  EXPECT_EQ(GetCardTypeSpriteName(eSTAGE_CONDI::PROTECT_CARD_CNT), "SupporterType_2");
  EXPECT_EQ(GetCardTypeSpriteName(eSTAGE_CONDI::NOT_CHECK_CONDI), "");
  EXPECT_FALSE(IsMaxSkillLevelCardAll(1));
  store().CardList[0]->SkillLv = config->CardMaxSkillLevel;
  EXPECT_TRUE(IsMaxSkillLevelCardAll(1));
}

// --- Gems of weapons

class WeaponGems : public EquipmentGrowth {
 protected:
  void SetUp() override {
    EquipmentGrowth::SetUp();
    config->WeaponGradeSlot = {0, 0, 0, 2};
    config->WeaponGradeSlotWakeInc = {0, 0, 0, 1};
    row(table->Gems, 2).Grade = 2;
    weapon = addWeapon(1, 1);
    weapon->Wake = 1;  // three open slots
  }
  Shared<WeaponData> weapon;
};

TEST_F(WeaponGems, areChosenBestFirst) {
  GemData::SortUp = true;
  addGem(101, 1);
  addGem(102, 2);
  addGem(103, 1)->Level = 9;
  addGem(104, 2);
  addWeapon(2, 1)->SlotGemUID = {104, 0, 0, 0};
  weapon->SlotGemUID = {999, 101, 0, 888};  // two of them were sold
  std::vector<int64_t> gems;
  std::vector<int32_t> slots;
  // Slots 0 and 2 are free, as 999 no longer exists and slot 3 isn't open. Gem 102 comes first by
  // grade, 103 next by level; 101 is already in place and 104 sits in another weapon.
  EXPECT_EQ(GetGemAutoEpuipList(*weapon, gems, slots), 2);
  EXPECT_EQ(gems, (std::vector<int64_t>{102, 103}));
  EXPECT_EQ(slots, (std::vector<int32_t>{0, 2}));

  gems = {102};
  slots.clear();
  // The count returned can exceed the slots filled in: 2 here against a single slot.
  EXPECT_EQ(GetGemAutoEpuipList(*weapon, gems, slots), 2) << "one was chosen before";
  EXPECT_EQ(slots, std::vector<int32_t>{0}) << "no further gem is free";

  EXPECT_EQ(IsWeaponEquipGemCount(1), 3);
  // Unlike the automatic choice, this takes a slot with a sold gem's UID as filled, so it passes
  // over slot 0.
  EXPECT_EQ(GetGemEmptySlotIdx(*weapon), 2);
  weapon->SlotGemUID = {101, 102, 103, 0};
  // Slot 3 is empty but not open at this wake.
  EXPECT_EQ(GetGemEmptySlotIdx(*weapon), -1);
  EXPECT_EQ(GetGemAutoEpuipList(*weapon, gems, slots), 0);
}

TEST_F(WeaponGems, beyondTheOpenSlotsDontCount) {
  // Only the fourth slot holds a UID, and it opens with the second awakening, 2 + 2 * 1 = 4.
  weapon->SlotGemUID = {0, 0, 0, 5};
  EXPECT_TRUE(IsWeaponGemSlotAllEmpty(*weapon));
  weapon->Wake = 2;
  EXPECT_FALSE(IsWeaponGemSlotAllEmpty(*weapon));
  weapon->Wake = 200;  // more slots than a weapon has
  // The count of open slots has to stop at the four that exist, or the search would run past the
  // array.
  EXPECT_EQ(GetGemEmptySlotIdx(*weapon), 0);
}

TEST_F(WeaponGems, areFreeUnlessAMainWeaponHoldsThem) {
  addGem(101, 1);
  weapon->SlotGemUID = {101, 0, 0, 0};
  const Shared<CharData> hero = addChar(1, 7);
  hero->EquipWeapon2UID = 1;
  // The weapon is only the second one of the character here, which leaves its gem free.
  EXPECT_TRUE(IsGemLevelUp());
  hero->EquipWeaponUID = 1;
  EXPECT_FALSE(IsGemLevelUp());
}

TEST_F(WeaponGems, areAwakenedAndGetNewOptions) {
  config->GemMaxLevel = 10;
  config->GemMaxWake = 4;
  row(table->Gems, 1).WakeReqGroup = 20;
  row(table->Gems, 1).OptResetReqGroup = 21;
  // Awakening from wake 3 asks for two of item 9, new options for one.
  require(20, 3, 9, 2);
  require(21, 0, 9, 1);
  const Shared<GemData> gem = addGem(101, 1);
  gem->Wake = 3;
  gem->Level = 9;
  // Level 9 is one short of the limit. The flag says whether the materials are checked as well.
  EXPECT_FALSE(IsGemWakeUp(*gem, false));
  gem->Level = 10;
  EXPECT_TRUE(IsGemWakeUp(*gem, false));
  hold(9, 1);
  // One item is too little for awakening but enough for new options; the second one held below
  // makes up the two.
  EXPECT_FALSE(IsGemWakeUp(*gem, true));
  EXPECT_TRUE(IsGemOptChange(*gem));
  hold(9, 1);
  EXPECT_TRUE(IsGemWakeUp(*gem, true));
  gem->Wake = 4;
  EXPECT_FALSE(IsGemWakeUp(*gem, false));
  // At the last awakening only the options can still change, and their cost is found under level 0
  // whatever the wake.
  EXPECT_TRUE(IsGemOptChange(*gem));
}
