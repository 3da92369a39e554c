// What it costs to find a thing of the account. Aim: the same whether it owns a hundred or ten thousand.

#include <benchmark/benchmark.h>

#include "engine/math/random.h"
#include "state/KeyIndex.h"
#include "state/records/equipment.h"

static void findByUniqueId(benchmark::State& state) {
  const auto count = static_cast<int32_t>(state.range(0));
  SharedList<ItemData> items;
  for (int32_t i = 1; i <= count; ++i) items.emplace_back(std::make_shared<ItemData>())->ItemUID = i;
  KeyIndex<ItemData, &ItemData::ItemUID> index;
  for (auto _ : state) benchmark::DoNotOptimize(index.find(items, engine::random::inclusive(1, count + 10)));
}
BENCHMARK(findByUniqueId)->Arg(100)->Arg(10'000);
