// Limited-time events, with the program's own content and a game server beside it, which draws and trades.

#include <numeric>

#include "core/CurrentGameConfig.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/StoryPlayer.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/events/UIEventModePopup.h"
#include "lobby/stages/events/UIEventRulePopup.h"
#include "lobby/stages/events/UIEventmodeExchangePanel.h"
#include "lobby/stages/events/UIEventmodeExchangeStagePanel.h"
#include "lobby/stages/events/UIEventmodeExchangeStoryPopup.h"
#include "lobby/stages/events/UIEventmodeStoryResetGachaPanel.h"
#include "lobby/stages/events/UIEventmodeStoryStagePanel.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

// Drives the screens of limited-time events with the account's data and, where something is drawn
// or traded, with a server in the same test. The fixture shows a screen by name, waits until it
// has settled and hands back its typed component; the tests then call its button handlers and read
// labels, objects and the account. Choices such as the event travel through UIValue, so they are
// set before the screen that needs them is shown.
constexpr int32_t kRiver = 1, kMarket = 3;  // the tables' two events

class EventScreens : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }

  // Waits until the screen is active and no longer animating. A timeout is reported with the
  // screen's name but doesn't end the test: the lookup is made anyway, so the result has to be
  // checked before it is used.
  template <class Screen>
  Screen* shown(const char* name) {
    // The order inside the condition matters: the screen is dereferenced only after IsActiveUI has
    // said that it is there.
    EXPECT_TRUE(until([name] {
      return lobby().IsActiveUI(name) && !lobby().GetActiveUI(name)->IsPlayAnimtion();
    })) << name;
    return lobby().GetActiveUI<Screen>(name);
  }
  // The event id goes into UIValue before the panel is switched, so that it is already in place
  // when the panel starts.
  template <class Panel>
  Panel* enter(int32_t event, ePANELTYPE panel, const char* name) {
    UIValue::Instance()->SetValue<EParamType::EventID>(event);
    lobby().SetPanelType(panel);
    return shown<Panel>(name);
  }
  // Gives null for an index past the rows that exist, so that a test stops at its ASSERT and not
  // at a read out of range. ListItem holds the rows that were built, which can be fewer than
  // TotalItemCount says.
  template <class Slot>
  static Slot* rowOf(const FList& list, size_t index) {
    return index < list.ListItem().size() ? list.ListItem()[index].mGameObject->get<Slot>() : nullptr;
  }
  // Waits for the popup to be gone as well; otherwise the next draw could find the old one still
  // active and take it for its own. A failed ASSERT leaves this helper, not the test that called
  // it.
  void seeRewards() {
    auto* rewards = shown<FComponent>("RewardListPopup");
    ASSERT_TRUE(rewards);
    rewards->OnClickClose();
    ASSERT_TRUE(until([] { return !lobby().IsActiveUI("RewardListPopup"); }));
  }
  // The account keeps one remaining count for each kind of reward, so the content of the box is
  // their sum: {1, 4, 20} gives 25.
  static int32_t leftIn(int32_t event) {
    const auto& left = account().GetEventSetData(event)->RewardItemCount;
    return std::accumulate(left.begin(), left.end(), 0);
  }
};

// Takes a box through a refused draw, a single draw, draws of up to ten and the reset that brings
// the next box.
TEST_F(EventScreens, ABoxIsEmptiedAndTheNextOneComes) {
  ASSERT_TRUE(goHome());
  auto* boxes = enter<UIEventmodeStoryResetGachaPanel>(kRiver, ePANELTYPE::EVENT_STORY_GACHA,
                                                       "EventmodeStoryResetGachaPanel");
  ASSERT_TRUE(boxes);
  // Both are taken before the first draw, because the later checks measure the distance from this
  // start.
  const int32_t all = leftIn(kRiver), price = CurrentGameConfig().EvtResetGachaReqCnt;
  const int32_t coins = account().GetItemIDCount(Rows().FindEventSet(kRiver)->EventItemID1);
  // The coins must cover the whole box, or the loop below would stop for want of coins. A box of
  // 30 things at 5 coins each needs more than 150.
  ASSERT_GT(coins, all * price);
  EXPECT_EQ(boxes->kMultiGachaCnt->text(), "10");

  // The refusal has to be planned before the button is pressed. It is spent on that one request:
  // the same press after the answer goes through.
  server.world.troubles.emplace(GlobalC2S::Common::ReqEventRewardTake, Trouble::Refuse);
  boxes->OnClick_OnceGachaBtn();
  ASSERT_TRUE(until(isAsked));
  answer();
  EXPECT_EQ(leftIn(kRiver), all) << "what is refused costs nothing";

  boxes->OnClick_OnceGachaBtn();
  seeRewards();
  EXPECT_EQ(leftIn(kRiver), all - 1);
  // Draws ten at a time and the rest at the end: 24 things go as 10, 10 and 4. The ASSERT on a
  // falling count keeps the loop from running forever when a draw takes nothing.
  while (leftIn(kRiver) > 0) {
    const int32_t before = leftIn(kRiver);
    boxes->OnEventGacha(std::min(before, 10));
    seeRewards();
    ASSERT_LT(leftIn(kRiver), before);
  }
  // Neither the refused draw nor the larger ones change the price: the box has cost its number of
  // things times the price of one.
  EXPECT_EQ(account().GetItemIDCount(Rows().FindEventSet(kRiver)->EventItemID1), coins - all * price);
  // Inactive while the box is empty, and active again below once the next box is full: the reset
  // is bound to an empty box.
  EXPECT_FALSE(boxes->kDisResetBtn->activeSelf());

  boxes->OnClick_resetBtn();
  // Things in the box again are the sign that the reset has been answered; step and label are read
  // after that.
  ASSERT_TRUE(until([] { return leftIn(kRiver) > 0; }));
  EXPECT_EQ(account().GetEventSetData(kRiver)->RewardStep, 2);
  EXPECT_EQ(boxes->kcountLabel->text(), "2");
  EXPECT_TRUE(boxes->kDisResetBtn->activeSelf());
}

TEST_F(EventScreens, ATradedThingTellsItsStory) {
  ASSERT_TRUE(goHome());
  auto* main = enter<FComponent>(kMarket, ePANELTYPE::EVENT_CHANGE_MAIN, "EventmodeExchangeMainPanel");
  ASSERT_TRUE(main);
  // Shows the popup and looks the row up on every call, so that no row is kept from before the
  // trade.
  const auto story = [this](size_t index) {
    lobby().ShowUI("EventmodeExchangeStoryPopup");
    auto* stories = shown<UIEventmodeExchangeStoryPopup>("EventmodeExchangeStoryPopup");
    return rowOf<UIEventmodeExchangeStoryListSlot>(*stories->EventmodeExchangeStoryListInstance, index);
  };
  ASSERT_TRUE(story(0));
  EXPECT_FALSE(story(0)->IsOpen());
  // Hidden before the trade, so that the next call of story opens it with the state after it.
  lobby().HideUI("EventmodeExchangeStoryPopup");

  auto* trade =
      enter<UIEventmodeExchangePanel>(kMarket, ePANELTYPE::EVENT_CHANGE_REWARD, "EventmodeExchangePanel");
  ASSERT_TRUE(trade);
  // The slot is looked up anew for each use, since a trade may renew the list under a kept
  // pointer.
  const auto offer = [trade](size_t index) {
    return rowOf<UIEventExchangeRewardListSlot>(*trade->EventExchangeRewardListInstance, index);
  };
  ASSERT_TRUE(offer(0)->CanExchange());
  offer(0)->OnClick_ExchangeBtn();
  seeRewards();
  EXPECT_FALSE(offer(0)->CanExchange()) << "there was only one";
  EXPECT_TRUE(offer(0)->kComplete->activeSelf());
  // One finished offer must not close its neighbour.
  EXPECT_TRUE(offer(1)->CanExchange());

  // The main panel has to be active again first; otherwise the check below that it gives way to
  // the story would prove nothing.
  ASSERT_TRUE(enter<FComponent>(kMarket, ePANELTYPE::EVENT_CHANGE_MAIN, "EventmodeExchangeMainPanel"));
  EXPECT_FALSE(story(1)->IsOpen());
  ASSERT_TRUE(story(0)->IsOpen());
  story(0)->OnClick_Slot();
  EXPECT_FALSE(lobby().IsActiveUI("EventmodeExchangeMainPanel"));
  // The player is left at once if it has already come up; the way back to the main panel is
  // expected in either case.
  if (auto* novel = lobby().GetActiveUI<StoryPlayer>("StroyPopup")) novel->OnClick_ExitBtn();
  EXPECT_TRUE(shown<FComponent>("EventmodeExchangeMainPanel"));
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("EventmodeExchangeStoryPopup"); }));

  // The return belongs to the one story started above. With the panel hidden by hand, the next end
  // of a story must not bring it back.
  lobby().HideUI("EventmodeExchangeMainPanel", false);
  ScenarioMgr::Instance()->OnPopupEnd(false);
  EXPECT_FALSE(lobby().IsActiveUI("EventmodeExchangeMainPanel")) << "another story has ended";
}

// Of five events, 1 and 3 still run, 2 can no longer be played but hasn't ended, 4 hasn't begun
// and 5 is over. That leaves the rows 3, 2, 1: the first two share the latest end, and 3 can be
// played longer.
TEST_F(EventScreens, ListsWhatIsOpenTheLongestFirst) {
  ASSERT_TRUE(beginAtHome());
  // A copy is filled and then put into the account, so the loaded table itself stays as it was.
  const auto table = CopyOf(*account().GameTable);
  // The end of play comes before the end of the event here, but after it in the initializer, which
  // has to follow the order of the struct's fields. Swapping two of these strings would still
  // compile.
  const auto event = [](int32_t id, const char* begin, const char* playEnd, const char* end) {
    return GameTable::EventSet::Param{
        .EventID = id, .EventType = 1, .StartTime = begin, .EndTime = end, .PlayCloseTime = playEnd};
  };
  table->EventSets.fill(
      {event(1, "2001010100", "2097010100", "2097010100"), event(2, "2001010100", "2002010100", "2098010100"),
       event(3, "2001010100", "2098010100", "2098010100"), event(4, "2098010100", "2099010100", "2099010100"),
       event(5, "2001010100", "2002010100", "2002010100")});
  account().GameTable = table;
  account().EventSetDataList.clear();
  // Event 3 is entered with three steps and must still give a single row: seven records, five
  // events, three rows.
  for (const auto& [id, step] : {std::pair(1, 1), {2, 1}, {3, 1}, {3, 2}, {3, 3}, {4, 1}, {5, 1}})
    account().EventSetDataList.push_back(std::make_shared<EventSetData>(id, step));

  lobby().ShowUI("EventModePopup");
  auto* popup = shown<UIEventModePopup>("EventModePopup");
  ASSERT_TRUE(popup);
  const FList& list = *popup->EventModeSetListInstance;
  EXPECT_EQ(list.TotalItemCount(), 3);
  EXPECT_FALSE(popup->kNoneObj->activeSelf());
  const FLocalizeString& texts = *FLocalizeString::Instance();
  constexpr int32_t kRuns = 1310, kOnlyRewards = 1311;
  for (const auto& [row, state] : {std::pair(0, kRuns), {1, kOnlyRewards}, {2, kRuns}}) {
    const auto* slot = rowOf<UIEventModeList_SlotSlot>(list, static_cast<size_t>(row));
    ASSERT_TRUE(slot);
    EXPECT_EQ(slot->kstateLabel->text(), texts.GetText(state)) << row;
    EXPECT_EQ(slot->kEventOffSpr->object()->activeSelf(), state == kOnlyRewards) << row;
  }
}

// The first stages of all chapters are open, and each leads to a harder one.
TEST_F(EventScreens, DifficultiesOpenWithWhatWasWon) {
  ASSERT_TRUE(beginAtHome());
  account().StageClearList.clear();
  // Writes straight into the client's list; the server isn't asked.
  const auto win = [](int32_t stage) {
    account().StageClearList.push_back(std::make_shared<StageClearData>(stage));
  };
  const auto hardest = [](int32_t chapter) {
    return UIEventmodeExchangeStagePanel::GetMaximumDifficulty(chapter, kMarket);
  };
  EXPECT_EQ(hardest(1), 1);
  win(451);
  win(452);
  // Two wins lift chapter 1 from 1 to 3 and leave chapter 2 at 1. An unknown chapter falls back to
  // 1 as well, not to 0.
  EXPECT_EQ(hardest(1), 3) << "the second one leads there";
  EXPECT_EQ(hardest(2), 1);
  EXPECT_EQ(hardest(9), 1) << "no such chapter";

  UIValue::Instance()->SetValue<EParamType::EventStagePopupType>(0);
  UIValue::Instance()->SetValue<EParamType::EventStageID>(401);
  auto* stages =
      enter<UIEventmodeStoryStagePanel>(kRiver, ePANELTYPE::EVENT_STORY_STAGE, "EventmodeStoryStagePanel");
  ASSERT_TRUE(stages);
  // The wins above counted for kMarket. In kRiver nothing is won yet, so the panel starts with the
  // easiest difficulty and the second stage is closed.
  EXPECT_EQ(stages->Difficulty(), 1);
  EXPECT_TRUE(stages->kStoryUnitList[0]->IsActive());
  EXPECT_FALSE(stages->kStoryUnitList[1]->IsActive());
  EXPECT_FALSE(stages->BtnBonusStage->activeSelf());
}

TEST_F(EventScreens, RulesAreLeafedThrough) {
  ASSERT_TRUE(beginAtHome());
  using enum UIEventRulePopup::eRulePopupType;
  // The arena and favor rules belong to no event and are opened with the id 0.
  for (const auto& [type, event] :
       {std::pair(EVENT_RULE, kRiver), {EVENT_RULE, kMarket}, {ARENA_RULE, 0}, {FAVOR_RULE, 0}}) {
    UIValue::Instance()->SetValue<EParamType::RulePopupType>(toNumber(type));
    UIValue::Instance()->SetValue<EParamType::EventID>(event);
    lobby().ShowUI("EventRulePopup");
    auto* rules = shown<UIEventRulePopup>("EventRulePopup");
    ASSERT_TRUE(rules);
    // Pages count from 0, and both arrows wrap: left from 0 leads to 2, right from 2 back to 0.
    rules->OnClick_Arrow_LBtn();
    EXPECT_EQ(rules->Page(), 2) << "before the first page comes the last";
    rules->OnClick_Arrow_RBtn();
    EXPECT_EQ(rules->Page(), 0);
    rules->OnClickClose();
    // Without this wait the next round could get the popup that is still closing, with the rules
    // of the round before.
    ASSERT_TRUE(until([] { return !lobby().IsActiveUI("EventRulePopup"); }));
  }
}

}  // namespace
