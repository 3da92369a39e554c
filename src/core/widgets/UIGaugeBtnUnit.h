#pragma once
// UIGaugeBtnUnit: a value that the player sets by tapping one of its segments, such as a volume.

#include <string>
#include <vector>

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGaugeBtnUnit : public FUnit {
  CLASS(UIGaugeBtnUnit, FUnit)

  std::vector<Ref<Sprite>> kGaugeSprList;  // the segments, the lowest first
  Ref<Label> kTextLLabel;                  // its name
  Ref<Label> kTextRLabel;                  // a text, or the value
  FIELDS(kGaugeSprList, kTextLLabel, kTextRLabel)

  // `type` is the owner's number of this gauge, which the callback tells when the player has changed it.
  void InitUIGaugeBtnUnit(const std::string& strl, const std::string& strr, int32_t value, int32_t type,
                          bool bvalueshow);
  void SetValue(int32_t value);
  Callback<void(int32_t type)> EventCallBack;

  void OnClick_GaugeBtnBtn(int32_t i);  // the segment, from 0
  OPERATIONS(OnClick_GaugeBtnBtn)

  int32_t Value = 0;  // how many segments are lit; may lie outside their number
  bool bValueShow = false;

 private:
  int32_t type_ = 0;
};
