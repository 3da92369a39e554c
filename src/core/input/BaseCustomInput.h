#pragma once
// BaseCustomInput: the player's input, the same for touch screen, mouse, keyboard and game pad.
// AppMgr::Instance()->CustomInput is the only one; there is none on the Nintendo service.
//
// A logical key stands for a key of the phone build, a key or mouse button of the PC build, which the player
// may choose anew, and a button of the game pad. Keys are numbered as in engine/input/input.h. The pointer
// state is that of the current frame, complete before anyone's physics step or frame hook runs.
//
// During a battle a logical key also works the button on the screen that is bound to it. A binding stays
// until the next one of its key, so a battle binds all its keys.

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "core/LayerHook.h"
#include "core/enums/stages.h"
#include "core/prelude.h"
#include "core/widgets/PressInterval.h"
#include "core/widgets/UIButton.h"
#include "engine/input/input.h"
#include "engine/time/time.h"

class BaseCustomInput : public Component {
  CLASS(BaseCustomInput, Component)

  NESTED_ENUM(eInputType, int32_t, Touch = 0, KMGP = 1)  // a touch screen; keyboard, mouse and game pad
  // The player may choose the keys of Left to ChangeWeapon.
  NESTED_ENUM(eKeyKind, int32_t, None = 0, Left = 1, Right = 2, Up = 3, Down = 4, Pause = 5, Attack = 6,
              Dash = 7, WeaponSkill = 8, SupporterSkill = 9, USkill = 10, ChangeWeapon = 11, PCCount = 12,
              Select = 13, MouseRight = 14, FigureRotX = 15, FigureRotY = 16, FigureRotZ = 17, PadLB = 18,
              PadRB = 19, Count = 20)
  NESTED_ENUM(eAxisName, int32_t, MouseX = 0, MouseY = 1, Mouse_ScrollWheel = 2, GamePad_L_Trigger = 3,
              GamePad_R_Trigger = 4, GamePad_L_XAxis = 5, GamePad_L_YAxis = 6, GamePad_R_XAxis = 7,
              GamePad_R_YAxis = 8, GamePad_D_XAxis = 9, GamePad_D_YAxis = 10, Count = 11)

  class sKeyMapping {
   public:
    sKeyMapping(eKeyKind kind, int32_t keyMobile, int32_t keyPC, int32_t keyPad)
        : mKind(kind), mKeyMobile(keyMobile), mKeyPC(keyPC), mKeyPad(keyPad) {}

    bool GetButtonDown() const;
    bool GetButtonUp() const;
    bool GetButton(bool gamePadOnly) const;

    eKeyKind GetKeyKind() const { return mKind; }
    int32_t GetMobileKey() const { return mKeyMobile; }
    int32_t GetPCKey() const { return mKeyPC; }
    int32_t GetGamePadKey() const { return mKeyPad; }
    void ChangeKeyboardKey(int32_t newKey) { mKeyPC = newKey; }

    void BindButton(UIButton* uiBtn, Callback<void()> onClick, Callback<void()> onPressing1,
                    Callback<void()> onPressing2, Callback<void()> onPressed, Callback<void()> onPressStart,
                    Callback<void()> onTouchEnd, float holdTime);
    void ChangeShowKeyMapping(bool isKeyboard);
    void Update(bool works);  // once a frame; `works`: bound keys count now

   private:
    void Press();
    void Hold();
    void Release();

    eKeyKind mKind;
    int32_t mKeyMobile;
    int32_t mKeyPC;
    int32_t mKeyPad;

    bool mbBind = false;
    Ref<UIButton> mUIBtn;
    Callback<void()> mOnClick, mOnPressing1, mOnPressing2, mOnPressed, mOnPressStart, mOnTouchEnd;
    float mHoldTime = 0.3f;  // seconds from which on a press is a hold
    std::optional<double>
        mCheckTime;         // when the current press began, in time that slow motion doesn't stretch
    bool mHolding = false;  // it is a hold already
    PressInterval mDeltaTime;
  };

  // --- Logical keys. One without a mapping is never pressed, and what is asked of it changes nothing.
  bool GetButtonDown(eKeyKind kind) const;  // went down this frame
  bool GetButtonUp(eKeyKind kind) const;
  bool GetButton(eKeyKind kind, bool gamePadOnly = false) const;  // is held

  // --- Directions. Right and up are positive; keys and sticks add up.
  float GetXAxis(bool gamePadOnly = false) const;
  float GetYAxis(bool gamePadOnly = false) const;
  float GetMouseXAxis() const;  // turns the camera in this frame: the mouse and the right stick
  float GetMouseYAxis() const;
  float GetRStickXAxis() const;
  float GetRStickYAxis() const;
  float GetDPadXAxis() const;  // with left and down positive
  float GetDPadYAxis() const;

  bool InverseXAxis = false;  // the battle turns the player's directions round
  bool InverseYAxis = false;
  bool InverseCameraXAxis = false;  // the player's choice, for GetMouseXAxis and GetMouseYAxis
  bool InverseCameraYAxis = false;

  // --- The pointer, this frame
  eInputType InputType = eInputType::KMGP;
  virtual bool UseGamePad() const { return false; }  // it was used last, before mouse and keyboard
  bool IsTouchBegin = false;                         // the first finger or the main mouse button
  bool IsTouchEnd = false;
  bool IsTouching = false;
  bool IsSubTouchBegin = false;  // the second finger or the right mouse button
  bool IsSubTouchEnd = false;
  bool IsMultiTouch = false;  // both are held
  // Ways, whose sum is the same however many frames a second come.
  static constexpr float kUsualFrame = 1.0f / 60;  // seconds; turns a way into a speed and back
  float Delta = 0;                                 // zoom: positive when fingers spread
  Vec3 DeltaPos;                                   // drag of one
  Vec3 MultiTouchDeltaPos;                         // drag of both
  float Sensitivity = 15;                          // set with SetSensitivity
  bool IsShowCursor = false;                       // set with ShowCursor
  bool LockCursor = false;                         // the drawn cursor stays where it is

  virtual Vec3 GetTouchPos() = 0;  // pixels from the lower left corner
  virtual bool IsOverUI() = 0;     // a widget lies under it
  bool IsOverUI(const Vec3& pos) const;
  bool IsNoTouch() const { return !IsTouchBegin && !IsTouchEnd && !IsTouching; }
  // A finger of -1 means that there is no such touch; only a touch screen has any.
  virtual Touch GetTouchByFingerId(int32_t) { return {}; }
  virtual Touch GetTouchInJoystickArea() { return {}; }
  virtual Touch GetTouchOutJoystickArea() { return {}; }
  virtual void InitTouch();  // as if nothing had been touched

  // --- For the application root and the scenes
  virtual void Init(bool useCustomCursor);
  virtual void OnStart() = 0;              // a scene has started
  virtual void ShowCursor(bool show) = 0;  // hidden while a battle runs; phones have none
  virtual void UseCustomCursor(bool use) { mUseCustomCursor = use; }
  virtual void SetSensitivity(float sensitivity) { Sensitivity = sensitivity; }

  // --- Buttons on the screen. onClick: at once, when the key goes down. onPressing1 and 2: when it has been
  // held for holdTime seconds; then onPressed at its end. onPressStart: in every frame of a press.
  // onTouchEnd: at the end of each. Any of them may be empty, and so may the button.
  void BindButton(eKeyKind kind, UIButton* uiBtn, Callback<void()> onClick, Callback<void()> onPressing1,
                  Callback<void()> onPressing2, Callback<void()> onPressed, Callback<void()> onPressStart,
                  Callback<void()> onTouchEnd, float holdTime);
  void ChangeShowKeyMapping(eKeyKind kind, bool isKeyboard);  // the hint on the bound button
  void ShowBattleKeys(bool isKeyboard);                       // those of all buttons of a fight

  // --- The player's choice of PC keys. It holds at once and is kept by SavePCKeySettings.
  sKeyMapping* GetKeyMapping(eKeyKind kind);    // null for none
  sKeyMapping* GetKeyMapping(int32_t keyCode);  // of the keys that the player may choose; null for none
  bool IsConflictPCKeyCode(eKeyKind kind, int32_t keyCode) const;  // another of them has it
  void ChangePCKey(eKeyKind kind, int32_t newKey);
  void InitPCKeyMapping();  // as they were at first
  void SavePCKeySettings() const;
  void LoadPCKeySettings();
  static int32_t GetTextID(eKeyKind kind);      // its name for the player; 0 for none
  static std::string KeyName(int32_t keyCode);  // in the player's language; empty for no key

  // What the battle tells; keys work no buttons in special stages.
  static inline HOOK(eSTAGETYPE(), GetStageType);

  void onEarlyFrame() override;

 protected:
  float Axis(eAxisName name) const { return input::axis(mArrayAxisName[toNumber(name)]); }
  // A stick tells a speed, a mouse the way of a frame: so far does the stick lead in this one.
  static float WayOfStick(float tilt) { return tilt * time::unscaledDelta() / kUsualFrame; }

  bool mUseCustomCursor = false;
  std::vector<sKeyMapping> mDicKey;  // in the order in which they are looked through
  std::array<std::string, 11> mArrayAxisName;
  Vec3 mTouchPos;  // in the units of the device
  Vec3 mBeforeTouchPos;

 private:
  const sKeyMapping* Find(eKeyKind kind) const;
  bool BoundKeysWork();
};
