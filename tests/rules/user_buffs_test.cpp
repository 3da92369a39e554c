/*
 * Checks which of a player's buffs are at work: those that run for a time, those that favoured
 * characters in the lobby bring, and memberships. Buffs come from addBuff, whose last number is
 * the seconds until the end, so 0 or less means it is over. Counting the active ones also cleans
 * the list, so the order of the calls matters.
 */
#include "rules/user_buffs.h"

#include "support/rules.h"

using namespace GameSupport;

class UserBuffs : public RulesTest {};

TEST_F(UserBuffs, workUntilTheyEndAndOnlyTheFirstOfAType) {
  addBuff(1, eBuffEffectType::Buff_MaxAP, 10, 0);
  addBuff(2, eBuffEffectType::Buff_MaxAP, 10, 60);
  // The search stops at the first buff of the type. That one has ended, so the second isn't found
  // although it still runs.
  EXPECT_FALSE(IsActiveUserBuff(eBuffEffectType::Buff_MaxAP));
  EXPECT_EQ(GetUserBuffEffectData(2), store().UserBuffEffectData->BuffEffectDataList[1]);
  EXPECT_EQ(GetBuffEffectType(1), eBuffEffectType::NONE);
  EXPECT_EQ(GetBuffEffectType(2), eBuffEffectType::Buff_MaxAP);

  row(table->Buffs, 3).Condition = 7;
  addBuff(3, eBuffEffectType::Buff_CharExpAll, 10, 60);
  EXPECT_TRUE(IsActiveUserBuff(eBuffEffectType::Buff_CharExpAll, 7));
  EXPECT_FALSE(IsActiveUserBuff(eBuffEffectType::Buff_CharExpAll, 0));
  addBuff(4, eBuffEffectType::Buff_SkillSlot, 0, 60);
  EXPECT_TRUE(IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot, 7)) << "no condition is asked for";
}

TEST_F(UserBuffs, ofFavourCountForEachPlaceInTheLobby) {
  addChar(11, 3);
  row(table->Characters, 3).PreferenceBuff = 1;
  row(table->Buffs, 1).UseType = 1;
  // The end lies a minute back, yet the buff works: with UseType 1 it depends on who stands in the
  // lobby.
  addBuff(1, eBuffEffectType::Buff_MaxAP, 10, -60);
  store().UserData->ArrLobbyBgCharUid = {11, 0, 11, 99};
  // Character 11 stands in two places and counts 10 for each. The empty place and 99, who isn't
  // owned, add nothing.
  EXPECT_EQ(GetFavorBuffValue(eBuffEffectType::Buff_MaxAP), 20);
  EXPECT_EQ(GetFavorBuffValue(eBuffEffectType::Buff_BonusDrop), 0);
  EXPECT_EQ(GetActiveUserBuffEffect(), 1);
  store().UserData->ArrLobbyBgCharUid = {};
  EXPECT_EQ(GetActiveUserBuffEffect(), 0);
  EXPECT_EQ(store().UserBuffEffectData->BuffEffectDataList.size(), 1u) << "it may come back";
  // Counting leaves a favour buff in the list when nobody brings it; this call does remove it.
  RemoveTimeOverUserBuffEffect();
  EXPECT_TRUE(store().UserBuffEffectData->BuffEffectDataList.empty());
}

TEST_F(UserBuffs, areDroppedWhenTheyEnded) {
  addBuff(1, eBuffEffectType::Buff_MaxAP, 10, -1);
  // Two ended buffs stand next to each other, so a loop that skips an entry after removing one
  // would leave the second behind.
  addBuff(2, eBuffEffectType::Buff_MaxAP, 10, -1);
  const auto running = addBuff(3, eBuffEffectType::Buff_MaxAP, 10, 60);
  EXPECT_EQ(GetActiveUserBuffEffect(), 1);
  EXPECT_EQ(store().UserBuffEffectData->BuffEffectDataList, SharedList<BuffEffectData>{running});
}

TEST_F(UserBuffs, comeWithMemberships) {
  auto& membership = store().UserMonthlyData->MonthlyDataList.emplace_back(std::make_shared<MonthlyData>());
  membership->MonthlyTableID = 2;
  // An end that is exactly now is already over.
  membership->MonthlyEndTime = GetCurrentServerTime();
  EXPECT_FALSE(IsPremiumMonthlyFlag());
  membership->MonthlyEndTime = GetCurrentServerTime() + TimeSpan::fromSeconds(1);
  EXPECT_TRUE(IsPremiumMonthlyFlag());
  EXPECT_FALSE(IsHaveMonthlyData(1));
}
