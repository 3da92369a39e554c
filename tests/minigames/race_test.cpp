/*
 * Tests the bike race of stage 501 on three levels: BikeRide alone for speed and lanes, the race
 * inside the whole program, and the row of pieces that RaceGameManager lays out. Many race tests
 * switch the track off and put obstacles, ramps or coins ahead of the rider, then wait until
 * lives, coins or height change. Others set the rider just before the goal to get at the end of a
 * race and at what becomes of its result.
 */
#include "battle/hud/GameUIManager.h"
#include "battle/player/Player.h"
#include "core/CurrentGameConfig.h"
#include "core/FManager.h"
#include "dev/Beginner.h"
#include "engine/effect/particle_system.h"
#include "engine/input/input.h"
#include "minigames/mini_game.h"
#include "minigames/race/RaceGameManager.h"
#include "minigames/race/RaceRider.h"
#include "minigames/race/UIBikeRaceModePanel.h"
#include "minigames/race/WorldBike.h"
#include "requests/stages.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

namespace {

// --- Its numbers

void ride(BikeRide& bike, float seconds) {
  // The small allowance keeps rounding errors in the sum from adding one step too many.
  for (float passed = 0; passed < seconds - 0.001f; passed += time::kPhysicsStep)
    bike.Step(time::kPhysicsStep);
}

TEST(BikeRide, GrowsFasterAndKeepsWhatItHad) {
  BikeRide bike;
  bike.Start();
  EXPECT_EQ(bike.kSpeed, 20);
  ride(bike, 2.02f);
  EXPECT_NEAR(bike.kSpeed, 70, 0.1f);
  // Speed grows by about 25 a second for two seconds and by about 2.5 after that: 20 + 50 = 70,
  // then 70 + 44 * 2.5 = 180.
  ride(bike, 44);
  EXPECT_NEAR(bike.kSpeed, 180, 0.3f);
  const float before = bike.kSpeed;

  // A boost holds the speed at 150, even for a bike at 180, and its end brings the old speed back
  // without any growth in between.
  bike.Boost();
  ride(bike, 5);
  EXPECT_EQ(bike.kSpeed, 150) << "also for whoever was faster";
  EXPECT_FALSE(bike.Crash()) << "it breaks through";
  bike.EndBoost();
  EXPECT_EQ(bike.kSpeed, before);
  // 20 seconds at 2.5 would lead to 230, so this reaches the limit of 200.
  ride(bike, 20);
  EXPECT_EQ(bike.kSpeed, 200);

  bike.Land();
  EXPECT_EQ(bike.kSpeed, 200) << "a bump is no ramp";
  EXPECT_TRUE(bike.Crash());
  EXPECT_FALSE(bike.Crash()) << "while it blinks";
  EXPECT_EQ(bike.kSpeed, 20);
  // The second TakeOff must not remember the 200 of the flight as the speed to return to, or Land
  // would give 200 instead of 20.
  bike.TakeOff();
  bike.TakeOff();
  EXPECT_EQ(bike.kSpeed, 200);
  bike.Land();
  EXPECT_EQ(bike.kSpeed, 20);

  // Two boosts overlap here. The first one's end must not cut the second short.
  bike.Boost();
  bike.Boost();
  bike.EndBoost();
  EXPECT_EQ(bike.kSpeed, 150) << "only the last one counts";
}

TEST(BikeRide, ChangesLanesOnceAPress) {
  BikeRide bike;
  bike.kSpeed = 100;  // animations run twice as fast, and so does the way across
  // Steer takes the direction and the time of the press. 0.05 after the last press is too soon to
  // be a new one, 0.2 is enough.
  EXPECT_TRUE(bike.Steer(-1, 0));
  EXPECT_FALSE(bike.Steer(-1, 0.05)) << "the key of the same press";
  bike.BeginSlide(0, 0.5f);
  bike.Slide(0.06f);
  const float between = bike.Slide(0.02f);
  EXPECT_LT(between, 0);
  EXPECT_GT(between, -6);

  EXPECT_TRUE(bike.Steer(1, 0.2));
  bike.BeginSlide(between, 0.5f);
  EXPECT_NEAR(bike.Slide(0.001f), between, 0.2f) << "it goes on from where it is";
  // The slide ends on exactly 0, the middle lane, so no rest of it adds up over many changes.
  EXPECT_EQ(bike.Slide(0.2f), 0);
  EXPECT_FALSE(bike.IsSliding());
  EXPECT_TRUE(bike.Steer(1, 0.5));
  // This press is refused for want of a lane, but its time is kept. That makes the next one, 0.05
  // later, too early.
  EXPECT_FALSE(bike.Steer(1, 0.7)) << "beyond the outer lane";
  EXPECT_FALSE(bike.Steer(-1, 0.75)) << "which counts as a press";
}

// --- The whole race, as it is played

class BikeRace : public MiniGameTest {
 protected:
  void start(const std::function<void()>& before = [] {}) {
    enter(501, before);
    // The world exists before its rider is shown, so both are waited for.
    ASSERT_TRUE(until([] { return race() && race()->kRider && race()->kRider->isShown(); }));
    frames(2);
  }
  // The test says itself what comes.
  static void clearTrack() { scenes::findOfType<RaceGameManager>()->object()->setActive(false); }
  static WorldBike* race() { return dynamic_cast<WorldBike*>(World::Instance()); }
  static UIBikeRaceModePanel& panel() {
    return *FManager::Current()->GetUI<UIBikeRaceModePanel>("BikeRaceModePanel");
  }
  static void putAt(float z) {
    SceneObject& bike = *race()->kRider->object();
    // Keeps the bike in its lane and sets it on the ground.
    bike.setWorldPosition({bike.worldPosition().x, 0, z});
  }
  // Distances count from where the rider is at the moment of the call, its height included.
  static SceneObject* put(const char* name, float ahead, float beside = 0) {
    SceneObject* made = instantiate(assets::loadTemplate("background", name));
    made->setWorldPosition(race()->kRider->object()->worldPosition() + Vec3{beside, 0, ahead});
    return made;
  }
};

TEST_F(BikeRace, PaysEachCoinForEachLifeOnce) {
  start();
  clearTrack();
  EXPECT_EQ(panel().CurHp(), 5);
  const int64_t gold = owned(eGOODSTYPE::GOLD), cash = owned(eGOODSTYPE::CASH);
  put("RaceWallCrates", 4);
  ASSERT_TRUE(until([] { return panel().CurHp() == 4; }));
  // A crash leaves 20, and the speed may have grown a little since.
  EXPECT_LT(race()->kRider->ride.kSpeed, 21);
  frames(30);
  SceneObject* row = put("RaceCoinRow", 3);
  ASSERT_TRUE(until([] { return panel().CurCoins() == 6; }));
  destroy(row);

  account().MaxNormalBoxCount = 0;  // boxes may hold gold, too
  // Just before the goal, so the race ends within moments.
  putAt(2699);
  ASSERT_TRUE(until([] { return race()->IsEndGame; }));
  const float played = race()->ProgressTime;
  EXPECT_GT(played, 0.5f);
  // After the goal a coin, a pause and a press on close must all be without effect. The numbers
  // below are compared with those from the finish.
  panel().AddCoin();
  panel().OnBtnPause();
  panel().OnClickClose();
  ASSERT_TRUE(until(result));
  frames(400);
  EXPECT_EQ(panel().CurCoins(), 6) << "nothing counts behind the goal";
  EXPECT_EQ(race()->ProgressTime, played);
  EXPECT_FALSE(FManager::Current()->IsActiveUI("GamePausePopup"));
  const GameConfig& config = CurrentGameConfig();
  EXPECT_EQ(GameSupport::GetNextSpecialModeStage()->ID, 502) << "the games take turns";
  EXPECT_EQ(owned(eGOODSTYPE::CASH), cash + config.SpecialModeRewardCash + config.StageMissionClearCash);
  // 24 is 6 coins times the 4 lives left. Each adds the rate to the bonus until the limit is
  // reached, and the bonus multiplies 600 gold.
  const float bonus = 1 + std::min(24 * config.StageGoldDropAddRate, config.StageGoldDropAddMaxRate);
  EXPECT_EQ(owned(eGOODSTYPE::GOLD), gold + toInt(600 * bonus));
  EXPECT_EQ(result()->kGoldLabel->text(), fillIn("x{0}", toInt(600 * bonus)));
  EXPECT_EQ(result()->kCashLabel->text(), "x10");

  FManager::Current()->OnEscape();  // as the only button does
  EXPECT_TRUE(until(isBack));
}

TEST_F(BikeRace, FliesOverWhatLiesBehindARamp) {
  start();
  clearTrack();
  RaceRider& rider = *race()->kRider;
  rider.ride.kFirstAccelerationTime = 0;  // the first push would go on over the ramp
  // The crates stand 24 behind the ramp. With all five lives left on landing, the bike must have
  // passed above them.
  put("RaceJump", 3);
  put("RaceWallCrates", 27);
  ASSERT_TRUE(until([&] { return !rider.IsOnGround(); }));
  frames(20);
  EXPECT_GT(rider.object()->worldPosition().y, 1);
  EXPECT_NEAR(race()->Player->object()->worldPosition().y, rider.object()->worldPosition().y, 0.1f);
  // In the air the bike goes at its top speed; landing gives back the slower one from before.
  EXPECT_EQ(rider.ride.kSpeed, rider.ride.kMaxSpeed);
  ASSERT_TRUE(until([&] { return rider.IsOnGround(); }));
  EXPECT_EQ(panel().CurHp(), 5);
  EXPECT_LT(rider.ride.kSpeed, rider.ride.kMaxSpeed);
}

TEST_F(BikeRace, WaitsForWhoIsCalledAway) {
  start();
  clearTrack();
  auto& screens = *GameUIManager::Instance();
  // Held means that neither place nor clock moves for 30 frames. The call before the first pause
  // shows that a running race does fail this check.
  const auto isHeld = [&] {
    const float place = race()->kRider->object()->worldPosition().z, time = race()->ProgressTime;
    frames(30);
    return place == race()->kRider->object()->worldPosition().z && time == race()->ProgressTime;
  };
  EXPECT_FALSE(isHeld());
  for (int32_t i = 0; i < 2; ++i) {
    // The first round pauses by losing the focus, the second by escape. Losing the focus again
    // must leave the pause as it is.
    i == 0 ? screens.onFocus(false) : screens.OnEscape();
    EXPECT_TRUE(screens.IsActiveUI("GamePausePopup"));
    screens.onFocus(false);
    EXPECT_TRUE(isHeld());
    inputSource::key(key::kMouse0, true);
    frames(60);
    inputSource::key(key::kMouse0, false);
    const auto* touch = screens.getInChildren<ParticleSystem>();
    ASSERT_TRUE(touch);
    EXPECT_GT(touch->played(), touch->duration) << "its light doesn't stay on the pause";
    // An arrow pressed during the pause must not change the lane, neither now nor later.
    panel().OnClick_BtnLeftArrowBtn();
    EXPECT_EQ(race()->kRider->ride.Lane(), 0);
    screens.OnEscape();
    EXPECT_FALSE(isHeld());
  }
}

TEST_F(BikeRace, IsLostWithTheLastLifeOfALentHero) {
  std::vector<int64_t> before;
  start([&] {
    takeAway(1);
    before = listed();
  });
  clearTrack();
  ASSERT_TRUE(race()->Player) << "Velsa comes all the same";
  EXPECT_EQ(listed(), before);
  const int64_t gold = owned(eGOODSTYPE::GOLD);
  for (int32_t lives = 5; lives > 0; --lives) {
    // A crash while the bike blinks costs no life, so the blinking is ended before the next
    // barricade.
    race()->kRider->ride.EndBlink();
    put("RaceBarricade", 4);
    ASSERT_TRUE(until([&] { return panel().CurHp() < lives; })) << lives;
  }
  // The race is over with the last life, but the result appears some frames later.
  EXPECT_TRUE(race()->IsEndGame);
  EXPECT_FALSE(result());
  ASSERT_TRUE(until(result));
  EXPECT_TRUE(result()->kFailed->activeSelf());
  EXPECT_FALSE(result()->kSuccess->activeSelf());
  EXPECT_EQ(owned(eGOODSTYPE::GOLD), gold);
}

TEST_F(BikeRace, FindsAWayOutOfEveryTrouble) {
  start();
  account().SeleteCharUID = 0;  // so that the result isn't taken
  putAt(2699);
  // Without a result to show, the player gets a message, and answering it leads home.
  ASSERT_TRUE(until(isAsked));
  EXPECT_FALSE(result());
  answer();
  EXPECT_TRUE(until(isHome)) << "which offers the run again";
}

TEST_F(BikeRace, LeadsHomeWhenTheServerRefusesItsResult) {
  ASSERT_TRUE(goHome());
  const auto& stage = *Rows().FindStage(501);
  // The start is asked for and answered before the stage is entered, so the refusal below concerns
  // the end alone.
  const Request begun = Send_ReqStageStart(stage.ID, account().GetMainCharUID(), 0, false, false, nullptr);
  ASSERT_TRUE(until([&] { return begun.State() == RequestState::Answered; }));
  EnterStage(stage, stage.Scene);
  ASSERT_TRUE(until([] { return race() && race()->kRider && race()->kRider->isShown(); }));
  // Must be set before the goal is reached, since the request for the end follows it.
  server.world.troubles.emplace(GlobalC2S::Common::ReqStageEnd, Trouble::Refuse);
  putAt(2699);
  ASSERT_TRUE(until([] { return race() && race()->IsEndGame; }));
  ASSERT_TRUE(until(isAsked));
  frames(300);
  EXPECT_TRUE(isAsked()) << "nobody has read yet why";
  answer();
  EXPECT_TRUE(until(isHome));
}

TEST_F(BikeRace, DrawsCoinsAndCountsEachOnce) {
  start();
  clearTrack();
  RaceRider& rider = *race()->kRider;
  // With no first push and the speed already at its limit, the bike keeps 200 all the way.
  rider.ride.kFirstAccelerationTime = 0;
  rider.ride.kMaxSpeed = rider.ride.kSpeed = 200;
  rider.kMagnetDistance = 12;
  rider.SetMagnet();
  // The coins lie 3 apart, from 30 to 30 + 199 * 3 = 627 ahead, in turn 4 to the left and right,
  // which is within the magnet's 12.
  for (int32_t i = 0; i < 200; ++i) put("RaceCoin", 30 + static_cast<float>(i) * 3, i % 2 ? 4.0f : -4.0f);
  // 12.5 to the side is just out of reach. This coin must neither move nor count, so the total is
  // 200 and not 201.
  const SceneObject* far = put("RaceCoin", 300, 12.5f);
  const Vec3 kept = far->worldPosition();
  ASSERT_TRUE(until([&] { return rider.object()->worldPosition().z > 700; }));
  EXPECT_EQ(panel().CurCoins(), 200);
  EXPECT_EQ(far->worldPosition(), kept) << "too far away";
}

TEST_F(BikeRace, IsWonByWhoLooksAhead) {
  start();
  // The helper makes one move a frame. As the pieces vary, lives, coins and time get bounds
  // instead of exact numbers.
  for (Beginner somebody(true); !race()->IsEndGame; frames(1)) somebody.play();
  EXPECT_GE(panel().CurHp(), 3) << "whatever pieces were drawn";
  EXPECT_GE(panel().CurCoins(), 100);
  EXPECT_LT(race()->ProgressTime, 70);
}

// --- The track

TEST_F(WholeProgramTest, ARaceNeverRepeatsAPieceUnlessItMust) {
  beginAt("WidgetGallery");
  const auto track = [](std::vector<const char*> names, int32_t count) {
    auto* manager = create("Track")->add<RaceGameManager>();
    for (const char* name : names)
      manager->kLevel_Prefabs.push_back(assets::loadTemplate("background", name));
    manager->kLevelCnt = count;
    // Called twice on purpose: the second call must not add its pieces to the first ones, or there
    // would be 80 instead of 40.
    manager->Init();
    manager->Init();
    return manager;
  };
  const auto& two = track({"RaceCoin", "RaceWallCrates"}, 40)->Levels();
  ASSERT_EQ(two.size(), 40u);
  // With two prefabs, no repeat means that they take strict turns. Pieces stand 250 apart, and the
  // first three are active while the rest are still switched off.
  for (size_t i = 1; i < two.size(); ++i) {
    EXPECT_NE(two[i]->name, two[i - 1]->name);
    EXPECT_NEAR(two[i]->position().z - two[i - 1]->position().z, 250, 0.01f);
    EXPECT_EQ(two[i]->activeSelf(), i < 3);
  }
  EXPECT_GE(two[0]->position().z, 150);
  EXPECT_LE(two[0]->position().z, 200);
  // A single prefab has to repeat, and the count still holds. Without prefabs the row stays empty.
  EXPECT_EQ(track({"RaceCoin"}, 4)->Levels().size(), 4u);
  EXPECT_TRUE(track({}, 4)->Levels().empty());
}

}  // namespace
