#pragma once
// UIGemOptUnit: a line with one of a gem's options, and how good its roll was. Gems open one with each
// awakening.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "state/records/equipment.h"

class UIGemOptUnit : public FUnit {
  CLASS(UIGemOptUnit, FUnit)

  Ref<Label> kTextLabel;
  Ref<UIGaugeUnit> kGaugeUnit;
  Ref<Sprite> kLockSpr;
  FIELDS(kTextLabel, kGaugeUnit, kLockSpr)

  void Lock(int32_t slot);  // tells which awakening opens it
  void Open();              // the next awakening brings its option
  void Opt(const GemData& gem, int32_t slot);
  void Opt(const GemData& gem, int32_t optid, int32_t optvalue, bool countsUp = false);
  void Announce(const GemData& gem, int32_t optid);  // its roll is still to come

 private:
  void Empty(bool isLocked, const std::string& text = {});
  void Show(float roll);
  const GameTable::GemRandOpt::Param* row_ = nullptr;
};
