// The rows of a story, as its player gets them.

#include "core/FLocalizeString.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "support/screen_fixture.h"
#include "support/stored_table.h"

namespace {

class StoryRows : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    BundleWriter writer;
    // Group 7 lies in both ranges, and the rows of First are the ones expected. Missing names a
    // table that the bundle doesn't hold.
    writer.add("table", "ScenarioInfo", storedTable<ScenarioInfoTable>(R"({"Infos": [
        {"Name": "First", "MinGroupId": 1, "MaxGroupId": 9}, {"Name": "Missing", "MinGroupId": 5, "MaxGroupId": 20}]})"),
               false);
    writer.add("table", "Scenario_Trem", storedTable<Scenario_TremTable>(R"({"Trems": [
        {"Group": 12, "Title_KOR": "Lamp", "Desc_KOR": "It burns."}, {"Group": 15, "Title_KOR": "Shade"}]})"),
               false);
    // Four of the five rows belong to group 7. The value "70" is the ID of an entry in Strings,
    // which has a name and a text for each language.
    writer.add("table", "First", storedTable<ScenarioTable>(R"({"Scenarios": [
        {"Group": 7, "Type": "CHAR_TALK", "Value1": "70", "TremIndex": "12, 15", "TremLogOnly": "3", "Num": 4},
        {"Group": 8, "Type": "SHOW"},
        {"Group": 7, "Type": "CHAR_TALK", "Value1": "somebody", "Value2": "says", "TremLogOnly": "15,99"},
        {"Group": 7, "Type": "CHAR_SET", "Value1": "Vel sa", "Value2": "as it is"},
        {"Group": 7, "Type": "FLY"}],
        "Strings": [{"ID": 70, "Name_KOR": "Velsa", "Text_KOR": "Hello", "Name_ENG": "V", "Text_ENG": "Hi"}]})"),
               false);
    assets::open("system", Bundle::openBytes(writer.bytes()));
  }
  static ScenarioMgr& stories() { return *ScenarioMgr::Instance(); }
};

TEST_F(StoryRows, SpeakTheLanguageOfThePlayer) {
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::KOR);
  stories().InitScenarioScene(7);
  // A reference, not a copy: the later loads are read through it as well.
  const std::vector<ScenarioParam>& rows = stories().Scenarios;
  ASSERT_EQ(rows.size(), 4u);
  EXPECT_EQ(rows[0].Value1 + ": " + rows[0].Value2, "Velsa: Hello");
  EXPECT_EQ(rows[1].Value1 + ": " + rows[1].Value2, "somebody: says") << "a line that isn't in the table";
  // In CHAR_SET the blank inside the first value is dropped, "Vel sa" becoming "Velsa", while the
  // second value keeps its blanks.
  EXPECT_EQ(rows[2].Value1 + ", " + rows[2].Value2, "Velsa, as it is");
  // A command nobody knows becomes NONE and keeps its row.
  EXPECT_EQ(rows[3].Command, eScenarioType::NONE);
  // The rows name 12, 15, 3, 15 and 99. The second 15 is a repetition, and 3 and 99 have no entry,
  // which leaves 12 and 15.
  ASSERT_EQ(stories().ScenarioTrems.size(), 2u) << "each word once, and none that nobody explains";
  EXPECT_EQ(stories().ScenarioTrems[0].Title, "Lamp");

  // Asks by group and Num; the first row is the one with Num 4.
  EXPECT_EQ(stories().GetText(7, 4), "Hello");
  EXPECT_EQ(stories().GetText(8, 0), "") << "nothing is said there";
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
  EXPECT_EQ(stories().GetText(7, 4), "Hi");
  stories().InitScenarioScene(7);
  EXPECT_EQ(rows[0].Value2, "Hi");
  // 10 falls into the range of the missing table and 30 into none. Either way the rows of the
  // story before must be gone.
  for (const int32_t missing : {10, 30}) {
    stories().InitScenarioScene(missing);
    EXPECT_TRUE(rows.empty()) << missing;
  }
}

}  // namespace
