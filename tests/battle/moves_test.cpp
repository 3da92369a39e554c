/*
 * Puts the hero through its moves with real actions: blows, running, dashes, jumps, a teleport and
 * the ultimate skill. SetUp gives it short clips with known strikes and a Stick whose direction
 * the tests set; learn() adds an action to its system. A test then gives a command, lets time pass
 * and checks the clip, the place and the current action. A null peek() means that no action is
 * left, so several tests wait for it before the next command.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionComboAttack.h"
#include "battle/actions/attack/ActionJumpComboAttack.h"
#include "battle/actions/attack/upper_attacks.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/move/ActionJump.h"
#include "battle/actions/move/ActionMoveByDirection.h"
#include "battle/actions/move/ActionTeleport.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/PortalEntry.h"
#include "support/fight_fixture.h"

namespace {

using enum eAnimation;

class Stick : public InputController {
  CLASS(Stick, InputController)
  Vec3 direction;
  Vec3 GetDirection() const override { return direction; }
};
REGISTER_CLASS(Stick)

class Moves : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(Attack01, 0.6f, {strike(0.1f)}, 0.3f);
    clip(Attack02, 0.6f, {strike(0.1f)}, 0.3f);
    clip(Attack03, 0.6f, {strike(0.1f)}, 0.3f);
    clip(Dash, 0.4f, {}, 0.3f);
    clip(BackDash, 0.4f, {}, 0.3f);
    clip(DashOnHit, 0.4f);
    clip(Walk, 0.6f, {}, 0, true);
    clip(UpperAttack01, 0.6f, {strike(0.1f)}, 0.2f);
    for (const eAnimation ani : {AirAttack01, AirAttack02}) clip(ani, 0.4f, {strike(0.1f)}, 0.2f);
    for (const eAnimation ani : {Jump01, Jump02, Jump03}) clip(ani, 0.2f);
    clip(Skill01, 0.3f, {}, 0.3f);  // what a run ends with
    hero = fighter(eLayer::Player, {});
    hero->Input = stick = hero->object()->add<Stick>();
  }
  template <class T>
  T* learn() {
    T* action = hero->object()->add<T>();
    // Decided at compile time, because other actions need not have attackAnimations. The list is
    // filled before the action is added.
    if constexpr (std::is_same_v<T, ActionComboAttack>)
      action->attackAnimations = {Attack01, Attack02, Attack03};
    hero->actionSystem->AddAction(action);
    return action;
  }
  eAnimation playing() const { return hero->aniEvent->curAniType; }
  Vec3 where() const { return hero->object()->worldPosition(); }

  Ref<Fighter> hero;
  Ref<Stick> stick;
};

TEST_F(Moves, EachPressIsTheNextBlow) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
  auto* combo = learn<ActionComboAttack>();
  hero->CommandAction(eActionCommand::Attack01);
  play(0.2f);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  // Two presses during the first blow reserve a single one: Attack02 follows, and the combo ends
  // there instead of going on to Attack03.
  combo->OnUpdating(nullptr);
  combo->OnUpdating(nullptr);  // a second press of the same blow is none
  EXPECT_TRUE(combo->reserved());
  EXPECT_EQ(playing(), Attack01) << "not before its cut frame";
  ASSERT_TRUE(playUntil([&] { return playing() != Attack01; }));
  EXPECT_EQ(playing(), Attack02);
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }))
      << "without a press it plays to its end";

  // The combo changes this very event and not a copy. For the last blow its behaviour becomes
  // KnockBackAttack and afterwards Attack again, while an atkRatio set from elsewhere has to
  // survive.
  const AniEventPtr last = hero->aniEvent->GetFirstAttackEvent(Attack03);
  last->atkRatio = 3;  // as a skill makes it
  hero->lastAttackKnockBack = true;
  hero->CommandAction(eActionCommand::Attack01);
  EXPECT_EQ(playing(), Attack03) << "and the next press goes on from there";
  EXPECT_TRUE(combo->IsLastAttack());
  EXPECT_EQ(last->behaviour, eBehaviour::KnockBackAttack);
  EXPECT_EQ(last->atkRatio, 3);
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
  EXPECT_EQ(last->behaviour, eBehaviour::Attack);
  hero->CommandAction(eActionCommand::Attack01);
  EXPECT_EQ(playing(), Attack01);
}

TEST_F(Moves, RunWalkAndSlideToAHalt) {
  auto* move = learn<ActionMoveByDirection>();
  move->stopAni = Skill01;
  const auto lead = [&](float x) {
    const auto param = std::make_shared<ActionParamMoveByDirection>(Vec3{x, 0, 0}, false);
    // A move under way is updated, otherwise the command starts it. void() gives both branches the
    // same type.
    move->isPlaying ? move->OnUpdating(param)
                    : void(hero->CommandAction(eActionCommand::MoveByDirection, param));
  };
  lead(240);
  play(1);
  EXPECT_NEAR(where().x, 4, 0.3f) << "as fast as it is";
  EXPECT_EQ(playing(), eAnimation::Run);
  // One less than 240 is enough to walk instead of run.
  lead(239);
  play(0.1f);
  EXPECT_EQ(playing(), Walk);
  lead(240);
  play(0.1f);
  const float before = where().x;
  lead(0);
  play(0.2f);
  EXPECT_EQ(playing(), Skill01);
  // The halt slides on with 0.65 of the running speed of 4, which makes 0.52 in 0.2 s.
  EXPECT_NEAR(where().x - before, 0.2f * 4 * 0.65f, 0.15f);
  // The halt has run for 0.2 s of its 0.3 s clip. Moving the stick ends it within 0.06 s, before
  // the clip is through.
  stick->direction = {0, 0, 1};
  play(0.06f);
  EXPECT_EQ(hero->actionSystem->peek(), nullptr) << "it wants to go on";
}

TEST_F(Moves, DashesPassEnemiesAndStopAtWalls) {
  auto* dash = learn<ActionDash>();
  fighter(eLayer::Enemy, {2, 0, 0});
  box(eLayer::Wall, {0, 1, 3.5f}, {4, 2, 1});

  stick->direction = {1, 0, 0};
  // Defence is the command that starts ActionDash. The stick gives the direction; without one the
  // hero dashes backwards.
  hero->CommandAction(eActionCommand::Defence);
  EXPECT_TRUE(hero->TemporaryInvincible);
  EXPECT_TRUE(dash->IsPossibleToDashAttack());
  play(0.3f);
  EXPECT_NEAR(where().x, 4, 0.5f) << "through the enemy";
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
  EXPECT_FALSE(hero->TemporaryInvincible);

  hero->object()->setPosition({});
  stick->direction = {0, 0, 1};
  hero->CommandAction(eActionCommand::Defence);
  // The wall is 1 thick around z = 3.5, so its face is at 3.
  EXPECT_NEAR(dash->CurDashSpeedRatio, 3, 0.01f) << "3 m to the wall";
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));

  // Leaves 0.7 to the face of the wall.
  hero->object()->setPosition({0, 0, 2.3f});
  const Vec3 before = where();
  hero->CommandAction(eActionCommand::Defence);
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
  EXPECT_NEAR(length(where() - before), 0, 0.05f) << "too near to move at all";

  stick->direction = {};
  hero->CommandAction(eActionCommand::Defence);
  EXPECT_EQ(playing(), BackDash);
  play(0.3f);
  EXPECT_LT(where().z, 0.5f);
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));

  dash->BlockEmergencyEvade = true;
  hero->CommandAction(eActionCommand::Defence);
  play(0.04f);
  EXPECT_FALSE(hero->actionSystem->peek());
  EXPECT_FALSE(dash->BlockEmergencyEvade) << "only once";
}

TEST_F(Moves, AThrownEnemyIsStruckInTheAir) {
  auto* upper = learn<ActionUpperAttack>();
  learn<ActionUpperJump>();
  auto* air = learn<ActionJumpComboAttack>();
  hero->CommandAction(eActionCommand::AttackDuringAttack);
  EXPECT_EQ(playing(), UpperAttack01);
  // The upper attack hands over to UpperJump without another command, which is why both had to be
  // learned.
  ASSERT_TRUE(playUntil([&] { return hero->actionSystem->peek() != upper; }));
  EXPECT_EQ(hero->actionSystem->peek()->actionCommand, eActionCommand::UpperJump);
  ASSERT_TRUE(playUntil([&] { return where().y > 1; }));

  EXPECT_EQ(hero->CommandAction(eActionCommand::Defence), nullptr) << "only blows in the air replace it";
  ASSERT_TRUE(hero->CommandAction(eActionCommand::JumpAttack));
  EXPECT_EQ(playing(), AirAttack01);
  const float height = where().y;
  air->OnUpdating(nullptr);
  play(0.3f);
  EXPECT_EQ(playing(), AirAttack02);
  EXPECT_NEAR(where().y, height, 0.3f) << "it hangs there";
  ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
  EXPECT_NEAR(where().y, 0, 0.1f);
}

TEST_F(Moves, BlinksBehindItsTarget) {
  learn<ActionDash>();
  learn<ActionTeleport>();
  fighter(eLayer::Enemy, {0, 0, 5});  // looks away
  hero->object()->setPosition({0, 0, 10});
  hero->CommandAction(eActionCommand::Defence);
  // Comes while the dash is still under way and cuts it short. The invincibility that the dash
  // gave must not outlast it.
  ASSERT_TRUE(hero->CommandAction(eActionCommand::Teleport));
  play(0.2f);
  // From 10 it has passed the enemy at 5 and stands 1 beyond it.
  EXPECT_NEAR(where().z, 4, 0.1f);
  EXPECT_FALSE(hero->TemporaryInvincible);
}

TEST_F(Moves, JumpsAcrossAGap) {
  learn<ActionJump>();
  auto* portal = create("Portal")->add<PortalEntry>();
  const auto across = std::make_shared<ActionParamAcrossJump>();
  across->PortalEntry = portal;
  across->EndPos = {8, 2, 0};
  across->Duration = 1;
  hero->CommandAction(eActionCommand::Jump, across);
  play(0.5f);
  // On a straight line the hero would now be at x = 4 and y = 1. The jump climbs ahead of that
  // line and makes up the way forward later.
  EXPECT_GT(where().y, 1.5f) << "up first";
  EXPECT_LT(where().x, 4);
  play(0.6f);
  EXPECT_NEAR(length(where() - across->EndPos), 0, 0.2f);
}

TEST_F(Moves, TheUltimateSkillHoldsAllAndStrikesThemOnce) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 9});
  learn<ActionUSkillBase>();
  hero->unit2ndStats->AddStat(Unit2ndStatsTable::eAddType::Skill, Unit2ndStatsTable::eSubjectType::USkillAtk,
                              Unit2ndStatsTable::eIncreaseType::Damage, 100);
  ASSERT_TRUE(hero->CommandAction(eActionCommand::USkill01));
  play(0.5f);
  EXPECT_TRUE(enemy->isPause);
  EXPECT_TRUE(hero->TemporaryInvincible);
  // After 0.5 s the skill holds the enemy but hasn't struck yet. The end of the invincibility
  // below serves as the sign that it is over.
  EXPECT_EQ(enemy->curHp, enemy->maxHp);
  ASSERT_TRUE(playUntil([&] { return !hero->TemporaryInvincible; }));
  EXPECT_FALSE(enemy->isPause);
  const float damage = enemy->maxHp - enemy->curHp;
  EXPECT_GT(damage, 100) << "from afar";
  // One more second, so that a late second strike would show.
  play(1);
  EXPECT_EQ(enemy->maxHp - enemy->curHp, damage);
}

}  // namespace
