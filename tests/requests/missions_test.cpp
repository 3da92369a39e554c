/*
 * Checks the requests for missions, login bonuses, passes and event rewards: the text they send,
 * and what answers and notices change in the store. Tests of answers first put records in the
 * store or rows in the tables, then pass a packet through answer and read the same records again.
 * Campaigns come from announce and depend on the clock, since a report of them is sent just while
 * they run. Notices are passed with kStillWaits, as they do not answer a request, and some of them
 * are also checked by the marks they leave in screens.
 */
#include "requests/missions.h"

#include "core/enums/campaigns.h"
#include "engine/time/clock.h"
#include "requests/NetSession.h"
#include "requests/answers.h"
#include "support/requests_fixture.h"

namespace {

class MissionRequests : public RequestsTest {
 protected:
  // One mission of the server's campaigns, which runs today.
  void announce(eGuerrillaMissionType type, int32_t group) {
    auto& mission =
        store().ServerData->GuerrillaMissionList.emplace_back(std::make_shared<GuerrillaMissionData>());
    // The type is kept as the name of the enumerator, not as its number.
    mission->Type = enumName(type);
    mission->GroupID = group;
    mission->StartDate = DateTime(2030, 6, 1);
    // The test in which nothing is left to report moves the clock past this date.
    mission->EndDate = DateTime(2030, 6, 2);
  }
};

// Two campaigns run, but the report has one entry: GM_MailReward is told as type 2, and
// GM_Upgrade_Cnt is left out.
TEST_F(MissionRequests, TellWhichRewardsAreTaken) {
  announce(eGuerrillaMissionType::GM_MailReward, 1);
  announce(eGuerrillaMissionType::GM_Upgrade_Cnt, 2);
  expectSent({
      {"ReqReflashLoginBonus", [&](auto& done) { return Send_ReqReflashLoginBonus(done); }},
      {"ReqRewardTakeAchieve tids=[5 6]",
       [&](auto& done) {
         return Send_ReqRewardTakeAchieve({5, 6}, done);
       }},
      {"ReqRewardDailyMission idxs={idxs={vals=[1 2]}} groupID=5 day=3",
       [&](auto& done) {
         return Send_ReqRewardDailyMission({1, 2}, 5, 3, done);
       }},
      {"ReqRewardWeekMission idxs={vals=[0 7]}",
       [&](auto& done) {
         // Index 0 is a reward like the others and stays in the list.
         return Send_ReqRewardWeekMission({0, 7}, done);
       }},
      {"ReqUpdateGllaMission infos=[{count=1 type=2}]",
       [&](auto& done) { return Send_ReqUpdateGllaMission(done); }},
      {"ReqRewardGllaMission groupIDs={tids=[5]}",
       [&](auto& done) { return Send_ReqRewardGllaMission(5, done); }},
      {"ReqRewardPassMission ids={tids=[5 6]}",
       [&](auto& done) {
         return Send_ReqRewardPassMission({5, 6}, done);
       }},
      {"ReqRewardPass passID=1 rwdEndPT_N=20 rwdEndPT_S=30",
       [&](auto& done) { return Send_ReqRewardPass(1, 20, 30, done); }},
      {"ReqEventRewardReset 5", [&](auto& done) { return Send_ReqEventRewardReset(5, done); }},
      {"ReqEventRewardTake eventID=5 step=3 idx=4 cnt=2",
       [&](auto& done) { return Send_ReqEventRewardTake(5, 2, 3, 4, done); }},
  });
}

// With the campaign over there is nothing to send, yet the caller must still hear back: the
// callback runs once with result 0, before the call returns, and the request counts as answered.
TEST_F(MissionRequests, NothingToReportIsDoneAtOnce) {
  announce(eGuerrillaMissionType::GM_MailReward, 1);
  clock::setManual(DateTime(2030, 6, 5), {TimeSpan::fromHours(1), {}});  // over
  int32_t answers = 0;
  // The callback refers to the counter by reference, so the counter is declared before it and must
  // outlive it.
  const auto done = OnReceiveCallBack::unowned([&](int32_t result, std::shared_ptr<PktMsgType>) {
    EXPECT_EQ(result, 0);
    ++answers;
  });
  EXPECT_EQ(Send_ReqUpdateGllaMission(done).State(), RequestState::Answered);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(sent, "");
}

TEST_F(MissionRequests, TheLoginBonusBeginsTheDay) {
  const auto character = addChar(21, 1);
  // Must still be 2 afterwards: the bonus changes SecretQuestCount, which takes scrCnt_, and
  // leaves this count alone.
  character->FavorPreCnt = 2;
  PktInfoLoginBonus bonus;
  bonus.lastBonusLgnTM_.time_ = 20300601'210000'000;
  bonus.lgnGID_ = 3;
  bonus.lgnGroupCnt_ = 4;
  bonus.scrCnt_ = 1;
  answer(RecvAckReflashLoginBonus, bonus);
  EXPECT_EQ(store().UserData->LoginBonusGroupID, 3);
  EXPECT_EQ(store().UserData->LoginBonusGroupCnt, 4);
  EXPECT_EQ(character->FavorPreCnt, 2);
  EXPECT_EQ(character->SecretQuestCount, 1);
  // The last bonus came at 21:00 on 1 June, so the day lasts until the midnight that follows.
  EXPECT_EQ(store().ServerData->DayRemainTime, DateTime(2030, 6, 2));
}

TEST_F(MissionRequests, WeeklyRewardsThatAreNewAreShown) {
  store().WeekMissionData->fWeekMissionSetID = 2;
  row(table->WeeklyMissionSets, 2).RewardGroupID = 7;
  std::vector<::GameTable::Random::Param> rewards(4);
  for (size_t i = 0; i < rewards.size(); ++i) {
    // Entry 0 belongs to another group, so set 7 has the products 101, 102 and 103, in that order.
    rewards[i].GroupID = i == 0 ? 6 : 7;  // three of this set
    rewards[i].ProductIndex = static_cast<int32_t>(100 + i);
  }
  table->Randoms.fill(rewards);

  store().WeekMissionData->fMissionRewardFlag = 0b0001;
  // New rewards are the bits that were not set before. From 0001 to 0101 bit 2 is new, which is
  // the third reward of the set, product 103. From 0101 to 1101 bit 3 is new, and the set has
  // nothing for it.
  for (const uint32_t flags : {0b0101u, 0b1101u}) {
    // Sent anew in each round, so that the answer finds a request waiting. The handler takes the
    // bare flags instead of a packet and is called directly.
    const Request request = Send_ReqRewardWeekMission({2}, nullptr);
    RecvAckRewardWeekMission(flags);
    EXPECT_EQ(request.State(), RequestState::Answered);
    // The stored flags are what the next round is compared with.
    EXPECT_EQ(store().WeekMissionData->fMissionRewardFlag, flags);
    if (flags == 0b0101u) {
      ASSERT_EQ(store().RewardList.size(), 1u);
      EXPECT_EQ(store().RewardList[0]->Index, 103);
    } else {
      EXPECT_TRUE(store().RewardList.empty()) << "the set has no fourth reward";
    }
  }
}

TEST_F(MissionRequests, RewardsOfADay) {
  // Both days share group 5, so the group alone does not find the right record; the day must match
  // as well.
  for (const uint8_t day : {1, 2}) {
    auto& mission = store().DailyMissionData->Infos.emplace_back(std::make_shared<DailyMissionData::Piece>());
    mission->GroupID = 5;
    mission->Day = day;
  }
  PktInfoRwdDailyMissionAck reward;
  reward.groupID_ = 5;
  reward.day_ = 2;
  reward.retRwdFlag_ = 6;
  answer(RecvAckRewardDailyMission, reward);
  EXPECT_EQ(store().DailyMissionData->Infos[0]->RwdFlag, 0u);
  EXPECT_EQ(store().DailyMissionData->Infos[1]->RwdFlag, 6u);
}

TEST_F(MissionRequests, CampaignsAreToldToTheLobby) {
  announce(eGuerrillaMissionType::GM_LoginBonus, 2);
  PktInfoMission::Guerrilla missions;
  missions.infos_.resize(3);
  // Groups 1 to 3, of which just group 2 has a login bonus campaign. That one alone gets the
  // display flag.
  for (uint32_t i = 0; i < 3; ++i) missions.infos_[i].groupID_ = i + 1;
  answer(RecvNotiUpdateGllaMission, missions, kStillWaits);
  ASSERT_EQ(store().GllaMissionList.size(), 3u);
  EXPECT_FALSE(store().GllaMissionList[0]->LoginBonusDisplayFlag);
  EXPECT_TRUE(store().GllaMissionList[1]->LoginBonusDisplayFlag);
  EXPECT_EQ(screens, "dot 22 ");

  announce(eGuerrillaMissionType::GM_MailReward, 4);
  sent.clear();
  // Even an empty notice makes the client report its running campaigns. Of the two announced, the
  // mail reward is the one told.
  RecvNotiUpdateGllaMission(std::make_shared<PktInfoMission::Guerrilla>());
  EXPECT_EQ(sent, "ReqUpdateGllaMission infos=[{count=1 type=2}]");
  // The report just sent gets no answer here, so it is cleared before the next notices are taken.
  NetSession::Instance()->ClearProtocolData();

  screens.clear();
  answer(RecvNotiUpdateAchieve, PktInfoAchieve(), kStillWaits);
  EXPECT_EQ(screens, "achievements dot 0 dot 19 ");
  // The text is not cleared in between: that it stays the same shows that a notice during a stage
  // adds nothing to it.
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
  answer(RecvNotiUpdateAchieve, PktInfoAchieve(), kStillWaits);
  EXPECT_EQ(screens, "achievements dot 0 dot 19 ");
}

TEST_F(MissionRequests, EventRewardsByTheirKind) {
  // Called twice with id 3, which gives one event two exchange records with different steps.
  const auto add = [&](int32_t id, eEventRewardKind kind, int32_t step) {
    row(table->EventSets, id).EventType = toNumber(kind);
    return store().EventSetDataList.emplace_back(std::make_shared<EventSetData>(id, step));
  };
  const auto lottery = add(1, eEventRewardKind::RESET_LOTTERY, 1);
  const auto mission = add(2, eEventRewardKind::MISSION, 1);
  const auto exchange1 = add(3, eEventRewardKind::EXCHANGE, 1);
  const auto exchange2 = add(3, eEventRewardKind::EXCHANGE, 2);

  PktInfoEventRewardTake taken;
  // The same step 2 and value 8 for each kind, and 99 for an event that does not exist. The
  // lottery takes both numbers, the mission takes neither, and of the exchanges the one already at
  // step 2 takes the count.
  for (const uint32_t id : {1, 2, 3, 99}) {
    auto& reward = taken.reward_.infos_.emplace_back();
    reward.tableID_ = id;
    reward.step_ = 2;
    reward.value_ = 8;
  }
  answer(RecvAckEventRewardTake, taken);
  EXPECT_EQ(lottery->RewardStep, 2);
  EXPECT_EQ(lottery->Count, 8);
  EXPECT_EQ(mission->Count, 0);
  EXPECT_EQ(exchange1->Count, 0);
  EXPECT_EQ(exchange2->Count, 8);

  PktInfoEventRewardReset reset;
  reset.eventID_ = 1;
  // Starts from the lottery's entry, so that the step is the one thing that differs: it goes from
  // 2 to 3.
  reset.add_.infos_ = {taken.reward_.infos_[0]};
  reset.add_.infos_[0].step_ = 3;
  answer(RecvAckEventRewardReset, reset);
  EXPECT_EQ(lottery->RewardStep, 3);
}

TEST_F(MissionRequests, PassesChange) {
  // Ties mission 7 to pass 1, the pass that the notice below brings.
  row(table->PassMissions, 7).PassID = 1;
  PktInfoPassChangeList::Piece change;
  change.pass_.infos_.resize(1);
  change.pass_.infos_[0].tid_ = 1;
  change.addMsion_.infos_.resize(1);
  change.addMsion_.infos_[0].missionID_ = 7;
  change.addMsion_.infos_[0].value_ = 5;
  answer(RecvNotiUserPassChange, change, kStillWaits);
  ASSERT_EQ(store().PassMissionData.size(), 1u);
  EXPECT_EQ(store().PassMissionData[0]->PassMissionValue, 5);

  // A copy of the added mission with its state set. The answer must find the record by its mission
  // and change it there.
  PktInfoMission::Pass rewarded = change.addMsion_;
  rewarded.infos_[0].state_ = 1;
  answer(RecvAckRewardPassMission, rewarded);
  EXPECT_EQ(store().PassMissionData[0]->PassMissionState, 1);
}

}  // namespace
