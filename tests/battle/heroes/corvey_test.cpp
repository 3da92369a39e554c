/*
 * Plays skills of one hero against made-up projectiles and effects and checks what they do to
 * health, motions and the number of shots. SetUp opens the bundles and makes the hero; each test
 * then learns a skill with the values its row would give, commands it, lets time pass and looks at
 * the outcome. Whom the hero aims at is set by hand through the target. The times in the tests are
 * tuned to the sizes and ticks in the templates, so change them together.
 */
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Sees whom it is told to see.
class Grinder : public Fighter {
  CLASS(Grinder, Fighter)
  UnitCollider* target = nullptr;
  // Ignores what it is asked for. Until a test sets the target it is null, which stands for nobody
  // in sight.
  UnitCollider* GetMainTargetCollider(bool, float, bool, bool) override { return target; }
};
REGISTER_CLASS(Grinder)

class CorveyMoves : public HeroMovesTest<Grinder> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter shots, effects;
    shots.add("template", "pjt_character_corvey_homing", R"({"name": "Bead", "layer": 25,
      "components": [
        {"class": "RigidBody", "useGravity": false, "isKinematic": true},
        {"class": "Projectile", "main": "main", "damageType": "Once", "type": "Homing", "value1": 10,
         "duration": 2, "homingRandomTarget": false}],
      "children": [{"name": "main", "layer": 25, "components": [{"class": "BoxCollider",
        "trigger": true}]}]})",
              false);
    shots.add("template", "pjt_character_corvey_blade", R"({"name": "Blade", "layer": 25, "components": [
        {"class": "RigidBody", "useGravity": false, "isKinematic": true},
        {"class": "Projectile", "main": "main", "damageType": "Dot", "tick": 0.4, "type": "Effect",
         "passEnemy": true}],
      "children": [{"name": "main", "layer": 25, "components": [
        {"class": "BoxCollider", "trigger": true, "size": [3, 3, 3]}]}]})",
              false);
    effects.add("template", "prf_fx_corvey_evade_skill_1", R"({"name": "Floor", "components": [
        {"class": "ParticleSystem", "duration": 9, "loop": true}], "children": [
        {"name": "Box", "position": [0, 1, 0], "components": [
          {"class": "BoxCollider", "trigger": true, "size": [3, 3, 3]}]}]})",
                false);
    assets::open("projectile", Bundle::openBytes(shots.bytes()));
    assets::open("effect", Bundle::openBytes(effects.bytes()));
    for (const eAnimation motion : {EvadeDouble, EvadeDouble_1}) clip(motion, 0.4f, {strike(0.1f)}, 0.2f);
    hero = static_cast<Grinder*>(fighter(eLayer::Player, {}, Grinder::staticClass()));
  }
  void evade() {
    ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
  }
};

TEST_F(CorveyMoves, SendAsManyBeadsAsTheirRowSays) {
  // The 3 is the number of beads expected below. The first command finds no target and must send
  // none, the second sends all three within 0.04 seconds.
  learn("ActionCorveyHomingAttack", 3, 0.5f);
  const auto inFlight = [this] { return world->ProjectileMgr->GetProjectile({}, 50).size(); };
  hero->CommandAction(Do::AttackDuringAttack);
  play(0.04f);
  EXPECT_EQ(inFlight(), 0u) << "there is nobody";
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  hero->target = enemy->MainCollider;
  hero->CommandAction(Do::AttackDuringAttack);
  play(0.04f);
  EXPECT_EQ(inFlight(), 3u);
  EXPECT_FALSE(hero->actionSystem->peek()) << "whoever points goes on pointing";
  play(2);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
}

TEST_F(CorveyMoves, HealWhoeverStandsInTheWarmth) {
  // Five percent of 1000 health is 50 for each beat, and the beats are a second apart.
  learn("ActionCorveyEvadeHealing", 0, 5, 1);
  hero->maxHp = 1000;
  hero->curHp = 500;
  const auto gained = [this] { return hero->curHp - 500; };
  evade();
  play(0.5f);
  EXPECT_FLOAT_EQ(gained(), 50) << "at once";
  play(1);
  EXPECT_FLOAT_EQ(gained(), 100) << "and every second";
  // The box of the floor is 3 wide and so reaches 1.5 to each side; at 5 he is well outside, and a
  // short step out is enough to begin the second anew.
  hero->SetInitialPosition({5, 0, 0}, {}, 1);
  play(0.1f);
  hero->SetInitialPosition({}, {}, 1);
  play(0.9f);
  EXPECT_FLOAT_EQ(gained(), 100) << "whoever comes back waits again";
  play(0.2f);
  EXPECT_FLOAT_EQ(gained(), 150);
  // He came back at about 1.6 seconds, so beats fall at about 2.6 and 3.6. The next would come at
  // 4.6, after the floor has gone, so three more seconds bring only one.
  play(3);
  EXPECT_FLOAT_EQ(gained(), 200) << "it cools down after four seconds";
}

TEST_F(CorveyMoves, CutAllWhoComeNearForAWhile) {
  const auto* skill = learn("ActionCorveyEvadeBlade", 0, -2);
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 5});
  evade();
  play(0.5f);
  EXPECT_EQ(enemy->curHp, enemy->maxHp);
  EXPECT_FALSE(skill->IsSkillEnd);
  // The blade's box reaches 1.5 from its middle: an enemy at 5 was out of it, one at 1.2 is in. A
  // second is enough for more than one tick of 0.4.
  enemy->SetInitialPosition({0, 0, 1.2f}, {}, 1);
  play(1);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  play(0.6f);
  EXPECT_TRUE(skill->IsSkillEnd);
  // Health is noted once the skill has ended, to show that the blade doesn't go on cutting without
  // it.
  const float left = enemy->curHp;
  play(1);
  EXPECT_EQ(enemy->curHp, left);
}

// Knocking back decides first: more lamps alone play EvadeDouble_1, but with both values set it is
// EvadeDouble again, as with none.
TEST_F(CorveyMoves, CallLampsThatKnockBackBeforeMoreOfThem) {
  const struct {
    float more, knocks;
    eAnimation plays;
  } cases[] = {{0, 0, EvadeDouble}, {1, 0, EvadeDouble_1}, {1, 1, EvadeDouble}};
  for (const auto& [more, knocks, plays] : cases) {
    ActionSelectSkillBase* skill = learn("ActionCorveySummonDrone", more, knocks);
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    EXPECT_EQ(hero->aniEvent->curAniType, plays) << more << knocks;
    ASSERT_TRUE(playUntil([this] { return !hero->actionSystem->peek(); }));
    // The cases share one command, so the old skill is taken out, once it has ended, before the
    // next is learned.
    hero->actionSystem->RemoveAction(skill->actionCommand);
  }
}

}  // namespace
