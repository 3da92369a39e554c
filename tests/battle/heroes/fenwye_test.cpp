/*
 * Plays five skills of Fenwye against one enemy in simulated time and checks how long they last,
 * where they lead and what they leave behind. SetUp gives the animations short clips of known
 * length before the hero enters, so expected times can be added up from those clips. A test learns
 * a skill, gives its command, lets time run and reads the state of the hero and his actions.
 * Within a test that state carries over from step to step, so the steps must keep their order.
 */
#include "assets/config/battle_config.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/heroes/transformation.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "engine/physics/layers.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class NightBaker : public HeroMovesTest<Player> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    for (const eAnimation state :
         {Attack01, Attack02, Attack03, Attack07, Attack08, Attack09, USkillAttack01, USkillAttack02,
          USkillAttack03, USkillAttack04, ComboAttackFinish, TeleportAttack, ChargeBrandish})
      clip(state, 0.4f, {strike(0.1f)}, 0.2f);
    clip(ComboAttack, 0.2f);
    clip(ComboAttackRepeat, 0.1f);
    clip(Teleport, 0.1f);
    clip(UpperAttack01, 0.3f, {}, 0.2f);
    clip(PrepareGestureSkill03, 0.3f);
    clip(GestureSkill03, 0.3f);
    clip(USkillEnd, 0.5f);
    clip(Dash, 0.4f, {}, 0.3f);
    for (const eAnimation state : {USkillIdle, USkillRun}) clip(state, 0.6f, {}, 0, true);
    enemy = fighter(eLayer::Enemy, {0, 0, 4});
    hero = enterAs("Fenwye",
                   {"ActionIdle", "ActionMoveByDirection", "ActionFenwyeDash", "ActionFenwyeComboAttack"});
  }
  // Measures game time, not real time, from the accepted command until that command no longer
  // runs. A refused command is reported but still measured, and then gives about 0.
  float lengthOf(Do command) {
    play(0.2f);  // it may still cool down
    EXPECT_TRUE(hero->CommandAction(command));
    const double before = time::now();
    EXPECT_TRUE(playUntil([&] { return !isDoing(command); }));
    return static_cast<float>(time::now() - before);
  }
  Vec3 where() const { return hero->object()->worldPosition(); }

  Ref<Fighter> enemy;
};

TEST_F(NightBaker, KneadsLongerWithEachUpgrade) {
  const struct {
    float value;
    int32_t repeats;
    eBehaviour last;
  } cases[] = {{0, 4, eBehaviour::Attack}, {1, 8, eBehaviour::Attack}, {2, 8, eBehaviour::KnockBackAttack}};
  for (const auto& [value, repeats, last] : cases) {
    SCOPED_TRACE(value);
    learn("ActionFenwyeChainAttack", value);
    // One opening clip of 0.2 s, the repeats of 0.1 s and the finish of 0.4 s: four repeats make
    // 1.0 s, eight make 1.4 s.
    const float expected = 0.2f + 0.1f * static_cast<float>(repeats) + 0.4f;
    EXPECT_NEAR(lengthOf(Do::AttackDuringAttack), expected, 0.3f);
    EXPECT_EQ(hero->aniEvent->GetFirstAttackEvent(ComboAttackFinish)->behaviour, last);
    // The next round learns the same command with another value, so the old action has to go
    // first.
    hero->actionSystem->RemoveAction(Do::AttackDuringAttack);
  }
}

TEST_F(NightBaker, VanishesAndStandsBehindTheNearest) {
  learn("ActionFenwyeTeleportAttack");
  const Vec3 before = where();
  // Mesh and ray collision go together here: gone needs both off, and whole needs both on as well
  // as collisions between the player and enemy layers.
  const auto gone = [&] { return !hero->IsShowMesh && !hero->checkRayCollision; };
  const auto isWhole = [&] {
    return hero->IsShowMesh && hero->checkRayCollision &&
           physics::layersCollide(toNumber(eLayer::Player), toNumber(eLayer::Enemy));
  };
  hero->CommandAction(Do::TimingHoldAttack);
  EXPECT_TRUE(gone());
  // Cancelled in the middle of the vanishing, where the normal end that would bring him back is
  // not reached.
  hero->actionSystem->CancelCurrentAction();
  EXPECT_TRUE(isWhole()) << "whoever is cancelled is there again";

  enemy->alwaysKinematic = true;
  lengthOf(Do::TimingHoldAttack);
  EXPECT_LT(length(where() - before), 0.5f) << "nobody gets behind what is fixed";

  enemy->alwaysKinematic = false;
  // Taken before the attack starts, so it is measured from where the enemy stood at that moment:
  // 1.5 units against its forward direction.
  const Vec3 there = enemy->object()->worldPosition() - enemy->object()->forward() * 1.5f;
  lengthOf(Do::TimingHoldAttack);
  EXPECT_LT(length(where() - there), 0.6f);
  EXPECT_TRUE(isWhole());
}

TEST_F(NightBaker, RisesLessUnderACeiling) {
  learn("ActionFenwyeJumpDownAttack");
  // Follows the height until the command ends and returns the highest value. It can be called
  // again because each call starts from 0 and waits for the end.
  const auto peak = [&] {
    float highest = 0;
    hero->CommandAction(Do::HoldingDefBtnAttack);
    playUntil([&] {
      highest = std::max(highest, where().y);
      return !isDoing(Do::HoldingDefBtnAttack);
    });
    return highest;
  };
  const float free = peak();
  // Hung by the measured free peak, so the test still holds when the height of the jump is
  // changed. The position alone would pass under it; it is the body that has to be stopped.
  box(eLayer::Wall_Inside, {0, free + 1.5f, 0}, {40, 1, 40});
  const float below = peak();
  EXPECT_GT(below, 0.5f);
  EXPECT_GT(free, below + 0.5f);
}

TEST_F(NightBaker, GlowsForItsTimeAndIsThenAsBefore) {
  // Value1 comes back as the factor 3 in the attack ratio below. Value2 agrees with the times
  // checked: still glowing after 1.5 s, closing after 2.2 s.
  table->CharacterSkillPassives.fill({{.ID = 6301, .Value1 = 3, .Value2 = 2}});
  auto* glow = static_cast<HeroTransformation*>(hero->object()->add(*ClassInfo::find("ActionFenwyeUSkill")));
  hero->actionSystem->AddAction(glow);
  const auto* combo = hero->actionSystem->GetAction<ActionComboAttack>(Do::Attack01);
  const auto* move = hero->actionSystem->GetAction<ActionMoveByDirection>(Do::MoveByDirection);
  const auto usual = combo->attackAnimations;
  const float speed = hero->speed;
  const auto glows = [&] { return combo->attackAnimations.front() == USkillAttack01; };
  // Gathers what the transformation borrows from the hero, his combo, his movement and the enemy.
  // Anything more that it changes while it runs belongs in here too.
  const auto isAsBefore = [&] {
    return combo->attackAnimations == usual && move->moveAni == eAnimation::Run && !combo->DontUse &&
           hero->speed == speed && !hero->TemporaryInvincible && !hero->UsingUltimateSkill &&
           hero->IsShowMesh && !enemy->isPause;
  };

  // Set before the command, because the ratio expected below is divided by this attack power.
  hero->attackPower = 50;
  hero->CommandAction(Do::USkill01);
  ASSERT_TRUE(playUntil(glows));
  EXPECT_FLOAT_EQ(hero->speed, speed * 1.5f);
  EXPECT_TRUE(hero->TemporaryInvincible);
  EXPECT_FALSE(hero->CommandAction(Do::Defence));
  EXPECT_FLOAT_EQ(hero->aniEvent->GetFirstAttackEvent(USkillAttack04)->atkRatio,
                  hero->GetUltimateSkillDefaultAtkPower() * 3 / 50);
  world->IsPause = true;
  // Longer than the whole glow would last, so a timer that ran on during the pause would show.
  play(4);
  EXPECT_TRUE(glows()) << "its time stands still while the game does";
  world->IsPause = false;
  play(1.5f);
  EXPECT_TRUE(glows());
  play(0.7f);
  EXPECT_TRUE(enemy->isPause) << "all wait while it closes";
  play(0.6f);
  EXPECT_TRUE(isAsBefore());

  hero->CommandAction(Do::USkill01);
  // The combo is already locked here but the glow has not begun, so ForceEnd must give back a
  // half-made change. The 4 s afterwards show that no late start follows.
  ASSERT_TRUE(playUntil([&] { return combo->DontUse; }));
  glow->ForceEnd(true);
  EXPECT_TRUE(isAsBefore()) << "ended before it had begun";
  play(4);
  EXPECT_TRUE(isAsBefore());
}

TEST_F(NightBaker, AnEvadeLastsLongerByItsFirstValue) {
  // A base of 2 s and 50 percent more make 3 s. Counted from the dash, that ends between the two
  // checks at 3.3 s and 3.7 s; the bare 2 s would be over before the first.
  battle->BuffDuration = 2;
  learn("ActionFenwyeExtreamEvade", 50);
  const auto evade = std::make_shared<ActionParamExtreamEvade>();
  evade->AniEvade = Dash;
  hero->CommandAction(Do::ExtreamEvade, evade);
  play(0.5f);  // the dash
  play(2.8f);
  EXPECT_TRUE(hero->ExtreamEvading);
  play(0.4f);
  EXPECT_FALSE(hero->ExtreamEvading);
}

}  // namespace
