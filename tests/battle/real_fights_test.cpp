// What rows of the game promise, in real fights: further actions that skills and weapons bring, and the
// scenes of bosses.

#include <set>

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/action_params.h"
#include "battle/enemy/Enemy.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "dev/TestScene.h"
#include "engine/object/scenes.h"
#include "screens/Director.h"
#include "support/whole_program.h"

namespace {

// Runs the whole program in its battle test scene. A test picks heroes, skills, weapons or enemies
// through the fields of fight, and Again() starts the battle with them.
class RealFights : public WholeProgramTest {
 protected:
  void begin() {
    beginAt("BattleTest");
    // The hero appears some time after the scene is asked for, so fight is looked up only once he
    // is there.
    ASSERT_TRUE(until([] { return hero() != nullptr; }));
    fight = scenes::findOfType<TestScene>();
  }
  // Looked up afresh at each use, so no pointer is kept across Again(); null while there is no
  // world.
  static Player* hero() { return World::Instance() ? World::Instance()->Player.get() : nullptr; }

  TestScene* fight = nullptr;
};

TEST_F(RealFights, SkillsAndWeaponsAddTheirActions) {
  begin();
  const struct {
    int32_t hero, skill, weapon;  // the hero's weapon of that number; 0: the skill itself brings it
  } cases[] = {{1, 1230, 0}, {2, 201, 0},  {2, 2220, 3},  {4, 4240, 0},  {5, 501, 2},
               {5, 5210, 1}, {9, 9220, 2}, {10, 1001, 0}, {10, 1001, 1}, {12, 12250, 0}};
  for (const auto& [who, id, weapon] : cases) {
    SCOPED_TRACE(fillIn("skill {0} with weapon {1}", id, weapon));
    fight->PlayerTableId = who;
    fight->SelectSkillIds = {id};
    // A skill that needs no certain weapon has 0 here, but the hero still gets one, number 1.
    fight->WeaponDatas = {{.TableId = std::max(weapon, 1)}};
    fight->Again();
    frames(60);
    auto* skill = hero()->actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(id);
    ASSERT_TRUE(skill);
    // Plenty, so that the cost does not stand in the way of the skill.
    hero()->curSp = 1000;
    hero()->CommandAction(skill->actionCommand);
    // Skills that set it at once skip the loop; the others get up to 30 times 6 frames.
    for (int32_t i = 0; i < 30 && !skill->SetAddAction; ++i) {  // a charge brings it when it is let go
      frames(6);
      skill->OnUpdating(nullptr);
    }
    EXPECT_TRUE(skill->SetAddAction);
  }
}

TEST_F(RealFights, EachPerfectEvadeOfMirenneCallsAnotherAnimal) {
  begin();
  fight->PlayerTableId = 2;
  fight->SelectSkillIds = {2260};
  fight->Again();
  frames(60);
  auto* skill = hero()->actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(2260);
  ASSERT_TRUE(skill);
  for (int32_t i = 0; i < 3; ++i) {
    const auto evade = std::make_shared<ActionParamExtreamEvade>();
    evade->AniEvade = eAnimation::Dash;
    // Overrides the cool time, since the three uses come only 90 frames apart. The evade itself is
    // not acted out but handed over as a parameter.
    skill->PossibleToUse = true;
    ASSERT_EQ(hero()->CommandAction(skill->actionCommand, evade), skill);
    frames(90);
  }
  // A set counts an animal that came twice only once, so 3 kinds from 3 uses means that none was
  // repeated.
  std::set<int32_t> kinds;
  for (const Unit* animal : World::Instance()->ListPlayerSummons) kinds.insert(animal->tableId);
  EXPECT_EQ(kinds.size(), 3u);
}

TEST_F(RealFights, BossesComeAndGoWithAScene) {
  begin();
  const auto scene = [this](const char* which) {
    // Waiting for the start comes first, because before the scene begins nothing is playing and
    // the second wait would be over at once.
    EXPECT_TRUE(until([] { return Director::IsPlaying(); })) << which;
    EXPECT_TRUE(until([] { return !Director::IsPlaying(); })) << which;
  };
  int32_t bosses = 0;
  for (const auto& row : account().GameClientTable->Monsters.rows()) {
    if (row.BossAppear.empty()) continue;
    SCOPED_TRACE(row.ModelPb);
    fight->EnemyTableId = {row.ID};
    fight->Again();
    ASSERT_TRUE(World::Instance()->Boss);
    World::Instance()->Boss->CommandAction(eActionCommand::Appear);
    scene("its entrance");
    while (Enemy* boss = World::Instance()->Boss) {
      boss->curHp = 0;
      boss->CommandAction(eActionCommand::Die);
      scene("its end");
      // The same boss still in place means that the fight is over; another one is its second form,
      // which is beaten in the next round.
      if (World::Instance()->Boss == boss) break;
      frames(30);
      EXPECT_TRUE(World::Instance()->Boss->IsActivate()) << "its second form goes on";
    }
    ++bosses;
  }
  // Without this the test would pass if no row had an entrance at all.
  EXPECT_GE(bosses, 5);
}

}  // namespace
