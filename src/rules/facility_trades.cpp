/*
 * Judges the trade that the account's chosen materials make up. Their uids are turned into grades
 * first, and from these come both the chance and whether an add-on fits. The uids don't tell
 * weapons from cards, so the caller's kind must match what was chosen.
 */
#include "rules/facility_trades.h"

#include <algorithm>

#include "state/GameInfo.h"

namespace GameSupport {

static std::vector<int32_t> chosenGrades(eFacilityTradeType kind) {
  std::vector<int32_t> grades;
  // A uid that isn't found stays in the list as grade 0, so the count still matches the number of
  // chosen things.
  for (const uint64_t uid : account().GetListTradeMaterialUID())
    grades.push_back(GetTradeGrade(static_cast<int64_t>(uid), kind));
  return grades;
}

int32_t GetTradeGrade(int64_t uid, eFacilityTradeType kind) {
  const auto gradeOf = [](const auto& thing) {
    return thing && thing->TableData ? thing->TableData->Grade : 0;
  };
  return kind == eFacilityTradeType::WEAPON ? gradeOf(account().GetWeaponData(uid))
         : kind == eFacilityTradeType::CARD ? gradeOf(account().GetCardData(uid))
                                            : 0;
}

int32_t GetTradeChance(eFacilityTradeType kind, const economy::TradeAddOn* addOn) {
  const std::vector<int32_t> grades = chosenGrades(kind);
  // A trade needs materials of one grade: 3, 3, 3 looks for the formula of grade 3 with three
  // pieces, while 3, 3, 4 gives 0.
  if (grades.empty() || std::ranges::any_of(grades, [&](int32_t grade) { return grade != grades.front(); }))
    return 0;
  const auto* formula = economy::FindTrade(Rows(), grades.front(), static_cast<int32_t>(grades.size()));
  if (!formula) return 0;
  return economy::TradeChance(
      Rows(), {.formula = *formula, .isForWeapons = kind == eFacilityTradeType::WEAPON, .addOn = addOn});
}

bool IsTradeAllowed(const economy::TradeAddOn& addOn, eFacilityTradeType kind) {
  // With nothing chosen yet, every add-on is allowed.
  return std::ranges::all_of(chosenGrades(kind),
                             [&](int32_t grade) { return economy::IsTradeAllowed(addOn, grade); });
}

}  // namespace GameSupport
