/*
 * Checks how far a character can grow in level, grade, favour and skills, and which character
 * counts as chosen. The tests change hero directly; it is the same object that the store holds, so
 * lookups by uid see the changes. Where a check takes a flag, false asks whether a step is open
 * and true whether it can be paid for as well.
 */
#include "rules/character_growth.h"

#include "engine/store/settings.h"
#include "rules/growth_checks.h"
#include "support/rules.h"

using namespace GameSupport;

class CharacterGrowth : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    // The index is the grade, so grade 5 ends at level 50 and grade 7 lies beyond the list.
    config->CharMaxLevel = {0, 10, 20, 30, 40, 50, 60};
    config->CharMaxGrade = 6;
    config->CharStartAwakenGrade = 5;
    config->CharSkillSlotLimitLevel = {1, 10, 20, 30};
    hero = addChar(1, 7);
  }
  Shared<CharData> hero;
};

TEST_F(CharacterGrowth, endsAtTheGradesLevel) {
  const struct {
    int32_t level, grade;
    bool isMax, canAwaken;
  } cases[] = {{40, 4, true, false}, {49, 5, false, false}, {50, 5, true, true}, {51, 5, true, true}};
  for (const auto& [level, grade, isMax, canAwaken] : cases) {
    EXPECT_EQ(IsMaxCharLevel(level, grade), isMax) << level;
    EXPECT_EQ(IsPossibleToCharAwaken(level, grade), canAwaken) << level;
  }
  EXPECT_EQ(GetCharMaxLevel(7), 0) << "a grade that the configuration doesn't know";

  addCurve(1000, 1, {10, 20, 30, 40});
  config->CharLevelUpGroup = 1000;
  config->CharMaxLevel[1] = 3;
  EXPECT_EQ(GetCharacterExpLevel(35, 1), 4) << "the curve goes on beyond the grade";
  // At 40 the curve is used up, and the answer falls back to the grade's maximum of 3, lower than
  // the 4 for 35.
  EXPECT_EQ(GetCharacterExpLevel(40, 1), 3);
  EXPECT_EQ(GetRemainCharExpToMaxLevel(15, 1), 5);
  EXPECT_EQ(GetCharacterLevelExpGauge(2, 1, 15), 0.5f);
  // By the curve this would be (25 - 20) / (30 - 20) = 0.5, but the grade's last level shows a
  // full gauge.
  EXPECT_EQ(GetCharacterLevelExpGauge(3, 1, 25), 1.0f);
}

TEST_F(CharacterGrowth, opensFavourByLevelOrFavour) {
  config->CharOpenTermsLevel = 70;
  config->CharOpenTermsPreference = 5;
  hero->Level = 69;
  hero->FavorLevel = 4;
  EXPECT_FALSE(IsCharOpenTerms_Favor(*hero));
  hero->FavorLevel = 5;
  EXPECT_TRUE(IsCharOpenTerms_Favor(*hero));
}

// The main card is of type 2, the second slot empty, the third one of type 1.
TEST_F(CharacterGrowth, letsSkillsAskForCards) {
  addCard(11, 1)->Type = 2;
  addCard(12, 2)->Type = 1;
  // Here the slots hold uids that lead to cards in the store. The copy below holds table ids and
  // gets its cards passed slot by slot, and both ways must give the same answer.
  hero->EquipCard = {11, 0, 12};
  CharData other = *hero;
  other.EquipCard = {1, 0, 2};  // table ids
  const SharedList<CardData> othersCards{store().CardList[0], nullptr, store().CardList[1]};
  const struct {
    int32_t type, value;
    bool works;
  } cases[] = {{0, 0, false}, {1, 0, true},  {1, 1, true}, {1, 2, false}, {3, 1, false}, {4, 0, false},
               {5, 9, true},  {6, 0, false}, {7, 2, true}, {7, 3, false}, {8, 0, false}};
  for (const auto& [type, value, works] : cases) {
    GameTable::CharacterSkillPassive::Param skill;
    skill.CondType = type;
    skill.CondValue = value;
    EXPECT_EQ(IsCharSkillCond(*hero, skill), works) << type << ", " << value;
    EXPECT_EQ(IsCharSkillCondWithTableData(other, othersCards, skill), works) << type << ", " << value;
  }
}

TEST_F(CharacterGrowth, freesTheFourthSlot) {
  hero->TableID = 12;
  const auto check = [&](int32_t skill) {
    hero->EquipSkill[3] = skill;
    return GetCharLastSkillSlotCheck(*hero);
  };
  // Without Buff_SkillSlot a filled slot gives true and an empty one false. With the buff 12001
  // may stay, but 12301 still gives true.
  EXPECT_FALSE(check(0));
  EXPECT_TRUE(check(12001));
  addBuff(1, eBuffEffectType::Buff_SkillSlot, 0, 60);
  EXPECT_FALSE(check(12001));
  EXPECT_TRUE(check(12301));
}

TEST_F(CharacterGrowth, isAboutTheChosenOne) {
  const Shared<CharData> second = addChar(2, 8);
  // As long as SeleteCharUID is untouched, the main character is the answer. Setting it to 0, as
  // below, gives no character and no such fallback.
  store().UserData->MainCharUID = 2;
  EXPECT_EQ(GetGameSeleteCharUID(), second);
  store().SeleteCharUID = 1;
  EXPECT_EQ(GetGameSeleteCharUID(), hero);
  store().SeleteCharUID = 0;
  EXPECT_EQ(GetGameSeleteCharUID(), nullptr);
  EXPECT_EQ(GetCharDataByUidOrNull(0), nullptr);
  EXPECT_EQ(GetGameSeleteTableId(8), second);
}

TEST_F(CharacterGrowth, isRaisedInGradeWithMaterials) {
  row(table->Characters, 7).WakeReqGroup = 20;
  // The step up from grade 5 takes 3 of item 9 and 100 gold; holding exactly that much is enough.
  require(20, 5, 9, 3).Gold = 100;
  hero->Grade = 5;
  hero->Level = 49;
  EXPECT_FALSE(IsCharGradeUp(*hero, false));
  hero->Level = 50;
  EXPECT_TRUE(IsCharGradeUp(*hero, false));
  EXPECT_TRUE(IsCharAwakenUp(*hero, false));
  EXPECT_FALSE(IsCharGradeUp(*hero, true));
  hold(9, 3);
  setGold(100);
  EXPECT_TRUE(IsCharGradeUp(*hero, true));
  EXPECT_TRUE(IsCharAwakenUp(*hero, true));
  GrowthChecks checks;
  EXPECT_TRUE(CheckCharData(*hero, checks));
  // Beyond the maximum level the grade can still be raised, but awakening is refused, although
  // IsPossibleToCharAwaken accepts level 51.
  hero->Level = 51;
  EXPECT_TRUE(IsCharGradeUp(*hero, true));
  EXPECT_FALSE(IsCharAwakenUp(*hero, true)) << "only exactly at the highest level";
  // Grade 6 is CharMaxGrade, so even its last level opens no further step.
  hero->Grade = 6;
  hero->Level = 60;
  EXPECT_FALSE(IsCharGradeUp(*hero, false));
}

TEST_F(CharacterGrowth, raisesAndLearnsSkills) {
  const auto addSkill = [&](int32_t id, eCHARSKILLPASSIVETYPE type, int32_t group) {
    auto& skill = row(table->CharacterSkillPassives, id);
    skill.CharacterID = 7;
    skill.Type = toNumber(type);
    skill.ItemReqListID = group;
  };
  addSkill(1, eCHARSKILLPASSIVETYPE::UPGRADE_ULTIMATE, 30);
  addSkill(2, eCHARSKILLPASSIVETYPE::SELECT_NORMAL, 31);
  auto& toRaise = require(30, 1, -1, 0);
  toRaise.LimitLevel = 5;
  toRaise.GoodsValue = 10;
  // Learning is the step from 0 and costs gold here, while raising from level 1 costs 10 skill
  // points and asks for character level 5.
  require(31, 0, -1, 0).Gold = 50;
  hero->Level = 5;
  EXPECT_FALSE(IsCharPassiveSkillUp(*hero, false)) << "there is no step from level 0";
  hero->PassvieList = {std::make_shared<PassiveData>(1, 1)};
  EXPECT_TRUE(IsCharPassiveSkillUp(*hero, false));
  EXPECT_FALSE(IsCharPassiveSkillUp(*hero, true));
  hero->PassviePoint = 10;
  EXPECT_TRUE(IsCharPassiveSkillUp(*hero, true));
  hero->Level = 4;
  EXPECT_FALSE(IsCharPassiveSkillUp(*hero, true));

  EXPECT_TRUE(IsCharSkillUp(*hero, false));
  EXPECT_FALSE(IsCharSkillUp(*hero, true));
  setGold(50);
  EXPECT_TRUE(IsCharSkillUp(*hero, true));
  hero->PassvieList.push_back(std::make_shared<PassiveData>(2, 1));
  EXPECT_FALSE(IsCharSkillUp(*hero, true));
}

TEST_F(CharacterGrowth, marksSkillSlotsThatOpened) {
  // Going from level 9 to 21 passes the limits 10 and 20, which marks slots 1 and 2. Slot 0 was
  // open before, and slot 3 needs 30. The 7 in the key is the table id.
  IsCharOpenSkillSlot(*hero, 9, 21);
  for (int32_t slot = 0; slot < 4; ++slot)
    EXPECT_EQ(settings::has(fillIn("UserData_SlotEffect_7_{0}", slot)), slot == 1 || slot == 2) << slot;
  EXPECT_FALSE(IsCharOpenSkillSlot(*hero)) << "its level is still 1";
  hero->Level = 10;
  EXPECT_TRUE(IsCharOpenSkillSlot(*hero));
  // A skill in the slot ends the notice, even though the mark was set and the level is high
  // enough.
  hero->EquipSkill[1] = 5;
  EXPECT_FALSE(IsCharOpenSkillSlot(*hero));
}
