#pragma once
// A newer server may know things that this program's tables don't. They stay out of the account's lists, so
// that no screen and no rule meets them, and are there once the game is updated.

#include "state/GameInfo.h"

// Without any tables nothing can be told.
template <class Record>
bool isKnown(const Record& record) {
  return record.TableData || !GameInfo::Instance()->GameTable;
}

template <class Record>
void removeUnknown(SharedList<Record>& list) {
  std::erase_if(list, [](const Shared<Record>& record) { return !isKnown(*record); });
}

// Like refill(), without them.
template <class Record, class Piece>
void refillKnown(SharedList<Record>& list, const std::vector<Piece>& pieces) {
  refill(list, pieces);
  removeUnknown(list);
}
