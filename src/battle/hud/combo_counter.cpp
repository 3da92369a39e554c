/*
 * Shows the current combo count and runs two separate clocks. ShowCombo starts the gauge, which
 * onFrame drains; an empty gauge hides nothing by itself. FadeHideCombo sets the other clock, by
 * which onPhysicsStep takes the alpha down until HideCombo resets everything.
 */
#include "battle/hud/combo_counter.h"

#include "assets/config/battle_config.h"
#include "core/widgets/tweens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ComboCounter)

void ComboCounter::ShowCombo(int32_t count, bool ignoreTime) {
  if (!kComboFixed || !kComboFixedCount) return;
  fade_ = 0;
  kComboFixed->setAlpha(1);
  setActive(kComboFixed, true);
  kComboFixedCount->setText(fillIn("{0:#,##0}", count));
  GameSupport::TweenerPlay(kComboFixedCount->object());
  if (comboCount10n && count % 10 == 0) {
    comboCount10n->setText(kComboFixedCount->text());
    // The hiding that waits from the last tenth would otherwise cut this one short.
    cancelLater(&ComboCounter::HideComboCount10n);
    callLater(&ComboCounter::HideComboCount10n, GameSupport::TweenerPlay(comboCount10n->object()));
  }
  // Without a time both are 0, and onFrame returns before it could divide by wholeTime_.
  wholeTime_ = remainTime_ = ignoreTime ? 0 : battleConfig().ComboClearTime;
  if (KComboGauge) KComboGauge->setFill(1);
}

void ComboCounter::onFrame() {
  if (remainTime_ <= 0) return;
  remainTime_ = std::max(0.0f, remainTime_ - time::delta());
  if (KComboGauge) KComboGauge->setFill(remainTime_ / wholeTime_);
}

void ComboCounter::FadeHideCombo(float delay) { fade_ = delay; }

void ComboCounter::onPhysicsStep() {
  if (fade_ <= 0 || !kComboFixed) return;
  // A fade of 0.5 s with steps of 0.02 s would take 0.04 each, so 25 steps.
  kComboFixed->setAlpha(kComboFixed->alpha() - time::kPhysicsStep / fade_);
  if (kComboFixed->alpha() <= 0) HideCombo();
}

void ComboCounter::HideCombo() {
  fade_ = remainTime_ = 0;
  setActive(kComboFixed, false);
  HideComboCount10n();
}
