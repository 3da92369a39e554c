#pragma once
// Makes the tables of the game from the folders "Name.table", which hold a JSON file for each sheet, and
// tells every cell that the game couldn't use.
//
// A table's name says what sheets and columns it has; one without a class of its own is a table of scenes.

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/asset/table.h"
#include "library.h"

namespace pack {

void readCell(const engine::Json& value, engine::TableColumn::Type type, char* to,
              engine::ContentReader& reader);

class TableMaker {
 public:
  TableMaker(Library& library, Problems& problems) : library_(library), problems_(problems) {}

  // `folder` is that of the table. A sheet may be spread over several files of its name in folders below.
  void add(const std::string& bundle, const std::string& folder, const std::string& file, engine::Json rows);
  void make();                 // puts the tables into the library
  void checkConfigurations();  // the files with the constants of the game; what they name is checked, too
  void checkReferences();      // when the library has everything
  bool hasKey(std::string_view sheet, const std::string& key) const;

 private:
  struct Source {  // the rows of one file
    std::string file;
    std::string sheet;
    engine::Json rows;
    bool isKnown = false;  // its table has such a sheet
  };
  struct Table {
    std::string bundle;
    std::string folder;
    std::string name;
    std::deque<Source> sources;
  };

  template <class Class>
  std::string bytesOf(Table& table);
  template <class Configuration>
  void checkConfiguration(const std::string& bundle, const std::string& name);
  static size_t countRows(const Table& table, std::string_view sheet);
  void readRows(Table& table, std::string_view sheet, const std::vector<engine::TableColumn>& columns,
                char* rows, size_t rowSize);
  void readRow(const Source& source, engine::Json& row, const std::vector<engine::TableColumn>& columns,
               char* to);
  void checkLanguages(const Source& source, const engine::Json& row,
                      const std::vector<engine::TableColumn>& columns);
  void fail(const Source& source, const engine::Json& where, std::string what) {
    problems_.push_back({source.file, where.line(), std::move(what)});
  }
  void noteKey(const Table& table, const Source& source, const engine::Json& row, std::string_view column);
  void checkCell(const Source& source, const engine::Json& row, const std::string& column,
                 const engine::Json& cell);
  void checkPasses(const Table& table);
  using RowVisitor = std::function<void(const Source&, const engine::Json& row)>;
  void forEachRow(std::string_view sheet, const RowVisitor& visit);  // of all tables
  void checkGrowth();
  void checkPrices(const engine::Json& config);
  void checkKeys(const Source& file, const engine::Json& config);
  void checkSources();
  void checkOptions();
  void checkStories(const Table& table);
  using Story = std::vector<std::pair<const Source*, const engine::Json*>>;
  void checkStoryRow(const Table& table, const Source& source, const engine::Json& row, const Story& story);
  void checkValue(const Source& source, const engine::Json& cell, const std::string& value,
                  std::string_view reference);
  void checkState(const Source& source, const engine::Json& cell, const std::string& model);
  void checkObject(const Source& source, const engine::Json& cell, const std::string& screen);
  bool hasSprite(const std::string& bundle, const std::string& name);
  bool endsByItself(const Item& scene);

  Library& library_;
  Problems& problems_;
  std::deque<Table> tables_;
  std::set<std::string, std::less<>> keys_;  // "Weapon 12" and "Game.Weapon 12"
};

}  // namespace pack
