#pragma once
// CustomPCInput: the input of mouse, keyboard and game pad. Whichever was used last counts: it moves the
// cursor, which is drawn here, and the hints on buttons name its keys.

#include "core/input/BaseCustomInput.h"

class CustomPCInput : public BaseCustomInput {
  CLASS(CustomPCInput, BaseCustomInput)

  using OnVoidCallBack = Event<>;
  OnVoidCallBack OnKeyMappingCallBack;  // after every change from one to the other

  bool UseGamePad() const override { return mbUseGamePad; }

  void Init(bool useCustomCursor) override;
  void OnStart() override;
  void UseCustomCursor(bool use) override;
  void ShowCursor(bool show) override;  // hidden, the mouse is held in place and only turns the camera

  Vec3 GetTouchPos() override;
  using BaseCustomInput::IsOverUI;
  bool IsOverUI() override;  // never while the cursor is hidden

  void onEarlyFrame() override;

 private:
  bool UpdateCursor();  // false: the drawn cursor doesn't place the pointer
  bool IsPadUsed() const;
  bool IsMouseOrKeyboardUsed() const;
  void CheckController();
  void UpdateKeyHints();
  void UpdateDeltas();

  Ref<SceneObject> mCursor;
  bool mbUseGamePad = false;
  bool mHadGamePad = false;  // when it was asked last
  Vec2 mBeforeMousePos;      // pixels
};
