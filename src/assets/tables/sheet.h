#pragma once
// Sheet: the read-only rows of one table sheet, in their stored order.
//
// The first column is the key. Keys need not be unique: a lookup by key gives the first row of that key, and
// sheets whose key is a group are searched with a condition. A missing row is null, never an error. Rows keep
// their address for as long as their table lives.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/object/fields.h"

// Where the first row of each key is. It knows rows by their address and size alone, so that it is compiled
// once and not for each sheet: every file that reads tables would have to do that.
template <class Key>
class SheetIndex {
 public:
  using KeyValue = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

  void build(const void* rows, size_t count, size_t rowSize);  // which stay there
  const void* find(KeyValue key) const;                        // null when there is none

 private:
  const Key& keyOf(size_t row) const;
  size_t slotOf(KeyValue key) const;

  const char* rows_ = nullptr;
  size_t rowSize_ = 0;
  std::vector<uint32_t> places_;  // of rows, from 1, by the hash of their keys; 0 is free
};

extern template class SheetIndex<int32_t>;
extern template class SheetIndex<int64_t>;
extern template class SheetIndex<std::string>;

template <class Row, class Key = int32_t>
class Sheet {
 public:
  using KeyValue = typename SheetIndex<Key>::KeyValue;

  Sheet() = default;
  Sheet(Sheet&&) = default;  // a copy's index would lead to the rows of the first
  Sheet& operator=(Sheet&&) = default;

  const std::vector<Row>& rows() const { return rows_; }
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }
  size_t size() const { return rows_.size(); }
  bool empty() const { return rows_.empty(); }
  const Row& operator[](size_t index) const { return rows_[index]; }

  const Row* find(KeyValue key) const { return static_cast<const Row*>(byKey.find(key)); }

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
    static_assert(std::is_standard_layout_v<Row>);  // the first column lies at the row's own address
    rows_ = std::move(rows);
    byKey.build(rows_.data(), rows_.size(), sizeof(Row));
  }

  SheetIndex<Key> byKey;  // for the lookups below

 private:
  std::vector<Row> rows_;
};

// One sheet of a table class: its type, its list and its three lookups.
//   SHEET(Weapon, Weapons) gives Weapon::Param, Weapons, FindWeapon(id), FindWeapon(condition),
//   FindAllWeapon(condition)
// KEYED_SHEET takes the type of the key, where that is no int, and the type itself where it has another name.
#define SHEET(Name, List) KEYED_SHEET(Name, List, int32_t, sheets::Name)
#define KEYED_SHEET(Name, List, Key, Type)                                          \
  using Name = Type;                                                                \
  Sheet<Name::Param, Key> List;                                                     \
  const Name::Param* Find##Name(Sheet<Name::Param, Key>::KeyValue KeyValue) const { \
    return static_cast<const Name::Param*>(List.byKey.find(KeyValue));              \
  }                                                                                 \
  template <class Match>                                                            \
  requires(std::is_invocable_r_v<bool, Match, const Name::Param&>)                  \
      const Name::Param* Find##Name(Match&& match) const {                          \
    return List.findIf(std::forward<Match>(match));                                 \
  }                                                                                 \
  template <class Match>                                                            \
  std::vector<const Name::Param*> FindAll##Name(Match&& match) const {              \
    return List.findAll(std::forward<Match>(match));                                \
  }
