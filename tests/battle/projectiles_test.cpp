/*
 * Fires projectiles in a small battle and checks where they are, whom they hit and when they
 * vanish. The fixture builds a shot with a trigger box on a child object, copies it as from a
 * template and fires it for an archer that notes the units hit instead of hurting them. A test
 * then steps the clock with play() or playUntil() and reads positions, the hit list or whether the
 * shot's main part is active. The event and the fire info are shared by the shots of a test, so a
 * change to them reaches whatever is fired next.
 */
#include "battle/projectiles/PassedByProjectiles.h"
#include "battle/projectiles/ProjectileParticle.h"
#include "battle/unit/UnitCollider.h"
#include "support/fight_fixture.h"

namespace {

using enum Projectile::eType;
using enum Projectile::eDamageType;

// Notes whom its shots hit, and hurts nobody.
class Archer : public Fighter {
  CLASS(Archer, Fighter)

  std::vector<Unit*> hits;
  // Called after the hit is noted, so a test can react from within it. Many tests leave this unset
  // and still score hits, so they rely on an empty Callback being callable.
  Callback<void()> onShot;

  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override {
    // Takes the main target instead of a random one, so that a test knows beforehand who will be
    // picked.
    return GetMainTargetCollider(onlyEnemy, 0, false, false);
  }
  // Does not pass the hit on to Fighter, which is why CostLife needs a plain Fighter as its
  // shooter.
  void OnProjectileHit(Projectile*, UnitCollider* target, bool) override {
    hits.push_back(target->Owner);
    onShot();
  }
};
REGISTER_CLASS(Archer)

class Curtain : public Component, public PassedByProjectiles {
  CLASS(Curtain, Component)
};
REGISTER_CLASS(Curtain)

class Projectiles : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    archer = static_cast<Archer*>(fighter(eLayer::Player, {}, Archer::staticClass()));
    archer->PlayAniImmediate(eAnimation::Idle01);
    // BurstWhereTheyHit counts on this 2: a shot's own atkRatio of 0.5 makes it 1, and one of 3
    // makes it 6.
    event.atkRatio = 2;
    info.addedPosition = {0, 1, 0};
  }

  // Made as from a template: copied, with all that it is made of.
  template <class Change>
  Projectile* make(Change&& change) {
    SceneObject* object = create("Shot");
    SceneObject* main = create("main", object);
    for (SceneObject* part : {object, main}) part->setLayer(toNumber(eLayer::Projectile));
    auto* box = main->add<BoxCollider>();
    box->trigger = true;
    box->setSize({0.3f, 0.3f, 0.3f});
    auto* shot = object->add<Projectile>();
    // Set before the copy is made. isSeen() reads main of the copy, so the copy has to refer to
    // its own child and not to the original's, which is destroyed below.
    shot->main = main;
    shot->damageType = Once;
    shot->duration = 1;
    // Runs after the defaults, so a test can override them, and before the copy, which then starts
    // with the change.
    change(*shot);
    auto* copy = instantiate(object)->get<Projectile>();
    destroy(object);
    return copy;
  }
  void fire(Projectile* shot, Unit* target = nullptr) { shot->Fire(archer, event, info, {.target = target}); }
  static Vec3 where(const Projectile* shot) { return shot->object()->worldPosition(); }
  // Asks for the visible part only. With delayedHide a shot can still be seen while IsActivate()
  // is already false.
  static bool isSeen(const Projectile* shot) { return shot->main->active(); }

  Ref<Archer> archer;
  sAniEvent event;
  sProjectileInfo info;
};

TEST_F(Projectiles, FlyStraightAheadOrInABow) {
  Projectile* straight = make([](Projectile& p) { p.value1 = 10; });
  fire(straight);
  EXPECT_TRUE(straight->IsActivate());
  EXPECT_EQ(world->ProjectileMgr->FindProjectileOrNull(straight), straight);
  play(0.48f);
  EXPECT_LT(length(where(straight) - Vec3{0, 1, 5}), 0.2f);
  play(0.6f);
  EXPECT_FALSE(isSeen(straight));
  EXPECT_LT(length(where(straight) - Vec3{0, 1, 10}), 0.01f) << "it arrives";
  // The manager knows only shots in flight; the same lookup found this one before it arrived.
  EXPECT_FALSE(world->ProjectileMgr->FindProjectileOrNull(straight));

  SceneObject* muzzle = create("muzzle", archer->aniEvent->root);
  muzzle->setPosition({0, 1, 0});
  // Pitched down by 45 degrees: after 0.48 s the shot has flown 4.8, sinks by about 3.4 from
  // height 1 and so is below zero.
  muzzle->setRotation(Quat::euler({45, 0, 0}));
  // The muzzle was added after the fighter was made, so the bones are gathered again before a shot
  // can start from it by name.
  archer->GetBones();
  info = {};
  info.boneName = "muzzle";
  fire(straight);
  play(0.48f);
  EXPECT_LT(where(straight).y, 0);
  info.ignoreYAxis = true;
  // The first flight is not over yet, at 0.48 s of 1 s, so the new one has to replace it.
  fire(straight);
  play(1.1f);
  EXPECT_NEAR(where(straight).y, 1, 0.01f) << "level, though the muzzle looks down";

  info = {};
  Projectile* thrown = make([](Projectile& p) {
    p.type = Parabola;
    p.value1 = 2;
  });
  fire(thrown);
  EXPECT_NEAR(thrown->duration, 1, 0.01f) << "10 m at 10 m/s";
  play(0.48f);
  EXPECT_LT(length(where(thrown) - Vec3{0, 1, 5}), 0.2f);
  play(0.6f);
  EXPECT_LT(length(where(thrown) - Vec3{0, 0, 10}), 0.05f);
}

TEST_F(Projectiles, KeepTheirOwnersTime) {
  Projectile* bolt = make([](Projectile& p) { p.value1 = 10; });
  Projectile* glow = make([](Projectile& p) { p.type = Effect; });
  fire(bolt);
  fire(glow);
  play(0.2f);
  const Vec3 before = where(bolt);
  // At speed 0 the bolt hangs still, while the effect runs out its 1 s on the world's time.
  archer->aniEvent->SetAniSpeed(0, false);
  play(1);
  EXPECT_EQ(where(bolt), before);
  EXPECT_FALSE(isSeen(glow)) << "effects go on";
  // The speed is restored first, so that it is the owner's death that ends the bolt, which has
  // flown just 0.2 s of its 1 s.
  archer->aniEvent->SetAniSpeed(1, false);
  archer->curHp = 0;
  play(0.04f);
  EXPECT_FALSE(isSeen(bolt)) << "it ends with its owner";
}

TEST_F(Projectiles, FlyAfterTheirTargets) {
  Projectile* homing = make([](Projectile& p) {
    p.type = Homing;
    p.value1 = 8;
    p.duration = 0;
  });
  Projectile* chain = make([](Projectile& p) {
    p.type = TargetListHoming;
    p.value1 = 10;
    p.duration = 0;
  });
  // Counts for both shots. With no enemy in the world each has to hide within Fire() itself, so 2
  // is reached without a single step of the clock.
  int32_t hidden = 0;
  for (Projectile* shot : {homing, chain}) {
    shot->OnHideFunc = Callback<void()>::unowned([&] { ++hidden; });
    fire(shot);
    EXPECT_FALSE(isSeen(shot)) << "there is nobody";
    EXPECT_FALSE(world->ProjectileMgr->FindProjectileOrNull(shot));
  }
  EXPECT_EQ(hidden, 2);

  std::vector<Unit*> all;
  // The first is the nearest, 4 away against about 6.7 and 5.8. All stand behind the archer, so a
  // shot that flew straight ahead would meet none of them.
  for (const Vec3& place : {Vec3{0, 0, -4}, Vec3{3, 0, -6}, Vec3{-3, 0, -5}})
    all.push_back(fighter(eLayer::Enemy, place));
  fire(homing);
  ASSERT_TRUE(playUntil([&] { return !isSeen(homing); }));
  ASSERT_EQ(archer->hits.size(), 1u);
  EXPECT_EQ(archer->hits.front(), all.front());

  archer->hits.clear();
  fire(chain);
  ASSERT_TRUE(playUntil([&] { return !isSeen(chain); }));
  // The order in which the chain visits its targets is not tested, so both lists are sorted by
  // address. From here on the front of the list need not be the nearest enemy.
  std::sort(archer->hits.begin(), archer->hits.end());
  std::sort(all.begin(), all.end());
  EXPECT_EQ(archer->hits, all) << "each of them once";

  fire(homing);
  play(0.1f);
  for (Unit* enemy : all) enemy->curHp = 0;
  play(0.6f);
  EXPECT_FALSE(isSeen(homing)) << "not for ever";
}

TEST_F(Projectiles, EndAtTheFirstOrPassAll) {
  // They stand at z = 3, 5 and 7 on the way to z = 10, hence 3 hits for a shot that goes on and 1
  // for one that ends.
  for (float z = 3; z < 8; z += 2) fighter(eLayer::Enemy, {0, 0, z});
  const struct {
    const char* what;
    bool passEnemy, hasParticles;
    size_t hits;
  } kCases[] = {{"ends", false, false, 1}, {"passes", true, false, 3}, {"burns on", false, true, 3}};
  for (const auto& c : kCases)
    for (const float seconds : {1.0f, 0.06f}) {  // the fast one jumps over them
      Projectile* shot = make([&](Projectile& p) {
        p.value1 = 10;
        // In 0.06 s the shot flies 10, about 167 a second, so looking only at where it stands at
        // each step could miss enemies 2 apart.
        p.duration = seconds;
        p.passEnemy = c.passEnemy;
        // Particles alone make the shot go on through enemies, even with passEnemy off.
        if (c.hasParticles) p.main->add<ParticleSystem>();
      });
      archer->hits.clear();
      fire(shot);
      play(1.2f);
      EXPECT_EQ(archer->hits.size(), c.hits) << c.what << " in " << seconds;
      EXPECT_FALSE(isSeen(shot));
    }
}

TEST_F(Projectiles, PassWhoIsNoTarget) {
  // In the line of fire stand a dead enemy, a fighter of the archer's own side, an enemy with a
  // Curtain and, last, the one valid target. This shot ends at its first hit, so being passed must
  // not count as one.
  fighter(eLayer::Enemy, {0, 0, 2})->curHp = 0;
  fighter(eLayer::Player, {0, 0, 3.5f});
  fighter(eLayer::Enemy, {0, 0, 5})->object()->add<Curtain>();
  Fighter* target = fighter(eLayer::Enemy, {0, 0, 7});
  for (const float seconds : {1.0f, 0.06f}) {
    Projectile* shot = make([&](Projectile& p) {
      p.value1 = 10;
      p.duration = seconds;
    });
    archer->hits.clear();
    fire(shot);
    play(1.2f);
    EXPECT_EQ(archer->hits, std::vector<Unit*>{target}) << seconds;
  }
  // Now the last one is no target either, and the shot flies its whole way for nothing.
  target->ignoreHit = true;
  archer->hits.clear();
  fire(make([](Projectile& p) { p.value1 = 10; }));
  play(1.2f);
  EXPECT_TRUE(archer->hits.empty());
}

TEST_F(Projectiles, CostLife) {
  Fighter* shooter = fighter(eLayer::Player, {3, 0, 0});
  Fighter* enemy = fighter(eLayer::Enemy, {3, 0, 4});
  event.behaviour = eBehaviour::Projectile;
  Projectile* shot = make([](Projectile& p) { p.value1 = 10; });
  shot->Fire(shooter, event, info, {});
  play(1.2f);
  // The margin of 30 leaves room for the random spread of damage, while a second hit would add
  // about 200 more and fail.
  EXPECT_NEAR(enemy->maxHp - enemy->curHp, 200, 30) << "once, twice as strong as its owner";
  EXPECT_EQ(enemy->attacker, shooter);
}

TEST_F(Projectiles, BurstWhereTheyHit) {
  box(eLayer::Wall, {0, 1, 6}, {4, 4, 1});
  Projectile* burst = make([](Projectile& p) {
    p.type = Effect;
    p.atkRatio = 3;
  });
  Projectile* shell = make([](Projectile& p) {
    p.value1 = 10;
    p.enableLayerWall = true;
    p.atkRatio = 0.5f;
  });
  shell->child = burst;
  // The child has to be linked before this call, because the attribute is handed on to it.
  shell->SetProjectileAtkAttr(Projectile::EProjectileAtkAttr::DOWN);
  EXPECT_EQ(burst->ProjectileAtkAttr, Projectile::EProjectileAtkAttr::DOWN);
  fire(shell);
  EXPECT_EQ(shell->evt->atkRatio, 1);
  ASSERT_TRUE(playUntil([&] { return !isSeen(shell); }));
  EXPECT_TRUE(isSeen(burst));
  // The wall is 1 thick around z = 6, so its near face is at 5.5, and the shell's box of 0.3
  // touches it with its centre at about 5.35.
  EXPECT_NEAR(where(burst).z, 5.4f, 0.3f);
  // The event's 2 times the child's own 3. Starting from the shell's 1 would give 3.
  EXPECT_EQ(burst->evt->atkRatio, 6) << "of the attack, not of what fired it";
  EXPECT_TRUE(archer->hits.empty());

  // After 0.3 s the shell is only about 3 along and far from the wall, so it is the delay and not
  // a hit that starts the burst.
  shell->startChildType = Projectile::eStartChildType::Delay;
  shell->startChildDelay = 0.2f;
  shell->childIgnoreY = true;
  fire(shell);
  EXPECT_FALSE(isSeen(burst)) << "the next shot takes it back";
  play(0.3f);
  EXPECT_TRUE(isSeen(burst));
  // The shell flies at height 1; childIgnoreY puts the burst near the ground instead.
  EXPECT_NEAR(where(burst).y, 0.01f, 0.05f);
}

TEST_F(Projectiles, AreasHitAllInsideAgainAndAgain) {
  Fighter* near = fighter(eLayer::Enemy, {1, 0, 0});
  Fighter* far = fighter(eLayer::Enemy, {-1, 0, 0});
  Projectile* fire = make([](Projectile& p) {
    p.type = Effect;
    p.damageType = Dot;
    p.tick = 0.5f;
    p.duration = 3;
    // Reaches 2 to each side, so it holds both enemies, at x = 1 and x = -1.
    p.main->get<BoxCollider>()->setSize({4, 2, 4});
  });
  // The local shot hides the method of the same name, hence the this.
  this->fire(fire);
  play(0.4f);
  EXPECT_TRUE(archer->hits.empty());
  world->IsPause = true;
  play(1);
  EXPECT_TRUE(archer->hits.empty()) << "its clock stands still";
  world->IsPause = false;
  // Makes 0.6 s without the pause, which is past the first tick at 0.5 s, so each of the two has
  // been hit once.
  play(0.2f);
  EXPECT_EQ(archer->hits.size(), 2u);
  EXPECT_EQ(near->StayOnProjectile, fire);

  near->object()->setWorldPosition({10, 0, 0});
  play(0.1f);
  EXPECT_FALSE(near->StayOnProjectile);
  // The clock goes from 0.7 s to 1.2 s and passes the tick at 1 s, which finds only the one still
  // inside: 2 + 1 = 3.
  play(0.5f);
  EXPECT_EQ(archer->hits.size(), 3u);
  EXPECT_EQ(far->StayOnProjectile, fire);
  // Ending the area also has to release who is still in it, or the unit would go on pointing to a
  // shot that is over.
  fire->Hide(false, true);
  EXPECT_FALSE(far->StayOnProjectile);
}

TEST_F(Projectiles, AreSeenForAWhileAfterTheirEnd) {
  Fighter* enemy = fighter(eLayer::Enemy, {0, 0, 2});
  int32_t hidden = 0;
  Projectile* shot = make([](Projectile& p) {
    p.value1 = 10;
    p.delayedHide = 0.5f;
  });
  shot->OnHideFunc = Callback<void()>::unowned([&] { ++hidden; });
  fire(shot);
  // OnHideFunc tells of the end of the flight, not of the moment when the shot is no longer seen.
  ASSERT_TRUE(playUntil([&] { return hidden == 1; }));
  EXPECT_TRUE(isSeen(shot));
  EXPECT_FALSE(shot->IsActivate()) << "free for the next shot";
  // Out of the way, so that the second flight hits nobody. After 0.3 s of the 0.5 s delay, the old
  // hiding would fall due 0.2 s into that flight, and the test looks after 0.4 s.
  enemy->object()->setWorldPosition({20, 0, 0});
  play(0.3f);
  fire(shot);
  play(0.4f);
  EXPECT_TRUE(isSeen(shot)) << "the old end leaves the new flight alone";
  EXPECT_EQ(hidden, 1);
}

TEST_F(Projectiles, MayBeFiredAgainWithinTheirHit) {
  fighter(eLayer::Enemy, {0, 0, 3});
  Projectile* shot = make([](Projectile& p) { p.value1 = 10; });
  archer->onShot = Callback<void()>::unowned([&] {
    // The hit is noted before this runs, so counts of 1 and 2 fire again and 3 stops. The shot
    // restarts while its hit is still being handled, and what is left of that handling must not
    // end the new flight.
    if (archer->hits.size() < 3) fire(shot);
  });
  fire(shot);
  play(2);
  EXPECT_EQ(archer->hits.size(), 3u);
  EXPECT_FALSE(isSeen(shot));
}

TEST_F(Projectiles, ACutSceneSparesSome) {
  const auto lasting = [](Projectile& p) {
    p.value1 = 10;
    p.duration = 5;
  };
  Projectile* shot = make(lasting);
  Projectile* spared = make([&](Projectile& p) {
    lasting(p);
    p.DontDestroyOnPlayDirector = true;
  });
  Projectile* mine = make([](Projectile& p) { p.type = Stay; });
  for (Projectile* one : {shot, spared, mine}) fire(one);
  // The shots are still at their start near z = 0: 5 away from the first point, beyond its radius
  // of 4, and 3 away from the second.
  EXPECT_EQ(world->ProjectileMgr->GetProjectile({0, 1, 5}, 4).size(), 0u);
  EXPECT_EQ(world->ProjectileMgr->GetProjectile({0, 1, 3}, 4).size(), 3u);

  // With true, shots marked DontDestroyOnPlayDirector are left alone; the call with false below
  // takes these as well.
  world->ProjectileMgr->DestroyAllProjectile(true);
  play(0.04f);
  EXPECT_FALSE(isSeen(shot));
  EXPECT_FALSE(isSeen(mine));
  EXPECT_TRUE(isSeen(spared));
  world->ProjectileMgr->DestroyAllProjectile(false);
  play(0.04f);
  EXPECT_FALSE(isSeen(spared));
}

TEST_F(Projectiles, TheirEffectsFollowSlowMotion) {
  Projectile* shot = make([](Projectile& p) {
    p.value1 = 10;
    p.duration = 5;
    p.main->add<ParticleSystem>();
    p.m_projectileParticle = p.main->add<ProjectileParticle>();
  });
  const auto* particles = shot->main->get<ParticleSystem>();
  archer->aniEvent->SetAniSpeed(0.5f, false);
  fire(shot);
  play(1);
  // One second at half speed plays half a second of the particles.
  EXPECT_NEAR(particles->played(), 0.5f, 0.03f);
  play(1.1f);
  EXPECT_FALSE(particles->isPlaying());
  // The particles have run out by now and have to start from zero again: 0.2 s at half speed gives
  // 0.1.
  fire(shot);
  play(0.2f);
  EXPECT_NEAR(particles->played(), 0.1f, 0.03f);
}

}  // namespace
