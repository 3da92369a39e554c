/*
 * Compares the account's moves of this week with the limit in the first row of ServerMergeSets.
 */
#include "title/account/relocation.h"

#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

namespace relocation {

static int32_t limit() {
  const auto& sets = Rows().ServerMergeSets;
  // Without a row the limit is 0, so IsFull holds even at a count of 0.
  return sets.empty() ? 0 : sets[0].MaxCount;
}

bool IsFull() { return account().ServerMigrationCountOnWeek >= limit(); }

void ShowCount(Label* label) {
  constexpr int32_t kCount = 6021;
  FLocalizeString::SetLabel(label, kCount, IsFull() ? "[FF0000FF]" : "[FFFFFFFF]",
                            account().ServerMigrationCountOnWeek, limit());
}

}  // namespace relocation
