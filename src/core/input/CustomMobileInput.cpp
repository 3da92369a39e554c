/*
 * Derives the pointer state of a touch screen from the list of touches, anew in each frame. The
 * first touch plays the main pointer and a second one turns the drag into a pinch. The base class
 * handles bound keys before that, so their callbacks still see the touch state of the frame
 * before. mBeforeTouchPos carries the position from frame to frame and must be updated last.
 */
#include "core/input/CustomMobileInput.h"

#include "core/util/scene_objects.h"

REGISTER_CLASS(CustomMobileInput)

namespace {

bool isOver(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

template <class Condition>
Touch findTouch(const Condition& condition) {
  for (const Touch& touch : input::touches())
    if (condition(touch)) return touch;
  // An empty Touch has finger -1, which is how IsOverUI and other callers recognise that nothing
  // matched.
  return {};
}

}  // namespace

void CustomMobileInput::Init(bool useCustomCursor) {
  BaseCustomInput::Init(useCustomCursor);
  InputType = eInputType::Touch;
}

Vec3 CustomMobileInput::GetTouchPos() {
  return input::touches().empty() ? input::mousePosition() : input::touches().front().position;
}

bool CustomMobileInput::IsOverUI() {
  const auto isOnWidget = [this](const Touch& touch) { return IsOverUI(touch.position); };
  return findTouch(isOnWidget).finger >= 0 || IsOverUI(input::mousePosition());
}

Touch CustomMobileInput::GetTouchByFingerId(int32_t fingerId) {
  return findTouch([=](const Touch& touch) { return touch.finger == fingerId; });
}
Touch CustomMobileInput::GetTouchInJoystickArea() {
  return findTouch([](const Touch& touch) { return Utility::IsInJoystickArea(touch.position); });
}
Touch CustomMobileInput::GetTouchOutJoystickArea() {
  return findTouch([this](const Touch& touch) {
    return !Utility::IsInJoystickArea(touch.position) && !IsOverUI(touch.position);
  });
}

void CustomMobileInput::onEarlyFrame() {
  BaseCustomInput::onEarlyFrame();
  const std::vector<Touch>& touches = input::touches();
  if (touches.empty()) return InitTouch();

  const Touch& first = touches.front();
  IsTouchBegin = first.phase == TouchPhase::Began;
  IsTouchEnd = isOver(first);
  IsTouching = !IsTouchBegin && !IsTouchEnd;
  mTouchPos = first.position;
  if (touches.size() > 1) {
    Pinch(first, touches[1]);
  } else {
    IsMultiTouch = IsSubTouchBegin = IsSubTouchEnd = false;
    Delta = 0;
  }
  const Vec3 way = mTouchPos - mBeforeTouchPos;
  // In the first frame mBeforeTouchPos may still be zero from InitTouch, making `way` the whole
  // position; IsTouching is false then, so no jump gets out.
  DeltaPos = IsTouching && !IsMultiTouch ? way : Vec3();
  MultiTouchDeltaPos = IsMultiTouch ? way : Vec3();
  mBeforeTouchPos = mTouchPos;
}

void CustomMobileInput::Pinch(const Touch& first, const Touch& second) {
  if (!IsMultiTouch) mBeforeTouchPos = mTouchPos;  // the drag begins here
  IsMultiTouch = true;
  // Taking each delta off gives the distance one frame ago. Fingers spreading from 100 to 130
  // pixels make Delta 30 * 4 / 60 = 2.
  const float before = length((first.position - first.delta) - (second.position - second.delta));
  const float now = length(first.position - second.position);
  Delta = (now - before) * 4 * kUsualFrame;
  IsSubTouchBegin = second.phase == TouchPhase::Began && Delta == 0;
  IsSubTouchEnd = isOver(second);
}
