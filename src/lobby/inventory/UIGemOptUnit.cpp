/*
 * Fills one line of gem options: a hint for one that isn't there yet, or the text and gauge of a
 * roll. Each way in passes through Empty, which clears the former row; Opt then finds the new one
 * and leaves the drawing to Show.
 */
#include "lobby/inventory/UIGemOptUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/numbers.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGemOptUnit)

void UIGemOptUnit::Empty(bool isLocked, const std::string& text) {
  constexpr Color kHint{0.5f, 0.55f, 0.72f, 1};
  // A count still running would write its numbers over the new content.
  stop("count");
  row_ = nullptr;
  setActive(kLockSpr, isLocked);
  // Text given here is a hint without a roll, so the gauge goes.
  setActive(kGaugeUnit, text.empty());
  FLocalizeString::SetLabel(kTextLabel, text);
  if (kTextLabel) kTextLabel->setColor(isLocked ? kHint : Color{});
  if (kGaugeUnit) kGaugeUnit->InitGaugeUnit(0, 0);
}

void UIGemOptUnit::Lock(int32_t slot) {
  constexpr int32_t kOpensWith = 1049040;
  Empty(true, FLocalizeString::Instance()->GetText(kOpensWith, slot + 1));
}
void UIGemOptUnit::Open() {
  constexpr int32_t kByLot = 1049041;
  Empty(false, FLocalizeString::Instance()->GetText(kByLot));
}

void UIGemOptUnit::Opt(const GemData& gem, int32_t slot) {
  const auto place = static_cast<size_t>(slot);
  // Both lists run side by side, so RandOptValue must be as long as RandOptID.
  if (place < gem.RandOptID.size()) Opt(gem, gem.RandOptID[place], gem.RandOptValue[place]);
}

void UIGemOptUnit::Opt(const GemData& gem, int32_t optid, int32_t optvalue, bool countsUp) {
  constexpr float kSeconds = 1;
  Empty(false);
  const int32_t group = gem.TableData ? gem.TableData->RandOptGroup : 0;
  row_ = Rows().FindGemRandOpt(
      [&](const auto& option) { return option.GroupID == group && option.ID == optid; });
  if (!row_) return;
  const auto roll = static_cast<float>(optvalue);
  if (!countsUp) return Show(roll);
  // Show gets the values on the way from 0 to the roll, within a second.
  restart("count", Utility::UpdateCoroutineValue({this, &UIGemOptUnit::Show}, 0, roll, kSeconds));
}

void UIGemOptUnit::Announce(const GemData& gem, int32_t optid) {
  Opt(gem, optid, 0);
  // Written over what Opt showed, since a roll of 0 still gives the option's Min.
  if (row_) FLocalizeString::SetLabel(kTextLabel, row_->Desc, 0.0f);
}

// The best roll has a colour of its own.
void UIGemOptUnit::Show(float roll) {
  if (!row_) return;
  const float whole = std::trunc(roll);
  // Amounts are in thousandths, shown as percent: Min 50, Value 10 and roll 3 make 80, shown as 8.
  const int32_t amount = row_->Min + toInt(row_->Value * whole);
  FLocalizeString::SetLabel(kTextLabel, row_->Desc, static_cast<float>(amount) / 1000 * 100);
  if (!kGaugeUnit || row_->RndStep <= 0) return;
  const float part = whole / static_cast<float>(row_->RndStep);
  kGaugeUnit->InitGaugeUnit(part, 0);
  kGaugeUnit->SetColor(part >= 1 ? 1 : 0);
}
