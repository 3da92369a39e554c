/*
 * Shows a whole number as a bar that moves to its new value over time. Set jumps there; Add and
 * Sub change now_ at once and let Run start the motion, in which each physics step brings shown_
 * from from_ to to_. Follow picks among the three for a value read anew each time. While part_ is
 * 1 the gauge rests.
 */
#include "battle/hud/UIHPGaugeUnit.h"

#include "core/widgets/tweens.h"

REGISTER_CLASS(UIHPGaugeUnit)

// A whole bar is full, not empty.
int32_t UIHPGaugeUnit::Uppermost() const {
  // With bars of 100, a life of 250 shows 50 and one of 200 shows 100.
  if (!IsPile() || now_ <= 0) return now_;
  const int32_t rest = now_ % _accGaugeMax;
  return rest == 0 ? _accGaugeMax : rest;
}

void UIHPGaugeUnit::Fill(ImageWidget* bar, int32_t value) const {
  const int32_t whole = IsPile() ? _accGaugeMax : max_;
  if (bar) bar->setFill(whole > 0 ? static_cast<float>(value) / static_cast<float>(whole) : 0);
}

void UIHPGaugeUnit::ShowText() {
  setActive(kGaugeRemainSpr, IsPile() && barsBelow_ > 0);
  if (!kLabel) return;
  if (IsPile()) {
    kLabel->setText(fillIn("x {0}", barsBelow_ + 1));
    return setActive(kLabel, barsBelow_ > 0);
  }
  kLabel->setText(kMax ? fillIn("{0} / {1}", shown_, max_) : toText(shown_));
}

void UIHPGaugeUnit::Set(int32_t now, int32_t max) {
  now_ = now;
  max_ = max;
  barsBelow_ = IsPile() ? now / _accGaugeMax - 1 : 0;
  shown_ = Uppermost();
  part_ = 1;
  next_ = 0;
  setActive(kSubSpr, false);
  setActive(kAddSpr, false);
  setActive(kGaugeSpr, true);
  Fill(kGaugeSpr, shown_);
  ShowText();
}

void UIHPGaugeUnit::Follow(float now, float max) {
  const int32_t value = toInt(std::ceil(now)), most = toInt(std::ceil(max));  // alive is never 0
  // A new maximum changes the scale of the bar, so it jumps instead of running as if life were
  // lost or won.
  if (most != max_) return Set(value, most);
  if (value > now_) Add(value - now_);
  if (value < now_) Sub(now_ - value);
}

void UIHPGaugeUnit::Add(int32_t addValue) {
  now_ = std::min(max_, now_ + addValue);
  if (IsPile()) barsBelow_ = now_ / _accGaugeMax;
  isLoss_ = false;
  next_ = 0;
  Fill(kAddSpr, Uppermost());
  setActive(kAddSpr, true);
  setActive(kSubSpr, false);
  setActive(kGaugeSpr, true);
  Run(Uppermost(), kUpSpeed);
}

void UIHPGaugeUnit::Sub(int32_t subValue) {
  if (subValue == 0) return;
  const int32_t before = Uppermost();
  now_ -= subValue;
  // The bright part starts where the bar stood; it has to be copied before the bar is cut to its
  // new length.
  if (kSubSpr && kGaugeSpr) kSubSpr->setFill(kGaugeSpr->fill());
  setActive(kSubSpr, true);
  setActive(kAddSpr, false);
  Fill(kGaugeSpr, Uppermost());
  isLoss_ = true;
  next_ = 0;
  if (IsPile()) {
    barsBelow_ = now_ / _accGaugeMax;
    // The loss uses up the bar that is shown. With bars of 100, a life of 230 that loses 50 falls
    // to 180: the bar runs from 30 to 0, then next_ lets it go on from 100 to 80.
    if (before <= subValue && now_ > 0 && kDownSpeed > 0) next_ = Uppermost();
  }
  setActive(kGaugeSpr, next_ == 0);
  Run(next_ > 0 ? 0 : Uppermost(), kDownSpeed);
}

void UIHPGaugeUnit::Run(int32_t to, float duration) {
  from_ = shown_;
  to_ = to;
  duration_ = duration;
  part_ = 0;
  if (kLabel && kLabel->object()->activeSelf()) GameSupport::TweenerPlay(kLabel->object());
  // A change that takes no time is finished here, without waiting for a physics step.
  if (duration <= 0) onPhysicsStep();
}

void UIHPGaugeUnit::onPhysicsStep() {
  if (part_ >= 1) return;
  part_ = duration_ > 0 ? std::min(1.0f, part_ + time::kPhysicsStep / duration_) : 1;
  shown_ = part_ >= 1 ? to_ : toInt(lerp(static_cast<float>(from_), static_cast<float>(to_), part_));
  if (next_ > 0 && shown_ <= 0) {  // on through the bar below
    shown_ = from_ = _accGaugeMax;
    // next_ is cleared as it is taken, so the run passes into a lower bar once per loss.
    to_ = std::exchange(next_, 0);
    part_ = 0;
    setActive(kGaugeSpr, true);
  }
  // After a loss the bright part shrinks towards the bar; after a gain the bar itself grows.
  Fill(isLoss_ ? kSubSpr : kGaugeSpr, shown_);
  ShowText();
}

void UIHPGaugeUnit::onHidden() {
  const int32_t bars = barsBelow_;
  Set(now_, max_);
  barsBelow_ = bars;
}
