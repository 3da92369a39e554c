// What a story needs to come to its end. Its rows are numbered from 1 here, as its choices number them.

#include <map>

#include "engine/text/text.h"
#include "table_maker.h"

using namespace engine;

namespace pack {

void TableMaker::checkStories(const Table& table) {
  // Rows are gathered over all Scenario sheets before checking, as a story may be spread over
  // several sources and its row numbers count through them in this order.
  std::map<int64_t, Story> stories;
  for (const Source& source : table.sources)
    if (source.sheet == "Scenario")
      for (const Json& row : source.rows.items()) stories[row["Group"].int64()].emplace_back(&source, &row);
  for (const auto& [group, rows] : stories) {
    bool closes = false;
    for (const auto& [source, row] : rows) {
      closes |= (*row)["Type"].string() == "CLOSE";
      checkStoryRow(table, *source, *row, rows);
    }
    // One CLOSE anywhere in the story is enough. A group exists only once it has a row, so there
    // is a first one to tell the problem at.
    if (!closes) fail(*rows.front().first, *rows.front().second, fillIn("story {0} has no CLOSE", group));
  }
}

void TableMaker::checkStoryRow(const Table& table, const Source& source, const Json& row,
                               const Story& story) {
  const std::string& type = row["Type"].string();
  if (const int64_t next = row["Next"].int64(); next < 0 || next > 2)
    fail(source, row["Next"], "Next is 0, 1 or 2");
  if (type == "CHAR_TALK" || type == "CHAR_TALK_S")
    if (const std::string& line = row["Value1"].string(); !hasKey(table.name + ".String", line))
      fail(source, row, fillIn("there is no line {0}", line));
  const Json& person = row["Value2"];
  // Only a bare name is looked up; an empty one or one with a slash is passed over.
  if (type == "CHAR_LOAD" && !person.string().empty() && person.string().find('/') == std::string::npos)
    checkValue(source, person, person.string(), "unit/template/{0}_F");
  if (type != "SEL_TALK") return;
  const std::vector<std::string> begins = split(row["Value1"].string(), U','),
                                 ends = split(row["Value2"].string(), U',');
  if (begins.size() != ends.size()) fail(source, row, "each choice has a first and a last row");
  // All three values are read as lists of row numbers. In a story of 12 rows, 1 to 12 pass, while
  // 0, 13 and words fail.
  for (const std::string& place :
       split(fillIn("{0},{1},{2}", row["Value1"].string(), row["Value2"].string(), row["Value3"].string()),
             U','))
    if (const auto at = parseInt64(trimmed(place)); !at || *at < 1 || *at > std::ssize(story))
      fail(source, row, fillIn("its story has no row \"{0}\"", place));
  // Numbers out of range were told above and are skipped here, since they would index past the
  // story. A choice that begins at 3 looks at index 2.
  for (const std::string& begin : begins)
    if (const auto at = parseInt64(trimmed(begin)); at && *at >= 1 && *at <= std::ssize(story))
      if ((*story[static_cast<size_t>(*at - 1)].second)["Type"].string() != "CHAR_TALK")
        fail(source, row, fillIn("row {0} isn't the line that its answer shows", begin));
}

}  // namespace pack
