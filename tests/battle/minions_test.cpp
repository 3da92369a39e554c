/*
 * Puts summoned minions and drones beside a hero and checks what they take from it: strength,
 * side, target and place. SetUp opens two bundles made in memory, a fighter template and an AI
 * file. summon() writes a monster row that names both and creates the minion from it, while
 * drone() assembles its unit by hand. letBite() gives a unit an endless action for tests that need
 * it busy attacking.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/BTBase.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

// Goes on until somebody ends it.
class ActionBite : public ActionEnemyBase {
  CLASS(ActionBite, ActionEnemyBase)
  int32_t options = 0;
  ActionBite() { actionCommand = eActionCommand::Attack01; }
  float GetAtkRange() override { return 10; }
  // Waits one physics step at a time, so it gives control back and yet stays the current action.
  Routine UpdateAction() override {
    for (;;) co_await nextPhysicsStep();
  }
  void ExecuteBattleOption(eBOTimingType timing, bool) override {
    if (timing != eBOTimingType::Use) ++options;  // it has just begun to bite
  }
};
REGISTER_CLASS(ActionBite)

void letBite(Unit& unit) {
  if (unit.actionSystem->HasNoAction()) unit.actionSystem->AddAction({unit.object()->add<ActionBite>()});
  unit.CommandAction(eActionCommand::Attack01);
}

class Minions : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    hero = fighter(eLayer::Player, {});
    BundleWriter writer;
    writer.add("template", "Fighter_G", R"({"name": "Fighter_G", "components": [{"class": "Fighter"},
      {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8}, {"class": "ActionBite"}],
      "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}]}]})",
               false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    BundleWriter trees;
    trees.add("file", "Wolf.json", R"({"Root": {"TargetOnStart": "None"}})", false);
    assets::open("ai", Bundle::openBytes(trees.bytes()));
  }
  PlayerMinion* summon() {
    GameClientTable::Monster::Param wolf;
    wolf.ID = 16;
    // Names the template that SetUp put into its bundle, as AI names Wolf.json; they have to
    // change together.
    wolf.ModelPb = "Test/Fighter_G";
    wolf.AI = "Wolf";
    wolf.MaxHP = 300;
    wolf.Shield = 20;
    wolf.Scale = 1;
    client->Monsters.fill({wolf});
    PlayerMinion* minion = GameSupport::CreatePlayerMinion(16, hero);
    if (!minion) return nullptr;
    minion->SetInitialPosition({0, 0, 8}, {}, 1);
    minion->Activate();
    return minion;
  }
  DroneUnit* drone(int32_t place) {
    SceneObject* object = create("Drone");
    object->add<RigidBody>();
    object->add<CmptMovement>();
    object->add<CmptRotateByDirection>();
    auto* drone = object->add<DroneUnit>();
    drone->withoutAniEvent = true;
    drone->Init(0, eCharacterType::Other, "");
    drone->SetDroneUnit(DroneUnit::eDroneType::BySupporter, hero, place, 0, 0.3f);
    drone->SetInitialPosition({0, 1, 0}, {}, 1);
    drone->Activate();
    return drone;
  }
  Fighter* hero = nullptr;
};

TEST_F(Minions, FightWithTheirOwnersStrength) {
  PlayerMinion* minion = summon();
  ASSERT_TRUE(minion);
  EXPECT_EQ(minion->curHp, 300);
  EXPECT_EQ(minion->CurrentSuperArmor, Unit::eSuperArmor::Lv2) << "it has a shield";
  EXPECT_TRUE(minion->AI);
  EXPECT_EQ(world->ListPlayerSummons, std::vector<Ref<Unit>>{minion});
  hero->IncreaseSummonsAttackPowerRate = 0.2f;
  // 100 grows by the hero's 0.2 to 120, and the second round starts from 100 again. The layer
  // follows the owner's; Player comes last and leaves the minion on the hero's side.
  for (const auto& [owner, own] :
       {std::pair{eLayer::Enemy, eLayer::EnemyClone}, std::pair{eLayer::Player, eLayer::PlayerClone}}) {
    minion->SetMinionAttackPower(toNumber(owner), 100);
    EXPECT_FLOAT_EQ(minion->attackPower, 120);
    EXPECT_EQ(minion->object()->layer(), toNumber(own));
  }

  letBite(*minion);
  const auto* bite = minion->actionSystem->GetAction<ActionBite>(eActionCommand::Attack01);
  ASSERT_TRUE(bite);
  // What is done to the minion isn't passed on to its action, but what it does is: OnHit leaves
  // the count at 0, OnAttack makes it 1.
  minion->ExecuteBattleOption(eBOTimingType::OnHit, 0, false, false, nullptr);
  EXPECT_EQ(bite->options, 0);
  minion->ExecuteBattleOption(eBOTimingType::OnAttack, 0, false, false, nullptr);
  EXPECT_EQ(bite->options, 1);

  minion->Deactivate();
  EXPECT_TRUE(world->ListPlayerSummons.empty());
}

TEST_F(Minions, GoForThoseNearTheirOwner) {
  // This one is 3 from the owner and 11 from the minion at z = 8; the other is 20 from the owner
  // and 12 from the minion.
  const Fighter* near = fighter(eLayer::Enemy, {0, 0, -3});
  fighter(eLayer::Enemy, {0, 0, 20});
  hero->object()->setWorldRotation(Quat::euler({0, 180, 0}));
  PlayerMinion* minion = summon();
  EXPECT_TRUE(minion->GetMainTargetCollider(true));
  EXPECT_EQ(minion->mainTarget, near);
}

TEST_F(Minions, LeaveForCutScenes) {
  PlayerMinion* minion = summon();
  // The AI has to be running first, or IsStop would tell nothing about the cut scene.
  minion->StartBT();
  auto* scene = create("Scene")->add<TestCutScene>();
  scene->Play();
  play(0.1f);
  EXPECT_FALSE(minion->IsShowMesh);
  EXPECT_TRUE(minion->AI->IsStop);
  scene->ForceQuit(true);
  // The scene is over, but a paused world still keeps the minion away. Both have to end before its
  // mesh and AI return.
  world->IsPause = true;
  play(0.1f);
  EXPECT_FALSE(minion->IsShowMesh);
  world->IsPause = false;
  play(0.1f);
  EXPECT_TRUE(minion->IsShowMesh);
  EXPECT_FALSE(minion->AI->IsStop);
}

// --- Drones

TEST_F(Minions, DronesFlyAtTheirPlace) {
  const std::pair<int32_t, Vec3> cases[] = {
      {-1, {1, 0, 0.5f}}, {0, {0.5f, 0, 0.5f}}, {1, {-0.5f, 0, 0.5f}}, {3, {-0.5f, 0, -0.5f}}};
  for (const auto& [place, offset] : cases) {
    DroneUnit* one = drone(place);
    one->SetInitialPosition({0, 1, -10}, {}, 1);
    for (int32_t i = 0; i < 200; ++i) {
      one->UpdateMovement(nullptr);
      play(0.02f);
    }
    // The goal lies 1.2 times the hero's height above its ground. The drone gets 4 s to come from
    // z = -10 and halts about 1 short of the goal, so the distance expected is 1, not 0.
    const float height = hero->MainCollider->height() * 1.2f;
    const Vec3 goal = hero->posOnGround + offset + Vec3{0, height, 0};
    EXPECT_NEAR(length(one->object()->worldPosition() - goal), 1, 0.1f) << place;
  }
}

TEST_F(Minions, DronesShootWhomTheySee) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 15});
  const struct {
    const char* what;
    float dist;
    bool shoots, found;
  } cases[] = {{"far", 5, false, false}, {"within its sight", 30, false, true}, {"it shoots", 5, true, true}};
  for (const auto& [what, dist, shoots, found] : cases) {
    // A new drone for each case, so that a target found earlier can't be carried over.
    DroneUnit* one = drone(0);
    // The enemy is 15 away, so a dist of 5 doesn't reach it. A drone that is biting finds it with
    // the same 5.
    if (shoots) letBite(*one);
    EXPECT_EQ(one->GetMainTargetCollider(true, dist) != nullptr, found) << what;
    EXPECT_EQ(one->mainTarget == enemy, found) << what;
  }
  DroneUnit* one = drone(0);
  SceneObject* wall = box(eLayer::Wall_Inside, {0, 1, 5}, {4, 4, 0.2f});
  EXPECT_FALSE(one->GetMainTargetCollider(true, 30));
  EXPECT_FALSE(one->mainTarget);
  wall->setActive(false);
  EXPECT_TRUE(one->GetMainTargetCollider(true, 30));
}

}  // namespace
