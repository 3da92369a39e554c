/*
 * Checks when a daily event is shown, when it has a reward to collect, which missions belong to a
 * day and which day it is. The fixture defines the event in the tables, while addDay gives the
 * player the days with their times, taken rewards and open missions. Times are set relative to the
 * network time, so the tests don't depend on the clock.
 */
#include "rules/daily_events.h"

#include "support/rules.h"

using namespace GameSupport;

// An event of two days with two missions each; the player's own days say when.
class DailyEvents : public RulesTest {
 protected:
  static constexpr int32_t kEvent = 5;
  // Bit 10 is the reward of a day and bit 11 the further one that only the first day has.
  static constexpr uint32_t kFirstDay = 0b1100'0000'0011, kLaterDay = 0b0100'0000'0011;  // all taken

  void SetUp() override {
    RulesTest::SetUp();
    row(table->DailyMissionSets, kEvent).EventTarget = toNumber(eEventTarget::COMEBACK);
    table->DailyMissions.fill({{.GroupID = kEvent, .Day = 1},
                               {.GroupID = kEvent, .Day = 1},
                               {.GroupID = kEvent, .Day = 2},
                               {.GroupID = kEvent, .Day = 2}});
  }
  // Hours are counted from now and may be negative. What is left is what each of two missions
  // still asks for, so 0 means done.
  void addDay(uint8_t day, int32_t fromHour, int32_t toHour, uint32_t taken, uint8_t left) {
    auto& piece = store().DailyMissionData->Infos.emplace_back(std::make_shared<DailyMissionData::Piece>());
    piece->GroupID = kEvent;
    piece->Day = day;
    piece->StartTime = store().GetNetworkTime().addSeconds(fromHour * 3600);
    piece->EndTime = store().GetNetworkTime().addSeconds(toHour * 3600);
    piece->RwdFlag = taken;
    piece->NoVal = {left, left};
  }
};

TEST_F(DailyEvents, areShownAsLongAsThereIsSomethingToGain) {
  EXPECT_EQ(GetWelcomeEventState(), eEventTarget::NONE);
  // While the event runs, it is shown until all is taken. Once it is over, only a reward that was
  // earned but not collected keeps it up; missions left undone don't. The first day's own reward
  // keeps it shown without counting as a reward to collect.
  const struct {
    const char* when;
    int32_t begin;  // hours from now
    uint32_t taken1, taken2;
    uint8_t left;  // to do in each mission
    bool isShown, hasReward;
  } cases[] = {{"to come", 1, 0, 0, 1, false, false},
               {"runs", -1, 0, 0, 1, true, false},
               {"runs and has rewards", -1, 0, 0, 0, true, true},
               {"all is taken", -1, kFirstDay, kLaterDay, 0, false, false},
               {"the first day's own reward is left", -1, kFirstDay & ~0x800u, kLaterDay, 0, true, false},
               {"over", -49, 0, 0, 1, false, false},
               {"over, all is taken", -49, kFirstDay, kLaterDay, 0, false, false},
               {"over, a day's reward is left", -49, kFirstDay, 3, 0, true, true}};
  for (const auto& c : cases) {
    store().DailyMissionData->Infos.clear();
    addDay(1, c.begin, c.begin + 24, c.taken1, c.left);
    addDay(2, c.begin + 24, c.begin + 48, c.taken2, c.left);
    EXPECT_EQ(HasDailyEventState(eEventTarget::COMEBACK), c.isShown) << c.when;
    EXPECT_EQ(HasDailyEventState(*table->FindDailyMissionSet(kEvent)), c.isShown) << c.when;
    EXPECT_EQ(IsValidDailyEventState(eEventTarget::COMEBACK), c.hasReward) << c.when;
    EXPECT_FALSE(HasDailyEventState(eEventTarget::WELCOME)) << c.when;
  }
  // The days of the last case are still in place: over, but with a reward left.
  EXPECT_EQ(GetWelcomeEventState(), eEventTarget::COMEBACK);
}

TEST_F(DailyEvents, skipMissionsThatADayHasNoPlaceFor) {
  // This replaces the rows from SetUp. Numbers 12 and -1 fall outside a day's places, and the last
  // row is of the other day.
  table->DailyMissions.fill({{.GroupID = kEvent, .Day = 1, .No = 12},
                             {.GroupID = kEvent, .Day = 1, .No = -1},
                             {.GroupID = kEvent, .Day = 1, .No = 9},
                             {.GroupID = kEvent, .Day = 2}});
  addDay(1, 0, 24, 0, 1);
  const auto missions = GetDailyMissions(*store().DailyMissionData->Infos.front());
  ASSERT_EQ(missions.size(), 1u);
  EXPECT_EQ(missions.front()->No, 9);
}

TEST_F(DailyEvents, knowTheirDay) {
  EXPECT_EQ(GetCurrentDailyEventDay(kEvent), -1);
  addDay(1, -30, -20, 0, 1);
  addDay(2, 20, 30, 0, 1);
  EXPECT_EQ(GetCurrentDailyEventDay(kEvent), 3) << "between two days";
  EXPECT_TRUE(GetCurrentDailyFlag(kEvent));
  store().DailyMissionData->Infos[1]->StartTime = store().GetNetworkTime();
  // A day that starts at this very moment already counts.
  EXPECT_EQ(GetCurrentDailyEventDay(kEvent), 2);
  EXPECT_FALSE(GetCurrentDailyFlag(kEvent + 1));
}
