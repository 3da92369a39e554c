#pragma once
// Whether a thing may go: whatever is locked or in use can't be sold, taken apart, traded or used up for
// another. Each side tells by UseOf() of its own records what keeps a weapon, a card or a gem.

#include <algorithm>
#include <vector>

namespace economy {

enum class ThingUse { None, Locked, Hero, Facility, Depot, Dispatch, Weapon, Team };

// Whether all of them can be used up together for `target`: each is named once, and isn't the target itself.
// `isFree` says of a unique id that it is there and nothing keeps it.
template <class Uid, class IsFree>
bool CanUseUp(const std::vector<Uid>& uids, Uid target, const IsFree& isFree) {
  return std::ranges::all_of(
      uids, [&](Uid uid) { return uid != target && std::ranges::count(uids, uid) == 1 && isFree(uid); });
}

}  // namespace economy
