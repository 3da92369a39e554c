#pragma once
// UIHPGaugeUnit: a bar of life or of a shield, in whole numbers. What is lost stays bright for a moment and
// runs after the bar; what is regained is shown at once, and the bar grows into it.
//
// A large life is a pile of equal bars: then the gauge shows the uppermost one, and how many there are.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIHPGaugeUnit : public FUnit {
  CLASS(UIHPGaugeUnit, FUnit)

  Ref<ImageWidget> kGaugeSpr;
  Ref<ImageWidget> kSubSpr, kAddSpr;  // what was lost, what is regained
  Ref<Widget> kGaugeRemainSpr;        // there are more bars below this one
  Ref<Label> kLabel;
  bool kMax = false;                   // the text tells the most, too
  float kUpSpeed = 1, kDownSpeed = 1;  // seconds that a change takes
  FIELDS(kGaugeSpr, kSubSpr, kAddSpr, kGaugeRemainSpr, kLabel, kMax, kUpSpeed, kDownSpeed)

  int32_t _accGaugeMax = 0;  // of each bar of a pile; below 1 there is only one

  int32_t Now() const { return now_; }
  int32_t Max() const { return max_; }
  void Set(int32_t now, int32_t max);  // at once
  void Add(int32_t addValue);          // up to the most
  void Sub(int32_t subValue);
  void Follow(float now, float max);  // whichever of these leads there

  void onPhysicsStep() override;
  void onHidden() override;

 private:
  bool IsPile() const { return _accGaugeMax >= 1; }
  int32_t Uppermost() const;  // what the bar holds that is shown
  void Fill(ImageWidget* bar, int32_t value) const;
  void Run(int32_t to, float duration);
  void ShowText();

  int32_t now_ = 0, max_ = 0;
  int32_t barsBelow_ = 0;
  int32_t shown_ = 0;  // on its way to the value
  int32_t from_ = 0, to_ = 0;
  int32_t next_ = 0;  // where the next bar of the pile ends, once this one has run empty
  float part_ = 1, duration_ = 0;
  bool isLoss_ = false;
};
