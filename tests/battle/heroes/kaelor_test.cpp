/*
 * Tests three skills of Kaelor: lunges that go on with each press, a dash to the target that walls
 * stop, and a garden that heals the hero and slows enemies standing in it. The hero is a fighter
 * whose list of enemies is written by the test, and the garden is a template with a trigger box,
 * loaded from a bundle held in memory. Commands start the skills, short waits place each check
 * within a clip, and the playing animation tells which step a skill has reached.
 */
#include "core/FSaveData.h"
#include "engine/asset/bundle.h"
#include "engine/physics/collider.h"
#include "support/hero_moves.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Knows whom it fights.
class Gardener : public Fighter {
  CLASS(Gardener, Fighter)
  Units others;
  // Gives the same list whatever the argument is. It stays empty until a test fills it, even when
  // enemies stand in the world.
  Units GetEnemyList(bool) override { return others; }
};
REGISTER_CLASS(Gardener)

class KaelorMoves : public HeroMovesTest<Gardener> {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    BundleWriter effects;
    effects.add("template", "prf_fx_kaelor_plant_floor", R"({"name": "Garden", "components": [
        {"class": "ParticleSystem", "duration": 9, "loop": true}], "children": [
        {"name": "Box", "position": [0, 1, 0], "components": [
          {"class": "BoxCollider", "trigger": true, "size": [3, 3, 3]}]}]})",
                false);
    assets::open("effect", Bundle::openBytes(effects.bytes()));
    for (const eAnimation lunge : {DashAttack2, DashAttack2_1}) clip(lunge, 0.5f, {strike(0.1f)}, 0.2f);
    for (const eAnimation blow : {DashAttack2_2, EvadeDouble2, EvadeDouble2_1})
      clip(blow, 0.4f, {strike(0.1f)}, 0.3f);
    // The cast holds because the class passed to fighter is the one that gets created.
    hero = static_cast<Gardener*>(fighter(eLayer::Player, {}, Gardener::staticClass()));
  }
  eAnimation plays() const { return hero->aniEvent->curAniType; }
  Vec3 place() const { return hero->object()->worldPosition(); }
};

TEST_F(KaelorMoves, LungeOnceForEachPressAndThenTurnTheSoil) {
  // The fraction is dropped: 2.9 allows two more lunges, and the third counted press brings the
  // finish.
  ActionSelectSkillBase* rows = learn("ActionKaelorDash2Attack", 2.9f);
  // Waits first, because a press that comes too early is forgotten, as the one at 0.1 s shows. It
  // returns the clip that plays right after the press.
  const auto press = [&] {
    play(0.25f);
    rows->OnUpdating(nullptr);
    return plays();
  };
  ASSERT_TRUE(hero->CommandAction(Do::RushAttack));
  play(0.1f);
  rows->OnUpdating(nullptr);
  EXPECT_EQ(plays(), DashAttack2) << "too early, and forgotten";
  EXPECT_EQ(press(), DashAttack2_1);
  EXPECT_EQ(press(), DashAttack2_1);
  press();
  // Unlike the lunges, the finish isn't playing at once after the press, so a moment passes before
  // the check.
  play(0.04f);
  EXPECT_EQ(plays(), DashAttack2_2) << "there are no more rows";
  EXPECT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
}

TEST_F(KaelorMoves, GoToTheirTargetButNotThroughWalls) {
  // The bounds are for z after 0.5 s. The case without an enemy must come first, because the enemy
  // is made once and then stays for the cases that follow.
  const struct {
    bool enemy, wall;
    float from, to;
    eAnimation last;
  } cases[] = {
      {false, false, -0.1f, 0.1f, EvadeDouble2},
      {true, true, 2, 3.3f, EvadeDouble2_1},
      {true, false, 4.5f, 6.4f, EvadeDouble2_1},
  };
  learn("ActionKaelorEvadeDouble2Attack", 0);
  Fighter* enemy = nullptr;
  SceneObject* wall = nullptr;
  for (const auto& [hasEnemy, hasWall, from, to, last] : cases) {
    SCOPED_TRACE(to);
    if (hasEnemy && !enemy) enemy = fighter(eLayer::Enemy, {0, 0, 7});
    if (hasWall) wall = box(eLayer::Wall, {0, 1, 4}, {4, 3, 1});
    // The pointer is cleared along with the wall, so a later round can't destroy it twice.
    if (!hasWall && wall) destroy(std::exchange(wall, nullptr));
    hero->SetInitialPosition({}, {}, 1);
    play(0.1f);
    ASSERT_TRUE(hero->CommandAction(Do::Teleport));
    play(0.5f);
    EXPECT_EQ(plays(), last);
    EXPECT_GT(place().z, from);
    EXPECT_LT(place().z, to);
    ASSERT_TRUE(playUntil([&] { return !hero->actionSystem->peek(); }));
  }
}

TEST_F(KaelorMoves, GrowAGardenThatHealsThemAndHoldsOthers) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 2});
  hero->others = {enemy};
  learn("ActionKaelorExtreamEvade", 0, 5, 50);
  hero->maxHp = 1000;
  // Half of the full health leaves room, so the limit can't hide a healing: 500 becomes 550 at
  // once and 600 after the next half second.
  hero->curHp = 500;
  const auto evade = [&] {
    return hero->CommandAction(Do::ExtreamEvade, std::make_shared<ActionParamExtreamEvade>());
  };
  ASSERT_TRUE(evade());
  play(0.3f);
  EXPECT_FLOAT_EQ(hero->curHp, 550) << "at once";
  play(0.5f);
  EXPECT_FLOAT_EQ(hero->curHp, 600) << "and every half second";
  ASSERT_TRUE(enemy->StayOnBoxCollider);
  const float slow = enemy->speed;
  // Moved out while the garden still stands, so leaving alone must take off both the mark and the
  // slowness.
  enemy->SetInitialPosition({0, 0, 6}, {}, 1);
  play(0.1f);
  EXPECT_FALSE(enemy->StayOnBoxCollider);
  EXPECT_GT(enemy->speed, slow) << "whoever gets out is as fast as ever";

  enemy->SetInitialPosition({0, 0, 2}, {}, 1);
  play(0.1f);
  // Stands in for the end of the cool time, without which the second evade would come too soon.
  hero->actionSystem->GetAction<ActionSelectSkillBase>(Do::ExtreamEvade)->PossibleToUse = true;
  ASSERT_TRUE(evade());
  play(0.3f);
  EXPECT_TRUE(enemy->StayOnBoxCollider);
  // Equal to the first slow speed: the change of gardens must neither free the enemy nor slow it
  // twice.
  EXPECT_FLOAT_EQ(enemy->speed, slow) << "a new garden holds those who stood in the old one";
  // Outlasts the garden's effect, which has a duration of 9 s.
  play(12);
  EXPECT_FALSE(enemy->StayOnBoxCollider) << "no garden lasts";
}

}  // namespace
