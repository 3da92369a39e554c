#pragma once
// CustomMobileInput: the input of a touch screen. Positions and ways are in pixels.

#include "core/input/BaseCustomInput.h"

class CustomMobileInput : public BaseCustomInput {
  CLASS(CustomMobileInput, BaseCustomInput)

  void Init(bool useCustomCursor) override;
  void OnStart() override {}
  void ShowCursor(bool) override {}

  Vec3 GetTouchPos() override;
  using BaseCustomInput::IsOverUI;
  bool IsOverUI() override;  // under any finger
  Touch GetTouchByFingerId(int32_t fingerId) override;
  Touch GetTouchInJoystickArea() override;
  Touch GetTouchOutJoystickArea() override;  // nor on a widget

  void onEarlyFrame() override;

 private:
  void Pinch(const Touch& first, const Touch& second);
};
