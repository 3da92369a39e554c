// A new player's first hero, and a stage that wouldn't begin at once.

#include "lobby/characters/pickers/UIFirstCharSelectPopup.h"
#include "requests/IOfflineServer.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

struct FirstHeroServer : IOfflineServer {
  int32_t added = 0, refusals = 1;
  std::vector<int64_t> started;  // with whom
  // The uid is 70 plus the table id, so hero 2 becomes 72, the number expected in the list of
  // starts.
  void AddChar(int32_t tableid, int64_t) override {
    ++added;
    account().CharList.emplace_back(std::make_shared<CharData>())->Init(70 + tableid, tableid);
  }
  void Proc_LobbyChars(const Uids&, const Done& done) override { done(0, nullptr); }
  void Proc_ReqStageStart(int32_t, int64_t charuid, bool, const Done& done) override {
    started.push_back(charuid);
    // With refusals at 1, the first call answers 1, a refusal, and counts down to 0; the next one
    // answers 0, which is success.
    done(refusals-- > 0 ? 1 : 0, nullptr);
  }
};

class FirstHero : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    IOfflineServer::Use(std::make_unique<FirstHeroServer>());
    // The server is owned by IOfflineServer, and this pointer only borrows it until TearDown puts
    // in nullptr.
    server = static_cast<FirstHeroServer*>(&IOfflineServer::Instance());
    account().GameTable = table;
    table->Characters.fill({{.ID = 1}, {.ID = 2}, {.ID = 3}});
    table->Stages.fill({{.ID = 1, .N_DropMinCnt = 2, .N_DropMaxCnt = 3}});
    UIValue::Instance()->SetValue<EParamType::StageID>(1);
    manager = start(AppMgr::eSceneType::Stage, "FManager",
                    R"({"name": "FirstCharSelectPopup", "active": false,
                        "components": [{"class": "Panel"}, {"class": "UIFirstCharSelectPopup", "Type": "Popup"}]},
                       {"name": "MessagePopup", "active": false,
                        "components": [{"class": "Panel"}, {"class": "UIMessagePopup", "Type": "Popup"}]})");
    manager->ShowUI("FirstCharSelectPopup", false);
    popup = manager->GetUI<UIFirstCharSelectPopup>("FirstCharSelectPopup");
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }
  FirstHeroServer* server = nullptr;
  FManager* manager = nullptr;
  UIFirstCharSelectPopup* popup = nullptr;
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(FirstHero, IsOneOfThree) {
  EXPECT_FALSE(popup->IsBackButton()) << "there is no way back from here";
  popup->OnClick_CharSeleteBtn(3);
  EXPECT_TRUE(popup->IsBackButton());
  // The arrows go round: right from 3 leads to 1, and left from 1 leads back to 3.
  popup->OnClick_Arrow_RBtn();
  EXPECT_EQ(popup->CharTableID(), 1);
  popup->OnClick_Arrow_LBtn();
  EXPECT_EQ(popup->CharTableID(), 3);
  // From the view of one hero, closing leads back to the choice of three and leaves the popup
  // open.
  popup->OnClickClose();
  EXPECT_TRUE(popup->IsSelect());
  EXPECT_TRUE(popup->object()->activeSelf());
}

TEST_F(FirstHero, ComesOnlyOnceEvenIfTheStageWontBegin) {
  popup->OnClick_CharSeleteBtn(2);
  popup->OnClick_OKBtn();
  ASSERT_TRUE(MessagePopup::GetMessagePopup());
  // Yes adds the hero first and then asks for the stage, which is refused this time.
  MessagePopup::GetMessagePopup()->OnClickYes();
  EXPECT_EQ(server->added, 1);
  EXPECT_TRUE(popup->object()->activeSelf()) << "the stage was refused";
  // Moves on to hero 3, but the hero already received is 2. The second OK must start the stage
  // with 72 again and add nobody, or a refused start would hand out another hero.
  popup->OnClick_Arrow_RBtn();
  popup->OnClick_OKBtn();
  EXPECT_EQ(server->added, 1);
  EXPECT_EQ(server->started, (std::vector<int64_t>{72, 72}));
  EXPECT_FALSE(popup->object()->activeSelf());
  // The number is drawn between the stage's least and greatest drop, so the bounds 2 and 3 are
  // checked and not one value.
  EXPECT_GE(account().MaxNormalBoxCount, 2);
  EXPECT_LE(account().MaxNormalBoxCount, 3);
}

}  // namespace
