#pragma once
// DifficultyPanel: base of the panels that list stages, one of three difficulties at a time. Derived ones say
// which difficulties are open, and list the stages of the chosen one.

#include <vector>

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/widgets/FTab.h"

class DifficultyPanel : public FComponent {
  CLASS(DifficultyPanel, FComponent)

  Ref<FTab> kDifficultyTab;
  FIELDS(kDifficultyTab)

  static constexpr int32_t kEasiest = 1, kHardest = 3;
  int32_t Difficulty() const { return difficulty_; }
  bool OnDifficultyTabSelect(int32_t nSelect, SelectEvent type);

  void InitComponent() override = 0;  // whenever it is shown
  void onCreated() override;
  void onShown() override;

 protected:
  // One answer for each difficulty. If the wanted one is closed, the hardest that is open is chosen.
  void OpenDifficulties(const std::vector<bool>& open, int32_t wanted);
  virtual void ListStages() {}  // of the difficulty; the panel is renewed afterwards
  // Which opens the difficulty. Null where it has no stages.
  virtual const GameTable::Stage::Param* FirstStage(int32_t /*difficulty*/) const { return nullptr; }

 private:
  void OnLockedTab(int32_t index);
  int32_t difficulty_ = kEasiest;
};
