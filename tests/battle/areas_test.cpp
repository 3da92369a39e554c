/*
 * Plays a small level and checks how its areas, waves, door, barricade and portal act on one
 * another. SetUp packs units and level into a bundle in memory, swaps the fixture's world for one
 * that counts wins, and starts the level while the hero stands outside. The tests then move the
 * hero with goTo(), fell foes with strike() or strikeAll(), and wait with playUntil() until the
 * level has reacted. How far it has come is read from the indexes of area and wave in the
 * BattleAreaManager.
 */
#include "assets/ResourceMgr.h"
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/enemy_kinds.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BattleArea.h"
#include "battle/world/BattleAreaManager.h"
#include "battle/world/BattleSpawnGroup.h"
#include "battle/world/PortalEntry.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

// Knows only that all have fallen.
class LevelWorld : public World {
  CLASS(LevelWorld, World)
  int32_t wins = 0;
  // Hits go on to World, which deals with them, and the news that all enemies are dead is counted.
  // Other events end here, so the end of a battle sets nothing else going.
  void OnEvent(BaseEvent& evt) override {
    if (evt.eventType == eEventType::EVENT_GAME_ALL_ENEMY_DEAD) ++wins;
    if (evt.eventType == eEventType::EVENT_BATTLE_ON_DIRECT_HIT) World::OnEvent(evt);
  }
};
REGISTER_CLASS(LevelWorld)

constexpr const char* kUnit =
    R"({"name": "Fighter_G", "layer": {0}, "tag": "{1}", "components": [{"class": "{2}"}, {"class": "RigidBody"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "CmptMovement"},
  {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"}, {"class": "{3}"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}], "children": [{"name": "root"}]}]})";

// A square with two waves, the second one out of a door; from there a portal leads to a yard with a single
// foe.
constexpr const char* kLevelOfAreas = R"({"name": "Level", "components": [
    {"class": "BattleAreaManager", "MaxSpawnMonsterCount": 2, "kBattleAreaList": ["Square", "Yard"]}], "children": [
  {"name": "Square", "components": [
     {"class": "BattleArea", "kSpawnGroupList": ["Calm", "Storm"], "kExitBarricade": "Exit", "ListPathGroup": ["Way"], "portalEntry": "In", "portalExit": "Out"},
     {"class": "BoxCollider", "trigger": true, "center": [0, 1, 0], "size": [4, 2, 4]}], "children": [
    {"name": "Exit", "position": [0, 0, 6], "components": [{"class": "Barricade"}]},
    {"name": "Way", "components": [{"class": "PathGroup"}], "children": [{"name": "0"}, {"name": "1", "position": [0, 0, 8]}]},
    {"name": "Calm", "components": [{"class": "BattleSpawnGroup", "kSpawnPointList": ["A", "B", "C"]}], "children": [
      {"name": "A", "position": [-4, 0, 4], "components": [{"class": "BattleSpawnPoint"}]},
      {"name": "B", "position": [4, 0, 4], "components": [{"class": "BattleSpawnPoint"}]},
      {"name": "C", "position": [0, 0, 5], "components": [{"class": "BattleSpawnPoint", "startDealy": 0.1}]}]},
    {"name": "Storm", "components": [{"class": "BattleSpawnGroup", "kSpawnPointList": ["Door"]}], "children": [
      {"name": "Door", "position": [0, 0, 8], "components": [
        {"class": "BattleSpawnPoint", "spawnIntervalTime": 0.2, "maxMonsterCount": -1, "GateObjTableId": 2}]}]},
    {"name": "In", "layer": 21, "position": [0, 0, 12], "components": [
      {"class": "PortalEntry"}, {"class": "BoxCollider", "trigger": true, "center": [0, 1, 0], "size": [2, 2, 2]}]},
    {"name": "Out", "layer": 21, "position": [0, 0, 20], "components": [
      {"class": "PortalExit"}, {"class": "BoxCollider", "trigger": true, "center": [0, 1, 0], "size": [1, 2, 1]}]}]},
  {"name": "Yard", "position": [0, 0, 24], "components": [
     {"class": "BattleArea", "kSpawnGroupList": ["Last"]},
     {"class": "BoxCollider", "trigger": true, "center": [0, 1, 0], "size": [4, 2, 4]}], "children": [
    {"name": "Last", "components": [{"class": "BattleSpawnGroup", "kSpawnPointList": ["A"]}], "children": [
      {"name": "A", "position": [0, 0, 4], "components": [{"class": "BattleSpawnPoint"}]}]}]}]})";

class Levels : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Hit, 0.1f);
    clip(eAnimation::Die, 0.1f);
    destroy(fighter(eLayer::Enemy, {0, 0, -20})->object());  // it has opened the clips
    BundleWriter writer;
    writer.add("template", "Fighter_G", fillIn(kUnit, 8, "Player", "Player", "ActionDie"), false);
    writer.add("template", "Foe_G", fillIn(kUnit, 9, "Enemy", "Enemy", "ActionDie"), false);
    // The same body as the others, but as an EnemyGate that dies with ActionGateDie; strikeAll()
    // tells it from common foes by that class.
    writer.add("template", "Door_G", fillIn(kUnit, 31, "Enemy", "EnemyGate", "ActionGateDie"), false);
    writer.add("template", "Level", kLevelOfAreas, false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    // 10 HP against blows of 1000, so one hit fells a foe.
    GameClientTable::Monster::Param foe{.ID = 1, .MaxHP = 10, .ModelPb = "Test/Foe_G", .Scale = 1},
        door = foe;
    // The number that the spawn point "Door" gives as its GateObjTableId; any other would leave
    // the second wave without its door.
    door.ID = 2;
    door.ModelPb = "Test/Door_G";
    client->Monsters.fill({foe, door});
    config->CharGradeStatRate = {1, 1};
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 4, .HP = 1000, .ATK = 100};

    // LevelWorld takes the place of the fixture's world. It has to be there with its stage type
    // and player before the level is made and started.
    destroy(world->object());
    stage = create("LevelWorld")->add<LevelWorld>();
    stage->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    stage->Player = hero = GameSupport::CreatePlayer(addChar(1, 7), false, false);
    // Ends SetUp when there is no hero, and the test's body is then not run, so nothing below
    // works on a null pointer.
    ASSERT_TRUE(hero);
    // The square's trigger reaches from -2 to 2 along z, so at -8 the hero is outside and no wave
    // begins yet.
    goTo({0, 0, -8});
    level = ResourceMgr::CreateFromAssetBundle<BattleAreaManager>("background", "Level");
    ASSERT_TRUE(level);
    stage->EnemyMgr = level;
    // Switched off while Init prepares it; Active() then sets it going.
    level->object()->setActive(false);
    level->Init();
    level->Active();
  }

  void goTo(const Vec3& place) {
    hero->SetInitialPosition(place, {}, 1);
    // Some time has to pass for the triggers to notice the hero at the new place.
    play(0.1f);
  }
  BaseEnemyMgr::Units foes() const { return level->GetActiveEnemies(nullptr); }
  // Sends the hit as an event from the hero straight to the foe's collider, so neither distance
  // nor an attack animation has to fit.
  void strike(Unit* foe) {
    AttackEvent evt;
    evt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
    evt.sender = hero;
    evt.aniEvent = std::make_shared<sAniEvent>();
    evt.aniEvent->behaviour = eBehaviour::Attack;
    evt.atkPower = 1000;
    evt.atkDir = eAttackDirection::Around;
    evt.listTargetCollider = {foe->MainCollider};
    EventMgr::Instance()->SendEvent(evt);
  }
  // Leaves the door standing, so that a test decides for itself when the door falls.
  void strikeAll() {
    for (Unit* foe : foes())
      if (!dynamic_cast<EnemyGate*>(foe)) strike(foe);
  }
  EnemyGate* door() const {
    for (Unit* foe : foes())
      if (auto* gate = dynamic_cast<EnemyGate*>(foe)) return gate;
    return nullptr;
  }
  bool isAt(int32_t area, int32_t wave) const {
    return level->CurBattleAreaIndex == area && level->CurSpawnGroupIndex == wave;
  }

  LevelWorld* stage = nullptr;
  Player* hero = nullptr;
  BattleAreaManager* level = nullptr;
};

TEST_F(Levels, LeadFromWaveToWaveAndThroughAPortalToTheLastFoe) {
  const BattleArea& square = *level->GetBattleArea(0);
  // Counted before anybody appears. The same number at the end shows that the foes come from those
  // made beforehand.
  const size_t made = level->listEnemy.size();
  play(1);
  EXPECT_TRUE(foes().empty()) << "nobody comes before the player does";

  goTo({});
  EXPECT_FALSE(level->PathFrom({}).empty());
  ASSERT_TRUE(playUntil([&] { return foes().size() == 2; }));
  // The third point waits 0.1 s of its own. After 0.5 s it is therefore the limit of two that
  // holds its foe back.
  play(0.5f);
  EXPECT_EQ(foes().size(), 2u) << "the third one waits until there is room";
  strikeAll();
  ASSERT_TRUE(playUntil([&] { return foes().size() == 1; }));
  EXPECT_TRUE(isAt(0, 0));
  strikeAll();

  ASSERT_TRUE(playUntil([&] { return isAt(0, 1) && door(); }));
  // The door counts among the foes, so more than one means that somebody has come out. Its
  // maxMonsterCount of -1 sets no end, and four rounds must bring new foes each time.
  for (int32_t i = 0; i < 4; ++i) {
    EXPECT_TRUE(playUntil([&] { return foes().size() > 1; })) << "the door lets in more, " << i;
    strikeAll();
  }
  // As long as the door stands, the wave isn't over, however many have fallen: barricade and
  // portal stay shut.
  EXPECT_TRUE(isAt(0, 1));
  EXPECT_TRUE(square.kExitBarricade->object()->active());
  EXPECT_FALSE(square.HasOpenPortal());
  strike(door());
  ASSERT_TRUE(playUntil([&] {
    // Struck again at each check, because foes that came out before the door fell must fall as
    // well before the portal opens.
    strikeAll();
    return square.HasOpenPortal();
  }));
  EXPECT_FALSE(square.kExitBarricade->object()->active());

  // The place of the entry "In". The hero is expected at z = 20, where "Out" stands, and the
  // square he has left is switched off.
  goTo({0, 0, 12});
  ASSERT_TRUE(playUntil([&] { return !square.object()->active(); }));
  EXPECT_NEAR(hero->object()->worldPosition().z, 20, 0.5f);
  Vec3 on;
  ASSERT_TRUE(level->FindWayOn(on));
  // The way on leads to the yard, which stands at z = 24.
  EXPECT_EQ(on.z, 24);
  EXPECT_TRUE(level->PathFrom(hero->object()->worldPosition()).empty()) << "nothing leads back to the square";
  goTo({0, 0, 24});
  ASSERT_TRUE(playUntil([&] { return isAt(1, 0) && foes().size() == 1; }));
  EXPECT_EQ(stage->wins, 0);
  strikeAll();
  EXPECT_TRUE(playUntil([&] { return stage->wins > 0; }));
  // Gives a second message the time to arrive; the win must be told once.
  play(0.5f);
  EXPECT_EQ(stage->wins, 1);
  EXPECT_EQ(level->listEnemy.size(), made) << "nobody is made in the battle";
}

TEST_F(Levels, LetNobodyInThroughABrokenDoor) {
  level->MaxSpawnMonsterCount = 0;  // the door brings out all that there are, and others would wait
  goTo({});
  ASSERT_TRUE(playUntil([&] {
    strikeAll();
    return isAt(0, 1) && door();
  }));
  // The door itself and two foes that it has let out.
  ASSERT_TRUE(playUntil([&] { return foes().size() == 3; }));
  // Ten times the door's interval of 0.2 s, so it has had its chance to bring out whoever is left.
  play(2);
  strike(door());
  play(0.3f);
  strikeAll();
  // Fallen foes would be free to come again by now, and the interval has passed many times. With
  // the door broken, nobody may appear.
  play(2);
  EXPECT_TRUE(foes().empty());
}

TEST_F(Levels, BeginWhereABrokenOffRunEnded) {
  account().ContinueStage = true;
  settings::setInt("SAVE_STAGE_BATTLE_AREA_ID_", 0);
  // Names the second wave, "Storm". Its door appears although no foe of the first wave was struck.
  settings::setInt("SAVE_STAGE_SPAWN_GROUP_ID_", 1);
  settings::setFloat("SAVE_STAGE_PLAYER_HP_", 300);
  level->Active();
  EXPECT_TRUE(playUntil([&] { return door() != nullptr; })) << "the first wave is over";
  // The saved 300 and not the full 1000 of the character.
  EXPECT_EQ(hero->curHp, 300);
  // The square has just the waves 0 and 1, so the saved place doesn't exist and must be turned
  // down.
  settings::setInt("SAVE_STAGE_SPAWN_GROUP_ID_", 7);
  EXPECT_FALSE(level->GetStartPoint()) << "of a level that has changed one begins at the start";
}

TEST_F(Levels, GoOnWhereNobodyCanCome) {
  constexpr int32_t kUnknown = 99;
  // The level from SetUp has been through Init already. A new one is needed, so that the unknown
  // ids are in place before its Init.
  destroy(level->object());
  stage->EnemyMgr = level = ResourceMgr::CreateFromAssetBundle<BattleAreaManager>("background", "Level");
  level->DefenceObjTableId = kUnknown;
  // Changes the first wave alone. "Storm" stays as it is, and its door shows that the level has
  // moved on.
  for (BattleSpawnPoint* point : level->object()->findInTree("Calm")->getAllInChildren<BattleSpawnPoint>())
    point->kMonsterID = kUnknown;
  level->object()->setActive(false);
  level->Init();
  level->Active();
  goTo({});
  EXPECT_TRUE(playUntil([&] { return isAt(0, 1) && door(); })) << "a wave without anybody is over at once";
  EXPECT_FALSE(level->otherObject);
}

}  // namespace
