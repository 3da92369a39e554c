// Every skill of every hero, with the game's own content: it comes to its end, pressed again or cancelled,
// and leaves nothing behind: the hero is seen, can be hit and obeys every button.

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/action_params.h"
#include "battle/player/InputController.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "dev/TestScene.h"
#include "engine/object/scenes.h"
#include "support/whole_program.h"

namespace {

class AllSkills : public WholeProgramTest, public testing::WithParamInterface<int32_t> {
 protected:
  // Null until there is a world with a hero in it. The other helpers don't check, so a test has to
  // wait for him first. He is looked up at each call, so no pointer to him is kept across a new
  // fight.
  static Player* hero() { return World::Instance() ? World::Instance()->Player.get() : nullptr; }
  static bool isAtRest() {
    const ActionBase* doing = hero()->actionSystem->peek();
    return !doing || !doing->isPlaying || doing->actionCommand == eActionCommand::Idle;
  }
  static ActionParamPtr evade() {
    const auto param = std::make_shared<ActionParamExtreamEvade>();
    param->AniEvade = eAnimation::Dash;
    return param;
  }
  // A new fight, so that nobody has to wait for it.
  ActionSelectSkillBase* begin(int32_t id) {
    // The choice of skills has to be set before the fight starts again, and the skill is looked up
    // only after 60 frames in the new one.
    fight->SelectSkillIds = {id};
    fight->Again();
    frames(60);
    auto* skill = hero()->actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(id);
    const bool isEvade = skill->actionCommand == eActionCommand::ExtreamEvade;
    // Comparing with the skill itself also catches another action that has answered the same
    // command.
    EXPECT_EQ(hero()->CommandAction(skill->actionCommand, isEvade ? evade() : nullptr), skill);
    EXPECT_TRUE(skill->isPlaying);
    return skill;
  }
  // The action comes to rest first, and the dash and evade flags may outlast it, so both are
  // waited for before the rest is checked.
  void isAsBefore() {
    EXPECT_TRUE(until(isAtRest));
    EXPECT_TRUE(until([] { return !hero()->ContinuingDash && !hero()->ExtreamEvading; }));
    EXPECT_TRUE(hero()->IsShowMesh);
    EXPECT_FALSE(hero()->TemporaryInvincible);
    EXPECT_EQ(hero()->Input->lockedButtons, 0);
    EXPECT_FALSE(hero()->Input->isPause);
  }
  TestScene* fight = nullptr;
};

TEST_P(AllSkills, EndAndLeaveNothingBehind) {
  beginAt("BattleTest");
  ASSERT_TRUE(until([] { return hero() != nullptr; }));
  fight = scenes::findOfType<TestScene>();
  fight->PlayerTableId = GetParam();
  int32_t skills = 0;
  for (const auto& row : Rows().CharacterSkillPassives.rows()) {
    if (row.CharacterID != GetParam() || row.Type != 2 || row.SkillAction.empty()) continue;
    SCOPED_TRACE(fillIn("{0} {1}", row.ID, row.SkillAction));
    ActionSelectSkillBase* skill = begin(row.ID);
    // Eight presses at most, twelve frames apart. A skill may end during those frames, so it is
    // asked again before the press.
    for (int32_t press = 0; press < 8 && skill->isPlaying; ++press) {
      frames(12);
      if (skill->isPlaying) skill->OnUpdating(nullptr);
    }
    for (int32_t i = 0; i < 600 && !isAtRest(); ++i) frames(1);
    if (!isAtRest()) hero()->CommandAction(eActionCommand::Defence);  // a stream goes on until then
    isAsBefore();

    begin(row.ID);
    frames(10);
    hero()->actionSystem->CancelCurrentAction();
    isAsBefore();
    ++skills;
  }
  // Without this, a hero with no matching rows would pass untested.
  EXPECT_GE(skills, 8);
}

// The upper end is left out, so these are the heroes 1 to 19.
INSTANTIATE_TEST_SUITE_P(Heroes, AllSkills, testing::Range(1, 20));

}  // namespace
