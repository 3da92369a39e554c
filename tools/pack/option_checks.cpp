// Battle options that would do nothing, though players pay for them.

#include <map>

#include "battle/buffs/options/option_functions.h"
#include "core/prelude.h"
#include "engine/text/text.h"
#include "table_maker.h"

using namespace engine;

namespace pack {

namespace {

// Points at a row inside tables_ without copying it, so it is good only while those tables stay as
// they are. The file goes along because a problem needs it and the JSON knows just its line.
struct Row {
  const Json* cells = nullptr;
  std::string file;
  const Json& operator[](const char* column) const { return (*cells)[column]; }
};
using Rows = std::map<int64_t, Row>;

// Gives the end of a sentence that checkOptions begins with "the battle option" and its number, or
// nothing when the option passes. The first reason found wins.
std::string whyItDoesNothing(const Row& set, const Row& option) {
  const std::string &function = option["BOFuncType"].string(), &timing = option["CheckTimingType"].string();
  // Only the fields filled in here are handed over; the battle code's own EffectDuration then
  // judges them, so this check follows the game's rule and not a copy of it.
  sheets::BattleOptionSet::Param numbers;
  numbers.BOFuncValue = static_cast<decltype(numbers.BOFuncValue)>(set["BOFuncValue"].number());
  numbers.BOBuffDurTime = static_cast<float>(set["BOBuffDurTime"].number());
  sheets::BattleOption::Param words;
  words.BOFuncType = function;
  words.CheckTimingType = timing;
  words.Repeat = static_cast<int32_t>(option["Repeat"].int64());
  if (EffectDuration(numbers, words) == 0) return "lasts 0 seconds, so nobody takes it; -1 is for good";

  // For these three timings a BORandomStart of 0 is accepted; with any other it is reported.
  const bool isAlwaysSent = timing == "GameStart" || timing == "MissionStart" || timing == "AddCall";
  if (!isAlwaysSent && set["BORandomStart"].int64() == 0) return "has no chance: BORandomStart is 0";

  // With a BOCondType of "Guard" there has to be a class ActionGuard.
  const std::string& skill = option["BOCondType"].string();
  if (function == "SetAddAction" && !ClassInfo::find("Action" + skill))
    return fillIn("adds to no skill: there is no Action{0}", skill);
  return {};
}

}  // namespace

void TableMaker::checkOptions() {
  // Gathers a sheet from all tables and sources by ID. When an ID comes twice, the later row
  // replaces the earlier one.
  const auto rowsOf = [this](std::string_view sheet) {
    Rows rows;
    for (const Table& table : tables_)
      for (const Source& source : table.sources)
        if (source.sheet == sheet)
          for (const Json& row : source.rows.items()) rows[row["ID"].int64()] = {&row, source.file};
    return rows;
  };
  const auto complain = [this](const Row& row, std::string what) {
    problems_.push_back({row.file, row.cells->line(), std::move(what)});
  };
  const Rows options = rowsOf("BattleOption"), sets = rowsOf("BattleOptionSet");
  for (const auto& [id, set] : sets) {
    // A set whose option has no row is passed over here without a complaint. What is found is told
    // at the row of the set, since one option can serve several sets.
    const auto option = options.find(set["BattleOptionID"].int64());
    const std::string why = option == options.end() ? "" : whyItDoesNothing(set, option->second);
    if (!why.empty()) complain(set, fillIn("the battle option {0} {1}", id, why));
  }
  for (const auto& [id, weapon] : rowsOf("Weapon")) {
    // With 7 in WpnAddBOSetID1 and 9 in WpnAddBOSetID2, the weapon is reported if set 9 has 7 as
    // its BOReferenceSetID. A first ID of 0 or less is skipped, or it could match an empty
    // reference.
    const int64_t first = weapon["WpnAddBOSetID1"].int64();
    const auto strike = sets.find(weapon["WpnAddBOSetID2"].int64());
    if (first > 0 && strike != sets.end() && strike->second["BOReferenceSetID"].int64() == first)
      complain(weapon, fillIn("its strike uses up the battle option {0}, which comes with it", first));
  }
}

}  // namespace pack
