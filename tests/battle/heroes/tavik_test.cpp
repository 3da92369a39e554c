/*
 * Plays Tavik as a real Player built from a prefab and a list of actions, and measures his skills
 * mostly by how long they last. The clips have round lengths, so a duration tells how often a part
 * was repeated. Other tests look at whom he pulls or throws up, and at what his giant form changes
 * and gives back. An enemy 8 units away is there from the start and gives the skills a target.
 */
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/heroes/transformation.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/enemy/Enemy.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class LanternMaker : public HeroMovesTest<Player> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // The last number of a clip is the time from which it may be cut short. The expected durations
    // below are sums of these times, so changing one here changes them too.
    for (const eAnimation state : {Attack01, Attack02, Attack03, Attack04, Attack05_1, AttackCharge_1,
                                   EvadeCharge_1, USkillAttack01, USkillAttack02, USkillAttack03})
      clip(state, 0.4f, {strike(0.1f)}, 0.2f);
    clip(EvadeCharge, 0.5f, {strike(0.1f)}, 0.3f);
    clip(AttackHold, 0.4f, {strike(0.1f)});
    clip(USkillEnd, 0.4f);
    for (const eAnimation state : {Dash, BackDash}) clip(state, 0.4f, {}, 0.3f);
    for (const eAnimation state : {AttackCharge, USkillIdle, USkillRun}) clip(state, 0.6f, {}, 0, true);
    for (const eAnimation state : {FloatingStart, FloatingFall, FloatingEnd, StandUp}) clip(state, 0.3f);
    for (const eAnimation state : {Floating, DownIdle}) clip(state, 0.3f, {}, 0, true);
    // The row has to exist before a test asks for monster(1, ...).
    client->Monsters.fill({{.ID = 1, .MaxHP = 1000, .ModelPb = "Test/Fighter_G", .Scale = 1}});
    enemy = fighter(eLayer::Enemy, {0, 0, 8});
    // The inactive child named parade is what the giant form switches on; without it in the
    // prefab, findInTree would have nothing to find.
    hero =
        enterAs("Tavik", {"ActionIdle", "ActionMoveByDirection", "ActionTavikDash", "ActionTavikComboAttack"},
                R"({"name": "root"}, {"name": "parade", "active": false})");
  }
  // Uses EXPECT and not ASSERT because it returns a value, and a fatal assertion compiles only in
  // a function returning void.
  float secondsOf(Do command) {
    play(0.2f);  // it may still cool down
    EXPECT_TRUE(hero->CommandAction(command));
    const double before = time::now();
    EXPECT_TRUE(playUntil([&] { return !isDoing(command); }));
    return static_cast<float>(time::now() - before);
  }
  Vec3 where() const { return hero->object()->worldPosition(); }

  Ref<Fighter> enemy;
};

TEST_F(LanternMaker, RunsUntilTheButtonIsLetGoOrHisBreathIsGone) {
  learn("ActionTavikChargeAttack", 0.5f);
  const auto tosses = [&] { return hero->aniEvent->curAniType == AttackCharge_1; };
  const auto run = [&](float held) {
    play(0.2f);
    EXPECT_TRUE(hero->CommandAction(Do::ChargingAttack));
    const double before = time::now();
    EXPECT_TRUE(playUntil([&] {
      // Once the time is up, the release is repeated at each step until he tosses. With 9 s held
      // it is never sent, so the run ends by itself after 2.5 s.
      if (time::now() - before >= held) hero->actionSystem->peek()->OnUpdating(nullptr);
      return tosses();
    }));
    const auto ran = static_cast<float>(time::now() - before);
    EXPECT_TRUE(playUntil([&] { return !isDoing(Do::ChargingAttack); }));
    return ran;
  };
  const Vec3 before = where();
  EXPECT_NEAR(run(0.5f), 0.5f, 0.1f);
  // Half a second at a speed of 4 and a factor of 1.2 makes 2.4 units.
  EXPECT_NEAR(length(where() - before), 0.5f * 4 * 1.2f, 0.5f);
  EXPECT_NEAR(run(9), 2.5f, 0.1f);
}

TEST_F(LanternMaker, DashesThreeTimesInARow) {
  // Counts the dashes that were accepted; the first refusal ends the loop. The limit of 9 keeps it
  // from running forever should none be refused.
  int32_t dashes = 0;
  while (hero->CommandAction(Do::Defence) && ++dashes < 9) play(0.32f);  // until it may be cut
  EXPECT_EQ(dashes, 3);
}

TEST_F(LanternMaker, DigsOnceMoreWithEachUpgradeAndThenPounces) {
  // A value of 0 gives two digs, 2 * 0.3 + 0.2 = 0.8 s, and 1.5 gives three, 1.1 s. The tolerance
  // of 0.15 s is half a dig, so a wrong count cannot pass.
  for (const auto& [value, times] : {std::pair(0.0f, 2), {1.5f, 3}}) {
    learn("ActionTavikEvadeChargeAttack", value);
    EXPECT_NEAR(secondsOf(Do::HoldingDefBtnAttack), 0.3f * static_cast<float>(times) + 0.2f, 0.15f) << value;
    hero->actionSystem->RemoveAction(Do::HoldingDefBtnAttack);
  }
}

TEST_F(LanternMaker, WhirlsOnceLessThanItsFirstValueAndDrawsAllToWhereHeBegan) {
  learn("ActionTavikAttackHoldAttack", 4, 1);
  const Vec3 before = enemy->object()->worldPosition();
  // AttackHold has no time to be cut at and runs its full 0.4 s: a value of 4 makes three whirls,
  // 1.2 s. A value of 1 leaves none, and the action is over almost at once.
  EXPECT_NEAR(secondsOf(Do::AttackDuringAttack), 3 * 0.4f, 0.15f);
  // Both distances are taken from where he stands now, so his own steps are not mistaken for a
  // pull.
  EXPECT_LT(length(enemy->object()->worldPosition() - where()), length(before - where()) - 1);
  hero->actionSystem->RemoveAction(Do::AttackDuringAttack);
  learn("ActionTavikAttackHoldAttack", 1, 1);
  EXPECT_LT(secondsOf(Do::AttackDuringAttack), 0.1f);
}

TEST_F(LanternMaker, WhomHisEvadeThrowsUpLiesForFiveSeconds) {
  learn("ActionTavikExtreamEvade", 1, 4);
  const Ref<Enemy> near1 = monster(1, {1.5f, 0, 0}), near2 = monster(1, {-1.5f, 0, 0});
  const auto evade = std::make_shared<ActionParamExtreamEvade>();
  evade->AniEvade = Dash;
  EXPECT_TRUE(hero->CommandAction(Do::ExtreamEvade, evade));
  // The cast gives null for a unit that does something else or nothing, and such a unit counts as
  // not lying.
  const auto lies = [](const Unit& unit) {
    const auto* hit = dynamic_cast<const ActionHit*>(unit.actionSystem->peek());
    const HitFloat* flight = hit ? hit->GetCurrentFloatHitOrNull() : nullptr;
    return flight && flight->IsLying();
  };
  ASSERT_TRUE(playUntil([&] { return lies(*near1) && lies(*near2); }));
  EXPECT_FALSE(hero->ExtreamEvading);
  EXPECT_FALSE(enemy->actionSystem->IsCurrentAction(Do::Hit)) << "too far away";
  // Still down after 4.5 s and up again after 5.5 s, which encloses the five seconds.
  play(4.5f);
  EXPECT_TRUE(lies(*near1) && lies(*near2));
  play(1);
  EXPECT_FALSE(lies(*near1) || lies(*near2));
}

TEST_F(LanternMaker, IsAGiantForAWhile) {
  table->CharacterSkillPassives.fill({{.ID = 14301, .Value1 = 3, .Value2 = 2}});
  auto* parade = static_cast<HeroTransformation*>(hero->object()->add(*ClassInfo::find("ActionTavikUSkill")));
  hero->actionSystem->AddAction(parade);
  const auto* combo = hero->actionSystem->GetAction<ActionComboAttack>(Do::Attack01);
  const float speed = hero->speed;
  const auto size = [&] { return hero->object()->scale().x; };
  // Lists what the giant form touches: size, speed, both flags, the combo's clips and the parade.
  // Size and speed are compared exactly, so they have to be put back and not merely scaled down
  // again.
  const auto isHimself = [&] {
    return size() == 1 && hero->speed == speed && !hero->TemporaryInvincible && !hero->UsingUltimateSkill &&
           combo->attackAnimations.size() == 5 && !hero->object()->findInTree("parade")->activeSelf();
  };
  hero->CommandAction(Do::USkill01);
  ASSERT_TRUE(playUntil([&] { return combo->attackAnimations.size() == 6; }));
  EXPECT_FLOAT_EQ(size(), 2.8f);
  EXPECT_FLOAT_EQ(hero->speed, speed * 0.7f);
  EXPECT_TRUE(hero->object()->findInTree("parade")->activeSelf());
  // With the animation almost standing still, the form must end by elapsed time. If it waited for
  // the clip, a hero who keeps hitting would remain a giant.
  hero->aniEvent->SetAniSpeed(0.001f, false);  // as blows do that hit
  play(1.9f);
  EXPECT_EQ(hero->aniEvent->curAniType, USkillIdle);
  hero->aniEvent->SetAniSpeed(1, false);
  play(0.2f);
  EXPECT_EQ(hero->aniEvent->curAniType, USkillAttack03) << "the last blow";
  ASSERT_TRUE(playUntil([&] { return size() < 2.8f; }));
  play(0.5f);
  EXPECT_TRUE(isHimself());

  hero->CommandAction(Do::USkill01);
  ASSERT_TRUE(playUntil([&] { return size() > 1; }));
  // Comes while he is still growing. The three seconds after it give any step left over from the
  // growing time to show itself.
  parade->ForceEnd(true);
  play(3);
  EXPECT_TRUE(isHimself()) << "ended before it had begun";

  world->StageType = eSTAGETYPE::STAGE_PVP;
  hero->CommandAction(Do::USkill01);
  ASSERT_TRUE(playUntil([&] { return size() > 1; }));
  // No further time is played after this, unlike above, so the rest must already be restored in
  // the step in which his size is back.
  ASSERT_TRUE(playUntil([&] { return size() == 1; }));
  EXPECT_TRUE(isHimself()) << "nobody waits for him in the arena";
}

}  // namespace
