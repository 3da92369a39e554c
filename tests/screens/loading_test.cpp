// What covers the player's waits: the loading screen between scenes, and the parts that lie over cut-scenes.

#include "assets/ResourceMgr.h"
#include "assets/config/game_config.h"
#include "core/input/BaseCustomInput.h"
#include "lobby/shell/GameScreens.h"
#include "screens/UICinematicPopup.h"
#include "screens/UILoadingPopup.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

// A director that plays nothing and writes down what it is told, so the test can check both the
// calls and their order. It still reports its begin and end, which is what Director::IsPlaying
// goes by.
struct TestDirector : Director {
  CLASS(TestDirector, Director)

  void Play() override { Begun(); }
  void Resume() override {
    isPause = false;
    told += "resumed ";
  }
  void SetTime(float seconds) override { told += fillIn("at {0} ", seconds); }
  void ForceQuit(bool isSkipBtn) override {
    told += isSkipBtn ? "skipped " : "stopped ";
    // Without this the movie would count as playing for good.
    Ended();
  }
  std::string told;
};
REGISTER_CLASS(TestDirector)

namespace {

using enum AppMgr::eSceneType;
using enum UILoadingPopup::eLoadingType;

class Loading : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    // The dot in the middle parts a title from a name; the cut-scene test relies on it.
    texts.emplace(std::vector<std::pair<int32_t, const char*>>{{1, "other"}, {4, "Keeper・Grolm"}});
    // One white pixel is enough for all the pictures, as the test compares which texture was
    // loaded and not what it shows.
    const std::string dot = encodePng({1, 1, {255, 255, 255, 255}});
    BundleWriter writer;
    for (const char* name : {"Chapter", "Special", "Zero", "One", "LobbyBackground"})
      writer.add("texture", name, dot, false);
    assets::open("story", Bundle::openBytes(writer.bytes()));

    // The rules read their tables from the account. Sharing the pointers lets a test refill a
    // table later and have the change seen.
    account().GameTable = table;
    account().GameClientTable = client;
    account().GameConfig = config;
    client->Chapters.fill({{.ID = 7, .Bg = "Chapter"}});
    table->Stages.fill({{.ID = 1, .StageType = 1, .Difficulty = 3, .Chapter = 7, .LoadingTip = 9},
                        {.ID = 2, .StageType = 6, .Difficulty = 2, .Chapter = 7, .LoadingTip = 9},
                        {.ID = 3, .Icon = "Special", .StageType = 5, .Difficulty = 3, .LoadingTip = 9},
                        {.ID = 4, .StageType = 4, .TypeValue = 5, .LoadingTip = 9}});
  }

  void TearDown() override {
    // The texts were opened after the base was set up, so they are closed before it is taken down.
    texts.reset();
    LobbyTest::TearDown();
  }

  // Optional, because the texts can't be opened before SetUp has prepared the game.
  std::optional<OpenTexts> texts;
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameClientTable> client = std::make_shared<::GameClientTable>();
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
};

TEST_F(Loading, ShowsWhereThePlayerGoes) {
  FManager* lobby = start(Lobby, "FManager", R"({"name": "LoadingPopup", "active": false,
      "components": [{"class": "Panel"}, {"class": "UILoadingPopup", "kBGTex": "Picture", "kNameLabel": "Name",
       "kLoadingToolTipObj": "Name"}],
      "children": [{"name": "Picture", "components": [{"class": "Picture"}]},
                   {"name": "Name", "components": [{"class": "Label"}]}]})");
  const Color white{1, 1, 1, 1}, violet{0.549f, 0.482f, 0.819f, 1}, red{0.85f, 0.45f, 0.45f, 1};
  struct Case {
    UILoadingPopup::eLoadingType type;
    int32_t stage;
    const char* picture;
    Color color;
    int32_t tips;
    bool hasTip = true;
  };
  // Stages 1 and 2 show the picture of chapter 7, tinted by their difficulty: red for 3, violet
  // for 2. Stage 3 has an Icon of its own, which stays white and goes without a tip. A stage that
  // isn't in the table falls back to the configured picture and tip group 1.
  const Case cases[] = {{LobbyToStage, 1, "Chapter", red, 9},
                        {LobbyToStage, 2, "Chapter", violet, 9},
                        {LobbyToStage, 3, "Special", white, 9, false},
                        {LobbyToStage, 4, "One", white, 9},  // an event that the server doesn't know
                        {LobbyToStage, 99, "One", white, 1},
                        {StageToLobby, -1, "LobbyBackground", white, 2},  // the list is shorter
                        {LobbyToTraining, -1, "LobbyBackground", white, 5},
                        {NONE, -1, "Zero", white, 1}};
  // The pictures are found in the bundle by the bare name, so "BG/Zero.png" leads to "Zero".
  config->LoadingPopupBGList = {"BG/Zero.png", "BG/One.png"};
  for (const Case& c : cases) {
    SCOPED_TRACE(fillIn("{0} {1}", toNumber(c.type), c.stage));
    // The wrong group stands first and has another name, so taking the first row, or any row but
    // the one asked for, would show "other".
    client->LoadingTips.fill({{.GroupID = c.tips + 1, .Name = 1}, {.GroupID = c.tips, .Name = 4}});
    GameScreens().ShowLoading(toNumber(c.type), c.stage);
    auto* popup = lobby->GetActiveUI<UILoadingPopup>("LoadingPopup");
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->kBGTex->texture(), ResourceMgr::LoadFromAssetBundle<Texture>("story", c.picture));
    EXPECT_EQ(popup->kBGTex->color(), c.color);
    // A tint goes with the Dodge blend, plain white with the normal one.
    EXPECT_EQ(popup->kBGTex->blend(), c.color == white ? Blend::Normal : Blend::Dodge);
    EXPECT_EQ(popup->kLoadingToolTipObj->activeSelf(), c.hasTip);
    EXPECT_EQ(popup->kNameLabel->text(), "Keeper・Grolm");
    // With nothing to wait for, one frame closes the popup, so the next case starts from a closed
    // one.
    frame();  // nothing loads
    EXPECT_FALSE(popup->object()->activeSelf());
  }
}

TEST_F(Loading, CutScenesAreSkippedAndPaused) {
  // The parts are named by their path below the popup. "Hint" is listed in none of the fields and
  // is later reached by its name.
  FManager* title = start(Title, "FManager", R"({"name": "CinematicPopup", "active": false,
      "components": [{"class": "Panel"}, {"class": "UICinematicPopup", "BossNames": ["Card", "Other"],
       "BtnSkip": "Skip", "PauseObj": "Pause", "LbDialog": "Card/Name"}],
      "children": [
        {"name": "Card", "components": [{"class": "UIBossName", "LbMidName": "Mid", "LbName": "Name"}], "children": [
          {"name": "Mid", "components": [{"class": "Label"}]}, {"name": "Name", "components": [{"class": "Label"}]}]},
        {"name": "Other", "components": [{"class": "UIBossName"}]},
        {"name": "Skip", "components": [{"class": "Widget"}, {"class": "Button"}]},
        {"name": "Hint", "components": [{"class": "CinematicUI"}]},
        {"name": "Pause"}]})");
  title->ShowUI("CinematicPopup", false);
  auto& overlay = *title->GetActiveUI<UICinematicPopup>("CinematicPopup");
  const auto isShown = [&overlay](const char* part) { return overlay.object()->child(part)->activeSelf(); };
  EXPECT_FALSE(isShown("Card") || isShown("Other") || isShown("Pause"));

  auto& movie = *create("movie")->add<TestDirector>();
  movie.Play();
  overlay.ShowSkipButton(&movie);
  overlay.HideSkipButton();
  EXPECT_TRUE(isShown("Skip")) << "the title keeps it";
  // The same call now hides the button, because only the scene has changed.
  AppMgr::Instance()->SceneType = Stage;
  overlay.HideSkipButton();
  EXPECT_FALSE(isShown("Skip"));

  EXPECT_TRUE(isShown("Hint"));
  // TOP_LEFT picks the first card and leaves the other hidden. The name text is split at its dot,
  // and hints make room for the card.
  overlay.ShowBossName(&movie, UICinematicPopup::EAnchorBossName::TOP_LEFT, {.Name = 4});
  EXPECT_TRUE(isShown("Card"));
  EXPECT_EQ(overlay.BossNames[0]->LbMidName->text(), "Keeper");
  EXPECT_EQ(overlay.BossNames[0]->LbName->text(), "Grolm");
  EXPECT_FALSE(isShown("Hint") || isShown("Other"));
  overlay.ShowCinematicUI("Hint");
  EXPECT_TRUE(isShown("Hint"));

  overlay.ShowPausePopup();
  // Set by hand, since this director doesn't pause itself; the overlay must find a paused movie to
  // resume.
  movie.isPause = true;
  EXPECT_TRUE(isShown("Pause"));
  // This hands over the director and the time; nothing moves until the button is pressed.
  overlay.ShowJumpSection(&movie, 12.5f);
  overlay.OnBtnJumpSection();
  overlay.OnBtnSkip();
  EXPECT_FALSE(isShown("Pause"));
  // The paused movie is resumed before it is skipped, and "skipped" instead of "stopped" shows
  // that the end was reported as coming from the button.
  EXPECT_EQ(movie.told, "at 12.5 resumed skipped ");
  EXPECT_FALSE(Director::IsPlaying());
}

}  // namespace
