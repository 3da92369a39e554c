/*
 * Tests the records that arrive with the server's data: announcements, mails, rewards and cleared
 * stages. Lists of announcements are rebuilt from each packet, whereas a stage's finished missions
 * only accumulate. Rewards and stages look up their table rows, so IDs without a row are part of
 * the cases. Sorting stages depends on a static direction shared by all of them.
 */
#include "engine/store/settings.h"
#include "support/account.h"

class ServerRecords : public AccountTest {
 protected:
  ServerData& server() { return *store().ServerData; }
};

TEST_F(ServerRecords, countTheLoginBonusesDayInTheServersTime) {
  server().ServerTimeGap = 9 * 3600;
  // This date is already in the server's time and must not be shifted. The result is the next
  // midnight, 29 February in a leap year; eight hours more would lead to 1 March.
  store().UserData->LoginBonusRecentDate = DateTime(2028, 2, 28, 17, 30);
  server().SetPktData({});
  EXPECT_EQ(server().DayRemainTime, DateTime(2028, 2, 29));
  store().UserData->LoginBonusRecentDate = DateTime(2030, 6, 1, 0, 5);
  server().SetDayRemainTime();
  EXPECT_EQ(server().DayRemainTime, DateTime(2030, 6, 2));
}

TEST_F(ServerRecords, areAnnouncedAnewEachTime) {
  PktInfoUserReflash tables;
  tables.banner_.infos_.resize(2);
  tables.campaign_.infos_.resize(1);
  tables.sale_.infos_.resize(3);
  tables.sale_.infos_[2].TableID = 7;
  server().SetPktData(tables);
  // Shares ownership of a banner, which has to outlive the list it came from.
  const Shared<BannerData> kept = server().BannerList[1];
  server().Version = 1;
  server().SaveData();

  // An empty packet clears the lists in memory, while the settings keep what was saved before.
  server().SetPktData({});
  EXPECT_TRUE(server().BannerList.empty());
  EXPECT_EQ(kept->BannerType, 0) << "a screen may still show it";

  // Two banners were saved, and two are loaded however large the count claims to be. A negative
  // count gives an empty list, although one campaign was saved.
  settings::setInt("ServerData_BannerCount", 1'000'000'000);
  settings::setInt("ServerData_GuerrillaCampCount", -4);
  ServerData copy;
  copy.LoadData();
  EXPECT_EQ(copy.Version, 1);
  EXPECT_EQ(copy.BannerList.size(), 2u);
  EXPECT_TRUE(copy.GuerrillaCampList.empty());
  ASSERT_EQ(copy.StoreSaleList.size(), 3u);
  EXPECT_EQ(copy.StoreSaleList[2]->TableID, 7);
}

TEST_F(ServerRecords, giveMailsWithoutATextAZero) {
  server().ServerTimeGap = 9 * 3600;
  PktInfoMail::Piece piece;
  // Not a known type, so the mail is treated as a plain message. Without an end time its remaining
  // time is none.
  piece.typeID_ = 99;
  MailData mail;
  mail.SetPktData(piece);
  EXPECT_EQ(mail.MailTypeValue, "0");
  EXPECT_EQ(mail.MailType, eMailType::Message);
  EXPECT_TRUE(mail.RemainTime.isNone());
  piece.typeValue_ = "Hello";
  piece.endTime_.time_ = 20300602'000000'000;
  mail.SetPktData(piece);
  mail.SaveData(1);
  MailData copy;
  copy.LoadData(1);
  EXPECT_EQ(copy.MailTypeValue, "Hello");
  EXPECT_EQ(copy.RemainTime, DateTime(2030, 6, 1, 16));
}

TEST_F(ServerRecords, gradeRewardsByTheirTables) {
  row(table->Weapons, 3).Grade = 4;
  row(table->Items, 3).Grade = 2;
  // Weapons and items take the grade of their row, and a card without a row has none. Lobby themes
  // get a fixed grade, and goods have no grade.
  const std::tuple<eREWARDTYPE, int32_t, eGRADE> cases[] = {{eREWARDTYPE::WEAPON, 3, eGRADE::GRADE_UR},
                                                            {eREWARDTYPE::ITEM, 3, eGRADE::GRADE_R},
                                                            {eREWARDTYPE::CARD, 999, eGRADE::GRADE_NONE},
                                                            {eREWARDTYPE::LOBBYTHEME, 3, eGRADE::GRADE_N},
                                                            {eREWARDTYPE::GOODS, 3, eGRADE::GRADE_NONE}};
  for (const auto& [type, index, grade] : cases)
    EXPECT_EQ(RewardData(toNumber(type), index, 1).eGrade, grade) << enumName(type);
}

TEST_F(ServerRecords, rememberWhichMissionsOfAStageAreDone) {
  auto& stage = row(table->Stages, 40);
  stage.Mission_00 = 11;
  // Stands for no mission: its flag is ignored, its entry stays 0, and the stage is complete with
  // the one real mission done.
  stage.Mission_01 = -1;
  PktInfoStageClear::Piece piece;
  piece.tableID_ = 40;
  StageClearData data;
  data.SetPktData(piece);
  EXPECT_FALSE(data.IsClearAll());
  piece.rewardFlag_ = 0b111;
  data.SetPktData(piece);
  piece.rewardFlag_ = 0;  // nothing is ever taken back
  data.SetPktData(piece);
  EXPECT_EQ(data.Mission, (std::array<int32_t, 3>{11, 0, 0}));
  EXPECT_EQ(data.GetMissionCount(), 1);
  EXPECT_TRUE(data.IsClearAll());
  data.SaveData(2);
  StageClearData copy;
  copy.LoadData(2);
  EXPECT_TRUE(copy.IsClearAll());
  EXPECT_EQ(copy.TableData, data.TableData);

  piece.tableID_ = 999;  // unknown to this version
  // Without a table row there are no missions to match the flags with, so none of them counts.
  piece.rewardFlag_ = 0b111;
  StageClearData unknown;
  unknown.SetPktData(piece);
  EXPECT_EQ(unknown.GetClearCount(), 0);
}

TEST_F(ServerRecords, sortStagesEitherWay) {
  std::vector<StageClearData> stages{StageClearData(5), StageClearData(9), StageClearData(7)};
  // True puts the highest ID first, false the lowest.
  for (const auto& [sortUp, order] : {std::pair(true, "9 7 5 "), {false, "5 7 9 "}}) {
    StageClearData::SortUp = sortUp;
    std::stable_sort(stages.begin(), stages.end(), [](const auto& a, const auto& b) {
      return StageClearData::CompareFuncStageID(a, b) < 0;
    });
    std::string ids;
    for (const StageClearData& stage : stages) ids += fillIn("{0} ", stage.TableID);
    EXPECT_EQ(ids, order);
  }
  // The direction is static, so it would otherwise carry over into later tests.
  StageClearData::SortUp = true;
}
