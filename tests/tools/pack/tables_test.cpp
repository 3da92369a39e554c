/*
 * Writes small tables as JSON, has the packer check them and compares what it tells with whole
 * lines of file, row and problem. The fixture lays down a few texts and LevelUp rows first, and
 * the rows of the tests refer to them. What a test writes stays until the same path is written
 * again or erased, so a later problems() judges all of it together. Since the line of a row is
 * part of what is expected, the line breaks inside the JSON matter. The last test goes on to pack
 * a table and reads it back as the game does.
 */
#include "assets/tables/game_table.h"
#include "assets/tables/load_table.h"
#include "packing.h"

namespace engine {
namespace {

// Its rows have no problems of their own, so a test may compare everything that problems() tells
// with only what its own files bring about.
class PackingTables : public Packing {
 protected:
  // Gives one row with the same words in all six languages, so that nothing is lacking until a
  // test spoils a column on purpose.
  static std::string text(int32_t id, const std::string& text) {
    return fillIn(R"({"ID": {0}, "Text_KOR": "{1}", "Text_JPN": "{1}", "Text_ENG": "{1}", "Text_CHS": "{1}",)"
                  R"( "Text_CHT": "{1}", "Text_ESP": "{1}"})",
                  id, text);
  }
  // Two folders write to the same String table, and texts 7 and 8 are both found. LevelUp has
  // group 3 alone, with two levels: a LevelUpGroup of 4 is therefore wrong, and the last test
  // counts 2 rows.
  PackingTables() {
    write("system/String.table/names/String.json", "[" + text(7, "Sword") + "]");
    write("system/String.table/places/String.json", "[" + text(8, "Harbour") + "]");
    write("system/Game.table/LevelUp.json", R"([{"Group": 3, "Level": 1}, {"Group": 3, "Level": 2}])");
  }
};

TEST_F(PackingTables, TellsTheCellThatIsWrong) {
  // Each row is paired with what is told about it. 3000000000 is a whole number but more than the
  // 2147483647 that 32 bits with a sign can hold. In "0, 5" it is the 5 that is told.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"ID": 1, "Nmae": 7})", "Weapon has no column \"Nmae\""},
      {R"({"ID": 1, "Grade": "high"})", "Grade should be a whole number in range"},
      {R"({"ID": 1, "Grade": 3000000000})", "Grade should be a whole number in range"},
      {R"({"ID": 1, "Icon": 4})", "Icon should be a text"},
      {R"({"ID": 1, "Name": 9})", "there is no text 9"},
      {R"({"ID": 1, "LevelUpGroup": 4})", "there is no LevelUp 4"},
      {R"({"ID": 1, "WpnDepotSetFlag": "0, 5"})", "there is no WpnDepotSet 5"},
      {R"({"Name": 7})", "has no ID"},
      {R"({"ID": 2})", "there is another Weapon 2"},
      {R"([1])", "should be a row of named columns"},
  };
  for (const auto& [row, problem] : cases) {
    write("system/Game.table/Weapon.json", "[\n{\"ID\": 2, \"Name\": 8},\n" + row + "]");
    // Looks for one line only, since a wrong row may bring further problems along. The line break
    // at the end makes sure that the problem is told to its last word.
    EXPECT_NE(problems().find("content/system/Game.table/Weapon.json:3: " + problem + "\n"),
              std::string::npos)
        << problems();
  }
  // Empties the sheet, or the last wrong row would still be told and the whole text couldn't be
  // compared.
  write("system/Game.table/Weapon.json", "[]");
  // A misspelt sheet is a problem of the file and not of a row, so it is told without a line.
  write("system/Game.table/Wepon.json", "[]");
  EXPECT_EQ(problems(), "content/system/Game.table/Wepon.json: the table Game has no sheet Wepon\n");
}

TEST_F(PackingTables, FollowsRewardsNamesAndAssets) {
  write("icon/Bow.png", "no picture, but that is told elsewhere");
  write("system/Game.table/Random.json", R"([
{"GroupID": 1, "ProductType": "GOODS", "ProductIndex": "GOLD"},
{"GroupID": 1, "ProductType": "WEAPON", "ProductIndex": 5},
{"GroupID": 1, "ProductType": "WEAPON", "ProductIndex": 6},
{"GroupID": 1, "ProductType": "GOLD", "ProductIndex": 6},
{"GroupID": 1, "ProductType": 7}])");
  write("system/Game.table/Weapon.json", R"([{"ID": 5, "Icon": "Bow.png"},
{"ID": 9, "Icon": "Bow.png", "ModelR": "no bundle has models yet"},
{"ID": 10, "Icon": "Sword.png"}])");
  write("system/Game.table/LobbyAnimation.json", R"([{"ID": 1, "Animation": "Idle01", "Face": "Idle99"}])");
  // A card's Name 7 is looked for as text 800007, so the fixture's text 7 doesn't satisfy it.
  write("system/Game.table/Card.json", R"([{"ID": 1, "Name": 7}])");  // says something, which is a text, too
  const std::string all = problems();
  for (const std::string problem :
       {"Card.json:1: there is no text 800007", "Random.json:4: there is no Weapon 6",
        "Random.json:5: eREWARDTYPE has no member \"GOLD\"",
        "Random.json:6: ProductType 7 is called \"ITEM\"",
        "Weapon.json:3: there is no texture \"icon:Sword.png\"",
        "LobbyAnimation.json:1: eFaceAnimation has no member \"Idle99\""})
    EXPECT_NE(all.find("Game.table/" + problem + "\n"), std::string::npos) << all;
  // The six above and two more. The count fails as soon as a rule tells something new about these
  // rows, or falls silent.
  EXPECT_EQ(std::count(all.begin(), all.end(), '\n'), 8) << all;
}

TEST_F(PackingTables, KnowsWhatModelsCanDoAndWhichHitHasWhichEffect) {
  write("unit/Shade_G.controller.json", R"({"states": [{"name": "Hit"}]})");
  write("unit/Shade_G.template.json", R"({"name": "Shade_G"})");
  write("system/GameClient.table/Monster.json",
        "[{\"ID\": 1, \"ModelPb\": \"Shade/Shade_G\",\n\"Hit_01\": \"Hit\",\n\"Hit_02\": \"KnockBack\"}]");
  write("system/GameClient.table/CommonEffect.json",
        R"([{"ID": 1, "Type": "Common"}, {"ID": 1, "Type": "Each_Monster_Normal_Hit"},
{"ID": 1, "Type": "Common"}])");
  // CommonEffect comes first although it was written last: problems are expected in the order of
  // the paths.
  EXPECT_EQ(problems(),
            "content/system/GameClient.table/CommonEffect.json:2: there is another CommonEffect 1\n"
            "content/system/GameClient.table/Monster.json:3: Shade/Shade_G has no state \"KnockBack\"\n");
}

TEST_F(PackingTables, TellsTextsThatLackALanguageAndIconsThatNobodyDrew) {
  const std::string whole = text(9, "Gull");
  write("system/String.table/birds/String.json",
        "[\n" + whole + ",\n" + replaceAll(text(10, "Tern"), "Text_ESP", "note") + "]");
  EXPECT_EQ(problems(), "content/system/String.table/birds/String.json:3: has no Text_ESP\n");
  // All six languages get the single character "…", but only English and Spanish are told to write
  // three full stops.
  write("system/String.table/birds/String.json", "[" + text(9, "Gull…") + "]");
  EXPECT_EQ(problems(),
            "content/system/String.table/birds/String.json:1: Text_ENG needs three full stops for \"…\"\n"
            "content/system/String.table/birds/String.json:1: Text_ESP needs three full stops for \"…\"\n");
  // Without this the two problems above would be told again with those of the menu.
  erase("system/String.table/birds");

  // A picture in an .atlas folder becomes a sprite called after its file, without the ending:
  // "bell" is found and "bel" isn't.
  write("ui/Lobby.atlas/bell.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>)");
  write("system/GameClient.table/Menu.json",
        "[{\"ID\": 1, \"Icon\": \"bell\"},\n{\"ID\": 2, \"Icon\": \"bel\"}]");
  EXPECT_EQ(problems(), "content/system/GameClient.table/Menu.json:2: there is no sprite \"ui:bel\"\n");
}

TEST_F(PackingTables, KnowsWhereTheTutorialsLightFalls) {
  write(
      "ui/Bag.template.json",
      R"({"name": "Bag", "children": [{"name": "List", "components": [{"class": "Panel"}, {"class": "ScrollView"}]}]})");
  // List has a ScrollView and no children in the template. Still "List/0" is accepted, while
  // "List/Sell" is told. The third row fails earlier, since there is no template Bagg at all.
  write("system/GameClient.table/Tutorial.json", R"([{"ID": 1, "Popup": "Bag", "PopupObject": "List/0"},
{"ID": 2, "Popup": "Bag", "PopupObject": "List/Sell"},
{"ID": 3, "Popup": "Bagg", "PopupObject": "List"}])");
  EXPECT_EQ(problems(),
            "content/system/GameClient.table/Tutorial.json:2: Bag has no \"List/Sell\"\n"
            "content/system/GameClient.table/Tutorial.json:3: there is no template \"ui:Bagg\"\n");
}

TEST_F(PackingTables, KnowsWhichStepsOfAPassCanBeTaken) {
  write("system/Game.table/PassSet.json", R"([{"PassID": 1, "N_RewardID": 4, "S_RewardID": 5}])");
  write("system/Game.table/Random.json", R"([
{"GroupID": 4, "ProductType": "GOODS", "Value": 255},
{"GroupID": 5, "ProductType": "GOODS", "Value": 256},
{"GroupID": 6, "ProductType": "GOODS", "Value": 256},
{"GroupID": 4, "ProductType": "GOODS"}])");
  std::string told;
  for (const char* line : {"3", "5"})
    told += fillIn("content/system/Game.table/Random.json:{0}: a step of a pass has 1 to 255 points\n", line);
  EXPECT_EQ(problems(), told);
}

TEST_F(PackingTables, AsksForEachPriceAndEachKey) {
  write("system/GameConfig.json",
        "{\"_CardWakeMax\": [0, 2], \"_InitCardList\": [1],\n\"_CharSkillSlotLimitLevel\": [1, 5, 10, 99]}");
  // A row without a Level is the price of level 0. Group 5 has prices for 0 and 1, enough for the
  // 2 that _CardWakeMax has at index 1, the cards' Grade; group 4 ends after level 0.
  write("system/Game.table/ItemReqList.json", R"([{"Group": 4}, {"Group": 5}, {"Group": 5, "Level": 1}])");
  // Card 1 is in _InitCardList and so can be had. Card 2 is neither there nor in a store or
  // reward, and has the short price list too, hence its two problems.
  write("system/Game.table/Card.json", R"([{"ID": 1, "Grade": 1, "WakeReqGroup": 5},
{"ID": 2, "Grade": 1, "WakeReqGroup": 4}])");
  write("system/Game.table/Character.json", R"([{"ID": 1},
{"ID": 2}])");
  // The skill slot is reached over several tables: store 8 sells the monthly fee 2, which gives
  // reward 3, which holds buff 9, whose Type is Buff_SkillSlot.
  write("system/Game.table/Buff.json", R"([{"ID": 9, "Type": "Buff_SkillSlot"}])");
  write("system/Game.table/Random.json", R"([{"GroupID": 3, "ProductType": "BUFF", "ProductIndex": 9}])");
  write("system/Game.table/MonthlyFee.json", R"([{"MonthlyFeeID": 2, "RewardID": 3}])");
  write("system/Game.table/Store.json", R"([{"ID": 6, "ProductType": "CHAR", "ProductIndex": 1},
{"ID": 7, "ProductType": "CHAR", "ProductIndex": 2},
{"ID": 8, "ProductType": "MONTHLYFEE", "ProductIndex": 2}])");
  // Left without its closing bracket so that more rows can be put behind it below.
  const std::string shown = R"([{"ID": 1, "StoreID": 6})";
  write("system/GameClient.table/StoreDisplayGoods.json", shown + "]");
  const std::string price =
      "content/system/Game.table/Card.json:2: ItemReqList 4 has no price from level 1 on\n"
      "content/system/Game.table/Card.json:2: nobody can get this: no stage, store or reward has it\n";
  EXPECT_EQ(problems(),
            price +
                "content/system/Game.table/Character.json:2: no store shows this hero\n"
                "content/system/GameConfig.json:2: no store shows what opens the last skill slot\n");
  // Now stores 7 and 8 are shown, too. That settles hero 2 and the skill slot, while the problems
  // of card 2 have nothing to do with what is shown and stay.
  write("system/GameClient.table/StoreDisplayGoods.json",
        shown + R"(, {"ID": 2, "StoreID": 7}, {"ID": 3, "StoreID": 8}])");
  EXPECT_EQ(problems(), price);
}

TEST_F(PackingTables, KnowsBattleOptionsThatWouldDoNothing) {
  write("system/GameClient.table/BattleOption.json", R"([
{"ID": 1, "CheckTimingType": "GameStart", "BOTarType": "Self", "BOFuncType": "IncreaseSPRegenRate"},
{"ID": 2, "CheckTimingType": "OnHit", "BOTarType": "Self", "BOFuncType": "AtkPowerRateUp"},
{"ID": 3, "CheckTimingType": "StartSkill", "BOTarType": "Self", "BOCondType": "Groggy", "BOFuncType": "SetAddAction"},
{"ID": 4, "CheckTimingType": "OnHit", "BOTarType": "Self", "BOFuncType": "HoldPosition"}])");
  // Set 1 and set 2 use the same option and differ only in BOBuffDurTime: left out it counts as 0
  // seconds, -1 is for good. Sets 3 and 4 differ in BORandomStart in the same way. Set 7 refers to
  // set 4, which matters for the weapons below.
  write("system/GameClient.table/BattleOptionSet.json", R"([
{"ID": 1, "BattleOptionID": 1, "BORandomStart": 100},
{"ID": 2, "BattleOptionID": 1, "BORandomStart": 100, "BOBuffDurTime": -1},
{"ID": 3, "BattleOptionID": 2},
{"ID": 4, "BattleOptionID": 2, "BORandomStart": 100},
{"ID": 5, "BattleOptionID": 3, "BORandomStart": 100},
{"ID": 6, "BattleOptionID": 4, "BORandomStart": 100},
{"ID": 7, "BattleOptionID": 4, "BORandomStart": 100, "BOFuncValue": 2, "BOReferenceSetID": 4}])");
  // Weapon 1 carries set 7 together with set 4, to which set 7 refers, and is told. Weapon 2 has
  // set 7 as well, but not set 4, and is fine.
  write("system/Game.table/Weapon.json", R"([
{"ID": 1, "WpnAddBOSetID1": 4, "WpnAddBOSetID2": 7},
{"ID": 2, "WpnAddBOSetID1": 2, "WpnAddBOSetID2": 7}])");
  std::string told =
      "content/system/Game.table/Weapon.json:2: its strike uses up the battle option 4, which comes with "
      "it\n";
  for (const std::string problem :
       {"2: the battle option 1 lasts 0 seconds, so nobody takes it; -1 is for good",
        "4: the battle option 3 has no chance: BORandomStart is 0",
        "6: the battle option 5 adds to no skill: there is no ActionGroggy",
        "7: the battle option 6 lasts 0 seconds, so nobody takes it; -1 is for good"})
    told += "content/system/GameClient.table/BattleOptionSet.json:" + problem + "\n";
  EXPECT_EQ(problems(), told);
}

TEST_F(PackingTables, TellsStoriesThatWouldNeverEnd) {
  write("system/Chapter.table/String.json", R"([{"ID": 5}])");
  write("system/Chapter.table/Scenario.json", R"([{"Group": 1, "Type": "SHOW"},
{"Group": 1, "Type": "SHOUT"},
{"Group": 1, "Type": "CHAR_TALK", "Value1": "5", "Next": 3},
{"Group": 1, "Type": "CHAR_TALK", "Value1": "6"},
{"Group": 1, "Type": "SEL_TALK", "Value1": "2,4", "Value2": "3", "Value3": "7"},
{"Group": 1, "Type": "CLOSE"},
{"Group": 2, "Type": "SHOW"}])");
  std::string told;
  for (const std::string problem :
       {"2: eScenarioType has no member \"SHOUT\"", "3: Next is 0, 1 or 2", "4: there is no line 6",
        "5: each choice has a first and a last row", "5: its story has no row \"7\"",
        "5: row 2 isn't the line that its answer shows", "7: story 2 has no CLOSE"})
    told += "content/system/Chapter.table/Scenario.json:" + problem + "\n";
  EXPECT_EQ(problems(), told);
}

TEST_F(PackingTables, MakesTablesThatTheGameReads) {
  // The "note" column is let through without a problem, and the -4 shows that a sign survives
  // packing.
  write(
      "system/Game.table/Random.json",
      R"([{"GroupID": 1, "note": "for people", "ProductType": "GOODS", "ProductIndex": "CASH", "Value": -4}])");
  // Stops here when something is wrong, since the rest reads the packed bundle.
  ASSERT_EQ(problems(), "");
  const auto system = bundle("system");
  const auto table = ReadTable<GameTable>(static_cast<TableAsset&>(*system->load("Game", "table")));
  EXPECT_EQ(table->LevelUps.size(), 2u);
  // Sheets are written with names, but the game gets numbers: GOODS and CASH both arrive as 1.
  EXPECT_EQ(table->FindRandom(1)->ProductType, 1);
  EXPECT_EQ(table->FindRandom(1)->ProductIndex, 1);
  EXPECT_EQ(table->FindRandom(1)->Value, -4);
}

}  // namespace
}  // namespace engine
