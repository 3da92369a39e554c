/*
 * Plays Pernel's teleport and punch on short made-up clips and checks where the hero stands, whom
 * they face and who gets hurt. SetUp registers the clips before it makes the hero; each test then
 * adds its enemies, learns one action, starts it by command and advances time in small steps. The
 * tests lean on the hero being both unseen and untouchable during a jump, and on a cancel undoing
 * that at once.
 */
#include "battle/actions/move/ActionDash.h"
#include "core/FSaveData.h"
#include "engine/physics/layers.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

class PernelMoves : public HeroMovesTest<> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    pack::UnitEvent landing = strike(0, 2.5f);
    // Set on the copy that goes into both landing clips, so either of them carries the flag
    // whichever one the skill picks.
    landing.behaviourOnEndAction = true;
    for (const eAnimation blow : {EvadeDouble_1, EvadeDouble_2}) clip(blow, 0.4f, {landing}, 0.3f);
    clip(EvadeDouble, 0.3f, {}, 0.1f);
    clip(DownAttack, 1, {strike(0.5f)}, 0.8f);
    clip(Dash, 0.5f, {}, 0.3f);
    clip(BackDash, 0.5f, {}, 0.3f);
    hero = fighter(eLayer::Player, {});
  }
  // Two switches must both be back: the mesh, and the collision between the Player and Enemy
  // layers. The second belongs to the layer table and not to the hero, so leaving it off would
  // affect other units on those layers too.
  bool isThere() const {
    return hero->IsShowMesh && physics::layersCollide(toNumber(eLayer::Player), toNumber(eLayer::Enemy));
  }
};

TEST_F(PernelMoves, DropOnTheirTarget) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 7});
  learn("ActionPernelTeleportAttack", 1, 1);
  ASSERT_TRUE(hero->CommandAction(Do::Teleport));
  EXPECT_FALSE(isThere());
  EXPECT_GT(placeOf(hero).z, 3) << "most of the way is over at once";
  ASSERT_TRUE(playUntil([&] { return isThere(); }));
  EXPECT_GT(placeOf(hero).y, 0.5f);
  EXPECT_EQ(enemy->curHp, enemy->maxHp);
  ASSERT_TRUE(playUntil([&] { return hero->aniEvent->curAniType == EvadeDouble_2; }));
  EXPECT_LT(length(placeOf(hero) - placeOf(enemy)), 2.2f);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  EXPECT_EQ(hero->aniEvent->GetFirstAttackEvent(EvadeDouble_2)->behaviour, eBehaviour::UpperAttack);
  ASSERT_TRUE(playUntil([&] { return !isDoing(Do::Teleport); }));
}

TEST_F(PernelMoves, AreThereAgainWhenTheirJumpIsCancelledAndDashAsForTheFirstTime) {
  auto* dash = hero->object()->add<ActionDash>();
  hero->actionSystem->AddAction({dash});
  learn("ActionPernelTeleportAttack");
  const Vec3 before = placeOf(hero);
  // The second round repeats the first to show that a cancelled jump leaves nothing behind that
  // would stop the next dash or jump.
  for (int32_t i = 0; i < 2; ++i) {
    ASSERT_TRUE(hero->CommandAction(Do::Defence));
    play(0.1f);
    EXPECT_TRUE(dash->IsPossibleToDashAttack()) << i;
    const Vec3 here = placeOf(hero);
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    EXPECT_FALSE(isThere());
    EXPECT_LT(length(placeOf(hero) - here), 0.3f) << "nobody to drop on";
    hero->actionSystem->CancelCurrentAction();
    EXPECT_TRUE(isThere());
  }
  EXPECT_GT(length(placeOf(hero) - before), 0.5f);
}

TEST_F(PernelMoves, TurnToTheNextOneWhenTheFirstHasFallen) {
  FSaveData::Instance()->AutoTargetingSkill = true;
  Fighter* first = fighter(eLayer::Enemy, {0, 0, 2});
  // One enemy stands along z and the other along x, so a single component of the forward vector
  // tells which of them is faced.
  const Fighter* second = fighter(eLayer::Enemy, {4, 0, 0});
  learn("ActionPernelExplostionPunchAttack");
  ASSERT_TRUE(hero->CommandAction(Do::HoldingDefBtnAttack));
  play(0.2f);
  EXPECT_GT(hero->object()->forward().z, 0.9f);
  first->curHp = 0;
  play(0.2f);
  EXPECT_GT(hero->object()->forward().x, 0.9f);
  EXPECT_EQ(second->curHp, second->maxHp);
}

}  // namespace
