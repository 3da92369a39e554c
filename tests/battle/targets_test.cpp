#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "support/fight_fixture.h"

namespace {

class Targets : public FightTest {
 protected:
  static float x(const Unit* unit) { return unit->object()->position().x; }
  static float z(const Unit* unit) { return unit->object()->position().z; }
};

TEST_F(Targets, AreInReachOrNot) {
  Fighter* hero = fighter(eLayer::Player, {});
  Fighter* enemy = fighter(eLayer::Enemy, {});
  play(0.04f);
  using enum eAttackDirection;
  struct Case {
    Vec3 at;
    eAttackDirection direction;
    float angle, range;
    bool hit;
  };
  const Case cases[] = {
      {{0, 0, 2}, Front, 0, 2, true},    {{0, 0, 3}, Front, 0, 2, false},  {{0, 0, 0.1f}, Front, 0, 2, true},
      {{0, 0, 2}, Back, 0, 2, false},    {{2, 0, 0}, Back, 0, 2, true},    {{0, 0, -2}, Around, 0, 2, true},
      {{0, 0, -3}, Around, 0, 2, false}, {{1, 0, 1}, Angle, 60, 3, false}, {{1, 0, 1}, Angle, 100, 3, true},
      {{9, 0, 9}, Skip, 0, 0, true},
  };
  for (const Case& c : cases) {
    enemy->SetInitialPosition(c.at, {}, 1);
    EXPECT_EQ(hero->IsTargetInAttackRange(enemy->MainCollider, c.direction, c.angle, c.range), c.hit)
        << enumName(c.direction) << " at " << c.at.x << ", " << c.at.z;
  }
  EXPECT_FALSE(hero->IsTargetInAttackRange(nullptr, Skip, 0, 0));
  enemy->SetInitialPosition({0, 0, 3}, {}, 1);
  EXPECT_NEAR(hero->GetTargetCapsuleEdgePos(enemy).z, 2.6f, 0.01f);
}

TEST_F(Targets, NearAndAheadComeFirst) {
  Fighter* hero = fighter(eLayer::Player, {});
  const Ref<Unit> behind = fighter(eLayer::Enemy, {0, 0, -3}), ahead = fighter(eLayer::Enemy, {0, 0, 3.2f}),
                  far = fighter(eLayer::Enemy, {0, 0, 20});
  Unit::Units all = {far, behind, ahead};
  hero->SortTargetListByNearDistance(all);
  EXPECT_EQ(all, (Unit::Units{ahead, behind, far}));
  play(0.04f);
  EXPECT_EQ(enemies->GetNearestTarget(hero, true, false, false), ahead);
  far->AggroValue = 5;
  EXPECT_EQ(enemies->GetNearestTarget(hero, true, false, false), far);
  far->curHp = 0;
  ahead->ignoreHit = true;
  EXPECT_EQ(enemies->GetNearestTarget(hero, true, false, false), behind);
  EXPECT_EQ(enemies->GetNearestTarget(hero, 10, 90), nullptr) << "not behind it";
}

TEST_F(Targets, HaveEightPlacesAroundThem) {
  Fighter* hero = fighter(eLayer::Player, {});
  std::vector<Fighter*> attackers;
  int32_t index = -1;
  for (int32_t i = 0; i < 8; ++i) {
    attackers.push_back(fighter(eLayer::Enemy, {static_cast<float>(i), 0, 9}));
    EXPECT_NEAR(length(attackers.back()->GetTargetDirection(hero, &index)), 1, 0.001f);
    EXPECT_EQ(index, i);
  }
  attackers[5]->curHp = 0;
  attackers[2]->GetTargetDirection(hero, &index);
  EXPECT_EQ(index, 5) << "the dead give theirs up";
  attackers[3]->ReturnTargetDirection(hero, 3);
  attackers[2]->GetTargetDirection(hero, &index);
  EXPECT_EQ(index, 3);
  attackers[2]->GetTargetDirection(hero, &index);
  EXPECT_TRUE(index >= 0 && index < 8) << "the ninth shares one";
}

TEST_F(Targets, StopALungeOrAreRunThrough) {
  Fighter* hero = fighter(eLayer::Player, {});
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 2});
  enemy->rigidBody->mass = 10000;
  play(0.04f);
  EXPECT_TRUE(hero->OnStepForward(0.2f, 4, false, 0, false));
  play(0.4f);
  EXPECT_NEAR(z(hero), (2 - 0.64f) * 0.9f, 0.15f);

  hero->SetInitialPosition({}, {}, 1);
  EXPECT_TRUE(hero->OnStepForward(0.2f, 4, true, 0, false));
  EXPECT_FALSE(hero->MainCollider->IsEnable());
  play(0.4f);
  EXPECT_NEAR(z(hero), 3.6f, 0.15f);
  EXPECT_TRUE(hero->MainCollider->IsEnable() && !hero->rigidBody->isKinematic);

  struct Case {
    const char* what;
    std::function<void(Unit&)> prepare;
  };
  for (const Case& c :
       {Case{"held", [](Unit& u) { u.holdPositionRef = 1; }},
        Case{"may only strike", [](Unit& u) { u.AllowAction = Unit::eAllowAction::Attack; }}}) {
    c.prepare(*hero);
    EXPECT_FALSE(hero->OnStepForward(0.2f, 4, true, 0, false)) << c.what;
    EXPECT_TRUE(hero->MainCollider->IsEnable()) << c.what;
    bool told = false;
    hero->StartStepForward(0.2f, Vec3{5, 0, 0}, Callback<void()>::unowned([&] { told = true; }));
    EXPECT_TRUE(told) << c.what << ": whoever steps to a place waits for it";
    hero->holdPositionRef = 0;
    hero->AllowAction = Unit::eAllowAction::All;
  }
}

TEST_F(Targets, AreStoppedByWallsInALunge) {
  box(eLayer::Wall, {0, 1, 3}, {10, 4, 0.2f}, "Wall");
  Fighter* hero = fighter(eLayer::Player, {});
  hero->OnStepForward(0.1f, 8, false, 0, false);
  play(0.4f);
  EXPECT_LT(z(hero), 2.9f);
}

TEST_F(Targets, ArePulledToTheirAttacker) {
  Fighter* hero = fighter(eLayer::Player, {});
  Fighter* enemy = fighter(eLayer::Enemy, {4, 0, 0});
  enemy->Dragged(hero, 50);  // a metre a step
  play(0.4f);
  EXPECT_NEAR(x(enemy), 0.5f, 0.2f);
  EXPECT_FALSE(enemy->rigidBody->isKinematic);

  enemy->SetInitialPosition({4, 0, 0}, {}, 1);
  enemy->Dragged(hero, 0);
  play(0.1f);
  EXPECT_FALSE(enemy->rigidBody->isKinematic) << "a pull without speed ends at once";
}

TEST_F(Targets, LieWhereTheyWereAfterAShake) {
  Fighter* enemy = fighter(eLayer::Enemy, {});
  SceneObject* model = enemy->aniEvent->object();
  bool moved = false;
  for (int32_t i = 0; i < 12; ++i) {
    if (i % 3 == 0) enemy->Shake();
    play(0.02f);
    moved = moved || model->position() != Vec3{};
  }
  EXPECT_TRUE(moved);
  play(0.3f);
  EXPECT_EQ(model->position(), Vec3{});
}

}  // namespace
