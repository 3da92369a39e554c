#include "lobby/inventory/UIGemOptUnit.h"

#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGemOptUnit)

void UIGemOptUnit::Empty(bool isLocked) {
  setActive(kLockSpr, isLocked);
  FLocalizeString::SetLabel(kTextLabel, "");
  if (kGaugeUnit) kGaugeUnit->InitGaugeUnit(0, 0);
}

void UIGemOptUnit::Opt(const GemData& gem, int32_t slot) {
  const auto place = static_cast<size_t>(slot);
  if (place < gem.RandOptID.size()) Opt(gem, gem.RandOptID[place], gem.RandOptValue[place]);
}

void UIGemOptUnit::Opt(const GemData& gem, int32_t optid, int32_t optvalue) {
  Empty(false);
  const int32_t group = gem.TableData ? gem.TableData->RandOptGroup : 0;
  const auto* row = Rows().FindGemRandOpt(
      [&](const auto& option) { return option.GroupID == group && option.ID == optid; });
  if (!row) return;
  const int32_t amount = row->Min + toInt(row->Value * static_cast<float>(optvalue));
  FLocalizeString::SetLabel(kTextLabel, row->Desc, static_cast<float>(amount) / 1000 * 100);
  if (kGaugeUnit && row->RndStep > 0)
    kGaugeUnit->InitGaugeUnit(static_cast<float>(optvalue) / static_cast<float>(row->RndStep), 0);
}
