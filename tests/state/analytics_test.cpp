/*
 * Checks that the first steps of a new player are logged in order and once each. The listener
 * writes event names into the fixture's vector by reference, so TearDown removes it first.
 */
#include "state/analytics.h"

#include "core/platform/Analytics.h"
#include "support/game_fixture.h"

using namespace GameSupport;

class FirstSteps : public GameTest {
 protected:
  struct Listener : Analytics {
    explicit Listener(std::vector<std::string>& events) : events(events) {}
    void LogEvent(const std::string& name, const std::vector<Parameter>&) override { events.push_back(name); }
    std::vector<std::string>& events;
  };
  void SetUp() override {
    GameTest::SetUp();
    Analytics::Use(std::make_unique<Listener>(events));
  }
  void TearDown() override {
    Analytics::Use(nullptr);
    GameTest::TearDown();
  }
  std::vector<std::string> events;
};

TEST_F(FirstSteps, areToldOnceUntilThePlayerLeavesTheRoad) {
  using enum eAnalyticsLogType;
  // The first Login comes before RUN and is dropped, as are the repeats. Skipping the tutorial
  // ends the road, so Clear and the last RUN log nothing.
  for (const auto step : {Login, RUN, RUN, Login, Login, _1_1_Start, _1_1_Tutorial_Skip, _1_1_Clear, RUN})
    SendAnalyticsLogEvent(step);
  EXPECT_EQ(events, (std::vector<std::string>{"T_RUN", "T_Login", "T_1_1_Start", "T_1_1_Tutorial_Skip"}));
}
