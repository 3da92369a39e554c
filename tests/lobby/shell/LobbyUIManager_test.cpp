/*
 * Runs the lobby's screen manager in a scene built from short JSON texts and checks which panel
 * and popups it leaves standing. The fixture composes the screens and starts the scene; the tests
 * then ask for panels, popups, the way back or the way home, and let time pass so that clips can
 * end. What the manager decides is read from its panel type, from the active state of screens and
 * from the parameters in UIValue. The account, UIValue and a few static hooks are shared with the
 * code under test, so they are set before the call that reads them and reset between rounds. Where
 * one test needs several fresh scenes, it tears the fixture down and sets it up again by itself.
 */
#include "lobby/shell/LobbyUIManager.h"

#include "core/enums/stages.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LoginBonuses.h"
#include "lobby/shell/UIButtonLock.h"
#include "rules/screen_hooks.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/times.h"
#include "support/lobby_fixture.h"

namespace {

using enum ePANELTYPE;

// Counts how often the main panel is initialised, which is how the tests see the manager refresh
// it. The counter is static, because the scene creates the object from its class name and a test
// never holds it.
class HomePanel : public FComponent {
  CLASS(HomePanel, FComponent)
  static inline int32_t refreshes = 0;
  void InitComponent() override { ++refreshes; }
};
REGISTER_CLASS(HomePanel)

class LobbyUI : public LobbyTest {
 protected:
  // The static counter outlives a scene, so it goes back to zero here, also for the tests that
  // call SetUp() between their rounds.
  void SetUp() override {
    LobbyTest::SetUp();
    HomePanel::refreshes = 0;
  }
  // The cast is unchecked and holds because the scene is started with the class named
  // LobbyUIManager. The tutorial state is set after the start, so nothing the start itself does
  // can rely on it.
  LobbyUIManager& open(const std::string& screens) {
    FManager* manager = start(AppMgr::eSceneType::Lobby, "LobbyUIManager", screens);
    account().UserData->SetTutorial(11, 1);
    return *static_cast<LobbyUIManager*>(manager);
  }
  // The class name is replaced in the main panel's text before the others are appended, so they
  // remain plain FComponents and do not count refreshes.
  static std::string panels() {
    std::string all = replaceAll(screen("MainPanel", "Panel", true), "FComponent", "HomePanel");
    for (const char* name : {"StorePanel", "ItemPanel", "StoryMainPanel", "EventmodeStoryMainPanel"})
      all += ", " + screen(name, "Panel", true);
    return all;
  }
  // Depth has no slot of its own in the screen text, so it is put in by replacing the Panel's
  // class entry: a depth of 20 turns it into "class": "Panel", "depth": 20. The match is literal,
  // so a change of spacing in screen() would leave the depth out without an error.
  static std::string popup(const char* name, int32_t depth, const char* goods) {
    return replaceAll(screen(name, "Popup", true, fillIn(R"(, "kPopupGoodsType": "{0}")", goods)),
                      R"("class": "Panel")", fillIn(R"("class": "Panel", "depth": {0})", depth));
  }
};

TEST_F(LobbyUI, OnePanelTakesThePlaceOfTheOther) {
  LobbyUIManager& lobby = open(panels());
  lobby.SetPanelType(MAIN, true);
  EXPECT_TRUE(lobby.IsActiveUI("MainPanel"));
  wait(0.3f);
  lobby.SetPanelType(STORE);
  // Two requests in a row without a wait: the type changes at once, so STORE already counts as the
  // previous panel, though its screen is never seen. Only the last request is open once the
  // closing clip of the main panel has ended.
  lobby.SetPanelType(ITEM);  // before the store came
  EXPECT_EQ(lobby.PrepanelType, STORE);
  EXPECT_TRUE(lobby.IsActiveUI("MainPanel")) << "its closing clip plays";
  wait(0.2f);
  EXPECT_FALSE(lobby.IsActiveUI("MainPanel"));
  EXPECT_FALSE(lobby.IsActiveUI("StorePanel"));
  EXPECT_TRUE(lobby.IsActiveUI("ItemPanel"));
  EXPECT_EQ(LobbyUIManager::GetPanelType("ARENATOWER"), ARENATOWER);
  // A name that matches no panel gives NULL_, not an error.
  EXPECT_EQ(LobbyUIManager::GetPanelType("Nowhere"), NULL_);
}

// Each row opens one panel, then a second, presses back and names the panel expected. The optional
// numbers are parameters that change the way back.
TEST_F(LobbyUI, BackLeadsWhereThePanelWasOpenedFrom) {
  LobbyUIManager& lobby = open(panels());
  struct Case {
    ePANELTYPE from, to, back;
    std::optional<int32_t> arenaFlag = {}, eventFrom = {};
  };
  // Without a parameter CHARINFO leads back to STORE when it was opened from there, and to
  // CHARMAIN when it was opened from MAIN. With the arena flag at 4 the same step from STORE ends
  // at ARENATOWER, and with 9 the panel stays where it is. The event number works alike for
  // EVENT_STORY_STAGE: 0 gives EVENT_STORY_MAIN, 1 gives ARENA, and 2 stays.
  const Case cases[] = {{MAIN, ITEM, MAIN},
                        {MAIN, EVENT_STORY_MAIN, MAIN},
                        {STORYMAIN, EVENT_STORY_MAIN, STORYMAIN},
                        {MAIN, STORY, STORYMAIN},
                        {STORE, CHARINFO, STORE},
                        {MAIN, CHARINFO, CHARMAIN},
                        {STORE, CHARINFO, ARENATOWER, 4},
                        {MAIN, CHARINFO, CHARINFO, 9},
                        {MAIN, EVENT_STORY_STAGE, EVENT_STORY_MAIN, {}, 0},
                        {MAIN, EVENT_STORY_STAGE, ARENA, {}, 1},
                        {MAIN, EVENT_STORY_STAGE, EVENT_STORY_STAGE, {}, 2},
                        {MAIN, FIGUREROOM_SAVELOAD, FIGUREROOM_SAVELOAD},
                        {MAIN, GACHA, MAIN},
                        {MAIN, FACILITYTRADE, MAIN}};
  for (const Case& c : cases) {
    // Parameters would otherwise survive into the next row and bend its way back.
    UIValue::Instance()->ClearParameter();
    lobby.SetPanelType(c.from, true);
    // Set between the two panels: the second one and the back button must find them, while the
    // opening of the first must not have a chance to use them up.
    if (c.arenaFlag) UIValue::Instance()->SetValue<EParamType::ArenaCharInfoFlag>(*c.arenaFlag);
    if (c.eventFrom) UIValue::Instance()->SetValue<EParamType::EventStagePopupType>(*c.eventFrom);
    lobby.SetPanelType(c.to, true);
    lobby.BackBtnEvent();
    // The pointer difference is the index of the row, which tells the failing one from its
    // neighbours.
    EXPECT_EQ(lobby.PanelType, c.back) << &c - cases;
    EXPECT_FALSE(UIValue::Instance()->ContainsKey(EParamType::ArenaCharInfoFlag));
  }
}

// Leaves a friend match flag, an arena flag and a stage to join behind, then passes through MAIN.
// The way back from the reopened CHARINFO must be the plain one to CHARMAIN, as if none of them
// had been set.
TEST_F(LobbyUI, WaysBackEndAtHome) {
  LobbyUIManager& lobby = open(panels());
  lobby.SetPanelType(CHARINFO, true);
  UIValue::Instance()->SetValue<EParamType::ArenaCharInfoFlag>(1);
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
  lobby.JoinStageID = 5;
  lobby.SetPanelType(MAIN, true);
  lobby.SetPanelType(CHARINFO, true);
  EXPECT_FALSE(UIValue::Instance()->ContainsKey(EParamType::IsFriendPVP))
      << "the next match is of the season";
  lobby.BackBtnEvent();
  EXPECT_EQ(lobby.PanelType, CHARMAIN);
}

// Popups are ranked by depth, and the uppermost one that has a say decides about the goods bar.
// NONE hides the bar, while EXCEPT leaves it as it is and keeps the popup out of the active list,
// hence two entries with three popups open.
TEST_F(LobbyUI, TheGoodsBarFollowsTheUppermostPopup) {
  LobbyUIManager& lobby = open(
      panels() + ", " + popup("Low", 20, "BASEBP") + ", " + popup("High", 40, "NONE") + ", " +
      popup("Question", 90, "EXCEPT") +
      R"(, {"name": "GoodsPopup", "components": [{"class": "Panel"}, {"class": "UIGoodsPopup", "Type": "Popup",
               "kPopupGoodsType": "EXCEPT"}]})");
  lobby.SetPanelType(MAIN, true);
  // Opening the main panel may count as a refresh, so the counter starts again before the popups
  // are tried.
  HomePanel::refreshes = 0;
  const FComponent& goods = *lobby.GetUI<FComponent>("GoodsPopup");
  lobby.ShowUI("Low");
  EXPECT_EQ(goods.GetPanelDepth(), 25);
  lobby.ShowUI("High");
  EXPECT_FALSE(goods.object()->activeSelf());
  lobby.ShowUI("Question");
  EXPECT_EQ(lobby.ActivePopupList().size(), 2u);
  lobby.HideUI("Question");
  lobby.HideUI("High");
  // Low stands at 20 in the scene, yet the bar is at 25 when Low first opens and at 30 when it
  // returns after High. A change to the depth calculation has to meet both numbers.
  EXPECT_EQ(goods.GetPanelDepth(), 30);
  EXPECT_EQ(HomePanel::refreshes, 0);
  lobby.HideUI("Low");
  lobby.HideUI("Low");
  EXPECT_FALSE(goods.object()->activeSelf());
  EXPECT_EQ(HomePanel::refreshes, 1) << "the last one closed, and only once";

  lobby.ShowUI("Low");
  lobby.ShowUI("High");
  // Two popups close in one call and still cause a single refresh, from 1 to 2.
  lobby.HideAll(FComponent::TYPE::Popup, true);
  EXPECT_EQ(HomePanel::refreshes, 2);
  EXPECT_TRUE(lobby.ActivePopupList().empty());

  lobby.ShowUI("High");
  // High would stay uppermost by its depth of 40 although Low opened later. Raising Low makes its
  // goods type count, and the bar has to move above High along with it.
  lobby.StandOnTop(*lobby.ShowUI("Low"));
  EXPECT_EQ(goods.GetPanelDepth(), 55) << "raised with its popup";
}

// The order of closing follows depth, not the order of opening: High was opened first and is
// closed first. A press during an opening clip does nothing, so each press that should count comes
// after a wait.
TEST_F(LobbyUI, EscapeClosesWhatLiesOnTop) {
  LobbyUIManager& lobby = open(panels() + ", " + popup("High", 40, "BASE") + ", " + popup("Low", 20, "BASE") +
                               ", " + popup("MessageToastPopup", 90, "EXCEPT"));
  lobby.SetPanelType(ITEM, true);
  lobby.ShowUI("High");
  lobby.ShowUI("Low");
  lobby.ShowUI("MessageToastPopup");
  lobby.OnEscape();
  EXPECT_FALSE(lobby.GetUI("High")->bClose()) << "its clip still plays";
  wait(0.3f);
  lobby.OnEscape();
  EXPECT_TRUE(lobby.GetUI("High")->bClose());
  EXPECT_FALSE(lobby.GetUI("Low")->bClose());
  wait(0.3f);
  lobby.OnEscape();
  EXPECT_FALSE(lobby.GetUI("MessageToastPopup")->bClose()) << "a toast goes by itself";
  wait(0.3f);
  // This press and the one before still leave the ITEM panel alone; the next one finds no popup
  // left to close and goes back to MAIN.
  lobby.OnEscape();
  wait(0.3f);
  EXPECT_EQ(lobby.PanelType, ITEM);
  lobby.OnEscape();
  EXPECT_EQ(lobby.PanelType, MAIN);
}

// Asks before it closes.
class AskingPopup : public FComponent {
  CLASS(AskingPopup, FComponent)
  void OnClickClose() override {
    // Nothing closes here. The popup goes away in the callback of the question, so OnClickClose()
    // returns while it is still open, and a caller that wants to go on must wait for the answer.
    MessagePopup::YN("", "", {this, [this] { SetUIActive(false, true); }});
  }
};
REGISTER_CLASS(AskingPopup)

TEST_F(LobbyUI, HomeStopsWhereThePlayerStays) {
  // The question closes after a clip in one round and without one in the other, so the way home
  // may not depend on the clip to notice the answer.
  for (const bool hasClips : {true, false}) {
    LobbyUIManager& lobby =
        open(panels() + ", " + popup("High", 40, "BASE") + ", " +
             replaceAll(popup("Low", 20, "BASE"), "\"FComponent\"", "\"AskingPopup\"") +
             replaceAll(R"(, {"name": "MessagePopup", "components": [{"class": "Panel", "depth": 90}, CLIPS
                                   {"class": "UIMessagePopup", "Type": "Popup", "kPopupGoodsType": "EXCEPT"}]})",
                        "CLIPS", hasClips ? kClips : ""));
    lobby.SetPanelType(ITEM, true);
    lobby.ShowUI("High");
    lobby.ShowUI("Low");
    wait(0.3f);
    // High lies above the popup that asks, yet it must not close early: the popups are dealt with
    // together, and a refusal below keeps those above as well.
    lobby.HomeBtnEvent();
    wait(0.5f);
    EXPECT_FALSE(lobby.GetUI("High")->bClose()) << "it waits for the answer";
    MessagePopup::GetMessagePopup()->OnClickNo();
    wait(0.5f);
    EXPECT_TRUE(lobby.IsActiveUI("High"));
    EXPECT_EQ(lobby.PanelType, ITEM);

    // The No has ended the first attempt, so the way home has to be started anew. After a Yes it
    // closes the remaining popup and changes to MAIN without another press.
    lobby.HomeBtnEvent();
    wait(0.1f);
    MessagePopup::GetMessagePopup()->OnClickYes();
    wait(0.5f);
    EXPECT_FALSE(lobby.IsActiveUI("High"));
    EXPECT_EQ(lobby.PanelType, MAIN);
    // Each round needs a scene of its own. SetUp() also runs after the last one, because the test
    // framework calls TearDown() once more at the end.
    TearDown();
    SetUp();
  }
}

// Has a page of its own to leave first.
class PagedPopup : public FComponent {
  CLASS(PagedPopup, FComponent)
  bool Leave(bool) override { return std::exchange(isOnFirstPage, true); }
  // Leave() returns the old value and sets the flag, so the first call answers false, which means
  // stay, and the second answers true.
  bool isOnFirstPage = false;
};
REGISTER_CLASS(PagedPopup)

TEST_F(LobbyUI, EveryPopupIsAskedBeforeItIsLeft) {
  LobbyUIManager& lobby = open(panels() + ", " + popup("High", 40, "BASE") + ", " +
                               replaceAll(popup("Low", 20, "BASE"), "\"FComponent\"", "\"PagedPopup\""));
  auto& paged = *lobby.GetUI<PagedPopup>("Low");
  const auto openBoth = [&] {
    lobby.SetPanelType(ITEM, true);
    // The flag is true after an earlier round, so without this line the popup would agree to leave
    // at its first call.
    paged.isOnFirstPage = false;
    lobby.ShowUI("Low");
    lobby.ShowUI("High");
    wait(0.3f);
  };
  openBoth();
  lobby.HomeBtnEvent();
  wait(0.5f);
  EXPECT_TRUE(lobby.IsActiveUI("High")) << "nothing closes when one stays";
  // The first attempt has turned the page, so now both popups agree. The longer wait covers their
  // closing and the change of panel after it.
  lobby.HomeBtnEvent();
  wait(0.9f);
  EXPECT_EQ(lobby.PanelType, MAIN);

  openBoth();
  // A non-empty string means that Low is still open after the press. Traced: the first press
  // closes High, the second makes Leave() answer false, the third makes it answer true and closes
  // Low.
  for (const char* open : {"Low", "Low", ""}) {  // the one above closes, then the page, then the popup
    lobby.OnEscape();
    wait(0.5f);
    EXPECT_EQ(lobby.IsActiveUI("Low"), *open != 0);
  }
}

// Prepare() chooses the first panel and popup from the cleared stage, the failure flag and the
// stage last played. Each row gives these three, with -1 for no stage, and the pair it should lead
// to.
TEST_F(LobbyUI, BeginsWhereTheBattleWasChosen) {
  const auto table = std::make_shared<GameTable>();
  const auto stage = [](int32_t id, eSTAGETYPE type, int32_t value = 0, int32_t next = -1) {
    return GameTable::Stage::Param{
        .ID = id, .StageType = toNumber(type), .TypeValue = value, .Chapter = 1, .NextStage = next};
  };
  using enum eSTAGETYPE;
  table->Stages.fill({stage(1, STAGE_MAIN_STORY, 0, 2), stage(2, STAGE_MAIN_STORY), stage(3, STAGE_DAILY),
                      stage(4, STAGE_SPECIAL), stage(5, STAGE_EVENT, 30), stage(6, STAGE_EVENT, 31),
                      stage(7, STAGE_TIMEATTACK)});
  // Event 30 has an entry and 31 has none, so stage 5 opens the event's own panel while stage 6
  // falls back to MAIN, still with its result popup.
  table->EventSets.fill({{.EventID = 30, .EventType = 3}});
  const auto clientTable = std::make_shared<GameClientTable>();
  clientTable->Chapters.fill({{.ID = 1}});

  struct Case {
    int32_t cleared;
    bool hasFailed;
    int32_t lastPlayed;
    ePANELTYPE panel;
    std::string_view popup;
  };
  const Case cases[] = {{-1, false, -1, MAIN, ""},
                        {1, false, 1, STORY, "BattleResultPopup"},
                        {3, false, 3, DAILY, "BattleResultPopup"},
                        {4, false, 4, STORYMAIN, ""},
                        {5, false, 5, EVENT_CHANGE_STAGE, "BattleResultPopup"},
                        {6, false, 6, MAIN, "BattleResultPopup"},
                        {7, false, 7, MAIN, "BattleResultPopup"},  // its ranking is refused
                        {-1, true, 4, STORYMAIN, ""},
                        {-1, true, 1, MAIN, "HowToBeStrongV2Popup"}};
  // The hook reads the parameter without checking that it is there, so every row sets it before
  // Prepare(). The hook is static and is taken out again at the end, or it would act in later
  // tests.
  GameSupport::LastPlayStageID = [] { return *UIValue::Instance()->GetValue<EParamType::LastPlayStageID>(); };
  for (const Case& c : cases) {
    std::string stages;
    for (const char* name : {"StoryPanel", "DailyPanel", "EventmodeExchangeStagePanel"})
      stages += ", " + screen(name, "Panel", true);
    LobbyUIManager& lobby = open(panels() + stages + ", " + popup("BattleResultPopup", 20, "BASE") + ", " +
                                 popup("HowToBeStrongV2Popup", 20, "BASE"));
    account().GameTable = table;
    account().GameClientTable = clientTable;
    account().StageClearList = {std::make_shared<StageClearData>(1)};
    account().StageClearID = c.cleared;
    account().bStageFailure = c.hasFailed;
    UIValue::Instance()->SetValue<EParamType::LastPlayStageID>(c.lastPlayed);
    lobby.Prepare();
    wait(0.3f);
    EXPECT_EQ(lobby.PanelType, c.panel) << &c - cases;
    // The failure flag survives Prepare() only in the last row, where MAIN shows the guide. After
    // the failed special stage 4 the lobby goes to STORYMAIN and the flag is already cleared.
    EXPECT_EQ(account().bStageFailure, c.hasFailed && c.panel == MAIN) << "until its popup closes";
    for (const char* name : {"BattleResultPopup", "HowToBeStrongV2Popup"})
      EXPECT_EQ(lobby.IsActiveUI(name), name == c.popup) << &c - cases << name;
    if (c.cleared == 1) {
      // Stage 1 names 2 as its next stage, and stage 1 is in the list of cleared ones.
      EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::StoryStageID>(), 2) << "the next one to play";
    }
    TearDown();
    SetUp();
  }
  GameSupport::LastPlayStageID = nullptr;
}

// A remembered stage overrides the usual way back from CHARINFO. Stage 5 leads to DAILY with its
// detail popup, and a character index other than -1 opens the selection popup on top. Stage 6 does
// the same without a selection type, and 7, which is not in the table, falls back to CHARMAIN.
TEST_F(LobbyUI, BackFromACharacterLeadsToItsStage) {
  LobbyUIManager& lobby = open(panels() + ", " + popup("StageDetailPopup", 20, "BASE") + ", " +
                               popup("CharSeletePopup", 30, "BASE"));
  const auto table = std::make_shared<GameTable>();
  table->Stages.fill({{.ID = 5, .StageType = toNumber(eSTAGETYPE::STAGE_DAILY)},
                      {.ID = 6, .StageType = toNumber(eSTAGETYPE::STAGE_SECRET)}});
  account().GameTable = table;
  struct Case {
    int32_t stage, character;
    ePANELTYPE panel;
    std::optional<int32_t> choice;
  };
  for (const Case& c :
       {Case{5, -1, DAILY, {}}, Case{5, 2, DAILY, 1}, Case{6, 2, DAILY, {}}, Case{7, 2, CHARMAIN, {}}}) {
    // Clears the selection type and the popups of the row before, so that a row expecting none of
    // them is really tested.
    UIValue::Instance()->ClearParameter();
    lobby.HideAll(FComponent::TYPE::Popup, false);
    lobby.SetPanelType(CHARINFO, true);
    lobby.JoinStageID = c.stage;
    lobby.JoinCharSeleteIndex = c.character;
    lobby.BackBtnEvent();
    EXPECT_EQ(lobby.PanelType, c.panel);
    EXPECT_EQ(lobby.IsActiveUI("StageDetailPopup"), c.panel == DAILY);
    EXPECT_EQ(lobby.IsActiveUI("CharSeletePopup"), c.panel == DAILY && c.character != -1);
    EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::CharSeletePopupType>(), c.choice);
    // The stage is used up by one press, even when it was not found.
    EXPECT_EQ(lobby.JoinStageID, -1);
  }
}

TEST_F(LobbyUI, WhatADayBringsComesInOrder) {
  LobbyUIManager& lobby = open(panels() + ", " + popup("DailyLoginBonusPopup", 20, "BASE"));
  // Writes down each request and shows the same popup for it. The chain goes on when that popup
  // closes, so a test can walk through it by closing one popup again and again.
  struct Bonuses : LoginBonuses {
    std::string opened;
    void open(const std::string& what) {
      opened += what + " ";
      LobbyUIManager::Instance()->ShowUI("DailyLoginBonusPopup");
    }
    void OpenDailyLoginPopup() override { open("day"); }
    void OpenGuerrillaLoginPopup(int32_t group) override { open("mission" + toText(group)); }
    void OpenLoginEventPopup(int32_t index) override {
      // Opens no popup for index 1, so there is no closing to wait for and the chain has to move
      // on by itself.
      if (index != 1) open("event" + toText(index));  // the other one has nothing to show
    }
  };
  LoginBonuses::Use(std::make_unique<Bonuses>());
  // LoginBonuses owns the object now. This reference is good only until it is replaced at the end
  // of the test.
  std::string& opened = static_cast<Bonuses&>(LoginBonuses::Instance()).opened;
  account().UserData->ListLoginEventInfo.resize(3);
  const DateTime now = GameSupport::GetCurrentServerTime();
  for (const int32_t group : {7, 8}) {
    auto& mission =
        account().ServerData->GuerrillaMissionList.emplace_back(std::make_shared<GuerrillaMissionData>());
    mission->Type = "GM_LoginBonus";
    mission->GroupID = group;
    // Group 7 began yesterday and group 8 begins tomorrow. Both have progress, so the start date
    // alone keeps mission8 out of the list.
    mission->StartDate = group == 7 ? now - TimeSpan::fromDays(1) : now + TimeSpan::fromDays(1);
    mission->EndDate = now + TimeSpan::fromDays(2);
    auto& progress = account().GllaMissionList.emplace_back(std::make_shared<GllaMissionData>());
    progress->GroupID = group;
    progress->Step = 1;
  }
  const auto closeNext = [&] {
    lobby.GetUI("DailyLoginBonusPopup")->SetUIActive(false, true);
    wait(0.3f);
  };
  lobby.ShowDailyLoginPopup(false);
  wait(0.3f);
  lobby.ShowDailyLoginPopup(false);  // begins anew
  EXPECT_EQ(opened, "day day ");
  closeNext();
  EXPECT_EQ(opened, "day day mission7 ");
  closeNext();
  // Traced: closing the mission brings event2, closing that skips event1 and brings event0, and
  // the last closing brings nothing. The three events are taken from the end of the list.
  closeNext();
  closeNext();
  EXPECT_EQ(opened, "day day mission7 event2 event0 ");
  EXPECT_FALSE(lobby.IsActiveUI("DailyLoginBonusPopup"));
  LoginBonuses::Use(nullptr);
}

// The change runs once, between 1.1 and 1.7 seconds after the call. Escape pressed in that time
// may neither cancel it nor move the panel behind the door. Without autoHide the door is still
// there afterwards.
TEST_F(LobbyUI, TheDoorHidesTheChange) {
  LobbyUIManager& lobby = open(panels() + R"(, {"name": "LobbyDoorPopup", "components": [{"class": "Panel"},
      {"class": "ClipPlayer", "clips": ["ui:In", "ui:Out"]}, {"class": "UILobbyDoorPopup", "Type": "Popup",
       "kPopupGoodsType": "EXCEPT"}]})");
  lobby.SetPanelType(FACILITY, true);
  for (const bool autoHide : {true, false}) {
    int32_t changes = 0;
    // The callback refers to a local counter and has no owner to guard it, so it has to run before
    // the round ends; the waits below see to that.
    LobbyDoorPopup::Show(Callback<void()>::unowned([&changes] { ++changes; }), autoHide);
    wait(1.1f);
    EXPECT_EQ(changes, 0);
    lobby.OnEscape();
    wait(0.6f);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(lobby.IsActiveUI("LobbyDoorPopup"), !autoHide);
  }
  EXPECT_EQ(lobby.PanelType, FACILITY);
}

TEST_F(LobbyUI, LockedButtonsOpenWithTheAccount) {
  open(
      R"({"name": "Button", "components": [{"class": "UIButtonLock", "kLockType": "LOCKICON", "kCheckValue": 10,
           "kLock": "Lock"}], "children": [{"name": "Lock"}]})");
  UIButtonLock& button = *scenes::findOfType<UIButtonLock>();
  int32_t clicks = 0;
  button.onClick.add(Callback<void()>::unowned([&clicks] { ++clicks; }));
  for (const int32_t level : {9, 10}) {
    account().UserData->Level = level;
    // The lock is judged against the account's level here, so Init() follows each change of level.
    // With a check value of 10, level 9 stays locked and gives 0 clicks, and level 10 gives 1.
    button.Init();
    button.OnClick_Button();
    EXPECT_EQ(clicks, level - 9);
    EXPECT_EQ(button.kLock->activeSelf(), level == 9);
  }
}

TEST_F(LobbyUI, TouchesAreBlockedUntilTheLastClipHasEnded) {
  LobbyUIManager& lobby = open(panels() + R"(, {"name": "Block"})");
  // The scene text does not link the block to the manager, so it is set by hand before the first
  // call.
  lobby.block = lobby.object()->child("Block");
  lobby.EnableBlockUI(true, 2);
  // The later call replaces the earlier one even though it is shorter: touches are still blocked
  // after 0.4 seconds and free after 0.6, not after 2.
  lobby.EnableBlockUI(true, 0.5f);
  wait(0.4f);
  EXPECT_TRUE(lobby.IsBlockingUI());
  wait(0.2f);
  EXPECT_FALSE(lobby.IsBlockingUI());
  // Without a time the block has no end of its own.
  lobby.EnableBlockUI(true);
  wait(3);
  EXPECT_TRUE(lobby.IsBlockingUI());
}

}  // namespace
