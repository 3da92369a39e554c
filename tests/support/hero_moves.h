#pragma once
// A fight in which one hero learns skills, one at a time.
//
//   ActionBase* whirl = learn("ActionHaldisChargeAttack", 1);
//   ASSERT_TRUE(hero->CommandAction(eActionCommand::ChargingAttack));
//   EXPECT_TRUE(isDoing(eActionCommand::ChargingAttack));

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "support/fight_fixture.h"

class HeroTest : public FightTest {
 protected:
  // The player's hero of that class, as the game makes it, with these actions in its template.
  Player* enterAs(const std::string& kind, const std::vector<std::string>& actions,
                  const std::string& bones = R"({"name": "root"})");
};

template <class Hero = Fighter>
class HeroMovesTest : public HeroTest {
 protected:
  using Skill = GameTable::CharacterSkillPassive::Param;

  // The hero may use it whatever was done before.
  ActionSelectSkillBase* learn(const char* action, float value1 = 0, float value2 = 0, float value3 = 0) {
    return learnAs(action, {.Value1 = value1, .Value2 = value2, .Value3 = value3});
  }
  ActionSelectSkillBase* learnAs(const char* action, Skill skill) {
    skill.ID = 5;
    row(table->CharacterSkillPassives, skill.ID) = skill;
    auto* learnt = static_cast<ActionSelectSkillBase*>(hero->object()->add(*ClassInfo::find(action)));
    hero->actionSystem->AddAction(learnt, skill.ID);
    learnt->conditionActionCommand = {};
    return learnt;
  }

  bool isDoing(eActionCommand command) const { return hero->actionSystem->IsCurrentAction(command); }
  static Vec3 placeOf(const Unit* unit) { return unit->object()->worldPosition(); }

  Ref<Hero> hero;
};
