// Missions of the week, and events with new missions every day, with the program's own content and a server.

#include "lobby/missions/UIMissionListSlot.h"
#include "lobby/missions/events/UIUserWelcomeEventPopup.h"
#include "lobby/missions/weekly/UIWeeklyMissionPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "requests/answers.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Claims rewards in the popup of weekly missions and in the one for welcome events. Progress is
// made on the server's account first and then handed to the client, with SetPktData or tellDays,
// because the server decides on a claim by its own record. Each claim that succeeds opens a popup
// of rewards that has to be closed before the test goes on. Both tests also have a claim refused
// and then repeat it.
class MissionScreens : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UIMainPanel& home() { return *lobby().GetUI<UIMainPanel>("MainPanel"); }
  // The server's record of the player who is logged in, found by the client's UUID. It can be used
  // only after goHome, since at() throws for an unknown account.
  Account& known() { return *server.world.accounts.at(static_cast<uint64_t>(account().UserData->UUID)); }

  // The result of the wait isn't looked at, so a screen that never opened shows up in the pointer,
  // which callers check.
  template <class Screen>
  Screen* shown(const char* name) {
    until([name] { return lobby().IsActiveUI(name); });
    frames(30);
    return lobby().GetActiveUI<Screen>(name);
  }
  // Returns false if the rewards never appeared, so asserting it also proves that the claim went
  // through.
  bool closeRewards(const char* name) {
    auto* rewards = shown<FComponent>(name);
    if (rewards) rewards->OnClickClose();
    frames(30);
    return rewards != nullptr;
  }
  template <class Slot>
  static Slot& rowAt(const FList& list, size_t place) {
    return *list.ListItem()[place].mGameObject->get<Slot>();
  }
  // Calls the handler of the server's notice directly with a copy, so the client has the new days
  // when this returns.
  void tellDays(const PktInfoMission::Daily& days) {
    RecvNotiUpdateDailyMission(std::make_shared<PktInfoMission::Daily>(days));
  }
};

TEST_F(MissionScreens, ARefusedRewardOfTheWeekCanBeTakenAgain) {
  ASSERT_TRUE(goHome());
  home().OnClick_WeeklyMission();
  auto* week = shown<UIWeeklyMissionPopup>("WeeklyMissionPopup");
  ASSERT_TRUE(week);
  // Neither button may send anything while no mission is done.
  week->OnClick_ComplateAllreciveBtn();
  week->OnClick_ComplateReward(1);
  EXPECT_TRUE(week->kAllreciveDisSpr->activeSelf()) << "nothing is done, so nothing was asked for";

  // CountMission changes just the server's record. The client learns of it from SetPktData, and
  // the open popup from Renewal.
  CountMission(known(), eMISSIONTYPE::WM_Con_SptUpgrade, 100);
  CountMission(known(), eMISSIONTYPE::WM_Con_GemUpgrade, 100);
  account().WeekMissionData->SetPktData(known().mission_.weekly_);
  week->Renewal();
  auto& cards = rowAt<UIMissionListSlot>(*week->MissionListInstance, 1);
  ASSERT_TRUE(cards.kReciveBtn->activeSelf());
  server.world.troubles.emplace(GlobalC2S::Common::ReqRewardWeekMission, Trouble::Refuse);
  cards.OnClick_ReciveBtn();
  frames(60);
  // A refusal may bring up a question, which has to be answered before the screen can be used
  // again.
  if (isAsked()) answer();
  EXPECT_FALSE(lobby().IsActiveUI("RewardSpecialPopup"));
  EXPECT_EQ(week->kcountLabel->text(), "[FFC857]0[-]/7");

  // The refused mission is still open, so this takes it together with the other one. Two taken
  // missions unlock the first extra reward and leave the second locked.
  week->OnClick_ComplateAllreciveBtn();
  ASSERT_TRUE(closeRewards("RewardListPopup"));
  EXPECT_TRUE(cards.m_goComplate->activeSelf());
  EXPECT_FALSE(cards.kcountLabel->object()->activeSelf());
  EXPECT_TRUE(week->m_misstionCountRewards[0].m_goOn->activeSelf()) << "two were taken";
  EXPECT_TRUE(week->m_misstionCountRewards[1].m_goDis->activeSelf());
  // The argument counts from 1 and the list from 0, so this takes the reward at place 0.
  week->OnClick_ComplateReward(1);
  ASSERT_TRUE(closeRewards("RewardSpecialPopup"));
  EXPECT_TRUE(week->m_misstionCountRewards[0].m_goOff->activeSelf());
}

TEST_F(MissionScreens, AnEventRewardsMissionsDaysAndAllOfThem) {
  ASSERT_TRUE(goHome());
  home().OnClick_WelcomeEvent();
  auto* event = shown<UIUserWelcomeEventPopup>("UserWelcomeEventPopup");
  ASSERT_TRUE(event);
  ASSERT_TRUE(event->kEventSelectTab->object()->activeSelf());
  EXPECT_EQ(event->kUserWelcomeTopList->TotalItemCount(), 3) << "the latest event comes first";
  // The second event has seven days, and its chosen day has three missions.
  event->kEventSelectTab->OnClickTab(1);
  ASSERT_EQ(event->kUserWelcomeTopList->TotalItemCount(), 7);
  ASSERT_EQ(event->kUserWelcomeMissionList->TotalItemCount(), 3);

  // Looks the slot up anew at each call, so it also fits after another day is chosen.
  const auto mission = [&](size_t place) -> UIMissionListSlot& {
    return rowAt<UIMissionListSlot>(*event->kUserWelcomeMissionList, place);
  };
  const auto day = [&](size_t place) -> UIUserWelcomeTopListSlot& {
    return rowAt<UIUserWelcomeTopListSlot>(*event->kUserWelcomeTopList, place);
  };
  EXPECT_EQ(mission(0).kTitleLabel->text(), "Clear a story stage");
  EXPECT_FALSE(mission(0).kReciveBtn->activeSelf());
  tellDays(CountDailyMissions(known(), eMISSIONTYPE::WM_Con_MainStageClear, 1));
  ASSERT_TRUE(mission(0).kReciveBtn->activeSelf()) << "progress shows as soon as the server tells it";
  EXPECT_TRUE(rowAt<UIUserWelcomeLeftListSlot>(*event->kUserWelcomeLeftList, 0).NoticeSpr->activeSelf());
  server.world.troubles.emplace(GlobalC2S::Common::ReqRewardDailyMission, Trouble::Refuse);
  mission(0).OnClick_ReciveBtn();
  frames(60);
  if (isAsked()) answer();
  mission(0).OnClick_ReciveBtn();
  ASSERT_TRUE(closeRewards("RewardListPopup"));
  EXPECT_TRUE(mission(0).m_goComplate->activeSelf());

  using enum UIUserWelcomeTopListSlot::eState;
  EXPECT_EQ(day(0).State(), Common);
  // Together with the story stage these are all three missions of the day. Two of their rewards
  // are still untaken, and the reward for the day must not wait for them.
  for (const auto type : {eMISSIONTYPE::WM_Con_GachaGetItem, eMISSIONTYPE::WM_Con_DailyStageClear})
    tellDays(CountDailyMissions(known(), type, 1));
  ASSERT_EQ(day(0).State(), Recv_Enable) << "also while rewards of its missions wait";
  day(0).OnClick_Slot();
  ASSERT_TRUE(closeRewards("RewardListPopup"));
  EXPECT_EQ(day(0).State(), Recv_Complete);

  EXPECT_EQ(event->CompleteRewardSlot->State(), Common);
  // Sets bit 10, a value of 1024, in each day's flags on the server, and then tells the client.
  // Changing just one side would let the two disagree about the final claim.
  for (auto& piece : known().mission_.daily_.infos_) piece.rwdFlag_ |= 1u << 10;
  tellDays(known().mission_.daily_);
  ASSERT_EQ(event->CompleteRewardSlot->State(), Recv_Enable);
  event->CompleteRewardSlot->OnClick_Slot();
  ASSERT_TRUE(closeRewards("RewardListPopup"));
  EXPECT_EQ(event->CompleteRewardSlot->State(), Recv_Complete);

  // Opens the second day, which has two missions. They can be looked at, but their rewards are
  // greyed out.
  rowAt<UIUserWelcomeLeftListSlot>(*event->kUserWelcomeLeftList, 1).OnClick_Slot();
  EXPECT_EQ(event->kUserWelcomeMissionList->TotalItemCount(), 2);
  EXPECT_TRUE(mission(0).kRewardListSlot->kInactiveSpr->object()->activeSelf()) << "its day hasn't begun";

  // With no records left the event has nothing to show, so a renewal has to close the popup.
  account().DailyMissionData->Infos.clear();
  lobby().Renewal("UserWelcomeEventPopup");
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("UserWelcomeEventPopup"); }));
}

}  // namespace
