/*
 * Checks the requests about an account in both directions. On the way out, expectSent compares the
 * text of each packet with the values given to its Send function; on the way back, answer hands a
 * record to a Recv function, and the test reads the store or the settings. The answers also have
 * to end the waiting request, except where kStillWaits says otherwise. Since the queue holds one
 * request, the tests clear it before they ask for something else.
 */
#include "requests/account.h"

#include "engine/store/settings.h"
#include "requests/NetSession.h"
#include "requests/answers.h"
#include "support/requests_fixture.h"

namespace {

// The store comes from RequestsTest; the tests set its values directly before they send.
class AccountRequests : public RequestsTest {
 protected:
  UserData& user() { return *store().UserData; }
};

TEST_F(AccountRequests, TellWhatThePlayerSets) {
  // The starting point of both favourite requests: 3 is in the list and is taken out, which leaves
  // [1]; 4 isn't and is added, which gives [1 3 4]. The second still finds the 3, so sending alone
  // doesn't change the list.
  store().CardFormationFavorList = {1, 3};
  // Bit 0 is already set. Flag 3 adds 1 << 3 = 8, so 9 is sent.
  user().TutorialFlag = 1;
  // Each entry is the expected packet and the call that makes it. The tutorial value packs two
  // numbers into one: 11 and 2 become 11 + 2 * 256 = 523.
  expectSent({
      {"ReqAccountCode", [&](const auto& done) { return Send_ReqAccountCode(done); }},
      {"ReqAccountSetPassword str=secret",
       [&](const auto& done) { return Send_ReqAccountSetPassword("secret", done); }},
      {"ReqAccountCodeReward", [&](const auto& done) { return Send_ReqAccountCodeReward(done); }},
      {"ReqAccountLinkReward", [&](const auto& done) { return Send_ReqAccountLinkReward(done); }},
      {"ReqLinkAccountList", [&](const auto& done) { return Send_ReqLinkAccountList(done); }},
      {"ReqAddLinkAccountAuth linkID={str=me} type=15",
       [&](const auto& done) { return Send_ReqAddLinkAccountAuth(eAccountType::LINE, "me", done); }},
      {"ReqPushNotifiTokenSet token={str=t}",
       [&](const auto& done) { return Send_ReqPushNotifiTokenSet("t", done); }},
      {"ReqGetTotlaRelocateCntToNotComplete",
       [&](const auto& done) { return Send_ReqGetTotalRelocateCntToNotComplete(done); }},
      {"ReqUserMarkList", [&](const auto& done) { return Send_ReqUserMarkList(done); }},
      {"ReqUserSetMark 5", [&](const auto& done) { return Send_ReqUserSetMark(5, done); }},
      {"ReqUserLobbyThemeList", [&](const auto& done) { return Send_ReqUserLobbyThemeList(done); }},
      {"ReqUserSetLobbyTheme 6", [&](const auto& done) { return Send_ReqUserSetLobbyTheme(6, done); }},
      {"ReqUserSetMainCardFormation 7",
       [&](const auto& done) { return Send_ReqUserSetMainCardFormation(7, done); }},
      {"ReqUserCardFormationFavi tids=[1]",
       [&](const auto& done) { return Send_ReqUserCardFormationFavi(3, done); }},
      {"ReqUserCardFormationFavi tids=[1 3 4]",
       [&](const auto& done) { return Send_ReqUserCardFormationFavi(4, done); }},
      {"ReqUserSetName str=Ann", [&](const auto& done) { return Send_ReqUserSetName("Ann", done); }},
      {"ReqUserSetCommentMsg str=Hi",
       [&](const auto& done) { return Send_ReqUserSetCommentMsg("Hi", done); }},
      {"ReqUserPkgShowOff", [&](const auto& done) { return Send_ReqUserPkgShowOff(done); }},
      {"ReqSetTutorialVal 523", [&](const auto& done) { return Send_ReqSetTutorialVal(11, 2, done); }},
      {"ReqSetTutorialFlag 9", [&](const auto& done) { return Send_ReqSetTutorialFlag(3, done); }},
  });
}

TEST_F(AccountRequests, TutorialsChangeNothingWhileAnotherRequestWaits) {
  store().CharSelete = true;
  // Fills the queue, so the two tutorial requests after it are dropped.
  Send_ReqUserMarkList(nullptr);
  Send_ReqSetTutorialVal(11, 0, nullptr);
  Send_ReqSetTutorialFlag(2, nullptr);
  // A dropped request must leave the store alone, or the client would be ahead of the server.
  EXPECT_TRUE(store().CharSelete);
  EXPECT_EQ(user().TutorialFlag, 0);
  NetSession::Instance()->ClearProtocolData();
  // The same call with a free queue changes CharSelete at once, before an answer has come.
  Send_ReqSetTutorialVal(11, 0, nullptr);
  EXPECT_FALSE(store().CharSelete);
}

// ReqRelocateUserInfoSet belongs to the service that the test starts with, ReqRelocateUserComplate
// to the global one. Each is dropped in the other's service.
TEST_F(AccountRequests, MovesBelongToOneServiceEach) {
  AppMgr::Instance()->AddContentFlag(eContentType::SERVER_RELOCATE);
  const auto set = [&](const auto& done) { return Send_ReqRelocateUserInfoSet("id", "pw", done); };
  const auto complete = [&](const auto& done) { return Send_ReqRelocateUserComplate("id", "pw", done); };
  expectSent({{"ReqRelocateUserInfoSet id={str=id} pw={str=pw}", set}});
  // Emptied so that the check below covers both dropped requests: neither may send anything.
  sent.clear();
  EXPECT_EQ(complete(nullptr).State(), RequestState::Dropped);
  AppMgr::Instance()->configData->m_ServiceType = Config::eServiceType::Global;
  EXPECT_EQ(set(nullptr).State(), RequestState::Dropped);
  EXPECT_EQ(sent, "");
  EXPECT_TRUE(complete(nullptr).IsPending());
  // The name differs from device to device, so only its field is looked for.
  EXPECT_NE(sent.find("accountID={str="), std::string::npos) << "the device's name";
  NetSession::Instance()->ClearProtocolData();

  PktInfoRelocateUser moved;
  moved.uuid_ = 77;
  // The finished move gives the player another UUID, which is kept in the settings.
  answer(RecvAckRelocateUserComplate, moved);
  EXPECT_EQ(settings::getText("User_AccountUUID"), "77");

  moved.id_.str_ = moved.pw_.str_ = "x";
  answer(RecvAckRelocateUserInfoSet, moved);
  EXPECT_TRUE(store().IsServerRelocate);
  // With the same ID and password, a UUID of 0 means that no move is prepared, and the flag goes
  // back to false.
  moved.uuid_ = 0;
  answer(RecvAckRelocateUserInfoSet, moved);
  EXPECT_FALSE(store().IsServerRelocate);
}

TEST_F(AccountRequests, LoadsALinkedAccount) {
  int32_t answers = 0;
  // The callback keeps a reference to answers, which therefore has to live as long as the request.
  const auto done = OnReceiveCallBack::unowned([&](int32_t, std::shared_ptr<PktMsgType>) { ++answers; });
  const auto load = [&] {
    return Send_ReqGetUserInfoFromAccountLink(eAccountType::GUEST, "code", "pw", done);
  };
  // Without a network the request is dropped, and it leaves no event: only the later one is noted.
  store().netFlag = false;
  EXPECT_EQ(load().State(), RequestState::Dropped);
  store().netFlag = true;
  const Request loading = load();
  // The packet must begin with this text. The account ID at its end isn't compared.
  EXPECT_EQ(sent.find("ReqGetUserInfoFromAccountLink linkID={str=code} password={str=pw} accountID="), 0u);
  EXPECT_EQ(events, "GetUserInfoFromAccountLink ");
  const auto user = std::make_shared<PktInfoUserInfoFromLinkAck>();
  // The largest UUID, to show that it is written as an unsigned number and not as -1.
  user->uuid_ = UINT64_MAX;
  RecvAckGetUserInfoFromAccountLink(user);
  EXPECT_EQ(loading.State(), RequestState::Answered);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(settings::getText("User_AccountUUID"), "18446744073709551615");
  EXPECT_EQ(store().UsedAccountTypeInGetLink, eAccountType::GUEST);
}

TEST_F(AccountRequests, AnswersOfTheAccount) {
  PktInfoStr text;
  text.str_ = "new";
  // The code and the password come as two records. An empty password means that none is set; any
  // other text counts as set.
  const auto giveCode = [&](const char* password) {
    const auto record = std::make_shared<PktInfoStr>();
    record->str_ = password;
    RecvAckAccountCode(std::make_shared<PktInfoStr>(text), record);
  };
  giveCode("x");
  EXPECT_TRUE(user().PasswordSet);
  giveCode("");
  EXPECT_FALSE(user().PasswordSet);
  EXPECT_EQ(user().AccountCode, "new");

  user().SetGoods(eGOODSTYPE::CASH, 5);
  PktInfoGoods goods;
  // An answer without goods marks the reward as taken but leaves the 5 as it is.
  answer(RecvAckAccountCodeReward, goods);
  EXPECT_TRUE(user().AccountCodeReward);
  EXPECT_EQ(user().GetGoods(eGOODSTYPE::CASH), 5);
  goods.infos_.resize(1);
  // The value is the new total, not an addition: 5 becomes 30, not 35.
  goods.infos_[0].value_ = 30;
  answer(RecvAckAccountLinkReward, goods);
  EXPECT_EQ(user().GetGoods(eGOODSTYPE::CASH), 30);

  PktInfoAccountLinkList links;
  links.infos_.resize(2);
  links.infos_[1].linkID_.str_ = "me";
  // Answered twice, because a list has to replace the old one; otherwise there would be four
  // links.
  for (int32_t i = 0; i < 2; ++i) answer(RecvAckLinkAccountList, links);
  ASSERT_EQ(user().AccountLinkList.size(), 2u);
  EXPECT_EQ(user().AccountLinkList[1]->LinkID, "me");
  answer(RecvAckAddLinkAccountAuth, links.infos_[0]);
  // The same answer with the type STEAM stores its link without ending the request that waits.
  links.infos_[0].type_ = eAccountType::STEAM;
  answer(RecvAckAddLinkAccountAuth, links.infos_[0], kStillWaits);

  answer(RecvAckUserSetName, text);
  answer(RecvAckUserSetCommentMsg, text);
  EXPECT_EQ(user().NickName + user().UserWord, "newnew");
  PktInfoTIDList ids;
  ids.tids_ = {4, 2};
  // Here too the second answer replaces the first, so no ID appears twice.
  for (int32_t i = 0; i < 2; ++i) {
    answer(RecvAckUserMarkList, ids);
    answer(RecvAckUserLobbyThemeList, ids);
  }
  EXPECT_EQ(store().UserMarkList, (std::vector<int32_t>{4, 2}));
  EXPECT_EQ(store().UserLobbyThemeList, (std::vector<int32_t>{4, 2}));
  PktInfoCardFormaFavi favourites;
  // One bit for each ID, 64 to a number, counted from 1: bit 2 of the first number is ID 3, and
  // bit 0 of the second is 64 + 1 = 65.
  favourites.flags_ = {0b100, 1, 0, 0};
  answer(RecvAckUserCardFormationFavi, favourites);
  EXPECT_EQ(store().CardFormationFavorList, (std::vector<int32_t>{3, 65}));
}

// Notices come unasked, so they change the store while a waiting request goes on waiting.
TEST_F(AccountRequests, NoticesEndNoRequest) {
  PktInfoUpdateTicketUserNoti ticket;
  ticket.resultTicket_ = 12;
  // The digits are year, month and day, then hour, minute and second, then milliseconds: 12:05 on
  // 1 June 2030. The store is expected to hold it an hour later, as 13:05.
  ticket.nextTime_.time_ = 20300601'120500'000;
  user().SetGoods(eGOODSTYPE::GOLD, 7);
  // Only the tickets AP and BP are taken over. Gold isn't one, so its 7 stays although the notice
  // says 12.
  for (const eGOODSTYPE type : {eGOODSTYPE::GOLD, eGOODSTYPE::AP, eGOODSTYPE::BP}) {
    ticket.ticketType_ = type;
    answer(RecvNotiUpdateTicket, ticket, kStillWaits);
  }
  EXPECT_EQ(user().GetGoods(eGOODSTYPE::GOLD), 7);
  EXPECT_EQ(user().GetGoods(eGOODSTYPE::AP), 12);
  EXPECT_EQ(user().BPRemainTime, DateTime(2030, 6, 1, 13, 5));
  PktInfoUserMarkTake marks;
  marks.tids_.tids_ = {9};
  answer(RecvNotiUserMarkTake, marks, kStillWaits);
  EXPECT_EQ(store().UserMarkList, std::vector<int32_t>{9});
}

}  // namespace
