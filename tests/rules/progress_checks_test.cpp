/*
 * Checks when a facility can be built, raised or completed, and how far an achievement has come,
 * against table rows and player data that the tests fill in themselves. The facility test is one
 * long story in which later answers rest on what earlier lines left behind, so its steps can't be
 * reordered. The achievement test starts each case with a fresh record instead.
 */
#include "rules/progress_checks.h"

#include "state/times.h"
#include "support/rules.h"

using namespace GameSupport;

class ProgressChecks : public RulesTest {};

TEST_F(ProgressChecks, letFacilitiesBeBuiltAndRaised) {
  FacilityData facility;
  facility.TableData = table->FindFacility(1);
  auto& type = row(table->Facilitys, 1);
  type.FacilityOpenUserRank = 5;
  type.MaxLevel = 2;
  type.LevelUpItemReq = 20;
  require(20, 0, 9, 1);
  hold(9, 1);
  store().UserData->Level = 4;
  EXPECT_FALSE(IsFacilityActive(facility));
  store().UserData->Level = 5;
  EXPECT_TRUE(IsFacilityActive(facility));
  // IsFacilityActive asks about building: with a level it turns false, though user level 5 still
  // suffices.
  facility.Level = 1;
  EXPECT_FALSE(IsFacilityActive(facility));
  EXPECT_FALSE(IsFacilityLevelUp(facility)) << "no such step";
  // The row is found by group 20 and the facility's present level, so the step from 1 to 2 needs a
  // row for level 1.
  require(20, 1, 9, 1);
  EXPECT_TRUE(IsFacilityLevelUp(facility));
  facility.Level = 2;
  EXPECT_FALSE(IsFacilityLevelUp(facility));

  // A time that is exactly now counts as over, but without Stats that isn't enough.
  facility.RemainTime = GetCurrentServerTime();
  EXPECT_FALSE(IsFacilityComplete(facility)) << "it does nothing";
  facility.Stats = 1;
  EXPECT_TRUE(IsFacilityComplete(facility));
  facility.RemainTime = GetCurrentServerTime() + TimeSpan::fromSeconds(1);
  EXPECT_FALSE(IsFacilityComplete(facility));
}

TEST_F(ProgressChecks, countAchievements) {
  const Shared<CharData> hero = addChar(1, 7);
  hero->Level = 30;
  hero->Grade = 3;
  store().UserData->Level = 12;
  store().StageClearList = {std::make_shared<StageClearData>(50)};
  // Value 9 is what remains when nothing better is known: character 8 isn't owned, so its level is
  // given as 9. Progress isn't cut at the goal, as 30 of 20 shows.
  const struct {
    const char* type;
    int32_t index, now, max;
  } cases[] = {{"AM_Other", 0, 9, 20},          {"AM_Adv_StoryClear", 50, 1, 1},
               {"AM_Adv_StoryClear", 51, 0, 1}, {"AM_Gro_UserRank", 0, 12, 20},
               {"AM_Gro_CharLv", 7, 30, 20},    {"AM_Gro_CharLv", 8, 9, 20},
               {"AM_Gro_CharGrade", 7, 3, 20}};
  for (const auto& [type, index, now, max] : cases) {
    AchieveData achieve;
    achieve.Value = 9;
    achieve.TableData = table->FindAchieve(1);
    auto& target = row(table->Achieves, 1);
    target.AchieveType = type;
    target.AchieveIndex = index;
    target.AchieveValue = 20;
    int32_t nowValue = 0, maxValue = 0;
    GetAchievementNowMaxValue(achieve, nowValue, maxValue);
    EXPECT_EQ(std::pair(nowValue, maxValue), std::pair(now, max)) << type << " " << index;
    EXPECT_EQ(IsAchievementComplete(achieve), now >= max) << type << " " << index;
    achieve.bTotalComplete = true;
    EXPECT_FALSE(IsAchievementComplete(achieve));
  }
}
