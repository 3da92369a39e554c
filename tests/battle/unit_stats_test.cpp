#include "battle/unit/unit_stats.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/player/Player.h"
#include "support/fight_fixture.h"

namespace {

class UnitStats : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    hero = fighter(eLayer::Player, {});
    enemy = fighter(eLayer::Enemy, {0, 0, 2});
  }
  Ref<Fighter> hero, enemy;
};

TEST_F(UnitStats, OptionsCountForTheirKindOfFight) {
  using enum Unit2ndStatsTable::eSubjectType;
  using Increase = Unit2ndStatsTable::eIncreaseType;
  constexpr auto kWeapon = Unit2ndStatsTable::eAddType::Weapon;
  enemy->grade = Unit::eGrade::Boss;
  enemy->monType = Unit::eMonType::Machine;
  hero->onAtkAniEvt = std::make_shared<sAniEvent>();
  hero->onAtkAniEvt->behaviour = eBehaviour::Attack;
  hero->isGrounded = false;
  struct Case {
    Unit2ndStatsTable::eSubjectType subject;
    float attack, defence;  // with a change of 300 thousandths, by and against the boss
  };
  const Case cases[] = {{BossMob, 1300, 700},    {NormalMob, 1000, 1000}, {MachineMob, 1300, 700},
                        {AllMob, 1300, 700},     {Player, 1000, 1000},    {AirAtk, 1300, 1000},
                        {NormalAtk, 1000, 1000}, {HpUp, 1000, 1000}};
  Unit2ndStatsTable stats;
  for (const Case& c : cases) {
    stats.Clear();
    stats.AddStat(kWeapon, c.subject, Increase::Damage, 300);
    stats.AddStat(kWeapon, c.subject, Increase::Defence, 300);
    EXPECT_FLOAT_EQ(stats.CalcAttackPower(hero, enemy, 1000), c.attack) << enumName(c.subject);
    EXPECT_FLOAT_EQ(stats.CalcDamageDown(enemy, hero, 1000), c.defence) << enumName(c.subject);
  }

  stats.Clear();
  stats.AddStat(kWeapon, AllMob, Increase::Damage, 100);
  stats.AddStat(Unit2ndStatsTable::eAddType::Skill, AllMob, Increase::Damage, 200);
  EXPECT_FLOAT_EQ(stats.CalcAttackPower(hero, enemy, 1000), 1320) << "one upon the other";
  stats.RemoveStatByAddType(kWeapon);
  EXPECT_FLOAT_EQ(stats.CalcAttackPower(hero, enemy, 1000), 1200);
}

TEST_F(UnitStats, BuffsAddUp) {
  using enum UnitBuffStats::eBuffStatType;
  constexpr auto kUp = UnitBuffStats::eIncreaseType::Increase;
  const auto info = [&](int32_t id, UnitBuffStats::eBuffStatType stat, float value, int32_t maxStack = 0) {
    return UnitBuffStats::sInfo{
        .id = id, .buffStatType = stat, .increaseType = kUp, .value = value, .maxStack = maxStack};
  };
  for (const float z : {3.0f, 4.0f}) fighter(eLayer::Enemy, {0, 0, z});
  UnitBuffStats& stats = *hero->unitBuffStats;
  stats.AddBuffStat(info(1, AttackPower, 0.1f));
  auto second = info(2, AttackPower, 0.2f, 2);
  second.WithEnemyCountRatio = true;
  for (int32_t i = 0; i < 3; ++i) stats.AddStackBuffStat(second, -1);
  EXPECT_NEAR(stats.Calc({}, AttackPower, 1000), 2464, 0.01f) << "two stacks at most, three enemies";
  stats.AddBuffStat(info(2, AttackPower, 0.5f));
  EXPECT_NEAR(stats.Calc({}, AttackPower, 1000), 2200, 0.01f) << "another value, the same stacks";

  auto once = info(3, Speed, 0.2f);
  once.once = true;
  once.atkConditionType = eBOAtkConditionType::RangeAttack;
  stats.AddBuffStat(once);
  EXPECT_EQ(stats.Calc({}, Speed, 1), 1) << "doesn't count, and stays";
  EXPECT_FLOAT_EQ(stats.Calc({.isRangeAttack = true}, Speed, 1), 1.2f);
  EXPECT_EQ(stats.Calc({.isRangeAttack = true}, Speed, 1), 1) << "used up";

  hero->MarkingInfo.MarkingType = Unit::eMarkingType::AccumDamageDown;
  auto down = info(4, Damage, 0.25f);
  down.increaseType = UnitBuffStats::eIncreaseType::Decrease;
  stats.AddBuffStat(down);
  stats.Calc({}, Damage, 100);
  EXPECT_FLOAT_EQ(hero->MarkingInfo.AccumValue, 25) << "what it was spared";
}

TEST_F(UnitStats, ConditionsAskForTheState) {
  using enum eBOConditionType;
  auto* player = create("Velsa")->add<::Player>();
  player->tableId = 19;
  player->CharAttrType = ::Player::eCharAttrType::Protect;
  enemy->grade = Unit::eGrade::Epic;
  enemy->monType = Unit::eMonType::Devil;
  enemy->curHp = 500;
  enemy->AddAbnormalAttr(EAttackAttr::ICE);
  enemy->holdPositionRef = 1;
  enemy->onAtkAniEvt = std::make_shared<sAniEvent>();
  enemy->onAtkAniEvt->isRangeAttack = true;
  struct Case {
    eBOConditionType condition;
    const Unit* owner;
    bool holds;
  };
  const Case cases[] = {
      {MonTypeDevil, enemy, true},        {MonTypeHuman, enemy, false},
      {MonGradeEpic, enemy, true},        {EnemyGradeLessEqual2, enemy, true},
      {EnemyGradeEqual3, enemy, false},   {EnemyGradeLessEqual2, hero, false},
      {CheckHpLessEqual50, enemy, true},  {CheckHpLessEqual40, enemy, false},
      {AbnormalIce, enemy, true},         {AbnormalFreeze, enemy, false},
      {HoldPosition, enemy, true},        {HoldPosition, hero, false},
      {RangeAttack, enemy, true},         {MeleeAttack, enemy, false},
      {RangeAttack, hero, false},         {UnitTypeEnemy, enemy, true},
      {UnitTypePlayer, player, true},     {UnitTypePlayer, enemy, false},
      {CharTypeEbrisa, player, true},     {CharTypeVelsa, player, false},
      {ProtectType, player, true},        {SupportType, player, false},
      {StageMain, nullptr, true},         {StageTower, nullptr, false},
      {SelfTypeHuman, nullptr, true},     {HasBuff, nullptr, false},
      {FenwyeKikoshoAttack, hero, false}, {HaldisChargeAttack, nullptr, true},
  };
  for (const Case& c : cases)
    EXPECT_EQ(GameSupport::IsBOConditionCheck(c.condition, c.owner, nullptr, -1, false), c.holds)
        << enumName(c.condition);

  enemy->parent = hero;
  hero->curHp = 90;
  EXPECT_TRUE(GameSupport::IsBOConditionCheck(CheckHpLessEqual10, enemy, nullptr, -1, false))
      << "a part has the life of the whole";
}

}  // namespace
