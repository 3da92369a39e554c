#include "rules/facility_trades.h"

#include <algorithm>

#include "state/GameInfo.h"

namespace GameSupport {

static std::vector<int32_t> chosenGrades(eFacilityTradeType kind) {
  std::vector<int32_t> grades;
  for (const uint64_t uid : GameInfo::Instance()->GetListTradeMaterialUID())
    grades.push_back(GetTradeGrade(static_cast<int64_t>(uid), kind));
  return grades;
}

int32_t GetTradeGrade(int64_t uid, eFacilityTradeType kind) {
  const auto gradeOf = [](const auto& thing) {
    return thing && thing->TableData ? thing->TableData->Grade : 0;
  };
  const GameInfo& account = *GameInfo::Instance();
  return kind == eFacilityTradeType::WEAPON ? gradeOf(account.GetWeaponData(uid))
         : kind == eFacilityTradeType::CARD ? gradeOf(account.GetCardData(uid))
                                            : 0;
}

const TradeFormula* FindTrade(int32_t grade, int32_t count) {
  return Rows().FindFacilityTrade(
      [=](const TradeFormula& row) { return row.MaterialGrade == grade && row.MaterialCount == count; });
}

int32_t GetTradeChance(const TradeFormula& formula) {
  return std::max(toInt(static_cast<float>(formula.SuccessProb) * 0.001f), 0);
}

int32_t GetTradeChance(eFacilityTradeType kind, const TradeAddOn* addOn) {
  const std::vector<int32_t> grades = chosenGrades(kind);
  if (grades.empty() || std::ranges::any_of(grades, [&](int32_t grade) { return grade != grades.front(); }))
    return 0;
  const TradeFormula* formula = FindTrade(grades.front(), static_cast<int32_t>(grades.size()));
  if (!formula) return 0;
  const int32_t chance = GetTradeChance(*formula);
  const bool hasLuck = addOn && addOn->AddFuncType == kTradeMoreLuck;
  return hasLuck ? chance + chance * (addOn->AddFuncValue / 100) : chance;  // whole times only
}

bool IsTradeAllowed(const TradeAddOn& addOn, int32_t grade) {
  return addOn.UseGrade <= 0 || grade < addOn.UseGrade;
}

bool IsTradeAllowed(const TradeAddOn& addOn, eFacilityTradeType kind) {
  return std::ranges::all_of(chosenGrades(kind), [&](int32_t grade) { return IsTradeAllowed(addOn, grade); });
}

}  // namespace GameSupport
