#pragma once
// State: the phases of an action, such as start, loop and end. Each has a function that begins it and may
// refuse.
//
//   m_state.Bind(eState::Fall, [this](bool changeAni) { return ChangeFallState(changeAni); });
//   m_state.ChangeState(eState::Fall, true);

#include <functional>
#include <vector>

#include "engine/text/enum_names.h"

class State {
 public:
  using Begin = std::function<bool(bool)>;

  template <class E>
  void Bind(E id, Begin begin) {
    const int32_t number = static_cast<int32_t>(id);
    for (const Entry& entry : entries_)
      if (entry.id == number) return;
    entries_.push_back({number, std::move(begin)});
  }
  // Nothing for a phase that isn't bound, or that refuses. The present one begins anew.
  template <class E>
  void ChangeState(E id, bool param) {
    for (size_t i = 0; i < entries_.size(); ++i)
      if (entries_[i].id == static_cast<int32_t>(id) && (!entries_[i].begin || entries_[i].begin(param)))
        current_ = i;
  }
  template <class E>
  bool Is(E id) const {
    return current_ < entries_.size() && entries_[current_].id == static_cast<int32_t>(id);
  }
  void Init() {
    entries_.clear();
    current_ = 0;
  }

 private:
  struct Entry {
    int32_t id;
    Begin begin;
  };
  std::vector<Entry> entries_;
  size_t current_ = 0;
};
