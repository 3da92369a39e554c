#pragma once
// UIGaugeUnit: a bar that fills, with a text if it has a label.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UIGaugeUnit : public FUnit {
  CLASS(UIGaugeUnit, FUnit)

  Ref<Sprite> kGaugeBGSpr;
  Ref<Sprite> kGaugeSpr;
  Ref<Label> kTextLabel;
  FIELDS(kGaugeBGSpr, kGaugeSpr, kTextLabel)

  void InitGaugeUnit(float f, int32_t texttype);  // 0 to 1; a type of 0 hides the text
  void SetText(std::string_view text);            // and shows it
  void SetColor(int32_t coloridx);                // by place in GameConfig's GemGaugeColor
};
