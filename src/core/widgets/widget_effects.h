#pragma once
// Small helpers that lie beside a widget and watch or move one value of it.

#include "core/prelude.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"

// Holds the opacity of its widget, whatever clips do to it.
class UIExOpacityWidget : public Component {
  CLASS(UIExOpacityWidget, Component)

  float kOpacity = 1;
  FIELDS(kOpacity)

  void SetWidgetAlpha(float value);

  void onFrame() override;
};

// Lets the fill of its picture grow.
class UIExTimeFillAmount : public Component {
  CLASS(UIExTimeFillAmount, Component)

  float time = 0.01f;  // what it grows in a step of 0.01 s, or of a frame where that takes longer
  FIELDS(time)

  void SetFillAmountTime(float f);

 private:
  Routine Grow(float f);
};

// Tells where a panel and a widget lie in the drawing order, for particles that are to lie between them.
class UIExParticle : public Component {
  CLASS(UIExParticle, Component)

  Ref<Panel> kPanel;
  Ref<Widget> kWidget;
  int32_t kPanelRenderQueue = 0;
  int32_t kWidgetRenderQueue = 0;
  int32_t kDepth = 0;
  FIELDS(kPanel, kWidget, kPanelRenderQueue, kWidgetRenderQueue, kDepth)

  void onPhysicsStep() override;
};
