/*
 * Moves a made-up finger over a stick in the lower left corner and reads the direction after each
 * frame. OneFinger takes the place of AppMgr's input; touch() sets where it is and whether it has
 * just begun, then runs onFrame by hand.
 */
#include "battle/hud/VirtualJoystick.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "support/ui_fixture.h"

namespace {

class OneFinger : public BaseCustomInput {
  CLASS(OneFinger, BaseCustomInput)
  Vec3 place;
  Vec3 GetTouchPos() override { return place; }
  bool IsOverUI() override { return false; }
  void OnStart() override {}
  void ShowCursor(bool) override {}
};
REGISTER_CLASS(OneFinger)

using Joystick = engine::UITest;

TEST_F(Joystick, FollowsATouchThatBeganInItsCorner) {
  auto* finger = create("Input")->add<OneFinger>();
  AppMgr::Instance()->CustomInput = finger;
  auto* stick = add<VirtualJoystick>("Stick", nullptr, {-460, -200, 0});  // pixel 180, 160
  stick->sprBg = add<Widget>("Back", stick);
  stick->sprThumb = add<Widget>("Thumb", stick);
  const auto touch = [&](Vec2 pixel, bool begins) {
    finger->place = {pixel.x, pixel.y, 0};
    finger->IsTouchBegin = begins;
    finger->IsTouching = true;
    stick->onFrame();
    return stick->rawDir();
  };

  EXPECT_EQ(touch({640, 160}, true), Vec2{}) << "it began elsewhere";
  // Still the touch from before: moving into the corner doesn't make it count.
  EXPECT_EQ(touch({200, 160}, false), Vec2{});
  EXPECT_EQ(touch({180, 160}, true), Vec2{});
  EXPECT_EQ(touch({190, 160}, false), Vec2{}) << "it rests near its middle";
  // 200 pixels aside is past the end of the way, so rawDir stops at 360 and the thumb at 90.
  const Vec2 right = touch({380, 160}, false);
  EXPECT_NEAR(right.x, 360, 0.5f) << "as far as it goes";
  EXPECT_NEAR(right.y, 0, 0.5f);
  EXPECT_NEAR(stick->sprThumb->object()->position().x, 90, 0.5f);
  finger->IsTouching = false;
  stick->onFrame();
  EXPECT_EQ(stick->rawDir(), Vec2{});
}

}  // namespace
