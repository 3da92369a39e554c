#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;

class Skill : public ActionSelectSkillBase {
  CLASS(Skill, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& rows) override {
    Super::Init(tableId, rows);
    actionCommand = RushAttack;
  }
};
REGISTER_CLASS(Skill)

class SelectSkills : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    hero = fighter(eLayer::Player, {});
    row(table->CharacterSkillPassives, 5) = {.ID = 5, .Value1 = 10, .CoolTime = 2, .LastAtkSuperArmor = 1};
    row(table->CharacterSkillPassives, 6) = {.ID = 6, .Value1 = 5, .LastAtkSuperArmor = 2};
  }
  Skill* learn(const SkillRows& more = {}) {
    auto* skill = hero->object()->add<Skill>();
    hero->actionSystem->AddAction(skill, 5, more);
    return skill;
  }
  bool use() { return hero->CommandAction(RushAttack); }

  Ref<Fighter> hero;
};

TEST_F(SelectSkills, AddUpTheirRows) {
  const Skill* skill = learn({table->FindCharacterSkillPassive(6)});
  EXPECT_EQ(skill->GetValue1(), 15);
  EXPECT_EQ(skill->superArmor, Unit::eSuperArmor::Lv1) << "as all with a cool time";
}

TEST_F(SelectSkills, AreFreeAgainAfterTheirCoolTime) {
  Skill* skill = learn();
  EXPECT_TRUE(use());
  play(0.1f);
  EXPECT_FALSE(use());
  hero->object()->setActive(false);  // it counts on while the hero is away
  play(1.8f);
  hero->object()->setActive(true);
  EXPECT_FALSE(use());
  play(0.14f);
  EXPECT_TRUE(use());

  play(0.5f);
  skill->DecreaseSkillCoolTime(0.5f);  // a second less
  play(0.4f);
  EXPECT_FALSE(skill->PossibleToUse);
  play(0.2f);
  EXPECT_TRUE(skill->PossibleToUse);

  use();
  play(0.1f);
  skill->StopCoolTime();
  EXPECT_TRUE(use());
  play(1.5f);
  EXPECT_FALSE(skill->PossibleToUse) << "the stopped one frees nobody";
}

TEST_F(SelectSkills, CoolForLessWhenSomethingShortensIt) {
  Skill* skill = learn();
  skill->DecreaseSkillCoolTimeValue = 0.25f;
  skill->DecreaseSkillCoolTimeValueRatio = 1;  // twice that
  use();
  EXPECT_EQ(skill->CalcMaxCoolTime, 1);
  play(1.1f);
  EXPECT_TRUE(skill->PossibleToUse);
  world->StageType = eSTAGETYPE::STAGE_TRAINING;
  use();
  EXPECT_EQ(skill->CalcMaxCoolTime, 3) << "whatever its row says";
}

TEST_F(SelectSkills, TellWhenTheyEnd) {
  std::vector<eBOTimingType> fired;
  hero->onOption = [&](eBOTimingType timing) { fired.push_back(timing); };
  Skill* skill = learn();
  use();
  EXPECT_FALSE(skill->IsSkillEnd);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_TRUE(skill->IsSkillEnd);
  EXPECT_TRUE(fired.empty());
  skill->StopCoolTime();
  use();
  play(0.1f);
  EXPECT_EQ(fired, std::vector{eBOTimingType::OnSkillEnd});
  skill->StopCoolTime();
  skill->Child = learn();  // in a chain the last one tells
  use();
  play(0.1f);
  EXPECT_EQ(fired.size(), 1u);
}

}  // namespace
