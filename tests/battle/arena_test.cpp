/*
 * Plays arena matches in simulated time. The fixture sets up two teams of three, a network layer
 * whose requests land in Server, and a WorldPVP. begin() starts the match; tests then end fights
 * by a reported death, by the clock or by surrender, and wait with fights() or isOver() for the
 * world to move on. They look at who stands next, what is sent at the end, and where the game goes
 * afterwards.
 */
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/WorldPVP.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "net/rmi/NETStatic.h"
#include "requests/NetSession.h"
#include "screens/UIValue.h"
#include "support/fight_fixture.h"
#include "support/texts.h"

namespace {

struct Server : PacketGlobalBase {
  void ReqArenaGameEnd(const PktInfoArenaGameEndReq& end) override { ends.push_back(end); }
  std::vector<PktInfoArenaGameEndReq> ends;
};

class AnArena : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Die, 0.5f);
    openHeroes();
    NETStatic::SetNetMgr(&net_);
    NETStatic::DoSetPkt<PacketGlobalBase>(&server);
    store().netFlag = true;
    NetSession::Instance()->SetConnectValue(true);
    battle->ArenaTime = 60;
    battle->ArenaGameSpeed = {1};
    store().PVPGameSpeedType = 0;
    store().TeamcharList = {1, 2, 3};
    store().MatchTeam->charlist.clear();
    for (int32_t i = 0; i < 3; ++i) {
      auto& member = store().MatchTeam->charlist.emplace_back(std::make_shared<TeamCharData>());
      member->CharData = std::make_shared<CharData>();
      member->CharData->Init(0, kHero);
    }
    SceneObject* place = create("Arena");
    arena = place->add<WorldPVP>();
    arena->PVPEnemyMgr = place->add<PVPEnemyMgr>();
  }
  // The network layer and Server are members of the test while the static registry outlives it, so
  // both pointers are withdrawn before they dangle. A parameter left in the shared UIValue, such
  // as IsFriendPVP, would turn the next test's match into one among friends.
  void TearDown() override {
    NETStatic::SetNetMgr(nullptr);
    NETStatic::DoSetPkt<PacketGlobalBase>(nullptr);
    UIValue::Instance()->ClearParameter();
    FightTest::TearDown();
  }

  void begin() {
    arena->Init(0, eSTAGETYPE::STAGE_PVP);
    ASSERT_TRUE(fights());
  }
  bool fights() {
    return playUntil([&] { return arena->IsBattleStart; });
  }
  // Looked up at each call: after a change of fighter the same expression names somebody else.
  // There is no null check, so a fighter has to be standing.
  Player& own() { return *arena->GetCurrentPlayerTeamCharOrNull(); }
  Player& other() { return *arena->GetCurrentOpponentTeamCharOrNull(); }
  // Reports the death directly, with no dying action to wait for; the world stops the fight within
  // SendEvent.
  static void fall(Player& who) {
    who.curHp = 0;
    EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_PLAYER_DEAD, &who);
  }
  bool isOver() {
    return playUntil([&] { return arena->IsEndGame; });
  }

  bool isLeaving() {
    return playUntil(
        [] { return AppMgr::Instance()->Async() && AppMgr::Instance()->Async()->sceneName() == "Lobby"; });
  }

  WorldPVP* arena = nullptr;
  Server server;

 private:
  NetMgr net_;
};

TEST_F(AnArena, LetsWhoWinsStayUntilATeamHasNobodyLeft) {
  store().TeamcharList = {1, 99, 3};  // nobody has the number 99
  begin();
  const Ref<Player> first = &own();
  EXPECT_LT(own().object()->worldPosition().x, other().object()->worldPosition().x);
  EXPECT_EQ(own().mainTarget, &other());
  own().curHp = 400;
  own().curSp = 5;
  fall(other());
  EXPECT_FALSE(arena->IsFighting());
  ASSERT_TRUE(fights());
  EXPECT_EQ(arena->CurOpponentCharIndex(), 1);
  EXPECT_EQ(&own(), first);
  EXPECT_FLOAT_EQ(own().curHp, 400) << "it keeps its wounds";
  EXPECT_EQ(own().PVPWinCount, 1);

  own().curSp = 7;
  fall(own());
  ASSERT_TRUE(fights());
  EXPECT_EQ(arena->CurPlayerCharIndex(), 2) << "the empty place is left out";
  EXPECT_GE(own().curSp, 7) << "who fell leaves its points to the next one";

  fall(other());
  ASSERT_TRUE(fights());
  fall(other());
  ASSERT_TRUE(isOver());
  play(1);
  ASSERT_EQ(server.ends.size(), 1u);
  // The survivor has index 2, so the win is sent as 3, counted from one. A lost match sends 0.
  EXPECT_EQ(server.ends.front().result_, 3) << "by the place of who is left";
  EXPECT_EQ(server.ends.front().playTime_Ms_, static_cast<uint32_t>(arena->TotalGameTime) * 1000);
}

TEST_F(AnArena, EndsAFightWhenItsTimeIsUp) {
  const struct {
    float own, other;
    bool isWon;
  } cases[] = {{300, 310, false}, {310, 300, true}, {500, 500, true}};
  battle->ArenaTime = 2;
  begin();
  for (const auto& [ownLife, otherLife, isWon] : cases) {
    SCOPED_TRACE(fillIn("{0} against {1}", ownLife, otherLife));
    // One number holds both places, so a lost fight adds 10 and a won one adds 1. The cases lead
    // from 0 to 10, 11 and 12: a draw counts as won, and neither team runs out of fighters before
    // the last case is through.
    const int32_t before = arena->CurPlayerCharIndex() * 10 + arena->CurOpponentCharIndex();
    own().curHp = ownLife;
    other().curHp = otherLife;
    // 1.5 of the 2 seconds leave the fight running; 2.5 more carry it past the end and through the
    // change of places.
    play(1.5f);
    EXPECT_TRUE(arena->IsBattleStart);
    play(2.5f);
    const int32_t after = arena->CurPlayerCharIndex() * 10 + arena->CurOpponentCharIndex();
    EXPECT_EQ(after - before, isWon ? 1 : 10);
    ASSERT_TRUE(fights());
  }
}

TEST_F(AnArena, GivesTheFightToTheUserWhenBothFall) {
  begin();
  // The user's fighter is at zero but unreported when the opponent's death arrives. It is set back
  // to 1, and its own report, coming late, must not cost it the fight.
  own().curHp = 0;
  fall(other());
  EXPECT_EQ(own().curHp, 1);
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_PLAYER_DEAD, &own());
  ASSERT_TRUE(fights());
  EXPECT_EQ(arena->CurPlayerCharIndex(), 0);
  EXPECT_EQ(arena->CurOpponentCharIndex(), 1);
}

TEST_F(AnArena, IsLostOnceWhenTheUserGivesUp) {
  begin();
  other().curHp = 0;
  other().CommandAction(eActionCommand::Die);  // its death is reported later
  play(0.3f);
  // The opponent is 0.3 seconds into a death of 0.5, so its report would come after the surrender.
  // Neither that nor the second surrender may change the result or send it again.
  arena->Surrender();
  arena->Surrender();
  ASSERT_TRUE(isOver());
  play(3);
  ASSERT_EQ(server.ends.size(), 1u);
  EXPECT_EQ(server.ends.front().result_, 0);
  EXPECT_EQ(arena->Result, 0);
  for (const Player* one : arena->PlayerChars()) EXPECT_TRUE(one->IsActivate()) << "all show themselves";
}

TEST_F(AnArena, IsForNothingAmongFriends) {
  UIValue::Instance()->SetValue<EParamType::IsFriendPVP>(true);
  store().UserBattleData->Now_Score = 500;
  begin();
  arena->Surrender();
  ASSERT_TRUE(isOver());
  play(1);
  EXPECT_TRUE(server.ends.empty());
  EXPECT_EQ(arena->AddGrade, 0);
  EXPECT_FALSE(UIValue::Instance()->ContainsKey(EParamType::IsFriendPVP));
}

TEST_F(AnArena, LeadsHomeWithoutAnOpponent) {
  store().MatchTeam->charlist.clear();
  // begin() won't do here, as it insists on a fight that never starts.
  arena->Init(0, eSTAGETYPE::STAGE_PVP);
  EXPECT_TRUE(isLeaving());
}

TEST_F(AnArena, LeadsHomeWhenTheResultIsRefused) {
  FSaveData::Instance()->AutoTargeting = false;
  begin();
  EXPECT_TRUE(FSaveData::Instance()->AutoTargeting);
  arena->Surrender();
  ASSERT_TRUE(isOver());
  // The request about the end of the match is still open, since Server answers nothing; this ends
  // it as refused.
  NetSession::Instance()->ClearProtocolData(RequestState::Refused);
  EXPECT_FALSE(FSaveData::Instance()->AutoTargeting) << "the user's own choice is back";
  EXPECT_TRUE(playUntil(
      [] { return AppMgr::Instance()->Async() && AppMgr::Instance()->Async()->sceneName() == "Lobby"; }));
}

struct FightPanel : ArenaPanel {
  std::string buff;
  void ShowCheerBuff(const std::string& text) override { buff = text; }
};

TEST_F(AnArena, CheersItsFighterOn) {
  const OpenTexts texts({{5, "Life +{0}"}});
  client->BattleOptions.fill(
      {{.ID = 1, .CheckTimingType = "Use", .BOTarType = "Self", .BOFuncType = "HealAbs"}});
  client->BattleOptionSets.fill(
      {{.ID = 1, .BattleOptionID = 1, .BOCoolTime = -1, .BORandomStart = 100, .BOFuncValue = 100000}});
  battle->CheerEffBOList = {1};
  battle->CheerEffDescList = {5};
  begin();
  FightPanel panel;
  panel.AddCheerValueUpRate = 0.1f;
  arena->UIPVP = &panel;
  own().curHp = 1;
  EXPECT_TRUE(arena->StartCheer());
  play(0.1f);
  EXPECT_GT(own().curHp, 1);
  const std::string first = panel.buff;
  EXPECT_TRUE(arena->StartCheer());
  EXPECT_NE(panel.buff, first) << "the same cheer grows each time";
  // Its life is gone but no death has been reported. That gap is enough to refuse a cheer, and no
  // text may appear.
  other().curHp = 0;
  panel.buff.clear();
  EXPECT_FALSE(arena->StartCheer()) << "somebody falls";
  EXPECT_EQ(panel.buff, "");
  // The panel lives on this test's stack and is gone before the fixture is taken down.
  arena->UIPVP = nullptr;
}

}  // namespace
