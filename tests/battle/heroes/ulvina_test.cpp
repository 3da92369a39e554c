/*
 * Checks how Ulvina moves between enemies with her charge attack, how long her combo makes her
 * faster, and how many letters follow her evade. The fixture writes the letter's prefab into a
 * bundle in memory, so that the projectile can be created without the game's assets. Enemies are
 * felled by setting their health to 0 in the middle of a skill, which shows whether it looks for
 * the next target by itself.
 */
#include "assets/config/battle_config.h"
#include "battle/actions/action_params.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/move/ActionDash.h"
#include "engine/asset/bundle.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class UlvinaMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // The letter flies at its target and hurts once, with a lifetime of 0.6 s. As a new one comes
    // only every 0.7 s, the one before is gone by then.
    BundleWriter writer;
    writer.add("template", "pjt_character_ulvina_kunai_nohit",
               R"({"name": "Letter", "layer": 25, "components": [
          {"class": "RigidBody", "useGravity": false, "isKinematic": true},
          {"class": "Projectile", "main": "main", "damageType": "Once", "type": "Homing", "value1": 20,
           "duration": 0.6, "homingRandomTarget": false, "prepareHoming": false}],
          "children": [{"name": "main", "layer": 25, "components": [
              {"class": "BoxCollider", "trigger": true, "size": [0.5, 2, 0.5]}]}]})",
               false);
    // Must be opened before a test sends a letter, since the prefab is looked up in this bundle.
    assets::open("projectile", Bundle::openBytes(writer.bytes()));
    for (const eAnimation blow : {Attack05, Attack06, Attack07}) clip(blow, 0.4f, {strike(0.1f)}, 0.2f);
    clip(AttackCharge2, 0.3f, {strike(0.1f)}, 0.2f);
    clip(Dash, 0.5f, {}, 0.3f);
    hero = fighter(eLayer::Player, {});
  }
  float distanceTo(const Unit* unit) const {
    return length(unit->object()->worldPosition() - hero->object()->worldPosition());
  }
  static bool isHurt(const Unit* unit) { return unit->curHp < unit->maxHp; }
};

TEST_F(UlvinaMoves, GoFromDoorToDoor) {
  Fighter* first = fighter(eLayer::Enemy, {0, 0, 6});
  const Fighter* second = fighter(eLayer::Enemy, {9, 0, 6});
  ActionBase* post = learn("ActionUlvinaCharge2Attack", 2);
  ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
  play(0.2f);
  // She starts 6 units away, so more than 5 means that she has not set out yet.
  EXPECT_GT(distanceTo(first), 5) << "while the button is held";
  post->OnUpdating(nullptr);
  play(0.2f);
  EXPECT_LT(distanceTo(first), 1.6f);
  EXPECT_TRUE(isHurt(first));
  first->curHp = 0;
  // Only 0.26 s have passed since the release, less than the 0.3 s of AttackCharge2. The second
  // enemy stands 9 units from the first, so she can be near it only if she left the blow early.
  play(0.06f);
  EXPECT_LT(distanceTo(second), 1.6f) << "nobody waits for the end of a blow";
  EXPECT_TRUE(playUntil([&] { return !isDoing(Do::ChargingAttack); }));
  EXPECT_TRUE(isHurt(second));
}

TEST_F(UlvinaMoves, TurnToTheNextOneAlsoWhereNobodyHasToGo) {
  Fighter* before = fighter(eLayer::Enemy, {0, 0, 1});
  // Both are so near that she need not travel. Only the sign of her forward z tells whom she has
  // turned to.
  const Fighter* behind = fighter(eLayer::Enemy, {0, 0, -1.2f});
  ActionBase* post = learn("ActionUlvinaCharge2Attack", 2);
  ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
  play(0.1f);
  post->OnUpdating(nullptr);
  play(0.06f);
  EXPECT_GT(hero->object()->forward().z, 0.9f);
  before->curHp = 0;
  play(0.06f);
  EXPECT_LT(hero->object()->forward().z, -0.9f);
  EXPECT_TRUE(playUntil([&] { return isHurt(behind); }));
}

TEST_F(UlvinaMoves, AreFasterUntilTheirComboIsOver) {
  fighter(eLayer::Enemy, {0, 0, 1});
  auto* combo = static_cast<ActionComboAttack*>(learn("ActionUlvinaComboAttack", 20));
  const float usual = hero->speed;
  for (const bool isCancelled : {false, true}) {
    SCOPED_TRACE(isCancelled);
    // Without this the second round could go on from the blow that the first one reached, instead
    // of beginning with Attack05.
    combo->ResetComboAttackIndex();
    ASSERT_TRUE(hero->CommandAction(Do::Attack01));
    EXPECT_NEAR(hero->speed, usual * 1.2f, 0.01f);
    // A press during the first blow asks for the second. The speed is checked again in Attack06,
    // as the bonus must neither end nor add up between blows: it stays at 20 percent.
    combo->OnUpdating(nullptr);
    ASSERT_TRUE(playUntil([&] { return hero->aniEvent->curAniType == Attack06; }));
    EXPECT_NEAR(hero->speed, usual * 1.2f, 0.01f);
    // Both ways out, the natural end and the cancel, have to give the usual speed back.
    if (isCancelled) hero->actionSystem->CancelCurrentAction();
    EXPECT_TRUE(playUntil([&] { return !isDoing(Do::Attack01); }));
    EXPECT_NEAR(hero->speed, usual, 0.01f);
  }
}

TEST_F(UlvinaMoves, SendLettersForSixSecondsOfWhichTheDashIsPart) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 6});
  hero->actionSystem->AddAction({hero->object()->add<ActionDash>()});
  ActionSelectSkillBase* evade = learn("ActionUlvinaExtreamEvade");
  const auto param = std::make_shared<ActionParamExtreamEvade>();
  param->AniEvade = Dash;
  ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, param));
  play(0.4f);
  EXPECT_FALSE(isHurt(enemy)) << "not before the dash is over";
  int32_t letters = 0;
  // A letter shows as a loss of health within a step of 0.1 s. Two can't fall into the same step
  // when they come 0.7 s apart, so counting the steps counts the letters.
  for (float hp = enemy->curHp; !evade->IsSkillEnd && letters < 20; hp = enemy->curHp) {
    play(0.1f);
    if (enemy->curHp < hp) ++letters;
  }
  // Eight intervals make 5.6 s and nine would make 6.3 s, which is past the six seconds.
  EXPECT_EQ(letters, 8) << "one every 0.7 s";
}

}  // namespace
