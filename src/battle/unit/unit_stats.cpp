#include "battle/unit/unit_stats.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

void Unit2ndStatsTable::AddStat(eAddType addType, eSubjectType subjectType, eIncreaseType increaseType,
                                int32_t value) {}
void Unit2ndStatsTable::RemoveStatByAddType(eAddType addType) {}
auto Unit2ndStatsTable::FindStat(eSubjectType subjectType, eIncreaseType increaseType) const
    -> std::vector<sOption> {
  return {};
}
auto Unit2ndStatsTable::CalcAttackPower(const Unit* attacker, const Unit* target,
                                        float defaultAttackPower) const -> float {
  return {};
}
auto Unit2ndStatsTable::CalcDamageDown(const Unit* attacker, const Unit* target,
                                       float defaultAttackPower) const -> float {
  return {};
}
auto Unit2ndStatsTable::CalcCriticalProbability(float criticalProbability) const -> float { return {}; }
auto Unit2ndStatsTable::CalcCriticalRatio() const -> float { return {}; }
void UnitBuffStats::AddBuffStat(const sInfo& info) {}
void UnitBuffStats::AddStackBuffStat(const sInfo& info, int32_t curStackCount) {}
void UnitBuffStats::AddBuffStatAndStack(const BuffEvent& buffEvt, eBuffStatType buffStatType,
                                        eIncreaseType increaseType, bool once, bool withEnemyCountRatio,
                                        bool withBuffCountRatio) {}
void UnitBuffStats::AddBuffStatAndStackOnExecute(const BuffEvent& buffEvt, eBuffStatType buffStatType,
                                                 eIncreaseType increaseType, int32_t id, float value,
                                                 int32_t curStackCount, bool once, bool ignoreRandom) {}
void UnitBuffStats::RemoveBuffStat(int32_t id) {}
auto UnitBuffStats::GetBuffStat(int32_t id) -> sInfo* { return {}; }
auto UnitBuffStats::HasBuff() const -> bool { return {}; }
auto UnitBuffStats::HasDebuff() const -> bool { return {}; }
auto UnitBuffStats::CalcBuffStat(const Use& use, eBuffStatType buffStatType, eIncreaseType increaseType,
                                 float defaultValue) -> float {
  return {};
}
auto UnitBuffStats::Calc(const Use& use, eBuffStatType buffStatType, float defaultValue) -> float {
  return {};
}
auto UnitBuffStats::Counts(const sInfo& info, const Use& use) const -> bool { return {}; }
