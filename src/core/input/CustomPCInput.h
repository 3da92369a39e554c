#pragma once
// CustomPCInput: the input of mouse, keyboard and game pad. It draws its own cursor, which follows the mouse,
// or the left stick once that has moved, until the mouse moves again. The hints on the buttons of a battle
// change with it.

#include "core/input/BaseCustomInput.h"

class CustomPCInput : public BaseCustomInput {
  CLASS(CustomPCInput, BaseCustomInput)

  using OnVoidCallBack = Callback<void()>;
  OnVoidCallBack OnKeyMappingCallBack;  // after every change of the hints

  bool UseGamePad() const { return mbUseGamePad; }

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
  void CheckController();
  void UpdateKeyHints();
  void UpdateDeltas();

  Ref<SceneObject> mCursor;
  bool mbUseGamePad = false;
  Vec2 mBeforeMousePos;  // pixels
};
