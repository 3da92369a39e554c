// Loading 200,000 rows from a bundle, beside what simdjson needs for its tree of the same rows as plain
// arrays; looking rows up in small and large sheets.

#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "assets/tables/game_table.h"
#include "assets/tables/load_table.h"

namespace {

constexpr int32_t kRows = 50000;  // of each of four sheets

// Values as tables have them: most columns hold small numbers, some short texts, few long ones.
template <class Row>
std::vector<Row> madeUpRows(int32_t count) {
  std::vector<Row> rows(static_cast<size_t>(count));
  // Starts at 0 in each call, so every run gets the same rows: the first numbers are 11 and
  // 530992. The product is taken in 64 bits because it outgrows 32.
  int32_t number = 0;
  for (int32_t i = 0; i < count; ++i) {
    int32_t column = 0;
    Row::visitFields(
        [&]<class T>(std::string_view, T& cell) {
          number = static_cast<int32_t>((int64_t{number} * 48271 + 11) % 2147483647);
          if constexpr (std::is_same_v<T, std::string>)
            cell = number % 3 ? fillIn("Icon_{0}", number % 1000) : "";
          else if constexpr (std::is_same_v<T, float>)
            cell = static_cast<float>(number % 400) / 8;
          else
            cell = static_cast<T>(column == 0 ? i + 1 : number % 30000);
          // Counted for columns of each type, so only a whole number in the first column becomes
          // the key i + 1.
          ++column;
        },
        rows[static_cast<size_t>(i)]);
  }
  return rows;
}

template <class Row>
void appendJson(std::string& to, std::string_view sheet, const std::vector<Row>& rows) {
  // A length of 1 means that only the opening brace is there, so the first sheet gets no comma.
  to += fillIn("{0}\"{1}\":[", to.size() == 1 ? "" : ",", sheet);
  for (const Row& row : rows) {
    // The first row opens a bracket, later ones also close the row before: two rows become
    // [[1,2],[3,4]].
    to += &row == rows.data() ? "[" : "],[";
    bool first = true;
    Row::visitFields(
        [&](std::string_view, const auto& cell) {
          if (!std::exchange(first, false)) to += ',';
          to += Json(cell).dump();
        },
        row);
  }
  // Closes the last row and the sheet, which counts on at least one row having been opened.
  to += "]]";
}

struct Generated {
  std::string bundle;
  simdjson::padded_string json;
};

// Made once, on the first call, and then shared, so both loading benchmarks work on the same rows.
const Generated& generated() {
  static const Generated made = [] {
    TableWriter table;
    std::string json = "{";
    const auto add = [&](std::string_view sheet, const auto& rows) {
      table.add(sheet, rows);
      appendJson(json, sheet, rows);
    };
    add("Weapons", madeUpRows<GameTable::Weapon::Param>(kRows));
    add("Stores", madeUpRows<GameTable::Store::Param>(kRows));
    add("CharacterSkillPassives", madeUpRows<GameTable::CharacterSkillPassive::Param>(kRows));
    add("Gems", madeUpRows<GameTable::Gem::Param>(kRows));
    BundleWriter bundle;
    bundle.add("table", "Game", table.bytes(), /*deflate=*/true);
    // appendJson leaves the object open for further sheets, so the last brace is added here.
    return Generated{bundle.bytes(), simdjson::padded_string(json + "}")};
  }();
  return made;
}

void LoadTables(benchmark::State& state) {
  const std::string& bytes = generated().bundle;
  for (auto _ : state) {
    // Opened anew each round, so opening and loading are timed along with ReadTable.
    const std::unique_ptr<Bundle> bundle = Bundle::openBytes(bytes);
    const auto* stored = static_cast<const TableAsset*>(bundle->load("Game", TableAsset::kAssetKind));
    benchmark::DoNotOptimize(ReadTable<GameTable>(*stored));
  }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

void ParseTheSameRowsWithSimdjson(benchmark::State& state) {
  const simdjson::padded_string& json = generated().json;
  for (auto _ : state) {
    // A new parser each round has to allocate its buffers again.
    simdjson::dom::parser parser;
    benchmark::DoNotOptimize(parser.parse(json).get_object().size());
  }
}
BENCHMARK(ParseTheSameRowsWithSimdjson)->Unit(benchmark::kMillisecond);

void FindRowByKey(benchmark::State& state) {
  const auto count = static_cast<int32_t>(state.range(0));
  Sheet<GameTable::Weapon::Param> sheet;
  sheet.fill(madeUpRows<GameTable::Weapon::Param>(count));
  int32_t i = 0;
  for (auto _ : state) {
    i = (i + 1) % 100;  // as many rows are in use, however many there are
    // With 100,000 rows the keys are 1, 1001 and so on to 99001; with 100 rows they are 1 to 100.
    benchmark::DoNotOptimize(sheet.find(1 + i * (count / 100)));
  }
}
BENCHMARK(FindRowByKey)->Arg(100)->Arg(100000);

}  // namespace
