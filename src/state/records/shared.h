#pragma once
// How account records are held.
//
// A record is shared by everybody who needs it: a screen may keep a weapon that was sold or a character of
// the last login; it stays readable and is only no longer in the store. Two records are the same only when
// they are the same object. Rows of the tables are plain pointers: a table that was replaced by a patch stays
// in memory, see GameInfo.

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <map>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/log.h"

template <class T>
using Shared = std::shared_ptr<T>;
template <class T>
using SharedList = std::vector<std::shared_ptr<T>>;

// Opaque bytes of a pose or of a room's lights: shared by copies, replaced whole, never changed in place.
using Block = std::shared_ptr<const std::vector<uint8_t>>;

// The first record that holds `id` in the field `key`, such as &StoreData::TableID; null when there is none.
// Unsigned ids of packets keep their bits.
template <class Record, class Owner, class Key>
Shared<Record> firstOf(const SharedList<Record>& list, Key Owner::*key, std::type_identity_t<Key> id) {
  for (const Shared<Record>& record : list)
    if (record && record.get()->*key == id) return record;  // teams have empty places
  return nullptr;
}

// The same, but a new record at the list's end when there is none: it is for the caller to fill.
template <class Record, class Owner, class Key>
Record& firstOrNew(SharedList<Record>& list, Key Owner::*key, std::type_identity_t<Key> id) {
  if (const Shared<Record> held = firstOf(list, key, id)) return *held;
  return *list.emplace_back(std::make_shared<Record>());
}

// One new record for each piece of a packet, in its order, in place of all that the list held.
template <class Record, class Piece>
void refill(SharedList<Record>& list, const std::vector<Piece>& pieces) {
  list.clear();
  list.reserve(pieces.size());
  for (const Piece& piece : pieces)
    if constexpr (std::is_constructible_v<Record, const Piece&>)
      list.push_back(std::make_shared<Record>(piece));
    else
      list.emplace_back(std::make_shared<Record>())->SetPktData(piece);
}

// Takes the first such record out of the list. Whoever holds it may go on reading it.
template <class Record, class Owner, class Key>
void removeFirst(SharedList<Record>& list, Key Owner::*key, std::type_identity_t<Key> id) {
  const auto isIt = [&](const Shared<Record>& record) { return record.get()->*key == id; };
  if (const auto found = std::find_if(list.begin(), list.end(), isIt); found != list.end()) list.erase(found);
}

// The same for each id that the pieces of a packet hold, in one walk through the list. Gives what was taken.
template <class Record, class Owner, class Key, class Pieces, class Id = std::identity>
SharedList<Record> removeEach(SharedList<Record>& list, Key Owner::*key, const Pieces& pieces, Id id = {}) {
  std::map<Key, size_t> wanted;  // and how often
  for (const auto& piece : pieces) ++wanted[static_cast<Key>(std::invoke(id, piece))];
  SharedList<Record> taken;
  std::erase_if(list, [&](const Shared<Record>& record) {
    const auto found = wanted.find(record.get()->*key);
    if (found == wanted.end() || found->second == 0) return false;
    --found->second;
    taken.push_back(record);
    return true;
  });
  return taken;
}

// The entry that a number of the server or of a table names. A number without an entry gives null and is
// logged once for each `what`, which names the list in the log.
template <class List>
auto entryAt(List& list, int64_t index, std::string_view what) -> decltype(&list[0]) {
  if (index >= 0 && index < std::ssize(list)) return &list[static_cast<size_t>(index)];
  if (engine::log::isFirst(what)) engine::log::warn("{0} has no entry {1}", what, index);
  return nullptr;
}
