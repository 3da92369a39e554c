/*
 * Presses the keys of a story test scene and checks which of three screens opens. For each case
 * the story table is written anew with one story, whose group is the one that the key plays and
 * whose position can choose the screen. The screens are hidden before each key, so one that is
 * shown was opened by it.
 */
#include "dev/StoryTest.h"

#include "engine/asset/bundle.h"
#include "engine/input/input.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/stored_table.h"

class StoryTestScene : public LobbyTest {};

// The name here must match the one that the table of stories has in the bundle.
static constexpr const char* kInfo = R"({"Infos": [{"Name": "Stories", "MaxGroupId": 99}]})";
static constexpr const char* kStory = R"({"Scenarios": [{"Group": {0}, "Type": "SHOW", "Pos": {1}}]})";

TEST_F(StoryTestScene, playsAStoryForEachKey) {
  const auto table = std::make_shared<::GameTable>();
  table->Cards.fill({{.ID = 1, .Icon = "Card_1", .ScenarioGroupID = 40, .SpriteIcon = "cards_1"}});
  account().GameTable = table;
  openTemplates({fillIn(
      R"({"name": "Test", "components": [{"class": "StoryTest", "bookCardCinema": "Cards", "stroyPopup": "Story",
      "uIStoryCommunicationPopup": "Chat", "kScenarioGroupID": 41, "kScenarioCommunicationGroupID": 42}],
      "children": [{0}, {1}, {2}]})",
      screen("Cards", "Popup"), screen("Story", "Popup"), screen("Chat", "Popup"))});
  SceneObject& scene = *place("Test");
  for (const char* player : {"Cards", "Story", "Chat"}) scene.child(player)->setActive(false);
  frame();
  EXPECT_FALSE(account().netFlag);

  // Key 283 opens Story for position 0 and Cards for 2, while 284 plays group 40 of the card and
  // opens Cards even for position 0.
  const struct {
    int32_t key, player, group;
    const char* shown;
  } cases[] = {{282, 1, 42, "Chat"}, {283, 0, 41, "Story"}, {283, 2, 41, "Cards"}, {284, 0, 40, "Cards"}};
  for (const auto& c : cases) {
    BundleWriter stories;
    stories.add("table", "ScenarioInfo", storedTable<ScenarioInfoTable>(kInfo), false);
    stories.add("table", "Stories", storedTable<ScenarioTable>(fillIn(kStory, c.group, c.player)), false);
    assets::open("system", Bundle::openBytes(stories.bytes()));
    inputSource::key(c.key, true);
    frame();
    // Released for a frame, since 283 comes twice and must count as a new press.
    inputSource::key(c.key, false);
    frame();
    EXPECT_EQ(ScenarioMgr::Instance()->Scenarios.size(), 1u);
    EXPECT_TRUE(scene.child(c.shown)->activeSelf()) << c.key;
    scene.child(c.shown)->setActive(false);
  }
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::ScenarioFavorBGStr>(), "Card_1_0");
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::ScenarioFavorBGSprite>(), "cards_1");
}
