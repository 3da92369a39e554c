/*
 * Sets fill, text and colour of a bar independently of each other, and skips the fill and the
 * colour if the bar has no sprite.
 */
#include "core/widgets/UIGaugeUnit.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"

REGISTER_CLASS(UIGaugeUnit)

void UIGaugeUnit::InitGaugeUnit(float f, int32_t texttype) {
  if (kGaugeSpr) kGaugeSpr->setFill(f);
  setActive(kTextLabel, texttype != 0);
}

void UIGaugeUnit::SetText(std::string_view text) {
  setActive(kTextLabel, true);
  FLocalizeString::SetLabel(kTextLabel, text);
}

void UIGaugeUnit::SetColor(int32_t coloridx) {
  const auto& colors = CurrentGameConfig().GemGaugeColor;
  // An index outside the list keeps the present colour.
  if (kGaugeSpr && coloridx >= 0 && coloridx < std::ssize(colors)) kGaugeSpr->setColor(colors[coloridx]);
}
