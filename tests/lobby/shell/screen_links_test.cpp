/*
 * Checks where a link, made of a kind, a screen name and up to two values, takes a player in the
 * lobby, and which message appears when it is refused. The fixture fills small tables of stages
 * and events, starts a lobby of bare screens and puts a recorder in place of the lobby's view.
 * Tests then call GameSupport::MoveUI and read back the current panel, the open popups, the toast
 * and the values left on the UIValue board. Further tests raise the player's progress, go through
 * the facility door, open web pages and show a login banner through a callback.
 */
#include "lobby/shell/screen_links.h"

#include "assets/config/game_config.h"
#include "engine/web/web.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

// Remembers only the last move, as "hall" or "facility 1", so a test can tell where the view went
// without a real scene.
struct Place : LobbyView {
  std::string at;
  void MoveToLobby() override { at = "hall"; }
  void MoveToFacility(int32_t id) override { at = fillIn("facility {0}", id); }
};

class ScreenLinks : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    // Nearly every reason for a refusal has its own text, so the toast alone tells which check
    // stopped a link.
    texts.emplace(std::vector<std::pair<int32_t, const char*>>{{420, "rank {0}"},
                                                               {421, "chapter {0}"},
                                                               {1365, "from {0}"},
                                                               {1456, "prologue"},
                                                               {3052, "not begun"},
                                                               {3053, "over"},
                                                               {3054, "no event"},
                                                               {3063, "not yet"},
                                                               {3205, "closed"}});
    LobbyView::Use(&place);
    account().GameTable = table;
    account().GameConfig = config;
    account().UserData->SetTutorial(11, 1);
    // Level 10 is below the rank 20 that the arena links ask for. In the door test it just reaches
    // facility 1, which opens at 10, and misses facility 2 at 11.
    account().UserData->Level = 10;
    config->TestMode = false;
    // The entries are ids of stages that must be cleared first. Links held back by stage 60 are
    // refused with its chapter, "chapter 4". Stage 999 has no row, so the link that depends on it
    // is refused without a message.
    config->StageTypeOpenIDList = {1, 1, 1, 60, 60, 60, 999};
    // Stage 5 has no stage before it, and stage 6 needs stage 60, so a link to 6 says "not yet"
    // until 60 is cleared.
    table->Stages.fill({{.ID = 5, .LimitStage = -1, .NextStage = -1},
                        {.ID = 6, .LimitStage = 60, .NextStage = -1},
                        {.ID = 60, .Chapter = 4, .LimitStage = -1}});
    // Event 7 is running, 8 has not begun and 9 is over. The bounds lie centuries or decades away,
    // so the day on which the tests run does not matter.
    table->EventSets.fill(
        {{.EventID = 7, .StartTime = "2000010100", .EndTime = "2999010100", .PlayCloseTime = "2999010100"},
         {.EventID = 8, .StartTime = "2998010100", .EndTime = "2999010100", .PlayCloseTime = "2999010100"},
         {.EventID = 9, .StartTime = "2000010100", .EndTime = "2001010100", .PlayCloseTime = "2001010100"}});
    for (const int32_t event : {7, 8, 9})
      account().EventSetDataList.push_back(std::make_shared<EventSetData>(event));
    // Comes last so that the lobby starts with the tables, the config and the view already in
    // place.
    open();
  }
  void TearDown() override {
    // The view is a member of this fixture, so it has to be unregistered before the fixture is
    // destroyed.
    LobbyView::Use(nullptr);
    texts.reset();
    LobbyTest::TearDown();
  }

  void open() {
    // These two are written out because the tests need their real classes: the toast for its
    // label, which toast() reads, and the door for the way into a facility. The other screens are
    // only names that can be shown and hidden.
    std::string screens = R"({"name": "MessageToastPopup", "components": [{"class": "Panel"},
        {"class": "UIMessageToastPopup", "Type": "Popup", "kPopupGoodsType": "EXCEPT", "kTextLabel": "Text"}],
        "children": [{"name": "Text", "components": [{"class": "Label"}]}]}, {"name": "LobbyDoorPopup",
        "components": [{"class": "Panel"}, {"class": "UILobbyDoorPopup", "Type": "Popup",
         "kPopupGoodsType": "EXCEPT"}]})";
    // There is no gacha panel among them, and one case below relies on that.
    for (const char* name :
         {"MainPanel", "CharInfoPanel", "ItemPanel", "StorePanel", "StoryPanel", "DailyPanel",
          "TimeAttackPanel", "EventmodeStoryMainPanel", "EventmodeStoryStagePanel", "ArenaTowerMainPanel",
          "FacilityPanel", "FacilityItemPanel"})
      screens += ", " + screen(name, "Panel");
    for (const char* name : kPopups) screens += ", " + screen(name, "Popup");
    start(AppMgr::eSceneType::Lobby, "LobbyUIManager", screens);
  }
  Place place;
  LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // Lists the popups in the order of kPopups, not the order in which they opened. The toast and
  // the door are not in that list, so they never show up in an expected string.
  std::string popups() {
    std::string open;
    for (const char* name : kPopups)
      if (lobby().IsActiveUI(name)) open += (open.empty() ? "" : " ") + std::string(name);
    return open;
  }
  std::string toast() {
    const auto* shown = lobby().GetActiveUI<UIMessageToastPopup>("MessageToastPopup");
    return shown ? shown->kTextLabel->text() : "";
  }
  // What was left for the next screen.
  template <EParamType... keys>
  static std::string board() {
    // Appends the keys in the order in which the caller names them and skips those without a
    // value, so "StageID=5 EventID=7" also proves that a key named between the two was not set.
    std::string all;
    const auto add = [&all](EParamType key, const std::optional<int32_t>& value) {
      if (value) all += (all.empty() ? "" : " ") + fillIn("{0}={1}", std::string(enumName(key)), *value);
    };
    (add(keys, UIValue::Instance()->GetValue<keys>()), ...);
    return all;
  }

  static constexpr std::array kPopups = {"MailBoxPopup",     "StageDetailPopup",   "WeaponInfoPopup",
                                         "CharGradeUpPopup", "WeaponGradeUpPopup", "ArenaStorePopup",
                                         "WebViewPopup"};
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
  std::optional<OpenTexts> texts;
};

using enum ePANELTYPE;

TEST_F(ScreenLinks, LeadWhereThePlayerMayGo) {
  // The mail box is open before each link. Seeing it alone afterwards, with the main panel, means
  // the link was refused and disturbed nothing.
  const std::string stays = "MailBoxPopup", stage = "MailBoxPopup StageDetailPopup";
  struct Case {
    const char *kind, *screen, *first, *second;
    ePANELTYPE panel;
    std::string popups, board;
    const char* toast = "";
  };
  // Store tabs count from one in a link, so "1" becomes StoreTab=0, while item tabs are taken as
  // they are. A link that only changes the panel closes the mail box; one that ends in a popup
  // leaves it open. An unknown panel name closes the popups and stays on the main panel, whereas a
  // known panel that this lobby lacks changes nothing. The kind has to match in case, so "uipopup"
  // is ignored.
  const std::vector<Case> cases = {
      {"UIPANEL", "STORE", "1", "", STORE, "", "StoreTab=0"},
      {"UIPANEL", "STORE", "x", "", MAIN, stays, ""},
      {"UIPANEL", "STORY", "", "", STORY, "", "StoryStageID=1"},
      {"UIPANEL", "STORY", "5", "", STORY, stage, "StageID=5 StoryStageID=5"},
      {"UIPANEL", "STORY", "6", "", MAIN, stays, "", "not yet"},
      {"UIPANEL", "STORY", "77", "", MAIN, stays, ""},
      {"UIPANEL", "DAILY", "", "", MAIN, stays, "", "chapter 4"},
      {"UIPANEL", "TIMEATTACK", "", "", MAIN, stays, ""},  // nobody knows the stage that opens it
      {"UIPANEL", "EVENT_STORY_MAIN", "7", "", MAIN, stays, "", "chapter 4"},
      {"UIPANEL", "EVENT_STORY_STAGE", "7", "5", EVENT_STORY_STAGE, stage,
       "StageID=5 EventID=7 EventStageID=5"},
      {"UIPANEL", "EVENT_STORY_STAGE", "7", "6", MAIN, stays, "", "not yet"},
      {"UIPANEL", "EVENT_STORY_STAGE", "6", "5", MAIN, stays, "", "no event"},
      {"UIPANEL", "EVENT_STORY_STAGE", "8", "5", MAIN, stays, "", "not begun"},
      {"UIPANEL", "EVENT_STORY_STAGE", "9", "5", MAIN, stays, "", "over"},
      {"UIPANEL", "ARENATOWER", "", "", MAIN, stays, "", "rank 20"},
      {"UIPANEL", "ITEM", "0", "WeaponGradeUpPopup", ITEM, "MailBoxPopup WeaponInfoPopup WeaponGradeUpPopup",
       "ItemTab=0"},
      {"UIPANEL", "ITEM", "2", "", ITEM, "", "ItemTab=2"},
      {"UIPANEL", "CHARINFO", "CharGradeUpPopup", "", CHARINFO, "MailBoxPopup CharGradeUpPopup", ""},
      {"UIPANEL", "Nowhere", "", "", MAIN, "", ""},
      {"UIPANEL", "GACHA", "1", "", MAIN, stays, ""},  // this lobby has no such panel
      {"UIPOPUP", "ArenaStorePopup", "1", "", MAIN, stays, "", "rank 20"},
      {"UIPOPUP", "StageDetailPopup", "", "", MAIN, stage, ""},
      {"UIPOPUP", "Pass", "1", "", MAIN, stays, ""},
      {"UIPOPUP", "../Nowhere", "1", "", MAIN, stays, ""},
      {"uipopup", "StageDetailPopup", "", "", MAIN, stays, ""},
  };
  for (const Case& c : cases) {
    // Puts each case on the same footing. Hiding the popups also removes the toast of the case
    // before, which toast() would otherwise report again, and clearing the board comes last so
    // that nothing from showing the mail box remains.
    lobby().HideAll(FComponent::TYPE::Popup, false);
    lobby().SetPanelType(MAIN, true);
    lobby().ShowUI("MailBoxPopup");
    UIValue::Instance()->ClearParameter();
    GameSupport::MoveUI(c.kind, c.screen, c.first, c.second);
    const std::string link = fillIn("{0} {1} {2} {3}", c.kind, c.screen, c.first, c.second);
    using enum EParamType;
    EXPECT_EQ(lobby().PanelType, c.panel) << link;
    EXPECT_EQ(popups(), c.popups) << link;
    // The extra parentheses keep the macro from splitting its arguments at the commas between the
    // keys.
    EXPECT_EQ((board<StageID, StoryStageID, EventID, EventStageID, StoreTab, ItemTab>()), c.board) << link;
    EXPECT_EQ(toast(), c.toast) << link;
  }
}

TEST_F(ScreenLinks, LeadFurtherWithMoreProgress) {
  // Clearing stage 60 lifts the "chapter 4" refusals, and level 20 lifts the arena's rank limit.
  account().StageClearList = {std::make_shared<StageClearData>(60)};
  account().UserData->Level = 20;
  GameSupport::MoveUI("UIPANEL", "DAILY", "6");
  EXPECT_EQ(lobby().PanelType, DAILY);
  GameSupport::MoveUI("UIPANEL", "EVENT_STORY_MAIN", "7");
  EXPECT_EQ(lobby().PanelType, EVENT_STORY_MAIN);
  // The rank now suffices, but the prologue is still to be played, so the panel stays where the
  // last link led. Once the prologue value is 100, the same link goes through.
  GameSupport::MoveUI("UIPANEL", "ARENATOWER", "");
  EXPECT_EQ(lobby().PanelType, EVENT_STORY_MAIN);
  EXPECT_EQ(toast(), "prologue");
  account().UserData->ArenaPrologueValue = 100;
  GameSupport::MoveUI("UIPANEL", "ARENATOWER", "");
  EXPECT_EQ(lobby().PanelType, ARENATOWER);
  GameSupport::MoveUI("UIPOPUP", "ArenaStorePopup", "1");
  EXPECT_EQ(board<EParamType::ArenaStoreTab>(), "ArenaStoreTab=0");
}

TEST_F(ScreenLinks, LeadThroughTheDoorIntoAFacilityAndBack) {
  table->Facilitys.fill({{.ID = 1, .EffectType = "FAC_CHAR_EXP", .ParentsID = 1, .FacilityOpenUserRank = 10},
                         {.ID = 2, .EffectType = "FAC_CHAR_SP", .ParentsID = 2, .FacilityOpenUserRank = 11}});
  for (const int32_t id : {1, 2}) {
    // The table is filled first because each facility looks up its row here.
    auto& facility = account().FacilityList.emplace_back(std::make_shared<FacilityData>());
    facility->TableID = id;
    facility->TableData = table->FindFacility(id);
  }
  lobby().SetPanelType(ITEM, true);
  // 0 and 3 lie just outside the two facilities, the smallest 32-bit number would overflow if one
  // were subtracted from it, and the empty text is no number. None of them may take the player
  // away from the items.
  for (const char* nowhere : {"0", "3", "-2147483648", ""})
    GameSupport::MoveUI("UIPANEL", "FACILITY", nowhere);
  EXPECT_TRUE(lobby().IsActiveUI("ItemPanel"));
  GameSupport::MoveUI("UIPANEL", "FACILITY", "2");
  EXPECT_EQ(toast(), "closed\nfrom 11");
  GameSupport::MoveUI("UIPANEL", "FACILITYITEM", "1");
  // The way in leads through the door, so the view and the panels are checked only after it has
  // had time to pass.
  wait(2);
  EXPECT_EQ(place.at, "facility 1");
  EXPECT_TRUE(lobby().IsActiveUI("FacilityPanel"));
  EXPECT_FALSE(lobby().IsActiveUI("ItemPanel"));

  // An unknown panel name leaves the player in the facility. A link to the store leads out, so the
  // view has to return to the hall as well.
  GameSupport::MoveUI("UIPANEL", "Nowhere", "");
  EXPECT_TRUE(lobby().IsActiveUI("FacilityPanel"));
  GameSupport::MoveUI("UIPANEL", "STORE", "1");
  wait(0.1f);
  EXPECT_EQ(place.at, "hall");
  EXPECT_FALSE(lobby().IsActiveUI("FacilityPanel"));
  EXPECT_TRUE(lobby().IsActiveUI("StorePanel"));
}

TEST_F(ScreenLinks, OpenPagesOfTheWebOnly) {
  // The last address has only one slash after its scheme and counts as no web page. The scheme may
  // be written in capitals, as the accepted address below shows.
  for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "", "https:/x"}) {
    GameSupport::MoveUI("WEBVIEW", "420", address);
    EXPECT_EQ(popups(), "") << address;
  }
  // For a web page the second value is the id of a text, which becomes the title: 1456 gives
  // "prologue".
  GameSupport::MoveUI("WEBVIEW", "1456", "HTTPS://example.com/news");
  EXPECT_EQ(popups(), "WebViewPopup");
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::WebViewTitle>(), "prologue");
}

TEST_F(ScreenLinks, ShowTheBannerOfALoginWhileItLasts) {
  int32_t shown = 0;
  // The callback refers to a local counter, so it has to be cleared at the end of the test, before
  // that counter goes away.
  GameSupport::ShowBannerPopup = Callback<void(bool)>::unowned([&shown](bool) { ++shown; });
  const auto banner = std::make_shared<BannerData>();
  // The list holds the same banner object, so the changes below take effect without announcing it
  // again.
  account().ServerData->BannerList = {banner};
  banner->BannerType = toNumber(eBannerType::LOGIN_PACKAGE_BG);
  banner->EndDate = account().GetNetworkTime().addSeconds(60);
  GameSupport::IsShowBannerPopup(true);
  EXPECT_EQ(shown, 0) << "it leads nowhere";
  banner->FunctionValue1 = "1";
  GameSupport::IsShowBannerPopup(true);
  EXPECT_EQ(shown, 1);
  // The end was 60 seconds ahead; taking off 61 puts it one second into the past, and the count
  // must stay at 1.
  banner->EndDate = banner->EndDate.addSeconds(-61);
  GameSupport::IsShowBannerPopup(true);
  EXPECT_EQ(shown, 1);
  GameSupport::ShowBannerPopup = nullptr;
}

}  // namespace
