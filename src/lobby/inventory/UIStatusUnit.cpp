/*
 * Writes a stat line into three labels. The overloads pass down to the one with two texts, which
 * also empties the added text, so a reused line drops the growth of its last stat. The growth
 * overload therefore adds its text after that call.
 */
#include "lobby/inventory/UIStatusUnit.h"

#include <algorithm>

#include "core/FLocalizeString.h"

REGISTER_CLASS(UIStatusUnit)

void UIStatusUnit::SetValueText(std::string_view text) { FLocalizeString::SetLabel(kValueLabel, text); }
void UIStatusUnit::SetAddText(std::string_view text) {
  FLocalizeString::SetLabel(kAddLabel, text);
  if (!kAddLabel || !kValueLabel) return;
  Vec3 place = kValueLabel->object()->position();
  // Kept before the first move, because later the label's own x may already be the shifted one.
  if (!column_) column_ = place.x;
  // With the column at 100 and the added label at 180, an empty text puts the value at 180, any
  // other back at 100.
  place.x = text.empty() ? std::max(*column_, kAddLabel->object()->position().x) : *column_;
  kValueLabel->object()->setPosition(place);
}

void UIStatusUnit::InitStatusUnit(std::string_view text, std::string_view value) {
  FLocalizeString::SetLabel(kTextLabel, text);
  SetValueText(value);
  SetAddText("");
}
void UIStatusUnit::InitStatusUnit(std::string_view text, int32_t value) {
  InitStatusUnit(text, std::string_view(fillIn("{0:#,##0}", value)));
}
void UIStatusUnit::InitStatusUnit(int32_t textid, int32_t value) {
  InitStatusUnit(std::string_view(FLocalizeString::Instance()->GetText(textid)), value);
}

void UIStatusUnit::InitStatusUnit(int32_t textid, int32_t value, int32_t grown, float percent) {
  InitStatusUnit(textid, value);
  std::string text = fillIn("{0:#,##0}", grown);
  if (grown == value) return SetAddText(text);
  const char* sign = grown > value ? "+" : "";
  // From 1000 to 1200 this gives "1,200 (+200)", or "1,200 (+20%)" for a percent of 20. A loss
  // carries its own minus, so it gets no sign here. The wider type keeps the difference from
  // overflowing.
  text += percent != 0 ? fillIn(" ({0}{1:#,##0.#}%)", sign, percent)
                       : fillIn(" ({0}{1:#,##0})", sign, int64_t{grown} - value);
  SetAddText(FLocalizeString::Instance()->GetText(
      grown > value ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR, text));
}
