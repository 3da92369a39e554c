// The steps of passes: which there are, and what can be done with them.

#include "rules/passes.h"

#include "engine/time/clock.h"
#include "support/rules.h"

using namespace GameSupport;
using enum ePassRewardState;

// The pass used here is of type 2, whose points are the player's level. Tests raise the level to
// reach steps and set Pass_NormalReward to mark what has been taken.
class Passes : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    auto& pass = row(table->PassSets, 2);
    pass.Type = 2;
    pass.EndTime = "2030060212";
    pass.N_RewardID = 100;
    pass.S_RewardID = 101;
    held = store().UserData->PassSetDataList.emplace_back(std::make_shared<PassSetData>());
    held->PassID = 2;
    // The rows are out of order and the two groups mixed on purpose, as the rules have to sort
    // them. 300 is too high for a step and has to be left out.
    std::vector<GameTable::Random::Param> rows;
    for (const auto& [group, value] : std::vector<std::pair<int32_t, int32_t>>{
             {101, 40}, {100, 30}, {100, 10}, {101, 20}, {100, 20}, {100, 300}})
      rows.push_back({.GroupID = group, .Value = value});
    table->Randoms.fill(std::move(rows));
  }
  static std::vector<int32_t> points(const PassTrack::Steps& steps) {
    std::vector<int32_t> values;
    for (const auto* step : steps) values.push_back(step->Value);
    return values;
  }
  static std::string road() {  // of each step its points, and N or S for what it brings
    std::string steps;
    for (const PassRewardData& step : GetPassSteps(ePassSystemType::Rank))
      steps += fillIn("{0}{1}{2} ", step.PassPoint, step.NormalRewardTableData ? "N" : "",
                      step.SpecialRewardTableData ? "S" : "");
    return steps;
  }
  Shared<PassSetData> held;
};

TEST_F(Passes, AreTakenFromTheLowestStepUp) {
  using Points = std::vector<int32_t>;
  store().UserData->Level = 30;
  held->Pass_NormalReward = 10;
  const PassTrack normal = GetPassTrack(ePassSystemType::Rank, false);
  // Level 30 reaches both 20 and 30, but 20 comes next and 30 has to wait for it.
  for (const auto& [point, state] : {std::pair(10, Reward_Complete), {20, Reward_Use}, {30, Reward_After}})
    EXPECT_EQ(normal.StateOf(point), state) << point;
  // Listed from the highest step down.
  EXPECT_EQ(points(normal.Waiting()), (Points{30, 20}));
  EXPECT_EQ(points(normal.UpTo(20)), Points{20});
  // Nothing is taken for a point that was already passed, lies between two steps or isn't a step
  // of the track.
  for (const int32_t refused : {0, 10, 25, 300}) EXPECT_EQ(points(normal.UpTo(refused)), Points()) << refused;

  EXPECT_EQ(GetPassTrack(ePassSystemType::Rank, true).NextPoint(), 0) << "it isn't held";
  held->PassBuyEndTime = GetCurrentServerTime().addDays(1);
  // The special track has steps at 20 and 40, and level 30 reaches the first.
  EXPECT_EQ(points(GetPassTrack(ePassSystemType::Rank, true).Waiting()), Points{20});
}

TEST_F(Passes, HaveOneRoadForBothTracksUntilTheyAreOver) {
  // 20 is a step of both tracks and appears once, with both rewards.
  EXPECT_EQ(road(), "10N 20NS 30N 40S ");
  store().UserData->Level = 30;
  EXPECT_TRUE(GetPassRewardFlag(2));
  // Moves the clock exactly to the end of the pass, which still counts as running. One second
  // later it is over, and its steps are gone although rewards were waiting.
  clock::advance(GetRemainTime(GetTimeWithString("2030060212")));
  EXPECT_FALSE(IsPassOver(ePassSystemType::Rank));
  clock::advance(TimeSpan::fromSeconds(1));
  EXPECT_TRUE(IsPassOver(ePassSystemType::Rank));
  EXPECT_EQ(road(), "");
  EXPECT_FALSE(GetPassRewardFlag(2)) << "nobody could take it";
}
