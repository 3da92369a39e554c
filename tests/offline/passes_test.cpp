// Passes without a network.

#include "rules/passes.h"

#include "support/offline.h"

using Ids = IOfflineServer::Ids;

// Sets up one pass with a normal and a special reward track, sold in store row 3, and two missions
// worth 25 points each. The rows are in place before the login, so that it already meets the pass
// and its missions.
class OfflinePasses : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    row(table->PassSets, 1) = {.PassID = 1,
                               .EndTime = "2099010100",
                               .Type = 1,
                               .N_RewardID = 900,
                               .SendMailTypeID_N = 6,
                               .S_RewardID = 901,
                               .SendMailTypeID_S = 7,
                               .PassStoreID = 3};
    row(table->Stores, 3).ProductType = toNumber(eREWARDTYPE::PASS);
    row(table->Stores, 3).PurchaseType = toNumber(eREWARDTYPE::GOODS);
    row(table->Stores, 3).PurchaseValue = 4'000;
    std::vector<GameTable::Random::Param> steps;
    // Each step pays as much as the points it asks for, so the amount in a mail tells which step
    // sent it.
    for (const auto& [group, points] : {std::pair(900, 10), {900, 20}, {900, 40}, {901, 20}})
      steps.push_back({.GroupID = group,
                       .ProductType = toNumber(eREWARDTYPE::GOODS),
                       .ProductValue = points,
                       .Value = points});
    table->Randoms.fill(std::move(steps));
    // Mission 5 has begun and mission 6 is far in the future, so the clock of these tests has to
    // lie between the two dates.
    setMission(5, "2024010100", 3);
    setMission(6, "2090010100", 1);
    ask(&NetLocalSvr::Proc_Login);
    setGold(10'000);
  }
  void setMission(int32_t id, const char* begin, int32_t count) {
    row(table->PassMissions, id) = {.ID = id,
                                    .PassID = 1,
                                    .ActiveTime = begin,
                                    .MissionType = "wm_con_itemsell",
                                    .MissionValue = count,
                                    .RewardPoint = 25};
  }
  std::string mails() {  // type, step and amount of each that the pass sent
    std::string text;
    for (const auto& mail : store().MailList)
      if (mail->MailType == eMailType::Pass_N || mail->MailType == eMailType::Pass_S)
        text += fillIn("{0}:{1}*{2} ", mail->MailType, mail->MailTypeValue, mail->ProductValue);
    return text;
  }
  // Both arguments are the points of the step to claim up to; 0 leaves that track out.
  int32_t take(int32_t normal, int32_t special) {
    return ask(&NetLocalSvr::Proc_ReqRewardPass, 1, normal, special);
  }
};

TEST_F(OfflinePasses, MissionsBringPointsAndThoseBringMails) {
  server().SetClearMission(eMISSIONTYPE::WM_Con_ItemSell, 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardPassMission, Ids{5}), 1) << "one is left";
  // Only one was left, so 5 overshoots the goal, which still counts as reached.
  server().SetClearMission(eMISSIONTYPE::WM_Con_ItemSell, 5);
  // One mission that hasn't begun refuses the whole list. The next line proves that mission 5
  // wasn't paid on the way: there aren't even 10 points.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardPassMission, Ids{5, 6}), 1) << "the other hasn't begun";
  EXPECT_EQ(take(10, 0), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardPassMission, Ids{5}), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqRewardPassMission, Ids{5}), 1);

  EXPECT_EQ(take(40, 0), 1) << "25 points";
  // The normal half could be paid with 25 points, yet the call fails as a whole and sends no mail.
  EXPECT_EQ(take(20, 20), 1) << "the special pass isn't held";
  EXPECT_EQ(mails(), "");
  // Claiming step 20 also brings the skipped step 10, which is why two mails follow and step 10
  // can't be claimed later.
  EXPECT_EQ(take(20, 0), 0);
  EXPECT_EQ(take(20, 0), 1);
  restart();
  EXPECT_EQ(mails(), "Pass_N:10*10 Pass_N:20*20 ");
  EXPECT_EQ(take(10, 0), 1) << "also after a restart";

  const int64_t before = gold();
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 3, false, 1), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_Purchase, 3, false, 1), 1) << "it is held";
  EXPECT_EQ(gold(), before - 4'000);
  restart();
  // Claims don't spend points: the same 25 also open the special step.
  EXPECT_EQ(take(0, 20), 0);
  EXPECT_EQ(mails(), "Pass_N:10*10 Pass_N:20*20 Pass_S:20*20 ");
}

TEST_F(OfflinePasses, GetTheMissionsAndGoalsOfANewerTable) {
  server().SetClearMission(eMISSIONTYPE::WM_Con_ItemSell);
  // Saved by hand before the table grows, so that the restart meets old progress and new rows
  // together.
  server().SaveLocalData();
  auto rows = table->PassMissions.rows();
  rows.push_back({.ID = 1000, .PassID = 1, .MissionValue = 7});
  table->PassMissions.fill(std::move(rows));
  auto goals = table->Achieves.rows();
  goals.push_back({.GroupID = 1000, .GroupOrder = 1});
  table->Achieves.fill(std::move(goals));
  restart();
  EXPECT_TRUE(store().GetAchieveData(1000));
  const auto leftOf = [this](int32_t mission) {
    return firstOf(store().PassMissionData, &PassMissionData::PassMissionID, mission)->PassMissionValue;
  };
  // Old progress is kept, 3 less the one sold, while the new mission starts with its full count of
  // 7.
  EXPECT_EQ(leftOf(5), 2);
  EXPECT_EQ(leftOf(1000), 7);
}
