// What a player with 5,000 things waits for in the bag. Aim: each tab opens within one picture of thirty a
// second, and so does a new order.

#include <benchmark/benchmark.h>

#include "bench/rich_account.h"
#include "bench/running_battle.h"
#include "core/enums/battle.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

namespace {

// Only things that the game has.
template <class Piece, class Rows>
void name(std::vector<Piece>& pieces, const Rows& rows) {
  size_t next = 0;
  for (Piece& piece : pieces) piece.tableID_ = static_cast<uint32_t>(rows[next++ % rows.size()].ID);
}

class Bag {
 public:
  Bag() {
    GameInfo& store = *GameInfo::Instance();
    PktInfoDetailUser account = richAccount();
    name(account.weapons_.infos_, store.GameTable->Weapons.rows());
    name(account.gems_.infos_, store.GameTable->Gems.rows());
    name(account.cards_.infos_, store.GameTable->Cards.rows());
    name(account.items_.infos_, store.GameTable->Items.rows());
    name(account.charInfo_, store.GameTable->Characters.rows());
    store.ApplyLogin({}, account);
    panel = dynamic_cast<UIItemPanel*>(LobbyUIManager::Instance()->ShowUI("ItemPanel"));
    frames(60);
  }
  UIItemPanel* panel = nullptr;

 private:
  const RunningScene lobby_{"Lobby"};
};

void openATab(benchmark::State& state) {
  const Bag bag;
  const auto tab = static_cast<int32_t>(state.range(0));
  for (auto _ : state) {
    bag.panel->kItemTab->SetTab(tab, SelectEvent::Click);
    frames(1);
  }
  state.counters["things"] = static_cast<double>(bag.panel->Shown().size());
}
BENCHMARK(openATab)->DenseRange(0, 4)->Unit(benchmark::kMillisecond);

void sortTheBag(benchmark::State& state) {
  const Bag bag;
  for (auto _ : state) {
    bag.panel->OnClick_SortBtn();
    frames(1);
  }
}
BENCHMARK(sortTheBag)->Unit(benchmark::kMillisecond);

}  // namespace
