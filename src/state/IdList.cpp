/*
 * Whether the set took the id decides if the vector gets it, so repeats keep their first place.
 */
#include "state/IdList.h"

template <class Id>
void IdList<Id>::add(Id id) {
  if (id != 0 && known_.insert(id).second) ids_.push_back(id);
}

template <class Id>
bool IdList<Id>::contains(Id id) const {
  return known_.contains(id);
}

template class IdList<int32_t>;
template class IdList<int64_t>;
