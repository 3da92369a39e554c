#pragma once
// ComboCounter: how many blows have met in a row, and how long the next one may take. Each tenth is
// celebrated.

#include "core/prelude.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class ComboCounter : public Component {
  CLASS(ComboCounter, Component)

  Ref<Widget> kComboFixed;  // all of it
  Ref<Label> kComboFixedCount;
  Ref<Label> comboCount10n;  // comes over the count
  Ref<ImageWidget> KComboGauge;
  FIELDS(kComboFixed, kComboFixedCount, comboCount10n, KComboGauge)

  void ShowCombo(int32_t count, bool ignoreTime);  // without time the next blow may take as long as it likes
  void FadeHideCombo(float delay);
  void HideCombo();

  void onFrame() override;
  void onPhysicsStep() override;
  void onHidden() override { HideCombo(); }

 private:
  void HideComboCount10n() { setActive(comboCount10n, false); }
  float remainTime_ = 0, wholeTime_ = 0;
  float fade_ = 0;  // seconds in which it goes; 0 while it counts
};
