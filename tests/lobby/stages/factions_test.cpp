// The faction event with the program's own content: from the choice of a side to the rewards of the ranking.

#include "engine/time/clock.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/stages/faction/UIInfluenceMainPopup.h"
#include "lobby/stages/faction/UIInfluenceRankingPopup.h"
#include "lobby/stages/faction/UIInfluenceRewardPopup.h"
#include "lobby/stages/faction/UIInfluenceSelectionPopup.h"
#include "rules/missions.h"
#include "screens/MessagePopup.h"
#include "state/times.h"
#include "support/whole_program.h"

namespace {

// Plays the faction event from the button on the main panel: a side is chosen, finished missions
// bring items, the items reach targets, and the ranking pays out after the end. The helper join
// takes an account without a side through the choice and returns the main popup. What the player
// holds is read from the client's account, while the server's world is changed where a mission has
// to be done or a request refused. Handlers are called directly, so frames have to run between a
// press and the check of what it did.
class Factions : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // Needs an account that already holds mission data, as it does after goHome.
  static InfluenceMissionData& own() { return *account().InfluenceMissionData; }
  static int32_t spoons() { return account().GetItemIDCount(GameSupport::GetCurrentInfluenceEventItemID()); }

  // The result of the wait is dropped, so a screen that stays away is noticed by the caller's
  // check of the pointer. The 30 frames let the screen settle before its buttons are used.
  template <class Screen>
  Screen* shown(const char* name) {
    until([name] { return lobby().IsActiveUI(name); });
    frames(30);
    return lobby().GetActiveUI<Screen>(name);
  }
  // The wait fails if no question comes up. After the yes, 60 frames leave time for the request
  // and its answer.
  void agree() {
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(60);
  }
  void closeRewards() {
    auto* rewards = shown<FComponent>("RewardListPopup");
    ASSERT_TRUE(rewards);
    rewards->OnClickClose();
    frames(30);
  }
  // Works once for an account: when a side is already chosen, the button opens the main popup, the
  // wait for the choice runs out and the result is null.
  UIInfluenceMainPopup* join() {
    lobby().GetUI<UIMainPanel>("MainPanel")->OnClick_InfluencePopup();
    auto* choice = shown<UIInfluenceSelectionPopup>("InfluenceSelectionPopup");
    if (!choice) return nullptr;
    choice->OnClieck_RightInfluence();
    agree();
    return shown<UIInfluenceMainPopup>("InfluenceMainPopup");
  }
  // As if the player had done them; the server tells the client.
  void finishMissions(std::initializer_list<size_t> missions) {
    // The same account as the server knows it. Both copies are changed, since the client draws its
    // rows from one and the server keeps the other.
    auto& known = server.world.accounts.at(static_cast<uint64_t>(account().UserData->UUID))->mission_.influ_;
    // Val counts what is still to be done, so 0 means finished.
    for (const size_t mission : missions) own().Val[mission] = known.val_[mission] = 0;
    // The popup is already open and has to be told to draw its rows again.
    lobby().Renewal("InfluenceMainPopup");
  }
  // The place is a position on the screen, not the number of a mission. Rows change places when a
  // reward is taken, so the row is looked up again for each use.
  static UIInfluenceMissionListSlot* rowAt(UIInfluenceMainPopup& popup, size_t place) {
    return popup.InfluenceMissionList->ListItem()[place].mGameObject->get<UIInfluenceMissionListSlot>();
  }
};

TEST_F(Factions, ASideIsChosenOnce) {
  ASSERT_TRUE(goHome());
  lobby().GetUI<UIMainPanel>("MainPanel")->OnClick_InfluencePopup();
  auto* choice = shown<UIInfluenceSelectionPopup>("InfluenceSelectionPopup");
  ASSERT_TRUE(choice);
  server.world.troubles.emplace(LobbyC2S::Common::ReqInfluenceChoice, Trouble::Refuse);
  choice->OnClieck_RightInfluence();
  agree();
  // The refusal may bring a message, which has to be out of the way before the next press.
  if (isAsked()) answer();
  // The side stays 0, which stands for not chosen; the granted choice below makes it 2.
  EXPECT_EQ(own().InfluID, 0u);
  EXPECT_TRUE(lobby().IsActiveUI("InfluenceSelectionPopup")) << "a refused choice can be made again";

  choice->OnClieck_RightInfluence();
  agree();
  auto* event = shown<UIInfluenceMainPopup>("InfluenceMainPopup");
  ASSERT_TRUE(event);
  EXPECT_EQ(own().InfluID, 2u);
  EXPECT_FALSE(lobby().IsActiveUI("InfluenceSelectionPopup"));
  EXPECT_EQ(event->InfluenceGuages[0]->kTitle->text(), "Bread first");
  EXPECT_TRUE(event->InfluenceGuages[0]->kMeObj->activeSelf());
  EXPECT_EQ(event->InfluenceGuages[1]->kGuage->kTextLabel->text(), "48.5%");

  event->OnClickClose();
  frames(60);
  // The same button now goes by the chosen side: with 0 it led to the choice, with 2 it leads
  // straight to the event.
  lobby().GetUI<UIMainPanel>("MainPanel")->OnClick_InfluencePopup();
  EXPECT_TRUE(shown<UIInfluenceMainPopup>("InfluenceMainPopup")) << "there is nothing more to choose";
}

TEST_F(Factions, MissionsBringTheirThingsAndThoseReachTargets) {
  ASSERT_TRUE(goHome());
  UIInfluenceMainPopup* event = join();
  ASSERT_TRUE(event);
  EXPECT_TRUE(event->InfluenceInfoGuage->kAllReceiveDisable->activeSelf());
  finishMissions({2, 5});
  // A finished mission brings nothing until its reward is taken.
  EXPECT_EQ(spoons(), 0);
  // These are running totals: the first reward brings 5 and the second 20. The taken row gives up
  // the first place, so place 0 holds the next one that is ready.
  for (const int32_t expected : {5, 25}) {
    ASSERT_TRUE(rowAt(*event, 0)->ReceBtn->activeSelf()) << "what can be taken comes first";
    rowAt(*event, 0)->OnClick_ReceiveReward();
    closeRewards();
    EXPECT_EQ(spoons(), expected);
  }
  // One bit for each mission by its number: bits 2 and 5 make 4 + 32 = 36.
  EXPECT_EQ(own().RwdFlag, 1u << 2 | 1u << 5);
  EXPECT_FALSE(rowAt(*event, 0)->ReceBtn->activeSelf());

  EXPECT_TRUE(event->InfluenceInfoGuage->kAllReceiveEffect->activeSelf());
  auto marks = event->InfluenceInfoGuage->kGauge->kGaugeSpr->object()->getAllInChildren<UIGaugeRewardUnit>();
  ASSERT_EQ(marks.size(), 5u);
  marks[1]->OnClick();
  closeRewards();
  // The place of the mark in the gauge is also its bit: marks[1] sets bit 1.
  EXPECT_EQ(own().TgtRwdFlag, 1u << 1);
  server.world.troubles.emplace(LobbyC2S::Common::ReqInfluenceTgtRwd, Trouble::Refuse);
  event->MissionSetGuage->OnClick_AllReceive();
  frames(60);
  if (isAsked()) answer();
  // The refused request must leave the flags alone, and the same press must work right afterwards.
  EXPECT_EQ(own().TgtRwdFlag, 1u << 1);
  event->MissionSetGuage->OnClick_AllReceive();
  closeRewards();
  // Both kinds of target share one word. 0b111 << 15 sets bits 15 to 17, and bit 1 from before
  // stays: 229376 + 2 = 229378.
  EXPECT_EQ(own().TgtRwdFlag, 1u << 1 | 0b111u << 15) << "the three that the town has reached";
}

TEST_F(Factions, TheRankingRewardsThoseWhoStayedToTheEnd) {
  ASSERT_TRUE(goHome());
  UIInfluenceMainPopup* event = join();
  ASSERT_TRUE(event);
  event->OnClick_RankingUI();
  auto* ranking = shown<UIInfluenceRankingPopup>("InfluenceRankingPopup");
  ASSERT_TRUE(ranking);
  EXPECT_EQ(ranking->kRankingList->TotalItemCount(), 4);
  ranking->OnClickClose();
  frames(30);

  event->OnClick_RewardUI();
  auto* rewards = shown<UIInfluenceRewardPopup>("InfluenceRewardPopup");
  ASSERT_TRUE(rewards);
  // The third tier, fetched anew on each call because a renewal may rebuild the rows.
  const auto tier = [&] {
    return rewards->kRewardList->ListItem()[2].mGameObject->get<UIInfluenceRewardListSlot>();
  };
  EXPECT_EQ(tier()->kLeftLabel->text(), "No. 4–10");
  EXPECT_TRUE(tier()->kMeObj->activeSelf());
  EXPECT_FALSE(tier()->kReceiveObjObj->activeSelf()) << "the event still runs";

  const auto* row = Rows().FindInfluenceMissionSet(static_cast<int32_t>(own().GroupID));
  // Moves the clock to one hour past the end of the event: if the end is 5 hours away, it advances
  // by 6.
  clock::advance(GameSupport::GetTimeWithString(row->EndTime, true).addHours(1) - clock::utcNow());
  // The popup was drawn before the jump and has to be renewed to offer the reward.
  lobby().Renewal("InfluenceRewardPopup");
  EXPECT_TRUE(tier()->kReceiveObjObj->activeSelf());
  tier()->OnClick_Receive();
  closeRewards();
  // The ranking's reward is kept in the same word as the targets, in bit 30, clear of the bits
  // that those use in the test above.
  EXPECT_EQ(own().TgtRwdFlag, 1u << 30);
  EXPECT_LT(tier()->kReceiveBGSpr->color().b, 0.5f) << "it no longer asks to be pressed";
  lobby().Renewal("InfluenceMainPopup");
  EXPECT_TRUE(event->InfluenceMissionFinishSpr->activeSelf());
}

TEST_F(Factions, PlacesReadAsRanges) {
  ASSERT_TRUE(beginAtHome());
  GameTable::InfluenceRank::Param tier;
  // The start is the last place of the tier before, so a tier begins one later: start 1 and value
  // 3 read as 2–3, while start 0 and value 1 leave a single place. Type 2 is a share of all
  // players, where the start isn't shown and 100 has words of its own; an unknown type gives an
  // empty text.
  const auto read = [&](int32_t type, int32_t value, int32_t start) {
    tier.RewardType = type;
    tier.RewardValue = value;
    return UIInfluenceRewardListSlot::PlacesOf(tier, start);
  };
  EXPECT_EQ(read(1, 1, 0), "No. 1");
  EXPECT_EQ(read(1, 3, 1), "No. 2–3");
  EXPECT_EQ(read(2, 30, 10), "Top 30%");
  EXPECT_EQ(read(2, 100, 10), "Everybody else");
  EXPECT_EQ(read(3, 30, 10), "");
}

}  // namespace
