/*
 * Checks how events sent through EventMgr find their units and what they do there: whom a subject
 * reaches and how often, how stat events change a value, which events a unit refuses, and when a
 * hit lands. The fixture puts a hero at the origin and three enemies in line at 2, 4 and 9, so
 * that a range can tell them apart. Events start with the hero as sender; the tests alter single
 * fields, send them and read the result from the units.
 */
#include "battle/buffs/battle_option_data.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "support/fight_fixture.h"

namespace {

using enum eEventSubject;
using enum eEventType;

class BattleEvents : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    hero = fighter(eLayer::Player, {});
    near = fighter(eLayer::Enemy, {0, 0, 2});
    middle = fighter(eLayer::Enemy, {0, 0, 4});
    far = fighter(eLayer::Enemy, {0, 0, 9});
  }
  BuffEvent event(eEventSubject subject, eEventType type, float value = 0) const {
    BuffEvent evt;
    evt.eventSubject = subject;
    evt.eventType = type;
    evt.sender = hero;
    evt.value = value;
    evt.id = 1;
    return evt;
  }
  static void send(BaseEvent& evt) { EventMgr::Instance()->SendEvent(evt); }

  // Refs empty when their object is destroyed, which one of the tests below does in the middle of
  // an event.
  Ref<Fighter> hero, near, middle, far;
};

// An immunity leaves one entry each time that it is heard.
TEST_F(BattleEvents, ReachWhomTheirSubjectNames) {
  struct Case {
    const char* what;
    eEventSubject subject;
    std::function<void(BuffEvent&)> prepare;
    std::string heard;  // how often by the hero and by the enemies, near to far
  };
  // Makes a step that sets the hero's target. The inner lambda copies target, because aim has long
  // returned when the step runs.
  const auto aim = [this](Fighter* target) { return [=, this](BuffEvent&) { hero->mainTarget = target; }; };
  const auto hits = [this](BuffEvent&) {
    hero->listHitTarget = {near, middle, far};
    // middle alone stays alive, which tells the rows for those hit from the rows for those killed.
    near->curHp = far->curHp = 0;
  };
  // The digits stand for hero, near, middle and far. A unit named three times hears three times,
  // "3000". Where the chosen one is missing, the names after it aren't reached, so the hero hears
  // once, "1000", although Caster would have named him again.
  const Case cases[] = {
      {"three names of one", Self | Caster | Action, {}, "3000"},
      {"marks for their sender alone", FireProjectile | Lobby, {}, "0000"},
      {"the nearest, when it has no target", MainTarget, {}, "0100"},
      {"its target", MainTarget, aim(far), "0001"},
      {"all, the target once", ActiveEnemies, aim(middle), "0111"},
      {"at most two", ActiveEnemies,
       [&](BuffEvent& evt) {
         hero->mainTarget = far;
         // 2.9 counts as 2: the target takes the first place and the nearest of the others the
         // second.
         evt.battleOptionData->targetValue = 2.9f;
       },
       "0101"},
      {"in range", ActiveEnemiesInRange, [](BuffEvent& evt) { evt.value2 = 5; }, "0110"},
      {"the target comes first, wherever it is", ActiveEnemiesInRange,
       [&](BuffEvent& evt) {
         hero->mainTarget = far;
         evt.value2 = 5;
         // value3 allows two. The target takes one place although it stands at 9 and the range is
         // 5; near gets the other.
         evt.value3 = 2;
       },
       "0101"},
      {"in range, without the target", ActiveEnemiesInRange,
       [&](BuffEvent& evt) {
         hero->mainTarget = near;
         evt.value2 = 5;
         // Leaves the target out: near and middle are both within 5, and middle remains.
         evt.ExtraValue2 = 1;
       },
       "0010"},
      {"around another", ActiveEnemiesInRange,
       [&](BuffEvent& evt) {
         evt.value2 = 2;
         // The range is measured from far. middle is 5 away from it, so far alone lies within 2.
         evt.CompareUnit = far;
       },
       "0001"},
      {"those it hit", HitTargetList, hits, "0010"},
      {"those it killed", HitTargetDie, hits, "0101"},
      {"itself, for each it killed", OnHitTargetDie, hits, "2000"},
      {"who hit it", Attacker, [&](BuffEvent&) { hero->attacker = middle; }, "0010"},
      {"the summons of its side", PlayerSummons,
       [&](BuffEvent&) {
         // near belongs to the other side, so of these two the hero alone is reached.
         world->ListPlayerSummons = {near, hero};
       },
       "1000"},
      {"nobody behind a missing one", Self | SelectTarget | Caster, {}, "1000"},
      {"the chosen one", SelectTarget, [&](BuffEvent& evt) { evt.SelectTarget = far; }, "0001"},
      {"nobody without a sender", Self | World, [](BuffEvent& evt) { evt.sender = nullptr; }, "0000"},
  };
  const Ref<Fighter> all[] = {hero, near, middle, far};
  for (const Case& c : cases) {
    // The cases share their units, so entries, targets and lives are put back before each.
    for (Fighter* unit : all) {
      unit->ListImmuneAtkAttr.clear();
      unit->mainTarget = unit->attacker = nullptr;
      unit->curHp = unit->maxHp;
    }
    world->ListPlayerSummons.clear();
    BuffEvent evt = event(c.subject, EVENT_IMMUNE_ATKATTR);
    evt.battleOptionData = std::make_shared<sBattleOptionData>();
    if (c.prepare) c.prepare(evt);
    send(evt);
    std::string heard;
    for (const Fighter* unit : all) heard += std::to_string(unit->ListImmuneAtkAttr.size());
    EXPECT_EQ(heard, c.heard) << c.what;
  }
}

TEST_F(BattleEvents, MayEndThoseWhoAreStillToHear) {
  // Runs while the event is still on its way through the enemies: near, reached first, destroys
  // one who is still to come and kills the other.
  near->onOption = [&](eBOTimingType) {
    destroy(middle->object());
    far->curHp = 0;
  };
  BuffEvent evt = event(ActiveEnemies, EVENT_ACTION_HIT_ATTACK, 20);
  send(evt);
  EXPECT_FALSE(middle);
  EXPECT_EQ(near->curHp, 0) << "two deaths and an end within one event";
  EXPECT_EQ(far->attacker, nullptr) << "the dead aren't hit";
}

TEST_F(BattleEvents, ChangeNumbers) {
  using enum UnitBuffStats::eBuffStatType;
  struct Case {
    eEventType type;
    UnitBuffStats::eBuffStatType stat;
    float expected;  // of 100, with a change of 0.1
  };
  // Calc starts from 100 with a change of 0.1. The critical rate gains 1000, as 0.1 counts there
  // as 0.1 * 10000; debuff time gains the plain 0.1; the others move by a tenth, up or down. With
  // three enemies the result is 100 * 1.1 * 1.3 = 143, the last factor holding 0.1 for each of
  // them.
  const Case cases[] = {
      {EVENT_STAT_CRITICAL_RATE_UP, CriticalRate, 1100},
      {EVENT_STAT_CRITICAL_RESIST_UP, CriticalResist, 90},
      {EVENT_STAT_CRITICAL_DEF_DOWN, CriticalDef, 110},
      {EVENT_STAT_ATKPOWER_RATE_UP, AttackPower, 110},
      {EVENT_STAT_DMG_RATE_DOWN, Damage, 90},
      {EVENT_STAT_DMG_RATE_UP_WITH_ACTIVE_ENEMY_COUNT_RATIO, Damage, 143},  // three of them
      {EVENT_STAT_TIME_DEBUFF_REDUCE, DebuffDurTime, 100.1f},
  };
  for (const Case& c : cases) {
    // Without this the changes of earlier cases would add to the next one.
    hero->unitBuffStats->Clear();
    BuffEvent evt = event(Self, c.type, 0.1f);
    send(evt);
    EXPECT_NEAR(hero->unitBuffStats->Calc({}, c.stat, 100), c.expected, 0.001f) << enumName(c.type);
  }
  // Speed is read from the unit itself and not through Calc, with no time played in between.
  BuffEvent evt = event(Self, EVENT_STAT_SPEED_UP, 0.5f);
  send(evt);
  EXPECT_FLOAT_EQ(hero->speed, 6) << "at once";
}

TEST_F(BattleEvents, AreRefused) {
  // Tells whether the slowing got through, by whether a buff stat stands afterwards. The event is
  // a debuff unless prepare changes that, and the stats are cleared first so that an earlier
  // success can't count.
  const auto takes = [&](const std::function<void(BuffEvent&)>& prepare) {
    hero->unitBuffStats->Clear();
    BuffEvent evt = event(Self, EVENT_STAT_SPEED_DOWN, 0.1f);
    evt.battleOptionData->buffDebuffType = eBuffDebuffType::Debuff;
    prepare(evt);
    send(evt);
    return !hero->unitBuffStats->IsEmpty();
  };
  EXPECT_TRUE(takes([](BuffEvent&) {}));
  const auto forCharacter = [](float id) {
    return [id](BuffEvent& evt) {
      evt.battleOptionData->preConditionType = eBOConditionType::Character;
      evt.battleOptionData->targetValue = id;
    };
  };
  // The fixture's hero passes as character 1, so the condition for 2 refuses the event.
  EXPECT_TRUE(takes(forCharacter(1)));
  EXPECT_FALSE(takes(forCharacter(2)));

  // This armour keeps out the debuff, but the same event passes as a buff, or with the timing
  // OnStartAddAction.
  hero->CurrentSuperArmor = Unit::eSuperArmor::Invincible;
  EXPECT_FALSE(takes([](BuffEvent&) {}));
  EXPECT_TRUE(takes([](BuffEvent& evt) { evt.battleOptionData->buffDebuffType = eBuffDebuffType::Buff; }));
  EXPECT_TRUE(
      takes([](BuffEvent& evt) { evt.battleOptionData->timingType = eBOTimingType::OnStartAddAction; }));

  // The armour is off again, so the last refusal comes from the immunity. takes clears the stats
  // but not the immunities, so it still holds then.
  hero->CurrentSuperArmor = Unit::eSuperArmor::None;
  BuffEvent immunity = event(Self, EVENT_IMMUNE_SPEED_DOWN);
  send(immunity);
  EXPECT_FALSE(takes([](BuffEvent&) {}));
}

TEST_F(BattleEvents, HitNowOrLater) {
  battle->MinDmgRndRatio = battle->MaxDmgRndRatio = 1;
  ActionEvent evt;
  // The hero has no target of his own, so the nearest enemy is meant.
  evt.eventSubject = MainTarget;
  evt.eventType = EVENT_ACTION_HIT_ATTACK;
  evt.sender = hero;
  // Twice the hero's power of 100 takes 200 of 1000.
  evt.battleOptionData->value = 2;
  send(evt);
  EXPECT_EQ(near->curHp, 800) << "twice the power of who sent it";
  // value3 puts the hit off by 0.5 s: after 0.4 s nothing has changed, and after 0.6 s the second
  // 200 are gone.
  evt.battleOptionData->value3 = 0.5f;
  send(evt);
  play(0.4f);
  EXPECT_EQ(near->curHp, 800);
  play(0.2f);
  EXPECT_EQ(near->curHp, 600);

  // The hits above made the hero its attacker. With that cleared, the reflection finds no target
  // and he keeps his life.
  near->attacker = nullptr;
  BuffEvent back = event(MainTarget, EVENT_ACTION_REFLECTION);
  send(back);
  EXPECT_EQ(hero->curHp, 1000) << "it knows nobody to strike back at";
}

}  // namespace
