// Everything that monsters and drones can do: it runs when it is told to, comes to its end, and may be cut
// short in each of its phases. Whatever ends it, nothing stays behind.

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/EnemyParts.h"
#include "battle/enemy/actions/ActionDie.h"
#include "battle/enemy/actions/bell_warden.h"
#include "battle/enemy/actions/hero_copies.h"
#include "battle/enemy/actions/moth_flights.h"
#include "battle/enemy/actions/pier_legs.h"
#include "battle/enemy/actions/walking.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/drone_actions.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/util/layers.h"
#include "engine/asset/bundle.h"
#include "engine/physics/layers.h"
#include "support/fight_fixture.h"

namespace {

// Of the great ones: each waits until it is over.
class LongCutScene : public TestCutScene {
  CLASS(LongCutScene, TestCutScene)
  float GetDuration() const override { return 2; }
  // Quits the scenes that have played at least once and leaves alone those that never started. The
  // action goes unused; it is there so that the function fits the intervene pointer of Deed.
  static void EndAll(ActionBase& /*action*/) {
    for (LongCutScene* scene : scenes::findAll<LongCutScene>())
      if (scene->plays > 0) scene->ForceQuit(true);
  }
};
// The director templates in SetUp name this class by a string, so it has to be registered for them
// to find it.
REGISTER_CLASS(LongCutScene)

constexpr int32_t kMonster = 1, kMinion = 2;
// Five units apart along z. meet puts both back here, so no run starts from where the last one
// ended.
const Vec3 kPlace{0, 0, -4}, kHeroPlace{0, 0, 1};

// One action to try, with what it needs. The hooks are plain function pointers, so the lambdas
// given to them can't capture the fixture and must reach the world through the action or
// World::Instance().
struct Deed {
  const ClassInfo& kind;
  ActionParamPtr how = nullptr;
  const ClassInfo& owner = Enemy::staticClass();
  void (*prepare)(ActionBase& action) = nullptr;    // as its template does
  void (*intervene)(ActionBase& action) = nullptr;  // what others do a second later
};

// Runs one monster with one action at a time. SetUp builds what the runs share: clips, table rows
// and bundles. meet brings a new monster with the action, perform plays it and notes when its look
// changes, and leftBehind names what is still altered afterwards. One fixture lives through many
// runs, so meet has to undo what a run may have changed in the hero and the world.
class EnemyActions : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    using enum eAnimation;
    // Each of these clips carries a strike at 0.1 s, within its 0.3 s, so a run meets the blow as
    // well as the end of the clip.
    for (const eAnimation state : {Appear,
                                   BackDash,
                                   Dash,
                                   Teleport,
                                   TeleportAttack,
                                   Jump01,
                                   Jump02,
                                   Jump03,
                                   JumpAttack,
                                   ChargeBrandish,
                                   ChargeEnd,
                                   ChargeEnd2,
                                   ChargingAttack,
                                   PrepareGestureSkill03,
                                   GestureSkill03,
                                   GestureSkill03_02,
                                   PrepareSlowFallingAttack,
                                   SlowFallingAttack,
                                   FinishSlowFallingAttack,
                                   Attack01,
                                   Attack02,
                                   Attack03,
                                   Attack04,
                                   Attack08,
                                   Attack09,
                                   Skill01,
                                   Skill02,
                                   FlyLanding,
                                   AirAttack01,
                                   StartThrowChain,
                                   EndThrowChain,
                                   TurnLeft,
                                   TurnRight,
                                   Threat,
                                   Hit,
                                   Die})
      clip(state, 0.3f, {strike(0.1f)}, 0.2f);
    for (const eAnimation state : {Idle02, FlyIdle, FlyMove, Walk, Stun, DownIdle})
      clip(state, 0.6f, {}, 0, true);

    GameClientTable::Monster::Param row;
    row.ID = kMonster;
    row.ModelPb = "Test/Fighter_G";
    row.AI = "Calm";
    row.MaxHP = 1000;
    row.MoveSpeed = row.BackwardSpeed = 5;
    // Differs from 1 so that leftBehind notices a scale that was set to 1 instead of being
    // restored.
    row.Scale = 1.5f;
    // Gives "2,0,nobody,2": two entries that name the minion row and, between them, one without a
    // row and one that isn't a number. Reading the list has to get past both.
    row.MinionId = std::to_string(kMinion) + ",0,nobody," + std::to_string(kMinion);
    auto minion = row;
    // The minion is a copy of the row above with an empty list, so that summoning can't go on from
    // minion to minion.
    minion.ID = kMinion;
    minion.MinionId.clear();
    client->Monsters.fill({row, minion});
    hero = fighter(eLayer::Player, kHeroPlace);

    // The row names its AI Calm. The tree under that name picks no target on start, as meet sets
    // the target itself.
    BundleWriter trees;
    trees.add("file", "Calm.json", R"({"Root": {"TargetOnStart": "None"}})", false);
    assets::open("ai", Bundle::openBytes(trees.bytes()));
    BundleWriter directors;
    // Two scenes from one text, with {0} filled by the name. Both carry the LongCutScene that the
    // deeds end through EndAll.
    for (const char* name : {"drt_graxul_wing_destroyed", "drt_draveth_creature_armdestroy_left-right"})
      directors.add("template", name,
                    fillIn(R"({"name": "{0}", "components": [{"class": "LongCutScene"}]})", name), false);
    assets::open("director", Bundle::openBytes(directors.bytes()));
    // Bears the name at the end of the rows' ModelPb: a body with a collider and an idle action,
    // and a child that holds the Animator and the AniEvent.
    BundleWriter units;
    units.add("template", "Fighter_G", R"({"name": "Fighter_G", "components": [{"class": "Enemy"},
      {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "ActionIdle"}],
      "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}]}]})",
              false);
    assets::open("update", Bundle::openBytes(units.bytes()));
  }

  // Prepares one run. Surroundings, world flags and hero are put back first; then comes a new
  // monster with the hero as its locked target. The action is added in the callback of monster and
  // prepare runs right after it, so the action is complete before the short play lets the unit
  // settle.
  void meet(const Deed& deed) {
    enemies->ClearEnvObjects();
    world->IsEndGame = world->ProcessingEnd = false;  // who escapes loses the battle
    hero->SetInitialPosition(kHeroPlace, {}, 1);
    enemy = monster(kMonster, kPlace, deed.owner, [&](SceneObject& body) {
      action = static_cast<ActionBase*>(body.add(deed.kind));
      // Set alike on each action, since perform expects a blow or a death to stop it at whatever
      // moment it comes.
      action->extraCancelCondition = {eActionCondition::All};
      if (deed.prepare) deed.prepare(*action);
    });
    enemy->SetInitialPosition(kPlace, Quat::euler({0, 180, 0}), enemy->scale);  // with its back to the hero
    enemy->SetMainTarget(hero);
    enemy->LockTarget = true;
    play(0.1f);
  }

  // What others see of it.
  std::string phase() const {
    // Joins the clip and four flags into one text. perform begins a new phase when the text
    // changes, so stretches that follow each other and agree in all five count as one.
    return fillIn("{0} {1} {2} {3} {4}", enumName(enemy->aniEvent->curAniType), enemy->IsShowMesh,
                  enemy->TemporaryInvincible, enemy->isGrounded, enemy->isFalling);
  }

  using Cut = void (*)(Enemy&);
  static void strikeIt(Enemy& enemy) {
    enemy.CommandAction(eActionCommand::Hit, std::make_shared<ActionParamHit>());
  }
  static void killIt(Enemy& enemy) { enemy.CommandAction(eActionCommand::Die); }
  static void takeItAway(Enemy& enemy) { enemy.Deactivate(); }

  // Until its end, or until somebody cuts it short after so many seconds; who has left then comes again.
  // Gives the times at which its phases began.
  std::vector<float> perform(const Deed& deed, float cutAt = 100, Cut cut = nullptr) {
    // The default cutAt of 100 lies beyond the limit of 40 s below, so a run without a cut never
    // calls the null pointer.
    meet(deed);
    std::vector<float> begins;
    std::string last;
    EXPECT_TRUE(enemy->CommandAction(action->actionCommand, deed.how));
    // action is tested as well, because the Ref empties if its object is destroyed during the run.
    for (float passed = 0; action && action->isPlaying; passed += time::kPhysicsStep) {
      // The comma operator reports the failure and still returns the phases found so far.
      if (passed > 40) return ADD_FAILURE() << "it has no end: " << phase(), begins;
      // last starts empty, so the first round already notes a phase at 0.
      if (const std::string now = phase(); now != last) {
        begins.push_back(passed);
        last = now;
      }
      // passed is a sum of float steps and may miss 1 by a little, hence the tolerance.
      if (deed.intervene && std::abs(passed - 1) < 0.001f) deed.intervene(*action);
      if (passed >= cutAt) {
        cut(*enemy);
        EXPECT_FALSE(action->isPlaying);
        // Keeps the cut from coming again should the action go on after all; such a run then ends
        // by itself or at the 40 s limit.
        cutAt = 100;
        // A cut may leave a long scene playing after its action has stopped, and the loop is left
        // before intervene could end it.
        LongCutScene::EndAll(*action);
      }
      play(time::kPhysicsStep);
    }
    // One who still has life passes at once; one who was killed must fade by itself until it is
    // inactive.
    EXPECT_TRUE(enemy->curHp > 0 || playUntil([&] { return !enemy->IsActivate(); })) << "it doesn't fade";
    // Both the killed and those taken away come back through Activate, so leftBehind also sees
    // what a second life inherits.
    if (!enemy->IsActivate()) enemy->Activate();
    // A cut flight or jump may still have to come down. The traces are looked for on the ground,
    // with no action left.
    EXPECT_TRUE(playUntil([&] { return !enemy->actionSystem->peek() && enemy->isGrounded; }));
    return begins;
  }

  // Names in words whatever differs from a monster at rest, or gives an empty text. One that is
  // still invincible and on a wrong layer gives "invincible, another layer". The last two entries
  // look beyond the monster, at the collisions between the layers and at the hero, as an action
  // may alter those too.
  std::string leftBehind() const {
    const SceneObject& body = *enemy->object();
    const std::pair<bool, const char*> traces[] = {
        {!enemy->IsActivate(), "gone"},
        {!enemy->IsShowMesh, "not seen"},
        {enemy->TemporaryInvincible, "invincible"},
        {enemy->isLockDie, "can't die"},
        {enemy->CurrentSuperArmor != Unit::eSuperArmor::None, "in armour"},
        {!enemy->checkRayCollision, "goes through walls"},
        {!enemy->MainCollider->IsEnable(), "can't be touched"},
        {enemy->rigidBody->isKinematic || !enemy->rigidBody->useGravity, "hangs there"},
        {enemy->AI->IsStop, "has no will"},
        {body.parent() != nullptr, "hangs on something"},
        {std::abs(body.scale().x - 1.5f) > 0.001f, "another size"},
        {body.layer() != toNumber(eLayer::Enemy), "another layer"},
        {!physics::layersCollide(toNumber(eLayer::Player), toNumber(eLayer::Enemy)), "heroes pass monsters"},
        {hero->TemporaryInvincible || hero->rigidBody->isKinematic, "a hero is held"}};
    std::string all;
    for (const auto& [isLeft, what] : traces)
      if (isLeft) all += std::string(all.empty() ? "" : ", ") + what;
    return all;
  }

  Fighter* hero = nullptr;
  Ref<Enemy> enemy;
  Ref<ActionBase> action;
};

template <class T>
const ClassInfo& kind() {
  return T::staticClass();
}

// Plays each deed once undisturbed to learn when its phases begin, then once more for each phase
// and each way to cut it. An action with four phases is run 1 + 4 * 3 = 13 times, and after each
// run the monster must bear no trace.
TEST_F(EnemyActions, EndAndLeaveNothingBehind) {
  const auto seconds = std::make_shared<ActionParamAI>();
  // Equal bounds leave nothing to chance: whatever is drawn between them is 0.5.
  seconds->minValue = seconds->maxValue = 0.5f;
  const auto around = std::make_shared<ActionParamHangingAround>();
  around->minDuration = around->maxDuration = 3;
  const auto held = std::make_shared<ActionParamForPlayerSkill>();
  const ClassInfo& winged = kind<EnemyParts>();
  // Takes everyone in the list but the action's owner out of the battle, one second into the run.
  const auto killMinions = [](ActionBase& action) {
    for (Unit* unit : World::Instance()->EnemyMgr->listEnemy)
      if (unit != action.owner()) unit->Deactivate();
  };

  // The entries follow the order of Deed: kind, how, owner, prepare, intervene. Those left out
  // keep their defaults, so a plain action of a plain Enemy needs no more than its kind.
  const Deed deeds[] = {
      {kind<ActionAppear>()},
      {kind<ActionWait>(), seconds},
      {kind<ActionBackDash>()},
      {kind<ActionAttack>()},
      {kind<ActionMoveToTarget>()},
      {kind<ActionHangingAround>(), around},
      {kind<ActionForPlayerSkill>(), held, kind<Enemy>(), nullptr,
       [](ActionBase& action) { static_cast<ActionForPlayerSkill&>(action).EndImmediate(); }},
      {kind<ActionEnemyDash>()},
      {kind<ActionEnemyTeleport>()},
      {kind<ActionEnemyTeleportForward>()},
      {kind<ActionEnemyTeleportBack>()},
      {kind<ActionEnemySummonMinion>()},
      {kind<ActionEnemyUseBattleOption>(), nullptr, kind<Enemy>(),
       [](ActionBase& action) {
         static_cast<ActionEnemyUseBattleOption&>(action).StartAni = eAnimation::Skill01;
       }},
      {kind<ActionEnemyVelsaBrandish>()},
      {kind<ActionEnemyVelsaCloneAttack>()},
      {kind<ActionEnemyVelsaJumpDownAttack>()},
      {kind<ActionEnemyBrivetJumpDownAttack>()},
      {kind<ActionEnemyBrivetTeleportAttack>()},
      {kind<ActionEnemyMirenneJumpThrowAttack>()},
      {kind<ActionEnemyMirenneWhirlWind>()},
      {kind<ActionEnemyDorvaneJumpSlowFallingAttack>()},
      {kind<ActionHaldisHideAndAttack>()},
      {kind<ActionHaldisWheelAttack>()},
      {kind<ActionHaldisStatSpeedUp>(), seconds},
      {kind<ActionSkarnDefence>(), nullptr, kind<Enemy>(), nullptr,
       [](ActionBase& action) { action.OnUpdating(nullptr); }},
      {kind<ActionGraxulBreath>(), nullptr, winged},
      {kind<ActionGraxulDownhill>(), nullptr, winged},
      {kind<ActionGraxulBrokenWings>(), nullptr, winged, nullptr, LongCutScene::EndAll},
      {kind<ActionDravethSummon>(), nullptr, kind<Enemy>(), nullptr, killMinions},
      {kind<ActionDravethThrowChain>(), nullptr, kind<Enemy>(),
       [](ActionBase& action) {
         // Stands for what a template would supply: a chain that is a trigger and is inactive at
         // first.
         SceneObject* chain = create("Chain");
         chain->add<BoxCollider>()->trigger = true;
         chain->setActive(false);
         static_cast<ActionDravethThrowChain&>(action).PSCHain = chain;
       }},
      {kind<ActionDravethCreatureSummon>()},
      {kind<ActionDravethCreatureToGroggy>()},
      {kind<AcrionDravethCreatureBrokenArm>(), nullptr, kind<Enemy>(),
       [](ActionBase& action) {
         for (const char* arm : {"mon_L_arm", "mon_R_arm"}) create(arm, action.object())->add<EnemyMesh>();
       },
       LongCutScene::EndAll},
      {kind<ActionTBossAttack>(), nullptr, winged},
      {kind<ActionTBossLegFollowTarget>(), nullptr, winged},
      {kind<ActionThreat>()}};
  constexpr std::pair<const char*, Cut> cuts[] = {
      {"struck", strikeIt}, {"killed", killIt}, {"taken away", takeItAway}};
  for (const Deed& deed : deeds) {
    SCOPED_TRACE(deed.kind.name);
    // The times come from the undisturbed run; the cuts below rely on the action keeping the same
    // timing when it is repeated.
    const std::vector<float> phases = perform(deed);
    EXPECT_EQ(leftBehind(), "");
    for (const float begin : phases)
      for (const auto& [how, cut] : cuts) {
        SCOPED_TRACE(fillIn("{0} {1:0.00} s after its beginning", how, begin + 0.04f));
        // 0.04 s later lies within the phase and not on its border: one that began at 0.3 is cut
        // at 0.34.
        perform(deed, begin + 0.04f, cut);
        EXPECT_EQ(leftBehind(), "");
      }
  }
}

// Their last deed takes them out of the battle, with nobody to come back for it.
TEST_F(EnemyActions, LeaveForGood) {
  for (const ClassInfo* kind :
       {&ActionDie::staticClass(), &ActionGateDie::staticClass(), &ActionDisappear::staticClass()}) {
    SCOPED_TRACE(kind->name);
    meet({*kind});
    int32_t ends = 0;
    // Counts how often the action reports its end, which may happen once at most.
    action->OnEndCallback.add(Callback<void()>::unowned([&] { ++ends; }));
    enemy->CommandAction(action->actionCommand);
    EXPECT_TRUE(playUntil([&] { return !enemy->IsActivate(); }));
    // Leaves time for a late second end to show before the count is read.
    play(1);
    // The monster's leaving may have ended the battle; the flags are cleared so that it comes back
    // into a running one.
    world->IsEndGame = world->ProcessingEnd = false;
    EXPECT_LE(ends, 1);
    // Holds for the one that disappears too: leaving costs it all its life.
    EXPECT_LE(enemy->curHp, 0);
    enemy->Activate();
    play(0.1f);
    EXPECT_EQ(leftBehind(), "") << "it comes again as new";
  }
}

// Gives one drone three actions, commands one of them and then another, which must take its place
// at once. After a second the beam has to have wounded the monster, and the other two must not
// have.
TEST_F(EnemyActions, OfDronesStopWhenTheyAreCalledBack) {
  const ClassInfo* kinds[] = {&ActionDroneFollowOwner::staticClass(), &ActionDroneGunFire::staticClass(),
                              &ActionDroneLaserAttack::staticClass()};
  for (const ClassInfo* kind : kinds) {
    SCOPED_TRACE(kind->name);
    // Supplies a monster as the target; its waiting action is never commanded here.
    meet({ActionWait::staticClass()});
    SceneObject* object = create("Drone");
    object->add<CmptMovement>();
    object->add<CmptRotateByDirection>();
    // The drone gets all three kinds in each round, since the second command needs another action
    // to turn to.
    for (const ClassInfo* one : kinds) object->add(*one);
    auto* drone = object->add<DroneUnit>();
    drone->withoutAniEvent = true;
    drone->Init(0, eCharacterType::Other, "");
    drone->SetDroneUnit(DroneUnit::eDroneType::BySupporter, hero, 0, 0, 0.1f);
    drone->SetDroneAttackPower(50);
    drone->SetInitialPosition({0, 2, 0}, {}, 1);
    drone->Activate();
    // Without a target in reach the check of the wounds would prove nothing, so the test stops
    // here.
    ASSERT_TRUE(drone->GetMainTargetCollider(true, 30));

    const auto* deed = static_cast<const ActionBase*>(object->get(*kind));
    const float life = enemy->curHp;
    drone->CommandAction(deed->actionCommand);
    play(1);
    EXPECT_TRUE(deed->isPlaying);
    EXPECT_EQ(enemy->curHp < life, kind == kinds[2]) << "only the beam hurts by itself";
    // Following gives way to the beam, and both attacks give way to following, so next is never
    // the kind under test.
    const eActionCommand next =
        kind == kinds[0] ? eActionCommand::DroneLaserAttack : eActionCommand::DroneFollowOwner;
    drone->CommandAction(next);
    EXPECT_FALSE(deed->isPlaying);
    EXPECT_EQ(drone->actionSystem->peek()->actionCommand, next);
    // Leaving the battle must also drop the action that has just begun.
    drone->Deactivate();
    EXPECT_FALSE(drone->actionSystem->peek());
  }
}

}  // namespace
