/*
 * Turns the JSON of the text asset into table rows. A missing asset gives no table; faulty content
 * is logged with its line, and the rows that were read are still used.
 */
#include "core/StringTable.h"

#include "engine/asset/assets.h"
#include "engine/base/log.h"
#include "engine/object/plain_reader.h"

using namespace engine;

std::optional<StringTable> StringTable::Load() {
  const auto* asset = assets::load<FileAsset>("system", "System/Table/String.asset");
  if (!asset) return std::nullopt;
  PlainReader reader;
  std::vector<String::Param> rows;
  readValue(Json::parse(asset->bytes())["Strings"], rows, reader);
  for (const ContentError& error : reader.errors)
    log::error("{0}:{1}: {2}", asset->name, error.line, error.what);
  StringTable table;
  table.Strings.fill(std::move(rows));
  return table;
}
