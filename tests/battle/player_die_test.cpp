/*
 * Sends a fighter with an ActionPlayerDie the Die command and checks when the world hears of the
 * death, which cut-scenes run and how fast the unit is animated meanwhile. A second unit, the
 * stage's Player, decides by its life whether the fighter is the last one standing. Time moves
 * through play and playUntil, so a check without either shows what the call before it did.
 */
#include "battle/actions/ActionPlayerDie.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "support/fight_fixture.h"

namespace {

class ListeningWorld : public World {
  CLASS(ListeningWorld, World)
  int32_t deaths = 0;
  void OnEvent(BaseEvent& evt) override { deaths += evt.eventType == eEventType::EVENT_GAME_PLAYER_DEAD; }
};
REGISTER_CLASS(ListeningWorld)

class PlayerDies : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Die, 1.5f);
    unit = fighter(eLayer::Player, {});
    unit->actionSystem->AddAction(unit->object()->add<ActionPlayerDie>());
    stage = create("ListeningWorld")->add<ListeningWorld>();
    stage->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    stage->EnemyMgr = enemies;
    stage->Player = player = create("Player")->add<Player>();
    // Above zero this one still fights on; the tests about the last one set it to 0.
    player->curHp = 10;
    play(0.1f);
  }
  TestCutScene* scene(const char* name) {
    TestCutScene* made = create(name)->add<TestCutScene>();
    unit->AddDirector(name, made);
    return made;
  }
  Fighter* unit = nullptr;
  Player* player = nullptr;
  ListeningWorld* stage = nullptr;
};

TEST_F(PlayerDies, WhileAnotherOneFightsOn) {
  TestCutScene* never = scene("Die");
  ASSERT_TRUE(unit->CommandAction(eActionCommand::Die));
  EXPECT_TRUE(playUntil([&] { return unit->curHp <= 0; }));
  EXPECT_EQ(stage->deaths, 0) << "it still falls";
  EXPECT_TRUE(playUntil([&] { return stage->deaths == 1; }));
  EXPECT_EQ(never->plays, 0);
  EXPECT_EQ(unit->aniEvent->aniSpeed(), 1);
}

TEST_F(PlayerDies, AsTheLastOne) {
  player->curHp = 0;
  TestCutScene *groggy = scene("Groggy"), *die = scene("Die");
  ASSERT_TRUE(unit->CommandAction(eActionCommand::Die));
  EXPECT_TRUE(playUntil([&] { return groggy->plays == 1; }));
  EXPECT_EQ(stage->deaths, 1);
  EXPECT_EQ(die->plays, 0);
  // No time is played before the next check, so the second scene has to begin within this call.
  groggy->ForceQuit(false);
  EXPECT_EQ(die->plays, 1);
  EXPECT_TRUE(unit->actionSystem->peek()->isPlaying);
  die->ForceQuit(false);
  play(0.1f);
  EXPECT_FALSE(unit->actionSystem->peek() && unit->actionSystem->peek()->isPlaying);
  EXPECT_EQ(stage->deaths, 1) << "told once";
}

TEST_F(PlayerDies, FallsOnceWithoutCutScene) {
  player->curHp = unit->curHp = 0;
  ASSERT_TRUE(unit->CommandAction(eActionCommand::Die));
  float fallen = 0;
  // 150 steps of 0.02 are 3 seconds, twice the clip, which leaves room for a second fall to show.
  for (int32_t i = 0; i < 150; ++i) {
    play(0.02f);
    const float frame = unit->aniEvent->GetCurrentFrame();
    ASSERT_GE(frame, fallen) << "it began to fall anew";
    fallen = frame;
  }
  EXPECT_EQ(unit->aniEvent->curAniType, eAnimation::Die);
  // Without this a frame stuck at 0 would pass the loop as well.
  EXPECT_GT(fallen, 40);
}

TEST_F(PlayerDies, UnlessItIsSaved) {
  player->curHp = 0;
  TestCutScene* never = scene("Die");
  ASSERT_TRUE(unit->CommandAction(eActionCommand::Die));
  play(0.5f);
  // The fall is slowed by now, and cancelling must give the speed back.
  EXPECT_LT(unit->aniEvent->aniSpeed(), 1);
  unit->actionSystem->CancelCurrentAction();
  EXPECT_EQ(unit->aniEvent->aniSpeed(), 1);
  play(3);
  EXPECT_EQ(never->plays, 0);
  EXPECT_EQ(stage->deaths, 0);
}

}  // namespace
