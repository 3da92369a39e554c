/*
 * Checks how a monster takes blows, effects and death. Three table rows serve for it: one without
 * a working shield, one that is stunned when its shield breaks, and one that doesn't stagger even
 * then. The tests call meet first, which makes the monster and keeps its hit reaction; hit and
 * take then send events through EventMgr instead of changing the unit directly. A counting world
 * notes the deaths, and a counting mind the starts of the AI.
 */
#include "battle/enemy/Enemy.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/enemy/BTBase.h"
#include "battle/enemy/monster_rows.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/UnitCollider.h"
#include "support/fight_fixture.h"

namespace {

using enum eBehaviour;
using Armour = Unit::eSuperArmor;
using Reaction = ActionHit::eState;

// Tells how often it began to think.
class CountingMind : public BTBase {
  // Neither override calls the base, so no tree runs and the count is all that changes.
  CLASS(CountingMind, BTBase)
  int32_t starts = 0;
  void StartBT() override { ++starts; }
  void StopBT() override {}
};
REGISTER_CLASS(CountingMind)

class CountingWorld : public World {
  CLASS(CountingWorld, World)
  int32_t deaths = 0;
  // Deaths are counted and go no further, so World doesn't act on them; other events take their
  // usual way.
  void OnEvent(BaseEvent& evt) override {
    if (evt.eventType == eEventType::EVENT_GAME_ENEMY_DEAD) return void(++deaths);
    World::OnEvent(evt);
  }
};
REGISTER_CLASS(CountingWorld)

constexpr int32_t kPlain = 1, kShielded = 2, kSteadfast = 3;

class Enemies : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // Takes chance out of the damage, so that two blows of 1 leave exactly 998 of 1000.
    battle->MinDmgRndRatio = battle->MaxDmgRndRatio = 1;
    // Short enough to wait for, yet longer than one of the 0.3 s pauses in the shield test.
    battle->SuperArmorRegenStartTime = 0.5f;
    battle->SuperArmorRegenSpeedTime = 1;
    clip(eAnimation::Hit, 0.5f);
    clip(eAnimation::Die, 0.4f);
    stage = create("CountingWorld")->add<CountingWorld>();
    stage->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    // The counting world is given the fixture's own manager, so both speak of the same monsters.
    stage->EnemyMgr = enemies;

    GameClientTable::Monster::Param grunt;
    grunt.ID = kPlain;
    grunt.ModelPb = "Test/Fighter_G";
    grunt.MaxHP = 1000;
    grunt.Shield = -5;
    grunt.Scale = 1;
    // Copied before the shields are set, so both start as the plain row and differ in what
    // follows.
    auto shielded = grunt, steadfast = grunt;
    shielded.ID = kShielded;
    shielded.MonBOSetList = "1";
    steadfast.ID = kSteadfast;
    steadfast.ShieldBreakEffect = toNumber(Enemy::eShieldBreakEffectType::Nothing);
    shielded.Shield = steadfast.Shield = 100;
    client->Monsters.fill({grunt, shielded, steadfast});
    client->BattleOptions.fill(
        {{.ID = 1, .CheckTimingType = "OnAttack", .BOTarType = "Self", .BOFuncType = "SpeedUp"}});
    client->BattleOptionSets.fill({{.ID = 1, .BattleOptionID = 1, .BOCoolTime = -1, .BORandomStart = 100}});
    hero = fighter(eLayer::Player, {});
  }

  // Has to come before hit and take, which use the members it sets. The reaction belongs to this
  // one monster, so it is fetched anew each time.
  void meet(int32_t row) {
    enemy = monster(row, {0, 0, 1.5f});
    reaction = enemy->actionSystem->GetAction<ActionHit>(eActionCommand::Hit);
    play(0.1f);  // until it stands
  }
  // Sends a direct hit from the hero at the main collider instead of lowering curHp, so that
  // shield, reaction, AI and death can all take part.
  void hit(float power, eBehaviour behaviour = Attack) {
    AttackEvent evt;
    evt.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
    evt.sender = hero;
    evt.aniEvent = std::make_shared<sAniEvent>();
    evt.aniEvent->behaviour = behaviour;
    evt.atkPower = power;
    evt.atkDir = eAttackDirection::Around;
    evt.listTargetCollider = {enemy->MainCollider};
    EventMgr::Instance()->SendEvent(evt);
  }
  // Sends an effect from the monster to itself. The id is 1 in each call, so a repeated call
  // brings an effect with the same id again.
  void take(eEventType type, float value) {
    BuffEvent evt;
    evt.id = 1;
    evt.eventType = type;
    evt.eventSubject = eEventSubject::Self;
    evt.sender = enemy;
    evt.value = value;
    evt.duration = 10;
    evt.tick = 1;
    EventMgr::Instance()->SendEvent(evt);
  }
  bool reacts() const { return enemy->actionSystem->peek() == reaction; }

  CountingWorld* stage = nullptr;
  Fighter* hero = nullptr;
  Enemy* enemy = nullptr;
  ActionHit* reaction = nullptr;
};

TEST_F(Enemies, TakeLightBlowsInOneReactionAndHeavyOnesAnew) {
  // The first blow begins one reaction. A light second blow leaves the count at 1, a heavy one
  // begins another and makes it 2.
  const struct {
    eBehaviour second;
    int32_t reactions;
  } cases[] = {{Attack, 1}, {DownAttack, 2}, {StunAttack, 2}};
  for (const auto& c : cases) {
    meet(kPlain);
    int32_t begun = 0;
    reaction->OnStartCallback.add(Callback<void()>::unowned([&] { ++begun; }));
    hit(1);
    EXPECT_TRUE(reacts());
    hit(1, c.second);
    EXPECT_EQ(begun, c.reactions) << enumName(c.second);
    EXPECT_EQ(enemy->curHp, 998);
    enemy->Deactivate();
    // The callback refers to the local begun, which ends with this round.
    reaction->OnStartCallback.clear();
  }
}

TEST_F(Enemies, StandFirmUntilTheirShieldBreaks) {
  meet(kShielded);
  hit(60);
  EXPECT_FALSE(reacts());
  EXPECT_EQ(enemy->curShield, 40);
  // By the second check 0.6 s have passed since the first blow, more than the 0.5 s before
  // regrowth, but 0.3 s since the second. The shield still stands at 100 - 60 - 10 = 30.
  play(0.3f);
  hit(10);
  play(0.3f);
  EXPECT_EQ(enemy->curShield, 30) << "each hit makes it wait anew";
  EXPECT_TRUE(playUntil([&] { return enemy->curShield == 100; }));

  // 150 goes beyond the full 100, so the shield breaks and the armour goes with it.
  hit(150);
  EXPECT_TRUE(reacts());
  EXPECT_EQ(reaction->State, Reaction::Stun);
  EXPECT_EQ(enemy->CurrentSuperArmor, Armour::None);

  meet(kSteadfast);
  hit(150);
  EXPECT_FALSE(reacts()) << "nothing staggers this one";
  EXPECT_EQ(enemy->curShield, 0);
}

TEST_F(Enemies, GoOnWhenTheyWereTooStiffToReact) {
  meet(kPlain);
  auto* mind = enemy->object()->add<CountingMind>();
  enemy->AI = mind;
  enemy->SetSpeedRate(-1, true, true);  // as ice does
  hit(1);
  // With no reaction there is no end of one at which to think again, so the AI is started at once.
  EXPECT_FALSE(reacts());
  EXPECT_EQ(mind->starts, 1);
  enemy->RestoreSpeed();
  hit(1);
  EXPECT_TRUE(reacts());
  EXPECT_EQ(mind->starts, 1) << "it thinks again after its reaction";
}

TEST_F(Enemies, TurnOnWhoHurtsThem) {
  meet(kPlain);
  enemy->AI = enemy->object()->add<BTBase>();
  enemy->AI->CheckAggro = true;
  enemy->AI->AggroEndTime = 1;
  // 390 leaves 610 of 1000, or 61 per cent, and the hero is ignored. Another 10 leave 60 per cent,
  // and he becomes the target.
  hit(390);
  EXPECT_FALSE(enemy->mainTarget) << "61 per cent are enough";
  hit(10);
  EXPECT_EQ(enemy->mainTarget.get(), hero);
  // Twice 0.7 s is longer than the AggroEndTime of 1, but the blow in between starts the time
  // again.
  play(0.7f);
  hit(1);
  play(0.7f);
  EXPECT_EQ(enemy->mainTarget.get(), hero) << "each hit counts anew";
  EXPECT_TRUE(playUntil([&] { return !enemy->mainTarget; }));
}

TEST_F(Enemies, FallFadeAndComeAgain) {
  meet(kPlain);
  // The second round shows that a monster that came back is spawned, hit and counted like a new
  // one.
  for (int32_t life = 1; life <= 2; ++life) {
    enemies->SpawnEnemy(enemy);
    EXPECT_EQ(enemies->CurSpawnMonsterCount, 1);
    hit(1000);
    EXPECT_TRUE(playUntil([&] { return enemy->isDying; }));
    EXPECT_EQ(stage->deaths, life);
    EXPECT_TRUE(enemy->IsActivate()) << "it still fades";
    EXPECT_TRUE(playUntil([&] { return !enemy->IsActivate(); }));
    EXPECT_EQ(enemies->CurSpawnMonsterCount, 0);
    enemy->Activate();
    EXPECT_EQ(enemy->curHp, 1000);
    EXPECT_TRUE(enemy->MainCollider->IsEnable());
    play(0.1f);
  }
  enemies->SpawnEnemy(enemy);
  // Falling out of the world lowers the spawn count but reports no death, so the deaths stay at
  // the 2 of the loop.
  enemy->SetInitialPosition({0, -151, 0}, {}, 1);
  play(0.1f);
  EXPECT_FALSE(enemy->IsActivate()) << "out of the world";
  EXPECT_EQ(enemies->CurSpawnMonsterCount, 0);
  EXPECT_EQ(stage->deaths, 2) << "nobody has defeated it";
}

// Effects end with their unit, and the end of this one may stun.
TEST_F(Enemies, FallOnceWhileTheirShieldIsDrained) {
  meet(kShielded);
  // Its duration is 10, so it is still at work when the blow kills, and its end falls into the
  // death.
  take(eEventType::EVENT_DEBUFF_DOT_SHIELD_DMG, 0);
  hit(1000);
  EXPECT_TRUE(playUntil([&] { return !enemy->IsActivate(); }));
  EXPECT_EQ(stage->deaths, 1);
}

TEST_F(Enemies, KeepTheirShareOfALargerLife) {
  meet(kPlain);
  hit(500);
  // Half of its life is gone, so half of the new maximum remains: 550 of 1100. The second time
  // both rates, 0.2 together, are applied to the 1100 that stand, which gives 1320 and not 1200.
  take(eEventType::EVENT_BUFF_ADD_MAX_HP, 0.1f);
  EXPECT_NEAR(enemy->maxHp, 1100, 0.01f);
  EXPECT_NEAR(enemy->curHp, 550, 0.01f);
  take(eEventType::EVENT_BUFF_ADD_MAX_HP, 0.1f);
  EXPECT_NEAR(enemy->maxHp, 1320, 0.01f) << "the rates add up, and count on what there is";
}

TEST_F(Enemies, HaveTheOptionsOfTheStageInTheirSecondFormToo) {
  meet(kPlain);
  Enemy* second = monster(kPlain, {3, 0, 3});
  enemy->ChangeEnemy = second;
  client->StageBOSets.fill({{.Group = 1, .StageBOSetList = "1"}});
  client->BattleOptions.fill(
      {{.ID = 1, .CheckTimingType = "GameStart", .BOTarType = "Self", .BOFuncType = "AtkPowerRateUp"}});
  // The first form alone is passed in; the second is reached through ChangeEnemy. The plain row
  // names no options, so the one that each holds comes from the stage.
  AddStageOptions({enemy}, 1);
  EXPECT_EQ(enemy->ListBO.size(), 1u);
  EXPECT_EQ(second->ListBO.size(), 1u);
}

TEST_F(Enemies, HaveTheirOptionsOnce) {
  meet(kShielded);
  EXPECT_EQ(enemy->ListBO.size(), 1u);
  enemy->SetData(kShielded);  // as before each life
  EXPECT_EQ(enemy->ListBO.size(), 1u);
  enemy->actionSystem->ClearAction();
  // Called directly, this adds a set that the monster already has, while the repeated SetData
  // above didn't double it.
  enemy->AddBOSet(1);
  EXPECT_EQ(enemy->ListBO.size(), 2u) << "without attacks that could have it";
}

}  // namespace
