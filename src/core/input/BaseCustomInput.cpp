/*
 * Turns the raw state of keys, sticks and mouse into logical keys, directions and calls to bound
 * buttons. Init must run first: it builds mDicKey from the table of defaults, lays the saved PC
 * keys over it and fills the axis names. Queries then scan mDicKey for a kind and ask its mapping
 * about all its devices. Once a frame onEarlyFrame lets every mapping end, begin or continue its
 * press. The options change the PC key in the same mappings, so queries and button hints follow at
 * once, while saving is a separate step.
 */
#include "core/input/BaseCustomInput.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/widgets/UIButtonPressing.h"
#include "engine/store/settings.h"
#include "engine/ui/pointer.h"

REGISTER_CLASS(BaseCustomInput)

namespace {

using eKeyKind = BaseCustomInput::eKeyKind;

constexpr int32_t kLeftMouse = key::kMouse0, kRightMouse = key::kMouse0 + 1;
constexpr int32_t pad(int32_t button) { return key::kPad0 + button; }

// The order decides which of two keys with the same code is found first.
struct KeyDefault {
  eKeyKind kind;
  int32_t mobile;
  int32_t pc;
  int32_t pad;
  int32_t text;  // its name for the player
};
// Several kinds share a code on purpose: the left mouse button is both Select and Attack, and
// pad(0) both Select and Dash. A query by kind answers for each of them, so one press counts for
// both.
constexpr KeyDefault kKeyDefaults[] = {
    {eKeyKind::Left, 0, 'a', 0, 581},
    {eKeyKind::Right, 0, 'd', 0, 582},
    {eKeyKind::Up, 0, 'w', 0, 579},
    {eKeyKind::Down, 0, 's', 0, 580},
    {eKeyKind::Select, kLeftMouse, kLeftMouse, pad(0), 574},
    {eKeyKind::Pause, 0, key::kEscape, pad(7), 558},
    {eKeyKind::MouseRight, 0, kRightMouse, 0, 0},
    {eKeyKind::Attack, 0, kLeftMouse, pad(2), 552},
    {eKeyKind::Dash, 0, key::kSpace, pad(0), 554},
    {eKeyKind::WeaponSkill, 0, 'q', pad(3), 553},
    {eKeyKind::SupporterSkill, 0, 'e', pad(1), 551},
    {eKeyKind::USkill, 0, 'f', pad(5), 557},
    {eKeyKind::ChangeWeapon, 0, kRightMouse, pad(4), 556},
    {eKeyKind::FigureRotX, 0, 0, pad(2), 0},
    {eKeyKind::FigureRotY, 0, 0, pad(3), 0},
    {eKeyKind::FigureRotZ, 0, 0, pad(1), 0},
    {eKeyKind::PadLB, 0, 0, pad(4), 0},
    {eKeyKind::PadRB, 0, 0, pad(5), 0},
};

// Relies on the numbering of eKeyKind: Left is 1 and ChangeWeapon 11, while Select at 13 and
// MouseRight at 14 fall outside. A new kind that the player may choose needs a number inside this
// range.
constexpr bool isChosenByPlayer(eKeyKind kind) {
  return kind >= eKeyKind::Left && kind <= eKeyKind::ChangeWeapon;
}

// The enum name is part of the stored name, so renaming a kind loses the player's saved key for
// it.
std::string settingOf(eKeyKind kind) { return fillIn("KeySetting_{0}", enumName(kind)); }

}  // namespace

void BaseCustomInput::Init(bool useCustomCursor) {
  mUseCustomCursor = useCustomCursor;
  // Drops all bindings and leaves pointers from GetKeyMapping dangling, as they point into this
  // vector.
  mDicKey.clear();
  for (const KeyDefault& key : kKeyDefaults) mDicKey.emplace_back(key.kind, key.mobile, key.pc, key.pad);
  // Must keep the order of eAxisName, since Axis uses its number as the index: GamePad_L_XAxis is
  // 5 and finds the sixth name.
  mArrayAxisName = {
      "MouseX",          "MouseY",          "Mouse ScrollWheel", "GamePad L Trigger", "GamePad R Trigger",
      "GamePad L XAxis", "GamePad L YAxis", "GamePad R XAxis",   "GamePad R YAxis",   "GamePad D XAxis",
      "GamePad D YAxis"};
  LoadPCKeySettings();
  InverseXAxis = InverseYAxis = LockCursor = false;
}

// --- Logical keys

const BaseCustomInput::sKeyMapping* BaseCustomInput::Find(eKeyKind kind) const {
  for (const sKeyMapping& mapping : mDicKey)
    if (mapping.GetKeyKind() == kind) return &mapping;
  return nullptr;
}
BaseCustomInput::sKeyMapping* BaseCustomInput::GetKeyMapping(eKeyKind kind) {
  return const_cast<sKeyMapping*>(Find(kind));
}
BaseCustomInput::sKeyMapping* BaseCustomInput::GetKeyMapping(int32_t keyCode) {
  // Skipping the fixed kinds matters: by default the left mouse button gives Attack here, although
  // Select stands earlier in the list with the same code.
  for (sKeyMapping& mapping : mDicKey)
    if (isChosenByPlayer(mapping.GetKeyKind()) && mapping.GetPCKey() == keyCode) return &mapping;
  return nullptr;
}

bool BaseCustomInput::GetButtonDown(eKeyKind kind) const {
  const sKeyMapping* mapping = Find(kind);
  return mapping && mapping->GetButtonDown();
}
bool BaseCustomInput::GetButtonUp(eKeyKind kind) const {
  const sKeyMapping* mapping = Find(kind);
  return mapping && mapping->GetButtonUp();
}
bool BaseCustomInput::GetButton(eKeyKind kind, bool gamePadOnly) const {
  const sKeyMapping* mapping = Find(kind);
  return mapping && mapping->GetButton(gamePadOnly);
}

bool BaseCustomInput::sKeyMapping::GetButtonDown() const {
  return input::keyDown(mKeyMobile) || input::keyDown(mKeyPC) || input::keyDown(mKeyPad);
}
bool BaseCustomInput::sKeyMapping::GetButtonUp() const {
  return input::keyUp(mKeyMobile) || input::keyUp(mKeyPC) || input::keyUp(mKeyPad);
}
bool BaseCustomInput::sKeyMapping::GetButton(bool gamePadOnly) const {
  return input::key(mKeyPad) || (!gamePadOnly && (input::key(mKeyMobile) || input::key(mKeyPC)));
}

// --- Directions

float BaseCustomInput::GetXAxis(bool gamePadOnly) const {
  // Left wins when both keys are held. The sum isn't clamped: the right key with a stick at 1
  // gives 2, so a caller that needs a unit range must limit it.
  const float keys = GetButton(eKeyKind::Left, gamePadOnly)    ? -1.0f
                     : GetButton(eKeyKind::Right, gamePadOnly) ? 1.0f
                                                               : 0.0f;
  return keys + Axis(eAxisName::GamePad_L_XAxis);
}
float BaseCustomInput::GetYAxis(bool gamePadOnly) const {
  const float keys = GetButton(eKeyKind::Up, gamePadOnly)     ? 1.0f
                     : GetButton(eKeyKind::Down, gamePadOnly) ? -1.0f
                                                              : 0.0f;
  return keys + Axis(eAxisName::GamePad_L_YAxis);
}
float BaseCustomInput::GetMouseXAxis() const {
  // Only the stick is scaled by the frame time. A tilt of 1 adds 1 in a frame of 1/60 second and 2
  // in one of 1/30, so the camera turns equally far per second at both rates.
  const float turn = Axis(eAxisName::MouseX) + WayOfStick(GetRStickXAxis());
  return InverseCameraXAxis ? -turn : turn;
}
float BaseCustomInput::GetMouseYAxis() const {
  const float turn = Axis(eAxisName::MouseY) + WayOfStick(GetRStickYAxis());
  return InverseCameraYAxis ? -turn : turn;
}
float BaseCustomInput::GetRStickXAxis() const { return Axis(eAxisName::GamePad_R_XAxis); }
float BaseCustomInput::GetRStickYAxis() const { return Axis(eAxisName::GamePad_R_YAxis); }
float BaseCustomInput::GetDPadXAxis() const { return -Axis(eAxisName::GamePad_D_XAxis); }
float BaseCustomInput::GetDPadYAxis() const { return -Axis(eAxisName::GamePad_D_YAxis); }

// --- The pointer

bool BaseCustomInput::IsOverUI(const Vec3& pos) const { return pointer::isOverUI(pos.xy()); }

void BaseCustomInput::InitTouch() {
  IsTouchBegin = IsTouchEnd = IsTouching = IsSubTouchBegin = IsSubTouchEnd = IsMultiTouch = false;
  Delta = 0;
  DeltaPos = MultiTouchDeltaPos = mTouchPos = mBeforeTouchPos = {};
}

// --- Bound buttons

void BaseCustomInput::BindButton(eKeyKind kind, UIButton* uiBtn, Callback<void()> onClick,
                                 Callback<void()> onPressing1, Callback<void()> onPressing2,
                                 Callback<void()> onPressed, Callback<void()> onPressStart,
                                 Callback<void()> onTouchEnd, float holdTime) {
  if (sKeyMapping* mapping = GetKeyMapping(kind))
    mapping->BindButton(uiBtn, std::move(onClick), std::move(onPressing1), std::move(onPressing2),
                        std::move(onPressed), std::move(onPressStart), std::move(onTouchEnd), holdTime);
}

void BaseCustomInput::ChangeShowKeyMapping(eKeyKind kind, bool isKeyboard) {
  if (sKeyMapping* mapping = GetKeyMapping(kind)) mapping->ChangeShowKeyMapping(isKeyboard);
}

void BaseCustomInput::ShowBattleKeys(bool isKeyboard) {
  using enum eKeyKind;
  for (const eKeyKind kind : {Attack, Dash, WeaponSkill, SupporterSkill, USkill, ChangeWeapon, Pause})
    ChangeShowKeyMapping(kind, isKeyboard);
}

void BaseCustomInput::sKeyMapping::BindButton(UIButton* uiBtn, Callback<void()> onClick,
                                              Callback<void()> onPressing1, Callback<void()> onPressing2,
                                              Callback<void()> onPressed, Callback<void()> onPressStart,
                                              Callback<void()> onTouchEnd, float holdTime) {
  mbBind = true;
  mUIBtn = uiBtn;
  mOnClick = std::move(onClick);
  mOnPressing1 = std::move(onPressing1);
  mOnPressing2 = std::move(onPressing2);
  mOnPressed = std::move(onPressed);
  mOnPressStart = std::move(onPressStart);
  mOnTouchEnd = std::move(onTouchEnd);
  mHoldTime = holdTime;
  // Forgets a press in progress, so the new callbacks get no end of a press that belonged to the
  // old ones. If the key is still held, Hold starts a fresh press without onClick.
  mCheckTime.reset();
  mHolding = false;
  mDeltaTime = {};
  // The hint starts with the PC key whichever device is in use; ShowBattleKeys(false) switches it
  // to the pad.
  ChangeShowKeyMapping(true);
}

void BaseCustomInput::sKeyMapping::ChangeShowKeyMapping(bool isKeyboard) {
  if (mUIBtn) mUIBtn->ShowKeyMapping(isKeyboard ? mKeyPC : mKeyPad);
}

void BaseCustomInput::onEarlyFrame() {
  const bool works = BoundKeysWork();
  // Update runs even when bound keys don't work, because a press that has already begun must still
  // be ended.
  for (sKeyMapping& mapping : mDicKey) mapping.Update(works);
}

bool BaseCustomInput::BoundKeysWork() {
  const AppMgr* app = AppMgr::Instance();
  if (!app || !app->IsInGameScene() || GetStageType() == eSTAGETYPE::STAGE_SPECIAL) return false;
  const bool hasMouse = app->configData && app->configData->m_ServiceType == Config::eServiceType::Steam;
  // With a mouse, a click on a widget would also be an attack, so nothing bound works while the
  // pointer is over the UI, keyboard and pad included.
  return !hasMouse || !IsOverUI();
}

void BaseCustomInput::sKeyMapping::Update(bool works) {
  if (!mbBind) return;
  const bool isHeld = GetButton(false), isNew = GetButtonDown();
  // Comes before the check of `works`, so that onTouchEnd isn't lost. The second condition catches
  // a key let go and pressed again within one frame: it looks held throughout, yet the old press
  // must end before the new one begins.
  if (mCheckTime && (!isHeld || (isNew && GetButtonUp()))) Release();
  if (!works) return;
  if (isNew) Press();
  if (isHeld) Hold();
}

void BaseCustomInput::sKeyMapping::Press() {
  const double interval = mDeltaTime.Press();
  // Set before mOnClick, so that a handler which reads deltaTime sees the interval of this press.
  if (auto* button = dynamic_cast<UIButtonPressing*>(mUIBtn.get())) button->deltaTime = interval;
  if (mUIBtn) mUIBtn->PlayClickEffect();
  mOnClick();
}

void BaseCustomInput::sKeyMapping::Hold() {
  mOnPressStart();
  const double now = time::unscaledNow();
  if (!mCheckTime) {
    mCheckTime = now;
    return;
  }
  // Fires once per press. With 0.3 seconds and a start at 10.0, a frame at 10.2 returns here and
  // one at 10.3 goes on; the tolerance keeps rounding from delaying that to the next frame.
  if (mHolding || now - *mCheckTime < static_cast<double>(mHoldTime) - time::kRounding) return;
  mHolding = true;
  if (mUIBtn) mUIBtn->PlayClickEffect();
  mOnPressing1();
  mOnPressing2();
}

void BaseCustomInput::sKeyMapping::Release() {
  mCheckTime.reset();
  // A short tap gets only mOnTouchEnd, a hold mOnPressed before it. The state is cleared first, so
  // a callback may bind the key anew.
  if (std::exchange(mHolding, false)) mOnPressed();
  mOnTouchEnd();
}

// --- The player's choice

bool BaseCustomInput::IsConflictPCKeyCode(eKeyKind kind, int32_t keyCode) const {
  return std::any_of(mDicKey.begin(), mDicKey.end(), [&](const sKeyMapping& mapping) {
    const eKeyKind other = mapping.GetKeyKind();
    // Without the range check, Attack on the left mouse button would always clash with Select.
    return other != kind && isChosenByPlayer(other) && mapping.GetPCKey() == keyCode;
  });
}

void BaseCustomInput::ChangePCKey(eKeyKind kind, int32_t newKey) {
  sKeyMapping* mapping = GetKeyMapping(kind);
  if (!mapping) return;
  // Neither looks for conflicts nor saves: ask IsConflictPCKeyCode before and call
  // SavePCKeySettings afterwards.
  mapping->ChangeKeyboardKey(newKey);
  mapping->ChangeShowKeyMapping(!UseGamePad());  // a fight may lie below the options
}

void BaseCustomInput::InitPCKeyMapping() {
  for (const KeyDefault& key : kKeyDefaults)
    if (isChosenByPlayer(key.kind)) ChangePCKey(key.kind, key.pc);
}

void BaseCustomInput::SavePCKeySettings() const {
  // Writes the fixed kinds too, and loading reads them back, so a new PC default in the table
  // doesn't reach a player who has saved.
  for (const sKeyMapping& mapping : mDicKey)
    settings::setInt(settingOf(mapping.GetKeyKind()), mapping.GetPCKey());
}

void BaseCustomInput::LoadPCKeySettings() {
  // The present key is the fallback; during Init that is the default from the table.
  for (sKeyMapping& mapping : mDicKey)
    mapping.ChangeKeyboardKey(settings::getInt(settingOf(mapping.GetKeyKind()), mapping.GetPCKey()));
}

int32_t BaseCustomInput::GetTextID(eKeyKind kind) {
  for (const KeyDefault& key : kKeyDefaults)
    if (key.kind == kind) return key.text;
  return 0;
}

std::string BaseCustomInput::KeyName(int32_t keyCode) {
  constexpr int32_t kLeftButton = 1034060, kRightButton = 1034061;
  if (keyCode == kLeftMouse) return TextOf(kLeftButton);
  if (keyCode == kRightMouse) return TextOf(kRightButton);
  return keyCode == key::kNone ? std::string() : input::keyName(keyCode);
}
