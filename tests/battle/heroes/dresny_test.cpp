/*
 * Follows one hero's skills through their motions, heights, speed and the marks they leave on
 * enemies. SetUp gives each motion a short clip with known strikes, so that a test can tell by the
 * current clip and the time passed which stage a skill has reached. Some tests command one skill
 * and wait while it leads into others; others learn the same skill with different values and
 * compare the clip it chooses. Enemies are known to the hero only if a test lists them.
 */
#include "battle/actions/action_params.h"
#include "battle/unit/AniEvent.h"
#include "engine/asset/bundle.h"
#include "engine/physics/collider.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Mark = Unit::eMarkingType;

// Knows whom it fights.
class Watcher : public Fighter {
  CLASS(Watcher, Fighter)
  Units others;
  // The same list whatever the flag says, and empty unless a test fills it.
  Units GetEnemyList(bool) override { return others; }
};
REGISTER_CLASS(Watcher)

class DresnyMoves : public HeroMovesTest<Watcher> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter effects;
    effects.add("template", "prf_fx_dresny_battle_evade_skill", R"({"name": "Forecast", "components": [
        {"class": "ParticleSystem", "duration": 3}], "children": [
        {"name": "Box", "position": [0, 1, 0], "components": [
          {"class": "BoxCollider", "trigger": true, "size": [3, 3, 3]}]}]})",
                false);
    assets::open("effect", Bundle::openBytes(effects.bytes()));
    // Strikes come at 0.3 of 0.5 seconds, which leaves time to look at a motion before it hits or
    // ends.
    for (const eAnimation blow :
         {Attack06, DashAttack, DashAttack_1, EvadeCharge, EvadeCharge_1, AttackCharge, AttackCharge_1,
          EvadeTiming, EvadeTiming_1, EvadeTiming_2, GestureSkill03})
      clip(blow, 0.5f, {strike(0.3f)}, 0.4f);
    // This strike carries the behaviour that throws its target up, unlike the plain ones above.
    clip(UpperAttack01, 0.5f, {strike(0.1f, 2, eBehaviour::UpperAttack)}, 0.2f);
    clip(PrepareGestureSkill03, 2, {strike(0.1f), strike(0.3f), strike(0.5f)});
    for (const eAnimation other : {Dash, Jump01, Jump02, Jump03}) clip(other, 0.2f);
    hero = static_cast<Watcher*>(fighter(eLayer::Player, {}, Watcher::staticClass()));
  }
  eAnimation plays() const { return hero->aniEvent->curAniType; }
  float height() const { return hero->object()->worldPosition().y; }
};

// Up with them, and down again; with practice the landing is a blow, too.
TEST_F(DresnyMoves, StrikeUntilTheyLand) {
  // One command starts the whole chain: the upper attack leads to the jump, and the jump to the
  // attack from the air. All of them have to be learned before it.
  learn("ActionDresnyUpperAttack");
  learn("ActionDresnyUpperJump");
  for (const float practice : {0.0f, 1.0f}) {
    SCOPED_TRACE(practice);
    // Only this part changes between the rounds, so it alone is replaced. In the first round there
    // is none yet.
    hero->actionSystem->RemoveAction(Do::AirDownAttack);
    learn("ActionDresnyAirAttack", practice);
    ASSERT_TRUE(hero->CommandAction(Do::AttackDuringAttack));
    ASSERT_TRUE(playUntil([&] { return hero->actionSystem->IsCurrentAction(Do::AirDownAttack); }));
    const float top = height();
    EXPECT_GT(top, 1);
    EXPECT_EQ(plays(), PrepareGestureSkill03);
    play(0.3f);
    EXPECT_GT(height(), 0.5f) << "she sinks slowly";
    ASSERT_TRUE(playUntil([&] { return hero->isGrounded; }));
    play(0.1f);
    // Holds in both directions: with practice the landing has to play its own blow, without it it
    // must not.
    EXPECT_EQ(plays() == GestureSkill03, practice > 0);
    EXPECT_TRUE(playUntil([&] { return !hero->actionSystem->IsCurrentAction(Do::AirDownAttack); }));
  }
}

TEST_F(DresnyMoves, StrikeFromAbove) {
  ActionBase* charge = learn("ActionDresnyChargeAttack", 0.5f);
  ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
  play(0.1f);
  // An update without a parameter stands for letting go of the button, and the charge goes on to
  // its blow.
  charge->OnUpdating(nullptr);
  ASSERT_TRUE(playUntil([&] { return plays() == AttackCharge_1; }));
  const float top = height();
  EXPECT_GT(top, 1);
  // Falling freely for 0.4 seconds would cost far more than 0.1 of height, so staying this close
  // shows that she is held.
  play(0.4f);
  EXPECT_NEAR(height(), top, 0.1f) << "the balloon holds her";
  ASSERT_TRUE(playUntil([&] { return plays() == Jump03; }));
  EXPECT_TRUE(hero->isGrounded);
  EXPECT_TRUE(playUntil([&] { return !hero->actionSystem->IsCurrentAction(Do::ChargingAttack); }));
}

TEST_F(DresnyMoves, AreFasterWithTheWindBehindThem) {
  // The 20 is in percent: a speed of 5 becomes 6 while the skill lasts. After 0.6 seconds the clip
  // of 0.5 is over, and the old speed has to be back.
  learn("ActionDresnyCombo2Attack", 20);
  const float speed = hero->speed;
  ASSERT_TRUE(hero->CommandAction(Do::Attack01));
  EXPECT_EQ(plays(), Attack06);
  EXPECT_NEAR(hero->speed, speed * 1.2f, 0.01f);
  EXPECT_FLOAT_EQ(hero->aniEvent->GetAllAttackEvent(Attack06).front()->atkRatio, 1) << "but no stronger";
  play(0.6f);
  EXPECT_FLOAT_EQ(hero->speed, speed);
}

TEST_F(DresnyMoves, LeaveAForecastThatMarks) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1});
  Fighter* far = fighter(eLayer::Enemy, {0, 0, 4});
  // Both are known to the hero, so only the place decides. The box reaches 1.5 from its middle,
  // which takes in the enemy at 1 and leaves out the one at 4.
  hero->others = {enemy, far};
  // The last value is a percentage, and 20 of it arrives in the mark as 0.2.
  learn("ActionDresnyExtreamEvade", 1, 0, 20);
  ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
  ASSERT_TRUE(playUntil([&] { return enemy->MarkingInfo.MarkingType == Mark::GiveHp; }));
  EXPECT_FLOAT_EQ(enemy->MarkingInfo.Value1, 0.2f) << "of the damage";
  EXPECT_EQ(far->MarkingInfo.MarkingType, Mark::None);
  play(1.5f);
  EXPECT_EQ(enemy->MarkingInfo.MarkingType, Mark::GiveHp) << "again, when the first one is over";
  // By now more than 4.5 seconds have gone since the first mark, longer than the effect's 3, so
  // nothing is left to renew it.
  play(3);
  EXPECT_EQ(enemy->MarkingInfo.MarkingType, Mark::None) << "no weather lasts";
}

// Half a point is enough for some, and not for others.
TEST_F(DresnyMoves, AreBetterWithPractice) {
  // For the dash, 0.5 already brings the better clip, while the evade charge stays plain until 1.
  // The timing attack has two steps: the first value at 0.5 brings EvadeTiming_1, and 1 with a
  // second value of 0.5 brings EvadeTiming_2.
  const struct {
    const char* action;
    Do command;
    float value1, value2;
    eAnimation clip;
  } cases[] = {{"ActionDresnyDashAttack", Do::RushAttack, 0, 0, DashAttack},
               {"ActionDresnyDashAttack", Do::RushAttack, 0.5f, 0, DashAttack_1},
               {"ActionDresnyEvadeChargeAttack", Do::HoldingDefBtnAttack, 0.5f, 0, EvadeCharge},
               {"ActionDresnyEvadeChargeAttack", Do::HoldingDefBtnAttack, 1, 0, EvadeCharge_1},
               {"ActionDresnyTimingHoldAttack", Do::TimingHoldAttack, 0, 0, EvadeTiming},
               {"ActionDresnyTimingHoldAttack", Do::TimingHoldAttack, 0.5f, 0, EvadeTiming_1},
               {"ActionDresnyTimingHoldAttack", Do::TimingHoldAttack, 1, 0.5f, EvadeTiming_2}};
  for (const auto& [action, command, value1, value2, expected] : cases) {
    SCOPED_TRACE(action);
    learn(action, value1, value2);
    ASSERT_TRUE(hero->CommandAction(command));
    EXPECT_EQ(plays(), expected) << value1;
    // Longer than the clip of 0.5 seconds, so the skill is through before it is removed and the
    // next case can use the command.
    play(0.8f);
    hero->actionSystem->RemoveAction(command);
  }
}

}  // namespace
