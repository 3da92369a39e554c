/*
 * Strikes an enemy that stands 1.5 ahead of a hero, through events sent to EventMgr or by calling
 * the unit itself, and reads its life, shield, armour and the options it reported. SetUp takes
 * chance out of the damage and attack() builds an event worth 100, so a plain hit leaves 900 of
 * 1000. Many tests change the same enemy step by step, so the order of their checks matters.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

using enum eBehaviour;
using Armour = Unit::eSuperArmor;

class Hits : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    battle->MinDmgRndRatio = battle->MaxDmgRndRatio = 1;
    for (const eAnimation ani : {eAnimation::Hit, eAnimation::Attack01}) clip(ani, 0.5f);
    hero = fighter(eLayer::Player, {});
    enemy = fighter(eLayer::Enemy, {0, 0, 1.5f});
    enemy->onOption = [this](eBOTimingType timing) { told += enumName(timing) + " "; };
  }

  // Makes a new aniEvent for each call, so a test may alter behaviour or hit box without touching
  // another attack. Copies of the returned event still share that aniEvent.
  AttackEvent attack(eEventType type, eBehaviour behaviour = Attack) const {
    AttackEvent evt;
    evt.eventType = type;
    evt.sender = hero;
    evt.aniEvent = std::make_shared<sAniEvent>();
    evt.aniEvent->behaviour = behaviour;
    evt.aniEvent->atkRange = 2;
    evt.atkPower = 100;
    evt.atkDir = eAttackDirection::Around;
    evt.listTargetCollider = {enemy->MainCollider};
    return evt;
  }
  static void send(AttackEvent evt) { EventMgr::Instance()->SendEvent(evt); }

  Ref<Fighter> hero, enemy;
  std::string told;  // options of who was hit
};

constexpr auto kMelee = eEventType::EVENT_BATTLE_ON_MELEE_ATTACK;
constexpr auto kShot = eEventType::EVENT_BATTLE_ON_PROJECTILE_ATTACK;
constexpr auto kDirect = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;

// The cases build on one another: what prepare sets stays for those below it. A rate of 10000 is
// the whole, so 2000 leaves 100 * 0.8 = 80, the critical factor of 1.75 makes that 140, and -10000
// doubles the blow to 100 * 2 * 1.75 = 350. Past 10000 the damage stops at 0 instead of turning
// into healing.
TEST_F(Hits, TakeWhatTheDefenceLeaves) {
  struct Case {
    const char* what;
    std::function<void()> prepare;
    float damage;
  };
  const Case cases[] = {
      {"defence of 2000", [&] { enemy->defenceRate = 2000; }, 80},
      {"critical, too", [&] { hero->decideCritical = true; }, 140},
      {"full defence", [&] { enemy->defenceRate = 12000; }, 0},
      {"a weakness", [&] { enemy->defenceRate = -10000; }, 350},
      {"critical by chance",
       [&] {
         hero->decideCritical = false;
         enemy->defenceRate = 0;
         hero->criticalRate = 10000;
       },
       175},
      {"no chance", [&] { hero->fixCriticalRate = 0; }, 100},
  };
  for (const Case& c : cases) {
    c.prepare();
    bool isCritical = false;
    EXPECT_FLOAT_EQ(
        enemy->CalcDamage(hero, eToExecuteType::Unit, 100, isCritical, false, false, nullptr, false),
        c.damage)
        << c.what;
    EXPECT_EQ(hero->lastAttackPower, c.damage);
  }
}

// Options tell how far a hit came: in full, for damage alone, or as an effect alone.
TEST_F(Hits, AreHeldByArmour) {
  const std::string full = "OnHit OnHitAction ", damage = "OnHit ", effect, miss = "miss";
  struct Case {
    const char* what;
    eEventType type;
    eBehaviour behaviour;
    Armour armour;
    std::string told;
    std::function<void(AttackEvent&)> prepare;
  };
  const auto stun = [this](AttackEvent&) { enemy->reserveStun = true; };
  const auto ultimate = [](AttackEvent& evt) { evt.isUltimateSkill = true; };
  const auto chosen = [](AttackEvent& evt) { evt.notAniEventAtk = true; };
  const Case cases[] = {
      {"a blow", kMelee, Attack, Armour::None, full, {}},
      {"a blow on armour", kMelee, Attack, Armour::Lv1, damage, {}},
      {"a launch breaks light armour", kMelee, UpperAttack, Armour::Lv1, full, {}},
      {"but not by an option", kMelee, UpperAttack, Armour::Lv1, damage, chosen},
      {"and not heavy armour", kMelee, UpperAttack, Armour::Lv2, damage, {}},
      {"nothing hurts the invincible", kMelee, UpperAttack, Armour::Invincible, effect, {}},
      {"one about to be stunned", kMelee, Attack, Armour::None, miss, stun},
      {"its armour is still hit", kMelee, Attack, Armour::Lv1, damage, stun},
      {"a shot", kShot, Attack, Armour::None, full, {}},
      {"a staggering shot", kShot, GroggyAttack, Armour::Lv1, full, stun},
      {"a chosen hit", kDirect, Attack, Armour::None, full, {}},
      {"for damage only", kDirect, Attack, Armour::None, damage,
       [](AttackEvent& evt) { evt.onlyDamageHit = true; }},
      {"the ultimate pierces all", kDirect, Attack, Armour::Invincible, full, ultimate},
      {"but not in the arena", kDirect, Attack, Armour::Invincible, effect,
       [&](AttackEvent& evt) {
         // StageType isn't put back afterwards, so this case has to stay the last one.
         ultimate(evt);
         world->StageType = eSTAGETYPE::STAGE_PVP;
       }},
  };
  for (const Case& c : cases) {
    enemy->Reborn();
    enemy->curHp = enemy->maxHp;
    enemy->CurrentSuperArmor = c.armour;
    told.clear();
    AttackEvent evt = attack(c.type, c.behaviour);
    if (c.prepare) c.prepare(evt);
    send(evt);
    // Without an attacker the hit never arrived. That keeps a miss apart from a hit that arrived
    // but reported no option.
    EXPECT_EQ(enemy->attacker ? told : miss, c.told) << c.what;
    EXPECT_EQ(enemy->curHp < enemy->maxHp, c.told == full || c.told == damage) << c.what;
  }
}

TEST_F(Hits, ReachWhoStandsInTheirBox) {
  AttackEvent evt = attack(kMelee);
  evt.aniEvent->hitBoxSize = {1, 2, 1};
  evt.aniEvent->hitBoxPosition = {0, 1, 1.5f};
  send(evt);
  EXPECT_EQ(enemy->curHp, 900);
  EXPECT_EQ(enemy->MainCollider->HitCount, 1);
  // A quarter turn moves the middle of the box from 1.5 ahead to 1.5 aside, and with a width of 1
  // it no longer reaches the enemy at x = 0.
  hero->object()->setWorldRotation(Quat::euler({0, 90, 0}));
  send(evt);
  EXPECT_EQ(enemy->curHp, 900) << "the box turns with its attacker";

  world->ClearMode = World::eClearMode::BossDie;
  world->IsBossDead = true;
  hero->object()->setWorldRotation({});
  send(evt);
  EXPECT_EQ(enemy->curHp, 900) << "it is over";
  send(attack(kDirect));
  EXPECT_EQ(enemy->curHp, 800) << "but for what was on its way";
}

// The blow takes the enemy from 1000 to 900, its answer takes the hero to 950, and the hero's
// answer takes the enemy to 850. There the chain has to stop, or the two would answer each other
// without end.
TEST_F(Hits, GoOnWhenBothStrikeBack) {
  for (Fighter* unit : {hero.get(), enemy.get()})
    unit->onOption = [unit](eBOTimingType timing) {
      if (timing != eBOTimingType::OnHit) return;
      BuffEvent back;
      back.eventSubject = eEventSubject::Self;
      back.eventType = eEventType::EVENT_ACTION_REFLECTION;
      back.sender = unit;
      back.battleOptionData->value = 0.5f;
      EventMgr::Instance()->SendEvent(back);
    };
  send(attack(kDirect));
  EXPECT_EQ(hero->curHp, 950);
  EXPECT_EQ(enemy->curHp, 850) << "the blow, and one answer to the answer";
}

TEST_F(Hits, ThatKillTheirAttackerEndThere) {
  // The hook runs in the middle of the hit, before life is taken. With its attacker gone the hit
  // breaks off.
  enemy->onOption = [&](eBOTimingType) { destroy(hero->object()); };
  send(attack(kMelee));
  EXPECT_FALSE(hero);
  EXPECT_EQ(enemy->curHp, 1000);

  enemy->onOption = [&](eBOTimingType) { enemy->curHp = 0; };
  hero = fighter(eLayer::Player, {});
  bool isCritical = false;
  auto state = eHitState::Success;
  // Named with Unit:: to pass by an override. state starts as Success, so Fail can only come from
  // this call: the hook has already brought life to 0 when the hit goes on.
  enemy->Unit::OnHit(hero, eToExecuteType::Unit, std::make_shared<sAniEvent>(), 10, isCritical, state,
                     nullptr, false);
  EXPECT_EQ(state, eHitState::Fail) << "it dies once";
}

TEST_F(Hits, BreakShieldsThatComeBack) {
  enemy->maxShield = enemy->curShield = 150;
  enemy->ForceSetSuperArmor(Armour::Lv2);
  enemy->stunDuration = 1;
  send(attack(kMelee));
  EXPECT_EQ(enemy->curShield, 50);
  EXPECT_EQ(enemy->curHp, 900) << "shield and life suffer alike";
  EXPECT_EQ(enemy->CurrentSuperArmor, Armour::Lv2);
  send(attack(kMelee));
  EXPECT_EQ(enemy->curShield, 0);
  EXPECT_EQ(enemy->CurrentSuperArmor, Armour::None);
  // The second blow broke the shield. With a stunDuration of 1 it is still gone after 0.9 s, and
  // at 1.2 s shield and armour are both back.
  play(0.9f);
  EXPECT_EQ(enemy->curShield, 0);
  play(0.3f);
  EXPECT_EQ(enemy->curShield, 150);
  EXPECT_EQ(enemy->CurrentSuperArmor, Armour::Lv2);
}

TEST_F(Hits, HoldBothForAMoment) {
  battle->SamePauseFrameOnHit = false;
  battle->PauseFrameGapRatio = 0.5f;
  // Both get six frames, but the last argument and the gap ratio of 0.5 part them: the enemy is
  // free by 0.14 s, the hero some time between 0.14 and 0.24 s. The enemy's frames run out
  // although isPause is set.
  hero->StartPauseFrame(false, 6, true);
  enemy->StartPauseFrame(false, 6, false);
  enemy->isPause = true;
  play(0.14f);
  EXPECT_TRUE(hero->isPauseFrame);
  EXPECT_FALSE(enemy->isPauseFrame);
  play(0.1f);
  EXPECT_FALSE(hero->isPauseFrame);
}

TEST_F(Hits, HealAndHurtWithinBounds) {
  enemy->curHp = 400;
  enemy->AddHp(eToExecuteType::Unit, -50);
  EXPECT_EQ(enemy->curHp, 400);
  // Half of what is missing: 400 + 0.5 * 600 = 700.
  enemy->AddHpPerCost(eToExecuteType::Unit, 0.5f);
  EXPECT_EQ(enemy->curHp, 700);
  // Half of the full life would make 1200, so it is cut to 1000.
  enemy->AddHpPercentage(eToExecuteType::Unit, 0.5f);
  EXPECT_EQ(enemy->curHp, 1000);
  world->EnableDamage = false;
  enemy->SubHp(10, false);
  EXPECT_EQ(enemy->curHp, 1000);
  EXPECT_FALSE(enemy->SubShield(5));
  enemy->UseSp(-5000, false);
  EXPECT_EQ(enemy->curSp, battle->USMaxSP);
}

// Damage-once strikes all who are being hit when its time has come.
TEST_F(Hits, ComeLaterAllAtOnce) {
  AttackEvent evt = attack(eEventType::EVENT_BATTLE_DAMAGE_ONCE);
  evt.delay = 0.2f;
  send(evt);
  send(evt);
  play(0.1f);
  EXPECT_EQ(enemy->curHp, 1000);
  play(0.2f);
  EXPECT_EQ(enemy->curHp, 900) << "the second took the first one's place";
}

TEST_F(Hits, SlowTheWorldDown) {
  world->SetGameSpeed(2);
  world->SetSlowTime(0.5f, 0.5f);
  playFrame(0.4f);
  playFrame(0.4f);
  // Set after two slow frames, this one lasts through two more and ends with the third. Time then
  // returns to the game speed of 2, not to 1, and so it does after the pause.
  world->SetSlowTime(0.5f, 0.5f);
  playFrame(0.4f);
  playFrame(0.4f);
  EXPECT_EQ(time::scale(), 0.5f) << "the earlier one doesn't end it";
  playFrame(0.4f);
  EXPECT_EQ(time::scale(), 2);
  world->Pause(true, true, nullptr, false);
  EXPECT_EQ(time::scale(), 0);
  world->Pause(false, true, nullptr, false);
  EXPECT_EQ(time::scale(), 2);
}

}  // namespace
