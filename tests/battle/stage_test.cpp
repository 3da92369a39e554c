/*
 * Checks how a battle ends and what it leaves behind, first on a bare World whose ending is
 * written into a string, then on a WorldStage that loads a tiny level from JSON and goes on to the
 * lobby. Tests set fields and table rows, send an event to the World subject through EventMgr, and
 * let play() pass time, because an ending is told only some while after its event. The bare stage
 * is rebuilt by begin(), so one test can run many cases. The whole stage reads its level, tutorial
 * state and chosen character during Init, so those must be in place before that call.
 */
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/world/BattleLessons.h"
#include "battle/world/DropItem.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/WorldStage.h"
#include "battle/world/party_bonuses.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "engine/asset/bundle.h"
#include "engine/store/settings.h"
#include "offline/NetLocalSvr.h"
#include "support/fight_fixture.h"

namespace {

using enum eEventType;
using enum World::eClearMode;
using enum World::EMissionClearStatus;

// Says how it ended, in place of the screens that follow.
class CourseWorld : public World {
  CLASS(CourseWorld, World)
  std::string told;
  // Appends instead of assigning, so a stage that ended twice would read "won won " or "won lost "
  // and fail the comparison.
  void ShowResultUI() override { told += "won "; }
  void SendStageFailed() override { told += "lost "; }
};
REGISTER_CLASS(CourseWorld)

class Course : public FightTest {
 protected:
  // The base goes first, because begin() takes enemies and table from it.
  void SetUp() override {
    FightTest::SetUp();
    begin();
  }
  // Gives a test a new stage whose told is empty. The table row is not renewed: a ConditionValue
  // written for one case stays until the next one overwrites it.
  void begin() {
    destroy(stage);
    stage = create("CourseWorld")->add<CourseWorld>();
    stage->EnemyMgr = enemies;
    stage->StageData = &stageRow();
    stage->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  }
  // Hands out the row itself, not a copy. StageData points at the same row, so a value written
  // here after begin() still reaches the stage.
  GameTable::Stage::Param& stageRow() { return row(table->Stages, 1); }
  void send(eEventType event) { EventMgr::Instance()->SendEvent(eEventSubject::World, event, nullptr); }

  Ref<CourseWorld> stage;
};

// Each case sends one event to a fresh stage and compares what was told three seconds later. The
// same event can end differently by condition: EVENT_RACE_SUCCESS wins a special stage whose row
// says 0 and loses one whose row says 60.
TEST_F(Course, EndsAsItsRulesSay) {
  using enum eSTAGETYPE;
  const struct {
    World::eClearMode mode;
    eSTAGETYPE type;
    int32_t condition;  // of its row
    eEventType event;
    // Empty when the event must leave the stage running.
    const char* end;
  } cases[] = {{AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_ALL_ENEMY_DEAD, "won "},
               {AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_ENEMY_BOSS_DIE, ""},
               {AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_PLAYER_DEAD, "lost "},
               {AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_OTHER_OBJECT_DEAD, "lost "},
               {AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_PASS_PORTAL, "lost "},
               {AllEnemyDead, STAGE_MAIN_STORY, 0, EVENT_GAME_ENEMY_DEAD, ""},
               {BossDie, STAGE_MAIN_STORY, 0, EVENT_GAME_ALL_ENEMY_DEAD, ""},
               {BossDie, STAGE_MAIN_STORY, 0, EVENT_GAME_ENEMY_BOSS_DIE, "won "},
               {AllEnemyDead, STAGE_TIMEATTACK, 60, EVENT_GAME_END_TIMER, "lost "},
               {AllEnemyDead, STAGE_TIMEATTACK, 60, EVENT_GAME_ALL_ENEMY_DEAD, "won "},
               {AllEnemyDead, STAGE_SPECIAL, 0, EVENT_RACE_SUCCESS, "won "},
               {AllEnemyDead, STAGE_SPECIAL, 0, EVENT_RACE_FAILED, "lost "},
               {AllEnemyDead, STAGE_SPECIAL, 0, EVENT_GAME_ALL_ENEMY_DEAD, "lost "},
               {AllEnemyDead, STAGE_SPECIAL, 60, EVENT_RACE_SUCCESS, "lost "}};
  for (const auto& [mode, type, condition, event, end] : cases) {
    SCOPED_TRACE(fillIn("{0} {1} {2}", enumName(mode), enumName(type), enumName(event)));
    begin();
    stage->ClearMode = mode;
    stage->StageType = type;
    stageRow().ConditionValue = condition;
    send(event);
    play(3);
    EXPECT_EQ(stage->told, end);
    // The first character decides: "won " begins with a letter and gives true, while the empty
    // string begins with its terminator and gives false.
    EXPECT_EQ(stage->IsEndGame, *end != 0);
    EXPECT_EQ(time::scale(), 1) << "slow motion is over";
    // A stage that still runs must not get the death below, which would rightly end it, as the
    // third case shows.
    if (!stage->IsEndGame) continue;
    send(EVENT_GAME_PLAYER_DEAD);
    play(3);
    EXPECT_EQ(stage->told, end) << "it ends once";
  }
}

// Two deaths stay below the three asked for and the third one wins. The tally is written to
// settings as it grows, so it can be read there before the end.
TEST_F(Course, CountsTheDefeated) {
  stage->ClearMode = MonsterCount;
  stage->ClearConditionValue = 3;
  for (int32_t i = 0; i < 2; ++i) send(EVENT_GAME_ENEMY_DEAD);
  EXPECT_FALSE(stage->IsEndGame);
  EXPECT_EQ(settings::getInt("SAVE_STAGE_DIE_MONSTER_COUNT_"), 2);
  send(EVENT_GAME_ENEMY_DEAD);
  play(3);
  EXPECT_EQ(stage->told, "won ");
}

// Two stages in turn: one whose clock runs up, with a pause and a change of speed, and one that
// counts down from a limit.
TEST_F(Course, KeepsItsClocks) {
  stage->StartTimer();
  play(1);
  stage->IsPause = true;
  play(1);
  stage->IsPause = false;
  stage->SetGameSpeed(2);
  play(1);
  // The first second adds 1, the paused one nothing, and the last one 2 * 2 = 4, which makes 5.
  EXPECT_NEAR(stage->ProgressTime, 1 + 2 * 2, 0.1f) << "twice the steps, and each counts double";
  EXPECT_FLOAT_EQ(stage->GameTime, stage->ProgressTime);

  begin();
  // Set outright, so that the doubled speed of the first half cannot bend the countdown.
  stage->SetGameSpeed(1);
  stage->ClearMode = AllEnemyDead;
  stage->ClearConditionValue = stageRow().ConditionValue = 2;
  stage->GameTime = 2;
  stage->StartTimer();
  // 2 - 1.5 leaves half a second, so nothing may have been told yet.
  play(1.5f);
  EXPECT_NEAR(stage->GameTime, 0.5f, 0.05f);
  EXPECT_EQ(stage->told, "");
  play(1);
  // By now 2.5 seconds have passed, yet the clock reads exactly 0 and not -0.5. Running out loses
  // the stage without any event from the test.
  EXPECT_EQ(stage->GameTime, 0);
  EXPECT_EQ(stage->told, "lost ");
}

// Fills one mission per case and asks for each by its ID. The values sit on the borders: a combo
// of 30 passes "GreaterEqual" 30 and fails "Greater" 30, and a time of 90 fails "LessEqual" 89.
TEST_F(Course, JudgesItsMissions) {
  Player* player = create("Player")->add<Player>();
  stage->Player = player;
  player->maxCombo = 30;
  player->hitCount = 2;
  player->maxHp = 200;
  // 100 of 200 is the 50 percent that REMAIN_HP_PERCENTAGE is compared with.
  player->curHp = 100;
  stage->ProgressTime = 90;
  const struct {
    const char *condition, *compare;
    int32_t value;
    World::EMissionClearStatus status;
  } cases[] = {{"STAGE_CLEAR", "None", 0, CLEAR},        {"MAX_COMBO_COUNT", "GreaterEqual", 30, CLEAR},
               {"MAX_COMBO_COUNT", "Greater", 30, FAIL}, {"REMAIN_HP_PERCENTAGE", "Equal", 50, CLEAR},
               {"CLEAR_TIME", "LessEqual", 89, FAIL},    {"HIT_COUNT", "Less", 3, CLEAR},
               {"HIT_COUNT", "NotEqual", 2, FAIL},       {"NPC_REMAIN_HP_PERCENTAGE", "Equal", 0, CLEAR}};
  std::vector<GameClientTable::StageMission::Param> missions;
  // size() is read before the element goes in, so the first mission gets ID 1 and the eighth gets
  // 8. The loop below counts with ++id and relies on that order.
  for (const auto& [condition, compare, value, status] : cases)
    missions.push_back({.ID = static_cast<int32_t>(missions.size()) + 1,
                        .MissionCondition = condition,
                        .ConditionCompareType = compare,
                        .ConditionValue = value});
  client->StageMissions.fill(std::move(missions));
  int32_t id = 0;
  for (const auto& [condition, compare, value, status] : cases)
    EXPECT_EQ(stage->CheckStageMission(1, ++id), status) << condition << ' ' << compare << ' ' << value;
  // No mission has this ID, and that counts as failed.
  EXPECT_EQ(stage->CheckStageMission(1, 99), FAIL);

  auto record = std::make_shared<StageClearData>(1);
  // Mission 3 is the one just judged FAIL, for "Greater" than 30 with a combo of 30. If it now
  // reads CLEARED, the answer comes from the record and not from the fight.
  record->Mission[1] = 3;
  store().StageClearList = {record};
  EXPECT_EQ(stage->CheckStageMission(1, 3), CLEARED);
  EXPECT_EQ(stage->CheckStageMission(2, 3), FAIL) << "another place";
}

// --- A whole stage, without a server

constexpr const char* kLevel = R"({"name": "Level_Tiny", "components": [
  {"class": "BaseEnemyMgr", "m_startPoint": "Start"}], "children": [{"name": "Start", "position": [3, 0, 5]},
  {"name": "Gate", "active": false, "components": [{"class": "TutorialBarricade", "Lesson": "TUTORIAL_STATE_Stage2Clear"}]},
  {"name": "Yard", "active": false, "components": [{"class": "TutorialBarricade", "Lesson": "TUTORIAL_STATE_Stage3Clear"}]}]})";

constexpr const char* kCoin = R"({"name": "Coin_G", "components": [
  {"class": "DropItem"}, {"class": "RigidBody"}, {"class": "BoxCollider", "size": [0.3, 0.3, 0.3]}]})";
// Stands in as the monster of the practice lesson. It carries ActionDie because that test kills it
// by command.
constexpr const char* kPartner = R"({"name": "Partner_G", "layer": 9, "components": [{"class": "Enemy"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"},
  {"class": "ActionDie"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}], "children": [{"name": "root"}]}]})";

// Runs a WorldStage from Init to the way back to the lobby. The names in the bundles must match
// those in the table rows, such as "Level_Tiny" in LevelPB.
class AStage : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Die, 0.5f);
    openHeroes({{"Level_Tiny", kLevel}, {"Coin_G", kCoin}, {"Partner_G", kPartner}});
    // The result is dropped; the call is there to have the local server ready before a stage is
    // played. TearDown withdraws it again.
    NetLocalSvr::Instance();
    store().netFlag = false;
    store().UserData->SetTutorial(11, 1);
    store().SeleteCharUID = 1;
    // Replaces the whole row, so fields not named here fall back to their defaults. Tests then
    // change single fields before Init.
    row(table->Stages, 1) = {.ID = 1,
                             .StageType = toNumber(eSTAGETYPE::STAGE_MAIN_STORY),
                             .Difficulty = 1,
                             .LevelPB = "Level_Tiny",
                             .ClearCondition = toNumber(AllEnemyDead),
                             .RewardGold = 200};
    stage = create("Stage")->add<WorldStage>();
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    FightTest::TearDown();
  }
  void send(eEventType event) { EventMgr::Instance()->SendEvent(eEventSubject::World, event, nullptr); }
  // Async() may be null as long as no scene is being loaded, so it is tested before its name is
  // read.
  bool isLeaving() {
    return AppMgr::Instance()->Async() && AppMgr::Instance()->Async()->sceneName() == "Lobby";
  }

  // A plain pointer: whoever destroys the stage's object has to assign a new one before using it
  // again.
  WorldStage* stage = nullptr;
};

TEST_F(AStage, BringsItsRewardsHome) {
  stage->Init(1, eSTAGETYPE::STAGE_NONE);
  ASSERT_TRUE(stage->Player);
  // The place of "Start" in kLevel, which the level's BaseEnemyMgr names as its start point.
  EXPECT_EQ(stage->Player->object()->worldPosition(), Vec3(3, 0, 5));
  EXPECT_EQ(stage->StageInfoType, World::eStageInfoType::New);
  play(0.5f);
  EXPECT_TRUE(stage->EnemyMgr->object()->activeSelf()) << "they come when the hero has";
  // Written by hand, so that its absence at the end proves the victory removed it.
  settings::setInt("SAVE_STAGE_ID_", 1);

  const int64_t gold = store().UserData->GetGoods(eGOODSTYPE::GOLD);
  stage->Player->SetGoldCount(70'000);  // more than can travel
  send(EVENT_GAME_ALL_ENEMY_DEAD);
  EXPECT_TRUE(playUntil([&] { return isLeaving(); }));
  EXPECT_EQ(store().StageClearID, 1);
  EXPECT_TRUE(store().GetStageClearData(1));
  // Asks only that gold has grown, not by how much.
  EXPECT_GT(store().UserData->GetGoods(eGOODSTYPE::GOLD), gold);
  EXPECT_FALSE(settings::has("SAVE_STAGE_ID_")) << "there is nothing to go on with";
}

TEST_F(AStage, PaysForCoinsThatStillFly) {
  constexpr int32_t kCoinId = 1;
  client->DropItems.fill({{.ID = kCoinId, .Type = toNumber(DropItem::eType::Coin), .ModelPb = "Coin_G"}});
  stage->Init(1, eSTAGETYPE::STAGE_NONE);
  play(0.5f);
  const int64_t gold = store().UserData->GetGoods(eGOODSTYPE::GOLD);
  DropItemMgr::Instance()->DropItemBySkill(stage->Player, kCoinId, 3);
  send(EVENT_GAME_ALL_ENEMY_DEAD);
  stage->ShowResultUI();  // as a click does in the middle of the victory
  // No time has passed since the drop, so the three coins cannot have landed by themselves:
  // showing the result has to collect them.
  EXPECT_EQ(stage->Player->goldCount, 3);
  EXPECT_TRUE(playUntil([&] { return isLeaving(); }));
  EXPECT_GT(store().UserData->GetGoods(eGOODSTYPE::GOLD), gold);
}

// --- The first fights of new players

TEST_F(AStage, LeavesTheWayShutUntilSomebodyIsCalled) {
  // Starts the same lesson over. The tutorial state is written again each time, and BattleLessons
  // is added before Init so that it is there when the stage starts.
  const auto begin = [&] {
    store().UserData->SetTutorial(toNumber(eTutorialState::TUTORIAL_STATE_Stage2Clear), 1);
    destroy(stage->object());
    stage = create("Stage")->add<WorldStage>();
    stage->object()->add<BattleLessons>();
    stage->Init(1, eSTAGETYPE::STAGE_NONE);
    play(0.5f);
  };
  // kLevel holds two of them, one for each lesson. A count of 0 means the way is open, and 1 means
  // that one lesson still shuts it.
  const auto barricades = [] { return scenes::findAll<TutorialBarricade>(true).size(); };
  begin();
  EXPECT_EQ(barricades(), 0u) << "nobody would come";

  row(table->Cards, 1).SptBOWorkType = 1;
  addCard(31, 1);
  // The equipped card is what sets the second run apart from the first: now there is a supporter
  // to call.
  store().GetCharData(1)->EquipCard[0] = 31;
  begin();
  EXPECT_TRUE(stage->IsLesson);
  EXPECT_EQ(barricades(), 1u);
  stage->Moments(World::eMoment::SupporterCalled);
  EXPECT_EQ(barricades(), 1u) << "too early";
  // The order matters. The same call left the barricade standing above and opens it only once the
  // path has ended.
  stage->Moments(World::eMoment::PathEnds);
  stage->Moments(World::eMoment::SupporterCalled);
  EXPECT_EQ(barricades(), 0u);
}

// The lesson puts up one enemy, allows only skills, and keeps the level's own enemies inactive.
// The death of that one enemy undoes all three: the limit is lifted, the barricade goes and the
// others wake.
TEST_F(AStage, LetsNewPlayersPractiseASkillFirst) {
  client->Monsters.fill({{.ID = 3, .MaxHP = 10, .ModelPb = "Test/Partner_G", .Scale = 1}});
  store().UserData->SetTutorial(toNumber(eTutorialState::TUTORIAL_STATE_Stage3Clear), 2);
  stage->object()->add<BattleLessons>();
  stage->Init(1, eSTAGETYPE::STAGE_NONE);
  play(0.5f);
  ASSERT_EQ(stage->EnemyMgr->listEnemy.size(), 1u);
  EXPECT_TRUE(stage->OnlySkills);
  EXPECT_EQ(scenes::findAll<TutorialBarricade>(true).size(), 1u);
  EXPECT_FALSE(stage->EnemyMgr->object()->activeSelf()) << "the others wait";
  stage->EnemyMgr->listEnemy.front()->CommandAction(eActionCommand::Die);
  EXPECT_TRUE(playUntil([&] { return stage->EnemyMgr->object()->activeSelf(); }));
  EXPECT_FALSE(stage->OnlySkills);
  EXPECT_TRUE(scenes::findAll<TutorialBarricade>(true).empty());
}

TEST_F(AStage, IsLostWithTheHero) {
  stage->Init(1, eSTAGETYPE::STAGE_NONE);
  ASSERT_TRUE(stage->Player);
  play(0.5f);
  send(EVENT_GAME_END_TIMER);
  // No time is played between the event and this check, so running out of time takes the hero's
  // life at once.
  EXPECT_LE(stage->Player->curHp, 0);
  EXPECT_TRUE(store().bStageFailure);
  play(4);
  // The defeat stays for more than four seconds before the lobby is loaded.
  EXPECT_FALSE(isLeaving());
  EXPECT_TRUE(playUntil([&] { return isLeaving(); }));
  EXPECT_NE(store().StageClearID, 1);
}

// The row names a level that no bundle holds. Init must then head for the lobby, or the player
// would be stuck in an empty stage.
TEST_F(AStage, LeadsHomeWhenSomethingIsMissing) {
  row(table->Stages, 1).LevelPB = "Nowhere";
  stage->Init(1, eSTAGETYPE::STAGE_NONE);
  EXPECT_TRUE(playUntil([&] { return isLeaving(); }));
}

TEST_F(AStage, OfTheTowerIsClimbedByAParty) {
  row(table->ArenaTowers, 1) = {.ID = 1, .LevelPB = "Level_Tiny", .ClearCondition = toNumber(AllEnemyDead)};
  store().IsTowerStage = true;
  const auto ally = [&](int64_t uid) {
    return std::make_shared<AllyPlayerData>(store().GetCharData(uid), nullptr);
  };
  // The empty middle slot is deliberate: ListPlayer leaves it out and holds 2, while
  // ListTempPlayerInTower keeps it and holds 3.
  store().ListAllyPlayerData = {ally(1), nullptr, ally(3)};
  stage->Init(1, eSTAGETYPE::STAGE_TOWER);
  ASSERT_EQ(stage->ListPlayer.size(), 2u);
  ASSERT_EQ(stage->ListTempPlayerInTower.size(), 3u) << "badges go by the slots";
  const Ref<Player> first = stage->ListPlayer[0], second = stage->ListPlayer[1];
  EXPECT_EQ(stage->Player, first);
  play(0.5f);
  EXPECT_FALSE(second->object()->activeSelf());

  // Moves the first hero away from "Start", whose x is 3, so that an x of 1 below can only be the
  // place where he fell.
  first->SetInitialPosition({1, 0, 2}, {}, first->scale);
  play(0.1f);
  first->curHp = 0;
  send(EVENT_GAME_PLAYER_DEAD);
  EXPECT_EQ(stage->Player, second);
  EXPECT_FALSE(stage->IsOver());
  EXPECT_TRUE(stage->InvinciblePlayer);
  EXPECT_TRUE(second->object()->active());
  EXPECT_NEAR(second->object()->worldPosition().x, 1, 0.1f) << "where the other one fell";
  play(battle->ChangePlayerInvincibleTime + 0.1f);
  EXPECT_FALSE(stage->InvinciblePlayer);

  // The same event that only changed heroes before now ends the stage, since nobody is left to
  // step in.
  second->curHp = 0;
  send(EVENT_GAME_PLAYER_DEAD);
  EXPECT_TRUE(stage->IsEndGame);
}

TEST_F(AStage, CountsBadgesFromWhatWasBefore) {
  const auto player = [&] {
    Player* made = create("Player")->add<Player>();
    made->maxHp = made->curHp = 1000;
    made->attackPower = 100;
    return made;
  };
  Player *first = player(), *last = player();
  table->BadgeOpts.fill({{.OptionID = 1, .EffectType = "x_CharHPUp", .IncEffectValue = 10},
                         {.OptionID = 2, .EffectType = "x_LastCharUp", .IncEffectValue = 100}});
  // Indexed by how many badges match: the two with option 1 take the half at index 2, while the
  // single one with option 2 gets nothing extra.
  config->BadgeSetAddRate = {0, 0, 0.5f};
  const auto badge = [](int32_t option) {
    auto made = std::make_shared<BadgeData>();
    made->OptID[0] = option;
    made->OptVal[0] = 9;
    made->Level = 1;
    made->PosKind = toNumber(eContentsPosKind::ARENA_TOWER);
    return made;
  };
  // Empty slots in either list are passed over.
  AddBadgeStats({first, nullptr, last}, {badge(1), nullptr, badge(1), badge(2)});
  EXPECT_FLOAT_EQ(first->maxHp, 1300) << "two tenths, and a half more of each as they match";
  EXPECT_FLOAT_EQ(first->attackPower, 100);
  // 300 from the matching pair and 1000 from the badge for the last one, both reckoned from the
  // original 1000. Applied one upon the other they would give 2600.
  EXPECT_FLOAT_EQ(last->maxHp, 2300);
  EXPECT_FLOAT_EQ(last->attackPower, 200);
}

}  // namespace
