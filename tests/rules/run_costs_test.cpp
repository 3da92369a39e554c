#include "rules/run_costs.h"

#include "core/enums/stages.h"
#include "support/rules.h"

namespace {

class RunCosts : public RulesTest {
 protected:
  void announce(const char* type, int32_t value) {
    auto& campaign =
        store().ServerData->GuerrillaCampList.emplace_back(std::make_shared<GuerrillaCampData>());
    campaign->Type = type;
    campaign->EffectValue = value;
    campaign->StartDate = GameSupport::GetCurrentServerTime().addSeconds(-1);
    campaign->EndDate = GameSupport::GetCurrentServerTime().addSeconds(1000);
  }
};

TEST_F(RunCosts, AreReducedOnSomeDaysAndByCampaigns) {
  const GameTable::Stage::Param story{.StageType = toNumber(eSTAGETYPE::STAGE_MAIN_STORY)};
  const GameTable::Stage::Param timeAttack{.StageType = toNumber(eSTAGETYPE::STAGE_TIMEATTACK)};
  const GameTable::Stage::Param today{.StageType = toNumber(eSTAGETYPE::STAGE_DAILY), .TypeValue = 127};
  const GameTable::Stage::Param never{.StageType = toNumber(eSTAGETYPE::STAGE_DAILY), .TypeValue = 0};
  const auto cost = [](const auto& stage, int32_t tickets) {
    const GameSupport::RunCost cost = GameSupport::GetReducedCost(stage, tickets);
    return format("{0}{1}", cost.tickets, cost.isReduced ? " reduced" : "");
  };
  EXPECT_EQ(cost(today, 15), "7 reduced");
  EXPECT_EQ(cost(never, 15), "15");
  announce("GC_StageClear_APRateDown", 10);
  EXPECT_EQ(cost(today, 15), "7 reduced");  // nothing is left of 0.7
  EXPECT_EQ(cost(timeAttack, 15), "15");
  // Whether the multiple comes before or after makes a difference.
  EXPECT_EQ(cost(story, 10 * 3), "27 reduced");
  EXPECT_EQ(3 * GameSupport::GetReducedCost(story, 10).tickets, 27);
  EXPECT_EQ(cost(story, 15 * 3), "41 reduced");
  EXPECT_EQ(3 * GameSupport::GetReducedCost(story, 15).tickets, 42);
}

}  // namespace
