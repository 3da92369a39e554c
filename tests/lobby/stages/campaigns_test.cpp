// What the server announces for some days, and what logins bring, with the program's own content.

#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/campaigns/UIDailyLoginBonusPopup.h"
#include "lobby/stages/campaigns/UIGuerrillaCampaignPopup.h"
#include "requests/stages.h"
#include "state/times.h"
#include "support/whole_program.h"

namespace {

class CampaignScreens : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }

  // The mission runs from yesterday to tomorrow, and its goal grows with its order: the second of
  // a group asks for 20. The returned reference is to the object behind the shared pointer, so it
  // stays valid when the list grows.
  static GuerrillaMissionData& announce(const char* type, int32_t group, int32_t order) {
    auto& mission =
        *account().ServerData->GuerrillaMissionList.emplace_back(std::make_shared<GuerrillaMissionData>());
    mission.Type = type;
    mission.GroupID = group;
    mission.GroupOrder = order;
    mission.Count = 10 * order;
    mission.StartDate = GameSupport::GetCurrentServerTime().addDays(-1);
    mission.EndDate = GameSupport::GetCurrentServerTime().addDays(1);
    mission.RewardType = toNumber(eREWARDTYPE::GOODS);
    mission.RewardIndex = toNumber(eGOODSTYPE::GOLD);
    mission.RewardValue = 100;
    return mission;
  }
  static GuerrillaCampData& campaign(const char* type, double days) {
    auto& campaign =
        *account().ServerData->GuerrillaCampList.emplace_back(std::make_shared<GuerrillaCampData>());
    campaign.Type = type;
    campaign.StartDate = GameSupport::GetCurrentServerTime().addDays(-1);
    campaign.EndDate = GameSupport::GetCurrentServerTime().addDays(days);
    return campaign;
  }
  // The step is the order of the mission the player has reached within the group, and the count is
  // measured against that mission's goal.
  static GllaMissionData& progress(int32_t group, int32_t count, int32_t step) {
    auto& progress = *account().GllaMissionList.emplace_back(std::make_shared<GllaMissionData>());
    progress.GroupID = group;
    progress.Count = count;
    progress.Step = step;
    return progress;
  }
  // Gives the popup some frames to open and fill its rows; the result is null if it is not
  // showing, so callers check it before using a row.
  UIGuerrillaCampaignPopup* openList() {
    lobby().ShowUI("GuerrillaCampaignPopup");
    frames(30);
    return lobby().GetActiveUI<UIGuerrillaCampaignPopup>("GuerrillaCampaignPopup");
  }
  static UIGuerrillaCampaignListSlot& rowAt(UIGuerrillaCampaignPopup& list, size_t index) {
    return *list.GuerrillaCampaignListInstance->ListItem()[index]
                .mGameObject->get<UIGuerrillaCampaignListSlot>();
  }
  static UIDailyLoginBonusPopup& board() {
    return *lobby().GetUI<UIDailyLoginBonusPopup>("DailyLoginBonusPopup");
  }
  // Returns the slots of the first board that is showing, or none if all of them are hidden.
  static std::vector<UIRewardListSlot*> days() {
    for (const auto& shown : board().kBoards)
      if (shown->activeSelf()) return shown->getAllInChildren<UIRewardListSlot>(true);
    return {};
  }
};

TEST_F(CampaignScreens, EachGroupOfMissionsShowsWhereThePlayerIs) {
  ASSERT_TRUE(beginAtHome());
  // Removes the missions that came with the content, so that the rows can be counted.
  account().ServerData->GuerrillaMissionList.clear();
  campaign("GC_StageClear_ExpRateUP", 2000);
  campaign("GC_WeeklyMissionSet_Assign", 2);
  announce("GM_LoginBonus", 5, 1);
  for (const int32_t group : {7, 8})
    for (const int32_t order : {1, 2, 3}) announce("GM_StageClear_Cnt", group, order);
  progress(7, 12, 2);
  UIGuerrillaCampaignPopup* list = openList();
  ASSERT_TRUE(list);
  // Only three rows come out of this: the stage campaign and one for each of groups 7 and 8. The
  // weekly assignment and the login mission do not belong in this list.
  ASSERT_EQ(list->GuerrillaCampaignListInstance->TotalItemCount(), 3);
  EXPECT_EQ(rowAt(*list, 0).kNotTimeLabel->text(), "For as long as the night lasts");
  // Group 8 has no progress and shows its first goal, 0/10. Group 7 is at step 2 with a count of
  // 12, so it shows 12/20 and offers nothing to claim yet.
  EXPECT_EQ(rowAt(*list, 1).kGaugeUnit->kTextLabel->text(), "0/10");
  EXPECT_EQ(rowAt(*list, 2).kGaugeUnit->kTextLabel->text(), "12/20");
  EXPECT_FALSE(rowAt(*list, 2).kGetBtn->activeSelf());

  rowAt(*list, 0).OnClick_NotWarpBtn();
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("StoryMainPanel"); }));
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("GuerrillaCampaignPopup"); }));
}

TEST_F(CampaignScreens, AMissionIsClaimedOnceAndTheNextOneFollows) {
  constexpr int32_t kStage = 1;
  // Announced before going home, so that the lobby already finds the campaigns when it opens.
  AnnounceCampaigns(server.world.announced, {2024, 3, 5});
  ASSERT_TRUE(goHome());
  const Request started = Send_ReqStageStart(kStage, account().GetMainCharUID(), 0, false, false, nullptr);
  // The start has to be answered before the end is sent. This one cleared stage is what fills the
  // mission to 1/1.
  ASSERT_TRUE(until([&] { return !started.IsPending(); }));
  const Request ended =
      Send_ReqStageEnd(kStage, account().GetMainCharUID(), 90'000, 5, 2, true, true, true, nullptr);
  ASSERT_TRUE(until([&] { return !ended.IsPending(); }));
  UIGuerrillaCampaignPopup* list = openList();
  ASSERT_TRUE(list);
  ASSERT_EQ(list->GuerrillaCampaignListInstance->TotalItemCount(), 4);
  ASSERT_EQ(rowAt(*list, 3).kGaugeUnit->kTextLabel->text(), "1/1");

  // The first claim is refused and the mission stays at 1/1. The second one succeeds and the next
  // mission of the group appears as 1/4. The third touch claims nothing, because 1 of 4 is not
  // enough.
  server.world.troubles.emplace(GlobalC2S::Common::ReqRewardGllaMission, Trouble::Refuse);
  for (const char* after : {"1/1", "1/4", "1/4"}) {
    rowAt(*list, 3).OnClick_Slot();
    frames(60);
    if (isAsked()) answer();
    EXPECT_EQ(rowAt(*list, 3).kGaugeUnit->kTextLabel->text(), after);
  }
}

TEST_F(CampaignScreens, TheArenaWaitsForItsRank) {
  ASSERT_TRUE(beginAtHome());
  campaign("GC_Arena_CoinRateUP", 2);
  // Level 1 is too low for the arena, so touching the campaign may only bring up a message and
  // must leave the player on the main panel.
  account().UserData->Level = 1;
  UIGuerrillaCampaignPopup* list = openList();
  ASSERT_TRUE(list);
  rowAt(*list, 0).OnClick_NotWarpBtn();
  frames(60);
  EXPECT_EQ(lobby().PanelType, ePANELTYPE::MAIN);
  EXPECT_TRUE(lobby().IsActiveUI("MessageToastPopup"));
}

TEST_F(CampaignScreens, ALoginStampsItsDay) {
  ASSERT_TRUE(arrive());
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("DailyLoginBonusPopup"); })) << "it comes by itself";
  board().OnClickClose();
  frames(60);

  // Today is the third day, which is index 2. The days before it are stamped at once, and its own
  // stamp falls only after a while.
  account().UserData->LoginBonusGroupCnt = 3;
  board().InitDailyLoginPopup();
  ASSERT_EQ(days().size(), 7u);
  EXPECT_TRUE(days()[1]->SprAttendance->object()->activeSelf());
  EXPECT_FALSE(days()[2]->SprAttendance->object()->activeSelf());
  frames(70);
  EXPECT_TRUE(days()[2]->SprAttendance->object()->activeSelf());
  EXPECT_FALSE(days()[3]->SprAttendance->object()->activeSelf());
  EXPECT_FALSE(board().kloginbonusLabel->object()->activeSelf());
  // The label shows up only when the stamping is finished. The first touch brings it forward, and
  // the second one closes the board.
  board().OnClick_BGBtn();
  EXPECT_TRUE(board().kloginbonusLabel->object()->activeSelf());
  EXPECT_TRUE(lobby().IsActiveUI("DailyLoginBonusPopup")) << "the first touch only hurries";
  board().OnClick_BGBtn();
  EXPECT_TRUE(until([] { return !lobby().IsActiveUI("DailyLoginBonusPopup"); }));

  // Without a touch the board comes to its end by itself and can then be closed.
  board().InitDailyLoginPopup();
  frames(190);
  EXPECT_TRUE(board().IsClickClose());
}

TEST_F(CampaignScreens, LoginMissionsTakeTheSmallestBoardWithRoom) {
  ASSERT_TRUE(beginAtHome());
  // Each pair is a number of missions and the cells of the board expected for it. Four missions
  // need the board of five, and twenty still get the largest, so only min(20, 15) = 15 days show.
  // The number of missions serves as the group id too, which keeps the rounds apart.
  for (const auto& [missions, cells] : {std::pair{3, 3}, {4, 5}, {7, 7}, {12, 15}, {20, 15}}) {
    for (int32_t day = 1; day <= missions; ++day) announce("GM_LoginBonus", missions, day);
    progress(missions, 2, 2);
    board().InitGuerrillaLoginPopup(missions);
    EXPECT_EQ(std::ssize(days()), std::min(missions, cells));
    EXPECT_EQ(days()[0]->object()->parent()->childCount(), static_cast<size_t>(cells));
  }
}

TEST_F(CampaignScreens, ALoginEventTellsMissedDays) {
  ASSERT_TRUE(beginAtHome());
  auto& events = account().UserData->ListLoginEventInfo;
  // In the first entry the lowest bit is day one, so 0b1011 means days 1, 2 and 4 were attended
  // and day 3 was missed, with day 4 as today.
  events = {{1, 0b1011, 4, {}}, {1, 0, 0, {}}, {99, 1, 1, {}}, {1, 1, 31, {}}};
  // -1 and 4 lie outside the list, entry 1 has no day yet, entry 2 names an event without content,
  // and entry 3 is at day 31, past the thirty that are shown. None of them may open the popup.
  for (const int32_t nothing : {-1, 1, 2, 3, 4}) {
    board().InitLoginEventPopup(nothing);
    EXPECT_FALSE(lobby().IsActiveUI("DailyLoginBonusPopup")) << nothing;
  }
  board().InitLoginEventPopup(0);
  frames(30);
  const auto& cells = board().ThirtyDaysItemSlotList->ListItem();
  ASSERT_GE(cells.size(), 30u);
  std::string marks;
  // Writes '+' for an attended day, '-' for a missed one and '.' for a day without a mark. Day 4
  // is still a '.' although its bit is set, because its stamp falls later.
  for (size_t i = 0; i < 5; ++i) {
    const auto* day = cells[i].mGameObject->get<UIRewardListSlot>();
    marks += day->SprAttendance->object()->activeSelf() ? '+'
             : day->SprAbsence->object()->activeSelf()  ? '-'
                                                        : '.';
  }
  EXPECT_EQ(marks, "++-..") << "today's stamp is still to fall";
  frames(60);
  EXPECT_TRUE(cells[3].mGameObject->get<UIRewardListSlot>()->SprAttendance->object()->activeSelf());
  EXPECT_TRUE(board().kEFF->activeSelf());
}

}  // namespace
