#pragma once
// Ids in the order in which they came, each once. 0 names nothing and is never among them.

#include <cstdint>
#include <unordered_set>
#include <vector>

// For int32_t and int64_t; compiled once, not in every file that knows the account.
template <class Id>
class IdList {
 public:
  void add(Id id);
  void clear() { *this = {}; }

  bool contains(Id id) const;
  bool empty() const { return ids_.empty(); }
  size_t size() const { return ids_.size(); }
  Id operator[](size_t place) const { return ids_[place]; }
  auto begin() const { return ids_.begin(); }
  auto end() const { return ids_.end(); }

  friend bool operator==(const IdList& list, const std::vector<Id>& ids) { return list.ids_ == ids; }

 private:
  std::vector<Id> ids_;
  std::unordered_set<Id> known_;
};
