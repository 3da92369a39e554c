/*
 * Tests how tables are read from the system bundle, looked up and shared, and how damaged or
 * outdated ones are handled. Most tests write rows as JSON, let open() store them in a new system
 * bundle and read them back with LoadTable. Others build the table by hand, to give it columns or
 * row counts that the JSON way would not produce. At the end the game's real content is checked
 * for empty sheets and texts, and small data sets are turned into JSON.
 */
#include <filesystem>

#include "assets/DataSet.h"
#include "assets/audio/SoundTable.h"
#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "assets/tables/CommandCheckListTable.h"
#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "assets/tables/load_table.h"
#include "assets/tables/scenario_tables.h"
#include "core/StringTable.h"
#include "support/game_fixture.h"
#include "support/stored_table.h"

namespace {

class Tables : public GameTest {
 protected:
  // Puts a new bundle in the place of the former system bundle, so a test has one table at a time.
  template <class Table>
  static void open(const std::string& name, std::string_view rows) {
    BundleWriter writer;
    writer.add("table", name, storedTable<Table>(rows), true);
    assets::open("system", Bundle::openBytes(writer.bytes()));
  }
  void TearDown() override {
    GameTest::TearDown();
    assets::closeAll();
  }
};

TEST_F(Tables, AnswerTheFirstRowOfAKeyAndAllThatMatch) {
  // No system bundle is open yet, and a table that can't be found is answered with null.
  EXPECT_FALSE(LoadTable<GameTable>("System/Table/Game.asset"));
  open<GameTable>("Game",
                  R"({"ItemReqLists": [{"Group": 7, "Level": 0, "Gold": 10}, {"Group": -3, "Level": 5},
                                               {"Group": 7, "Level": 1, "Gold": 20}],
                              "Weapons": [{"ID": 5, "Icon": "A long name that needs memory of its own",
                                           "IncATK": 1.25}]})");
  const auto table = LoadTable<GameTable>("System/Table/Game.asset");
  ASSERT_TRUE(table);
  EXPECT_EQ(table->FindItemReqList(7)->Gold, 10);
  EXPECT_EQ(table->FindItemReqList(-3)->Level, 5);
  EXPECT_FALSE(table->FindItemReqList(0));
  EXPECT_EQ(table->FindItemReqList([](const auto& row) { return row.Level == 1; })->Gold, 20);
  const auto group = table->FindAllItemReqList([](const auto& row) { return row.Group == 7; });
  ASSERT_EQ(group.size(), 2u);
  EXPECT_EQ(group[1]->Gold, 20);
  EXPECT_TRUE(table->FindAllWeapon([](const auto&) { return false; }).empty());
  EXPECT_EQ(table->FindWeapon(5)->Icon, "A long name that needs memory of its own");
  EXPECT_EQ(table->FindWeapon(5)->IncATK, 1.25f);
  EXPECT_FALSE(table->FindStage(1)) << "a sheet without rows";
}

TEST_F(Tables, AreSharedUntilTheirBundleIsReplacedAndLiveAsLongAsTheyAreHeld) {
  open<GameTable>("Game", R"({"Items": [{"ID": 1, "Icon": "Old"}]})");
  auto old = LoadTable<GameTable>("System/Table/Game.asset");
  // This points at a row inside the table. It stays valid after the bundle is replaced only
  // because old still holds that table.
  const GameTable::Item::Param* item = old->FindItem(1);
  EXPECT_EQ(LoadTable<GameTable>("Game"), old);
  open<GameTable>("Game", R"({"Items": [{"ID": 1, "Icon": "New"}]})");
  EXPECT_EQ(LoadTable<GameTable>("Game")->FindItem(1)->Icon, "New");
  EXPECT_EQ(item->Icon, "Old");
}

// Plays the weapon row of a program of another age. Columns are matched by name, so Icon arrives
// although its neighbours do not fit.
struct OldWeapon {
  int32_t ID = 0;
  std::string Forgotten;
  int64_t Grade = 0;  // of another type now
  std::string Icon;
  FIELDS(ID, Forgotten, Grade, Icon)
};

// A program and a patch may be of different ages.
TEST_F(Tables, TakeTheColumnsThatBothKnow) {
  TableWriter table;
  table.add("Weapons", std::vector<OldWeapon>{{1, "x", 3, "Sword"}, {2, "", 4, "Bow"}});
  table.add("Crafts", std::vector<OldWeapon>(1));
  BundleWriter writer;
  writer.add("table", "Game", table.bytes(), false);
  assets::open("system", Bundle::openBytes(writer.bytes()));
  const auto game = LoadTable<GameTable>("Game");
  EXPECT_EQ(game->FindWeapon(2)->Icon, "Bow");
  // The file holds 4, but as a 64-bit number. A column of another type keeps its default instead
  // of being converted.
  EXPECT_EQ(game->FindWeapon(2)->Grade, 0);
}

TEST_F(Tables, CutOnesAreRefusedOrReadAsFarAsTheyGo) {
  const std::string whole = storedTable<ScenarioInfoTable>(R"({"Infos": [{"Name": "A", "MaxGroupId": 5}]})");
  ASSERT_TRUE(TableAsset::open({.name = "whole", .bytes = whole}));
  // However much is missing, a cut table must be refused as a whole.
  for (size_t size = 9; size < whole.size(); ++size)
    EXPECT_FALSE(TableAsset::open({.name = "cut", .bytes = std::string_view(whole).substr(0, size)})) << size;
  // Only survival is tested here. A flipped bit may do no more than change a letter of a name, so
  // a damaged table may open or be refused, but reading it must not crash.
  for (size_t i = 8; i < whole.size(); ++i)
    for (const char bit : {'\x01', '\x40', '\x80'}) {
      std::string damaged = whole;
      damaged[i] = static_cast<char>(damaged[i] ^ bit);
      if (const auto table = TableAsset::open({.name = "damaged", .bytes = damaged}))
        static_cast<TableAsset*>(table.get())->rows<ScenarioInfoTable::Info::Param>("Infos");
    }
}

struct Mark {
  bool Selectable = false;
  FIELDS(Selectable)
};

// Packed, such a file is tiny, and its rows would take a gigabyte.
TEST_F(Tables, SheetsThatClaimTooManyRowsAreLeftOut) {
  // The smallest number of rows that takes more than 256 MiB in memory. If a row had 256 bytes,
  // that would be 1048576 + 1. In the file each row is a single flag.
  constexpr size_t kRows = (size_t{256} << 20) / sizeof(GameTable::Card::Param) + 1;
  TableWriter table;
  table.add("Cards", std::vector<Mark>(kRows));
  table.add("Weapons", std::vector<Mark>(3));
  BundleWriter writer;
  writer.add("table", "Game", table.bytes(), true);
  assets::open("system", Bundle::openBytes(writer.bytes()));
  const auto game = LoadTable<GameTable>("Game");
  ASSERT_TRUE(game);
  // Only the sheet that is too large is dropped; the others in the same table are still read.
  EXPECT_EQ(game->Cards.size(), 0u);
  EXPECT_EQ(game->Weapons.size(), 3u);
}

TEST_F(Tables, OfScenesAndWordsHaveTheirOwnKeys) {
  open<ScenarioTable>("Chapter01", R"({"Scenarios": [{"Group": 3, "Num": 1}, {"Group": 3, "Num": 2}],
                                       "Strings": [{"ID": 5000000001, "Text_ENG": "Hello"}]})");
  const auto scenes = LoadTable<ScenarioTable>("System/Table/Chapter01.asset");
  // The group is the key, and the first of its rows is found. The text's ID below needs more than
  // 32 bits, and words are compared with their case.
  EXPECT_EQ(scenes->FindScenario(3)->Num, 1);
  EXPECT_EQ(scenes->FindString(5000000001)->Text_ENG, "Hello");
  open<ScenarioInfoTable>("ScenarioInfo", R"({"Infos": [{"Name": "Chapter01"}]})");
  EXPECT_TRUE(LoadTable<ScenarioInfoTable>("ScenarioInfo")->FindInfo("Chapter01"));
  open<CommandCheckListTable>("CommandCheckList", R"({"Keywords": [{"keyword": "drop"}]})");
  const auto words = LoadTable<CommandCheckListTable>("CommandCheckList");
  EXPECT_TRUE(words->FindString("drop"));
  EXPECT_FALSE(words->FindString("Drop"));
}

// --- The game's own content

// One check for all sheets: one for each would take a minute to compile.
template <class Table>
void expectRows(const char* path) {
  const auto table = LoadTable<Table>(path);
  ASSERT_TRUE(table) << path;
  // The names are collected first, so that a failure lists all empty sheets at once.
  std::vector<std::string_view> empty;
  Table::visitFields(
      [&](std::string_view name, const auto& sheet) {
        if (sheet.empty()) empty.push_back(name);
      },
      *table);
  EXPECT_EQ(empty, std::vector<std::string_view>());
}

TEST_F(Tables, OfTheGameHaveRowsInEverySheet) {
  // Looks beside the program and not in the working directory, so the test can be started from
  // anywhere.
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  assets::open("system", Bundle::open(folder / "system"));
  expectRows<GameTable>("System/Table/Game.asset");
  expectRows<GameClientTable>("System/Table/GameClient.asset");
  expectRows<StringTable>("System/Table/String.asset");
  expectRows<SoundTable>("System/Table/Sound.asset");
  expectRows<ScenarioInfoTable>("System/Table/ScenarioInfo.asset");
  expectRows<Scenario_TremTable>("System/Table/Scenario_Trem.asset");
  expectRows<CommandCheckListTable>("System/Table/CommandCheckList.asset");
  const auto texts = LoadTable<StringTable>("String");
  for (const StringTable::String::Param& row : texts->Strings)
    for (const std::string* text :
         {&row.Text_KOR, &row.Text_JPN, &row.Text_ENG, &row.Text_CHS, &row.Text_CHT, &row.Text_ESP})
      EXPECT_FALSE(text->empty()) << row.ID;

  const auto game = LoadConfiguration<GameConfig>("System/GameConfig.asset");
  EXPECT_EQ(game->NetTimeOutSend, 15) << "what the file leaves out keeps its value";
  EXPECT_FALSE(game->TestMode);
  EXPECT_EQ(LoadConfiguration<BattleConfig>("System/BattleConfig.asset")->CheerEffBOList.size(), 3u);
}

// --- Small tables written as JSON

TEST(DataSets, AreWrittenAsJson) {
  DataSet set;
  ConvertDataSetToJson::AddDataSetData(set, "Login", "a", 1, "b", "2 \"quoted\"");
  // A single table with one row is written as a plain object without the table's name.
  EXPECT_EQ(ConvertDataSetToJson::Convert(set), R"({ "a":"1","b":"2 \"quoted\""})");
  // This second row brings a new column. Rows are written with all columns of their table, and
  // what they lack is empty: c in the first row, b in the second.
  ConvertDataSetToJson::AddDataSetData(set, "Login", "a", 3, "c", 4.5f);
  ConvertDataSetToJson::AddDataSetData(set, "Items", "id", 7);
  // Items gets its brackets from this flag although it has just one row, while the two rows of
  // Login are written without any.
  set.Tables[1].bSingle = false;
  EXPECT_EQ(
      ConvertDataSetToJson::Convert(set),
      R"({ "Login":{"a":"1","b":"2 \"quoted\"","c":""},{"a":"3","b":"","c":"4.5"},"Items":[{"id":"7"}]})");
}

}  // namespace
