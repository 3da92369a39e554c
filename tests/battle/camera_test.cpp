/*
 * Runs an InGameCamera through played frames and checks where its rig stands, which way it faces
 * and what it does to field of view, picture effects and layer mask. The fixture makes a hero by
 * the game's own creation path and puts a rig with a child lens in place of the scene's main
 * camera. Tests then set a mode or feed touches, mouse turns and axes into inputSource, let time
 * go by with pass(), and compare yaw() and away() with expected numbers. Input has to be fed
 * before the frame that should react to it, and the hero has to be set before a mode, since views
 * are measured from her.
 */
#include "battle/player/Player.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/connect.h"
#include "battle/world/factory.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/CustomMobileInput.h"
#include "core/input/CustomPCInput.h"
#include "engine/asset/bundle.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

using EMode = InGameCamera::EMode;

// The capsule's centre lies at half its height, 0.9 of 1.8, so its lower end is at the object's
// origin and away() measures from her feet.
constexpr const char* kFilmedHero = R"({"name": "Fighter_G", "layer": 8, "components": [{"class": "Player"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})";

// A hero on a wide floor, with a touch screen; the camera stands behind her.
class BattleCameras : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    enemy = fighter(eLayer::Enemy, {0, 0, 6});
    // The template must be in an open bundle before CreatePlayer runs: the row's Model
    // "Test/Fighter" leads to the entry "Fighter_G".
    BundleWriter writer;
    writer.add("template", "Fighter_G", kFilmedHero, false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    inputSource::reset();
    auto* touches = create("Input")->add<CustomMobileInput>();
    touches->Init(false);
    AppMgr::Instance()->CustomInput = touches;

    config->CharGradeStatRate = {1, 1};
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
    hero = GameSupport::CreatePlayer(addChar(1, 7), false, false);
    ASSERT_TRUE(hero);
    world->Player = hero;
    hero->OnGameStart();
    hero->OnMissionStart();

    // The old camera goes first, so that the lens tagged MainCamera is the only main camera left.
    destroy(Camera::main()->object());
    // The rig carries place and rotation, its child the lens and the effects. Tests therefore read
    // framing from the rig, and field of view from the camera below it.
    rig = create("Rig");
    SceneObject* lens = create("View", rig);
    lens->tag = "MainCamera";
    lens->add<Camera>();
    effects = lens->add<PictureEffects>();
    blur = lens->add<RadialBlur>();
    world->InGameCamera = camera = rig->add<InGameCamera>();
    camera->SetPlayer(hero);
    // The view is taken at once and not eased into: the first test measures the distance before a
    // frame has run.
    camera->SetInitialDefaultMode();
  }
  void TearDown() override {
    // Input state is shared between tests, and touch() leaves the finger down, so without this a
    // drag could go on into the next test.
    inputSource::reset();
    FightTest::TearDown();
  }

  static void pass(float seconds) {
    // Time is rounded up to whole physics steps. The margin of 0.001 keeps a rounding remainder
    // from adding one frame more.
    for (float left = seconds; left > 0.001f; left -= time::kPhysicsStep)
      playFrame(time::kPhysicsStep, [] { inputSource::beginFrame(); });
  }
  // In pixels, from the middle of the right half; the finger stays down.
  static void touch(const Vec2& from, const Vec2& way) {
    // Press and movement get frames of their own, so that the game sees where the drag began
    // before it moves.
    inputSource::touch(0, from, TouchPhase::Began);
    pass(0.02f);
    inputSource::touch(0, from + way, TouchPhase::Moved);
    pass(0.02f);
  }
  static void lift(const Vec2& at) {
    // Every touch here is finger 0, so the release must be seen before the next press can count as
    // a new one.
    inputSource::touch(0, at, TouchPhase::Ended);
    pass(0.04f);
  }
  static void tap(const Vec2& at) {
    inputSource::touch(0, at, TouchPhase::Began);
    pass(0.02f);
    lift(at);
  }
  static Vec2 onScreen(float x, float y) {
    return {x * static_cast<float>(screen::width()), y * static_cast<float>(screen::height())};
  }
  float yaw() const { return rig->worldRotation().toEuler().y; }
  // The remainder folds the difference into -180 to 180, so a yaw of 350 is 10 away from 0, not
  // 350. The sign is lost: this tells how far, not to which side.
  float yawTo(float other) const { return std::abs(std::remainder(yaw() - other, 360.0f)); }
  // Along the world's axes, not the hero's. An offset that turns with her changes here when she
  // turns.
  Vec3 away() const { return rig->worldPosition() - hero->object()->worldPosition(); }
  void turnHero(float degrees) { hero->object()->setWorldRotation(Quat::euler({0, degrees, 0})); }
  static void expectNear(const Vec3& a, const Vec3& b, float most = 0.02f) {
    EXPECT_NEAR(length(a - b), 0, most) << a.x << " " << a.y << " " << a.z;
  }

  Player* hero = nullptr;
  Fighter* enemy = nullptr;
  SceneObject* rig = nullptr;
  InGameCamera* camera = nullptr;
  PictureEffects* effects = nullptr;
  RadialBlur* blur = nullptr;
};

TEST_F(BattleCameras, StayBehindThePlayerAndSwingThereWhenAsked) {
  expectNear(away(), InGameCamera::DEFAULT_CAMERA_DISTANCE);
  EXPECT_NEAR(yaw(), 0, 0.1f);
  hero->object()->setWorldPosition({3, 0, 4});
  pass(1);
  EXPECT_NEAR(length(away()), length(InGameCamera::DEFAULT_CAMERA_DISTANCE), 0.05f);
  // Read afresh after the walk, because only the distance is sure by then; following her may have
  // changed the yaw.
  const float before = yaw();
  turnHero(120);
  pass(1);
  EXPECT_NEAR(yawTo(before), 0, 0.5f) << "she may turn without it";
  // The distance is given with z = 5 and kept as -5, so either sign puts the camera at her back.
  // Setting the mode also starts the swing to her heading of 120.
  camera->SetDefaultMode({0, 2, 5}, {0, 1});
  EXPECT_EQ(camera->DefaultSetting.Distance.z, -5) << "always behind";
  pass(1.2f);
  EXPECT_NEAR(yawTo(120), 0, 1);

  hero->object()->setScale({1.5f, 1.5f, 1.5f});
  pass(1);
  // Height is left out. The level distance grows from 5 to 5.555, about a ninth, though she is
  // half as large again.
  EXPECT_NEAR(length(Vec2{away().x, away().z}), 5.555f, 0.02f) << "a larger one from further away";
}

TEST_F(BattleCameras, TurnWithAFingerWithinLimits) {
  const Vec2 free = onScreen(0.6f, 0.6f);
  // The same drag of 30 pixels must turn more with each option. Starting from 0, the first has
  // only to turn at all, and each later one must beat the one before by half.
  float least = 0;
  for (const int32_t option : {0, 4, 5, 6}) {
    FSaveData::Instance()->CameraSensitivity = option;
    camera->SetInitialDefaultMode();
    touch(free, {30, 0});
    lift(free + Vec2{30, 0});
    pass(0.5f);
    EXPECT_GT(yawTo(0), least * 1.5f) << option;
    least = yawTo(0);
  }
  FSaveData::Instance()->CameraSensitivity = 5;

  // The camera's height gives away its pitch: the default offset, tilted by the limit, has the y
  // that is expected.
  const auto heightAt = [](float pitch) {
    return (Quat::euler({pitch, 0, 0}) * InGameCamera::DEFAULT_CAMERA_DISTANCE).y;
  };
  // Both drags are long enough to run into a limit. The second starts at the upper one and has 45
  // + 12 = 57 degrees to go, so it is longer.
  for (const auto& [way, pitch] : {std::pair{-300.0f, 45.0f}, {600.0f, -12.0f}}) {
    touch(free, {0, way});
    lift(free + Vec2{0, way});
    pass(0.5f);
    EXPECT_NEAR(away().y, heightAt(pitch), 0.03f);
  }

  camera->SetInitialDefaultMode();
  const Vec2 stick = onScreen(0.1f, 0.2f);
  touch(stick, {40, 0});
  lift(stick);
  EXPECT_NEAR(yawTo(0), 0, 0.1f) << "the stick's corner steers";
  // One finger, not lifted in between, goes from the free area into the stick's corner and back.
  // Coming back must not take the old drag up again.
  touch(free, {0, 0});
  inputSource::touch(0, stick, TouchPhase::Moved);
  pass(0.1f);
  inputSource::touch(0, free, TouchPhase::Moved);
  pass(0.3f);
  EXPECT_NEAR(yawTo(0), 0, 0.1f) << "a drag that came there is over";
}

TEST_F(BattleCameras, TurnByTheSameWayHoweverLongFramesAre) {
  // Half a second of the same movement, and half a second until the camera has come there.
  const auto turned = [this](int32_t rate, const std::function<void(float)>& move) {
    camera->SetInitialDefaultMode();
    for (int32_t i = 1; i <= rate; ++i) {
      // The movement is complete halfway through: at 20 frames a second part is 1 from the 10th
      // frame on, and the other 10 let the camera settle.
      move(std::min(2 * static_cast<float>(i) / static_cast<float>(rate), 1.0f));
      playFrame(1.0f / static_cast<float>(rate), [] { inputSource::beginFrame(); });
    }
    return yawTo(0);
  };
  const Vec2 free = onScreen(0.6f, 0.6f);
  bool isDown = false, isThere = false;
  // The first frame of a run presses and moves, the one that reaches 1 still moves, the next
  // lifts, and later ones do nothing. Lifting a frame late keeps the last stretch of the way from
  // being lost.
  const auto byFinger = [&](float part) {
    const Vec2 at = free + Vec2{200 * part, 0};
    if (part < 1 && !isDown) inputSource::touch(0, free, TouchPhase::Began);
    if (part < 1 || !isThere)
      inputSource::touch(0, at, TouchPhase::Moved);
    else if (isDown)
      inputSource::touch(0, at, TouchPhase::Ended);
    // Uses isThere as the frame before left it, so it must come before the next line. The other
    // way round the finger would count as up on arrival and would not be lifted.
    isDown = part < 1 || !isThere;
    isThere = part >= 1;
  };
  float before = 0;
  const auto byMouse = [&](float part) {
    // A smaller part than last time means that a new run has begun. Sending differences makes the
    // sum 100 at each rate, as 10 frames of 10 at 20 a second.
    if (part < before) before = 0;
    inputSource::mouseTurn({100 * (part - before), 0});
    before = part;
  };
  // A held axis works by time, not by way. It is held for 9 frames or 0.45 s at 20 a second and
  // for 29 or 0.483 s at 60, a gap that the tenth allowed below covers.
  const auto byStick = [](float part) { inputSource::axis("GamePad R XAxis", part < 1 ? 0.2f : 0); };

  const auto expectSame = [&](const char* what, const std::function<void(float)>& move) {
    const float usual = turned(60, move);
    // Without this, a camera that doesn't turn at all would pass as the same at each rate.
    EXPECT_GT(usual, 10) << what;
    for (const int32_t rate : {20, 30, 120})
      EXPECT_NEAR(turned(rate, move), usual, usual * 0.1f) << what << rate;
  };
  expectSame("finger ", byFinger);
  auto* mouse = create("Mouse")->add<CustomPCInput>();
  mouse->Init(false);
  AppMgr::Instance()->CustomInput = mouse;
  expectSame("mouse ", byMouse);
  expectSame("stick ", byStick);
}

TEST_F(BattleCameras, ADoublePressBringsThemBehind) {
  const Vec2 free = onScreen(0.6f, 0.6f);
  turnHero(90);
  tap(free);
  // With the tap's own frames about 0.36 s lie between the two presses, which is too long. The
  // pair further down has about 0.16 s.
  pass(0.3f);
  tap(free);
  pass(1);
  EXPECT_NEAR(yawTo(0), 0, 1) << "too slow";
  tap(free);
  tap(onScreen(0.9f, 0.6f));
  pass(1);
  EXPECT_NEAR(yawTo(0), 0, 1) << "in two places";
  tap(free);
  pass(0.1f);
  tap(free + Vec2{3, 1});
  pass(0.4f);
  // The swing takes time: 0.4 s later it still has some way to go, and only after the next 0.8 s
  // is it behind her.
  EXPECT_GT(yawTo(90), 3) << "in its own time";
  pass(0.8f);
  EXPECT_NEAR(yawTo(90), 0, 1);
}

TEST_F(BattleCameras, TurnToWhatMatters) {
  camera->TurnToTarget({10, 0, 0}, 0.5f, false);
  pass(0.1f);
  // While a turn is going on, a new one is dropped, whether it comes with false or with a unit.
  // Only true as the last argument takes over.
  camera->TurnToTarget({-10, 0, 0}, 0.5f, false);
  camera->TurnToTarget({-10, 0, 0}, 0.5f, enemy);
  pass(1);
  EXPECT_NEAR(yawTo(90), 0, 12) << "the first goes on";
  camera->TurnToTarget({10, 0, 0}, 0.5f, false);
  camera->TurnToTarget({-10, 0, 0}, 0.5f, true);
  pass(1);
  EXPECT_NEAR(yawTo(-90), 0, 12) << "but for one that replaces it";
  enemy->object()->setWorldPosition({0, 0, 8});
  // From about -90 a turn of 1 s would be complete within 1.5 s. Given a unit, it ends once that
  // is in view, so the yaw stays between 5 and 60 short of it.
  camera->TurnToTarget({0, 0, 8}, 1, enemy);
  pass(1.5f);
  EXPECT_LT(yawTo(0), 60) << "until it is seen";
  EXPECT_GT(yawTo(0), 5);
}

TEST_F(BattleCameras, StayOnThisSideOfInnerWalls) {
  // This wall is nearer than the inner one and stays up for the whole test, yet it doesn't hold
  // the camera. Only the layer makes the difference.
  box(eLayer::Wall, {0, 2, -2}, {10, 8, 0.2f});
  pass(0.5f);
  EXPECT_NEAR(away().z, InGameCamera::DEFAULT_CAMERA_DISTANCE.z, 0.1f);
  box(eLayer::Wall_Inside, {0, 2, -3}, {10, 8, 0.2f});
  pass(0.5f);
  EXPECT_GT(away().z, -3);
  camera->SkipCollisionWall = true;
  pass(0.5f);
  EXPECT_NEAR(away().z, InGameCamera::DEFAULT_CAMERA_DISTANCE.z, 0.1f);
}

TEST_F(BattleCameras, GoByTheSectionsOfALevelAndComeBackToThem) {
  ConnectBattle();
  // Drops what an earlier stage may have kept, so that the keys read below come from this test.
  FSaveData::RemoveBattleCameraData();
  CameraChoice choice;
  EXPECT_FALSE(choice.Apply(*camera, 0, true)) << "nothing is chosen";
  choice.UseCameraSetting = true;

  choice.CameraMode = EMode::SIDE;
  // The time given to Apply wins over the setting's own: 0.2 is used and stored, not 3.
  choice.CameraSideSetting.SmoothTime = 3;
  EXPECT_TRUE(choice.Apply(*camera, 0.2f, true));
  EXPECT_EQ(hero->LockAxis, Unit::eAxisType::Z);
  EXPECT_TRUE(hero->Input->isPause);
  pass(0.1f);
  EXPECT_EQ(camera->SideSetting.SmoothTime, 0.2f);
  // 0.24 s have gone by, more than the 0.2 s of the change, so her input is free again.
  pass(0.14f);
  EXPECT_FALSE(hero->Input->isPause);
  hero->IsAutoMove = true;
  pass(0.04f);
  hero->IsAutoMove = false;
  expectNear(away(), {0, 1.5f, 4});
  EXPECT_EQ(settings::getInt("SAVE_STAGE_CAMERA_MODE_"), 1);
  EXPECT_EQ(settings::getFloat("SAVE_STAGE_CAMERA_SMOOTH_TIME_"), 0.2f);

  choice.CameraMode = EMode::FOLLOW_PLAYER;
  choice.CameraFollowPlayerSetting.Distance = {0, 2, -3};
  choice.Apply(*camera, 0, true);
  turnHero(90);
  pass(1);
  // The offset turns with her: at 90 degrees her back is towards -x, so {0, 2, -3} becomes {-3, 2,
  // 0}.
  expectNear(away(), {-3, 2, 0}, 0.05f);
  EXPECT_EQ(settings::getInt("SAVE_STAGE_CAMERA_MODE_"), 1) << "a resumed stage has the last kept view";
  // Starts out empty, so the view that follows can only come from the stored values.
  sSideSetting resumed{.Distance = {}, .LookAt = {}};
  resumed.Load();
  camera->SetSideMode(resumed);
  expectNear(away(), {0, 1.5f, 4});

  choice.CameraMode = EMode::FIXED;
  choice.CameraFixedSetting = {{5, 3, -5}, {20, -45, 0}, 30};
  choice.Apply(*camera, 0, true);
  pass(1);
  // A fixed view is a place in the world, so the rig is compared directly and not from the hero.
  expectNear(rig->worldPosition(), {5, 3, -5});
  EXPECT_EQ(settings::getInt("SAVE_STAGE_CAMERA_MODE_"), 3);
  EXPECT_EQ(settings::getFloat("SAVE_STAGE_CAMERA_FOV_"), 55);

  choice.CameraMode = EMode::DEFAULT;
  choice.Apply(*camera, 0, true);
  for (const char* key : {"MODE", "DISTANCE_X", "LOCK_AXIS", "POSITION_X", "FOV"})
    EXPECT_FALSE(settings::has(fillIn("SAVE_STAGE_CAMERA_{0}_", key))) << key;
}

TEST_F(BattleCameras, ComeNearerForAnAttackAndGoBack) {
  camera->SetUserSetting({0, 1, -3}, {0, 1}, false, 1, nullptr, 35);
  pass(0.1f);
  EXPECT_GT(camera->MainCamera->fieldOfView, 35);
  pass(0.5f);
  EXPECT_EQ(camera->MainCamera->fieldOfView, 35);
  expectNear(away(), {0, 1, -3}, 0.05f);
  camera->EndUserSetting();
  pass(1);
  EXPECT_EQ(camera->MainCamera->fieldOfView, 55);
  expectNear(away(), InGameCamera::DEFAULT_CAMERA_DISTANCE, 0.05f);

  // With a point to face, the offset is turned so that its back is away from that point, here
  // towards -x. The point's height of 5 doesn't tilt it: y stays 3.
  camera->SetUserSetting({0, 3, -6}, {0, 2}, {8, 5, 0});
  expectNear(away(), {-6, 3, 0});
  EXPECT_NEAR(yawTo(90), 0, 0.5f) << "faces whom the skill hits";
}

TEST_F(BattleCameras, SeeBothFightersOfTheArena) {
  camera->Mode = EMode::PVP;
  camera->PVPSetting = {{0, 0.5f, 0}, {0, 0, 0}, 4};
  hero->SetMainTarget(enemy);
  const auto distanceAt = [&](float apart) {
    enemy->object()->setWorldPosition({apart, 0, 0});
    // Called directly, so that the view is taken without a frame in which the fighters could move.
    camera->onLateFrame();
    expectNear({away().x, 0, 0}, {apart / 2, 0, 0}, 0.05f);
    return -away().z;
  };
  // Six apart pushes the camera back to 5; three apart needs less than the setting's 4, which is
  // the least it keeps.
  EXPECT_NEAR(distanceAt(6), 5, 0.05f);
  EXPECT_NEAR(distanceAt(3), 4, 0.05f);

  camera->SetFocusMode(enemy->object(), 30, {0, 1, 2}, {});
  camera->onLateFrame();
  // The offset is in the enemy's own space, two in front of it, and the camera looks back at it.
  expectNear(rig->worldPosition(), enemy->object()->toWorld() * Vec3{0, 1, 2});
  EXPECT_LT(dot(rig->forward(), enemy->object()->forward()), -0.99f) << "face to face";
  // The focus loses its unit here; the frames after it have to run without one.
  destroy(enemy->object());
  pass(0.1f);
}

TEST_F(BattleCameras, StepBackFromTallBosses) {
  const float usual = away().z;
  enemy->grade = Unit::eGrade::Boss;
  pass(2);
  EXPECT_NEAR(away().z, usual, 0.05f) << "one as high as she is";
  enemy->object()->setScale({2, 2, 2});
  pass(0.2f);
  EXPECT_GT(away().z, usual - 0.5f) << "not in a leap";
  pass(2);
  EXPECT_LT(away().z, usual - 1.3f);
  // Set directly, with no blow or death handling, so the camera has to notice by itself that the
  // boss is out.
  enemy->curHp = 0;
  pass(2);
  EXPECT_NEAR(away().z, usual, 0.05f);
}

TEST_F(BattleCameras, ShakeForTheirTimeAndComeToRest) {
  const auto most = [&](float seconds) {
    float found = 0;
    for (float left = seconds; left > 0.001f; left -= time::kPhysicsStep) {
      pass(time::kPhysicsStep);
      // The largest sideways swing of all steps is kept, since a single look could fall on a
      // moment when the shake passes through the middle.
      found = std::max(found, length(Vec3{rig->forward().x, 0, 0}));
    }
    return found;
  };
  camera->PlayShake(0.5f, 1, 2, 0.5f);
  EXPECT_GT(most(0.25f), 0.005f);
  camera->PlayShake(5, 1, 2, 0.5f);  // ignored
  // Only lets time go by. After 0.25 + 0.3 = 0.55 s the first shake of 0.5 s is over, while the
  // second, had it been taken, would still show.
  most(0.3f);
  EXPECT_LT(most(0.5f), 0.001f);
}

TEST_F(BattleCameras, RideOnAUnitForAClipAndOutliveIt) {
  engine::Clip ride, *clip = &ride;
  clip->name = "Ride";
  clip->length = 0.5f;
  clip->tracks.push_back({"", {TweenProperty::FieldOfView}, Ease::Linear, {{0, {40}}, {0.5f, {30}}}});
  // The round in which the unit dies must be last, because the enemy is gone after it.
  for (const bool dies : {false, true}) {
    camera->PlayAnimation(clip, enemy->object(), true);
    EXPECT_TRUE(camera->IsAnimationPlayingInPlayer());
    pass(0.2f);
    expectNear(rig->worldPosition(), enemy->object()->worldPosition());
    EXPECT_LT(camera->MainCamera->fieldOfView, 41);
    if (dies) destroy(enemy->object());
    // The first round waits until 0.6 s, past the clip's 0.5 s. The second ends at 0.3 s, so there
    // it is the unit's death that stops the ride.
    pass(dies ? 0.1f : 0.4f);
    EXPECT_FALSE(camera->IsAnimationPlayingInPlayer());
    EXPECT_EQ(camera->MainCamera->fieldOfView, 55);
    // The clip is a local of this test, so the player must not keep it after the ride.
    EXPECT_EQ(camera->MainCamera->get<ClipPlayer>()->count(), 0u);
    pass(1);
    EXPECT_NEAR(length(away()), length(InGameCamera::DEFAULT_CAMERA_DISTANCE), 0.05f);
  }
}

TEST_F(BattleCameras, ColourAndBlurForAWhile) {
  Texture* colors = Texture::make({4, 4, std::vector<uint8_t>(64)});
  camera->EnableLUT(0.5f, colors, 0.8f);
  world->IsPause = true;
  pass(1);
  EXPECT_EQ(effects->table, colors) << "a pause doesn't count";
  world->IsPause = false;
  // The paused second is not counted, so the 0.5 s run out only now. The texture may be destroyed
  // once the effect has let go of it.
  pass(0.6f);
  EXPECT_FALSE(effects->table);
  destroy(colors);

  camera->EnableMotionBlur(0, 0.5f);
  // A time of 0 means no end, and 0.5 is the fade in: after 0.26 s the strength is about half of
  // the full 1.5.
  pass(0.26f);
  EXPECT_NEAR(blur->strength, 0.75f, 0.1f);
  pass(1);
  EXPECT_TRUE(blur->enabled());
  EXPECT_EQ(blur->strength, 1.5f);
  camera->DisableMotionBlur();
  camera->EnableMotionBlur(0.3f);
  pass(0.4f);
  EXPECT_FALSE(blur->enabled());

  const uint32_t usual = camera->MainCamera->layerMask();
  camera->ExcludCullingMask(8);
  // Excluding twice and restoring once must give the first mask back, so the second call may not
  // keep the reduced mask as the one to restore.
  camera->ExcludCullingMask(8);
  EXPECT_FALSE(camera->MainCamera->draws(8));
  camera->RestoreCullingMask();
  EXPECT_EQ(camera->MainCamera->layerMask(), usual);
}

}  // namespace
