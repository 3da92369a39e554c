#pragma once
// ExpPreview: how a thing gains experience before the player's eyes. Its gauge runs, its level climbs, and
// its stats follow the level. It shows what chosen materials would do, and then what they have done.

#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "rules/level_up.h"

class ExpPreview {
 public:
  using Stand = GameSupport::LevelUp::Stand;
  struct View {
    Ref<Label> gain, level;
    Ref<UIGaugeUnit> gauge;
    Callback<void(int32_t before, int32_t after)> stats;  // at these levels
  };
  void Begin(const GameSupport::LevelUp& growth, View view);  // which outlives it

  void StartAt(const Stand& stand);         // nothing is gained yet
  void RunTo(int32_t gain, float seconds);  // from what is gained so far, up or down
  void Step();                              // once a physics step
  int32_t Level() const { return level_; }  // that it shows

 private:
  void Show();

  const GameSupport::LevelUp* growth_ = nullptr;
  View view_;
  Stand start_;
  int32_t level_ = 0, gain_ = 0;
  int32_t from_ = 0, goal_ = 0;
  float seconds_ = 0, passed_ = 0;
};
