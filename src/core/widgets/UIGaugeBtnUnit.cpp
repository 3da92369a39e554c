/*
 * Lights as many segments as the value says; a tap works out a new value, applies it through
 * SetValue and then tells the owner.
 */
#include "core/widgets/UIGaugeBtnUnit.h"

#include "core/FLocalizeString.h"

REGISTER_CLASS(UIGaugeBtnUnit)

void UIGaugeBtnUnit::InitUIGaugeBtnUnit(const std::string& strl, const std::string& strr, int32_t value,
                                        int32_t type, bool bvalueshow) {
  FLocalizeString::SetLabel(kTextLLabel, strl);
  FLocalizeString::SetLabel(kTextRLabel, strr);
  bValueShow = bvalueshow;
  // Comes after the right label and bValueShow are set, since it replaces that text with the
  // number if the value is to be shown.
  SetValue(value);
  type_ = type;
}

void UIGaugeBtnUnit::SetValue(int32_t value) {
  Value = value;
  for (int32_t i = 0; i < std::ssize(kGaugeSprList); ++i) setActive(kGaugeSprList[i], i < value);
  if (bValueShow) FLocalizeString::SetLabel(kTextRLabel, toText(value));
}

// A lit segment goes dark with all above it.
void UIGaugeBtnUnit::OnClick_GaugeBtnBtn(int32_t i) {
  const bool isLit = i < Value;
  // With 3 lit, a tap on segment 1 leaves 1 lit, and a tap on segment 4 lights 5.
  SetValue(isLit ? i : i + 1);
  EventCallBack(type_);
}
