// What an account with 5,000 owned things costs. Aims: a login is applied within 20 ms, red dots included; a
// sale that the device answers itself takes 5 ms until everything is saved.

#include <benchmark/benchmark.h>

#include "assets/config/game_config.h"
#include "engine/engine.h"
#include "engine/store/settings.h"
#include "offline/NetLocalSvr.h"
#include "requests/weapons.h"
#include "rich_account.h"
#include "rules/growth_checks.h"
#include "state/GameInfo.h"
#include "support/temp_folder.h"

namespace {

// The setter is a plain function pointer, so the lambdas passed here can't capture. Callers have
// to name Row, because a lambda offers no pointer type to deduce it from.
template <class Row>
Sheet<Row>& fill(Sheet<Row>& sheet, int32_t count, void (*set)(Row&, int32_t)) {
  std::vector<Row> rows(static_cast<size_t>(count));
  for (int32_t i = 0; i < count; ++i) set(rows[static_cast<size_t>(i)], i);
  sheet.fill(std::move(rows));
  return sheet;
}

// As large as the game's own, with materials for everything that could grow.
std::shared_ptr<const GameTable> table() {
  auto table = std::make_shared<GameTable>();
  // Grades run from 0 to 4 and groups from 1 to 20, so the things spread evenly over both.
  const auto setThing = [](auto& row, int32_t i) {
    row.ID = i + 1;
    row.Grade = i % 5;
    row.WakeReqGroup = 1 + i % 20;
    row.EnchantGroup = 1 + i % 20;
  };
  fill<GameTable::Card::Param>(table->Cards, 200, setThing);
  fill<GameTable::Weapon::Param>(table->Weapons, 300, setThing);
  const auto setId = [](auto& row, int32_t i) { row.ID = i + 1; };
  fill<GameTable::Character::Param>(table->Characters, 20, setId);
  fill<GameTable::Gem::Param>(table->Gems, 60, setId);
  fill<GameTable::Item::Param>(table->Items, 600, setId);
  fill<GameTable::Facility::Param>(table->Facilitys, 12, setId);
  // Ten levels for each of the 20 groups: row 37 is level 7 of group 4 and asks for list 137. The
  // lists needed are 100 to 299, all among the 1000 below.
  fill<GameTable::Enchant::Param>(table->Enchants, 200, [](auto& row, int32_t i) {
    row.GroupID = 1 + i / 10;
    row.Level = i % 10;
    row.ItemReqListID = 100 + i;
  });
  fill<GameTable::ItemReqList::Param>(table->ItemReqLists, 1000, [](auto& row, int32_t i) {
    row.Group = i;
    // The last of the 600 items; every list asks for this one, so a single large stock can pay for
    // any growth.
    row.ItemID1 = 600;
    row.Count1 = 1000;
  });
  return table;
}

std::shared_ptr<const GameConfig> configuration() {
  auto config = std::make_shared<GameConfig>();
  // One entry for each of the five grades that the table gives out; a further grade there needs a
  // further entry here.
  config->CardWakeMax = config->WeaponWakeMax = {5, 5, 5, 5, 5};
  config->CardSkillLevelupCostByGrade = config->WeaponSkillLevelupCostByGrade = {9, 9, 9, 9, 9};
  return config;
}

// Runs while the benchmark does.
class Program {
 public:
  explicit Program(benchmark::State& state) {
    // Found beside the executable, so the benchmark can be run from any working directory.
    const std::string builtIn =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin";
    if (!program::start(
            {.builtInBundle = builtIn, .dataFolder = folder_.path, .headless = true, .silent = true}))
      state.SkipWithError("the program doesn't start");
    store().GameTable = table();
    store().GameConfig = configuration();
  }
  // The library may call a benchmark function several times in one process, so each Program has to
  // leave room for the next. The folder is a member and goes only after this body, when the
  // program has stopped.
  ~Program() {
    IOfflineServer::Use(nullptr);
    program::stop();
    Lifecycle::reset();
  }
  static GameInfo& store() { return *GameInfo::Instance(); }

 private:
  const TempFolder folder_;
};

void applyLogin(benchmark::State& state) {
  const Program program(state);
  GameInfo& store = program.store();
  // Built once outside the loop, so that making the account isn't measured.
  const PktInfoDetailUser account = richAccount();
  for (auto _ : state) {
    store.SetPktInitData();
    store.ApplyLogin({}, account);
    GameSupport::CheckAllRedDotCard();
    GameSupport::CheckAllRedDotWeapon();
  }
  const auto hasDot = [](const auto& thing) { return thing->RedDot; };
  // Taken from the last round. It shows that the checks had something to find; with 0 dots the
  // time would say little.
  state.counters["red dots"] =
      static_cast<double>(std::count_if(store.CardList.begin(), store.CardList.end(), hasDot) +
                          std::count_if(store.WeaponList.begin(), store.WeaponList.end(), hasDot));
}
BENCHMARK(applyLogin)->Unit(benchmark::kMillisecond);

void sellWithoutANetwork(benchmark::State& state) {
  const Program program(state);
  GameInfo& store = program.store();
  store.ApplyLogin({}, richAccount());
  settings::setInt("NetLocalSvr", 1);  // the account was saved before
  // Saved once before the loop, so the first round doesn't pay for writing the whole account.
  NetLocalSvr::Instance().SaveLocalData();
  int64_t sold = 0;
  for (auto _ : state) {
    // Replaces the weapon that the round sells, so the account keeps its size however many rounds
    // there are.
    NetLocalSvr::Instance().AddWeapon(1);
    const int64_t weapon = store.WeaponList.front()->WeaponUID;  // all others take new places
    // The callback refers to sold without owning it, which holds because sold outlives the loop.
    // Only a result of 0 counts as a sale.
    Send_ReqSellWeaponList(
        {weapon}, OnReceiveCallBack::unowned([&sold](int32_t result, auto) { sold += result == 0; }));
    // Part of the measured time, since a sale is done only when it is saved.
    settings::writeChanges();
  }
  // A refused sale would be quick and make the figure look good, so each round must have sold its
  // weapon.
  if (sold != static_cast<int64_t>(state.iterations())) state.SkipWithError("not everything was sold");
}
BENCHMARK(sellWithoutANetwork)->Unit(benchmark::kMillisecond);

}  // namespace
