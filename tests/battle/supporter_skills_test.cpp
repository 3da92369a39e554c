/*
 * Plays the supporters' skills against enemies that note each blow and event, then compares those
 * notes with what the skill should have done. learn() builds an action from its command's name and
 * puts it into the hero's second ActionSystem; use() sends the command through the hero together
 * with the shared option data; play() lets time pass. Option fields therefore have to be set
 * before use(). Effects and projectiles come from bundles built in memory. With the fixture's
 * option value of 0.1 a plain blow costs 10, and the expected sums are built on that.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/actions/supporters/ActionSupporterOndrelSummon.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/player/DroneUnit.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/UnitCollider.h"
#include "support/fight_fixture.h"

namespace {

using enum eActionCommand;
using Blow = eBehaviour;
using enum eEventType;

// Somebody who burns, and who notes what is done to him.
class Victim : public Fighter {
  CLASS(Victim, Fighter)
  std::vector<eBehaviour> blows;
  // Takes whatever reaches OnEvent, not only debuffs: the burst of ice looks for
  // EVENT_BUFF_ATKPOWER_RATE_UP here.
  std::vector<eEventType> debuffs;
  // Adds up the damage as it is handed to OnHit, before Fighter deals with it, so it need not
  // equal the HP lost.
  float suffered = 0;

  bool OnHit(Unit* attacker, eToExecuteType from, AniEventPtr blow, float damage, bool& isCritical,
             eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override {
    // Noted before the base is asked, so a blow counts whatever Fighter then makes of it.
    blows.push_back(blow->behaviour);
    suffered += damage;
    return Fighter::OnHit(attacker, from, blow, damage, isCritical, hitState, projectile, isUltimateSkill);
  }
  bool OnEvent(BaseEvent& evt) override {
    debuffs.push_back(evt.eventType);
    return Fighter::OnEvent(evt);
  }
};
REGISTER_CLASS(Victim)

class Heroine : public Fighter {
  CLASS(Heroine, Fighter)
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override {
    // Takes the main target in place of a random one, so that a run can be repeated with the same
    // result.
    return GetMainTargetCollider(onlyEnemy, 0, false, false);
  }
  // Ignores the attribute and returns the plain enemy list, so nobody has to be set alight for the
  // skills that look for it.
  Units GetEnemyListByAbnormalAttr(EAttackAttr) override { return GetEnemyList(true); }
};
REGISTER_CLASS(Heroine)

class SupporterSkills : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    using enum eAnimation;
    for (const eAnimation state : {eAnimation::Hit, KnockBack, eAnimation::Down, DownHit, StandUp,
                                   FloatingStart, FloatingEnd, Appear, eAnimation::Die, Attack01})
      clip(state, 0.3f);
    for (const eAnimation state : {Floating, FloatingFall, DownIdle, eAnimation::Stun})
      clip(state, 0.5f, {}, 0, true);
    OpenEffects();

    hero = static_cast<Heroine*>(fighter(eLayer::Player, {}, Heroine::staticClass()));
    // The skills live in a second system, apart from the hero's own actions in actionSystem, so
    // both can run side by side.
    supporter = hero->actionSystem2 = hero->object()->add<ActionSystem>();
    supporter->Init(hero);
    option->value = 0.1f;
  }
  // The callback set in OpenEffects holds this fixture without owning it, while FindClientTable is
  // static and would outlive it. It has to be cleared before the next test.
  void TearDown() override {
    EffectManager::FindClientTable = nullptr;
    FightTest::TearDown();
  }

  // One effect, whose clip has three marked points; the floor's area; projectiles that go straight on.
  void OpenEffects() {
    BundleWriter effects, projectiles;
    effects.add("clip", "Bat", R"({"length": 1, "events": [
        {"time": 0.1, "operation": "Func01", "argument": 1.0}, {"time": 0.5, "operation": "Func02", "argument": 1.0},
        {"time": 0.9, "operation": "Func03", "argument": 2.0}]})",
                false);
    effects.add("template", "Bat",
                R"({"name": "Bat", "components": [{"class": "ParticleSystem", "duration": 1.2},
        {"class": "AnimationEvent"}, {"class": "ClipPlayer", "clips": ["effect:Bat"]}]})",
                false);
    effects.add("template", "prf_fx_supporter_skill_108", R"({"name": "Floor", "components": [
        {"class": "ParticleSystem"}, {"class": "BoxCollider", "trigger": true, "size": [4, 4, 4]}]})",
                false);
    effects.add("template", "prf_fx_supporter_skill_59_dron_appear",
                R"({"components": [{"class": "ParticleSystem", "duration": 0.5}]})", false);
    assets::open("effect", Bundle::openBytes(effects.bytes()));
    // One template under several names. Its damageType of "Once" fits the shot tests, which count
    // a single blow per projectile.
    for (const char* name : {"pernel_rocket_explosion", "pernel_rocket", "fenwye", "56", "85", "63", "109"})
      projectiles.add(
          "template", std::string("pjt_supporter_") + name,
          R"({"name": "Shot", "layer": "Projectile", "components": [{"class": "Projectile", "main": "main",
          "damageType": "Once", "type": "Homing", "value1": 20, "duration": 1, "prepareHoming": false}],
          "children": [{"name": "main", "layer": "Projectile", "components": [
              {"class": "BoxCollider", "trigger": true, "size": [0.3, 0.3, 0.3]}]}]})",
          false);
    assets::open("projectile", Bundle::openBytes(projectiles.bytes()));

    EffectManager::FindClientTable = Callback<const GameClientTable*()>::unowned(
        [this]() -> const GameClientTable* { return client.get(); });
    GameClientTable::CommonEffect::Param bat;
    // Options refer to this row by an effId of 1 together with the type Common.
    bat.ID = 1;
    bat.Type = toNumber(EffectManager::eType::Common);
    bat.EffectPrefab = "Bat";
    client->CommonEffects.fill({bat});
    // Comes last, when the bundle is open and the row is in the table.
    EffectManager::Instance()->LoadEffs();
  }

  // The class that data name for that command.
  ActionBase* learn(eActionCommand command, const OptionSetRow* set = nullptr) {
    // SupporterOndrelSummon, for instance, becomes "ActionSupporterOndrelSummon". A command
    // without such a class gives null, and the caller has to check for it.
    const ClassInfo* type = ClassInfo::find("Action" + std::string(enumName(command)));
    if (!type) return nullptr;
    auto* skill = static_cast<ActionBase*>(hero->object()->add(*type));
    supporter->AddAction(skill, 0, {}, set);
    return skill;
  }
  bool use(eActionCommand command) {  // and it goes on
    // Each use wraps the same option object, so a field set for one case stays set for the next.
    hero->CommandAction(command, std::make_shared<ActionParamFromBO>(option));
    const ActionBase* now = supporter->peek();
    // False may mean that the command was refused, but also that the skill did its work at once
    // and is over. Tests of such skills ignore the result.
    return now && now->actionCommand == command;
  }
  Victim* enemy(const Vec3& place) {
    auto* victim = static_cast<Victim*>(fighter(eLayer::Enemy, place, Victim::staticClass()));
    // Enough to outlive the blows dealt here; a test that wants a death lowers curHp itself.
    victim->curHp = victim->maxHp = 100000;
    // Gives the enemy its reactions to blows. The tornado test reads this action's State.
    victim->actionSystem->AddAction(victim->object()->add<ActionHit>());
    return victim;
  }
  static Vec3 placeOf(const Unit* unit) { return unit->object()->worldPosition(); }
  // Speaks of the supporter's system only; the hero may be busy with an action of its own.
  bool isIdle() const { return !supporter->peek(); }

  Ref<Heroine> hero;
  Ref<ActionSystem> supporter;
  std::shared_ptr<sBattleOptionData> option = std::make_shared<sBattleOptionData>();
};

// --- All of them

TEST_F(SupporterSkills, EndWhateverBecomesOfTheirTargets) {
  option->value2 = option->value3 = option->duration = 1;
  option->effId1 = option->effId2 = 1;
  option->effType = toNumber(EffectManager::eType::Common);
  std::set<int32_t> ids;
  // The skills are taken by their numbers, so a command outside 108 to 127 would not be tried
  // here.
  for (int32_t number = 108; number <= 127; ++number) {
    const auto command = static_cast<eActionCommand>(number);
    const ActionBase* skill = learn(command);
    ASSERT_TRUE(skill) << enumName(command);
    EXPECT_LT(skill->TableId, -1);
    EXPECT_TRUE(ids.insert(skill->TableId).second) << "one that tells it from all others";
  }
  for (int32_t number = 108; number <= 127; ++number) {
    const auto command = static_cast<eActionCommand>(number);
    for (const bool withOption : {false, true}) {
      // Three ways to lose a target: one dies, one is switched off, and one is destroyed outright,
      // so a skill that still holds it is left with an object that is gone.
      Victim *dies = enemy({0, 0, 2}), *hides = enemy({1, 0, 3}), *vanishes = enemy({-1, 0, 3});
      hero->CommandAction(command, withOption ? std::make_shared<ActionParamFromBO>(option) : nullptr);
      // With the option the targets are lost half a second into the skill; without it they are
      // lost right after the command.
      if (withOption) play(0.5f);
      dies->SetDie();
      hides->Deactivate();
      destroy(vanishes->object());
      // The summoned minions stay for a little over 20 seconds, longer than the 10 that are enough
      // for the others.
      play(command == SupporterGromelSummon ? 21 : 10);
      EXPECT_TRUE(isIdle()) << enumName(command);
      // The third is destroyed already. These two must go as well, or the next round would find
      // old targets.
      for (const Victim* gone : {dies, hides}) destroy(gone->object());
    }
  }
  EXPECT_FALSE(hero->isFalling);
}

TEST_F(SupporterSkills, LeaveTheCharacterAlone) {
  learn(SupporterNolweBlackhole);
  enemy({0, 0, 2});
  // While only attacks are allowed, the supporter's skill is refused too.
  hero->AllowAction = Unit::eAllowAction::Attack;
  EXPECT_FALSE(use(SupporterNolweBlackhole));
  hero->AllowAction = Unit::eAllowAction::All;

  hero->SetSuperArmor(Unit::eSuperArmor::Lv1);
  // The skill must neither add to this armour when it starts nor take it away when it is
  // cancelled.
  hero->SetSuperArmor(Unit::eSuperArmor::Lv2);
  // A step of 2 backwards in half a second. Ending beyond -1.5 shows that neither the start nor
  // the cancelling of the skill cut it short.
  hero->StartStepForward(0.5f, Vec3{0, 0, -1}, 2, {});
  play(0.1f);
  EXPECT_TRUE(use(SupporterNolweBlackhole));
  EXPECT_EQ(hero->CurrentSuperArmor, Unit::eSuperArmor::Lv2);
  supporter->CancelCurrentAction();
  EXPECT_EQ(hero->CurrentSuperArmor, Unit::eSuperArmor::Lv2);
  play(0.5f);
  EXPECT_LT(placeOf(hero).z, -1.5f) << "its step goes on";
}

// A cut scene has to stop the skill and also give back what the skill had taken hold of: the lock
// on dying is released, and a target thrown into the air comes down again.
TEST_F(SupporterSkills, EndWithACutScene) {
  option->effId1 = 1;
  option->effType = toNumber(EffectManager::eType::Common);
  Victim* target = enemy({0, 0, 4});
  auto* cutScene = create("CutScene")->add<TestCutScene>();
  for (const eActionCommand command :
       {SupporterNolweBlackhole, SupporterPadreaTornado, SupporterSorvikBatAttack}) {
    learn(command);
    ASSERT_TRUE(use(command)) << enumName(command);
    play(0.2f);
    cutScene->Play();
    play(0.1f);
    EXPECT_TRUE(isIdle()) << enumName(command);
    EXPECT_FALSE(target->isLockDie) << enumName(command);
    cutScene->ForceQuit(false);
    EXPECT_TRUE(playUntil([&] { return target->isGrounded; })) << enumName(command);
  }
}

// --- Black holes

TEST_F(SupporterSkills, ABlackHoleDrawsInAndStrikes) {
  learn(SupporterNolweBlackhole);
  learn(SupporterNolweBlackholeExplosion);
  Victim *light = enemy({0, 0, 6}), *heavy = enemy({0.5f, 0, 2.5f});
  // An immune enemy is struck like the others but not moved, which makes its blows easy to count:
  // it stays in reach from first to last.
  heavy->immune = true;
  ASSERT_TRUE(use(SupporterNolweBlackhole));
  EXPECT_FALSE(use(SupporterNolweBlackholeExplosion)) << "one at a time";
  // Together with the next wait this pins the length of the skill between 3.1 and 3.2 seconds.
  play(3.1f);
  EXPECT_FALSE(isIdle());
  play(0.1f);
  EXPECT_TRUE(isIdle());
  EXPECT_EQ(heavy->blows, std::vector(12, Blow::Attack));
  EXPECT_FLOAT_EQ(heavy->suffered, 12 * 10);
  EXPECT_NEAR(placeOf(heavy).z, 2.5f, 0.5f);
  EXPECT_LT(placeOf(light).z, 2);
  // Only a lower bound, because this one starts farther out at 6 and is drawn in on the way.
  EXPECT_GT(light->blows.size(), 6u);

  hero->actionSystem->AddAction(hero->object()->add<ActionUSkillBase>());
  ASSERT_TRUE(use(SupporterNolweBlackhole));
  // The exception to running side by side: the hero's own ultimate skill ends the supporter's.
  ASSERT_TRUE(hero->CommandAction(USkill01));
  EXPECT_TRUE(isIdle());
}

// Unlike the one above, these gather for about three seconds and strike once at the end. Whoever
// is there at that moment is hit, wherever he stands.
TEST_F(SupporterSkills, ABlackHoleMayEndWithABlowOnAll) {
  struct Case {
    eActionCommand command;
    eBehaviour blow;
  };
  for (const Case& c : {Case{SupporterNolweBlackholeExplosion, Blow::KnockBackAttack},
                        Case{SupporterQuenraBlackholeExplosion, Blow::Attack}}) {
    learn(c.command);
    option->value2 = 0.5f;
    // With no enemy the command may be refused or the skill may end within 0.04 seconds; the test
    // accepts either.
    EXPECT_FALSE(use(c.command) && (play(0.04f), !isIdle())) << "nobody is there";
    Victim* first = enemy({0, 0, 20});
    first->immune = true;
    ASSERT_TRUE(use(c.command));
    play(1);
    // Arrives a second after the start and is still struck, so the targets cannot have been fixed
    // at the beginning.
    Victim* late = enemy({0, 0, -20});
    play(2.3f);
    EXPECT_TRUE(isIdle());
    for (const Victim* victim : {first, late}) {
      EXPECT_EQ(victim->blows, std::vector{c.blow});
      // 10 and half as much again, from a value2 of 0.5.
      EXPECT_FLOAT_EQ(victim->suffered, 15);
    }
    ASSERT_TRUE(use(c.command));
    play(1);
    // Cancelled before the end, the skill must not deal its blow later, so the count stays at 1.
    supporter->CancelCurrentAction();
    play(3);
    EXPECT_EQ(first->blows.size(), 1u) << "it is gone";
    // The next case begins by expecting that nobody is there.
    for (const Victim* victim : {first, late}) destroy(victim->object());
  }
}

// --- The crowd

TEST_F(SupporterSkills, ATornadoThrowsUpAndHoldsDown) {
  learn(SupporterPadreaTornado);
  Victim *thrown = enemy({0, 0, 4}), *heavy = enemy({2, 0, 4});
  // Being immune, this one is struck but not lifted, so there is nothing to throw down and the
  // second blow is missing.
  heavy->immune = true;
  option->value3 = 1;
  ASSERT_TRUE(use(SupporterPadreaTornado));
  play(0.1f);
  EXPECT_GT(placeOf(thrown).y, 0.3f);
  ASSERT_TRUE(playUntil([&] { return isIdle(); }));
  EXPECT_EQ(thrown->blows, (std::vector{Blow::UpperAttack, Blow::DownAttack}));
  EXPECT_FLOAT_EQ(thrown->suffered, 10) << "only the first one hurts";
  EXPECT_EQ(heavy->blows, (std::vector{Blow::UpperAttack}));
  const auto* hit = thrown->actionSystem->GetAction<ActionHit>(eActionCommand::Hit);
  EXPECT_EQ(hit->State, ActionHit::eState::Down);
  // The enemy gets up between 1.2 and 1.4 seconds after the skill has ended.
  play(1.2f);  // from when it lies
  EXPECT_EQ(hit->State, ActionHit::eState::Down);
  play(0.2f);
  EXPECT_EQ(hit->State, ActionHit::eState::StandUp);
}

TEST_F(SupporterSkills, AStunningTornadoTakesThoseWhoStillAreStunned) {
  learn(SupporterImbrelStunTornado);
  Victim *stunned = enemy({0, 0, 4}), *recovered = enemy({2, 0, 4});
  // This stun is over before the second blow falls, so that blow must pass him by.
  recovered->stunDuration = 1;
  option->value2 = 1;
  ASSERT_TRUE(use(SupporterImbrelStunTornado));
  play(3.2f);
  EXPECT_EQ(stunned->blows, (std::vector{Blow::StunAttack, Blow::UpperAttack}));
  // Two plain blows would make 20; the value2 of 1 adds another 10.
  EXPECT_FLOAT_EQ(stunned->suffered, 30);
  EXPECT_EQ(recovered->blows, (std::vector{Blow::StunAttack}));
  EXPECT_FALSE(isIdle()) << "until it falls";
  // Cancelled while the enemy is still in the air: his action has to be ended with the skill, or
  // he would go on hanging there.
  supporter->CancelCurrentAction();
  EXPECT_EQ(stunned->actionSystem->peek(), nullptr) << "it is let go";
  EXPECT_TRUE(playUntil([&] { return stunned->isGrounded; }));
}

// Three enemies are pulled: one freely, one against a wall, and one immune who keeps his place.
// Each still gets the one groggy blow.
TEST_F(SupporterSkills, ADragStopsAtWalls) {
  learn(SupporterBrivetDraggedAttack);
  Victim *free = enemy({0, 0, 8}), *walled = enemy({8, 0, 0}), *heavy = enemy({0, 0, -8});
  heavy->immune = true;
  // An unusual size, so that the check below notices if the drag changes it.
  walled->object()->setScale({1.5f, 1.5f, 1.5f});
  box(eLayer::Wall, {5, 1, 0}, {1, 4, 4});
  ASSERT_TRUE(use(SupporterBrivetDraggedAttack));
  play(0.5f);
  EXPECT_TRUE(isIdle());
  // The length of (4, 0, 3.6), about 5.38, so the free one ends near 8 - 5.38 = 2.62.
  const float way = length(Vec3{4, 0, 4} - Vec3{0, 0, 0.4f});
  EXPECT_NEAR(placeOf(free).z, 8 - way, 0.05f);
  // The wall is 1 thick around x = 5, so its far face is at 5.5; the enemy stops with his edge
  // there, one radius farther out.
  EXPECT_NEAR(placeOf(walled).x, 5.5f + walled->GetColliderRadius(), 0.2f);
  EXPECT_EQ(walled->object()->scale().x, 1.5f);
  EXPECT_NEAR(placeOf(heavy).z, -8, 0.05f);
  for (const Victim* victim : {free, walled, heavy})
    EXPECT_EQ(victim->blows, std::vector{Blow::GroggyAttack});
}

TEST_F(SupporterSkills, AFloorWeakensWhoStandsOnIt) {
  learn(SupporterOndrelFloor);
  Victim *on = enemy({0, 0, 2}), *off = enemy({0, 0, 6});
  option->duration = 2;
  use(SupporterOndrelFloor);
  play(0.1f);
  EXPECT_TRUE(isIdle()) << "the floor lies there without it";
  const std::vector both{EVENT_DEBUFF_SPEED_DOWN, EVENT_DEBUFF_DMG_RATE_UP};
  EXPECT_EQ(on->debuffs, both);
  EXPECT_TRUE(on->StayOnBoxCollider);
  // The two change places without a new use of the skill, so the floor itself must notice who
  // leaves and who steps on.
  on->SetInitialPosition({0, 0, 6}, {}, 1);
  off->SetInitialPosition({0, 0, 2}, {}, 1);
  play(0.1f);
  EXPECT_FALSE(on->StayOnBoxCollider);
  EXPECT_EQ(off->debuffs, both);

  // Emptied so that the debuffs found next can only come from the second use.
  off->debuffs.clear();
  use(SupporterOndrelFloor);  // it begins anew
  play(0.1f);
  EXPECT_EQ(off->debuffs, both);
  // 1.9 seconds after the second use, still within the duration of 2; the next wait goes to 2.1
  // and past it.
  play(1.8f);
  EXPECT_TRUE(off->StayOnBoxCollider);
  play(0.2f);
  EXPECT_FALSE(off->StayOnBoxCollider);
}

// --- Shots

TEST_F(SupporterSkills, ShotsDoMoreThanHurt) {
  struct Case {
    eActionCommand command;
    std::vector<eEventType> debuffs;
  };
  // Each shot strikes once for 10 and brings the events listed with it; the rocket fired on
  // evading brings none.
  for (const Case& c :
       {Case{SupporterFenwyePjtAttack, {EVENT_DEBUFF_BREAK_SHIELD}},
        Case{SupporterYseltIce, {EVENT_DEBUFF_FREEZE}}, Case{SupporterThrenlyAttack, {EVENT_DEBUFF_DOT_DMG}},
        Case{SupporterWystanAttack, {EVENT_DEBUFF_FREEZE}}, Case{SupporterPernelRocketAttackOnEvade, {}}}) {
    learn(c.command);
    option->value3 = 10;
    Victim* victim = enemy({0, 0, 4});
    use(c.command);
    play(1);
    EXPECT_EQ(victim->blows.size(), 1u) << enumName(c.command);
    EXPECT_FLOAT_EQ(victim->suffered, 10) << enumName(c.command);
    EXPECT_EQ(victim->debuffs, c.debuffs) << enumName(c.command);
    // Leaves the next case with a single target of its own.
    destroy(victim->object());
  }
}

TEST_F(SupporterSkills, RocketsAreCountedAndHaveATime) {
  OptionSetRow set;
  // The number of rockets. Three enemies stand ready, yet only two blows may be counted among
  // them, no matter on whom.
  set.BOFuncValue2 = 2;
  learn(SupporterPernelRocketAttack, &set);
  const Victim* victims[] = {enemy({0, 0, 4}), enemy({3, 0, 4}), enemy({-3, 0, 4})};
  use(SupporterPernelRocketAttack);
  play(1);
  EXPECT_EQ(victims[0]->blows.size() + victims[1]->blows.size() + victims[2]->blows.size(), 2u);

  learn(SupporterPernelRocketAttackOnEvade);
  option->value2 = 0.02f;  // two seconds
  option->value3 = 10;
  const auto hits = [&] { return victims[0]->blows.size(); };
  const size_t before = hits();
  // The uses come at 0, 0.6, 1.2 and 1.8 seconds, within the two seconds of waiting, so only the
  // first one hits. The fifth comes at 2.4 and hits again.
  for (int32_t i = 0; i < 4; ++i) {
    use(SupporterPernelRocketAttackOnEvade);
    play(0.6f);
  }
  EXPECT_EQ(hits() - before, 1u);
  use(SupporterPernelRocketAttackOnEvade);
  play(0.6f);
  EXPECT_EQ(hits() - before, 2u);
}

TEST_F(SupporterSkills, ABurstOfIceCallsWhatFollows) {
  learn(SupporterCalvraIce);
  Victim* target = enemy({0, 0, 4});
  BuffEvent followUp;
  followUp.eventType = EVENT_BUFF_ATKPOWER_RATE_UP;
  followUp.eventSubject = eEventSubject::SelectTarget;
  followUp.SelectTarget = target;
  option->addCallTiming = eBOAddCallTiming::OnSend;
  option->dataOnEndCall = std::make_shared<sBattleOptionData>();
  // Points at a local, which has to live until the last shot has landed.
  option->dataOnEndCall->evt = &followUp;
  ASSERT_TRUE(use(SupporterCalvraIce));
  play(0.6f);
  EXPECT_FALSE(isIdle());
  play(0.1f);
  EXPECT_TRUE(isIdle());
  // The skill is over after some 0.7 seconds but its shots still fly, so the blows are counted
  // only after this wait. Each of the five brings the follow-up once.
  play(1);
  EXPECT_EQ(target->blows.size(), 5u);
  EXPECT_EQ(target->debuffs, std::vector(5, EVENT_BUFF_ATKPOWER_RATE_UP));
}

// --- One enemy after another

TEST_F(SupporterSkills, ABatStrikesAtItsMarkedPoints) {
  learn(SupporterSorvikBatAttack);
  Victim* target = enemy({0, 0, 4});
  target->monType = Unit::eMonType::Machine;
  // A blow of 10 is doubled by this bonus of 1 against the Machine, then multiplied by the
  // argument of the clip's mark: 1, 1 and 2 give 20, 20 and 40.
  option->value2 = 1;
  option->effId1 = 1;
  option->effType = toNumber(EffectManager::eType::Common);
  ASSERT_TRUE(use(SupporterSorvikBatAttack));
  play(1);
  EXPECT_EQ(target->blows, (std::vector{Blow::UpperAttack, Blow::FastFallAttack, Blow::DownAttack}));
  EXPECT_FLOAT_EQ(target->suffered, 20 + 20 + 40);
  ASSERT_TRUE(playUntil([&] { return isIdle(); }));
  EXPECT_FALSE(EffectManager::Instance()->GetLastPlayed()->object()->active());

  ASSERT_TRUE(use(SupporterSorvikBatAttack));
  // Cancelled before the first mark at 0.1 seconds, so the three blows from before remain the only
  // ones.
  supporter->CancelCurrentAction();
  play(1);
  EXPECT_EQ(target->blows.size(), 3u);
}

TEST_F(SupporterSkills, AChainGoesOnAsLongAsItKills) {
  learn(SupporterDorvaneChainAttack);
  Victim *weak = enemy({0, 0, 2}), *strong = enemy({0, 0, 4}), *last = enemy({0, 0, 6});
  // One blow is enough to kill this one, and that lets the chain go on to the next.
  weak->curHp = 5;
  option->value2 = 0.5f;
  int32_t kills = 0;
  // Counts the ManualCall timing, which is expected once, for the one kill.
  hero->onOption = [&](eBOTimingType timing) { kills += timing == eBOTimingType::ManualCall; };
  ASSERT_TRUE(use(SupporterDorvaneChainAttack));
  play(0.4f);
  EXPECT_TRUE(weak->blows.empty());
  play(0.2f);
  EXPECT_LE(weak->curHp, 0);
  EXPECT_EQ(kills, 1);
  play(0.8f);
  EXPECT_TRUE(strong->blows.empty()) << "a pause, and a mark again";
  play(0.3f);
  EXPECT_EQ(strong->blows.size(), 1u);
  // The second enemy survives, so the chain breaks and the third is left untouched.
  EXPECT_TRUE(isIdle());
  EXPECT_TRUE(last->blows.empty());

  ASSERT_TRUE(use(SupporterDorvaneChainAttack));
  // A cancelled chain does not take back the strike it has begun, unlike a black hole, which is
  // gone with its last blow.
  supporter->CancelCurrentAction();
  play(0.6f);
  EXPECT_EQ(strong->blows.size(), 2u) << "it was on its way";
}

// --- Those who come to help

TEST_F(SupporterSkills, MinionsComeForThoseWhoBurn) {
  GameClientTable::Monster::Param monster;
  monster.ID = 16;
  monster.ModelPb = "Fighter_G";
  client->Monsters.fill({monster});
  // Decides how many minions are made, so it is set before LoadAfterEnemyMgrInit, which makes them
  // ahead of the first use. The third enemy therefore gets none.
  enemies->maxMonsterCountInSpawnGroup = 2;
  ActionBase* skill = learn(SupporterGromelSummon);
  skill->LoadAfterEnemyMgrInit();
  ASSERT_EQ(scenes::findAll<PlayerMinion>().size(), 2u);
  for (const float x : {0, 2, 4}) enemy({x, 0, 10});
  hero->IncreaseSummonsAttackPowerRate = 1;
  ASSERT_TRUE(use(SupporterGromelSummon));
  const auto minions = hero->GetAllActiveMinion();
  ASSERT_EQ(minions.size(), 2u);
  for (const PlayerMinion* minion : minions) {
    // 10 doubled by the summons' rate of 1.
    EXPECT_FLOAT_EQ(minion->attackPower, 20);
    EXPECT_EQ(minion->object()->layer(), toNumber(eLayer::PlayerClone));
    EXPECT_NEAR(placeOf(minion).z, 10, 3.01f);
  }
  play(20.2f);
  EXPECT_EQ(hero->GetAllActiveMinion().size(), 2u) << "they are dying";
  play(0.3f);
  EXPECT_TRUE(hero->GetAllActiveMinion().empty());
  EXPECT_TRUE(isIdle());

  use(SupporterGromelSummon);
  // Cancelling removes the minions at once, without the time for dying they had above.
  supporter->CancelCurrentAction();
  EXPECT_TRUE(hero->GetAllActiveMinion().empty());
}

TEST_F(SupporterSkills, DronesComeOneByOneOrTogether) {
  BundleWriter units;
  for (const char* name : {"Corvey_Drone", "Pavrin_Drone"})
    units.add("template", name, R"({"components": [{"class": "DroneUnit", "withoutAniEvent": true}]})",
              false);
  assets::open("update", Bundle::openBytes(units.bytes()));
  learn(SupporterCorveyDrone);
  learn(SupporterBellamorSummonDrone);
  // The scene may also hold drones that wait unused, so only activated ones are counted.
  const auto count = [] {
    return std::ranges::count_if(scenes::findAll<DroneUnit>(),
                                 [](auto* drone) { return drone->IsActivate(); });
  };
  option->duration = 2;
  use(SupporterCorveyDrone);
  play(0.1f);
  EXPECT_EQ(count(), 0) << "first one sees where";
  play(0.5f);
  EXPECT_EQ(count(), 1);
  use(SupporterCorveyDrone);
  // The third call in all, and still no more than two drones are out.
  use(SupporterCorveyDrone);
  play(0.6f);
  EXPECT_EQ(count(), 2) << "there are no more";
  play(2);
  EXPECT_EQ(count(), 1);
  play(1);
  EXPECT_EQ(count(), 0);

  use(SupporterBellamorSummonDrone);
  play(0.6f);
  EXPECT_EQ(count(), 4);
  play(1.5f);
  // A second later the first call is 3.1 seconds old, past the duration of 2, so four drones can
  // only be there because this call renewed them.
  use(SupporterBellamorSummonDrone);
  play(1);
  EXPECT_EQ(count(), 4) << "they come anew";
  // The end of the battle sends them away before their time.
  world->ProcessingEnd = true;
  play(0.6f);
  EXPECT_EQ(count(), 0);
}

TEST_F(SupporterSkills, ACloneFightsForItsTime) {
  row(table->Characters, 7) = {.ID = 7, .Model = "Test/Fighter", .MoveSpeed = 6};
  // The cast holds because learn() builds the class named after the command. The type is needed
  // for ForceEnd.
  auto* skill = static_cast<ActionSupporterOndrelSummon*>(learn(SupporterOndrelSummon));
  const auto isOut = [&] { return !world->ListPlayerSummons.empty(); };
  option->duration = 2;
  use(SupporterOndrelSummon);
  play(1);
  ASSERT_TRUE(isOut());
  // The skill is done as soon as the clone is out; the clone then lasts for its duration without
  // it.
  EXPECT_TRUE(isIdle());
  EXPECT_FLOAT_EQ(world->ListPlayerSummons[0]->attackPower, 10);
  use(SupporterOndrelSummon);  // its time begins anew
  // 2.5 seconds after the first use but only 1.5 after the second, so the clone stays. The next
  // 0.6 bring it to 2.1 and end it.
  play(1.5f);
  EXPECT_TRUE(isOut());
  play(0.6f);
  EXPECT_FALSE(isOut());

  use(SupporterOndrelSummon);
  play(0.5f);
  skill->ForceEnd();
  play(0.04f);
  EXPECT_FALSE(isOut());
  use(SupporterOndrelSummon);
  play(0.5f);
  // The clone does not outlive the hero: it goes within 0.04 seconds, as it does after ForceEnd.
  hero->curHp = 0;
  play(0.04f);
  EXPECT_FALSE(isOut());
}

}  // namespace
