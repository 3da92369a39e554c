/*
 * Checks what a skill does around its action: the values it adds up from table rows, the cool time
 * that blocks it, the battle options it fires and the signal at its end. A bare skill is tied to
 * one command, learn() gives it to a hero with row 5 as its base and any further rows on top, and
 * use() sends the command. The hero notes the events that reach it, which shows which options were
 * fired. The rows are shared and changed in place, so a test alters them before it calls learn().
 */
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;

class Skill : public ActionSelectSkillBase {
  CLASS(Skill, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& rows) override {
    Super::Init(tableId, rows);
    // Set after the base class has read the rows, so that this command holds and use() finds the
    // skill.
    actionCommand = RushAttack;
  }
};
REGISTER_CLASS(Skill)

class Hearer : public Fighter {
  CLASS(Hearer, Fighter)
  std::vector<eEventType> heard;
  bool OnEvent(BaseEvent& evt) override {
    // Noted before the fighter handles it, so the list keeps the order of arrival whatever the
    // answer is.
    heard.push_back(evt.eventType);
    return Fighter::OnEvent(evt);
  }
};
REGISTER_CLASS(Hearer)

class SelectSkills : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    hero = static_cast<Hearer*>(fighter(eLayer::Player, {}, Hearer::staticClass()));
    row(table->CharacterSkillPassives, 5) = {.ID = 5, .Value1 = 10, .CoolTime = 2, .LastAtkSuperArmor = 1};
    row(table->CharacterSkillPassives, 6) = {.ID = 6, .Value1 = 5, .LastAtkSuperArmor = 2};
  }
  Skill* learn(const SkillRows& more = {}) {
    auto* skill = hero->object()->add<Skill>();
    hero->actionSystem->AddAction(skill, 5, more);
    return skill;
  }
  bool use() { return hero->CommandAction(RushAttack); }

  Ref<Hearer> hero;
};

TEST_F(SelectSkills, AddUpTheirRows) {
  // Value1 adds up, 10 + 5, but the armour does not: the rows say 1 and 2, and the skill ends up
  // with Lv1.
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
  // Together 1.9 s of the 2 s, so the skill is still refused; the 0.14 s below bring it to 2.04 s.
  play(1.8f);
  hero->object()->setActive(true);
  EXPECT_FALSE(use());
  play(0.14f);
  EXPECT_TRUE(use());

  play(0.5f);
  skill->DecreaseSkillCoolTime(0.5f);  // a second less
  // Half a second has passed and one is taken off, so 0.5 s of the 2 s are left: still blocked
  // after 0.4 s, free after 0.6 s.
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
  // 0.25 times (1 + 1) is half of the row's 2 s, which leaves 1 s.
  skill->DecreaseSkillCoolTimeValueRatio = 1;  // twice that
  use();
  EXPECT_EQ(skill->CalcMaxCoolTime, 1);
  play(1.1f);
  EXPECT_TRUE(skill->PossibleToUse);
  world->StageType = eSTAGETYPE::STAGE_TRAINING;
  use();
  EXPECT_EQ(skill->CalcMaxCoolTime, 3) << "whatever its row says";
}

TEST_F(SelectSkills, FireTheirOptionsWhenTheyStart) {
  using enum eEventType;
  client->BattleOptions.fill({
      {.ID = 1, .CheckTimingType = "StartSkill", .BOTarType = "Self", .BOFuncType = "SuperArmor"},
      {.ID = 2, .CheckTimingType = "DuringSkill", .BOTarType = "Self", .BOFuncType = "SpeedUp"},
  });
  const auto set = [](int32_t id) {
    return GameClientTable::BattleOptionSet::Param{
        .ID = id, .BattleOptionID = id, .BOCoolTime = -1, .BORandomStart = 100, .BOBuffDurTime = 4};
  };
  client->BattleOptionSets.fill({set(1), set(2)});
  // The two options come from different rows and different columns, and both have to be found.
  row(table->CharacterSkillPassives, 5).CharAddBOSetID1 = 1;
  row(table->CharacterSkillPassives, 6).CharAddBOSetID2 = 2;
  Skill* skill = learn({table->FindCharacterSkillPassive(6)});
  use();
  EXPECT_EQ(hero->heard, (std::vector{EVENT_BUFF_SUPER_ARMOR, EVENT_BUFF_SPEED_UP}));
  // Adds half of the 4 s to the super armour alone, which makes 6; the other option keeps its 4.
  skill->IncreaseSuperArmorDuration(0.5f);
  EXPECT_EQ(skill->BOCharSkill->GetBattleOptionInfo(1)->duration, 6);
  EXPECT_EQ(skill->BOCharSkill->GetBattleOptionInfo(2)->duration, 4);

  hero->heard.clear();
  skill->StopCoolTime();
  skill->SkipBOExecuteOnStart = true;
  use();
  EXPECT_TRUE(hero->heard.empty()) << "it fires them itself";

  skill->Index = 1;  // further on in a chain than the row's options go
  // Cleared first, so that the check below shows that Init made no new one.
  skill->BOCharSkill = nullptr;
  skill->Init(5, {});
  EXPECT_EQ(skill->BOCharSkill, nullptr);
}

TEST_F(SelectSkills, TellWhenTheyEnd) {
  std::vector<eBOTimingType> fired;
  hero->onOption = [&](eBOTimingType timing) { fired.push_back(timing); };
  Skill* skill = learn();
  use();
  EXPECT_FALSE(skill->IsSkillEnd);
  // A cancelled skill counts as ended but fires no OnSkillEnd; the next use runs its course and
  // does.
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
  // Still the one from the use before.
  EXPECT_EQ(fired.size(), 1u);
}

}  // namespace
