#pragma once
// Moves and zooms the main camera of a test scene: one finger or the mouse moves it, two fingers zoom.

#include "core/prelude.h"
#include "engine/input/input.h"

class CharacterTest : public Component {
  CLASS(CharacterTest, Component)

  NESTED_ENUM(eTouchControl, int32_t, None = 0, Camera = 1)

  void onFrame() override { UpdateInput(); }

 private:
  void UpdateInput();

  eTouchControl m_eTouchCtrl = eTouchControl::None;
  Vec2 m_beforeTouchPos;
};
