/*
 * Makes one pointer, with its presses and drags, out of mouse, keyboard and game pad. Once a frame
 * onEarlyFrame reads the buttons, lets UpdateCursor move mTouchPos, and has UpdateDeltas compare
 * it with the frame before. On the way CheckController may switch mbUseGamePad, which decides what
 * moves the drawn cursor and which key hints show. mTouchPos is in units while a drawn cursor is
 * in use and in pixels otherwise; GetTouchPos answers in pixels in both cases.
 */
#include "core/input/CustomPCInput.h"

#include "core/util/scene_objects.h"
#include "engine/asset/assets.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"

REGISTER_CLASS(CustomPCInput)

namespace {

constexpr float kCursorDepth = -150;  // before everything else

// With a drawn cursor the pointer is kept in units of which 1280 span the screen, from its middle.
float unitsPerPixel() { return 1280 / static_cast<float>(std::max(screen::width(), 1)); }
Vec2 middle() { return {static_cast<float>(screen::width() / 2), static_cast<float>(screen::height() / 2)}; }
// At 1920 by 1080 the middle is (960, 540) and a pixel is 2/3 of a unit, so the corner (1920,
// 1080) becomes (640, 360).
Vec2 toUnits(Vec2 pixels) { return (pixels - middle()) * unitsPerPixel(); }
Vec2 toPixels(Vec2 units) { return units * (1 / unitsPerPixel()) + middle(); }

}  // namespace

void CustomPCInput::Init(bool useCustomCursor) {
  BaseCustomInput::Init(useCustomCursor);
  InputType = eInputType::KMGP;
  mbUseGamePad = false;
  UpdateKeyHints();  // whatever was played with the last time
}

// --- The cursor

void CustomPCInput::OnStart() {
  const std::vector<UIRoot*> interfaces = UIRoot::all();
  SceneObject* root = interfaces.empty() ? nullptr : interfaces.front()->object();
  auto* look = mUseCustomCursor ? assets::loadBuiltIn<TemplateAsset>("Input/CursorObject") : nullptr;
  if (root && look) {
    // Made inactive, so that ShowCursor(true) below finds a change to make; with an active cursor
    // it would return before it sets IsShowCursor and the lock.
    mCursor = instantiate(look->root(), root, /*active=*/false);
    Utility::InitTransform(mCursor);
    Utility::SetLayer(mCursor, root->layer(), /*recursively=*/true);
  }
  mBeforeMousePos = input::mousePosition();
  mBeforeTouchPos = toUnits(mBeforeMousePos);
  ShowCursor(true);
}

void CustomPCInput::UseCustomCursor(bool use) {
  BaseCustomInput::UseCustomCursor(use);
  input::showCursor(!use);
  if (mCursor) mCursor->setActive(use);
}

void CustomPCInput::ShowCursor(bool show) {
  if (!mUseCustomCursor || !mCursor || mCursor->activeSelf() == show) return;
  if (show && mbUseGamePad) mTouchPos = mBeforeTouchPos;
  input::lockCursor(!show);
  IsShowCursor = show;
  mCursor->setActive(show);
}

Vec3 CustomPCInput::GetTouchPos() {
  return mUseCustomCursor && mCursor ? toPixels(mTouchPos.xy()) : input::mousePosition();
}

bool CustomPCInput::IsOverUI() { return !input::isCursorLocked() && IsOverUI(GetTouchPos()); }

bool CustomPCInput::UpdateCursor() {
  if (!mUseCustomCursor) return false;
  input::showCursor(!mCursor);
  if (!mCursor) return false;
  // The pointer stays where it is, but the answer is true: on false, onEarlyFrame would put pixels
  // into mTouchPos, which holds units here.
  if (LockCursor) return true;
  CheckController();
  if (mbUseGamePad) {
    const float speed = WayOfStick(Sensitivity * 1.8f);
    const Vec2 edge = middle() * unitsPerPixel();
    mTouchPos.x = clamp(mTouchPos.x + GetXAxis(true) * speed, -edge.x, edge.x);
    mTouchPos.y = clamp(mTouchPos.y + GetYAxis(true) * speed, -edge.y, edge.y);
  } else {
    mTouchPos = toUnits(input::mousePosition());
  }
  if (const SceneObject* parent = mCursor->parent())
    mCursor->setPosition({pointer::pointOn(*parent, GetTouchPos().xy()), kCursorDepth});
  // Stored after CheckController, which needs the position of the frame before to see a movement.
  mBeforeMousePos = input::mousePosition();
  return true;
}

// --- Mouse or game pad

bool CustomPCInput::IsPadUsed() const {
  using enum eAxisName;
  const auto isTilted = [this](eAxisName axis) { return Axis(axis) != 0; };
  // kPad0 divides the key codes: those from it upwards count as the pad, those below as mouse or
  // keyboard.
  const auto isPressed = [](const KeyEvent& event) { return event.down && event.code >= key::kPad0; };
  return std::ranges::any_of(input::keyEvents(), isPressed) ||
         std::ranges::any_of(
             std::array{GamePad_L_XAxis, GamePad_L_YAxis, GamePad_R_XAxis, GamePad_R_YAxis, GamePad_D_XAxis,
                        GamePad_D_YAxis, GamePad_L_Trigger, GamePad_R_Trigger},
             isTilted);
}

bool CustomPCInput::IsMouseOrKeyboardUsed() const {
  const auto isPressed = [](const KeyEvent& event) { return event.down && event.code < key::kPad0; };
  // A locked mouse is held in place, so its position tells nothing and its axes are asked instead.
  const bool isTurned =
      input::isCursorLocked() && (Axis(eAxisName::MouseX) != 0 || Axis(eAxisName::MouseY) != 0);
  return isTurned || length(input::mousePosition() - mBeforeMousePos) >= 0.1f ||
         std::ranges::any_of(input::keyEvents(), isPressed);
}

void CustomPCInput::CheckController() {
  // True just in the call that finds the pad gone: exchange gives the old answer and stores the
  // new one, which the right side then reads.
  const bool isUnplugged = std::exchange(mHadGamePad, input::hasGamePad()) && !mHadGamePad;
  const bool usesMouse = isUnplugged || IsMouseOrKeyboardUsed();
  // If both were used in one frame the mouse wins: it takes over from the pad, and the pad can't
  // take over from it.
  if (mbUseGamePad ? !usesMouse : usesMouse || !IsPadUsed()) return;
  const Vec2 mouse = input::mousePosition();
  mTouchPos = toUnits({clamp(mouse.x, 0, static_cast<float>(screen::width())),
                       clamp(mouse.y, 0, static_cast<float>(screen::height()))});
  mbUseGamePad = !mbUseGamePad;
  UpdateKeyHints();
}

void CustomPCInput::UpdateKeyHints() {
  settings::setInt("KeyMappingType", mbUseGamePad ? 1 : 0);
  ShowBattleKeys(!mbUseGamePad);
  // Called last, so that listeners find the flag and the stored setting already changed.
  OnKeyMappingCallBack();
}

// --- The pointer

void CustomPCInput::onEarlyFrame() {
  BaseCustomInput::onEarlyFrame();
  IsTouchBegin = GetButtonDown(eKeyKind::Select);
  IsTouchEnd = GetButtonUp(eKeyKind::Select);
  IsTouching = GetButton(eKeyKind::Select);
  IsSubTouchBegin = GetButtonDown(eKeyKind::MouseRight);
  IsSubTouchEnd = GetButtonUp(eKeyKind::MouseRight);
  IsMultiTouch = IsTouching && GetButton(eKeyKind::MouseRight);
  if (!UpdateCursor()) mTouchPos = input::mousePosition();
  UpdateDeltas();
  if (mbUseGamePad && IsShowCursor) pointer::steer(GetTouchPos().xy(), GetButton(eKeyKind::Select, true));
}

void CustomPCInput::UpdateDeltas() {
  using enum eAxisName;
  const float triggers = Axis(GamePad_L_Trigger) + Axis(GamePad_R_Trigger);
  Delta = (Axis(Mouse_ScrollWheel) + WayOfStick(triggers)) * Sensitivity;
  const Vec3 way = IsTouchBegin ? Vec3() : mTouchPos - mBeforeTouchPos;  // a drag begins with the press
  const float speed = WayOfStick(Sensitivity);
  const Vec3 stick = Vec3(GetRStickXAxis(), -GetRStickYAxis()) * speed;
  const Vec3 cross = Vec3(GetDPadXAxis(), -GetDPadYAxis()) * speed;
  // The cross counts as a drag with both buttons even when none is pressed, and it rules out a
  // drag of one.
  const bool isDragOfBoth = IsMultiTouch || cross != Vec3();
  const bool isDragOfOne = !isDragOfBoth && (IsTouching || stick != Vec3());
  DeltaPos = isDragOfOne ? way + stick : Vec3();
  MultiTouchDeltaPos = isDragOfBoth ? way + cross : Vec3();
  // Stored in every frame, pressed or not, so that the next way covers one frame and not the whole
  // drag.
  mBeforeTouchPos = mTouchPos;
}
