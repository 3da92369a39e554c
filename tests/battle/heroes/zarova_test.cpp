/*
 * Checks Zarova's combo, her extra blows, her runs through an enemy, her vanishing, her dance
 * backward and the hoop she drops. The fixture puts two hoop prefabs into a bundle in memory and
 * makes the hero a Juggler, who finds a target on request. The tests watch the current action, the
 * clip and the positions step by step, and several cancel a skill halfway to see that speed and
 * collision return to normal.
 */
#include "battle/actions/move/ActionDash.h"
#include "battle/projectiles/Projectile.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Finds anybody, as players do.
class Juggler : public Fighter {
  CLASS(Juggler, Fighter)
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override {
    return GetMainTargetCollider(onlyEnemy, 0, false, false);
  }
};
REGISTER_CLASS(Juggler)

class ZarovaMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter writer;
    // Builds a hoop prefab around the given fields. They are inserted after a comma and before the
    // closing brace, so the text must hold complete fields without a comma at either end.
    const auto hoop = [&writer](const char* name, const char* flight) {
      writer.add("template", name,
                 R"({"name": "Hoop", "layer": 25, "components": [
          {"class": "RigidBody", "useGravity": false, "isKinematic": true},
          {"class": "Projectile", "main": "main", "passEnemy": true, )" +
                     std::string(flight) + R"(}],
          "children": [{"name": "main", "layer": 25, "components": [
              {"class": "BoxCollider", "trigger": true, "size": [2, 3, 2]}]}]})",
                 false);
    };
    // The first hoop hurts once and lives for 0.4 s; the second lies on the floor for 2 s and
    // hurts every 0.5 s.
    hoop("pjt_character_zarova_evade",
         R"("damageType": "Once", "type": "AnimationOnTarget", "duration": 0.4, "onGround": false)");
    hoop("pjt_character_zarova_evade_floor",
         R"("damageType": "Dot", "tick": 0.5, "type": "Effect", "duration": 2)");
    assets::open("projectile", Bundle::openBytes(writer.bytes()));
    for (const eAnimation blow : {Attack01, Attack06, Attack03, Attack07, Attack08, AttackHold, AttackHold_1,
                                  AttackHold_2, AttackCharge2, EvadeDouble, EvadeTiming})
      clip(blow, 0.4f, {strike(0.1f)}, 0.2f);
    clip(Dash, 0.3f, {}, 0.2f);
    hero = fighter(eLayer::Player, {}, Juggler::staticClass());
  }
  const ActionBase* now() const { return hero->actionSystem->peek(); }
};

TEST_F(ZarovaMoves, AreFasterFromTheFirstCutToTheLast) {
  ActionBase* combo = learn("ActionZarovaComboAttack", 50);
  const float usual = hero->speed;
  ASSERT_TRUE(hero->CommandAction(Do::Attack01));
  // The clips come in this order and not by their numbers. Each press asks for the following blow,
  // and the speed stays at 1.5 times the usual for a learnt 50.
  for (const eAnimation blow : {Attack01, Attack06, Attack03, Attack07, Attack08}) {
    EXPECT_EQ(hero->aniEvent->curAniType, blow);
    EXPECT_FLOAT_EQ(hero->speed, usual * 1.5f);
    combo->OnUpdating(nullptr);
    // No blow comes after the last one, so waiting for another clip here would be in vain.
    if (blow == Attack08) break;
    EXPECT_TRUE(playUntil([&] { return hero->aniEvent->curAniType != blow; }));
  }
  EXPECT_TRUE(playUntil([&] { return !now(); }));
  EXPECT_FLOAT_EQ(hero->speed, usual);

  hero->CommandAction(Do::Attack01);
  play(0.1f);
  // Cancelled in the first blow, the combo must give back the speed just as it does at its end.
  hero->actionSystem->CancelCurrentAction();
  EXPECT_FLOAT_EQ(hero->speed, usual);
}

TEST_F(ZarovaMoves, AddABlowForEachPressInTime) {
  ActionBase* again = learn("ActionZarovaAttackHoldAttack", 2);
  hero->CommandAction(Do::AttackDuringAttack);
  // A blow can be followed up from 0.2 s on, so a press at 0.1 s is dropped and not kept for
  // later.
  play(0.1f);
  again->OnUpdating(nullptr);
  EXPECT_EQ(hero->aniEvent->curAniType, AttackHold) << "too early, and lost";
  for (int32_t press = 0; press < 2; ++press) {
    // The same clip follows itself here. Two waits make 0.48 s, more than the 0.4 s of the clip,
    // so it is still playing at the next press only if this one began it anew.
    play(0.24f);
    again->OnUpdating(nullptr);
    EXPECT_EQ(hero->aniEvent->curAniType, AttackHold_1) << press;
  }
  play(0.24f);
  again->OnUpdating(nullptr);
  play(0.04f);
  EXPECT_EQ(hero->aniEvent->curAniType, AttackHold_2) << "a third one ends it";
  EXPECT_TRUE(playUntil([&] { return !now(); }));
}

TEST_F(ZarovaMoves, RunThroughTwoOrFour) {
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 3});
  for (const int32_t times : {2, 4}) {
    SCOPED_TRACE(times);
    hero->SetInitialPosition({}, {}, 1);
    ActionBase* charge = learn("ActionZarovaCharge2Attack", times > 2 ? 1 : 0);
    ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
    play(0.1f);
    charge->OnUpdating(nullptr);
    int32_t passes = 0;
    // Counts how often she changes sides. She starts at -3 from the enemy with side -1, a product
    // of 3, which is no pass; at +1 the product is -1, so a pass is counted and the side flipped.
    // Standing exactly level doesn't count.
    for (float side = -1; now(); play(0.02f)) {
      const float there = placeOf(hero).z - placeOf(enemy).z;
      if (there * side >= 0) continue;
      ++passes;
      side = -side;
    }
    EXPECT_EQ(passes, times);
    hero->actionSystem->RemoveAction(Do::ChargingAttack);
  }
}

TEST_F(ZarovaMoves, VanishAndStrikeFromBehind) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 5});
  learn("ActionZarovaEvadeDoubleAttack");
  // The open case has to come first, because the wall stays in the world once it is built.
  for (const bool cornered : {false, true}) {
    SCOPED_TRACE(cornered);
    if (cornered) box(eLayer::Wall, {0, 1, 6.2f}, {4, 2, 0.4f});
    hero->SetInitialPosition({}, {}, 1);
    enemy->SetInitialPosition({0, 0, 5}, Quat::euler({0, 180, 0}), 1);  // looks at him
    enemy->curHp = enemy->maxHp;
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    play(0.1f);
    // She has to get past the enemy, so her collision rays are off meanwhile. The cancel at the
    // end checks that they don't stay off.
    EXPECT_FALSE(hero->checkRayCollision);
    EXPECT_TRUE(playUntil([&] { return !now(); }));
    // Behind the enemy is 5 + 1.5 = 6.5. The wall's near face is at 6.2 - 0.2 = 6, so with it
    // there is no room, and she ends in front at 5 - 1.5 = 3.5.
    EXPECT_NEAR(placeOf(hero).z, cornered ? 3.5f : 6.5f, 0.2f);
    EXPECT_LT(enemy->curHp, enemy->maxHp);
  }
  hero->CommandAction(Do::Teleport);
  play(0.1f);
  hero->actionSystem->CancelCurrentAction();
  EXPECT_TRUE(hero->checkRayCollision);
}

TEST_F(ZarovaMoves, DanceBackwardUnlessTheStickLeads) {
  auto* dash = hero->object()->add<ActionDash>();
  hero->actionSystem->AddAction(dash, 0);
  learn("ActionZarovaEvadeTimingAttack");
  hero->CommandAction(Do::TimingHoldAttack);
  play(0.3f);
  EXPECT_LT(placeOf(hero).z, -1);
  EXPECT_GT(hero->object()->forward().z, 0.9f) << "without turning";
  EXPECT_TRUE(playUntil([&] { return !now(); }));

  hero->SetInitialPosition({}, {}, 1);
  // Its near face is at z = -0.8, less than the way she went back before, so she stays where she
  // is.
  box(eLayer::Wall, {0, 1, -1}, {4, 2, 0.4f});
  hero->CommandAction(Do::TimingHoldAttack);
  play(0.3f);
  EXPECT_NEAR(placeOf(hero).z, 0, 0.1f) << "the wall is too near";
}

TEST_F(ZarovaMoves, DropAHoopThatCutsOn) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 4});
  learn("ActionZarovaExtreamEvade");
  // A failed ASSERT leaves only this lambda and not the test, so the checks after it still run.
  const auto evade = [&] {
    enemy->curHp = enemy->maxHp;
    ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade));
    play(0.3f);
  };
  evade();
  const float afterFall = enemy->curHp;
  EXPECT_LT(afterFall, enemy->maxHp);
  play(1.5f);
  EXPECT_LT(enemy->curHp, afterFall) << "it lies there";
  // Together with the 1.5 s before, this outlasts the floor hoop's 2 s, so the second part begins
  // without an old hoop on the ground.
  play(2);

  evade();
  // Set 0.3 s after the evade, while the first hoop with its 0.4 s is still there. The floor hoop
  // that would follow must then not appear, and the enemy's health stays as it is.
  world->ProcessingEnd = true;
  const float atTheEnd = enemy->curHp;
  play(1.5f);
  EXPECT_EQ(enemy->curHp, atTheEnd) << "nothing new begins after the fight";
}

}  // namespace
