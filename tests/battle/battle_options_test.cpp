/*
 * Checks battle options, which turn table rows into events. add() writes a set and its option into
 * the client tables; a source such as BOCharacter reads them when it is built, so the rows must be
 * there first, and keeps entries with ready events in ListBattleOptionData. Execute picks entries
 * by timing and, subject to chance, cooldown and conditions, sends their events to the targets,
 * where Listener notes them.
 */
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "core/FSaveData.h"
#include "support/fight_fixture.h"

namespace {

using enum eEventType;
using enum eBOFuncType;
using Timing = eBOTimingType;

// Notes what it hears, and fires its own options as heroes and enemies do.
class Listener : public Fighter {
  // An event is noted before the listener's own options answer it, so events caused by an answer
  // come later in the list. Tests clear heard but not values, so the two match up by index just
  // until then.
  CLASS(Listener, Fighter)
  std::vector<eEventType> heard;
  std::vector<float> values;
  std::shared_ptr<BattleOption> options;

  bool OnEvent(BaseEvent& evt) override {
    heard.push_back(evt.eventType);
    values.push_back(evt.value);
    // Each event sets off ManualCall options again. One that reaches its own owner would therefore
    // call itself without end if Execute let it.
    if (options) options->Execute(Timing::ManualCall, 0, false, false);
    return Fighter::OnEvent(evt);
  }
  void ExecuteBattleOption(eBOTimingType timing, int32_t id, bool isProjectile, bool, Projectile*) override {
    if (options) options->Execute(timing, id, isProjectile, false);
  }
  void ClearCombo() override { comboCount = 0; }
};
REGISTER_CLASS(Listener)

class OptionSkill : public ActionSelectSkillBase {
  CLASS(OptionSkill, ActionSelectSkillBase)
  void Init(int32_t tableId, const SkillRows& rows) override {
    Super::Init(tableId, rows);
    actionCommand = eActionCommand::RushAttack;
  }
  // A second of doing nothing keeps the skill current while a test fires options at it.
  Routine UpdateAction() override { co_await seconds(1); }
};
REGISTER_CLASS(OptionSkill)

class BattleOptions : public FightTest {
 protected:
  using Set = GameClientTable::BattleOptionSet::Param;
  using Row = GameClientTable::BattleOption::Param;

  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Hit, 0.2f);
    hero = static_cast<Listener*>(fighter(eLayer::Player, {}, Listener::staticClass()));
  }
  void TearDown() override {
    // Ids start at 1 again in each test, so an id left in this shared list of used options could
    // mark another test's option as spent.
    FSaveData::Instance()->ListUsedBOSetId.clear();
    FightTest::TearDown();
  }

  // A set with an option of its own. What isn't said always fires at `Use` and reaches its owner.
  int32_t add(eBOFuncType function, Set set = {}, Row row = {}) {
    // Set and option share one number, counted from 1. Zero and empty text mean not said and are
    // replaced below: a chance of 0 turns into 100, and a cooldown of 0 into -1, which is none.
    row.ID = set.BattleOptionID = set.ID = static_cast<int32_t>(sets_.size()) + 1;
    if (row.CheckTimingType.empty()) row.CheckTimingType = "Use";
    if (row.BOTarType.empty()) row.BOTarType = "Self";
    if (row.BOFuncType.empty()) row.BOFuncType = enumName(function);
    if (set.BORandomStart == 0) set.BORandomStart = 100;
    if (set.BOCoolTime == 0) set.BOCoolTime = -1;
    sets_.push_back(set);
    rows_.push_back(row);
    client->BattleOptionSets.fill(std::vector(sets_));
    client->BattleOptions.fill(std::vector(rows_));
    return set.ID;
  }
  std::shared_ptr<BOCharacter> source(const std::vector<int32_t>& ids) {
    return std::make_shared<BOCharacter>(ids, hero);
  }
  static void fire(BattleOption& options, Timing timing = Timing::Use) {
    options.Execute(timing, 0, false, false);
  }
  int32_t count(eEventType type) const { return static_cast<int32_t>(std::ranges::count(hero->heard, type)); }

  Ref<Listener> hero;

 private:
  std::vector<Set> sets_;
  std::vector<Row> rows_;
};

// --- Every word

// With numbers and without any; each condition comes up before and behind.
TEST_F(BattleOptions, FireWhateverTheirFunctionAndConditions) {
  hero->options = source({});
  Ref<Listener> enemy = static_cast<Listener*>(fighter(eLayer::Enemy, {0, 0, 2}, Listener::staticClass()));
  const auto conditions = enumEntries<eBOConditionType>();
  const auto functions = enumEntries<eBOFuncType>();
  ASSERT_EQ(functions.size(), 115u);
  ASSERT_EQ(conditions.size(), 90u);
  const Set sets[] = {{},
                      {.BOFuncValue = 10,
                       .BOFuncValue2 = 2,
                       .BOFuncValue3 = 1,
                       .BOFuncIncValue = 5,
                       .BOBuffDurTime = 0.1f,
                       .BOBuffTurnTime = 0.02f,
                       .BOBuffStackValue = 2,
                       .BOProjectile = "Missing",
                       .MinionIds = "5,x,"}};
  size_t i = 0;
  for (const Set& set : sets)
    for (const auto& function : functions) {
      // Two sets of 115 functions make 230 rounds, and i runs on across them, so each of the 90
      // conditions stands at least twice in either place. The first function meets conditions 0
      // and 45, and with the second set 25 and 70, as 115 % 90 is 25.
      const Row row{.BOPreCondType = std::string(conditions[i % 90].name),
                    .BOCondType = std::string(conditions[(i + 45) % 90].name),
                    .BOTarType = i % 3 == 0 ? "ActiveEnemies" : "Self",
                    .BOBuffType = i % 2 == 0 ? "Buff" : "Debuff"};
      ++i;
      for (Listener* unit : {hero.get(), enemy.get()}) {
        unit->curHp = unit->maxHp;
        unit->heard.clear();
      }
      hero->options->ListBattleOptionData.clear();
      ASSERT_TRUE(hero->options->AddBattleOptionSet(add(function.value, set, row), 2)) << function.name;
      fire(*hero->options);
      play(0.04f);
      // Silence from both units is right for None and wrong for the others.
      EXPECT_EQ(hero->heard.empty() && enemy->heard.empty(), function.value == eBOFuncType::None)
          << function.name;
    }
  // A dead owner gets all functions at once. There is nothing to compare; firing just has to come
  // through.
  hero->curHp = 0;
  for (const auto& function : functions) hero->options->AddBattleOptionSet(add(function.value), 1);
  fire(*hero->options);
  play(0.1f);
}

TEST_F(BattleOptions, TakeTheirNumbersFromTheirRows) {
  struct Case {
    eBOFuncType function;
    const char* timing;
    float duration;
    eEventType event;
    float value, value2, value3, lasts;
    int32_t repeat = 0;
  };
  // The function alone doesn't settle the event. CriRateUp at OnAttack is a stat event without a
  // duration and a buff with 5 seconds, yet at MaxSP it is a stat event even with 5. At GameStart
  // a Repeat of 1 turns the stat event of AtkPowerRateUp into a buff.
  const Case cases[] = {
      {CriRateUp, "OnAttack", 0, EVENT_STAT_CRITICAL_RATE_UP, 0.2f, 0, 0, 0},
      {CriRateUp, "OnAttack", 5, EVENT_BUFF_CRITICAL_RATE_UP, 0.2f, 0, 0, 5},
      {CriRateUp, "MaxSP", 5, EVENT_STAT_CRITICAL_RATE_UP, 0.2f, 0, 0, 5},
      {AtkPowerRateUp, "GameStart", 5, EVENT_STAT_ATKPOWER_RATE_UP, 0.2f, 0, 0, 5},
      {AtkPowerRateUp, "GameStart", 5, EVENT_BUFF_ATKPOWER_RATE_UP, 0.2f, 0, 0, 5, 1},
      {AtkPowerRateUpByBuffCount, "Use", 5, EVENT_NONE, 0.2f, 0, 0, 5},
      {AddBuffDebuffDuration, "ManualCall", 0, EVENT_BUFF_ADD_BUFF_DEBUFF_DURATION, 10, 30, 40, 0},
      {AddBuffDebuffDuration, "GameStart", 5, EVENT_STAT_ADD_BUFF_DEBUFF_DURATION, 10, 30, 40, 5},
      {IncreaseSPAddRateTimeInc, "Use", 0, EVENT_BUFF_SP_ADD_INC_RATE, 0.3f, 0, 0, 20},
      {Reflection, "OnHit", 5, EVENT_ACTION_REFLECTION, 0.2f, 30, 40, 5},
      {Reflection, "Use", 0, EVENT_BUFF_REFLECTION, 0.2f, 30, 40, 0},
      {HoldPosition, "Use", 5, EVENT_DEBUFF_HOLD_POSITION, 0, 7, 0, 20},
      {SkipEnemyAttack, "Use", 5, EVENT_DEBUFF_SKIP_ATTACK, 0, 7, 0, 20.1f},
      {RandomKnockback, "Use", 5, EVENT_BUFF_RANDOM_KNOCKBACK, 10.1f, 0, 0, 5},
      {DotShieldDmg, "Use", 5, EVENT_DEBUFF_DOT_SHIELD_DMG, 20, 0, 0, 5},
      {AddSPPercentage, "Use", 5, EVENT_BUFF_ADD_SP, 200, 0, 0, 5},
      {Marking, "Use", 5, EVENT_DEBUFF_MARKING, 0.2f, 30, 0.4f, 5},
      {AddDropItemCnt, "Use", 5, EVENT_ITEM_DROP, 40, 30, 20, 0},
      {UpperAttack, "Use", 5, EVENT_ACTION_HIT_UPPER_ATTACK, 0, 0, 0, 0},
  };
  for (const Case& c : cases) {
    // At level 3 the value is 10 + 5 * 2 = 20, which rates divide by 100 to 0.2. Some functions
    // use the columns differently: HoldPosition lasts for those 20 and takes BOTarValue, 7, as its
    // second value, and IncreaseSPAddRateTimeInc makes its 0.3 from BOFuncValue2.
    const Set set{.BOFuncValue = 10,
                  .BOFuncValue2 = 30,
                  .BOFuncValue3 = 40,
                  .BOFuncIncValue = 5,
                  .BOBuffDurTime = c.duration};
    const int32_t id =
        add(c.function, set, {.CheckTimingType = c.timing, .BOTarValue = 7, .Repeat = c.repeat});
    const auto options = source({});
    ASSERT_TRUE(options->AddBattleOptionSet(id, 3));
    const BaseEvent& evt = *options->ListBattleOptionData[0]->evt;
    const auto* buff = dynamic_cast<const BuffEvent*>(&evt);
    const std::string_view name = enumName(c.function);
    EXPECT_EQ(evt.eventType, c.event) << name;
    EXPECT_FLOAT_EQ(evt.value, c.value) << name;
    EXPECT_FLOAT_EQ(evt.value2, c.value2) << name;
    EXPECT_FLOAT_EQ(evt.value3, c.value3) << name;
    EXPECT_FLOAT_EQ(buff ? buff->duration : 0, c.lasts) << name;
  }
}

TEST_F(BattleOptions, BearRowsThatMakeNoSense) {
  const int32_t unknown =
      add(Heal, {.BOAction = "Nonsense"},
          {.CheckTimingType = "Uze", .BOTarType = "Selv", .BOFuncType = "Heel", .BOAddBOSetID = 99});
  const int32_t shots = add(FireProjectile, {.BOFuncValue2 = 2000000000, .BOProjectile = "Missing"});
  const int32_t minions = add(SummonPlayerMinion, {.MinionIds = "x,,7"});
  // Of six ids three are known; 99, 0 and -1 are passed over without an entry. The misspelt row is
  // kept, but with timing None and no follower, as set 99 doesn't exist.
  const auto options = source({unknown, 99, 0, -1, shots, minions});
  ASSERT_EQ(options->ListBattleOptionData.size(), 3u);
  EXPECT_EQ(options->ListBattleOptionData[0]->timingType, Timing::None);
  EXPECT_EQ(options->ListBattleOptionData[0]->dataOnEndCall, nullptr);
  EXPECT_EQ(options->ListBattleOptionData[2]->MinionIds, std::vector{7});
  fire(*options, Timing::None);
  fire(*options);
  EXPECT_EQ(hero->heard, (std::vector{EVENT_ACTION_FIRE_PROJECTILE, EVENT_SUMMON_PLAYER_MINION}));

  // Forgotten before it is destroyed, so the fixture isn't left with a pointer to a dead world.
  world = nullptr;
  destroy(World::Instance()->object());
  EXPECT_TRUE(source({shots})->ListBattleOptionData.empty()) << "there is no battle";
}

// --- When they fire

TEST_F(BattleOptions, FireByChanceExceptAtTheBeginning) {
  const auto timesOf100 = [&](int32_t chance, Timing timing) {
    const auto options =
        source({add(Heal, {.BORandomStart = chance}, {.CheckTimingType = std::string(enumName(timing))})});
    // Written into the entry itself, because add() turns a chance of 0 into 100.
    options->ListBattleOptionData[0]->randomStart = chance;
    hero->heard.clear();
    for (int32_t i = 0; i < 100; ++i) fire(*options, timing);
    return count(EVENT_BUFF_HEAL);
  };
  EXPECT_EQ(timesOf100(0, Timing::OnHit), 0);
  EXPECT_EQ(timesOf100(100, Timing::OnHit), 100);
  EXPECT_EQ(timesOf100(-1, Timing::OnHit), 100);
  EXPECT_EQ(timesOf100(0, Timing::GameStart), 100);
  // For 100 tries at 50 percent the standard deviation is 5. A margin of 30 is six times that, so
  // bad luck practically never breaks the test.
  EXPECT_NEAR(timesOf100(50, Timing::OnHit), 50, 30);
}

TEST_F(BattleOptions, CoolDownWhileTheBattleGoesOn) {
  const auto options = source({add(Heal, {.BOCoolTime = 1})});
  const auto firesAfter = [&](float seconds) {
    play(seconds);
    hero->heard.clear();
    fire(*options);
    return count(EVENT_BUFF_HEAL) == 1;
  };
  EXPECT_TRUE(firesAfter(0));
  EXPECT_FALSE(firesAfter(0.9f));
  // A second passes in the pause and doesn't count: 0.9 before and 0.1 after make up the whole
  // cooldown. The refused tries in between don't start it over.
  world->IsPause = true;
  EXPECT_FALSE(firesAfter(1));
  world->IsPause = false;
  EXPECT_TRUE(firesAfter(0.1f));
}

TEST_F(BattleOptions, MayWaitAndFireOnce) {
  const int32_t id = add(Heal, {.BOStartDelay = 0.5f, .UseOnce = 1});
  const auto options = source({id});
  fire(*options);
  fire(*options);  // both are on their way
  // The first to arrive, at 0.5 seconds, uses the option up and removes its entry; the second,
  // already waiting, then has to come to nothing.
  play(0.4f);
  EXPECT_EQ(count(EVENT_BUFF_HEAL), 0);
  play(0.2f);
  EXPECT_EQ(count(EVENT_BUFF_HEAL), 1);
  EXPECT_TRUE(options->ListBattleOptionData.empty());
  EXPECT_EQ(FSaveData::Instance()->ListUsedBOSetId, std::vector{id});

  auto gone = source({add(Heal, {.BOStartDelay = 0.1f})});
  fire(*gone);
  // A fire that is still waiting must come to nothing once its source is gone. The count stays at
  // the 1 from before.
  gone.reset();  // its skill was taken away
  play(0.2f);
  EXPECT_EQ(count(EVENT_BUFF_HEAL), 1);
}

TEST_F(BattleOptions, CallWhatFollows) {
  const int32_t atOnce = add(AddSP, {}, {.CheckTimingType = "AddCall"});
  const int32_t later = add(DecreaseSP, {.BOStartDelay = 0.5f}, {.CheckTimingType = "AddCall"});
  const auto options = source({add(Heal, {}, {.BOAddCallTiming = "OnStart", .BOAddBOSetID = atOnce}),
                               add(HealAbs, {}, {.BOAddCallTiming = "OnStart", .BOAddBOSetID = later}),
                               add(DotHeal, {}, {.BOAddCallTiming = "OnEnd", .BOAddBOSetID = atOnce})});
  EXPECT_TRUE(options->HasBattleOption(Timing::Use, AddSP));
  EXPECT_FALSE(options->HasBattleOption(Timing::AddCall, AddSP))
      << "it is reached through the first one alone";
  fire(*options);
  // A follower called OnStart comes straight after its caller and before the next option. The one
  // called OnEnd isn't heard yet, nor is the delayed one, which is due at 0.5 seconds.
  EXPECT_EQ(hero->heard,
            (std::vector{EVENT_BUFF_HEAL, EVENT_BUFF_ADD_SP, EVENT_BUFF_HEAL_ABS, EVENT_BUFF_DOT_HEAL}));
  play(0.4f);
  EXPECT_EQ(count(EVENT_DEBUFF_DECREASE_SP), 0);
  play(0.2f);
  EXPECT_EQ(count(EVENT_DEBUFF_DECREASE_SP), 1);
}

TEST_F(BattleOptions, AreAsStrongAsTheComboThatTheyTake) {
  // The follower has no value of its own, and the combo is already taken when its turn comes; it
  // is sent with the value of its caller.
  const int32_t next = add(AddSP, {}, {.BOCondType = "ComboCountAsValue"});
  const auto options = source({add(Heal, {.BOFuncValue = 10},
                                   {.BOCondType = "ComboCountAsValue",
                                    .BOTarValue = 20,
                                    .BOAddCallTiming = "OnStart",
                                    .BOAddBOSetID = next})});
  hero->comboCount = 7;
  fire(*options);
  EXPECT_EQ(hero->comboCount, 0);
  hero->comboCount = 50;
  fire(*options);
  // 10 percent times a combo of 7 gives 0.7; a combo of 50 is cut at BOTarValue, 20, and gives 2.
  // The vectors are compared exactly, so the first value is written as a calculation to get the
  // same float.
  EXPECT_EQ(hero->values, (std::vector{10 / 100.0f * 7, 10 / 100.0f * 7, 2.0f, 2.0f}));
}

TEST_F(BattleOptions, DontCauseThemselves) {
  Ref<Listener> enemy = static_cast<Listener*>(fighter(eLayer::Enemy, {0, 0, 1}, Listener::staticClass()));
  const int32_t id = add(Reflection, {.BOFuncValue = 10}, {.CheckTimingType = "OnHit"});
  // Each reflects when hit and each is the other's attacker, so one blow could go back and forth
  // forever. The count of 1 shows that it ends after hero has reflected once.
  for (Listener* unit : {hero.get(), enemy.get()}) unit->options = std::make_shared<BOEnemy>(id, unit);
  hero->attacker = enemy;
  enemy->attacker = hero;
  hero->OnAttack(
      AniEvent::CreateEvent(eBehaviour::Attack, 1, eHitDirection::None, eAttackDirection::Around, 0, 3, 1), 1,
      false);
  EXPECT_LT(enemy->curHp, enemy->maxHp);
  EXPECT_LT(hero->curHp, hero->maxHp);
  EXPECT_EQ(count(EVENT_ACTION_REFLECTION), 1);

  hero->heard.clear();
  hero->options = source({add(Heal, {}, {.CheckTimingType = "ManualCall"})});
  // The heal is itself an event for its owner, which calls ManualCall again from OnEvent. That
  // inner call is ignored, and the bar is lifted afterwards: two fires make two heals.
  for (int32_t i = 0; i < 2; ++i) fire(*hero->options, Timing::ManualCall);
  EXPECT_EQ(count(EVENT_BUFF_HEAL), 2);
}

TEST_F(BattleOptions, OfSkillsFireForTheirSkill) {
  for (const int32_t id : {5, 6}) row(table->CharacterSkillPassives, id) = {.ID = id};
  auto* skill = hero->object()->add<OptionSkill>();
  hero->actionSystem->AddAction(skill, 5);
  const auto options = source({add(Heal, {}, {.CheckTimingType = "OnSkillAttack"})});
  const auto fires = [&](int32_t id, bool isProjectile = false) {
    hero->heard.clear();
    options->Execute(Timing::OnSkillAttack, id, isProjectile, false);
    return count(EVENT_BUFF_HEAL) == 1;
  };
  // No skill runs yet, so a direct hit of skill 5 fires nothing. For a projectile it is enough
  // that the hero has the skill, which holds for 5 and not for 6.
  EXPECT_FALSE(fires(5));
  EXPECT_TRUE(fires(5, true)) << "its projectile hits when it is over";
  EXPECT_FALSE(fires(6, true));
  ASSERT_TRUE(hero->CommandAction(eActionCommand::RushAttack));
  EXPECT_TRUE(fires(5));
  EXPECT_EQ(options->ListBattleOptionData[0]->CheckActionTableId, 5);
  EXPECT_TRUE(fires(-1)) << "whichever skill it is";
  EXPECT_FALSE(fires(0));
  EXPECT_FALSE(fires(6));
}

// --- Sources

TEST_F(BattleOptions, AreRetunedWithWhatTheySend) {
  const int32_t set =
      add(AtkPowerRateUp, {.BOFuncValue = 10, .BOBuffDurTime = 4}, {.CheckTimingType = "StartSkill"});
  BOCharSkill skill({.ID = 5, .CharAddBOSetID1 = set}, hero);
  skill.AddBattleOption(set, 5);
  ASSERT_EQ(skill.ListBattleOptionData.size(), 1u) << "it has that one";
  const auto& buff = dynamic_cast<const BuffEvent&>(*skill.ListBattleOptionData[0]->evt);
  // The increase is taken from the 4 seconds of the table, not from the last result: 4 * 1.5 = 6
  // both times, not 9.
  for (int32_t i = 0; i < 2; ++i) skill.IncreaseBattleOptionDuration(Timing::StartSkill, 5, 0.5f);
  EXPECT_EQ(buff.duration, 6);
  skill.ChangeBattleOptionDuration(set, 6, 9);
  EXPECT_EQ(buff.duration, 6) << "that is another skill's";
  skill.ChangeBattleOptionDuration(Timing::StartSkill, 5, 8);
  skill.ChangeBattleOptionValue1(set, 5, 0.7f);
  EXPECT_EQ(buff.duration, 8);
  EXPECT_EQ(buff.value, 0.7f);
  EXPECT_TRUE(BOCharSkill({.ID = 5, .CharAddBOSetID1 = set, .CharAddBOSetID2 = 99}, hero)
                  .ListBattleOptionData.empty());

  BOItem item(set, hero);
  // Unlike durations, values build on the last result: 0.1 * 1.2 * 1.2 = 0.144. The table's own 10
  // is untouched, and index -1 reads as 0.
  for (int32_t i = 0; i < 2; ++i) item.AddBattleOptionValue1(0.2f);
  EXPECT_FLOAT_EQ(item.ListBattleOptionData[0]->evt->value, 0.144f);
  EXPECT_EQ(item.GetValueFromTable(0), 10);
  EXPECT_EQ(item.GetValueFromTable(-1), 0);
}

TEST_F(BattleOptions, GrowWithTheirCardsAndWeapons) {
  const int32_t set = add(HealAbs, {.BOFuncValue = 10, .BOFuncIncValue = 1});
  const auto valuesOf = [](const BattleOption& options) {
    std::vector<float> values;
    for (const auto& entry : options.ListBattleOptionData) values.push_back(entry->value);
    return values;
  };
  GameTable::Card::Param cardRow{.SptBOWorkType = 1, .SptAddBOSetID1 = set, .SptMainBOSetID1 = set};
  const auto card = addCard(50, 1);
  card->TableData = &cardRow;
  card->SkillLv = 3;
  card->Wake = 5;
  CharData character;
  character.EquipCard = {50, 0, 50};
  const BOSupporter supporter(character, hero);
  // SkillLv 3 makes 10 + 1 * 2 = 12 for the added set. The main set grows with Wake instead, 10 +
  // 1 * 5 = 15, and comes from the card in the first place alone, so the same card in the third
  // adds just 12.
  EXPECT_EQ(valuesOf(supporter), (std::vector<float>{12, 15, 12}));
  EXPECT_TRUE(supporter.HasActiveSkill());
  // With the first place empty there is no main set and so no active skill. Card 51 was never
  // added and is left out.
  character.EquipCard = {0, 50, 51};
  const BOSupporter withoutMain(character, hero);
  EXPECT_EQ(valuesOf(withoutMain), std::vector<float>{12});
  EXPECT_FALSE(withoutMain.HasActiveSkill());

  GameTable::Weapon::Param weaponRow{.WpnBOWorkType = 2, .WpnBOWorkTypeValue = "Hit", .WpnAddBOSetID2 = set};
  const auto weapon = std::make_shared<WeaponData>();
  weapon->TableData = &weaponRow;
  weapon->SkillLv = 2;
  EXPECT_EQ(valuesOf(BOWeapon(weapon, hero)), std::vector<float>{11});
  EXPECT_EQ(BOWeapon(weapon, hero).HasActiveSkill(), hero->actionSystem->HasAction(eActionCommand::Hit));
  EXPECT_TRUE(BOWeapon(int64_t{99}, hero).ListBattleOptionData.empty());
}

TEST_F(BattleOptions, BringTheirActions) {
  const auto options = source({add(CommandAction, {.BOAction = "WpnHalloween"})});
  // Building the source has already given the hero the action; firing merely starts it.
  EXPECT_TRUE(hero->actionSystem->HasAction(eActionCommand::WpnHalloween));
  fire(*options);
  const ActionBase* action = hero->actionSystem->peek();
  ASSERT_TRUE(action);
  EXPECT_EQ(action->actionCommand, eActionCommand::WpnHalloween);
}

}  // namespace
