/*
 * Components that keep writing or reading one value of a widget or panel: an opacity on frames, a
 * fill in a routine, draw queues on physics steps.
 */
#include "core/widgets/widget_effects.h"

REGISTER_CLASS(UIExOpacityWidget)
REGISTER_CLASS(UIExTimeFillAmount)
REGISTER_CLASS(UIExParticle)

void UIExOpacityWidget::SetWidgetAlpha(float value) {
  kOpacity = value;
  if (Widget* widget = get<Widget>()) widget->setAlpha(value);
}

void UIExOpacityWidget::onFrame() {
  // Written again on each frame, so a value set by something else does not last.
  if (Widget* widget = get<Widget>()) widget->setAlpha(kOpacity);
}

void UIExTimeFillAmount::SetFillAmountTime(float f) {
  const ImageWidget* image = get<ImageWidget>();
  if (image && image->fill() != f) restart("fill", Grow(f));
}

Routine UIExTimeFillAmount::Grow(float f) {
  while (ImageWidget* image = get<ImageWidget>()) {
    const float grown = image->fill() + time;
    // Caps the last step. A target below the present fill is taken at once: from 0.8 to 0.3, the
    // first step sets 0.3 and ends.
    image->setFill(std::min(grown, f));
    if (grown >= f) co_return;
    co_await seconds(0.01f);
  }
}

void UIExParticle::onPhysicsStep() {
  if (!kPanel) return;
  // While the widget is hidden, its last queue number stays.
  if (kWidget && kWidget->isVisible()) kWidgetRenderQueue = kWidget->renderQueue();
  kPanelRenderQueue = kPanel->startingRenderQueue();
}
