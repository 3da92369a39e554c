/*
 * Feeds scripted keys, sticks, mouse moves and touches into the PC and mobile inputs and checks
 * axes, key settings, press callbacks, gestures and the drawn cursor. Events are queued first;
 * frame() then advances the manual clock and plays a frame in which the input source and the
 * pointer take their step, so checks come after it. Derived fixtures add a bound button, or a
 * cursor with its camera and UI root. The clock and the stage hook are put back in TearDown
 * because they outlive a test.
 */
#include "core/AppMgr.h"
#include "core/input/CustomMobileInput.h"
#include "core/input/CustomPCInput.h"
#include "core/widgets/UIButtonPressing.h"
#include "engine/asset/assets.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"
#include "support/frames.h"
#include "support/game_fixture.h"

namespace {

using eKeyKind = BaseCustomInput::eKeyKind;
constexpr int32_t kRightMouse = key::kMouse0 + 1;
constexpr float kUsualFrame = BaseCustomInput::kUsualFrame;

class CustomInput : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    inputSource::reset();
    pointer::reset();
    clock::setManual(DateTime(2024, 5, 31));
  }
  void TearDown() override {
    clock::useDevice();
    BaseCustomInput::GetStageType = {};
    GameTest::TearDown();
  }

  template <class Input>
  static Input* make(bool useCustomCursor = false) {
    auto* made = create("Input")->add<Input>();
    made->Init(useCustomCursor);
    return made;
  }
  static void frame(float seconds = 0.1f) {
    // The clock moves by the same time as the frame, so code that measures with either one sees
    // the same span.
    clock::advance(TimeSpan::fromSeconds(seconds));
    playFrame(seconds, [] {
      inputSource::beginFrame();
      pointer::step();
    });
  }
  // Plays the given number of frames with the key down and one more in which its release is seen.
  // With the usual 0.1 seconds, holding for 3 frames therefore takes 0.4 seconds in all.
  static void holdKey(int32_t code, int32_t frames) {
    inputSource::key(code, true);
    for (int32_t i = 0; i < frames; ++i) frame();
    inputSource::key(code, false);
    frame();
  }
};

TEST_F(CustomInput, AddsKeysAndSticks) {
  auto* in = make<CustomPCInput>();
  inputSource::key('a', true);
  inputSource::key('d', true);
  inputSource::key('s', true);
  inputSource::axis("GamePad L XAxis", 0.25f);
  inputSource::axis("GamePad R YAxis", 0.5f);
  inputSource::axis("GamePad D XAxis", 1);
  frame(kUsualFrame);
  EXPECT_EQ(in->GetXAxis(), -0.75f);
  EXPECT_EQ(in->GetXAxis(true), 0.25f);
  EXPECT_EQ(in->GetYAxis(), -1);
  EXPECT_FLOAT_EQ(in->GetMouseYAxis(), 0.5f);
  in->InverseCameraYAxis = true;
  EXPECT_FLOAT_EQ(in->GetMouseYAxis(), -0.5f);
  // The stick still stands at 0.5 and the axis is inverted, so a frame twice as long gives 0.5 * 2
  // = 1 with a minus sign.
  frame(kUsualFrame * 2);
  EXPECT_FLOAT_EQ(in->GetMouseYAxis(), -1) << "a stick turns as fast in longer frames";
  EXPECT_EQ(in->GetDPadXAxis(), -1);
  EXPECT_FALSE(in->GetButton(eKeyKind::PCCount));
  EXPECT_EQ(BaseCustomInput::GetTextID(eKeyKind::Select), 574);
}

TEST_F(CustomInput, KeepsChosenKeys) {
  auto* in = make<CustomPCInput>();
  EXPECT_EQ(in->GetKeyMapping(key::kMouse0)->GetKeyKind(), eKeyKind::Attack);
  EXPECT_TRUE(in->IsConflictPCKeyCode(eKeyKind::Attack, kRightMouse));
  // The key that an action already has is no conflict for that same action.
  EXPECT_FALSE(in->IsConflictPCKeyCode(eKeyKind::Attack, key::kMouse0));

  UIButton* button = create("Button")->add<UIButton>();
  button->LbKey = create("Key")->add<Label>();
  in->BindButton(eKeyKind::Attack, button, {}, {}, {}, {}, {}, {}, 0.3f);
  in->ChangePCKey(eKeyKind::Attack, 'j');
  EXPECT_EQ(button->LbKey->text(), "J") << "the button tells its new key at once";
  in->ChangePCKey(eKeyKind::Dash, -12345);  // whatever was stored must be safe
  in->ChangePCKey(eKeyKind::PCCount, 'k');
  // Saving stands between the changes on purpose: the input made next must read 'j' for Attack,
  // but still 'w' for Up.
  in->SavePCKeySettings();
  in->ChangePCKey(eKeyKind::Up, 'u');  // not saved

  in = make<CustomPCInput>();
  holdKey('j', 1);
  // holdKey() ends with the frame of the release, so the button counts as just released here.
  EXPECT_TRUE(in->GetButtonUp(eKeyKind::Attack));
  EXPECT_FALSE(in->GetButton(eKeyKind::Dash));
  EXPECT_EQ(in->GetKeyMapping(eKeyKind::Up)->GetPCKey(), 'w');
  EXPECT_EQ(settings::getInt("KeySetting_Attack"), 'j');
  // The default of 7 tells a stored 0 from a value that was never written.
  EXPECT_EQ(settings::getInt("KeySetting_PadRB", 7), 0);

  // Resets the keys in memory only; the stored 'j' stays until the next save.
  in->InitPCKeyMapping();
  EXPECT_EQ(in->GetKeyMapping(eKeyKind::Dash)->GetPCKey(), key::kSpace);
  EXPECT_EQ(settings::getInt("KeySetting_Attack"), 'j');
}

class BoundKeys : public CustomInput {
 protected:
  void SetUp() override {
    CustomInput::SetUp();
    // Bound buttons react only in a stage, so without this no callback would come.
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
    in = make<CustomMobileInput>();
    button = create("Dash")->add<UIButtonPressing>();
    // Each callback leaves its letter: c at the press, s in each frame with the key down, 1 and 2
    // once when the hold time of 0.3 seconds is reached, p at the release of such a long press,
    // and e at every release.
    in->BindButton(eKeyKind::Dash, button, note('c'), note('1'), note('2'), note('p'), note('s'), note('e'),
                   0.3f);
  }
  Callback<void()> note(char letter) {
    return Callback<void()>::unowned([this, letter] { told += letter; });
  }
  std::string after(int32_t frames) {
    told.clear();
    holdKey(key::kSpace, frames);
    return told;
  }

  Ref<BaseCustomInput> in;
  Ref<UIButtonPressing> button;
  std::string told;
};

TEST_F(BoundKeys, CountAtOnceAndAgainWhenTheyAreHeld) {
  EXPECT_EQ(after(1), "cse");
  // The first frame with the key down counts as time 0, so three frames of 0.1 seconds reach only
  // 0.2. The fourth reaches 0.3 and brings 1 and 2, and then p comes before e.
  EXPECT_EQ(after(3), "cssse");
  EXPECT_EQ(after(4), "cssss12pe");  // held for exactly the hold time
  time::setScale(0.1f);
  EXPECT_EQ(after(6), "cssss12sspe") << "slow motion doesn't stretch it";
  time::setScale(1);
}

TEST_F(BoundKeys, LoseNoPressBetweenTwoFrames) {
  for (const float seconds : {0.2f, 0.25f}) {
    told.clear();
    // Three whole presses are queued before a single frame is played. Each must still give its own
    // c, s and e, and even with these long frames none may turn into a hold.
    for (const bool down : {true, false, true, false, true, false}) inputSource::key(key::kSpace, down);
    for (int32_t i = 0; i < 4; ++i) frame(seconds);
    EXPECT_EQ(told, "csecsecse");
  }
}

TEST_F(BoundKeys, MeasureFromPressToPress) {
  after(1);
  // There is no earlier press to measure from, so the first value is a large one.
  EXPECT_GT(button->deltaTime, 100);
  after(3);
  // The earlier press took one frame down and one for its release, 0.2 seconds from beginning to
  // beginning. The next value follows three frames down and one for the release, hence 0.4.
  EXPECT_NEAR(button->deltaTime, 0.2, 0.001);
  after(1);
  EXPECT_NEAR(button->deltaTime, 0.4, 0.001);
}

TEST_F(BoundKeys, WorkInBattlesOnly) {
  // Being static, it can be read by a lambda without captures and still exists when TearDown
  // clears the hook.
  static eSTAGETYPE stage = eSTAGETYPE::STAGE_SPECIAL;
  BaseCustomInput::GetStageType = Callback<eSTAGETYPE()>([] { return stage; });
  EXPECT_EQ(after(2), "");
  stage = eSTAGETYPE::STAGE_DAILY;
  EXPECT_EQ(after(1), "cse");
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
  EXPECT_EQ(after(2), "");
}

TEST_F(BoundKeys, ForgetAPressThatEndedDuringAPause) {
  told.clear();
  inputSource::key(key::kSpace, true);
  frame();
  // The key goes up while no stage is running, and five seconds pass. If the old press were kept,
  // it would come back as a long one; the next press has to begin afresh instead.
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;
  inputSource::key(key::kSpace, false);
  frame(5);
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
  EXPECT_EQ(after(1), "cse");
}

TEST_F(CustomInput, FollowsFingers) {
  auto* in = make<CustomMobileInput>();
  const auto touch = [](int32_t finger, Vec2 at, TouchPhase phase) { inputSource::touch(finger, at, phase); };
  touch(4, {100, 100}, TouchPhase::Began);
  frame();
  // The frame of the first contact only reports the beginning; touching counts from the next one.
  EXPECT_TRUE(in->IsTouchBegin && !in->IsTouching);
  EXPECT_EQ(in->GetTouchInJoystickArea().finger, 4);
  EXPECT_EQ(in->GetTouchOutJoystickArea().finger, -1);
  touch(4, {110, 100}, TouchPhase::Moved);
  frame();
  EXPECT_EQ(in->DeltaPos, Vec3(10, 0));

  // Finger 4 moves 20 pixels in the same frame in which finger 5 lands. The gesture of two fingers
  // still starts from zero, so the view doesn't jump.
  touch(4, {130, 100}, TouchPhase::Moved);
  touch(5, {800, 100}, TouchPhase::Began);
  frame();
  EXPECT_TRUE(in->IsMultiTouch);
  EXPECT_EQ(in->MultiTouchDeltaPos, Vec3());
  EXPECT_EQ(in->GetTouchOutJoystickArea().finger, 5);
  // The distance grows from 800 - 130 = 670 to 850 - 120 = 730. The shared movement is finger 4's
  // own step from 130 to 120, not the mean of both, and the movement for one finger stays zero
  // meanwhile.
  touch(5, {850, 100}, TouchPhase::Moved);
  touch(4, {120, 100}, TouchPhase::Moved);
  frame(0.1f);
  EXPECT_FLOAT_EQ(in->Delta, 4);  // 60 pixels further apart
  EXPECT_EQ(in->MultiTouchDeltaPos, Vec3(-10, 0));
  EXPECT_EQ(in->DeltaPos, Vec3());

  touch(5, {850, 100}, TouchPhase::Ended);
  frame();
  EXPECT_TRUE(in->IsSubTouchEnd);
  frame();
  EXPECT_TRUE(in->Delta == 0 && !in->IsMultiTouch && in->IsTouching);
  // A cancelled touch ends like a lifted one: the end is reported for one frame, and then there is
  // no touch.
  touch(4, {120, 100}, TouchPhase::Cancelled);
  frame();
  EXPECT_TRUE(in->IsTouchEnd);
  frame();
  EXPECT_TRUE(in->IsNoTouch());
}

class DrawnCursor : public CustomInput {
 protected:
  void SetUp() override {
    CustomInput::SetUp();
    screen::setResolution(1920, 1080, screen::Mode::Windowed);
    // A bundle built in memory supplies the template of the cursor. It is opened before the input
    // is made, and cursor() looks for the copy under the template's name with "(Clone)" behind it.
    BundleWriter writer;
    writer.add("template", "CursorObject", R"({"name": "CursorObject"})", false);
    writer.add("file", "Config.json", "{}", false);
    assets::open("builtin", Bundle::openBytes(writer.bytes()));
    create("UI Root")->add<UIRoot>();
    create("Camera")->add<Camera>()->orthographic = true;
    in = make<CustomPCInput>(true);
    in->OnStart();
    frame();
  }
  void TearDown() override {
    // The lock isn't part of the fixture's objects, so it has to be undone by hand.
    input::lockCursor(false);
    CustomInput::TearDown();
  }
  Vec2 cursor() const { return scenes::find("CursorObject(Clone)")->position().xy(); }

  Ref<CustomPCInput> in;
};

TEST_F(DrawnCursor, FollowsTheMouseOrTheStick) {
  inputSource::mouseMove({960 + 300, 540});
  frame();
  // The screen's 1920 pixels are 1280 units wide and positions count from the middle, so 300
  // pixels to the right become 200 units.
  EXPECT_NEAR(cursor().x, 200, 0.01f);
  EXPECT_FALSE(in->UseGamePad());

  inputSource::axis("GamePad L XAxis", -1);
  frame(kUsualFrame);
  EXPECT_TRUE(in->UseGamePad());
  EXPECT_EQ(settings::getInt("KeyMappingType"), 1);
  EXPECT_NEAR(cursor().x, 200 - 27, 0.01f);
  // Long enough to push the cursor against the left edge, where it stops at 0 while its height
  // stays the same.
  for (int32_t i = 0; i < 60; ++i) frame();
  EXPECT_NEAR(in->GetTouchPos().x, 0, 0.01f);
  EXPECT_NEAR(in->GetTouchPos().y, 540, 0.01f);

  inputSource::axis("GamePad L XAxis", 0);
  inputSource::mouseMove({1000.05f, 540});
  frame();
  EXPECT_FALSE(in->UseGamePad());
  EXPECT_EQ(settings::getInt("KeyMappingType", 5), 0);
}

TEST_F(DrawnCursor, WhatWasUsedLastNamesTheKeys) {
  int32_t changes = 0;
  in->OnKeyMappingCallBack.add(Callback<void()>::unowned([&] { ++changes; }));
  holdKey(key::kPad0, 1);
  EXPECT_TRUE(in->UseGamePad()) << "any button will do";
  holdKey('w', 1);
  EXPECT_FALSE(in->UseGamePad());
  in->ShowCursor(false);  // as fights do
  inputSource::axis("GamePad R XAxis", 0.5f);
  frame();
  EXPECT_TRUE(in->UseGamePad());
  inputSource::axis("GamePad R XAxis", 0);
  inputSource::mouseTurn({5, 0});
  frame();
  EXPECT_FALSE(in->UseGamePad());
  // One change each for the pad's button, the 'w' key, the right stick and the turn of the mouse.
  EXPECT_EQ(changes, 4);

  inputSource::gamePad(true);
  holdKey(key::kPad0, 1);
  EXPECT_TRUE(in->UseGamePad());
  inputSource::gamePad(false);
  frame();
  EXPECT_FALSE(in->UseGamePad()) << "it was unplugged";

  holdKey(key::kPad0, 1);
  EXPECT_EQ(settings::getInt("KeyMappingType"), 1);
  EXPECT_FALSE(make<CustomPCInput>(true)->UseGamePad());
  EXPECT_EQ(settings::getInt("KeyMappingType"), 0) << "the next day there may be no pad";
}

TEST_F(DrawnCursor, IsOverNothingWhileItIsHidden) {
  auto* cover = create("Cover", scenes::find("UI Root"));
  // Covers the whole screen in units, so the cursor is over it wherever it stands.
  cover->add<Widget>()->setSize(1280, 720);
  cover->add<TouchArea>();
  EXPECT_TRUE(in->IsOverUI());
  in->ShowCursor(false);
  EXPECT_FALSE(in->IsOverUI() || in->IsShowCursor);
  in->ShowCursor(true);
  EXPECT_TRUE(in->IsOverUI() && in->IsShowCursor);
}

TEST_F(DrawnCursor, PressesWidgetsWithTheGamePad) {
  SceneObject* object = create("Button", scenes::find("UI Root"));
  object->add<Widget>();
  int32_t clicks = 0;
  object->add<Button>()->clicked.add(Callback<void()>::unowned([&] { ++clicks; }));
  inputSource::mouseMove({960, 540});
  frame();
  // Three frames with the button down are one press and so one click, at the place of the cursor.
  holdKey(key::kPad0, 3);
  frame();
  EXPECT_EQ(clicks, 1);
}

TEST_F(DrawnCursor, DragsWithButtonsAndSticks) {
  inputSource::mouseMove({200, 300});
  inputSource::key(key::kMouse0, true);
  frame();
  EXPECT_TRUE(in->IsTouchBegin && in->IsTouching);
  // The frame of the press only sets the starting point, so the way to that point doesn't count as
  // a drag.
  EXPECT_EQ(in->DeltaPos, Vec3());
  inputSource::mouseMove({960, 540});
  frame();
  inputSource::mouseMove({960 + 30, 540});
  inputSource::wheel(2);
  frame();
  // 30 pixels are 20 units, as the screen's scale is two thirds.
  EXPECT_NEAR(in->DeltaPos.x, 20, 0.01f);
  EXPECT_EQ(in->Delta, 30);
  inputSource::mouseMove({960, 540});
  inputSource::key(kRightMouse, true);
  inputSource::axis("GamePad D YAxis", 1);
  frame(kUsualFrame);
  EXPECT_EQ(in->DeltaPos, Vec3());
  // With the right button down as well, the same way back counts as a movement of two fingers, and
  // the movement for one stays zero.
  EXPECT_NEAR(in->MultiTouchDeltaPos.x, -20, 0.01f);
  EXPECT_FLOAT_EQ(in->MultiTouchDeltaPos.y, 15);
}

}  // namespace
