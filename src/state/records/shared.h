#pragma once
// How account records are held.
//
// A record is shared by everybody who needs it: a screen may keep a weapon that was sold or a character of
// the last login; it stays readable and is only no longer in the store. Two records are the same only when
// they are the same object. Rows of the tables are plain pointers: a table that was replaced by a patch stays
// in memory, see GameInfo.

#include <memory>
#include <vector>

template <class T>
using Shared = std::shared_ptr<T>;
template <class T>
using SharedList = std::vector<std::shared_ptr<T>>;
