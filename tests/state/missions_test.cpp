/*
 * Feeds hand-built server packets into the mission records of an account and reads the resulting
 * fields back. Several tests apply packets twice to one record, because what matters is which
 * parts a later packet replaces and which it leaves. The weekly and campaign tests also go through
 * the settings, where a record is written or read under a slot number.
 */
#include "engine/store/settings.h"
#include "support/account.h"

class MissionRecords : public AccountTest {};

TEST_F(MissionRecords, ofADayTakeThePlaceOfTheSameDay) {
  DailyMissionData data;
  // Works on the one record captured by reference, so each call builds on the state that the calls
  // before it left.
  const auto apply = [&data](std::vector<std::array<int, 3>> days) {
    PktInfoMission::Daily daily;
    for (const auto& [group, day, rewards] : days) {
      auto& piece = daily.infos_.emplace_back();
      piece.groupID_ = group;
      piece.day_ = static_cast<uint8_t>(day);
      piece.rwdFlag_ = rewards;
    }
    data.ApplyPktData(daily);
    std::string text;
    for (const auto& held : data.Infos)
      text += fillIn("{0}.{1}:{2} ", held->GroupID, held->Day, held->RwdFlag);
    return text;
  };
  EXPECT_EQ(apply({{5, 2, 0}, {5, 3, 0}}), "5.2:0 5.3:0 ");
  // Group 5, day 2 is replaced where it stands, day 3 stays although the packet omits it, and the
  // unknown pair 6.2 goes to the end.
  EXPECT_EQ(apply({{5, 2, 7}, {6, 2, 1}}), "5.2:7 5.3:0 6.2:1 ");
  EXPECT_EQ(apply({}), "5.2:7 5.3:0 6.2:1 ");
}

TEST_F(MissionRecords, ofTheWeekAreSavedWithoutANumber) {
  WeekMissionData data;
  EXPECT_EQ(data.GetComplateCount(), 7);
  PktInfoMission::Weekly weekly;
  weekly.comInfo_.resetTime_.time_ = 20300603'000000'000;
  // Two of the seven counters are zero, hence the completed count of 2 below. 0xFFFFFFFF must
  // survive the settings' signed integers: it is stored as -1 and loads as the same unsigned
  // value.
  weekly.condiVal_ = {3, 0, 0xFFFFFFFF, 1, 1, 1, 0};
  weekly.rewardFlag_ = 0x202;
  data.SetPktData(weekly);
  data.SaveData();
  EXPECT_EQ(settings::getInt("WeeklyMisstionData_fMissionRemainCntSlot_2"), -1);
  WeekMissionData copy;
  copy.LoadData();
  EXPECT_EQ(copy.fMissionRemainCntSlot, weekly.condiVal_);
  EXPECT_EQ(copy.fMissionRewardFlag, 0x202u);
  EXPECT_EQ(copy.fWeekMissionResetDate, DateTime(2030, 6, 3, 1));
  EXPECT_EQ(copy.GetComplateCount(), 2);
}

TEST_F(MissionRecords, ofAnAchievementEndWithItsLastStep) {
  std::vector<GameTable::Achieve::Param> steps(3);
  for (int32_t i = 0; i < 3; ++i) {
    steps[i].GroupID = 3;
    steps[i].GroupOrder = i + 1;
  }
  table->Achieves.fill(steps);
  // Order asked for, order of the row found, completion. Order 4 is one past the last step, so the
  // record keeps row 3 and is complete; order 5 is complete without a row.
  const std::tuple<int32_t, int32_t, bool> cases[] = {
      {2, 2, false}, {3, 3, false}, {4, 3, true}, {5, 0, true}};
  for (const auto& [order, rowOrder, isComplete] : cases) {
    const AchieveData data(3, order, 0);
    EXPECT_EQ(data.TableData ? data.TableData->GroupOrder : 0, rowOrder) << order;
    EXPECT_EQ(data.bTotalComplete, isComplete) << order;
  }
}

TEST_F(MissionRecords, ofCampaignsKeepTheFlagOfTheLoginBonus) {
  GllaMissionData data{.LoginBonusDisplayFlag = true};
  PktInfoMission::Guerrilla::Piece piece;
  piece.step_ = 2;
  data.SetPktData(piece);
  EXPECT_TRUE(data.LoginBonusDisplayFlag);

  GuerrillaCampData campaign;
  campaign.Condition = 4;
  campaign.Type = "GC_Upgrade_ExpRateUP";
  campaign.Name = 5;
  campaign.EndDate = DateTime(2030, 1, 1);
  // With nothing stored, Condition and Type keep their current values, while Name falls back to 0
  // and EndDate to none.
  campaign.LoadData(9);  // never saved
  EXPECT_EQ(campaign.Condition, 4);
  EXPECT_EQ(campaign.Type, "GC_Upgrade_ExpRateUP");
  EXPECT_EQ(campaign.Name, 0);
  EXPECT_TRUE(campaign.EndDate.isNone());
}

TEST_F(MissionRecords, rankTheFactionsOncePerRanking) {
  InfluenceRankData data;
  PktInfoRankInfluence ranking;
  ranking.lastUpTM_.time_ = 20300601'000000'000;
  ranking.infos_.resize(2);
  data.SetPktData(ranking);
  ranking.infos_.resize(5);
  // The time stamp is unchanged, so these five entries are ignored; one tick more and they are
  // taken.
  data.SetPktData(ranking);
  EXPECT_EQ(data.Infos.size(), 2u);
  ++ranking.lastUpTM_.time_;
  data.SetPktData(ranking);
  EXPECT_EQ(data.Infos.size(), 5u);
}
