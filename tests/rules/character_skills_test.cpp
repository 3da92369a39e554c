/*
 * Checks how a character's skill rows split into skills to choose, skills to raise and conditions,
 * and how chosen skills of one group exclude each other. The fixture sets up character 7 and a
 * small skill table, and the second test then equips skills from it. The last test leaves that
 * table aside and adds up the points spent on awakened skills from their levels and cost rows.
 */
#include "rules/character_skills.h"

#include "support/rules.h"

using namespace GameSupport;

class CharacterSkills : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    hero = addChar(1, 7);
    // Type 2 marks the skills to choose, 0 the one to raise and 4 the conditions, which name their
    // skill in ParentsID. Row 41 belongs to character 8 and must not turn up for 7.
    table->CharacterSkillPassives.fill(
        {{.ID = 11, .CharacterID = 7, .Slot = 1, .Type = 2, .ParentsID = -1, .GroupID = 3},
         {.ID = 12, .CharacterID = 7, .Slot = 2, .Type = 2, .ParentsID = -1, .GroupID = 3},
         {.ID = 13, .CharacterID = 7, .Slot = 3, .Type = 2, .ParentsID = -1},
         {.ID = 21, .CharacterID = 7, .Slot = 1, .Type = 0, .ParentsID = -1},
         {.ID = 31, .CharacterID = 7, .Type = 4, .ParentsID = 11, .CondType = 7},
         {.ID = 32, .CharacterID = 7, .Type = 4, .ParentsID = 11, .CondType = 6},
         {.ID = 41, .CharacterID = 8, .Slot = 1, .Type = 2, .ParentsID = -1}});
  }
  Shared<CharData> hero;
};

TEST_F(CharacterSkills, AreListedByTheirKind) {
  EXPECT_EQ(SkillsToChoose(7).size(), 3u);
  EXPECT_EQ(SkillToChooseAt(7, 1)->ID, 11);
  EXPECT_EQ(SkillToRaiseAt(7, 1)->ID, 21);
  const auto conditions = SkillConditions(*SkillToChooseAt(7, 1));
  ASSERT_EQ(conditions.size(), 2u);
  EXPECT_EQ(CardTypeOfCondition(*conditions[0]), 0) << "any card";
  EXPECT_EQ(CardTypeOfCondition(*conditions[1]), 3);
}

TEST_F(CharacterSkills, ThatAnswerOneCommandExcludeEachOther) {
  hero->EquipSkill = {11, 0, 0, 13};
  // Skills 11 and 12 share group 3, so 12 in place 1 collides with 11 in place 0.
  EXPECT_EQ(ExcludingSkill(*hero, 1, *SkillToChooseAt(7, 2))->ID, 11);
  EXPECT_EQ(ExcludingSkill(*hero, 0, *SkillToChooseAt(7, 2)), nullptr) << "it takes its place";
  EXPECT_EQ(ExcludingSkill(*hero, 1, *SkillToChooseAt(7, 3)), nullptr) << "a group of 0 is none";
}

TEST_F(CharacterSkills, SharedByAllGiveBackWhatTheyCost) {
  row(table->AwakeSkills, 1).ItemReqListID = row(table->AwakeSkills, 2).ItemReqListID = 300;
  table->ItemReqLists.fill({{.Group = 300, .Level = 0, .GoodsValue = 10},
                            {.Group = 300, .Level = 1, .GoodsValue = 20},
                            {.Group = 300, .Level = 2, .GoodsValue = 30},
                            {.Group = 300, .Level = 3, .GoodsValue = 40}});
  store().UserData->ListAwakenSkillData = {std::make_shared<AwakenSkillInfo>(AwakenSkillInfo{1, 3}),
                                           std::make_shared<AwakenSkillInfo>(AwakenSkillInfo{2, 0})};
  // Level 3 has cost the rows of levels 0 to 2, so 10 + 20 + 30. The 40 would pay for the next
  // level, and the skill at level 0 adds nothing.
  EXPECT_EQ(SpentAwakenPoints(), 60);
}
