#pragma once
// UIStatusUnit: a line with the name of a stat and its value, and what growing makes of it. Where nothing is
// added, the value stands at the end of the line.

#include <optional>

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"

class UIStatusUnit : public FUnit {
  CLASS(UIStatusUnit, FUnit)

  enum Stat : int32_t { kLife = 321, kAttack, kDefence, kCritical };  // texts

  Ref<Label> kTextLabel, kValueLabel;
  Ref<Label> kAddLabel;  // the value after the growth; may be missing
  FIELDS(kTextLabel, kValueLabel, kAddLabel)

  void InitStatusUnit(std::string_view text, std::string_view value);
  void InitStatusUnit(std::string_view text, int32_t value);
  void InitStatusUnit(int32_t textid, int32_t value);
  // The difference stands behind the new value: as it is, or as so many percent.
  void InitStatusUnit(int32_t textid, int32_t value, int32_t grown, float percent);
  void SetValueText(std::string_view text);
  void SetAddText(std::string_view text);

  void OnClick_Slot() {}
  OPERATIONS(OnClick_Slot)

 private:
  std::optional<float> column_;  // where the template has the value
};
