#pragma once
// Finds records by an id without walking through the whole list.
//
//   KeyIndex<WeaponData, &WeaponData::WeaponUID> byUid;
//   byUid.find(weapons, uid)
//
// It needs no notice of changes, but relies on how lists of the account change: they grow at their end, lose
// records, or begin anew; and a record gets its id once, before the next one follows. Of several with one id
// the first is found.
//
// What works through a message needs one, too: its lists may have 65,535 entries.

#include <cstdint>
#include <unordered_map>

#include "state/records/shared.h"

template <class Record, auto Key>
class KeyIndex {
 public:
  using List = SharedList<Record>;
  using Id = std::decay_t<decltype(std::declval<Record&>().*Key)>;

  Shared<Record> find(const List& list, Id id) {
    const int32_t at = position(list, id);
    return at < 0 ? nullptr : list[static_cast<size_t>(at)];
  }

  // The same, but a new record at the list's end when there is none: it is for the caller to fill.
  Record& findOrNew(List& list, Id id) {
    const int32_t at = position(list, id);
    return at < 0 ? *list.emplace_back(std::make_shared<Record>()) : *list[static_cast<size_t>(at)];
  }

  // -1 when no record has that id.
  int32_t position(const List& list, Id id) {
    if (hasLostRecords(list)) *this = {};
    if (known_ == 0 && ++searches_ < kSearchesBeforeLearning) return search(list, 0, id);
    learn(list);
    const auto place = places_.find(id);
    if (place == places_.end()) return search(list, known_, id);
    if (list[place->second].get()->*Key == id) return static_cast<int32_t>(place->second);
    *this = {};  // against the rules above, the list was sorted or an id changed
    return search(list, 0, id);
  }

 private:
  // A list that loses a record between any two questions, as in a sale, is better searched.
  static constexpr int32_t kSearchesBeforeLearning = 8;

  bool hasLostRecords(const List& list) const {
    return known_ > list.size() || (known_ > 0 && list[known_ - 1] != last_);
  }

  // The last record may still have to get its id.
  void learn(const List& list) {
    for (; known_ < list.size(); ++known_) {
      const Id id = list[known_].get()->*Key;
      if (known_ + 1 == list.size() && (id == Id{0} || id == static_cast<Id>(-1))) return;
      places_.try_emplace(id, known_);
      last_ = list[known_];
    }
  }

  static int32_t search(const List& list, size_t from, Id id) {
    for (size_t i = from; i < list.size(); ++i)
      if (list[i].get()->*Key == id) return static_cast<int32_t>(i);
    return -1;
  }

  std::unordered_map<Id, size_t> places_;
  size_t known_ = 0;     // records from the list's start that are in places_
  Shared<Record> last_;  // of these; held, so that no other record gets its address
  int32_t searches_ = 0;
};
