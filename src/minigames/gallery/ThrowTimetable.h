#pragma once
// ThrowTimetable: which target of the shooting gallery is thrown when. A miss begins it anew.

#include <vector>

#include "assets/tables/battle_sheets.h"

class ThrowTimetable {
 public:
  using Row = sheets::MiniGameShoot::Param;

  ThrowTimetable() = default;
  explicit ThrowTimetable(std::vector<Row> rows) : rows_(std::move(rows)) {}
  const std::vector<Row>& Rows() const { return rows_; }

  // A frame later: the row that is due. Several that are due together come one a frame, in their order.
  const Row* Step(float seconds) {
    time_ += seconds;
    return next_ < rows_.size() && rows_[next_].Time <= time_ ? &rows_[next_++] : nullptr;
  }
  void Restart() { Begin(-1); }  // after a second to draw breath
  void Begin(float time = 0) {
    time_ = time;
    next_ = 0;
  }

 private:
  std::vector<Row> rows_;
  float time_ = 0;
  size_t next_ = 0;
};
