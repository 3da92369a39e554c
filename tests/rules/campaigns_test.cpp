/*
 * Checks which campaigns and missions run at the current server time, and how progress leads from
 * one mission of a group to the next. Two helpers put entries into the store's server data, and
 * the rules then search those lists. By default an entry starts and ends at the same moment, so
 * the clock must not move between adding it and checking it.
 */
#include "rules/campaigns.h"

#include "engine/time/clock.h"
#include "support/rules.h"

using namespace GameSupport;

class Campaigns : public RulesTest {
 protected:
  Shared<GuerrillaCampData> announce(const char* type, int32_t condition, int32_t from = 0, int32_t to = 0) {
    auto& campaign =
        store().ServerData->GuerrillaCampList.emplace_back(std::make_shared<GuerrillaCampData>());
    campaign->Type = type;
    campaign->Condition = condition;
    campaign->StartDate = GetCurrentServerTime().addSeconds(from);
    campaign->EndDate = GetCurrentServerTime().addSeconds(to);
    // This copies the pointer, so it stays valid when later entries make the list grow.
    return campaign;
  }
  Shared<GuerrillaMissionData> addMission(const char* type, int32_t group, int32_t order) {
    auto& mission =
        store().ServerData->GuerrillaMissionList.emplace_back(std::make_shared<GuerrillaMissionData>());
    mission->Type = type;
    mission->GroupID = group;
    mission->GroupOrder = order;
    mission->Count = 5;
    mission->StartDate = mission->EndDate = GetCurrentServerTime();
    return mission;
  }
};

TEST_F(Campaigns, runFromTheirFirstToTheirLastMoment) {
  EXPECT_TRUE(IsGuerrillaCampaign(*announce("GC_Stage_Multiple", 0)));
  EXPECT_FALSE(IsGuerrillaCampaign(*announce("GC_Stage_Multiple", 0, 1, 2)));
  EXPECT_FALSE(IsGuerrillaCampaign(*announce("GC_Stage_Multiple", 0, -2, -1)));
  // This type doesn't count as a campaign here, even at a time when it runs.
  EXPECT_FALSE(IsGuerrillaCampaign(*announce("GC_WeeklyMissionSet_Assign", 0)));

  using enum eGuerrillaCampaignType;
  announce("GC_StageClear_APRateDown", 2);
  announce("GC_StageClear_APRateDown", 3, 1, 2);
  // Condition 0 fits the 3 asked for below and wins over the exact match after it, because the
  // first fitting entry is taken. The two before it fail, one by its condition, the other by its
  // start.
  const auto first = announce("GC_StageClear_APRateDown", 0);
  announce("GC_StageClear_APRateDown", 3);
  EXPECT_EQ(GetOnGuerrillaCampaignType(GC_StageClear_APRateDown, 3), first);
  EXPECT_EQ(GetOnGuerrillaCampaignType(GC_Arena_CoinRateUP, 3), nullptr);
  EXPECT_EQ(GetGuerrillaCampaignType("GC_Stage_Multiple"), GC_Stage_Multiple);
  EXPECT_EQ(GetGuerrillaCampaignType("gc_stage_multiple"), None);
  EXPECT_EQ(GetGuerrillaCampaignSprName("GC_Upgrade_PriceRateDown"), "ico_CampaignText6");
  EXPECT_EQ(GetGuerrillaCampaignSprName("Other"), "");
}

TEST_F(Campaigns, showTheMissionsOfTheStepReached) {
  const auto passed = addMission("GM_Upgrade_Cnt", 1, 1), next = addMission("GM_Upgrade_Cnt", 1, 2);
  const auto hidden = addMission("GM_LoginBonus", 2, 1);
  EXPECT_TRUE(IsGuerrillaMission(*passed)) << "nothing done yet";
  EXPECT_FALSE(IsGuerrillaMissionComplete(*passed));

  auto& progress = store().GllaMissionList.emplace_back(std::make_shared<GllaMissionData>());
  progress->GroupID = 1;
  // At step 2 the mission of order 1 is neither shown nor complete, even with a full count, since
  // the count belongs to the current step.
  progress->Step = 2;
  progress->Count = 4;
  EXPECT_FALSE(IsGuerrillaMission(*passed));
  EXPECT_TRUE(IsGuerrillaMission(*next));
  EXPECT_FALSE(IsGuerrillaMissionComplete(*next));
  progress->Count = 5;
  EXPECT_FALSE(IsGuerrillaMissionComplete(*passed));
  EXPECT_TRUE(IsGuerrillaMissionComplete(*next));
  EXPECT_FALSE(IsGuerrillaMission(*hidden));
  EXPECT_TRUE(IsGuerrillaMission(*hidden, true));

  SharedList<GuerrillaMissionData> found;
  // Both searches append to the list they are given. That is why it still has 3 entries after the
  // clock moves on: the last search adds nothing and removes nothing.
  GetGuerrillaMissionListWithTimeByGroupId(found, 1);
  GetGuerrillaMissionListWithTimeByType(found, "GM_LoginBonus");
  EXPECT_EQ(found, (SharedList<GuerrillaMissionData>{passed, next, hidden}));
  clock::advance(TimeSpan::fromSeconds(1));
  GetGuerrillaMissionListWithTimeByGroupId(found, 1);
  EXPECT_EQ(found.size(), 3u) << "they are over";
  EXPECT_TRUE(IsGuerrillaMissionComplete(*next)) << "but the reward waits";
}
