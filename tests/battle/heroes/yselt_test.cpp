/*
 * Checks how the values learnt for Yselt's skills turn into turns, better clips, frozen enemies,
 * jump distances and slowed foes. Each test learns an action with chosen values, starts it by
 * command and compares the clips, the skill points or the places with what the values should give.
 * Several tests go through a table of cases with the same hero, so each round has to clear up what
 * the next one would trip over.
 */
#include "assets/config/battle_config.h"
#include "battle/actions/action_params.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/movement.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Clips = std::vector<eAnimation>;

class YseltMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // Set here so that the time for which enemies stay slow below doesn't depend on the configured
    // value.
    battle->BuffDuration = 2;
    for (const eAnimation blow : {AttackCharge, AttackCharge_1, AttackCharge_2, DashAttack, DashAttack_1,
                                  EvadeDouble, EvadeDouble_1, EvadeCharge})
      clip(blow, 0.5f, {strike(0.3f)}, 0.4f);
    // Two strikes each, because the freezing test tells the first blow of a square from the last.
    for (const eAnimation square : {EvadeCharge2, EvadeCharge2_1})
      clip(square, 0.8f, {strike(0.2f), strike(0.5f)}, 0.6f);
    for (const eAnimation other : {Dash, Jump01, Jump02, Jump03}) clip(other, 0.2f);
    hero = fighter(eLayer::Player, {});
  }
  Clips playAll(float seconds) {
    Clips played;
    float before = 0;
    for (float left = seconds; left > 0 && hero->actionSystem->peek(); left -= time::kPhysicsStep) {
      const float at = hero->aniEvent->normalizedTime;
      // A turn that begins again keeps the same clip, and only its time jumping back gives it
      // away.
      if (played.empty() || played.back() != hero->aniEvent->curAniType || at < before)
        played.push_back(hero->aniEvent->curAniType);
      before = at;
      play(time::kPhysicsStep);
    }
    return played;
  }
};

// Two whole turns: a third one begins, and gives way to the end at once.
TEST_F(YseltMoves, TurnAsOftenAsTheRowSays) {
  ActionBase* charge = learn("ActionYseltChargeAttack", 2.9f);
  // The second round shows that the turns are counted from zero each time and not carried over.
  for (int32_t round = 0; round < 2; ++round) {
    ASSERT_TRUE(hero->CommandAction(Do::ChargingAttack));
    play(0.1f);
    charge->OnUpdating(nullptr);
    play(0.04f);
    EXPECT_EQ(playAll(4),
              (Clips{AttackCharge, AttackCharge_1, AttackCharge_1, AttackCharge_1, AttackCharge_2}))
        << round;
  }
}

TEST_F(YseltMoves, FreezeForAPrice) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
  ActionSelectSkillBase* square = learn("ActionYseltEvadeCharge2Attack");
  // The price is 150 points, from the value of 1.5 set below. Exactly 150 is enough and leaves 0;
  // 149 is too little and nothing is taken; with 300 but no offer nothing is taken either.
  const struct {
    bool offered;
    float points, left;
    bool freezes;
  } cases[] = {
      {true, 150, 0, true}, {true, 149, 149, false}, {false, 300, 300, false}, {true, 300, 150, true}};
  for (const auto& [offered, points, left, freezes] : cases) {
    SCOPED_TRACE(points);
    hero->curSp = points;
    // Set again for each case, so that none depends on what the one before has used up or left.
    square->AddActionValue1 = 1.5f;
    square->AddActionValue2 = 1;
    square->SetAddAction = offered;
    ASSERT_TRUE(hero->CommandAction(Do::HoldingDefBtnAttack));
    EXPECT_FLOAT_EQ(hero->curSp, left);
    // The strikes are read right after the command, before they land. Since cases with and without
    // frost alternate on the same clip, marks left by an earlier round would be noticed here.
    const auto blows = hero->aniEvent->GetAllAttackEvent(EvadeCharge2);
    EXPECT_EQ(blows.front()->IsCritical, freezes);
    EXPECT_NE(blows.front()->atkAttr, EAttackAttr::Freeze);
    EXPECT_EQ(blows.back()->atkAttr == EAttackAttr::Freeze, freezes);
    play(1.2f);
    EXPECT_LT(enemy->curHp, enemy->maxHp);
    // Healed again, or the check for a hurt enemy would pass in the next round without a blow.
    enemy->curHp = enemy->maxHp;
  }
}

TEST_F(YseltMoves, JumpMostOfTheWay) {
  learn("ActionYseltEvadeChargeAttack");
  // Returns how far along z she lands. On the way it checks that she hangs at one height while
  // striking and is on the ground when the action ends.
  const auto jump = [&] {
    hero->SetInitialPosition({}, {}, 1);
    EXPECT_TRUE(hero->CommandAction(Do::HoldingDefBtnAttack));
    EXPECT_TRUE(playUntil([&] { return hero->aniEvent->curAniType == EvadeCharge; }));
    const float height = placeOf(hero).y;
    EXPECT_GT(height, 1);
    play(0.4f);
    EXPECT_EQ(hero->aniEvent->curAniType, EvadeCharge);
    EXPECT_NEAR(placeOf(hero).y, height, 0.1f) << "she hangs there while she strikes";
    EXPECT_TRUE(playUntil([&] { return hero->aniEvent->curAniType == Jump03; }));
    EXPECT_TRUE(playUntil([&] { return !hero->actionSystem->IsCurrentAction(Do::HoldingDefBtnAttack); }));
    EXPECT_TRUE(hero->isGrounded);
    return placeOf(hero).z;
  };
  EXPECT_NEAR(jump(), 0, 0.1f) << "without anybody, where she is";
  const Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 10});
  // She covers 60 percent of the way to the enemy's edge: with a radius of 0.4 that would be 9.6 *
  // 0.6 = 5.76.
  EXPECT_NEAR(jump(), (10 - enemy->GetColliderRadius()) * 0.6f, 0.3f);
}

TEST_F(YseltMoves, LeaveWinterBehind) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 3});
  ActionSelectSkillBase* evade = learn("ActionYseltExtreamEvade", 0.4f, 0.25f, 1);
  const float speed = enemy->speed;
  ASSERT_TRUE(hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>()));
  play(0.1f);
  // The first value of 0.4 is the share of speed that is taken away, so 0.6 of it remains.
  EXPECT_NEAR(enemy->speed, speed * 0.6f, 0.01f);
  play(2.6f);
  // Still slow after 2.7 s and back to full speed after 3.2 s. The skill counts as running for
  // just as long, although the evade itself was over much earlier.
  EXPECT_LT(enemy->speed, speed);
  EXPECT_FALSE(evade->IsSkillEnd) << "as long as it lasts";
  play(0.5f);
  EXPECT_FLOAT_EQ(enemy->speed, speed);
  EXPECT_TRUE(evade->IsSkillEnd);
}

// Half a point is enough for some, and not for others.
TEST_F(YseltMoves, AreBetterWithPractice) {
  // The dash changes its clip at a value of 0.5 already, while the other two still use the plain
  // one there and change at 1.
  const struct {
    const char* action;
    Do command;
    float value;
    eAnimation clip;
  } cases[] = {{"ActionYseltDashAttack", Do::RushAttack, 0, DashAttack},
               {"ActionYseltDashAttack", Do::RushAttack, 0.5f, DashAttack_1},
               {"ActionYseltEvadeDoubleAttack", Do::Teleport, 0.5f, EvadeDouble},
               {"ActionYseltEvadeDoubleAttack", Do::Teleport, 1, EvadeDouble_1},
               {"ActionYseltEvadeCharge2Attack", Do::HoldingDefBtnAttack, 0.5f, EvadeCharge2},
               {"ActionYseltEvadeCharge2Attack", Do::HoldingDefBtnAttack, 1, EvadeCharge2_1}};
  for (const auto& [action, command, value, expected] : cases) {
    SCOPED_TRACE(action);
    learn(action, value);
    ASSERT_TRUE(hero->CommandAction(command));
    EXPECT_EQ(hero->aniEvent->curAniType, expected) << value;
    play(1.2f);
    // Pairs of cases share a command, so the old action must go before the next one is learnt.
    hero->actionSystem->RemoveAction(command);
  }
}

}  // namespace
