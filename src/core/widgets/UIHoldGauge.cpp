/*
 * Show restarts the tweens and the count, and each frame step then adds its time and redraws the
 * fill, until Hide switches the object off.
 */
#include "core/widgets/UIHoldGauge.h"

#include "core/widgets/tweens.h"

REGISTER_CLASS(UIHoldGauge)

void UIHoldGauge::Show(const Vec3& position, float time) {
  object()->setActive(true);
  for (const Picture* picture : {kGaugeTex.get(), kBGTex.get()})
    if (picture) GameSupport::TweenerPlay(picture->object());
  object()->setWorldPosition(position);
  now_ = 0;
  max_ = time;
  ShowTime();
}

void UIHoldGauge::Hide() { object()->setActive(false); }

void UIHoldGauge::onFrame() {
  now_ = std::min(now_ + time::delta(), max_);
  ShowTime();
}

void UIHoldGauge::ShowTime() {
  // A time of 0 or less shows a full gauge instead of dividing by it.
  if (kGaugeTex) kGaugeTex->setFill(max_ > 0 ? now_ / max_ : 1);
}
