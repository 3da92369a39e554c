/*
 * Moves one level and its gauge from the values before a stage to those after it. ShowBefore sets
 * the start, ShowGained takes a growing part of the gain with each call, and ShowAfter sets the
 * exact end. shownLevel_ ties them together: the level label is written from it, and a new level
 * is noticed by comparing with it.
 */
#include "lobby/result/ExpBar.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/tweens.h"

ExpBar::ExpBar(const Widgets& widgets, const Growth& growth, Rules rules)
    : level_(widgets.level),
      gained_(widgets.gained),
      gauge_(widgets.gauge),
      levelUp_(widgets.levelUp),
      levelText_(widgets.levelText),
      growth_(growth),
      rules_(std::move(rules)) {}

void ExpBar::ShowBefore() {
  shownLevel_ = growth_.beforeLevel;
  Show(growth_.beforeLevel, growth_.beforeExp);
  ShowLevel();
  FLocalizeString::SetLabel(gained_, "");
  if (levelUp_) levelUp_->setActive(false);
}

std::optional<float> ExpBar::ShowGained(int32_t gained) {
  const int32_t exp = growth_.beforeExp + gained;
  const int32_t level = rules_.levelAt(exp);
  Show(level, exp);
  FLocalizeString::SetLabel(gained_, "+{0:#,##0}", gained);
  ShowLevel();
  // The comparison is with the level shown last, so a jump over two levels in one step is told
  // once.
  if (level == shownLevel_) return {};
  shownLevel_ = level;
  Utility::SetActive(levelUp_, false);  // another one may still move
  Utility::SetActive(levelUp_, true);
  // 0 and nothing differ: without a label the caller still learns of the new level, with no time
  // to wait.
  return level_ ? GameSupport::TweenerPlay(level_->object()->parent()) : 0;
}

void ExpBar::ShowAfter() {
  shownLevel_ = growth_.afterLevel;
  Show(growth_.afterLevel, growth_.afterExp);
  FLocalizeString::SetLabel(gained_, "+{0:#,##0}", growth_.gained());
  ShowLevel();
  if (levelUp_) levelUp_->setActive(growth_.isLevelUp());
}

void ExpBar::ShowLevel() {
  if (levelText_)
    FLocalizeString::SetLabel(level_, levelText_, shownLevel_);
  else
    FLocalizeString::SetLabel(level_, toText(shownLevel_));
}

void ExpBar::ShowFill(float fill) {
  if (!gauge_) return;
  gauge_->InitGaugeUnit(fill, 0);
  if (rules_.isHighest) ShowText(shownLevel_, fill);
}

void ExpBar::Show(int32_t level, int32_t exp) {
  if (!gauge_) return;
  const float fill = rules_.fill(level, exp);
  gauge_->InitGaugeUnit(fill, 0);
  if (rules_.isHighest) ShowText(level, fill);
}

void ExpBar::ShowText(int32_t level, float fill) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  gauge_->SetText(rules_.isHighest(level) ? texts.GetText(eTEXTID::MAX_TEXT)
                                          : texts.GetText(eTEXTID::PERCENT_TEXT, fill * 100));
}
