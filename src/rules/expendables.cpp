/*
 * Looks up each uid in the account, drops what is missing, improved or of grade SR and up, and
 * sorts the rest by grade. Locks and current use play no part here, so a caller has to leave such
 * uids out beforehand.
 */
#include "rules/expendables.h"

#include <algorithm>

#include "rules/growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

struct Expendable {
  int64_t uid = 0;
  int32_t grade = 0;
};

// Badges start at level 0, the other things at 1, so they need their own test.
bool wasImproved(const BadgeData& badge) { return badge.Level > 0; }
bool wasImproved(const auto& thing) {
  if (thing.Level > 1 || thing.Exp > 0 || thing.Wake > 0) return true;
  // Only types with a SkillLv have these two fields; for the others this line isn't compiled.
  if constexpr (requires { thing.SkillLv; }) return thing.SkillLv > 1 || thing.EnchantLv > 0;
  return false;
}

template <class Thing>
void addExpendable(std::vector<Expendable>& all, int64_t uid, const Shared<Thing>& thing) {
  if (!thing || wasImproved(*thing)) return;
  int32_t grade = 0;  // badges have none
  if constexpr (requires { thing->TableData; }) grade = gradeOf(*thing);
  if (grade < toNumber(eGRADE::GRADE_SR)) all.push_back({uid, grade});
}

}  // namespace

std::vector<int64_t> Expendables(eContentsPosKind kind, std::span<const int64_t> uids) {
  std::vector<Expendable> all;
  for (const int64_t uid : uids) {
    switch (kind) {
      case eContentsPosKind::WEAPON: addExpendable(all, uid, account().GetWeaponData(uid)); break;
      case eContentsPosKind::GEM: addExpendable(all, uid, account().GetGemData(uid)); break;
      case eContentsPosKind::CARD: addExpendable(all, uid, account().GetCardData(uid)); break;
      case eContentsPosKind::BADGE: addExpendable(all, uid, account().GetBadgeData(uid)); break;
      default: break;
    }
  }
  // Stable, so things of one grade keep the caller's order.
  std::ranges::stable_sort(all, {}, &Expendable::grade);
  std::vector<int64_t> simplestFirst;
  for (const Expendable& one : all) simplestFirst.push_back(one.uid);
  return simplestFirst;
}

}  // namespace GameSupport
