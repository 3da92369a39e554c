// Friends, with the program's own content and a game server beside it.

#include "lobby/shell/friends.h"
#include "core/CurrentGameConfig.h"
#include "lobby/missions/friends/UIFriendConfirmPopup.h"
#include "lobby/missions/friends/UIFriendPopup.h"
#include "lobby/missions/friends/UIFriendTooltipPopup.h"
#include "lobby/missions/friends/friend_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "support/whole_program.h"

namespace {

// Plays the friends popup against a game server running beside it: searching, asking, answering,
// deleting, swapping points, visiting rooms, fighting, and listing who won a tower floor. Each
// test starts with open(), which leaves the popup showing, then calls the handlers behind the
// buttons. Replies from the server fill CommunityData and the slots are drawn from it, so tests
// wait with until for data and with frames for the screen. Rows are addressed by place, which
// makes the order of the friends part of what is tested.
constexpr int64_t kBerta = 20001, kAnselm = 20002, kTill = 20004;

class Friends : public WholeProgramTest {
 protected:
  static CommunityData& community() { return *account().CommunityData; }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // Shortens each UUID to its distance from kBerta plus one, so 20001 reads as 1 and 20004 as 4. A
  // space follows each number, the last one too, and an empty list gives an empty text.
  static std::string uuids(const SharedList<FriendUserData>& users) {
    std::string text;
    for (const auto& user : users) text += toText(user->UUID - kBerta + 1) + " ";
    return text;
  }

  // Gives up with false at the first stage that isn't reached in time, so callers have to assert
  // the result before they touch popup().
  bool open() {
    server.world.rank = 25;
    if (!goHome() || !until(isAsked)) return false;
    MessagePopup::GetMessagePopup()->OnClickNo();  // how the player likes the game
    // Both conditions matter: rows need the friends to have arrived, and the question has to be
    // gone before the next screen opens.
    if (!until([] { return !community().FriendList.empty() && !isAsked(); })) return false;
    GameSupport::ShowFriendPopupWithSerachFriendList("", false);
    if (!until([] { return lobby().IsActiveUI("FriendPopup"); })) return false;
    frames(30);
    return true;
  }
  static UIFriendPopup& popup() { return *lobby().GetUI<UIFriendPopup>("FriendPopup"); }
  // The index counts the slots the list holds at the moment, so callers must know that the row
  // exists and carries a Row.
  template <class Row>
  static Row& row(FList* list, size_t index) {
    return *list->ListItem()[index].mGameObject->get<Row>();
  }
  static UIFriendDetailListSlot& friendAt(size_t index) {
    return row<UIFriendDetailListSlot>(popup().FriendListInstance, index);
  }
  // Place 0 lets the friend visit and place 1 forbids it. OnClickToggle gets the place being left,
  // so OnClickToggle(0) moves the switch to 1.
  static int32_t placeOfRoomSwitch(size_t index) { return friendAt(index).kRoomToggle->kSelect; }
  // Runs some frames first so that a message just caused can appear. A popup that is absent or
  // hidden gives an empty text, which makes the comparison fail instead of the program crash.
  std::string toast() {
    frames(20);
    const UIMessageToastPopup* toast = MessageToastPopup::GetMessageToastPopup();
    return toast && toast->object()->activeSelf() ? toast->kTextLabel->text() : "";
  }
};

TEST_F(Friends, AreFoundAskedAndAnswered) {
  ASSERT_TRUE(open());
  // Tab 1 holds suggestions and searches, tab 2 the requests from others, tab 0 the friends.
  popup().kFriendTab->OnClickTab(1);
  EXPECT_EQ(uuids(community().FriendSuggestList), "6 7 8 9 10 ");

  // What is no number finds nobody, and too soon after the last search neither.
  popup().OnClick_ResetBtn();
  EXPECT_EQ(toast(), "New faces come in a moment.");
  // Waits out the pause between searches, counting 60 frames as a second. Otherwise the texts
  // below could be turned down for coming too soon and not for what they say.
  frames(60 * CurrentGameConfig().FriendRecommendTimeSec);
  // A word, a blank, a negative number, and one of 20 digits, which is more than int64_t can hold.
  // None may change the suggestions.
  for (const char* text : {"Korbin", " ", "-20006", "99999999999999999999"}) {
    popup().kSerachUUIDLb->set(text);
    popup().OnClick_SearchBtn();
  }
  frames(10);
  EXPECT_EQ(uuids(community().FriendSuggestList), "6 7 8 9 10 ");
  // A leading blank and a plus sign are still a number, so this one reaches the server and
  // replaces the five suggestions with one.
  popup().kSerachUUIDLb->set(" +20006");
  popup().OnClick_SearchBtn();
  ASSERT_TRUE(until([] { return community().FriendSuggestList.size() == 1; }));

  // Asking takes the only person found out of the suggestions, which is why the label for an empty
  // result shows next. The same button in the waiting list takes the request back.
  row<UIFriendListSlot>(popup().FriendPushListInstance, 0).OnClick_AddBtn();
  ASSERT_TRUE(until([] { return !community().FriendToAskList.empty(); }));
  EXPECT_TRUE(popup().kNoneSearchFriendLb->object()->activeSelf());
  row<UIFriendListSlot>(popup().FriendWaitingListInstance, 0).OnClick_AddBtn();
  EXPECT_TRUE(until([] { return community().FriendToAskList.empty(); }));

  popup().kFriendTab->OnClickTab(2);
  EXPECT_EQ(uuids(community().FriendAskFromUserList), "4 5 ");
  // Deleting turns down 4, so 5 moves up to row 0 and is the one accepted below. That makes four
  // friends out of three.
  row<UIFriendDetailListSlot>(popup().FriendApplyListInstance, 0).OnClick_DeleteBtn();
  ASSERT_TRUE(until([] { return community().FriendAskFromUserList.size() == 1; }));
  row<UIFriendDetailListSlot>(popup().FriendApplyListInstance, 0).OnClick_AddBtn();
  ASSERT_TRUE(until([] { return community().FriendList.size() == 4; }));
  popup().kFriendTab->OnClickTab(0);
  EXPECT_EQ(uuids(community().FriendList), "2 5 1 3 ") << "who was here last comes first";

  // Row 1 is 5, who was just accepted. Nothing is deleted until the question is answered with yes.
  friendAt(1).OnClick_UseFriendDeleteBtn();
  auto* question = FriendConfirmPopup::GetFriendConfirmPopup();
  frames(30);
  EXPECT_EQ(question->kFriendListSlot->kNameLabel->text(), "Wanda");
  question->OnClick_YesBtn();
  EXPECT_TRUE(until([&] { return !question->object()->activeSelf(); }));
  EXPECT_EQ(uuids(community().FriendList), "2 1 3 ");
  // The server's own record has to shrink too, not just the client's list.
  EXPECT_EQ(server.world.communities.begin()->second.friends_.infos_.size(), 3u);
}

TEST_F(Friends, WhoCantBeAskedIsTold) {
  ASSERT_TRUE(open());
  auto& asked = community().FriendToAskList;
  auto& friends = community().FriendList;
  // One record fills the lists below, because only their length counts there. Its UUID is never
  // set, and asking for 0 finds it.
  const auto somebody = std::make_shared<FriendUserData>();
  const auto refusal = [this](void (*way)(int64_t), int64_t uuid) {
    way(uuid);
    return toast();
  };
  EXPECT_EQ(refusal(FriendWays::AddFriendAsk, kTill), "They have asked you first. Look at the requests.");
  EXPECT_EQ(refusal(FriendWays::AddFriendAsk, kBerta), "You are friends already.");
  // Nine requests are still below the limit, so the refusal is about asking the same person twice.
  // The tenth, added further down, brings the other message.
  asked.assign(9, somebody);
  EXPECT_EQ(refusal(FriendWays::AddFriendAsk, 0), "You have asked them already.");
  // Berta is a friend already, yet the full list is what gets reported, so the room for friends is
  // checked before the friendship.
  friends.resize(50, somebody);
  const char* const full = "You have as many friends as there is room for.";
  EXPECT_EQ(refusal(FriendWays::AddFriendAsk, kBerta), full);
  EXPECT_EQ(refusal(FriendWays::Accept, kTill), full);
  // Now both limits are reached, and the one on requests is told first.
  asked.push_back(somebody);
  EXPECT_EQ(refusal(FriendWays::AddFriendAsk, kBerta), "You have asked many people. Wait for an answer.");
  // Drops the fillers from the end and keeps the three real friends. The ten requests remain, but
  // accepting doesn't look at them.
  friends.resize(3);
  EXPECT_EQ(refusal(FriendWays::Accept, kBerta), "You are friends already.");
}

TEST_F(Friends, GiveAndTakePoints) {
  ASSERT_TRUE(open());
  const auto points = [] { return account().UserData->GetGoods(eGOODSTYPE::FRIENDPOINT); };
  const int64_t before = points();
  // One friend's gift is worth 3 points. The button for all then collects what is left, another 3,
  // and goes from 3 to 6 and not to 9.
  friendAt(0).OnClick_UseFriendReciveBtn();
  ASSERT_TRUE(until([&] { return points() == before + 3; }));
  EXPECT_EQ(toast(), "You got 3 friend points.");
  EXPECT_FALSE(friendAt(0).kUseFriendReciveBtn->enabled());
  popup().OnClick_AllConfirmBtn();
  ASSERT_TRUE(until([&] { return points() == before + 6; }));
  frames(5);
  EXPECT_FALSE(popup().kFriendAllGetPointBtn->enabled());

  // Giving pays the giver as well: from 6 to 21 is 15 points for three gifts. It has to be
  // confirmed first.
  popup().OnClick_AllGiveBtn();
  ASSERT_TRUE(until(isAsked));
  MessagePopup::GetMessagePopup()->OnClickYes();
  ASSERT_TRUE(until([&] { return points() == before + 21; }));
  EXPECT_EQ(toast(), "Gifts on their way to friends: 3");
  EXPECT_FALSE(popup().kFriendAllGivePointBtn->enabled());
  frames(40);
  EXPECT_EQ(popup().kFriendGiveTimeLb->text(), "Give to all\n22 h 59 min");
}

TEST_F(Friends, VisitEachOtherWhenTheyMay) {
  ASSERT_TRUE(open());
  const RmiId permission = LobbyC2S::Common::ReqFriendRoomVisitFlag;
  // A trouble is used up by one request, so the second try below gets through without removing it.
  server.world.troubles.emplace(permission, Trouble::Refuse);
  // The switch moves at once, ahead of the server's answer, and has to go back when the answer is
  // a refusal.
  friendAt(1).kRoomToggle->OnClickToggle(0);
  EXPECT_EQ(placeOfRoomSwitch(1), 1);
  ASSERT_TRUE(until(isAsked));
  answer();
  EXPECT_EQ(placeOfRoomSwitch(1), 0) << "a refused permission stays as it was";
  friendAt(1).kRoomToggle->OnClickToggle(0);
  EXPECT_TRUE(until([] { return community().FriendList[1]->FriendRoomFlagWithMyRoom; }));
  EXPECT_EQ(toast(), "Berta can't visit your room any more.");
  EXPECT_EQ(placeOfRoomSwitch(1), 1);
  friendAt(1).kRoomToggle->OnClickToggle(1);
  EXPECT_TRUE(until([] { return !community().FriendList[1]->FriendRoomFlagWithMyRoom; }));

  EXPECT_FALSE(friendAt(2).kUseFriendGotoRoom->enabled()) << "Oda wants no visitors";
  EXPECT_TRUE(friendAt(2).SprDisablePVP->activeSelf());
  // Row 0 is Anselm. The visit changes the panel, remembers whose room it is and closes the popup.
  friendAt(0).OnClick_UseFriendGotoRoom();
  const auto isThere = [] { return lobby().PanelType == ePANELTYPE::FIGUREROOM_FREELOOK; };
  ASSERT_TRUE(until(isThere));
  EXPECT_EQ(account().FriendRoomUserUUID, kAnselm);
  EXPECT_FALSE(lobby().IsActiveUI("FriendPopup"));
}

TEST_F(Friends, FightEachOther) {
  ASSERT_TRUE(open());
  friendAt(0).OnBtnPVP();
  EXPECT_EQ(toast(), "Begin a season in the arena first.");
  // Set on the client alone, which is enough for the button to go on to the fight.
  account().UserBattleData->Now_GradeId = 1;
  friendAt(0).OnBtnPVP();
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("ArenaBattleConfirmPopup"); }));
  EXPECT_EQ(account().MatchTeam->UserNickName, "Anselm");
  EXPECT_TRUE(UIValue::Instance()->ContainsKey(EParamType::IsFriendPVP));
}

TEST_F(Friends, WhoWonAFloorStandsInItsList) {
  ASSERT_TRUE(open());
  for (const auto& [floor, count] : {std::pair{6, 2}, {9, 1}, {10, 0}}) {
    // The popup takes its floor from UIValue, so the floor has to be stored before ShowUI. Floor 6
    // was won by two friends, floor 9 by one and floor 10 by none, which shows the label in place
    // of the list.
    UIValue::Instance()->SetValue<EParamType::ArenaTowerChoiceStage>(floor);
    lobby().ShowUI("FriendTooltipPopup");
    frames(30);
    const auto* climbers = lobby().GetUI<UIFriendTooltipPopup>("FriendTooltipPopup");
    EXPECT_EQ(climbers->FriendList->TotalItemCount(), count);
    EXPECT_EQ(climbers->FriendList->object()->activeSelf(), count > 0);
    EXPECT_EQ(climbers->LbEmpty->object()->activeSelf(), count == 0);
    // Closed after each floor, so that the next ShowUI opens it anew with the next number.
    lobby().HideUI("FriendTooltipPopup", false);
  }
}

}  // namespace
