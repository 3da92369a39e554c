#pragma once
// Widgets that take the shape of the screen when they first start.

#include "core/prelude.h"
#include "engine/ui/root.h"

// The whole screen in the units of an interface.
Vec2 ScreenInUnits(const UIRoot& root);

// Scales its object on screens that are much wider or higher than 16:9.
class UIExFullScreenScale : public Component {
  CLASS(UIExFullScreenScale, Component)

  float sx = 0, sy = 0;  // what the shape asks for
  FIELDS(sx, sy)

  void onStarted() override;
};

// Makes the picture on its object as large as the screen.
class UIExFullScreenTexture : public Component {
  CLASS(UIExFullScreenTexture, Component)

  NESTED_ENUM(eControlSize, int32_t, Width = 0, Height = 1, All = 2, WidthHalfAndHeight = 3)

  eControlSize m_controlSize = eControlSize::All;
  FIELDS(m_controlSize)

  void onStarted() override;
};

// The same for the width alone.
class UIExFullScreenTextureWidth : public UIExFullScreenTexture {
  CLASS(UIExFullScreenTextureWidth, UIExFullScreenTexture)
  UIExFullScreenTextureWidth() { m_controlSize = eControlSize::Width; }
};
