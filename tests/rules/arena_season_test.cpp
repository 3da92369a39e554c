// The arena's calendar, grades, teams and what badges save.

#include "rules/arena_season.h"

#include "engine/time/clock.h"
#include "rules/arena_power.h"
#include "rules/arena_teams.h"
#include "support/rules.h"
#include "support/shown_screens.h"
#include "support/texts.h"

namespace {

using namespace GameSupport;
using enum eArenaState;

// The tests change the player's record in place and then ask the rules, so what one case leaves
// behind is still there for the next.
class ArenaSeason : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    store().netFlag = false;
    config->ArenaEndDay = 0;
    config->ArenaEndTime = 22;
    config->ArenaEndResultHour = 2;
    table->ArenaGrades.fill({{.GradeID = 11, .Grade = 1, .ReqScore = 100},
                             {.GradeID = 12, .Grade = 2, .ReqScore = 500},
                             {.GradeID = 13, .Grade = 3, .ReqScore = 900}});
  }
  ::UserBattleData& record() { return *store().UserBattleData; }
  static void setNow(DateTime local) { clock::setManual(local); }
};

TEST_F(ArenaSeason, EndsOnceAWeekIsSettledAndBeginsAnew) {
  const DateTime end(2026, 12, 27, 22);  // a Sunday
  struct Case {
    DateTime now, end;
    eArenaState state;
  };
  record().Now_RewardDate = end;
  const DateTime next = end.addDays(7);
  // The moment of the end already belongs to COMBINE, which lasts 2 hours, until midnight. Then
  // the current end jumps 7 days ahead while Now_RewardDate still names the week just over, and
  // the state is REWARD.
  for (const Case& c : {Case{{2026, 12, 21, 0}, end, PLAYING},
                        {{2026, 12, 27, 21, 59, 59}, end, PLAYING},
                        {{2026, 12, 27, 22}, end, COMBINE},
                        {{2026, 12, 27, 23, 59, 59}, end, COMBINE},
                        {{2026, 12, 28, 0}, next, REWARD}}) {
    SCOPED_TRACE(toText(c.now));
    setNow(c.now);
    EXPECT_EQ(GetCurrentWeekArenaEndTime(), c.end);
    EXPECT_EQ(ArenaPlayFlag(), c.state);
  }
  // The clock still stands at the last case, which gave REWARD, so the change to COMBINE comes
  // from the server's state alone.
  store().ServerData->ArenaState = 1;
  EXPECT_EQ(ArenaPlayFlag(), COMBINE) << "whatever the record says";
}

TEST_F(ArenaSeason, MissionsEndWithTheWeek) {
  config->WeeklyResetTime = 4;
  const DateTime wednesday(2026, 12, 23), sunday(2026, 12, 27);
  struct Case {
    int32_t resetDay;
    DateTime now, end;
  };
  // Day 0 is Sunday. An hour before the reset the end is still on the same day; at exactly 4:00
  // the next week has begun, and the end lies 7 days on.
  for (const Case& c : {Case{0, wednesday.addHours(20), sunday.addHours(4)},
                        {0, sunday.addHours(3), sunday.addHours(4)},
                        {0, sunday.addHours(4), sunday.addDays(7).addHours(4)},
                        {1, wednesday, sunday.addDays(1).addHours(4)},
                        {2, wednesday, sunday.addDays(2).addHours(4)}}) {
    config->WeeklyResetDay = c.resetDay;
    setNow(c.now);
    EXPECT_EQ(GetCuttentWeekEndTime(), c.end) << toText(c.now) << " to " << c.resetDay;
  }
}

TEST_F(ArenaSeason, AScoreReachesAGrade) {
  struct Case {
    int32_t score, id, grade;
  };
  // The highest ReqScore that the score reaches decides: 899 passes 500 but not 900, so it is
  // grade 2. Below the first row both answers are 0.
  for (const Case& c : {Case{99, 0, 0}, {100, 11, 1}, {899, 12, 2}, {5000, 13, 3}}) {
    EXPECT_EQ(GetArenaGradeWithNowPoint(c.score, eArenaGradeFlag::GRADE_ID), c.id);
    EXPECT_EQ(GetArenaGradeWithNowPoint(c.score, eArenaGradeFlag::GRADE), c.grade);
  }
  EXPECT_EQ(GetArenaGradeWithNowPoint(5000, eArenaGradeFlag::NONE), 0);
}

TEST_F(ArenaSeason, RewardsGoByRankAndElseByGrade) {
  table->ArenaRewards.fill({{.RewardOrder = 1, .RewardType = 1, .RewardValue = 10, .RewardGroupID = 1},
                            {.RewardOrder = 2, .RewardType = 1, .RewardValue = 100, .RewardGroupID = 2},
                            {.RewardOrder = 3, .RewardType = 2, .RewardValue = 12, .RewardGroupID = 3}});
  record().Now_GradeId = 12;
  // Rows of type 1 reach down to the rank in RewardValue: 57 misses 10 but falls within 100. Rank
  // 0 goes by the grade id, while rank 101 gets no reward although the grade would match.
  const std::pair<int32_t, int32_t> cases[] = {{0, 3}, {10, 1}, {57, 2}, {101, 0}};
  for (const auto& [rank, group] : cases) {
    record().SR_Rank = rank;
    const auto* reward = GetSeasonReward();
    EXPECT_EQ(reward ? reward->RewardGroupID : 0, group) << rank;
  }
}

TEST_F(ArenaSeason, APromotionShowsWhatWasPlayed) {
  using enum eArenaGradeUpFlag;
  config->ArenaPromotionCnt = 3;
  // 3 matches less 1 remaining makes 2 played, and 1 win leaves 1 loss. The counts don't tell the
  // order of play, so the win is simply listed first.
  record().Now_PromotionRemainCnt = 1;
  record().Now_PromotionWinCnt = 1;
  EXPECT_EQ(IsArenaGradeUpWinLoseFlags(), (std::vector{WIN, LOSE, NONE}));
}

TEST_F(ArenaSeason, TeamsFillFromTheLastPlace) {
  const OpenTexts texts({{3161, "last"}, {3162, "gap"}});
  std::vector<std::string>& told = ShownScreens::Begin()->toasts;
  using Team = std::vector<int64_t>;
  // Empty places may only come before the members. An empty last place is refused with one text, a
  // gap between members with the other.
  const std::pair<Team, std::string> cases[] = {{{}, "last"},    {{1, 2, 0}, "last"}, {{1, 0, 3}, "gap"},
                                                {{0, 0, 3}, ""}, {{0, 2, 3}, ""},     {{1, 2, 3}, ""}};
  for (const auto& [team, refusal] : cases) {
    told.clear();
    store().TeamcharList = team;
    EXPECT_EQ(ArenaTeamCheckFlag(), refusal.empty());
    EXPECT_EQ(told, refusal.empty() ? std::vector<std::string>() : std::vector{refusal});
  }
  store().TowercharList.clear();
  store().ArenaTowerFriendContainer->Add(2, 50);
  EXPECT_TRUE(ArenaTowerTeamCheckFlag()) << "whom a friend lent counts";
}

TEST_F(ArenaSeason, MembersComeGoAndChangePlaces) {
  using Team = std::vector<int64_t>;
  store().TeamcharList = {1, 2};
  // Every call starts from the stored {1, 2}, read as {1, 2, 0}, because the new order is returned
  // but not stored. Here 2 goes to place 0, and 1 gets the place it left.
  EXPECT_EQ(ArenaCharChange(2, 0), (Team{2, 1, 0}));
  EXPECT_EQ(ArenaCharChange(1, 2), (Team{0, 2, 1}));
  // 1 already stands at place 0, so choosing that place again takes it out.
  EXPECT_EQ(ArenaCharChange(1, 0), (Team{0, 2, 0}));
  EXPECT_EQ(ArenaCharChange(3, 1), (Team{1, 3, 0}));
}

TEST_F(ArenaSeason, BadgesMakeCoinsCheaper) {
  config->ArenaCoinBuffPrice = 5000;
  // The index is the number of badges that share the option: one badge gets no bonus, two get
  // their sum once more.
  config->BadgeSetAddRate = {0, 0, 1, 1};
  auto& saves = row(table->BadgeOpts, 3);
  saves.EffectType = "BadgeOpt_CoinCostdown";
  saves.IncEffectValue = 10;
  EXPECT_EQ(GetArenaCoinBuffPrice(), 5000);
  for (int32_t slot = 0; slot < 2; ++slot) {
    BadgeData& badge = *store().BadgeList.emplace_back(std::make_shared<BadgeData>());
    badge.PosKind = toNumber(eContentsPosKind::ARENA);
    badge.PosSlotNum = slot;
    badge.OptID[0] = 3;
    badge.OptVal[0] = 4;
    badge.Level = 1;
    // 5 points of 1 % alone; two that share the option double each other.
    EXPECT_EQ(GetArenaCoinBuffPrice(), slot == 0 ? 4750 : 4000);
  }
  // The badges are placed for the arena, so the same option is worth nothing in the tower.
  EXPECT_EQ(
      GetEquipBadgeTotalValue(store().BadgeList, eBadgeOptType::CoinCostdown, eContentsPosKind::ARENA_TOWER),
      0);
}

}  // namespace
