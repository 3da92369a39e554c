/*
 * Gives units timed effects and checks what these change, how long it lasts and that it is undone.
 * A test builds a BuffEvent with effect(), hands it to the CmptBuffDebuff of a unit with give(),
 * lets time pass with play() and then reads the unit's fields or asks has(). An effect is known by
 * its id, so giving the same event twice stacks or renews it, while two calls of effect() make two
 * that run side by side. The small classes at the top open up what a test couldn't otherwise see,
 * such as icons or a restart of the behaviour.
 */
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/PlayerMinion.h"
#include "battle/unit/unit_stats.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

using enum eEventType;
constexpr float kStep = time::kPhysicsStep;

// Draws nothing and keeps the icon added last, so that a test can read its times.
class TestIcons : public UI3DBuffDebuffIcon {
  CLASS(TestIcons, UI3DBuffDebuffIcon)
  std::shared_ptr<sActiveIconInfo> last;
  void Init(Unit*) override {}
  void End() override {}
  void Show(bool) override {}
  std::shared_ptr<sActiveIconInfo> Add(eBuffIconType, float duration, bool) override {
    // The caller and the test hold the same icon, so changes made by either are seen by both.
    last = std::make_shared<sActiveIconInfo>();
    last->duration = duration;
    return last;
  }
  void HideActiveIcon(sActiveIconInfo& icon) override { icon.isShown = false; }
};
REGISTER_CLASS(TestIcons)

class Bearer : public Fighter {
  CLASS(Bearer, Fighter)
  float spRegen = 0;
  float speedAfresh = 0;  // when its behaviour began anew
  // Adds up instead of storing, so an effect that takes back exactly what it gave brings the sum
  // to 0.
  void SpRegenIncRate(float value) override { spRegen += value; }
  // Doesn't call the base class: it only notes the speed at the moment of the restart, which shows
  // whether the speed was restored before or after it.
  void ResetBT() override { speedAfresh = speed; }
  void take(Unit* clone) {
    clone->InitClone(this, "Test");
    m_listClone.push_back(clone);
  }
};
REGISTER_CLASS(Bearer)

// Goes on until it is told that it has ended.
class ActionLongSkill : public ActionSelectSkillBase {
  CLASS(ActionLongSkill, ActionSelectSkillBase)
  Routine UpdateAction() override {
    while (!IsSkillEnd) co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(ActionLongSkill)

class Buffs : public FightTest {
 protected:
  using Event = std::shared_ptr<BuffEvent>;

  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Hit, 0.2f);
    hero = bearer({});
    // At 2 m the enemy is within the reach of 5 that the effects on surrounding units are given.
    enemy = fighter(eLayer::Enemy, {0, 0, 2});
    play(0.1f);  // until they stand
  }

  Bearer* bearer(const Vec3& place) {
    return static_cast<Bearer*>(fighter(eLayer::Player, place, Bearer::staticClass()));
  }
  // Each call takes a new id. What value and value2 mean depends on the type; a test that needs
  // other options changes them on the returned event before giving it.
  Event effect(eEventType type, float duration, float value = 0, float value2 = 0) {
    const auto evt = std::make_shared<BuffEvent>();
    evt->eventType = type;
    evt->id = ++lastId_;
    evt->sender = enemy;
    evt->duration = duration;
    evt->value = value;
    evt->value2 = value2;
    evt->tick = 1;
    // As a debuff it can be taken away by ClearAllDebuff, but a unit that is invincible doesn't
    // accept it.
    evt->battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
    evt->battleOptionData->randomStart = 0;
    return evt;
  }
  void give(const Event& evt) { hero->cmptBuffDebuff->Execute(evt); }
  bool has(const Event& evt) const {
    return hero->cmptBuffDebuff->FindBuffDebuffByIdOrNull(evt->id) != nullptr;
  }
  // Calculated on a base of 1000, so a rate of 0.2 reads as 1200.
  float power() const {
    return hero->unitBuffStats->Calc({}, UnitBuffStats::eBuffStatType::AttackPower, 1000);
  }
  // How often the hero's life or skill points change in that time.
  int32_t countTicks(float seconds) {
    int32_t ticks = 0;
    for (float passed = 0; passed < seconds; passed += kStep) {
      // Looks after each single physics step at the sum of both, so a change in either is noticed.
      // Two changes within one step would count as one.
      const float before = hero->curHp + hero->curSp;
      play(kStep);
      ticks += hero->curHp + hero->curSp != before;
    }
    return ticks;
  }

  // Some tests replace this hero with a new one for each case; the helpers always work on the
  // present one.
  Ref<Bearer> hero;
  Ref<Fighter> enemy;

 private:
  int32_t lastId_ = 0;
};

TEST_F(Buffs, StacksAddUpAndRenewTheTime) {
  auto* icons = create("Icons")->add<TestIcons>();
  hero->uiBuffDebuffIcon = icons;
  const Event evt = effect(EVENT_BUFF_ATKPOWER_RATE_UP, 5, 0.2f);
  evt->buffIconType = eBuffIconType::Buff_Atk;
  evt->battleOptionData->maxStack = 3;
  // The four gifts come at 0, 1, 2 and 3 s. Each of the first three adds 0.2 of 1000; the fourth
  // adds nothing more, as maxStack is 3, but still renews the time.
  for (const float expected : {1200.0f, 1400.0f, 1600.0f, 1600.0f}) {
    give(evt);
    play(1);
    EXPECT_NEAR(power(), expected, 0.01f);
    icons->last->checkDuration = 1;  // as a screen counts it
  }
  EXPECT_EQ(hero->cmptBuffDebuff->GetCount(eBuffDebuffType::Debuff), 1) << "stacks are one effect";
  // The loop ends at 4 s and the last gift was at 3 s, so the end is due at 8 s: 3.9 s more stay
  // just short of it, and the 0.1 s after that reach it.
  play(3.9f);
  EXPECT_NEAR(power(), 1600, 0.01f) << "5 s after the fourth";
  EXPECT_EQ(icons->last->duration, 5);
  EXPECT_EQ(icons->last->checkDuration, 1);
  play(0.1f);
  EXPECT_EQ(power(), 1000);
  EXPECT_EQ(icons->last->checkDuration, 5) << "its countdown is over";
}

TEST_F(Buffs, RepeatsUntilItIsCleansed) {
  const Event evt = effect(EVENT_BUFF_ATKPOWER_RATE_UP, 1, 0.5f);
  evt->battleOptionData->repeat = true;
  evt->battleOptionData->repeatDelay = 2;
  // With a duration of 1 s and a delay of 2 s the effect runs from 0 to 1, rests, and runs again
  // from 3 to 4. The looks at 1.1, 3.1 and 4.1 s fall shortly after these changes.
  give(evt);
  play(1.1f);
  EXPECT_FALSE(has(evt));
  play(2);
  EXPECT_TRUE(has(evt));
  play(1);
  EXPECT_FALSE(has(evt));
  hero->cmptBuffDebuff->ClearAllDebuff();
  play(3);
  EXPECT_FALSE(has(evt)) << "it was cleansed while it waited";

  give(evt);
  hero->cmptBuffDebuff->RemoveExecute(evt->id, false, true);
  play(3);
  EXPECT_FALSE(has(evt)) << "removed by force";

  // One that ends as soon as it begins, again and again.
  const Event brief = effect(EVENT_BUFF_HEAL_RATE_UP, -1, 0.5f);
  brief->battleOptionData->repeat = true;
  give(brief);
  play(0.1f);
  // Death has to break the circle, or the effect would return again and again on a dead unit.
  hero->SetDie();
  play(0.1f);
  EXPECT_FALSE(hero->HasDebuff());
}

TEST_F(Buffs, TicksCountTheirTime) {
  struct Case {
    eEventType type;
    float duration, tick;
    int32_t ticks;
  };
  // Damage and drained points come only after full ticks: 5 s with a tick of 2 s give 2, and 1 s
  // gives none. Healing and bloodsucking round up: 5 s give 3, and 1 s gives 1. Where the tick
  // divides the time, as 2 does 4, both give the same. A tick of 0 acts in each physics step, five
  // times in 0.1 s. A duration of 0 or -1 gives none here.
  const Case cases[] = {{EVENT_DEBUFF_DOT_DMG, 5, 2, 2},    {EVENT_BUFF_DOT_HEAL_ABS, 5, 2, 3},
                        {EVENT_DEBUFF_DOT_DMG, 1, 2, 0},    {EVENT_BUFF_DOT_HEAL, 1, 2, 1},
                        {EVENT_DEBUFF_DOT_DMG, 4, 2, 2},    {EVENT_BUFF_DOT_HEAL_COST_HP, 4, 2, 2},
                        {EVENT_DEBUFF_DOT_DMG, 0.1f, 0, 5}, {EVENT_BUFF_DOT_HEAL, 0.1f, 0, 5},
                        {EVENT_BUFF_DOT_HEAL, 0, 1, 0},     {EVENT_DEBUFF_DOT_DMG, -1, 1, 0},
                        {EVENT_BUFF_BLOODSUCKING, 5, 2, 3}, {EVENT_DEBUFF_DECREASE_SP, 5, 2, 2}};
  hero->lastAttackPower = 100;
  for (const Case& c : cases) {
    // Starting from 500 leaves room both ways, so neither a full nor an empty bar hides a tick.
    hero->curHp = hero->curSp = 500;
    const Event evt = effect(c.type, c.duration, 0.1f);
    if (c.type == EVENT_BUFF_DOT_HEAL_ABS) evt->value = 10;
    evt->tick = c.tick;
    const float before = hero->curHp;
    give(evt);
    // countTicks compares with the state it finds when it starts, so a change made by give()
    // itself has to be counted here.
    const int32_t first = hero->curHp != before;  // a tick of 0 comes at once
    // 7 s outlast the longest effect, so a tick too many after its end would be noticed as well.
    EXPECT_EQ(first + countTicks(7), c.ticks) << enumName(c.type) << ' ' << c.duration << ' ' << c.tick;
    EXPECT_FALSE(has(evt));
  }
}

// One effect with its values and a way to tell whether a unit shows it. The two tests that go
// through the table require isThere to be false before the effect and after its end, so a new row
// needs a condition that a fresh unit doesn't meet.
struct Change {
  eEventType type;
  float value, value2;
  bool (*isThere)(Bearer&);
};
// The unit's own speed is 4.
bool isSlow(Bearer& unit) { return unit.speed < 4; }
// Most rows look at the bearer itself. The inverted axis belongs to the input shared by the whole
// app, so if it stayed behind, the next unit would already have it and the check before the effect
// would fail.
constexpr Change kChanges[] = {
    {EVENT_BUFF_DMG_RATE_DOWN, 0.5f, 0, [](Bearer& unit) { return !unit.unitBuffStats->IsEmpty(); }},
    {EVENT_BUFF_DMG_RATE_DOWN_WITH_ACCUM_DAMAGE, 0.5f, 0,
     [](Bearer& unit) { return unit.MarkingInfo.MarkingType == Unit::eMarkingType::AccumDamageDown; }},
    {EVENT_BUFF_SUPER_ARMOR, 2, 0,
     [](Bearer& unit) { return unit.CurrentSuperArmor == Unit::eSuperArmor::Lv2; }},
    {EVENT_BUFF_CONDITIONAL_SUPER_ARMOR, 1, 2,
     [](Bearer& unit) { return unit.ConditionalSuperArmor.superArmor == Unit::eSuperArmor::Lv2; }},
    {EVENT_BUFF_SPEED_UP, 0.5f, 0, [](Bearer& unit) { return unit.speed > 4; }},
    {EVENT_DEBUFF_SPEED_DOWN, 0.5f, 0, isSlow},
    {EVENT_DEBUFF_FREEZE, -1, 0, isSlow},
    {EVENT_DEBUFF_HOLD_POSITION, 0, 0, [](Bearer& unit) { return unit.holdPositionRef == 1; }},
    {EVENT_DEBUFF_MARKING, 0.1f, 2,
     [](Bearer& unit) { return unit.MarkingInfo.MarkingType == Unit::eMarkingType::GiveHp; }},
    {EVENT_DEBUFF_SKIP_ATTACK, 0, 0, [](Bearer& unit) { return unit.skipAttack; }},
    {EVENT_DEBUFF_HOLD_SUPPORTER_SKILL_COOLTIME, 0, 0,
     [](Bearer& unit) { return unit.HoldSupporterSkillCoolTime; }},
    {EVENT_SP_REGEN_INC_RATE, 0.5f, 0, [](Bearer& unit) { return unit.spRegen == 0.5f; }},
    {EVENT_DEBUFF_MOVEMENT_INVERSE, 0, 0,
     [](Bearer&) { return AppMgr::Instance()->CustomInput->InverseXAxis; }},
    {EVENT_HIDE, 0, 1, [](Bearer& unit) { return unit.TemporaryInvincible && !unit.IsShowMesh; }},
};

// Each change is tried with each way to end. Running out needs the time to pass, 1.02 s for a
// duration of 1; after a dispel or death the change must be gone at once, without another step.
TEST_F(Buffs, WhatTheyChangeIsAsBefore) {
  enum class End { Time, Dispel, Death };
  for (const End end : {End::Time, End::Dispel, End::Death})
    for (const Change& c : kChanges) {
      const std::string name = std::string(enumName(c.type)) + ' ' + std::to_string(static_cast<int>(end));
      // A new unit for each case, so nothing left over from the last one can pass for the effect.
      // It gets 0.1 s to stand before it is looked at.
      hero = bearer({-3, 0, 0});
      play(0.1f);
      ASSERT_FALSE(c.isThere(*hero)) << name;
      give(effect(c.type, 1, c.value, c.value2));
      play(0.9f);
      EXPECT_TRUE(c.isThere(*hero)) << name;
      if (end == End::Dispel) hero->cmptBuffDebuff->ClearAllDebuff();
      if (end == End::Death) hero->SetDie();
      if (end == End::Time) play(0.12f);
      EXPECT_FALSE(c.isThere(*hero)) << name;
      EXPECT_FALSE(hero->HasDebuff()) << name;
      destroy(hero->object());
    }
}

// Two effects of one type but with different ids last 0.5 and 1.5 s, given in either order. At 1 s
// one has ended and the change must remain; at 1.6 s both have. Undoing the change at the first
// end, or putting back a value remembered by the second, would fail in one of the two orders.
TEST_F(Buffs, TheFirstOfTwoToEndFreesNobody) {
  for (const Change& c : kChanges)
    for (const float first : {0.5f, 1.5f}) {
      const std::string name = std::string(enumName(c.type)) + ' ' + toText(first);
      hero = bearer({-3, 0, 0});
      play(0.1f);
      for (const float duration : {first, 2 - first}) {
        const Event evt = effect(c.type, duration, c.value, c.value2);
        // EVENT_HIDE makes its bearer invincible, and the second of the pair would then be refused
        // as a debuff.
        evt->battleOptionData->buffDebuffType = eBuffDebuffType::Buff;  // also for who can't be hurt
        give(evt);
      }
      play(1);
      EXPECT_TRUE(c.isThere(*hero)) << name;
      play(0.6f);
      EXPECT_FALSE(c.isThere(*hero)) << name;
      destroy(hero->object());
    }
}

TEST_F(Buffs, WhoIsPutOutBurnsNoMore) {
  const auto flames = [&] { return effect(EVENT_DEBUFF_DOT_DMG, 9, 0.1f, toNumber(EAttackAttr::FIRE)); };
  const Event one = flames(), other = flames();
  const auto burns = [&] { return hero->IsCurrentAbnormalAttr(EAttackAttr::FIRE); };
  give(one);
  give(other);
  // Burning is one state of the unit that both flames share, so it has to last until the second is
  // removed too.
  hero->cmptBuffDebuff->RemoveDebuffById(one->id);
  EXPECT_TRUE(burns()) << "from the other side";
  hero->cmptBuffDebuff->RemoveDebuffById(other->id);
  EXPECT_FALSE(burns());
}

TEST_F(Buffs, LighterArmourTakesNothingAway) {
  using enum Unit::eSuperArmor;
  const Event heavy = effect(EVENT_BUFF_SUPER_ARMOR, 9, toNumber(Lv2)),
              light = effect(EVENT_BUFF_SUPER_ARMOR, 0.1f, toNumber(Lv1));
  for (const Event& armour : {heavy, light}) {
    armour->battleOptionData->buffDebuffType = eBuffDebuffType::Buff;
    armour->battleOptionData->funcType = eBOFuncType::SuperArmor;
    give(armour);
    // The light armour is given while the heavy one runs, and the level must not drop to Lv1,
    // neither now nor when the light one ends after 0.1 s.
    EXPECT_EQ(hero->CurrentSuperArmor, Lv2);
  }
  play(0.3f);
  EXPECT_TRUE(has(heavy) && !has(light));
  EXPECT_EQ(hero->CurrentSuperArmor, Lv2);

  hero->cmptBuffDebuff->Clear();
  // No effect stands behind this armour, so the end of the light one can't work out the level from
  // the effects that are left; it must keep what was set.
  hero->ForceSetSuperArmor(Lv2);  // that of a skill
  give(light);
  play(0.3f);
  EXPECT_EQ(hero->CurrentSuperArmor, Lv2);
}

TEST_F(Buffs, MayLastAsLongAsASkill) {
  // Two special durations: -2 ties the effect to the running skill, and without one it isn't taken
  // at all; -1 sets no end.
  constexpr float kWithSkill = -2, kForGood = -1;
  const Event lonely = effect(EVENT_BUFF_DMG_RATE_DOWN, kWithSkill, 0.5f);
  give(lonely);
  EXPECT_FALSE(has(lonely)) << "no skill runs";

  auto* skill = hero->object()->add<ActionLongSkill>();
  hero->actionSystem->AddAction({skill});
  skill->actionCommand = eActionCommand::HoldingDefBtnAttack;
  // The conditions are emptied so that they can't keep the command from starting the skill. Should
  // it not start all the same, the assertion below ends the test, since nothing after it would
  // mean anything.
  skill->conditionActionCommand = {};
  skill->extraCondition = {};
  ASSERT_TRUE(hero->CommandAction(eActionCommand::HoldingDefBtnAttack));
  const Event bound = effect(EVENT_BUFF_DMG_RATE_DOWN, kWithSkill, 0.5f);
  const Event free = effect(EVENT_BUFF_DMG_RATE_DOWN, kForGood, 0.5f);
  give(bound);
  give(free);
  play(20);
  EXPECT_TRUE(has(bound) && has(free));
  // The skill looks at this flag once in each physics step, so it ends within the 0.1 s that
  // follow. Just the effect bound to it goes with it.
  skill->IsSkillEnd = true;
  play(0.1f);
  EXPECT_FALSE(has(bound));
  EXPECT_TRUE(has(free));
  // Also ends the effect without a time limit that was given while the skill ran, although the
  // skill itself is already over.
  skill->ForceQuitBuffDebuff = true;
  play(0.1f);
  EXPECT_FALSE(has(free)) << "the skill calls its effects back";
}

TEST_F(Buffs, OneOfAnIdRuns) {
  struct Ends : Component {
    int32_t count = 0;
    void Count() { ++count; }
  };
  // Called back through a plain pointer, so it has to live until the effects that know it are
  // over.
  Ends ends;
  const Event first = effect(EVENT_BUFF_ATKPOWER_RATE_UP, 2, 0.5f);
  hero->cmptBuffDebuff->Execute(first, {&ends, &Ends::Count});
  play(1);
  // The first run ends here and calls back once. The new run was given no callback, so the count
  // is still 1 when its time is up.
  give(first);
  EXPECT_EQ(ends.count, 1);
  // 2.5 s after the first gift the old run would be over; the new one, begun at 1 s, lasts until 3
  // s. 1500 and not 2000 also shows that the second gift replaced the first instead of adding to
  // it.
  play(1.5f);
  EXPECT_EQ(power(), 1500) << "its time began anew";
  play(1);
  EXPECT_EQ(power(), 1000);
  EXPECT_EQ(ends.count, 1);

  give(effect(EVENT_BUFF_ATKPOWER_RATE_UP, 0, 0.5f));
  give(effect(EVENT_BUFF_HEAL, 5, 0.5f));
  EXPECT_FALSE(hero->HasDebuff()) << "no time, or nothing that lasts";
  // An invincible unit takes no debuff, even one with time left.
  hero->TemporaryInvincible = true;
  give(effect(EVENT_DEBUFF_SKIP_ATTACK, 5));
  EXPECT_FALSE(hero->HasDebuff());
}

TEST_F(Buffs, TwoAurasBothWork) {
  // An aura rests on the hero and gives those near it a plain effect of another type, which is why
  // the enemy is asked for EVENT_DEBUFF_DOT_DMG and not for the type given here.
  const Event dot = effect(EVENT_BUFF_DOT_DMG_TO_TARGET, 2, 0.1f, 5);
  dot->value3 = 0.5f;  // the tick of what it sends
  dot->battleOptionData->randomStart = -1;
  // This type takes its numbers from the option data and not from the event, so effect() gets
  // none. With -1 the aura itself has no end, while each slowdown it sends has its own 3 s.
  const Event slow = effect(EVENT_DEBUFF_SPEED_DOWN_TO_TARGET, -1);
  slow->battleOptionData->value = 0.5f;
  slow->battleOptionData->value2 = 3;  // seconds
  slow->battleOptionData->value3 = 5;  // metres
  give(dot);
  give(slow);
  play(1.9f);
  EXPECT_TRUE(enemy->cmptBuffDebuff->HasDebuff(EVENT_DEBUFF_DOT_DMG));
  EXPECT_TRUE(enemy->cmptBuffDebuff->HasDebuff(EVENT_DEBUFF_SPEED_DOWN));
  EXPECT_LT(enemy->curHp, 1000);
  EXPECT_LT(enemy->speed, 4);
  // The hero carries both auras and isn't hurt by them.
  EXPECT_EQ(hero->curHp, 1000);
}

TEST_F(Buffs, ReachThoseAround) {
  struct Case {
    eEventType type;
    float value;
    bool (*isReached)(Fighter& enemy);
  };
  const auto isHurt = [](Fighter& unit) { return unit.curHp < 1000; };
  const Case cases[] = {
      {EVENT_BUFF_ATTACK_TO_TARGET, 0.5f, isHurt},
      {EVENT_BUFF_RANDOM_KNOCKBACK, 100, isHurt},
      {EVENT_BUFF_HOLD_POSITION, 2, [](Fighter& unit) { return unit.holdPositionRef == 1; }}};
  for (const Case& c : cases) {
    enemy->curHp = 1000;
    // The case before may have pushed the enemy away, so it returns to 2 m, within the reach of 5.
    // The other one at 9 m is outside it.
    enemy->SetInitialPosition({0, 0, 2}, {}, 1);
    Ref<Fighter> away = fighter(eLayer::Enemy, {0, 0, 9});
    const Event evt = effect(c.type, 3, c.value, 5);
    evt->battleOptionData->randomStart = -1;
    evt->battleOptionData->targetValue = 5;
    give(evt);
    // With a tick of 1 s nothing may happen by 0.9 s; the first effect on the enemy has to come
    // before 1.3 s.
    play(0.9f);
    EXPECT_FALSE(c.isReached(*enemy)) << enumName(c.type);
    play(0.4f);
    EXPECT_TRUE(c.isReached(*enemy)) << enumName(c.type);
    EXPECT_FALSE(c.isReached(*away)) << enumName(c.type);
    EXPECT_EQ(hero->curHp, 1000);
    hero->cmptBuffDebuff->Clear();
    enemy->cmptBuffDebuff->Clear();
    destroy(away->object());
    // Gives what the last case began time to end before the next one looks at the same enemy.
    play(1);
  }
}

TEST_F(Buffs, HitsAreAnswered) {
  // The hero needs an action for being hit, as the answer is given once for each such reaction.
  hero->actionSystem->AddAction(hero->object()->add<ActionHit>());
  // The blow goes all round, so it doesn't matter where the enemy faces. The 0.1 s leave time for
  // the reaction and for the answer to it.
  const auto strikeHero = [&] {
    enemy->OnAttack(AniEvent::CreateEvent(eBehaviour::Attack, 1, eHitDirection::None,
                                          eAttackDirection::Around, 360, 5, 1),
                    1, true);
    play(0.1f);
  };
  for (const eEventType type : {EVENT_BUFF_REFLECTION, EVENT_BUFF_REFLECTION_AROUND}) {
    enemy->curHp = 1000;
    const Event evt = effect(type, 5, 1);
    evt->battleOptionData->targetValue = 5;
    give(evt);
    strikeHero();
    const float left = enemy->curHp;
    EXPECT_LT(left, 1000) << enumName(type);
    play(0.05f);
    EXPECT_EQ(enemy->curHp, left) << "once for each reaction";
    hero->cmptBuffDebuff->Clear();
    // The reaction to the first blow is over by then, its clip being 0.2 s long, so the second
    // blow starts a new one. It must go unanswered because the effect was cleared.
    play(1);
    strikeHero();
    EXPECT_EQ(enemy->curHp, left);
    play(1);
  }
}

TEST_F(Buffs, AMarkStrikesWhenItsTimeIsOver) {
  constexpr float kEndOfMarkingAttack = 4;
  give(effect(EVENT_DEBUFF_MARKING, 1, 0.5f, kEndOfMarkingAttack));
  // The strike comes a little after the mark's end at 1 s: not yet at 1.1 s, but by 1.3 s.
  play(1.1f);
  EXPECT_EQ(hero->curHp, 1000);
  play(0.2f);
  EXPECT_LT(hero->curHp, 1000);
  const float left = hero->curHp;
  give(effect(EVENT_DEBUFF_MARKING, 1, 0.5f, kEndOfMarkingAttack));
  hero->cmptBuffDebuff->ClearAllDebuff();
  play(2);
  EXPECT_EQ(hero->curHp, left) << "it was cleansed";
}

TEST_F(Buffs, ShieldsAreDrained) {
  hero->maxShield = hero->curShield = 500;
  const Event evt = effect(EVENT_DEBUFF_DOT_SHIELD_DMG, 10, 100);
  evt->battleOptionData->maxStack = 2;
  // The option data keeps a plain pointer to this event, so it has to outlive the effect. It heals
  // the hero itself once the drain is over.
  BuffEvent heal;
  heal.eventType = EVENT_BUFF_HEAL_ABS;
  heal.eventSubject = eEventSubject::Self;
  heal.sender = hero;
  const auto next = std::make_shared<sBattleOptionData>();
  next->value = 10;
  next->evt = &heal;
  evt->battleOptionData->dataOnEndCall = next;
  // Given twice for two stacks, 200 a second together: 500 falls to 300 after 1 s and to 0 after
  // 2.5 s. The effect ends there, long before its 10 s, and what follows heals 10 for each stack,
  // from 500 to 520.
  give(evt);
  give(evt);
  play(1);
  EXPECT_NEAR(hero->curShield, 300, 5) << "twice 100 a second";
  hero->curHp = 500;
  play(2);
  EXPECT_EQ(hero->curShield, 0);
  EXPECT_EQ(hero->curHp, 520) << "what follows counts the stacks";
  EXPECT_FALSE(has(evt));
}

TEST_F(Buffs, ABlackHoleDrawsThemIn) {
  // An immune enemy 4 m to the side, the last in the list of enemies; it must stay where it is
  // while the other is drawn from 2 m to less than 1.5 m.
  fighter(eLayer::Enemy, {4, 0, 0})->immune = true;
  give(effect(EVENT_BLACKHOLE, 1, 5));
  play(1);
  EXPECT_LT(length(enemy->object()->worldPosition() - hero->object()->worldPosition()), 1.5f);
  EXPECT_NEAR(enemies->listEnemy.back()->object()->worldPosition().x, 4, 0.1f) << "too heavy";
}

TEST_F(Buffs, ASummonGoesWithItsEffect) {
  auto* minion = create("Minion")->add<PlayerMinion>();
  minion->tableId = 18;
  minion->Owner = hero;
  minion->Activate();
  // The minion waits inactive with the hero, so that it is the effect that calls it up. It is
  // found by its table id, 18, which the effect names.
  minion->Deactivate();
  hero->AddPlayerMinion(minion);
  const Event evt = effect(EVENT_SUMMON_PLAYER_MINION, 10);
  evt->battleOptionData->MinionIds = {18};
  give(evt);
  // The minion takes over the strength of its owner as soon as it is summoned.
  EXPECT_EQ(minion->attackPower, hero->attackPower);
  play(9.9f);
  EXPECT_TRUE(minion->IsActivate());
  play(0.2f);
  EXPECT_FALSE(minion->IsActivate());

  give(evt);
  EXPECT_TRUE(minion->IsActivate());
  hero->cmptBuffDebuff->Clear();
  EXPECT_FALSE(minion->IsActivate()) << "dispelled";

  const Event later = effect(EVENT_SUMMON_PLAYER_MINION, 15);
  later->battleOptionData->MinionIds = {18};
  give(evt);
  play(1);
  // Both effects name the same minion. The first ends 10 s after its start and the second 16 s
  // after it, so at 11 s the end of the first must not send the minion away; at 16.1 s it has to
  // be gone.
  give(later);
  play(10);
  EXPECT_FALSE(has(evt));
  EXPECT_TRUE(minion->IsActivate()) << "the later summon has it";
  play(5.1f);
  EXPECT_FALSE(minion->IsActivate());
}

TEST_F(Buffs, PointsAreDrainedUntilTheyComeFaster) {
  battle->USMaxSP = 1000;
  battle->USSPRegenSpeedTime = 10;  // 100 a second
  hero->curSp = 450;
  // 100 points go with each tick of 1 s: 450 becomes 250 after 2 s and 50 after 4 s. There the
  // drain stops, with less left than a second's refill of 100, and the effect ends although it was
  // given no time limit.
  const Event evt = effect(EVENT_DEBUFF_DECREASE_SP, -1, 100);
  give(evt);
  play(2);
  EXPECT_EQ(hero->curSp, 250);
  play(5);
  EXPECT_EQ(hero->curSp, 50);
  EXPECT_FALSE(has(evt));
}

TEST_F(Buffs, ASlowedUnitStartsAfreshAtItsOwnSpeed) {
  const auto slow = [&] { give(effect(EVENT_DEBUFF_SPEED_DOWN_AND_SKIP_CUR_ANI, 1, 0.5f)); };
  slow();
  play(0.5f);
  EXPECT_LT(hero->speed, 4);
  play(0.6f);
  // The behaviour restarts when the time runs out, and only after the speed is back: in the other
  // order the slowed speed would have been noted here.
  EXPECT_EQ(hero->speedAfresh, 4);
  hero->speedAfresh = 0;
  slow();
  // A cleansed effect leaves speedAfresh at 0, which means that there was no restart.
  hero->cmptBuffDebuff->ClearAllDebuff();
  EXPECT_EQ(hero->speedAfresh, 0) << "not when it is cleansed";
}

TEST_F(Buffs, ClonesDoTheirOtherAttack) {
  Fighter* clone = fighter(eLayer::PlayerClone, {});
  hero->take(clone);
  hero->ShowClone(0, {1, 0, 0}, {});
  auto* command = hero->object()->add<ActionHit>();
  hero->actionSystem->AddAction(command);
  // The case without the skill comes first, since nothing in this test sets the clone's
  // UseAttack02 back to false. The order comes with the tick of 1 s, so not by 0.9 s but by 1.1 s.
  for (const bool isLearned : {false, true}) {
    command->IsCommandCloneAttack2 = isLearned;
    const Event evt = effect(EVENT_BUFF_COMMAND_CLONE_ATTACK02, -1, 100, 1);
    evt->value3 = 0.3f;
    give(evt);
    play(0.9f);
    EXPECT_FALSE(clone->UseAttack02);
    play(0.2f);
    EXPECT_EQ(clone->UseAttack02, isLearned);
  }
  EXPECT_EQ(clone->IncreaseSkillAtkValue, 0.3f);
}

// Units share the copies of what is seen; when there are too few, the last one has it.
TEST_F(Buffs, WhatIsSeenEndsOnItsOwnUnit) {
  BundleWriter writer;
  // The particles loop and never stop by themselves, so the glow vanishes only if the end of the
  // effect hides it.
  writer.add("template", "Glow",
             R"({"components": [{"class": "ParticleSystem", "duration": 1, "loop": true}]})", false);
  assets::open("effect", Bundle::openBytes(writer.bytes()));
  GameClientTable::CommonEffect::Param glow;
  glow.ID = glow.Follow = 1;
  glow.Type = toNumber(EffectManager::eType::Each_Monster_Normal_Hit);
  glow.EffectPrefab = "Glow";
  client->CommonEffects.fill({glow});
  // The callback holds this fixture without owning it and stays set beyond the test, so it has to
  // be taken back at the end. It must be in place before the effects are loaded.
  EffectManager::FindClientTable = Callback<const GameClientTable*()>::unowned(
      [this]() -> const GameClientTable* { return client.get(); });

  // A copy belongs to the unit whose object is its parent; an inactive copy isn't seen.
  const auto isSeenOn = [](const Unit* unit) {
    return std::ranges::any_of(scenes::findAll<ParticleSystem>(), [&](const ParticleSystem* particle) {
      return particle->object()->active() && particle->object()->parent() == unit->object();
    });
  };
  struct Case {
    int32_t copies;
    float first, second;  // seconds
  };
  // With two copies each unit has its own, and either may end first. With one, the enemy takes it
  // over from the hero; when the hero's effect ends after 1 s, it must not hide the copy that the
  // enemy still needs until 3 s.
  for (const Case& c : {Case{2, 3, 1}, Case{2, 1, 3}, Case{1, 1, 3}}) {
    // The number of copies follows from this count, so it has to be set before LoadEffs.
    enemies->maxMonsterCountInSpawnGroup = c.copies;
    EffectManager::Instance()->LoadEffs();
    const auto lame = [&](Unit* unit, float duration) {
      const Event evt = effect(EVENT_DEBUFF_SKIP_ATTACK, duration);
      evt->effId = 1;
      evt->battleOptionData->effType = glow.Type;
      unit->cmptBuffDebuff->Execute(evt);
    };
    // The hero comes first, so when there is a single copy it is the hero who loses it.
    lame(hero, c.first);
    lame(enemy, c.second);
    EXPECT_EQ(isSeenOn(hero), c.copies == 2);
    EXPECT_TRUE(isSeenOn(enemy));
    play(1.1f);
    EXPECT_EQ(isSeenOn(hero), c.first > 1) << c.copies << ' ' << c.first;
    EXPECT_EQ(isSeenOn(enemy), c.second > 1) << c.copies << ' ' << c.first;
    // 3.1 s after the start the longest effect is over too, so no copy may still be seen on either
    // unit.
    play(2);
    EXPECT_FALSE(isSeenOn(hero) || isSeenOn(enemy));
  }
  EffectManager::FindClientTable = nullptr;
}

}  // namespace
