// How the user turns the battle's camera.

#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/render/screen.h"
#include "engine/time/time.h"

static constexpr float kLowest = -12, kHighest = 45;  // degrees

static BaseCustomInput* device() { return AppMgr::Instance()->CustomInput; }
static bool isTouchScreen() { return device()->InputType == BaseCustomInput::eInputType::Touch; }

bool InGameCamera::TakesInput() const {
  if (!mPlayer || !mPlayer->Input || Mode != EMode::DEFAULT || !device()) return false;
  const World* world = World::Instance();
  if (!world) return true;
  const bool hidden = (world->UIPlay && !world->UIPlay->object()->active()) ||
                      (world->EnemyMgr && !world->EnemyMgr->object()->active());
  return !hidden && !world->IsEndGame;
}

// A finger never holds quite still, and never comes down twice on the same spot.
static bool isFar(const Vec2& a, const Vec2& b) {
  return length(a - b) > 0.05f * static_cast<float>(screen::height());
}

// The corner of the stick is only one on a touch screen.
static bool isTaken(const Vec2& pointer) {
  if (!isTouchScreen()) return device()->IsOverUI();
  return Utility::IsInJoystickArea(pointer) || device()->IsOverUI(pointer);
}

void InGameCamera::onFrame() {
  if (!TakesInput()) return;
  if (!usesUserSetting_) CheckDoublePress();
  const Vec2 at = ReadPointer();
  if (usesUserSetting_ && DefaultSetting.isTargetBoss) return;
  if (isTaken(at)) return EndTouch();
  if (isTouchScreen() ? TurnByFinger(at) : TurnByMouse()) {
    StopTurnToTarget();
    DefaultSetting.LookAtPlayerBack = false;
  }
  pointer_ = at;
}

void InGameCamera::CheckDoublePress() {
  constexpr double kLongest = 0.3;
  const Vec2 at = device()->GetTouchPos().xy();
  if (pressed_ && isFar(at, pressedAt_)) pressed_.reset();
  if (!device()->GetButtonDown(BaseCustomInput::eKeyKind::Select) || isTaken(at)) return;
  const double now = time::unscaledNow();
  const auto first = std::exchange(pressed_, std::nullopt);
  pressedAt_ = at;
  if (!first)
    pressed_ = now;
  else if (now - *first <= kLongest + time::kRounding)
    SetPlayerBackCamera(0.75f);
}

Vec2 InGameCamera::ReadPointer() {
  Vec2 at = device()->GetTouchPos().xy();
  bool begins = device()->IsTouchBegin, ends = device()->IsTouchEnd;
  if (isTouchScreen()) {
    const Touch touch = device()->GetTouchOutJoystickArea();
    if (touch.finger >= 0) at = touch.position;
    begins = touch.finger >= 0 && touch.phase == TouchPhase::Began;
    ends = touch.finger < 0 || touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
  }
  if (ends) EndTouch();
  if (begins) dragFrom_ = pointer_ = at;
  return at;
}

// Of the option for the camera, 0 to 10, of which 5 is the middle.
static float sensitivity() {
  const auto steps = static_cast<float>(FSaveData::Instance()->CameraSensitivity - 5);
  return steps > 0 ? steps * 2 : std::pow(std::abs(steps) + 1, -2.0f);
}

// Ways add up until steps have used them up, however many frames lie between two steps.
void InGameCamera::Drag(float right, float up) {
  dragged_ = {dragged_.x + right, clamp(dragged_.y - up, kLowest, kHighest)};
}

// The rig itself goes round: what only led its goal round would be lost where it comes to rest in between.
void InGameCamera::TurnAsDragged() {
  constexpr float kShare = 0.33f;  // of what is left
  const float turn = dragged_.x * kShare;
  if (turn == 0) return;
  dragged_.x -= turn;
  const Vec3 player = PlayerPos();
  object()->setWorldPosition(player + Quat::euler({0, turn, 0}) * (object()->worldPosition() - player));
}

// True when it counts as a turn of the user's.
bool InGameCamera::TurnByFinger(const Vec2& at) {
  if (!dragFrom_) return false;
  const Vec2 way = (at - pointer_) * sensitivity();
  Drag(way.x * 0.11f, way.y * 0.2f);
  return isFar(at, *dragFrom_);
}

bool InGameCamera::TurnByMouse() {
  const Vec2 way{device()->GetMouseXAxis(), device()->GetMouseYAxis()};
  Drag(way.x * device()->Sensitivity * 0.19f, way.y);
  return way != Vec2{};
}
