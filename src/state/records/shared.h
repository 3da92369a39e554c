#pragma once
// How account records are held.
//
// A record is shared by everybody who needs it: a screen may keep a weapon that was sold or a character of
// the last login; it stays readable and is only no longer in the store. Two records are the same only when
// they are the same object. Rows of the tables are plain pointers: a table that was replaced by a patch stays
// in memory, see GameInfo.

#include <cstdint>
#include <iterator>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/log.h"

template <class T>
using Shared = std::shared_ptr<T>;
template <class T>
using SharedList = std::vector<std::shared_ptr<T>>;

// The entry that a number of the server or of a table names. A number without an entry gives null and is
// logged once for each `what`, which names the list in the log.
template <class List>
auto entryAt(List& list, int64_t index, std::string_view what) -> decltype(&list[0]) {
  if (index >= 0 && index < std::ssize(list)) return &list[static_cast<size_t>(index)];
  engine::log::warnOnce(std::string(what) + " has no entry {0}", index);
  return nullptr;
}
