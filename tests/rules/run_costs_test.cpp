/*
 * Checks how many tickets a run costs once weekdays and campaigns have lowered the price. The
 * helper puts the cost and the mark for a reduction into one text, so a single comparison covers
 * both.
 */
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
  using enum eSTAGETYPE;
  const auto cost = [](eSTAGETYPE type, int32_t days, int32_t tickets, int32_t runs = 1) {
    const GameSupport::RunCost cost =
        GameSupport::GetRunCost({.StageType = toNumber(type), .TypeValue = days, .Ticket = tickets}, runs);
    return fillIn("{0}{1}", cost.tickets, cost.isReduced ? " reduced" : "");
  };
  // The seven lowest bits are set, one for each day of the week, so the test doesn't depend on
  // today.
  constexpr int32_t kEveryDay = 127;
  // Half of 15 is 7.5, which is cut to 7.
  EXPECT_EQ(cost(STAGE_DAILY, kEveryDay, 15), "7 reduced");
  EXPECT_EQ(cost(STAGE_DAILY, 0, 15), "15");
  announce("GC_StageClear_APRateDown", 10);
  EXPECT_EQ(cost(STAGE_DAILY, kEveryDay, 15), "7 reduced");  // nothing is left of 0.7
  EXPECT_EQ(cost(STAGE_TIMEATTACK, 0, 15), "15");
  // Ten percent of 15 is 1.5, cut to 1 for each run: 3 times 14 is 42. Taking it from the sum of
  // 45 would give 41.
  EXPECT_EQ(cost(STAGE_MAIN_STORY, 0, 15, 3), "42 reduced");
}

}  // namespace
