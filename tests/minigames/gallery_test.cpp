/*
 * Plays the throwing game of stage 502 in the whole program, after testing its timetable by
 * itself. Apart from the last test, the games start with an empty timetable and throw their own
 * rows through the manager, then wait with until for what follows. Points come from shots or
 * straight from AddScore, and moving ProgressTime to the end flag closes a game early. The last
 * test keeps the real timetable and shoots at whatever comes.
 */
#include "battle/hud/GameUIManager.h"
#include "battle/player/Player.h"
#include "minigames/gallery/ThrowingManager.h"
#include "minigames/gallery/UIShootingModePanel.h"
#include "minigames/gallery/WorldThrowShooting.h"
#include "minigames/mini_game.h"

namespace {

using Row = ThrowTimetable::Row;

// Rows 2 to 4 share a time, yet a call of Step hands out one row at most. The others follow on
// later calls, even when these add no time.
TEST(ThrowTimetable, ThrowsOneAFrameAndBeginsAnewAfterAMiss) {
  ThrowTimetable table(
      {{.ID = 1, .Time = 0.5f}, {.ID = 2, .Time = 2}, {.ID = 3, .Time = 2}, {.ID = 4, .Time = 2}});
  // 0 means that no row is due, so no row here may have it as its ID.
  const auto next = [&](float seconds) {
    const Row* row = table.Step(seconds);
    return row ? row->ID : 0;
  };
  EXPECT_EQ(next(0.4f), 0);
  // 0.4 + 0.2 = 0.6 is past the first row's 0.5.
  EXPECT_EQ(next(0.2f), 1);
  EXPECT_EQ(next(1.5f), 2);
  EXPECT_EQ(next(0.01f), 3);
  // Restart goes back to the first row and adds a second of delay. That row is now due at 0.5 + 1
  // = 1.5, so 1.4 is too early and 1.6 late enough.
  table.Restart();
  EXPECT_EQ(next(1.4f), 0);
  EXPECT_EQ(next(0.2f), 1) << "a second later than at first";
  EXPECT_EQ(next(9), 2);
  EXPECT_EQ(next(0), 3);
  EXPECT_EQ(next(0), 4);
  EXPECT_EQ(next(9), 0);
}

class ShootingGallery : public MiniGameTest {
 protected:
  void start(const std::function<void()>& before = [] {}) {
    enter(502, before);
    ASSERT_TRUE(until([] { return gallery() && panel().isShown(); }));
  }
  // Nothing is thrown but by the test.
  void startAlone(const std::function<void()>& before = [] {}) {
    start(before);
    throws().timetable = {};
    // The clock has to run before a test throws something or sets the time.
    ASSERT_TRUE(until([] { return gallery()->ProgressTime > 0; }));
  }
  static WorldThrowShooting* gallery() { return dynamic_cast<WorldThrowShooting*>(World::Instance()); }
  static ThrowingManager& throws() { return *ThrowingManager::Instance(); }
  static UIShootingModePanel& panel() {
    return *FManager::Current()->GetUI<UIShootingModePanel>("ShootingModePanel");
  }
  static void letTimePass() { gallery()->ProgressTime = throws()._EndTimeFlag; }
  static int32_t flying() {
    return static_cast<int32_t>(std::ranges::count_if(scenes::findAll<ThrowObj>(), &ThrowObj::IsThrowing));
  }
  // A side is fired only while its scope has a target, since a shot at nothing turns the hero and
  // makes that side rest.
  static void shootWhatIsAimedAt() {
    if (panel().kLeftScope->kThrowScope->IsTrigger()) panel().OnClick_BtnLeftShootingBtn();
    if (panel().kRightScope->kThrowScope->IsTrigger()) panel().OnClick_BtnRightShootingBtn();
  }
  static constexpr int32_t kQualify = 6000;
  const Row balloon{.MoveSpeed = 3,
                    .ModelPb = "ThrownBalloon",
                    .Score = 100,
                    .TagetPattern = "T_1",
                    .Hitsnd = "Gallery/GalleryPop"};
};

// --- Its end

TEST_F(ShootingGallery, IsWonWithJustEnoughByALentHero) {
  std::vector<int64_t> before;
  startAlone([&] {
    takeAway(3);
    // Taken when the hero is gone but the game hasn't begun, so a lent hero that slipped into the
    // account would show as a difference.
    before = listed();
  });
  ASSERT_TRUE(gallery()->Player) << "Dorvane comes all the same";
  EXPECT_EQ(listed(), before);
  // 5,900 points leave exactly one balloon of 100 to go.
  panel().AddScore({}, kQualify - 100, 1);
  const int64_t gold = owned(eGOODSTYPE::GOLD), cash = owned(eGOODSTYPE::CASH);

  Row waiting = balloon;
  waiting.MoveSpeed = -1;
  waiting.ThrowAniType = 2;
  throws().ShotThrowObj(balloon);
  throws().ShotThrowObj(waiting);
  letTimePass();
  ASSERT_TRUE(until([] { return panel().kLeftScope->kThrowScope->IsTrigger(); }));
  EXPECT_FALSE(gallery()->IsEndGame) << "what flies still counts";
  panel().OnClick_BtnLeftShootingBtn();
  EXPECT_EQ(panel().CurrentScore(), kQualify);
  ASSERT_TRUE(until([] { return gallery()->IsEndGame; })) << "nobody waits for the one that was only shown";
  // The game is over, so this press must open no pause.
  panel().OnBtnPause();
  ASSERT_TRUE(until(result));
  EXPECT_FALSE(FManager::Current()->IsActiveUI("GamePausePopup"));
  EXPECT_TRUE(result()->kSuccess->activeSelf());
  EXPECT_GT(owned(eGOODSTYPE::CASH), cash);
  EXPECT_EQ(GameSupport::GetNextSpecialModeStage()->ID, 501) << "the games take turns";
  frames(200);
  EXPECT_EQ(result()->kScoreLabel->text(), "6,000");
  EXPECT_EQ(result()->kGoldLabel->text(), fillIn("x{0}", owned(eGOODSTYPE::GOLD) - gold))
      << "boxes hold gold, too";
  EXPECT_EQ(result()->kCashLabel->text(), fillIn("x{0}", owned(eGOODSTYPE::CASH) - cash)) << "missions, too";
  FManager::Current()->OnEscape();
  EXPECT_TRUE(until(isBack));
}

TEST_F(ShootingGallery, IsLostByOneTarget) {
  startAlone();
  const int64_t gold = owned(eGOODSTYPE::GOLD);
  // 5,900 of 6,000 is one balloon short, and a lost game pays no gold.
  panel().AddScore({}, kQualify - 100, 1);
  letTimePass();
  ASSERT_TRUE(until(result));
  EXPECT_TRUE(result()->kFailed->activeSelf());
  EXPECT_FALSE(result()->kSuccess->activeSelf());
  EXPECT_EQ(owned(eGOODSTYPE::GOLD), gold);
}

// --- Throwing and shooting

TEST_F(ShootingGallery, HitsAllInTheRingAndRestsAfterAShotAtNothing) {
  startAlone();
  // Two equal rows fly alike, so both are in the ring when it triggers, and one shot brings 2 *
  // 100.
  throws().ShotThrowObj(balloon);
  throws().ShotThrowObj(balloon);
  ASSERT_TRUE(until([] { return panel().kLeftScope->kThrowScope->IsTrigger(); }));
  panel().OnClick_BtnLeftShootingBtn();
  EXPECT_EQ(panel().CurrentScore(), 200);
  EXPECT_EQ(flying(), 0);
  const auto* points = panel().kScoreHUDRootObj->getInChildren<UIScoreText>();
  EXPECT_NEAR(points->object()->position().x, panel().kLeftScope->object()->position().x, 80);

  // Adding 0.5 rounds the heading, so 89.9 reads as 90.
  const auto yaw = [] { return toInt(gallery()->Player->object()->worldRotation().toEuler().y + 0.5f); };
  // Ahead is 90. A shot at nothing turns the hero by 45, to 135 for the right and 45 for the left.
  // The hit before this caused no rest, or the left shot below wouldn't turn him.
  panel().OnClick_BtnRightShootingBtn();
  EXPECT_EQ(yaw(), 135);
  panel().OnClick_BtnLeftShootingBtn();
  EXPECT_EQ(yaw(), 45) << "each side rests alone";
  // The right side still rests, so this press does nothing. It works again once the hero is back
  // at 90.
  panel().OnClick_BtnRightShootingBtn();
  EXPECT_EQ(yaw(), 45);
  ASSERT_TRUE(until([&] { return yaw() == 90; }));
  panel().OnClick_BtnRightShootingBtn();
  EXPECT_EQ(yaw(), 135);
}

TEST_F(ShootingGallery, HasTenTargetsOfEachModelAndGoesOnWithoutUnknownOnes) {
  startAlone();
  for (int32_t i = 0; i < 12; ++i) throws().ShotThrowObj(balloon);
  EXPECT_EQ(flying(), 10);
  Row unknown = balloon;
  unknown.TagetPattern = "T_99";
  throws().ShotThrowObj(unknown);
  unknown = balloon;
  unknown.ModelPb = "Nothing";
  throws().ShotThrowObj(unknown);
  EXPECT_EQ(flying(), 10);

  // Losing the focus pauses the game and escape resumes it. The balloons then fly out unshot and
  // bring no points.
  GameUIManager::Instance()->onFocus(false);
  const auto place = [] { return scenes::findOfType<ThrowObj>()->object()->worldPosition(); };
  const Vec3 held = place();
  frames(30);
  EXPECT_EQ(place(), held) << "the game waits for whoever is called away";
  GameUIManager::Instance()->OnEscape();
  ASSERT_TRUE(until([] { return flying() == 0; }));
  EXPECT_EQ(panel().CurrentScore(), 0);
}

TEST_F(ShootingGallery, CanBePlayedWithoutAMiss) {
  start();
  // Rows without a positive speed add nothing to the best possible score, so they are left out of
  // the sum.
  int32_t all = 0;
  for (const Row& row : throws().timetable.Rows())
    if (row.MoveSpeed > 0) all += row.Score;
  while (!gallery()->IsEndGame) {
    frames(1);
    shootWhatIsAimedAt();
  }
  EXPECT_EQ(panel().CurrentScore(), all);
}

}  // namespace
