/*
 * Covers friends and factions: what their requests say, and how answers and unasked notices change
 * the lists in the store. The test on friends is one long story in which a step starts from the
 * lists the step before left behind, so its calls can't be reordered; lists() turns the three
 * lists into one line to compare. Notices pass through answer as well, but with kStillWaits,
 * because they must not end a request that happens to be open. Some answers are sent twice to show
 * that stored data is replaced and doesn't pile up.
 */
#include "requests/answers.h"
#include "requests/faction.h"
#include "requests/friends.h"
#include "support/requests_fixture.h"
#include "support/texts.h"

namespace {

class CommunityRequests : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    // The player's own uuid. Two of the requests send it as reqUuid, and the notice about a
    // faction is taken only if it names it.
    store().UserData->UUID = 7;
  }
  CommunityData& community() { return *store().CommunityData; }
  static Shared<FriendUserData> add(SharedList<FriendUserData>& list, int64_t uuid) {
    const auto user = list.emplace_back(std::make_shared<FriendUserData>());
    user->UUID = uuid;
    return user;
  }
  // Who is where: "friends 1 2 asked 3 asking 4".
  std::string lists() {
    std::string text;
    const auto list = [&](const char* name, const SharedList<FriendUserData>& users) {
      text += name;
      for (const auto& user : users) text += " " + std::to_string(user->UUID);
    };
    list("friends", community().FriendList);
    list(" asked", community().FriendToAskList);
    list(" asking", community().FriendAskFromUserList);
    return text;
  }
};

TEST_F(CommunityRequests, TellWhoIsMeant) {
  FriendUserData user;
  user.UUID = 99;
  user.DBID = 3;
  user.RoomSlotNum = 2;
  store().InfluenceRankData->LaseUpdateTime.time_ = 33;
  expectSent({
      {"ReqCommunityInfoGet", [&](auto& done) { return Send_ReqCommunityInfoGet(done); }},
      {"ReqCommunityUserArenaInfoGet uids={uids=[98 99]} reqUuid=7",
       [&](auto& done) {
         // ARENA isn't part of the message. The answer is sorted by CommunityUserInfoGetType in
         // the store, which the test on teams sets by itself.
         return Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType::ARENA, {98, 99}, done);
       }},
      {"ReqFriendSuggestList ", [&](auto& done) { return Send_ReqFriendSuggestList("", done); }},
      {"ReqFriendSuggestList sugUids={uids=[99]}",
       [&](auto& done) { return Send_ReqFriendSuggestList("99", done); }},
      {"ReqFriendAsk tgtUids={uids=[99]}", [&](auto& done) { return Send_ReqFriendAsk(99, done); }},
      {"ReqFriendAskDel tgtUids={uids=[98 99]}",
       [&](auto& done) {
         return Send_ReqFriendAskDel({98, 99}, done);
       }},
      {"ReqFriendAnswer tgtUids={uids=[99]} accept=1",
       [&](auto& done) { return Send_ReqFriendAnswer(99, true, done); }},
      {"ReqFriendKick tgtUids={uids=[99]}", [&](auto& done) { return Send_ReqFriendKick(99, done); }},
      {"ReqFriendPointGive", [&](auto& done) { return Send_ReqFriendPointGive(done); }},
      {"ReqFriendPointTake tgtUids={uids=[99]}",
       [&](auto& done) { return Send_ReqFriendPointTake({99}, done); }},
      {"ReqFriendRoomVisitFlag tgtUids={uids=[99]} accept=1",
       [&](auto& done) { return Send_ReqFriendRoomVisitFlag({99}, true, done); }},
      {"ReqFriendRoomInfoGet tgtUuid=99 dbID=3 roomSlotNum=2",
       [&](auto& done) { return Send_ReqFriendRoomInfoGet(user, done); }},

      {"ReqInfluenceChoice tid=3", [&](auto& done) { return Send_ReqInfluenceChoice(3, done); }},
      {"ReqGetInfluenceInfo", [&](auto& done) { return Send_ReqGetInfluenceInfo(done); }},
      {"ReqGetInfluenceRankInfo lastUpTM={time=33} reqUuid=7",
       [&](auto& done) { return Send_ReqGetInfluenceRankInfo(done); }},
      {"ReqInfluenceTgtRwd idxs={vals=[1 2]} rwdTP=3",
       [&](auto& done) {
         return Send_ReqInfluenceTgtRwd({1, 2}, 3, done);
       }},
      {"ReqRewardInfluMission idxs={vals=[1 2]}",
       [&](auto& done) {
         return Send_ReqRewardInfluMission({1, 2}, done);
       }},
  });
  // The search text is sent as a uid, as with 99 above. A name can't be read as a number, so this
  // request is dropped.
  EXPECT_EQ(Send_ReqFriendSuggestList("Ann", nullptr).State(), RequestState::Dropped);
}

TEST_F(CommunityRequests, FriendsComeAndGo) {
  for (const int64_t uuid : {1, 2}) add(community().FriendList, uuid);
  // 5 stands in this list and in the next, as somebody whom the player asked and who asked the
  // player too.
  for (const int64_t uuid : {3, 4, 5}) add(community().FriendToAskList, uuid);
  for (const int64_t uuid : {5, 6, 8}) add(community().FriendAskFromUserList, uuid);

  PktInfoCommuAnswer answered;
  answered.accept_ = true;
  answered.tgtUids_.uids_ = {6, 99};
  answer(RecvAckFriendAnswer, answered);
  EXPECT_EQ(lists(), "friends 1 2 6 asked 3 4 5 asking 5 8");
  answered.accept_ = false;
  // Declining 5 takes it out of both lists it was in, while 6, accepted above, moved from asking
  // to friends. 99 was found nowhere and passed over.
  answered.tgtUids_.uids_ = {5};
  answer(RecvAckFriendAnswer, answered);
  EXPECT_EQ(lists(), "friends 1 2 6 asked 3 4 asking 8");
  PktInfoUIDList withdrawn;
  withdrawn.uids_ = {8, 99};
  answer(RecvNotiFriendFromDel, withdrawn, kStillWaits);
  EXPECT_EQ(lists(), "friends 1 2 6 asked 3 4 asking");

  PktInfoCommuAnswerNoti heard;
  // accept_ is still false here, so 3 just leaves the asked list. 4 accepts and is added at the
  // end of the friends.
  heard.uuidInAsk_ = 3;
  answer(RecvNotiFriendAnswer, heard, kStillWaits);
  heard.uuidInAsk_ = 4;
  heard.accept_ = true;
  answer(RecvNotiFriendAnswer, heard, kStillWaits);
  EXPECT_EQ(lists(), "friends 1 2 6 4 asked asking");

  PktInfoCommuKick kicked;
  kicked.tgtUids_.uids_ = {1, 99};
  answer(RecvAckFriendKick, kicked);
  PktInfoCommuKickNoti left;
  left.reqUuid_ = 2;
  answer(RecvNotiFriendKick, left, kStillWaits);
  EXPECT_EQ(lists(), "friends 6 4 asked asking");
  // The friends screen is told once for each of the seven calls above, refusals included.
  EXPECT_EQ(screens, "friends friends friends friends friends friends friends ");

  RecvNotiCommunityUserArenaOn(4);
  EXPECT_TRUE(community().FriendList[1]->HasArenaInfo);
  RecvNotiCommunityUserArenaOn(8);  // no friend
}

TEST_F(CommunityRequests, FriendPoints) {
  // Text 3185 is what the toast shows, here just the gain. The answer holds the new total, so the
  // gain is 45 - 30 = 15 and has to be worked out before the total is stored. The second answer
  // with 45 gives 0.
  const OpenTexts texts({{3185, "+{0}"}});
  store().UserData->SetGoods(eGOODSTYPE::FRIENDPOINT, 30);
  PktInfoFriendPointTakeAck taken;
  taken.userFriPoint_ = 45;
  answer(RecvAckFriendPointTake, taken);
  answer(RecvAckFriendPointTake, taken);
  EXPECT_EQ(screens, "toast +15 friends toast +0 friends ");
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::FRIENDPOINT), 45);
}

TEST_F(CommunityRequests, RoomsOfFriends) {
  PktInfoRoomThemeSlotDetail room;
  room.themeSlot_.tableID_ = 3;
  room.figureSlot_.infos_.resize(2);
  // The second, equal answer would leave four figures if they were added to the list and didn't
  // replace it.
  for (int32_t i = 0; i < 2; ++i) answer(RecvAckFriendRoomInfoGet, room);
  EXPECT_EQ(store().FriendRoomSlotData->TableID, 3);
  EXPECT_EQ(store().FriendRoomFigureSlotList.size(), 2u);
}

TEST_F(CommunityRequests, TeamsOfFriendsFightOrHelp) {
  using enum GameInfo::eCommunityUserInfoGetType;
  PktInfoCommuUserArenaInfoAck teams;
  teams.infos_.resize(2);
  teams.infos_[0].userInfo_.uuid_ = 98;
  teams.infos_[1].userInfo_.uuid_ = 99;
  for (int32_t i = 0; i < 2; ++i) {
    // The kind decides where teams go. For ARENATOWER both land in TowerFriendTeamData, without
    // doubling the second time, and the opponent in MatchTeam stays as it was.
    store().CommunityUserInfoGetType = ARENATOWER;
    answer(RecvAckCommunityUserArenaInfoGet, teams);
  }
  EXPECT_EQ(store().TowerFriendTeamData.size(), 2u);
  EXPECT_EQ(store().MatchTeam->UUID, 0);

  // No skill is set in the answer. The opponent's character 5 gets skill 9 because this row of the
  // table gives 5 as its CharacterID.
  row(table->CharacterSkillPassives, 9).CharacterID = 5;
  teams.infos_[0].charInfos_[0].charID_ = 5;
  store().CommunityUserInfoGetType = ARENA;
  // Of the two teams the first becomes the opponent, with three badges whose slot numbers follow
  // their position in the list.
  answer(RecvAckCommunityUserArenaInfoGet, teams);
  const TeamData& opponent = *store().MatchTeam;
  EXPECT_EQ(opponent.UUID, 98);
  ASSERT_EQ(opponent.badgelist.size(), 3u);
  EXPECT_EQ(opponent.badgelist[2]->PosSlotNum, 2);
  EXPECT_EQ(opponent.badgelist[2]->PosKind, toNumber(eContentsPosKind::ARENA));
  ASSERT_EQ(opponent.charlist[0]->CharData->PassvieList.size(), 1u);
  EXPECT_EQ(opponent.charlist[0]->CharData->PassvieList[0]->SkillID, 9);

  answer(RecvAckCommunityUserArenaInfoGet, PktInfoCommuUserArenaInfoAck());  // none was found
  EXPECT_EQ(store().MatchTeam->UUID, 98);
}

TEST_F(CommunityRequests, Factions) {
  PktInfoInfluenceChoice choice;
  choice.tid_ = 3;
  answer(RecvAckInfluenceChoice, choice);
  EXPECT_EQ(store().InfluenceMissionData->InfluID, 3u);

  PktInfoRwdInfluMissionAck reward;
  reward.retRwdFlag_ = 5;
  reward.item_.rets_.infos_.resize(1);
  reward.item_.rets_.infos_[0].tableID_ = 1;
  answer(RecvAckRewardInfluMission, reward);
  EXPECT_EQ(store().InfluenceMissionData->RwdFlag, 5u);
  EXPECT_EQ(store().ItemList.size(), 1u);

  PktInfoInfluChangeList::Piece change;
  change.uuid_ = 8;  // somebody else
  answer(RecvNotiUserInfluMissionChange, change, kStillWaits);
  EXPECT_EQ(store().InfluenceMissionData->InfluID, 3u);
  // Now the notice concerns the player, and its influID_ of 4 takes the place of the 3 chosen
  // above.
  change.uuid_ = 7;
  change.addInfo_.influID_ = 4;
  answer(RecvNotiUserInfluMissionChange, change, kStillWaits);
  EXPECT_EQ(store().InfluenceMissionData->InfluID, 4u);
}

}  // namespace
