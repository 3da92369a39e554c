// Steps of passes whose points a request can name, which it does in one byte.

#include "engine/text/text.h"
#include "table_maker.h"

using namespace engine;

namespace pack {

void TableMaker::checkPasses(const Table& table) {
  std::set<int64_t> groups;
  const auto forEachRow = [&table](std::string_view sheet, const auto& visit) {
    for (const Source& source : table.sources)
      if (source.sheet == sheet)
        for (const Json& row : source.rows.items()) visit(source, row);
  };
  forEachRow("PassSet", [&groups](const Source&, const Json& pass) {
    for (const char* track : {"N_RewardID", "S_RewardID"}) groups.insert(pass[track].int64());
  });
  forEachRow("Random", [&](const Source& source, const Json& step) {
    const int64_t points = step["Value"].int64();
    if (groups.contains(step["GroupID"].int64()) && (points < 1 || points > 255))
      fail(source, step, "a step of a pass has 1 to 255 points");
  });
}

}  // namespace pack
