/*
 * Checks Gromel's skills: two streams of blows, homing snakes, a blink behind the enemy, and two
 * skills that answer a perfect evade with discs or with newts. SetUp writes projectile and unit
 * templates into bundles held in memory and fills the monster table, so that the skills find by
 * name or id what they spawn. Each test then learns one skill or two in turn, starts it by
 * command, or directly where it runs beside other actions, and compares health, positions and
 * projectiles after set times. The cool time is 3 s, so a test that uses a skill again sooner has
 * to stop it first.
 */
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/player/PlayerMinion.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/UnitCollider.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class GromelMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter shots, units;
    // Both projectiles share one template and differ only in how they fly and do damage. The first
    // entry has to spell out std::pair, since the type of the list is deduced from it.
    for (const auto& [name, flight] :
         {std::pair("pjt_character_gromel_firesnake",
                    R"("damageType": "Once", "type": "Homing", "value1": 10, "homingRandomTarget": false)"),
          {"pjt_character_gromel_evade",
           R"("damageType": "Dot", "tick": 0.4, "type": "Effect", "passEnemy": true)"}})
      shots.add("template", name,
                R"({"name": "Glass", "layer": 25, "components": [
          {"class": "RigidBody", "useGravity": false, "isKinematic": true},
          {"class": "Projectile", "main": "main", "duration": 2, )" +
                    std::string(flight) + R"(}],
          "children": [{"name": "main", "layer": 25, "components": [
              {"class": "BoxCollider", "trigger": true, "center": [0, 0, 1.2], "size": [2, 3, 2]}]}]})",
                false);
    units.add("template", "Newt_G", R"({"components": [{"class": "PlayerMinion"},
      {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8}],
      "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}]}]})",
              false);
    assets::open("projectile", Bundle::openBytes(shots.bytes()));
    assets::open("update", Bundle::openBytes(units.bytes()));
    GameClientTable::Monster::Param newt{.ID = 16, .ModelPb = "Newt_G", .Scale = 1}, large = newt;
    // The two rows differ in nothing but the id, so the id of a newt tells which row it was made
    // from.
    large.ID = 17;
    client->Monsters.fill({newt, large});

    for (const eAnimation blow : {Attack04, Attack05, Attack06}) clip(blow, 0.4f, {strike(0.1f)});
    for (const eAnimation blow : {Attack07, Attack08, Attack09}) clip(blow, 0.4f, {strike(0.1f)});
    clip(EvadeDouble, 0.2f);
    clip(EvadeDouble_1, 0.4f, {strike(0.1f)}, 0.2f);
    clip(Dash, 0.3f);
    hero = fighter(eLayer::Player, {});
  }
  ActionSelectSkillBase* learn(const char* name, float value1, float value2 = 0, float value3 = 0,
                               float more = 0) {
    return learnAs(name,
                   {.Value1 = value1, .Value2 = value2, .Value3 = value3, .IncValue1 = more, .CoolTime = 3});
  }
  // Adds a dash when nothing holds the Defence command yet, so a test may call this more than
  // once. A failed ASSERT leaves only this helper, not the test that called it.
  void evade() {
    if (!hero->actionSystem->HasAction(Do::Defence))
      hero->actionSystem->AddAction({hero->object()->add<ActionDash>()});
    ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
  }
};

TEST_F(GromelMoves, BlowUntilSomethingEndsIt) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
  float lost[2] = {};
  for (const float percent : {0.0f, 50.0f}) {
    learn("ActionGromelTargetingAttack", percent);
    const float before = enemy->curHp;
    ASSERT_TRUE(hero->CommandAction(Do::Attack01));
    // The three blows of 0.4 s take 1.2 s together, so a stream still running after 2.5 s does not
    // stop by itself; hence the cancel below.
    play(2.5f);
    EXPECT_EQ(hero->aniEvent->curAniType, Attack06);
    hero->actionSystem->CancelCurrentAction();
    // The comparison serves as index: 0 percent fills the first place, 50 percent the second.
    lost[percent > 0] = before - enemy->curHp;
    hero->actionSystem->RemoveAction(Do::Attack01);
  }
  EXPECT_GT(lost[0], 0);
  // Half as much again is expected, but damage varies from blow to blow, so 1.3 leaves room for
  // that.
  EXPECT_GT(lost[1], lost[0] * 1.3f) << "no two blows are quite alike";

  learn("ActionGromelTargeting2Attack", 20);
  const float usual = hero->speed;
  ASSERT_TRUE(hero->CommandAction(Do::Attack01));
  play(0.1f);
  EXPECT_EQ(hero->aniEvent->curAniType, Attack07);
  // A value of 20 means 20 percent more speed, and only while the stream runs: cancelling must
  // give back the usual speed.
  EXPECT_FLOAT_EQ(hero->speed, usual * 1.2f);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_FLOAT_EQ(hero->speed, usual);
}

TEST_F(GromelMoves, BlowOnceForEachTap) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
  auto* stream = dynamic_cast<ActionTargetingAttack*>(learn("ActionGromelTargetingAttack", 0));
  ASSERT_TRUE(stream && hero->CommandAction(Do::Attack01));
  // Let go before any time has passed, which is the shortest tap there can be.
  stream->SetHeld(false);
  play(0.3f);
  EXPECT_LT(enemy->curHp, enemy->maxHp) << "the first blow comes, however short the tap";
  // This tap comes at 0.3 s, during the first blow, and is kept for one more: at 0.6 s the second
  // blow plays, and at 1.0 s the stream is over.
  stream->OnUpdating(nullptr);  // another tap
  play(0.3f);
  EXPECT_EQ(hero->aniEvent->curAniType, Attack05);
  play(0.4f);
  EXPECT_FALSE(isDoing(Do::Attack01));
}

TEST_F(GromelMoves, SendSnakesBesideTheStream) {
  // The fraction of the count is dropped, not rounded: 2.9 gives two snakes.
  ActionSelectSkillBase* snakes = learn("ActionGromelAttackHoldAttack", 2.9f, 0.5f);
  auto* beside = dynamic_cast<AttackBeside*>(snakes);
  ASSERT_TRUE(beside);
  const auto inFlight = [this] { return world->ProjectileMgr->GetProjectile({}, 50).size(); };
  // Without a target nothing is sent, and the skill must not be used up by the attempt either.
  beside->ManuallyStart();
  EXPECT_EQ(inFlight(), 0u);
  EXPECT_TRUE(snakes->PossibleToUse) << "there was nobody, so they are still ready";
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 8});
  beside->ManuallyStart();
  play(0.04f);
  EXPECT_EQ(inFlight(), 2u);
  EXPECT_FALSE(snakes->PossibleToUse);
  // The snakes take no place among the running actions, so they don't interrupt what she is doing.
  EXPECT_FALSE(hero->actionSystem->peek());
  play(2);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
}

TEST_F(GromelMoves, ComeOutBehindThemOrBeforeAWall) {
  ActionSelectSkillBase* skill = learn("ActionGromelEvadeDoubleAttack", 0);
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  enemy->object()->setWorldRotation(Quat::euler({0, 180, 0}));  // looks at her
  // Puts both back to their places and clears the cool time, so each call starts alike. It returns
  // z after 0.28 s, when the EvadeDouble clip of 0.2 s is over.
  const auto blink = [&] {
    skill->StopCoolTime();
    hero->SetInitialPosition({}, {}, 1);
    enemy->SetInitialPosition({0, 0, 6}, Quat::euler({0, 180, 0}), 1);
    EXPECT_TRUE(hero->CommandAction(Do::Teleport));
    play(0.28f);
    return hero->object()->worldPosition().z;
  };
  // The enemy stands at 6 and looks towards her, so 1.5 units behind it is 7.5.
  EXPECT_NEAR(blink(), 7.5f, 0.1f);
  ASSERT_TRUE(playUntil([this] { return !hero->actionSystem->peek(); }));
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  EXPECT_TRUE(hero->checkRayCollision);

  // The wall now covers the place behind the enemy, so she comes out 1.5 units before it instead,
  // at 4.5.
  box(eLayer::Wall, {0, 1, 7.2f}, {8, 4, 0.4f});
  EXPECT_NEAR(blink(), 4.5f, 0.1f);
  hero->actionSystem->CancelCurrentAction();
  skill->StopCoolTime();
  EXPECT_TRUE(hero->CommandAction(Do::Teleport));
  play(0.1f);
  // Rays pass through her during the blink. Cancelling skips its normal end, so the cancel itself
  // has to turn the collision on again.
  EXPECT_FALSE(hero->checkRayCollision);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_TRUE(hero->checkRayCollision);
}

TEST_F(GromelMoves, HaveDiscsAllAroundAfterAPerfectEvade) {
  const auto* skill = learn("ActionGromelExtreamEvade", -2, 0.5f);
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 9});
  evade();
  play(0.5f);
  // At 9 units the discs don't reach it, so the losses below come from standing close.
  EXPECT_EQ(enemy->curHp, enemy->maxHp);
  const Vec3 here = hero->object()->worldPosition();
  // Three places about 1.6 units from her and a third of a circle apart, so a gap on one side
  // would show.
  for (const Vec3& side : {Vec3{0, 0, 1.6f}, {1.4f, 0, -0.8f}, {-1.4f, 0, -0.8f}}) {
    const float before = enemy->curHp;
    enemy->SetInitialPosition(here + side, {}, 1);
    // Longer than the 0.4 s between two ticks of the disc's damage, so a tick falls into each
    // stay. Health is read anew for each side, so earlier losses don't count.
    play(0.6f);
    EXPECT_LT(enemy->curHp, before) << side.x;
  }
  play(0.5f);
  EXPECT_TRUE(skill->IsSkillEnd);
}

TEST_F(GromelMoves, CallNewtsAmongTheEnemies) {
  ActionSelectSkillBase* skill = learn("ActionGromelExtreamEvade2", -2, 1, 0.5f, 1.7f);
  // Has to come before the evade that calls the newts.
  skill->LoadAfterEnemyMgrInit();
  hero->attackPower = 80;
  fighter(eLayer::Enemy, {0, 0, 12});
  evade();
  play(0.1f);
  const auto newts = hero->GetAllActiveMinion();
  ASSERT_EQ(newts.size(), 2u);
  for (const PlayerMinion* newt : newts) {
    EXPECT_EQ(newt->tableId, 17);
    // The third value, 0.5, is their share of her attack power: half of 80.
    EXPECT_FLOAT_EQ(newt->attackPower, 40);
    // She is near 0 and the enemy at 12, so this tells newts put down around the enemy from newts
    // put down around her.
    EXPECT_NEAR(newt->object()->worldPosition().z, 12, 3.01f);
  }
  EXPECT_FALSE(skill->IsSkillEnd);
  play(3);
  EXPECT_TRUE(skill->IsSkillEnd);
  EXPECT_TRUE(hero->GetAllActiveMinion().empty());
}

}  // namespace
