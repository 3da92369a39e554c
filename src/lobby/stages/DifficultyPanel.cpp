/*
 * Turns a chosen tab into a difficulty, lists its stages and renews the panel; tabs count from 0
 * and difficulties from 1, hence the steps of one between them.
 */
#include "lobby/stages/DifficultyPanel.h"

#include <algorithm>

#include "lobby/stages/locked_stages.h"

REGISTER_CLASS(DifficultyPanel)

void DifficultyPanel::onCreated() {
  Super::onCreated();
  if (!kDifficultyTab) return;
  kDifficultyTab->EventCallBack = {this, &DifficultyPanel::OnDifficultyTabSelect};
  kDifficultyTab->EventLocked = {this, &DifficultyPanel::OnLockedTab};
}

void DifficultyPanel::OnLockedTab(int32_t index) { SayWhatOpens(FirstStage(index + 1)); }

void DifficultyPanel::onShown() {
  InitComponent();
  Super::onShown();
}

// With 1 and 2 open, a wanted 3 becomes 2. The search stops at the easiest even if that is closed,
// and difficulties beyond the end of `open` count as closed.
void DifficultyPanel::OpenDifficulties(const std::vector<bool>& open, int32_t wanted) {
  const auto isOpen = [&open](int32_t difficulty) {
    return difficulty >= kEasiest && difficulty <= std::ssize(open) &&
           open[static_cast<size_t>(difficulty - 1)];
  };
  if (!isOpen(wanted))
    for (wanted = kHardest; wanted > kEasiest && !isOpen(wanted);) --wanted;
  if (!kDifficultyTab) return;
  for (int32_t i = 0; i < kHardest; ++i) kDifficultyTab->SetEnabled(i, isOpen(i + 1), false);
  kDifficultyTab->SetTab(wanted - 1, SelectEvent::Code);
}

bool DifficultyPanel::OnDifficultyTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return true;  // it is listed already
  // Stored before the two calls, so that both see the new difficulty.
  difficulty_ = nSelect + 1;
  ListStages();
  Renewal(true);
  return true;
}
