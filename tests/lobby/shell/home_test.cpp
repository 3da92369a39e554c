// The home panel, what an arrival there brings, and the menu.

#include "core/FSaveData.h"
#include "engine/store/settings.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/UIMenuPopup.h"
#include "requests/IOfflineServer.h"
#include "requests/NetSession.h"
#include "screens/MessagePopup.h"
#include "support/lobby_fixture.h"

namespace {

// Stands in for the offline server during the tests of interrupted stages. It notes the stage that
// was asked for and calls back at once with the chosen result, or leaves the request waiting while
// the answer is negative. The tests set and read it through the pointer that Home keeps.
struct StageStarts : IOfflineServer {
  int32_t started = 0;
  int32_t answer = -1;  // none
  void Proc_ReqStageStart(int32_t stageid, int64_t, bool, const Done& done) override {
    started = stageid;
    if (answer >= 0) done(answer, nullptr);
  }
};

class Home : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    IOfflineServer::Use(std::make_unique<StageStarts>());
    server = static_cast<StageStarts*>(&IOfflineServer::Instance());
    account().GameTable = table;
    account().GameClientTable = client;
    account().UserData->SetTutorial(11, 1);
    account().UserData->ItemSlotCnt = 10;
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  // Builds a lobby with both panels and the message popup, which a refused stage needs in order to
  // ask. MainPanel starts inactive and is shown here, so that it goes through its normal opening.
  // The wait lets that pass before a test presses anything.
  UIMainPanel& open() {
    FManager* lobby =
        start(AppMgr::eSceneType::Lobby, "LobbyUIManager", screen("TopPanel", "Panel", true) + R"(,
        {"name": "MessagePopup", "active": false, "components": [{"class": "Panel"}, {"class": "UIMessagePopup",
         "Type": "Popup", "kPopupGoodsType": "EXCEPT", "kNoBtn": "No"}],
         "children": [{"name": "No", "components": [{"class": "Button"}]}]},
        {"name": "MainPanel", "active": false,
        "components": [{"class": "Panel"}, {"class": "ClipPlayer", "clips": ["ui:In", "ui:Out", "ui:In", "ui:Out",
         "ui:In", "ui:Out"]}, {"class": "UIMainPanel", "Type": "Panel", "kFacility": "Facility"}],
        "children": [{"name": "Facility"}]})");
    lobby->ShowUI("MainPanel");
    lobby->ShowUI("TopPanel");
    wait(0.3f);
    return *lobby->GetUI<UIMainPanel>("MainPanel");
  }

  Shared<CharData> addChar(int64_t uid) {
    auto& character = account().CharList.emplace_back(std::make_shared<CharData>());
    character->CUID = uid;
    return character;
  }

  StageStarts* server = nullptr;
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameClientTable> client = std::make_shared<::GameClientTable>();
};

TEST_F(Home, BackClosesWhatLiesOpenFirst) {
  UIMainPanel& home = open();
  EXPECT_FALSE(home.kFacility->activeSelf());
  EXPECT_TRUE(home.IsBackButton());
  home.OnClick_NoticeBtn();
  wait(0.3f);
  home.OnClick_MenuBtn();  // the board goes first
  EXPECT_FALSE(home.kFacility->activeSelf());
  // Long enough for the board to go and the menu to come, but short enough that the menu's clip
  // still runs when the next back press arrives.
  wait(0.1f + 0.1f + 0.05f);
  EXPECT_TRUE(home.kFacility->activeSelf());
  EXPECT_FALSE(home.IsBackButton()) << "its clip plays";
  wait(0.3f);
  // Back gives false here too, but this is the press that closes the menu. Had the earlier one
  // closed it, nothing would be open now and back would give true.
  EXPECT_FALSE(home.IsBackButton());
  wait(0.3f);
  EXPECT_FALSE(home.kFacility->activeSelf());
  EXPECT_TRUE(home.IsBackButton());

  home.OnClick_UiHideBtn();
  EXPECT_TRUE(home.UIHide());
  wait(0.3f);
  // With the interface hidden, back is used up by showing it again, so it gives false and UIHide
  // is off at once.
  EXPECT_FALSE(home.IsBackButton()) << "the interface comes back";
  EXPECT_FALSE(home.UIHide());
}

// Each case writes a saved run into the settings and asks the panel to go on with it. The run
// starts if the stage has a row, its event still runs and the character's number is found in the
// account.
TEST_F(Home, AnInterruptedStageGoesOnWithoutATicket) {
  UIMainPanel& home = open();
  // The number is larger than 32 bits can hold (4294967295 is the most), so a saved number that is
  // read too narrowly would miss this character.
  addChar(5000000001);
  table->Stages.fill({{.ID = 1, .StageType = 1, .Ticket = 10},
                      {.ID = 4, .StageType = 4, .TypeValue = 9, .Ticket = 1},
                      {.ID = 6, .StageType = 6, .Ticket = 10}});

  struct Case {
    int32_t stage;
    const char* uid;
    bool starts;
  };
  for (const Case& c : std::initializer_list<Case>{{1, "5000000001", true},
                                                   {1, "7", false},
                                                   {1, "nobody", false},
                                                   {4, "5000000001", false},  // the event is over
                                                   {6, "5000000001", true},
                                                   {99, "5000000001", false}}) {
    settings::setInt("SAVE_STAGE_ID_", c.stage);
    settings::setInt("SAVE_STAGE_BATTLE_AREA_ID_", 1);
    settings::setText("SAVE_STAGE_MULTI_GC_FLAG_", "False");
    settings::setText("SAVE_STAGE_CHAR_UID_", c.uid);
    // Cleared for each case, or the stage of an earlier one would count as a start.
    server->started = 0;
    home.ContinueStage();
    EXPECT_EQ(server->started, c.starts ? c.stage : 0) << c.stage << " " << c.uid;
    EXPECT_EQ(FSaveData::Instance()->IsContinueStage(), c.starts);
    NetSession::Instance()->ClearProtocolData();
  }
}

TEST_F(Home, ARunThatIsRefusedIsAskedForAgain) {
  UIMainPanel& home = open();
  addChar(5);
  table->Stages.fill({{.ID = 1, .StageType = 1}});
  settings::setInt("SAVE_STAGE_ID_", 1);
  settings::setInt("SAVE_STAGE_BATTLE_AREA_ID_", 1);
  settings::setText("SAVE_STAGE_MULTI_GC_FLAG_", "False");
  settings::setText("SAVE_STAGE_CHAR_UID_", "5");
  server->answer = IOfflineServer::kNotStored;
  // The first round is refused after ContinueStage, the second after the yes to the question. Both
  // must end in the same question, so a player can try as often as he likes. The ASSERT guards the
  // next use of the popup, which must be there to be pressed.
  for (int32_t tries = 0; tries < 2; ++tries) {
    tries == 0 ? home.ContinueStage() : MessagePopup::GetMessagePopup()->OnClickYes();
    wait(0.5f);
    ASSERT_TRUE(MessagePopup::IsActive);
  }
  // A no gives the run up: the save must not offer it again.
  MessagePopup::GetMessagePopup()->OnClickNo();
  EXPECT_FALSE(FSaveData::Instance()->IsContinueStage());
}

TEST_F(Home, TheMenuListsWhatTheBuildHas) {
  client->Menus.fill({{.ID = 1, .PreVisible = 1},
                      {.ID = 2, .PreVisible = 2},
                      {.ID = 3, .PreVisible = 3},
                      {.ID = 4},
                      {.ID = 8, .PreVisible = 1}});  // its page has no address
  struct Case {
    const char* service;
    bool isExempt;
    int32_t entries;
  };
  // Just the number of entries is compared, not which ones they are. The exemption matters for
  // Japan: the same rows give 1 entry without it and 2 with it.
  for (const Case& c : std::initializer_list<Case>{
           {"Japan", false, 1}, {"Japan", true, 2}, {"Steam", false, 3}, {"Global", false, 2}}) {
    auto config = std::make_shared<Config>();
    config->m_ServiceType = *enumValue<Config::eServiceType>(c.service);
    AppMgr::Instance()->configData = config;
    AppMgr::Instance()->Nocheckdid = c.isExempt;
    EXPECT_EQ(UIMenuPopup::Listed().size(), static_cast<size_t>(c.entries)) << c.service;
  }
}

}  // namespace
