// The arena and its tower with the program's own content and a game server beside it.

#include "requests/arena.h"

#include "battle/hud/GameUIManager.h"
#include "battle/hud/stage_pause.h"
#include "battle/world/World.h"
#include "lobby/arena/UIArenaBattleConfirmPopup.h"
#include "lobby/arena/UIArenaMainPanel.h"
#include "lobby/arena/UIArenaPanel.h"
#include "lobby/arena/UIArenaRankingListPopup.h"
#include "lobby/arena/UIArenaRewardListPopup.h"
#include "lobby/arena/UIArenaTitlePanel.h"
#include "lobby/arena/tower/UIArenaCharSelectPopup.h"
#include "lobby/arena/tower/UIArenaTowerMainPanel.h"
#include "lobby/arena/tower/UIArenaTowerStagePanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/friends.h"
#include "rules/arena_teams.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/packet_time.h"
#include "support/whole_program.h"

namespace {

// Plays the arena and its tower through their own screens: a test opens panels by name, calls
// their button handlers, lets frames pass and compares what the screens, the program's account and
// the server's account then hold. The two accounts are separate, so a test prepares the server's
// where the server has to work something out and the program's where a screen reads it. The
// helpers build on one another, from the doors through the title to the main panel, and the
// tower's fixture goes on from there. A battle takes the lobby's place, so waits across that
// change check the instance first.
class Arena : public WholeProgramTest {
 protected:
  // Asked for afresh at each use, because a battle or a restart replaces the lobby; a pointer kept
  // from before would outlive it.
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UserBattleData& record() { return *account().UserBattleData; }
  // The first account in the server's own world, not the copy that the program holds. What is
  // written here reaches the program through a later answer or a new sign-in.
  Account& onServer() { return *server.world.accounts.begin()->second; }

  // The result of the wait is dropped, so a screen that fails to come costs the whole wait and
  // shows up in the returned pointer, which callers have to test. The forty extra frames let the
  // screen fill itself before a test reads it.
  template <class Screen>
  Screen* shown(const char* name) {
    until([name] { return lobby().IsActiveUI(name); });
    frames(40);
    return lobby().GetActiveUI<Screen>(name);
  }
  UIArenaPanel* atTheDoors() {
    server.world.rank = 25;
    if (!goHome()) return nullptr;
    // The friends are fetched ahead of the arena because later steps take them from the account:
    // the friendly match uses the front of the friend list, and the tower borrows a friend's hero.
    const Request friends = Send_ReqCommunityInfoGet(nullptr);
    if (!until([&] { return !friends.IsPending(); })) return nullptr;
    lobby().SetPanelType(ePANELTYPE::ARENA);
    return shown<UIArenaPanel>("ArenaPanel");
  }
  // A missing screen skips just its own click. The waits after it still run, and the last pointer
  // tells the test whether the whole way was passed.
  UIArenaMainPanel* inSeason() {
    UIArenaPanel* doors = atTheDoors();
    if (doors) doors->OnClick_BattleArenaBtn();
    auto* title = shown<UIArenaTitlePanel>("ArenaTitlePanel");
    if (title) title->OnClick_ArenaTitleBtn();
    return shown<UIArenaMainPanel>("ArenaMainPanel");
  }
  // Takes the first heroes of the account in order, so the account must own at least a full team.
  // The list is emptied first, so enlisting again doesn't make it longer.
  void enlist(std::vector<int64_t>& team) {  // everybody but the last
    team.clear();
    for (size_t i = 0; i < GameSupport::kArenaTeamSize; ++i) team.push_back(account().CharList[i]->CUID);
  }
  // Returns false if the screen is still active when the wait gives up. The screen is held in a
  // Ref because frames pass between the click and the last look at it.
  bool close(FComponent* screen) {
    const Ref<FComponent> closing = screen;
    closing->OnClickClose();
    return until([&] { return !closing->object()->activeSelf(); });
  }
};

TEST_F(Arena, TheRankingTellsAboutRankers) {
  UIArenaMainPanel* arena = inSeason();
  ASSERT_TRUE(arena);
  arena->OnClick_ArenaRankingBtn();
  auto* ranking = shown<UIArenaRankingListPopup>("ArenaRankingListPopup");
  ASSERT_TRUE(ranking);
  EXPECT_EQ(ranking->PvpRankingList->TotalItemCount(), 10) << "whoever hasn't fought has no rank";
  // Rows count from zero, so index 1 is the second rank. It has to use the centre layout, with the
  // top one switched off.
  auto* second = ranking->PvpRankingList->ListItem()[1].mGameObject->get<UIPvpAllRewardSlot>();
  EXPECT_FALSE(second->kTop.root->activeSelf());
  EXPECT_EQ(second->kCenter.name->text(), "Anselm");

  // The trouble meets one request: the first call ends in a message that has to be answered before
  // going on, and the same call repeated then opens the details.
  server.world.troubles.emplace(GlobalC2S::Common::ReqArenaRankerDetail, Trouble::Refuse);
  second->ShowRanker(0);
  ASSERT_TRUE(until(isAsked));
  answer();
  EXPECT_FALSE(lobby().IsActiveUI("UserCharDetailPopup"));
  second->ShowRanker(0);
  FComponent* detail = shown<FComponent>("UserCharDetailPopup");
  ASSERT_TRUE(detail);
  ASSERT_TRUE(close(detail));
  // Nothing waits between this call and the check, so the details must come from the answer
  // already received and not from another round to the server.
  second->ShowRanker(2);
  EXPECT_TRUE(lobby().IsActiveUI("UserCharDetailPopup")) << "it is known by now";
}

TEST_F(Arena, AHundredRankersShareAFewRows) {
  constexpr size_t kRankers = 100, kOwn = 70;
  UIArenaMainPanel* arena = inSeason();
  ASSERT_TRUE(arena);
  SharedList<TeamData>& ranking = account().ArenaRankingList->RankingSimpleList;
  // The size is taken before the loop because the list grows inside it. With ten known rankers,
  // entry 10 copies entry 0 and entry 57 copies entry 7. Each is a new TeamData, so that ranks can
  // differ afterwards.
  const size_t known = ranking.size();
  for (size_t i = known; i < kRankers; ++i)
    ranking.push_back(std::make_shared<TeamData>(*ranking[i % known]));
  // Numbered after the copying, as the copies bring their originals' ranks along. Index 70 gets
  // rank 71, which is the text looked for below.
  for (size_t i = 0; i < kRankers; ++i) ranking[i]->Rank = static_cast<int32_t>(i) + 1;
  ranking[kOwn]->UUID = account().UserData->UUID;
  arena->OnClick_ArenaRankingBtn();
  auto* popup = shown<UIArenaRankingListPopup>("ArenaRankingListPopup");
  ASSERT_TRUE(popup);
  const auto rows = popup->PvpRankingList->ListItem();
  // A hundred entries must not make a hundred row objects; the list reuses a few. The player's row
  // can therefore be among them only if the list has moved down to it.
  EXPECT_LT(rows.size(), 12u);
  EXPECT_EQ(std::ranges::count_if(rows,
                                  [](const auto& row) {
                                    const auto* slot = row.mGameObject->template get<UIPvpAllRewardSlot>();
                                    return slot->kMe->activeSelf() && slot->kCenter.rank->text() == "No. 71";
                                  }),
            1)
      << "the list begins at the player's own";
}

TEST_F(Arena, TheRewardsBeginAtTheOwnOne) {
  UIArenaMainPanel* arena = inSeason();
  ASSERT_TRUE(arena);
  arena->OnClick_ArenaRewardBtn();
  auto* rewards = shown<UIArenaRewardListPopup>("ArenaRewardListPopup");
  ASSERT_TRUE(rewards);
  // A clearly negative offset shows that the list has moved away from its first row while opening.
  EXPECT_LT(rewards->ArenaRewardList->Panel->clipOffset().y, -100) << "that of the lowest league comes last";
}

TEST_F(Arena, MatchesLeadToALeagueOfTheirOwn) {
  ASSERT_TRUE(inSeason());
  enlist(account().TeamcharList);
  // Sends the start and the end of a match without any battle. If the start gets no answer the end
  // isn't sent, and the checks that follow fail in its place.
  const auto play = [&](uint8_t result) {
    const Request start = Send_ReqArenaGameStart({}, 0, nullptr);
    if (!until([&] { return !start.IsPending(); })) return;
    const Request end = Send_ReqArenaGameEnd(result, 60'000, false, nullptr);
    until([&] { return !end.IsPending(); });
  };
  // Written to the server's record because the server adds up the score. From 490 a single win is
  // enough to reach the promotion matches, yet the grade stays 1 until these are fought.
  onServer().arena_.record_.nowScore_ = 490;
  play(1);
  EXPECT_EQ(record().Now_GradeId, 1) << "it is fought for first";
  EXPECT_EQ(record().Now_PromotionRemainCnt, 3);
  play(1);
  play(0);
  // The matches were played by request, behind the screen's back, so the card has to be drawn
  // again. Of the three marks the first shows a win, the second a loss and the third is still
  // open.
  lobby().Renewal("ArenaMainPanel");
  const auto& card = *lobby().GetActiveUI<UIArenaMainPanel>("ArenaMainPanel")->kUserArenaSlot;
  EXPECT_TRUE(card.kArenaGradeUpObj->activeSelf());
  EXPECT_TRUE(card.kArenaGradeUpSprList[0].winSpr->object()->activeSelf());
  EXPECT_TRUE(card.kArenaGradeUpSprList[1].loseSpr->object()->activeSelf());
  EXPECT_FALSE(card.kArenaGradeUpSprList[2].winSpr->object()->activeSelf());
  play(3);
  EXPECT_EQ(record().Now_GradeId, 2);
  EXPECT_EQ(record().Now_PromotionRemainCnt, 0);
}

TEST_F(Arena, ASeasonsResultBringsItsRewards) {
  ASSERT_TRUE(inSeason());
  PktInfoUserArenaRec& last = onServer().arena_.record_;
  // Moves the last payment a week back, so that a result is due at the next sign-in. This has to
  // happen before the restart, which is when the program loads its account anew.
  last.lastRewardTime_ = ToPktTime(last.lastRewardTime_.GetTime().addDays(-7));
  last.nowScore_ = 900;  // the seventh
  last.sr_TotalCnt_ = 1;
  // Counted before the restart, so that mails sent while signing in again are part of the
  // difference. Two are expected, matching the two item slots in use on the title.
  const size_t mails = onServer().mails_.infos_.size();
  ASSERT_TRUE(restart());
  frames(60);
  lobby().SetPanelType(ePANELTYPE::ARENA);
  auto* doors = shown<UIArenaPanel>("ArenaPanel");
  ASSERT_TRUE(doors);
  doors->OnClick_BattleArenaBtn();
  auto* title = shown<UIArenaTitlePanel>("ArenaTitlePanel");
  ASSERT_TRUE(title);
  EXPECT_TRUE(title->kRewardObj->activeSelf());
  EXPECT_EQ(record().SR_Rank, 7);
  EXPECT_TRUE(title->kRewardItemListSlot[1]->object()->activeSelf());
  EXPECT_FALSE(title->kRewardItemListSlot[2]->object()->activeSelf());
  title->OnClick_ArenaRewardBtn();
  FComponent* rewards = shown<FComponent>("RewardListPopup");
  ASSERT_TRUE(rewards);
  // Closing the rewards leads on to the main panel by itself; no further button is pressed.
  rewards->OnClickClose();
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("ArenaMainPanel"); }));
  EXPECT_EQ(onServer().mails_.infos_.size(), mails + 2);
  // The new season doesn't start from nothing: of the 900 points 700 are left.
  EXPECT_EQ(record().Now_Score, 700);
  EXPECT_EQ(onServer().mails_.infos_.back().productInfo_.value_, 100u) << "as the first ten get";
}

TEST_F(Arena, AMatchWithoutAResultIsToldAtHome) {
  ASSERT_TRUE(inSeason());
  enlist(account().TeamcharList);
  const Request search = Send_ReqArenaEnemySearch(nullptr);
  ASSERT_TRUE(until([&] { return !search.IsPending(); }));
  lobby().ShowUI("ArenaBattleConfirmPopup");
  auto* match = shown<UIArenaBattleConfirmPopup>("ArenaBattleConfirmPopup");
  ASSERT_TRUE(match);
  match->OnClick_BattleBtn();
  // The world can exist before its player does, so both are waited for.
  ASSERT_TRUE(until([] { return World::Instance() && World::Instance()->Player; }));
  frames(60);
  // Leaves with no result shown or sent, so the match stays open, and the toast at home has to
  // tell about it.
  World::Instance()->ToLobby();
  ASSERT_TRUE(until([] { return LobbyUIManager::Instance() && lobby().IsActiveUI("MessageToastPopup"); }));
  EXPECT_EQ(MessageToastPopup::GetMessageToastPopup()->kTextLabel->text(),
            FLocalizeString::Instance()->GetText(1041741));
}

TEST_F(Arena, FriendlyMatchesCostNothing) {
  ASSERT_TRUE(inSeason());
  enlist(account().TeamcharList);
  // The friend list was filled on the way to the doors. The friend's arena data needs a request of
  // its own, which must be answered before the popup shows the opponent.
  const uint64_t berta = static_cast<uint64_t>(account().CommunityData->FriendList.front()->UUID);
  const Request asked =
      Send_ReqCommunityUserArenaInfoGet(GameInfo::eCommunityUserInfoGetType::ARENA, {berta}, nullptr);
  ASSERT_TRUE(until([&] { return !asked.IsPending(); }));
  // Set before the popup opens, since the popup is laid out by it: the objects listed for friendly
  // matches are then hidden.
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
  lobby().ShowUI("ArenaBattleConfirmPopup");
  auto* match = shown<UIArenaBattleConfirmPopup>("ArenaBattleConfirmPopup");
  ASSERT_TRUE(match);
  EXPECT_EQ(match->kEnemySlot->kNameLabel->text(), "Berta");
  for (const SceneObject* helps : match->DisableObjsInFriendPVP) EXPECT_FALSE(helps->activeSelf());
  // Read before the click, so that a price taken at any point up to the battle's start would show.
  const int64_t tickets = account().UserData->GetGoods(eGOODSTYPE::BP);
  match->OnClick_BattleBtn();
  EXPECT_TRUE(until([] { return GameUIManager::Instance() != nullptr; }));
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::BP), tickets);
}

// Starts where the arena's helpers end and adds the tower's team, which has a list apart from the
// arena's.
class Tower : public Arena {
 protected:
  // Passing through the season first brings the sign-in and the friends. The team is enlisted
  // before the tower's panel opens, so the panel finds it in place.
  UIArenaTowerMainPanel* atTheFoot() {
    if (!inSeason()) return nullptr;
    enlist(account().TowercharList);
    lobby().SetPanelType(ePANELTYPE::ARENA);
    auto* doors = shown<UIArenaPanel>("ArenaPanel");
    if (doors) doors->OnClick_BattleTower();
    return shown<UIArenaTowerMainPanel>("ArenaTowerMainPanel");
  }
  // Returned by value, so a team kept by a test stays as it was while the places change.
  static std::vector<int64_t> team() { return GameSupport::GetArenaTowerTeamCharList(); }
  UIArenaCharSelectPopup* choiceFor(int32_t place) {
    lobby()
        .GetActiveUI<UIArenaTowerMainPanel>("ArenaTowerMainPanel")
        ->kUserSlot->OnClick_CharChangeBtn(place);
    return shown<UIArenaCharSelectPopup>("ArenaCharSeletePopup");
  }
  // The tab comes first because the index is looked up in the list it shows. Whether the popup
  // closed isn't checked here, as a refused choice leaves it open.
  void choose(UIArenaCharSelectPopup* popup, int32_t tab, int32_t index) {
    popup->TabType->SetTab(tab, SelectEvent::Click);
    popup->SelectChar(index);
    popup->OnBtnSelect();
    frames(60);
  }
};

TEST_F(Tower, AFriendsHeroMovesAndStaysAlone) {
  constexpr int32_t kFriends = 1;
  ASSERT_TRUE(atTheFoot());
  const std::vector<int64_t> own = team();
  UIArenaCharSelectPopup* choice = choiceFor(0);
  ASSERT_TRUE(choice);
  choose(choice, kFriends, 0);
  EXPECT_FALSE(lobby().IsActiveUI("ArenaCharSeletePopup"));
  const int64_t lent = team()[0];
  EXPECT_TRUE(GameSupport::IsFriend(lent));

  // The popup closed after the first choice, so it is opened again, this time for the third place.
  ASSERT_TRUE(choice = choiceFor(2));
  choose(choice, kFriends, 4);
  EXPECT_TRUE(lobby().IsActiveUI("ArenaCharSeletePopup")) << "there is one already";
  choose(choice, kFriends, 0);
  // Choosing the hero already lent moves it instead of lending it twice. From lent, second, third
  // the team becomes third, second, lent: the third hero takes the place that the friend's hero
  // left.
  EXPECT_EQ(team(), (std::vector{own[2], own[1], lent}));
  EXPECT_EQ(onServer().arenaTower_.team_.CUIDs_[0], static_cast<uint64_t>(own[2]));

  const int32_t bells = account().GetItemIDCount(GameSupport::kFriendsBell);
  lobby().GetActiveUI<UIArenaTowerMainPanel>("ArenaTowerMainPanel")->OnBtnEnter();
  auto* floor = shown<UIArenaTowerStagePanel>("ArenaTowerStagePanel");
  ASSERT_TRUE(floor);
  EXPECT_TRUE(floor->DirectiveGoodsUnit->object()->activeSelf());
  floor->OnClick_Start();
  ASSERT_TRUE(until([] { return GameUIManager::Instance() != nullptr; }));
  EXPECT_EQ(account().GetItemIDCount(GameSupport::kFriendsBell), bells - 1);
}

TEST_F(Tower, AWonFloorOpensTheNext) {
  UIArenaTowerMainPanel* tower = atTheFoot();
  ASSERT_TRUE(tower);
  // Floors are numbered from 1, so a cleared id equal to their number means that none is left, and
  // entering brings a message instead of a floor.
  account().TowerClearID = static_cast<int32_t>(Rows().ArenaTowers.size());
  tower->OnBtnEnter();
  ASSERT_TRUE(until(isAsked)) << "all are won";
  answer();
  account().TowerClearID = 0;
  tower->OnBtnEnter();
  auto* floor = shown<UIArenaTowerStagePanel>("ArenaTowerStagePanel");
  ASSERT_TRUE(floor);
  floor->OnClick_Start();
  ASSERT_TRUE(until([] { return World::Instance() && World::Instance()->Player; }));
  frames(60);
  World::Instance()->ShowResultUI();
  // The result is waited for before the battle is left, so that the cleared floor is in the
  // account when the tower opens again.
  ASSERT_TRUE(until([] { return account().TowerClearID == 1; }));
  World::Instance()->OnEndResult();
  ASSERT_TRUE(until([] { return LobbyUIManager::Instance() && lobby().IsActiveUI("ArenaTowerMainPanel"); }));
  frames(60);
  lobby().GetActiveUI<UIArenaTowerMainPanel>("ArenaTowerMainPanel")->OnBtnEnter();
  EXPECT_TRUE(shown<UIArenaTowerStagePanel>("ArenaTowerStagePanel"));
  // With floor 1 cleared, the next choice is 1 + 1 = 2.
  EXPECT_EQ(UIValue::Instance()->GetValue<EParamType::ArenaTowerChoiceStage>(), 2);
}

TEST_F(Tower, AFloorIsLeftThroughThePause) {
  UIArenaTowerMainPanel* tower = atTheFoot();
  ASSERT_TRUE(tower);
  tower->OnBtnEnter();
  auto* floor = shown<UIArenaTowerStagePanel>("ArenaTowerStagePanel");
  ASSERT_TRUE(floor);
  floor->OnClick_Start();
  ASSERT_TRUE(until([] { return World::Instance() && World::Instance()->Player; }));
  frames(60);
  // The server keeps a floor as open from the start of the battle, which gives the check after
  // giving up something to see vanish.
  EXPECT_EQ(server.world.floors.size(), 1u);
  GameUIManager::Instance()->ShowUI("GameStoryPausePopup", false);
  GameUIManager::Instance()->GetActiveUI<UIGameStoryPausePopup>("GameStoryPausePopup")->OnClick_GiveupBtn();
  // Checked at once, without a wait: the question must stand as soon as the button is pressed.
  ASSERT_TRUE(isAsked());
  MessagePopup::GetMessagePopup()->OnClickYes();
  ASSERT_TRUE(until([] { return LobbyUIManager::Instance() != nullptr; }));
  EXPECT_TRUE(server.world.floors.empty()) << "the server knows that it is over";
  EXPECT_EQ(account().TowerClearID, 0);
}

}  // namespace
