/*
 * Shows a gain of experience as a running number, gauge, level and stats. Begin comes first, since
 * the other steps use growth_ and view_; StartAt sets the stand, RunTo a goal, and each Step moves
 * gain_ nearer to it.
 */
#include "lobby/inventory/growth/ExpPreview.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "rules/texts.h"

void ExpPreview::Begin(const GameSupport::LevelUp& growth, View view) {
  growth_ = &growth;
  view_ = std::move(view);
}

void ExpPreview::StartAt(const Stand& stand) {
  start_ = stand;
  level_ = stand.level;
  gain_ = goal_ = 0;
  view_.stats(level_, level_);
  Show();
}

void ExpPreview::RunTo(int32_t gain, float seconds) {
  from_ = gain_;
  goal_ = gain;
  seconds_ = seconds;
  passed_ = 0;
}

void ExpPreview::Step() {
  if (gain_ == goal_) return;
  passed_ += time::kPhysicsStep;
  // At the end the share is exactly 1, so gain_ meets goal_ and Step rests; 0 seconds get there in
  // one step, undivided. From 100 to 300 in 2 seconds, 0.5 seconds give 150.
  const double share = passed_ < seconds_ ? double{passed_} / double{seconds_} : 1;
  gain_ = from_ + static_cast<int32_t>(share * (int64_t{goal_} - from_));
  const int32_t level = std::min(growth_->LevelAt(start_.exp + gain_), growth_->MaxLevel());
  if (std::exchange(level_, level) != level) view_.stats(start_.level, level);
  Show();
}

void ExpPreview::Show() {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(view_.gain, gain_ > 0 ? texts.GetText(eTEXTID::PLUS_TEXT, gain_) : "");
  const bool isChanged = level_ != growth_->Now().level;
  FLocalizeString::SetLabel(view_.level, GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), level_,
                                                                   growth_->MaxLevel(), isChanged));
  if (!view_.gauge) return;
  const float share = growth_->GaugeAt({level_, start_.exp + gain_});
  view_.gauge->InitGaugeUnit(share, 0);
  view_.gauge->SetText(texts.GetText(eTEXTID::PERCENT_TEXT, share * 100));
}
