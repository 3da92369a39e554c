/*
 * Checks the rules that depend on the server's time and on what the player has done: weekly
 * missions, logins, events, factions and passes. The manual clock and ServerTimeGap together make
 * the server's time, and tests either set it or move it on by a second to stand just before and
 * after a limit. Whether such a limit still belongs to the period differs from rule to rule, so
 * the seconds in the expected values matter.
 */
#include "rules/missions.h"

#include "engine/time/clock.h"
#include "rules/passes.h"
#include "support/rules.h"

using namespace GameSupport;

// It is 21:00 at the server, 13:00 on the device.
class Missions : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    store().ServerData->ServerTimeGap = 9 * 3600;
  }
  void setServerTime(DateTime time) {
    // The clock runs nine hours behind the server, the same gap as in SetUp. Both have to be
    // changed together.
    clock::setManual(time - TimeSpan::fromHours(9), {TimeSpan::fromHours(1), {}});
  }
  Shared<PassSetData> addPass(int32_t id) {
    auto& pass = store().UserData->PassSetDataList.emplace_back(std::make_shared<PassSetData>());
    pass->PassID = id;
    pass->PassTableData = table->FindPassSet(id);
    // The type equals the id, so the number given to addPass also chooses how its points are
    // counted.
    row(table->PassSets, id).Type = id;
    row(table->PassSets, id).EndTime = "2099010100";
    row(table->PassSets, id).N_RewardID = 100;
    row(table->PassSets, id).S_RewardID = 101;
    return pass;
  }
  void setRewards(const std::vector<std::pair<int32_t, int32_t>>& groupsAndValues) {
    std::vector<GameTable::Random::Param> rows;
    for (const auto& [group, value] : groupsAndValues) rows.push_back({.GroupID = group, .Value = value});
    table->Randoms.fill(std::move(rows));
  }
};

TEST_F(Missions, ofTheWeekCountTheRewardsThatWait) {
  WeekMissionData& week = *store().WeekMissionData;
  // Bits 0 to 6 stand for the seven missions, bits 7 to 9 for three further rewards. With four
  // missions done and two taken, two wait along with one further reward, which makes 3. Bit 7
  // takes that one away.
  const struct {
    uint32_t taken;
    std::array<uint32_t, 7> left;
    int32_t waiting;
  } cases[] = {{0, {1, 1, 1, 1, 1, 1, 1}, 0},
               {0b11, {0, 0, 0, 0, 1, 1, 1}, 3},
               {0b10000011, {0, 0, 0, 0, 1, 1, 1}, 2},
               {0b1111111, {}, 3},
               {0b1111111111, {}, 0}};
  for (const auto& [taken, left, waiting] : cases) {
    week.fMissionRewardFlag = taken;
    week.fMissionRemainCntSlot = left;
    EXPECT_EQ(GetPossibleReciveMissionRewardCount(), waiting) << taken;
  }
  EXPECT_TRUE(IsComplateMissionRecive(1u << 31, 31));
  // Places outside 0 to 31 have to be refused before the shift, which C++ leaves undefined for
  // them.
  EXPECT_FALSE(IsComplateMissionRecive(~0u, 32));
  EXPECT_FALSE(IsComplateMissionRecive(~0u, -1));
  for (const auto& [name, type] :
       {std::pair("WM_CON_ITEMSELL", 7), {"wm_con_itemsell", 7}, {"_MAX_", 0}, {"", 0}})
    EXPECT_EQ(CompareMissionString(name), type) << name;
}

TEST_F(Missions, ofLoginsFollowTheServersDay) {
  store().UserData->LoginBonusRecentDate = DateTime(2030, 6, 1, 23, 59);
  setServerTime(DateTime(2030, 6, 1, 23, 59, 59));
  EXPECT_FALSE(IsPossibleLoginBonus());
  store().UserData->ListLoginEventInfo = {{.EndTime = DateTime(2030, 6, 2)}};
  // It is midnight at the server but 16:00 of the day before on the device, so a check by the
  // device's day would fail here. The login event still runs in the very second of its end.
  setServerTime(DateTime(2030, 6, 2));
  EXPECT_TRUE(IsPossibleLoginBonus());
  EXPECT_TRUE(HasLoginEvent());
  setServerTime(DateTime(2030, 6, 2, 0, 0, 1));
  EXPECT_FALSE(HasLoginEvent());
}

TEST_F(Missions, ofEventsHaveTheirPhases) {
  auto& event = row(table->EventSets, 5);
  event.StartTime = "2030060112";
  event.PlayCloseTime = "2030060212";
  event.EndTime = "2030060312";
  // Without an entry in EventSetDataList the player hasn't joined, and the state is 0 whatever the
  // time.
  EXPECT_EQ(GetJoinEventState(5), 0);
  store().EventSetDataList = {std::make_shared<EventSetData>(5)};
  // Start counts from the full hour, but the closing times run through their hour: 12 stands for
  // 12:59:59, and that second already belongs to the next phase.
  const std::pair<DateTime, int32_t> cases[] = {
      {DateTime(2030, 6, 1, 11, 59, 59), -1}, {DateTime(2030, 6, 1, 12), 2},
      {DateTime(2030, 6, 2, 12, 59, 58), 2},  {DateTime(2030, 6, 2, 12, 59, 59), 1},
      {DateTime(2030, 6, 3, 12, 59, 58), 1},  {DateTime(2030, 6, 3, 12, 59, 59), -2}};
  for (const auto& [time, state] : cases) {
    setServerTime(time);
    EXPECT_EQ(GetJoinEventState(5), state) << toText(time);
  }
}

TEST_F(Missions, ofFactionsKeepTheirRewardsLonger) {
  auto& event = row(table->InfluenceMissionSets, 3);
  event.StartTime = "2030060112";
  event.EndTime = "2030060212";
  event.RewardTime = "2030060312";
  event.EventItemID = 77;
  setServerTime(DateTime(2030, 6, 1, 12));
  EXPECT_EQ(GetCurrentInfluenceMissionSet(), &event);
  // Unlike with events, the last second still belongs to the period here.
  setServerTime(DateTime(2030, 6, 2, 12, 59, 59));
  EXPECT_EQ(GetCurrentInfluenceMissionSet(), &event);
  setServerTime(DateTime(2030, 6, 2, 13));
  EXPECT_EQ(GetCurrentInfluenceMissionSet(), nullptr);
  // The event item stays known until RewardTime has passed too, a day after the missions
  // themselves have ended.
  EXPECT_EQ(GetCurrentInfluenceEventItemID(), 77);
  setServerTime(DateTime(2030, 6, 3, 13));
  EXPECT_EQ(GetCurrentInfluenceEventItemID(), 0);
}

TEST_F(Missions, ofThePassRunWithIt) {
  auto& first = row(table->PassSets, 1);
  auto& second = row(table->PassSets, 2);
  first.StartTime = "2030060121";  // begins now: not yet running
  second.StartTime = "2030060120";
  first.EndTime = second.EndTime = "2030060221";
  EXPECT_EQ(GetActivePassMission(), 2);

  auto& mission = store().PassMissionData.emplace_back(std::make_shared<PassMissionData>());
  mission->PassID = 2;
  EXPECT_TRUE(GetPassMissionFlag());
  mission->PassMissionState = 1;
  EXPECT_FALSE(GetPassMissionFlag()) << "its reward was taken";
  mission->PassMissionState = 0;
  mission->PassMissionValue = 1;
  EXPECT_FALSE(GetPassMissionFlag()) << "it isn't done";
  // PassMissionValue is what is left to do, so 0 means done. With the state at 0 too, the reward
  // would wait if its pass were the active one.
  mission->PassMissionValue = 0;
  clock::advance(TimeSpan::fromSeconds(1));
  EXPECT_EQ(GetActivePassMission(), 1);
  EXPECT_FALSE(GetPassMissionFlag()) << "another pass runs";
}

TEST_F(Missions, givePassesTheirPoints) {
  setRewards({{100, 101}, {100, 102}, {101, 105}, {102, 109}, {100, 301}});
  EXPECT_EQ(GetPassMissionPoint(3), 0) << "the player has no such pass";
  const Shared<PassSetData> story = addPass(3);
  EXPECT_FALSE(GetPassRewardFlag(3));
  for (const int32_t stage : {101, 102, 109, 301})
    store().StageClearList.push_back(std::make_shared<StageClearData>(stage));
  // The points are the highest step among the cleared stages. 109 is in a group of no pass, and
  // stage 105 wasn't cleared.
  EXPECT_EQ(GetPassMissionPoint(3), 102) << "301 would be too high for a request";
  story->Pass_NormalReward = 101;
  EXPECT_TRUE(GetPassRewardFlag(3));
  // The last reached step is taken now, so nothing waits.
  story->Pass_NormalReward = 102;
  EXPECT_FALSE(GetPassRewardFlag(3));

  addPass(2);
  store().UserData->Level = 12;
  EXPECT_EQ(GetPassMissionPoint(2), 12);

  addPass(1);
  // Two of three missions have their reward taken: 2 * 30 = 60 points.
  for (const int32_t state : {0, 1, 1}) {
    auto& mission = store().PassMissionData.emplace_back(std::make_shared<PassMissionData>());
    mission->PassID = 1;
    mission->PassMissionState = state;
    mission->PassMissionTableData = table->FindPassMission(1);
  }
  row(table->PassMissions, 1).RewardPoint = 30;
  EXPECT_EQ(GetPassMissionPoint(1), 60);
}

TEST_F(Missions, openTheSpecialTrackWhileItIsHeld) {
  // The only step is on the special track, so the flag depends on the purchase alone.
  setRewards({{101, 10}});
  store().UserData->Level = 10;
  const Shared<PassSetData> pass = addPass(2);
  EXPECT_FALSE(GetPassRewardFlag(2));
  pass->PassBuyEndTime = GetCurrentServerTime().addSeconds(1);
  EXPECT_TRUE(GetPassRewardFlag(2));
  // The clock now stands exactly at PassBuyEndTime, and the track is already closed.
  clock::advance(TimeSpan::fromSeconds(1));
  EXPECT_FALSE(GetUseSPItem(2));
  EXPECT_FALSE(GetPassRewardFlag(2));
}
