#pragma once
// What things bring when they are sold or taken apart. What has gone since brings nothing.

#include <cstdint>
#include <span>

#include "core/enums/items.h"
#include "rules/thing_uses.h"
#include "state/records/server.h"

namespace GameSupport {

struct SaleValue {
  eGOODSTYPE goods = eGOODSTYPE::GOLD;
  int64_t amount = 0;
  int64_t supporterPoints = 0;
};
SaleValue SaleValueOf(eContentsPosKind kind, std::span<const int64_t> uids,
                      int32_t count = 1);  // so many of a stack

int32_t GradeOf(eContentsPosKind kind, int64_t uid);  // 0 for what has none
// Whether it can be sold now: it is there, nothing keeps it, and somebody wants it.
bool CanSell(eContentsPosKind kind, int64_t uid);
bool CanTakeApart(eContentsPosKind kind, int64_t uid);  // weapons and cards

// Everything that could come of it, one line for each product, the best first.
SharedList<RewardData> PartsOf(eContentsPosKind kind, std::span<const int64_t> uids);

}  // namespace GameSupport
