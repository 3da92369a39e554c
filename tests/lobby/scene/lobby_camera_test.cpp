/*
 * Drives the lobby's camera with made-up drags and pinches and measures how far it moves or turns.
 * The fixture puts its own input in place of the program's, and moved() feeds that input for one
 * frame, clears it and returns the total change, so 0 means that the camera ignored it. The tests
 * cover which input each camera type obeys, turning about a target at a steady distance, and
 * keeping clear of walls. Walls count by their layer, so each test that needs one sets it.
 */
#include "lobby/scene/LobbyCamera.h"

#include "battle/hud/VirtualJoystick.h"
#include "core/AppMgr.h"
#include "core/enums/stages.h"
#include "core/input/BaseCustomInput.h"
#include "engine/physics/collider.h"
#include "support/frames.h"
#include "support/game_fixture.h"

namespace {

using enum LobbyCamera::eType;

// Somebody who drags and pinches as the test says.
class Hands : public BaseCustomInput {
  CLASS(Hands, BaseCustomInput)
  Vec3 GetTouchPos() override { return {}; }
  bool IsOverUI() override { return isOnWidget; }
  void OnStart() override {}
  void ShowCursor(bool) override {}
  void onEarlyFrame() override {}
  bool isOnWidget = false;
};
REGISTER_CLASS(Hands)

class LobbyCameras : public GameTest {
 protected:
  // The input is installed before the camera exists, and LobbyCamera is added to an object that
  // already has a Camera. It starts at the origin, which the expected places below rely on.
  void SetUp() override {
    GameTest::SetUp();
    hands = create("Hands")->add<Hands>();
    AppMgr::Instance()->CustomInput = hands;
    SceneObject* object = create("Camera");
    object->add<Camera>();
    camera = object->add<LobbyCamera>();
    camera->object()->setWorldPosition({});
  }
  // The change of the camera's place and direction.
  float moved(const Vec3& drag, float zoom = 0, const Vec3& pan = {}) {
    // The input holds for one frame only. The second, longer frame lets the camera finish what it
    // began, and the result adds the metres moved to the change of the forward vector, so a turn
    // on the spot counts too.
    hands->DeltaPos = drag;
    hands->Delta = zoom;
    hands->MultiTouchDeltaPos = pan;
    const Vec3 place = camera->object()->worldPosition(), forward = camera->object()->forward();
    playFrame();
    hands->Delta = 0;
    hands->DeltaPos = hands->MultiTouchDeltaPos = {};
    playFrame(0.04f);
    return length(camera->object()->worldPosition() - place) + length(camera->object()->forward() - forward);
  }

  Ref<Hands> hands;
  Ref<LobbyCamera> camera;
};

TEST_F(LobbyCameras, ObeyAsTheirTypeAllows) {
  camera->SetCameraType(FixedTarget, nullptr, false);
  EXPECT_EQ(moved({10, 10, 0}, 3, {10, 0, 0}), 0);
  camera->SetCameraType(Joystick, nullptr, false);
  EXPECT_EQ(moved({10, 10, 0}), 0) << "there is no stick";
  // The speed of 3 m a second times a step of 0.02 s is 0.06 m.
  EXPECT_NEAR(moved({}, 3), 0.06f, 1e-4f) << "3 m a second for one step";

  camera->SetCameraType(Normal, nullptr, false);
  // A pinch as small as 0.1 doesn't count.
  EXPECT_EQ(moved({}, 0.1f), 0);
  hands->isOnWidget = true;
  EXPECT_EQ(moved({10, 10, 0}, 3), 0);
  hands->isOnWidget = false;
  moved({0, 10, 0});
  // Dragging by 10 turns 10 * 5 / 60 = 0.83 degrees. The angle is negative and so reads as about
  // 359.17.
  EXPECT_NEAR(camera->object()->rotation().toEuler().x, 360 - 10 * 5 / 60.0f, 0.01f);

  // The factors multiply: 3 * 2 * 2 = 12. ResetSpeed goes back to 3 however often it was raised.
  camera->SpeedUp(2);
  camera->SpeedUp(2);
  EXPECT_EQ(camera->moveSpeed, 12);
  camera->ResetSpeed();
  EXPECT_EQ(camera->moveSpeed, 3);
}

TEST_F(LobbyCameras, TurnAboutWhatTheyLookAt) {
  SceneObject* thing = create("Thing");
  thing->setWorldPosition({4, 0, 7});
  camera->SetCameraType(LookAtTarget, thing, true);
  const float away = length(camera->object()->worldPosition() - thing->worldPosition());
  EXPECT_NEAR(away, std::sqrt(5.0f), 1e-4f);
  // Each drag must really move the camera; otherwise the unchanged distance below would prove
  // nothing.
  for (int32_t i = 0; i < 5; ++i) EXPECT_GT(moved({90, 20, 0}), 0.1f);
  EXPECT_NEAR(length(camera->object()->worldPosition() - thing->worldPosition()), away, 1e-3f);

  // Another one: the view doesn't jump.
  SceneObject* other = create("Other");
  const Vec3 before = camera->object()->worldPosition();
  // With false as the last argument the camera keeps its place when the target changes; with true,
  // as above, it is set at its distance of about 2.24 m.
  camera->SetCameraType(LookAtTarget, other, false);
  playFrame();
  EXPECT_EQ(camera->object()->worldPosition(), before);
}

TEST_F(LobbyCameras, GoAroundThingsOnThisSideOfWalls) {
  SceneObject* thing = create("Thing");
  SceneObject* wall = create("Wall");
  wall->setLayer(toNumber(eLayer::Wall));
  // The box is 1 deep about z 1.5, so its near side is at z 1. The camera is expected at 0.84,
  // which is 0.16 short of it.
  wall->setWorldPosition({0, 0, 1.5f});
  wall->add<BoxCollider>()->setSize({9, 9, 1});
  camera->SetCameraType(LookAtTarget, thing, true);
  const Vec3 first = camera->object()->worldPosition();
  const auto turnHalf = [&] {
    // A drag of 60 / rotateSpeed is one degree, so 180 of them make half a turn.
    for (int32_t i = 0; i < 180; ++i) moved({60 / camera->rotateSpeed, 0, 0});
  };
  turnHalf();
  EXPECT_NEAR(camera->object()->worldPosition().z, 0.84f, 0.02f);
  // The wall shortens the distance only while it is in the way. After the full turn the camera is
  // back where it began.
  turnHalf();
  EXPECT_NEAR(length(camera->object()->worldPosition() - first), 0, 0.01f) << "as far away as before";

  // 200 degrees upwards would carry it over the top if the tilt had no limit.
  for (int32_t i = 0; i < 200; ++i) moved({0, 60 / camera->rotateSpeed, 0});
  EXPECT_GT(camera->object()->up().y, 0.1f) << "never upside down";
}

TEST_F(LobbyCameras, StopAtWallsHoweverOftenOnePushes) {
  SceneObject* wall = create("Wall");
  wall->setLayer(toNumber(eLayer::Wall));
  wall->setWorldPosition({0, 0, 1});
  // The near side is at 1 - 0.1 = 0.9, and the camera stops the same 0.16 before it, at 0.74. Ten
  // pushes must not add up to a way through.
  wall->add<BoxCollider>()->setSize({4, 4, 0.2f});
  camera->SetCameraType(Normal, nullptr, false);
  for (int32_t i = 0; i < 10; ++i) moved({}, 40);
  EXPECT_NEAR(camera->object()->worldPosition().z, 0.74f, 0.01f) << "one doesn't see through it from here";
  camera->MoveVertical(true);
  EXPECT_NEAR(camera->object()->worldPosition().y, 0.06f, 1e-4f);
  // Now the box reaches from y 1 to y 5 and lies right above the camera's z of 0.74. A hundred
  // steps of 0.06 m would climb 6 m without it.
  wall->setWorldPosition({0, 3, 0.7f});
  for (int32_t i = 0; i < 100; ++i) camera->MoveVertical(true);
  EXPECT_LT(camera->object()->worldPosition().y, 1) << "a roof stops it, too";
}

}  // namespace
