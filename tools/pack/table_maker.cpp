/*
 * Turns the JSON rows of each table into the bytes of its class and collects a problem for what
 * doesn't fit. The rows are first gathered by table; making a table reads them into structs,
 * replaces names of numbers in the JSON itself and notes the keys. The configurations are then
 * appended as tables of one row, and the last pass walks the same JSON and looks up what it names
 * in the noted keys and the library. So the order is add, make, checkConfigurations,
 * checkReferences, with tables_ and keys_ carrying the state between them.
 */
#include "table_maker.h"

#include <filesystem>

#include "assets/audio/SoundTable.h"
#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "assets/tables/CommandCheckListTable.h"
#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "assets/tables/scenario_tables.h"
#include "core/Config.h"
#include "core/FLocalizeString.h"
#include "core/StringTable.h"
#include "core/enums/items.h"
#include "engine/asset/assets.h"
#include "engine/model/motion.h"
#include "engine/object/plain_reader.h"
#include "engine/text/text.h"
#include "engine/timeline/timeline.h"
#include "engine/ui/atlas.h"
#include "engine/ui/scroll_view.h"
#include "table_references.h"

using namespace engine;
namespace fs = std::filesystem;

namespace pack {

namespace {

constexpr std::string_view kText = "text";  // a reference to a text

// What the cell stands for; see table_references.h.
std::string_view referenceIn(const Json& row, std::string_view sheet, const std::string& column) {
  // A friend's picture hangs where the friend's story is told.
  if (column == "SpriteIcon" && row["ScenarioGroupID"].int64() == 0) return {};
  const std::string_view reference = referenceOf(sheet, column);
  // The kind may still be a name or already a number, because readRow replaces names while it
  // walks the row and checkReferences comes after that. A name that the enumeration lacks gives
  // -1, for which rewardReference has no sheet.
  const auto kindIn = [&row](const std::string& cell, std::string_view enumeration) {
    const Json& kind = row[cell];
    return kind.isText() ? enumerationValue(enumeration, kind.string()).value_or(-1) : kind.int64();
  };
  // The kind stands in the column of the same name with Type for Index: ProductIndex is read by
  // ProductType. With kind 3 the cell is the key of a Weapon.
  if (reference == "reward")
    return rewardReference(kindIn(replaceAll(column, "Index", "Type"), "eREWARDTYPE"));
  if (reference == "chapter") return chapterReference(kindIn("StageType", "eSTAGETYPE"));
  if (reference == "contents") return contentsReference(kindIn("ContentsType", "eContentsPosKind"));
  if (reference == "figure")
    return kindIn("ContentsType", "eContentsPosKind") == toNumber(eContentsPosKind::WEAPON)
               ? "item/template/{0}"
               : "unit/template/{0}_F";
  return reference;
}

}  // namespace

// `to` must point to a living object of just this type, since the cast checks nothing: a wrong
// type would write over the neighbouring fields, and a text is assigned to a std::string that has
// to be constructed already. What can't be read is told to the reader.
void readCell(const Json& value, TableColumn::Type type, char* to, ContentReader& reader) {
  using enum TableColumn::Type;
  switch (type) {
    case Bool: return readValue(value, *reinterpret_cast<bool*>(to), reader);
    case Int32: return readValue(value, *reinterpret_cast<int32_t*>(to), reader);
    case Int64: return readValue(value, *reinterpret_cast<int64_t*>(to), reader);
    case Float: return readValue(value, *reinterpret_cast<float*>(to), reader);
    case Text: return readValue(value, *reinterpret_cast<std::string*>(to), reader);
  }
}

void TableMaker::add(const std::string& bundle, const std::string& folder, const std::string& file,
                     Json rows) {
  if (rows.isNull()) return;  // it was no JSON
  // Only the last table is compared, so the files of one folder have to come one after another.
  // Returning to a folder later would start a second table of the same name.
  if (tables_.empty() || tables_.back().folder != folder)
    tables_.push_back({bundle, folder, fs::path(folder).stem(), {}});
  tables_.back().sources.push_back({file, fs::path(file).stem(), std::move(rows)});
}

// Has to run before checkConfigurations, whose entries in tables_ would otherwise be written here
// as tables of scenes. It also fills keys_ by way of noteKey, so hasKey finds nothing earlier.
void TableMaker::make() {
  using Maker = std::string (TableMaker::*)(Table&);
  const std::map<std::string_view, Maker> makers = {
      {"Game", &TableMaker::bytesOf<GameTable>},
      {"GameClient", &TableMaker::bytesOf<GameClientTable>},
      {"String", &TableMaker::bytesOf<StringTable>},
      {"Sound", &TableMaker::bytesOf<SoundTable>},
      {"ScenarioInfo", &TableMaker::bytesOf<ScenarioInfoTable>},
      {"Scenario_Trem", &TableMaker::bytesOf<Scenario_TremTable>},
      {"CommandCheckList", &TableMaker::bytesOf<CommandCheckListTable>},
  };
  for (Table& table : tables_) {
    const auto known = makers.find(table.name);
    const Maker maker = known == makers.end() ? &TableMaker::bytesOf<ScenarioTable> : known->second;
    Item item{table.bundle, std::string(TableAsset::kAssetKind), table.name, table.folder};
    item.bytes = std::make_shared<const std::string>((this->*maker)(table));
    library_.add(std::move(item));
  }
}

// visitFields hands over each list with its Sheet, from whose type the row type is deduced; the
// sample has no other use. The rest works on bytes and column offsets, so readRows needs no
// version for each row type.
template <class Class>
std::string TableMaker::bytesOf(Table& table) {
  TableWriter writer;
  Class sample;
  // There are more than a hundred kinds of rows: only what has to know them is written here.
  const auto addSheet = [&]<class Row, class Key>(std::string_view list, Sheet<Row, Key>&) {
    const std::string_view sheet = list.substr(0, list.size() - 1);  // "Weapons" lists the sheet Weapon
    // The vector gets its full size at once, because readRows writes through a bare pointer and
    // can't make it grow. Columns that a row leaves out keep the values of a fresh Row.
    std::vector<Row> rows(countRows(table, sheet));
    readRows(table, sheet, tableColumns<Row>(), reinterpret_cast<char*>(rows.data()), sizeof(Row));
    writer.add(list, rows);
  };
  Class::visitFields(addSheet, sample);
  for (const Source& source : table.sources)
    if (!source.isKnown)
      problems_.push_back(
          {source.file, 0, fillIn("the table {0} has no sheet {1}", table.name, source.sheet)});
  return writer.bytes();
}

// Must choose and count the same rows as readRows, or that would write past the end. Two files of
// 3 and 4 rows for one sheet give 7.
size_t TableMaker::countRows(const Table& table, std::string_view sheet) {
  size_t count = 0;
  for (const Source& source : table.sources)
    if (source.sheet == sheet) count += source.rows.size();
  return count;
}

void TableMaker::readRows(Table& table, std::string_view sheet, const std::vector<TableColumn>& columns,
                          char* rows, size_t rowSize) {
  for (Source& source : table.sources) {
    if (source.sheet != sheet) continue;
    source.isKnown = true;
    if (!source.rows.isArray()) fail(source, source.rows, "should be a list of rows");
    // `rows` isn't set back between files: after a file of 3 rows, the next file goes on at the
    // fourth place.
    for (size_t i = 0; i < source.rows.size(); ++i, rows += rowSize) {
      Json& row = source.rows.at(i);
      readRow(source, row, columns, rows);
      // The key is taken after readRow, when a name in that column has become its number. It is
      // the first column of the row type, so the order of columns matters.
      noteKey(table, source, row, columns.front().name);
    }
  }
}

// Names of numbers are replaced by their numbers.
void TableMaker::readRow(const Source& source, Json& row, const std::vector<TableColumn>& columns, char* to) {
  // The place of such a row keeps its default values, and the rows behind it stay where they
  // belong.
  if (!row.isObject()) return fail(source, row, "should be a row of named columns");
  for (const auto& [name, given] : row.members()) {
    const auto column =
        std::find_if(columns.begin(), columns.end(), [&](const auto& c) { return c.name == name; });
    if (column == columns.end()) {
      if (name != "note") fail(source, given, fillIn("{0} has no column \"{1}\"", source.sheet, name));
      continue;
    }
    // Kept now, because the cell may be replaced below by a new Json that doesn't come from the
    // file.
    const int32_t line = given.line();
    const std::string_view reference = referenceIn(row, source.sheet, name);
    // Text columns keep their names here; those are looked at later by checkCell.
    if (column->type == TableColumn::Type::Int32 && isEnumeration(reference)) {
      const std::string_view member = enumerationMember(reference, given.int64());
      const std::optional<int64_t> number =
          given.isText() ? enumerationValue(reference, given.string()) : std::nullopt;
      // Say an enumeration has a member A = 3. Then "A" becomes 3, an unknown name fails, and a
      // plain 3 fails because it should be written as "A". A number without a member, such as 99,
      // is let through.
      if (given.isText() ? !number : !member.empty()) {
        // Numbers would mean something else as soon as the enumeration grows.
        fail(source, given,
             given.isText() ? fillIn("{0} has no member \"{1}\"", reference, given.string())
                            : fillIn("{0} {1} is called \"{2}\"", name, given.int64(), member));
        continue;
      }
      if (number) row.at(name) = Json(*number);
    }
    // A reader for each cell lets its errors be told with the name and line of that cell.
    PlainReader reader;
    readCell(row[name], column->type, to + column->offset, reader);
    for (const ContentError& error : reader.errors)
      problems_.push_back({source.file, line, fillIn("{0} {1}", name, error.what)});
  }
  checkLanguages(source, row, columns);
}

// A text comes in all languages: where a row has Text_ENG, it has Text_KOR and all the others.
void TableMaker::checkLanguages(const Source& source, const Json& row,
                                const std::vector<TableColumn>& columns) {
  // "Text_ENG" gives "Text"; a name without a language behind its last underscore gives an empty
  // view.
  const auto textOf = [](std::string_view column) {
    const size_t end = column.rfind('_');
    const bool isText = end != std::string_view::npos && enumValue<eLANGUAGE>(column.substr(end + 1));
    return isText ? column.substr(0, end) : std::string_view();
  };
  std::set<std::string_view> texts;
  // Columns without a language put an empty view into the set, which the test for an empty text
  // below leaves out. A text that is empty in all its languages isn't noted and so isn't missed.
  for (const auto& [name, given] : row.members())
    if (!given.string().empty()) texts.insert(textOf(name));
  for (const TableColumn& column : columns)
    if (const std::string_view text = textOf(column.name);
        !text.empty() && texts.contains(text) && row[column.name].string().empty())
      fail(source, row, fillIn("has no {0}", column.name));
  // The fonts draw this sign for Chinese and Japanese, in the middle of the line.
  for (const auto& [name, given] : row.members())
    if ((name.ends_with("_ENG") || name.ends_with("_ESP")) && given.string().find("…") != std::string::npos)
      fail(source, given, fillIn("{0} needs three full stops for \"…\"", name));
}

void TableMaker::noteKey(const Table& table, const Source& source, const Json& row, std::string_view column) {
  const std::string key = row[column].text();
  if (key.empty()) return fail(source, row, fillIn("has no {0}", column));
  // Another bundle may have a table of the same name, such as the texts that come with the program.
  const std::string kind = source.sheet == "CommonEffect" ? row["Type"].text() : "";  // each has its effect
  // With the folder in it, this form tells rows of one table apart from those of another table
  // with the same name. The two forms below are for hasKey, with and without the table's name:
  // "Game.Weapon 12" and "Weapon 12".
  const bool isNew = keys_.insert(fillIn("{0}/{1} {2} {3}", table.folder, source.sheet, key, kind)).second;
  keys_.insert(fillIn("{0}.{1} {2}", table.name, source.sheet, key));
  keys_.insert(fillIn("{0} {1}", source.sheet, key));
  // Other first columns may repeat, as where several rows share a group; only an ID has to be
  // unique.
  if (!isNew && column == "ID") fail(source, row, fillIn("there is another {0} {1}", source.sheet, key));
}

// Keys are compared as text, so the key must be spelled as Json::text() gives it. A text is looked
// up with its table, because other tables may have a sheet String as well.
bool TableMaker::hasKey(std::string_view sheet, const std::string& key) const {
  return keys_.contains(fillIn("{0} {1}", sheet == kText ? "String.String" : sheet, key));
}

// --- Configurations

void TableMaker::checkConfigurations() {
  checkConfiguration<Config>("builtin", "Config");
  checkConfiguration<GameConfig>("system", "GameConfig");
  checkConfiguration<BattleConfig>("system", "BattleConfig");
}

template <class Configuration>
void TableMaker::checkConfiguration(const std::string& bundle, const std::string& name) {
  const Item* item = library_.find(name, FileAsset::kAssetKind, bundle);
  if (!item) return;
  PlainReader reader;
  Configuration configuration;
  readFields(item->json, configuration, reader);
  for (ContentError& error : reader.errors)
    problems_.push_back({item->file, error.line, std::move(error.what)});
  // As a sheet with one row, named like the configuration, it gets its references from the same
  // list as the other sheets and is checked by checkReferences.
  tables_.push_back({bundle, {}, name, {}});
  tables_.back().sources.push_back({item->file, name, Json::array().add(item->json)});
}

// --- References

void TableMaker::checkReferences() {
  // Starts only when all keys are noted, as a row may name one of a table that comes later.
  for (const Table& table : tables_) {
    for (const Source& source : table.sources)
      for (const Json& row : source.rows.items())
        for (const auto& [column, cell] : row.members()) checkCell(source, row, column, cell);
    checkPasses(table);
    checkStories(table);
  }
  checkGrowth();
  checkOptions();
}

void TableMaker::checkCell(const Source& source, const Json& row, const std::string& column,
                           const Json& cell) {
  const std::string_view reference = referenceIn(row, source.sheet, column);
  if (reference.empty()) return;
  const std::vector<std::string> parts = split(reference, U'/');
  // The first part is a column of the same row. With "Model/state/{0}_G" and the Model "X", the
  // cell has to be a state of the controller "X_G". These two forms are tested before the others
  // because they have three parts like the path of an asset.
  if (parts.size() == 3 && parts[1] == "state") {
    checkState(source, cell, fillIn(parts[2], row[parts[0]].string()));
  } else if (parts.size() == 3 && parts[1] == "object") {
    checkObject(source, cell, row[parts[0]].string());
  } else if (isEnumeration(reference)) {
    if (cell.isText() && !cell.string().empty() && !enumerationValue(reference, cell.string()))
      fail(source, cell, fillIn("{0} has no member \"{1}\"", reference, cell.string()));
  } else if (cell.isArray()) {
    // Numbers from 0 down name nothing, here as in a single cell.
    for (const Json& item : cell.items())
      if (item.int64() > 0) checkValue(source, item, item.text(), reference);
  } else if (cell.isText()) {
    // A text may hold several values: "3, 4" is checked as 3 and as 4, and empty pieces are passed
    // over.
    for (const std::string& value : split(cell.string(), U','))
      if (!trimmed(value).empty()) checkValue(source, cell, std::string(trimmed(value)), reference);
  } else if (cell.int64() > 0) {
    checkValue(source, cell, cell.text(), reference);
  }
}

// A controller that isn't found or can't be opened is not reported here; the column with the model
// has a reference of its own.
void TableMaker::checkState(const Source& source, const Json& cell, const std::string& model) {
  Item* item = library_.find(model, Controller::kAssetKind, "unit");
  const auto* controller = item ? static_cast<const Controller*>(library_.open(*item)) : nullptr;
  if (controller && !cell.string().empty() && !controller->state(cell.string()))
    fail(source, cell, fillIn("{0} has no state \"{1}\"", model, cell.string()));
}

// Lists number their rows, which come only when they are shown.
void TableMaker::checkObject(const Source& source, const Json& cell, const std::string& screen) {
  Item* item = library_.find(screen, TemplateAsset::kAssetKind, "ui");
  const SceneObject* root = item ? library_.buildTemplateOf(*item) : nullptr;
  const std::string& path = cell.string();
  const size_t end = std::min(path.rfind('/'), path.size());
  const SceneObject* list = root ? root->find(path.substr(0, end)) : nullptr;
  const bool isRow = list && list->get<ScrollView>() && parseInt32(path.substr(end + 1));
  if (root && !isRow && !root->find(path)) fail(source, cell, fillIn("{0} has no \"{1}\"", screen, path));
}

// The reference doesn't say which atlas holds the sprite, so the atlases of the bundle are opened
// until one has it. One that can't be opened counts as not having it.
bool TableMaker::hasSprite(const std::string& bundle, const std::string& name) {
  const auto& items = library_.items(bundle);
  return std::any_of(items.begin(), items.end(), [&](const std::unique_ptr<Item>& item) {
    if (item->kind != Atlas::kAssetKind) return false;
    const auto* atlas = static_cast<const Atlas*>(library_.open(*item));
    return atlas && atlas->find(name);
  });
}

// A cut-scene that loops or stays at its end would let those wait for ever who go on after it.
bool TableMaker::endsByItself(const Item& scene) {
  // The first component that names a timeline decides. Without one there is nothing to wait for,
  // and a timeline that isn't found or gives no wrap counts as ending.
  for (const Json& component : scene.json["components"].items())
    if (const std::string& name = component["timeline"].string(); !name.empty()) {
      const Item* timeline = library_.find(name, Timeline::kAssetKind, scene.bundle);
      const std::string wrap = timeline ? timeline->json["wrap"].string() : "";
      return wrap.empty() || wrap == enumName(TimelineWrap::None);
    }
  return true;
}

void TableMaker::checkValue(const Source& source, const Json& cell, const std::string& value,
                            std::string_view reference) {
  const std::vector<std::string> asset = split(reference, U'/');
  // For "text+500000+600000" the cell 7 needs the texts 7, 500007 and 600007: the part "text" is
  // no number and so adds 0.
  if (reference.starts_with(fillIn("{0}+", kText))) {
    for (const std::string& behind : split(reference, U'+'))
      checkValue(source, cell, fillIn("{0}", cell.int64() + parseInt32(behind).value_or(0)), kText);
  } else if (asset.size() == 1) {
    if (!hasKey(reference, value)) fail(source, cell, fillIn("there is no {0} {1}", reference, value));
  } else if (library_.hasBundle(asset[0])) {
    // "icon/texture/Set_Chara_{0}" and the value "X" ask for the texture "Set_Chara_X" in the
    // bundle icon. References to a bundle that the library doesn't have are passed over.
    const std::string name = fillIn(asset[2], value);
    if (asset[1] == "awaited") {
      const Item* scene = library_.find(name, TemplateAsset::kAssetKind, asset[0]);
      if (!scene || !endsByItself(*scene))
        fail(source, cell,
             fillIn(scene ? "\"{0}:{1}\" never ends by itself" : "there is no template \"{0}:{1}\"", asset[0],
                    name));
      return;
    }
    // Sprites lie inside atlases and are no items of their own, so they need another search.
    if (asset[1] == "sprite" ? !hasSprite(asset[0], name) : !library_.find(name, asset[1], asset[0]))
      fail(source, cell, fillIn("there is no {0} \"{1}:{2}\"", asset[1], asset[0], name));
  }
}

}  // namespace pack
