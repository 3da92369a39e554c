#pragma once
// Sheet: the read-only rows of one table sheet, in their stored order.
//
// The first column is the key. Keys need not be unique: a lookup by key gives the first row of that key, and
// sheets whose key is a group are searched with a condition. A missing row is null, never an error. Rows keep
// their address for as long as their table lives.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/object/fields.h"

template <class Row>
class Sheet {
 public:
  const std::vector<Row>& rows() const { return rows_; }
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  size_t size() const { return rows_.size(); }
  bool empty() const { return rows_.empty(); }
  const Row& operator[](size_t index) const { return rows_[index]; }

  const Row* find(int32_t key) const {
    const auto found = std::lower_bound(index_.begin(), index_.end(), std::pair(key, uint32_t{0}));
    return found != index_.end() && found->first == key ? &rows_[found->second] : nullptr;
  }

  // The condition is asked in stored order, once a row.
  template <class Match>
  const Row* findIf(Match&& match) const {
    const auto found = std::find_if(rows_.begin(), rows_.end(), match);
    return found == rows_.end() ? nullptr : &*found;
  }
  template <class Match>
  std::vector<const Row*> findAll(Match&& match) const {
    std::vector<const Row*> found;
    for (const Row& row : rows_)
      if (match(row)) found.push_back(&row);
    return found;
  }

  // For the loader: takes the place of all rows.
  void fill(std::vector<Row> rows) {
    rows_ = std::move(rows);
    index_.clear();
    index_.reserve(rows_.size());
    for (uint32_t i = 0; i < rows_.size(); ++i) index_.emplace_back(keyOf(rows_[i]), i);
    std::sort(index_.begin(), index_.end());
  }

 private:
  static int32_t keyOf(const Row& row) {
    int32_t key = 0;
    bool first = true;
    Row::visitFields(
        [&](std::string_view, const auto& field) {
          if constexpr (std::is_same_v<std::decay_t<decltype(field)>, int32_t>)
            if (first) key = field;
          first = false;
        },
        row);
    return key;
  }

  std::vector<Row> rows_;
  std::vector<std::pair<int32_t, uint32_t>>
      index_;  // key and place, so that the first row of a key comes first
};

// One sheet of a table class: its type, its list and its three lookups.
//   SHEET(Weapon, Weapons) gives Weapon::Param, Weapons, FindWeapon(id), FindWeapon(condition),
//   FindAllWeapon(condition)
#define SHEET(Name, List)                                                               \
  using Name = sheets::Name;                                                            \
  Sheet<Name::Param> List;                                                              \
  const Name::Param* Find##Name(int32_t KeyValue) const { return List.find(KeyValue); } \
  template <class Match>                                                                \
  requires(std::is_invocable_r_v<bool, Match, const Name::Param&>)                      \
      const Name::Param* Find##Name(Match&& match) const {                              \
    return List.findIf(std::forward<Match>(match));                                     \
  }                                                                                     \
  template <class Match>                                                                \
  std::vector<const Name::Param*> FindAll##Name(Match&& match) const {                  \
    return List.findAll(std::forward<Match>(match));                                    \
  }
