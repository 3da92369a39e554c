// A month of playing without a server: what somebody has after each day, with 10 fights a day, half an hour,
// and with 40. Aims: a stage to work towards through the whole month, a new hero every four or five days,
// nothing that stands at zero or piles up for days, and nothing paid for nothing.
//
// Run it after every change of prices, drops or strengths; a month takes some minutes:
//   ./bench --benchmark_filter=month/fights:10/hero:1

#include <benchmark/benchmark.h>

#include <iostream>

#include "bench/month_player.h"
#include "engine/time/clock.h"

namespace {

void tellDay(int32_t day, const MonthPlayer& player) {
  const CharData& hero = player.Hero();
  const auto weapon = account().GetWeaponData(hero.EquipWeaponUID);
  const auto has = [](eGOODSTYPE goods) { return account().UserData->GetGoods(goods); };
  const auto items = [](int32_t id) { return account().GetItemIDCount(id); };
  std::cout << "day " << day << " | rank " << account().UserData->Level << " | hero " << hero.TableID
            << " grade " << hero.Grade << " level " << hero.Level << " | weapon grade "
            << weapon->TableData->Grade << " level " << weapon->Level << '+' << weapon->Wake << " | power "
            << player.Power() << " | stages " << MonthPlayer::WonStages() << ", open "
            << MonthPlayer::OpenStages() << ", lost " << player.Lost() << " | floor "
            << MonthPlayer::WonFloors() << " | gold " << has(eGOODSTYPE::GOLD) << " | crystals "
            << has(eGOODSTYPE::CASH) << " | heroes " << account().CharList.size() << " | cards "
            << account().CardList.size() << " | whetstones " << items(10001) << " pages " << items(10002)
            << " dew " << items(10021) << " planks " << items(10032) << " nails " << items(10033)
            << " apples " << items(20001) << " | skill points " << hero.PassviePoint << " room points "
            << has(eGOODSTYPE::ROOMPOINT) << " coins " << has(eGOODSTYPE::BATTLECOIN) << " energy "
            << has(eGOODSTYPE::AP) << " | minutes " << static_cast<int32_t>(player.Minutes()) << std::endl;
}

void month(benchmark::State& state) {
  constexpr int32_t kDays = 30;
  const RunningScene scene("WidgetGallery", true);
  engine::clock::setManual(engine::DateTime(2026, 1, 5, 8));
  for (auto _ : state) {
    MonthPlayer player(static_cast<int32_t>(state.range(1)), static_cast<int32_t>(state.range(0)));
    for (int32_t day = 1; day <= kDays; ++day) {
      player.Day();
      tellDay(day, player);
    }
    std::cout << "crystals from:";
    for (const auto& [source, sum] : player.Crystals()) std::cout << ' ' << source << ' ' << sum << ';';
    std::cout << "\nleft:";
    for (const auto& item : account().ItemList)
      std::cout << ' ' << FLocalizeString::Instance()->GetText(item->TableData->Name) << ' ' << item->Count
                << ';';
    std::cout << "\nnot won:";
    for (const auto& stage : Rows().Stages)
      if (!account().GetStageClearData(stage.ID)) std::cout << ' ' << stage.ID;
    std::cout << std::endl;
    state.counters["stages"] = MonthPlayer::WonStages();
    state.counters["heroes"] = static_cast<double>(account().CharList.size());
    for (const std::string& what : player.PaidForNothing())
      state.SkipWithError(("paid for nothing: " + what).c_str());
  }
}
BENCHMARK(month)
    ->ArgNames({"fights", "hero"})
    ->ArgsProduct({{10, 40}, {1, 2, 3}})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
