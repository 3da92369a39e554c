/*
 * Turns a set of the option tables into an event that is ready to send. The function's number
 * finds its row in kFunctions; the row names formulas for the values and times, the kind of event
 * and the event type. PrepareOptionEvent writes the results into the shared entry first, then
 * builds the event from that entry, so the order of its steps matters. EffectDuration goes through
 * the same table with a temporary entry and creates nothing, while LoadOptionShots returns to a
 * prepared entry to add projectiles that couldn't be counted earlier.
 */
#include "battle/buffs/options/option_functions.h"

#include "assets/config/battle_config.h"
#include "battle/buffs/effects/sExecute.h"
#include "battle/events/battle_events.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/Unit.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

namespace {

using enum eBOFuncType;
using enum eEventType;

// --- Numbers. In the rows shares are percents; each level above the first adds to them.

struct Given {
  // Both are references, so a Given must not outlive the call that made it. Formulas get it as
  // const: they read the row, the level, the owner and the entry's targetValue, and change none of
  // them.
  const OptionOrigin& from;
  const sBattleOptionData& entry;
  const sheets::BattleOptionSet::Param& set = from.set;
  // Level 1 adds nothing, and a level of 0 or below counts as 1 rather than taking something away.
  // Level 4 gives 3.
  float levelsAbove() const { return static_cast<float>(std::max(from.level - 1, 0)); }
};
using Formula = float (*)(const Given&);

float one(const Given&) { return 1; }
// A fixed -1, whatever the row says; Freeze sends it as its value.
float less(const Given&) { return -1; }
float first(const Given& given) { return static_cast<float>(given.set.BOFuncValue); }
float second(const Given& given) { return static_cast<float>(given.set.BOFuncValue2); }
float third(const Given& given) { return static_cast<float>(given.set.BOFuncValue3); }
float firstShare(const Given& given) { return first(given) / 100; }
float secondShare(const Given& given) { return second(given) / 100; }
float thirdShare(const Given& given) { return third(given) / 100; }
// The part that comes from levels alone. An increment of 50 at level 3 gives 0.5 * 2 = 1; at level
// 1 it is 0.
float addedShare(const Given& given) { return given.set.BOFuncIncValue / 100 * given.levelsAbove(); }
// The usual formula for a share: 20 with an increment of 5 at level 3 gives 0.2 + 0.05 * 2 = 0.3.
float rate(const Given& given) { return firstShare(given) + addedShare(given); }
// A negative increment can carry a rate below zero at high levels. 10 with an increment of -6 at
// level 3 would be -0.02, which becomes 0, so that the effect doesn't turn into its opposite.
float rateOrMore(const Given& given) { return std::max(0.0f, rate(given)); }
// Nothing is divided by 100 here, neither the base nor the increment: 3 with an increment of 2 at
// level 4 gives 3 + 2 * 3 = 9. It also serves as the duration formula, for rows whose first value
// is a time.
float amount(const Given& given) { return first(given) + given.set.BOFuncIncValue * given.levelsAbove(); }
// Mixed units: the base is taken as it stands, the increment as percents. 2 with an increment of
// 50 at level 3 gives 2 + 0.5 * 2 = 3.
float amountAndShare(const Given& given) { return first(given) + addedShare(given); }
// Comes from the entry and not from the row, so targetValue has to be filled in before
// PrepareOptionEvent is called.
float reach(const Given& given) { return given.entry.targetValue; }
// Turns a share of the configured maximum into points. That lets the percentage functions send the
// same events as AddSP and DecreaseSP, whose receivers get points in both cases.
float skillPoints(const Given& given) { return rate(given) * battleConfig().USMaxSP; }
float ofPower(const Given& given) {
  // The attack power is read once, when the event is prepared; the number doesn't follow later
  // changes of the owner's power. Without an owner it is 0.
  return given.from.owner ? given.from.owner->attackPower * rate(given) : 0;
}

// --- The functions

// What carries the event: an effect on units, a command, a hit, projectiles, or numbers alone. Whoever gets
// bare ones doesn't see the option, so its conditions and limits don't count.
enum class Sends { Buff, Command, Hit, Shots, Numbers, Bare };
using enum Sends;

// Rows fill these by position, so {rate, second} sets value and value2. A row that leaves out an
// earlier one names its fields instead, as in {.value = rate, .value3 = third}.
struct Values {
  Formula value = nullptr, value2 = nullptr, value3 = nullptr;  // 0 without one
  Formula duration = nullptr;                                   // the row's without one
  Formula longer = nullptr;                                     // the event lasts longer than its option
};

// One row of the table below. Its place there must equal the number of its type, since lookups
// index the table directly and don't search. A row whose event is EVENT_NONE but which has an
// otherwise has an effect to send only when sendsOther chooses it.
struct Function {
  eBOFuncType type;
  Sends sends;
  eEventType event;
  Values values{};
  eEventType otherwise = EVENT_NONE;  // in place of that event, see sendsOther
};

// clang-format off
constexpr Function kFunctions[] = {
    {None, Numbers, EVENT_NONE},
    {SprintTimeCut, Bare, EVENT_ACTION_SET_SPRINT_START_TIME_RATE, {firstShare}},
    {OnlyLastAttack, Bare, EVENT_ACTION_SET_ONLY_LAST_MELEE_ATTACK, {one}},
    {LastAttackKnockBack, Bare, EVENT_ACTION_SET_LAST_MELEE_ATTACK_KNOCKBACK, {one}},

    // --- Critical hits
    {CriRateUp, Buff, EVENT_BUFF_CRITICAL_RATE_UP, {rate}, EVENT_STAT_CRITICAL_RATE_UP},
    {CriRateDown, Buff, EVENT_DEBUFF_CRITICAL_RATE_DOWN, {rate}, EVENT_STAT_CRITICAL_RATE_DOWN},
    {CriRateUpWithEnemyCountRatio, Buff, EVENT_STAT_CRITICAL_RATE_UP_WITH_ACTIVE_ENEMY_COUNT_RATIO, {rate}},
    {CriRateDownWithEnemyCountRatio, Buff, EVENT_STAT_CRITICAL_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO,
     {rate}},
    {CriDmgUp, Buff, EVENT_BUFF_CRITICAL_DMG_UP, {rate}, EVENT_STAT_CRITICAL_DMG_UP},
    {CriDmgDown, Buff, EVENT_DEBUFF_CRITICAL_DMG_DOWN, {rate}, EVENT_STAT_CRITICAL_DMG_DOWN},
    {CriResistUp, Buff, EVENT_BUFF_CRITICAL_RESIST_UP, {rate}, EVENT_STAT_CRITICAL_RESIST_UP},
    {CriResistDown, Buff, EVENT_DEBUFF_CRITICAL_RESIST_DOWN, {rate}, EVENT_STAT_CRITICAL_RESIST_DOWN},
    {CriDefUp, Buff, EVENT_BUFF_CRITICAL_DEF_UP, {rate}, EVENT_STAT_CRITICAL_DEF_UP},
    {CriDefDown, Buff, EVENT_DEBUFF_CRITICAL_DEF_DOWN, {rate}, EVENT_STAT_CRITICAL_DEF_DOWN},

    // --- Effects that end others
    {ClearDebuff, Buff, EVENT_BUFF_CLEAR_DEBUFF, {.longer = addedShare}},
    {RemoveDebuff, Buff, EVENT_BUFF_REMOVE_DEBUFF, {amount}},
    {RemoveDebuffAndIncapable, Buff, EVENT_BUFF_REMOVE_DEBUFF_AND_INCAPABLE, {amount}},
    {ClearBuff, Buff, EVENT_DEBUFF_CLEAR_BUFF, {.longer = addedShare}},
    {RemoveBuff, Buff, EVENT_DEBUFF_REMOVE_BUFF, {amount}},
    {IgnoreCriRate, Buff, EVENT_BUFF_IGNORE_CRI_RATE},

    // --- Life and skill points
    {DotDmg, Buff, EVENT_DEBUFF_DOT_DMG, {rate, second, third}},
    {BloodSucking, Buff, EVENT_BUFF_BLOODSUCKING, {rate}},
    {DotHeal, Buff, EVENT_BUFF_DOT_HEAL, {rate}},
    {Heal, Buff, EVENT_BUFF_HEAL, {rate}},
    {DotHealAbs, Buff, EVENT_BUFF_DOT_HEAL_ABS, {amount}},
    {HealAbs, Buff, EVENT_BUFF_HEAL_ABS, {amount}},
    {DotHealCostHP, Buff, EVENT_BUFF_DOT_HEAL_COST_HP, {rate}},
    {HealCostHP, Buff, EVENT_BUFF_HEAL_COST_HP, {rate}},
    {DotHealCostHPCondiHP, Buff, EVENT_BUFF_DOT_HEAL_COST_HP_CONDI, {rate, secondShare}},
    {AddSP, Buff, EVENT_BUFF_ADD_SP, {amount}},
    {AddSPPercentage, Buff, EVENT_BUFF_ADD_SP, {skillPoints}},
    {DecreaseSP, Buff, EVENT_DEBUFF_DECREASE_SP, {amount}},
    {DecreaseSPPercentage, Buff, EVENT_DEBUFF_DECREASE_SP, {skillPoints}},

    // --- Speed, damage, strength
    {SpeedUp, Buff, EVENT_BUFF_SPEED_UP, {rate}, EVENT_STAT_SPEED_UP},
    {SpeedDown, Buff, EVENT_DEBUFF_SPEED_DOWN, {.value = rate, .value3 = third}, EVENT_STAT_SPEED_DOWN},
    {SpeedDownToTarget, Buff, EVENT_DEBUFF_SPEED_DOWN_TO_TARGET, {firstShare, second, third}},
    {AtkPowerRateUpToShield, Buff, EVENT_BUFF_ATKPOWER_TO_SHIELD_RATE_UP, {rate},
     EVENT_STAT_ATKPOWER_TO_SHIELD_RATE_UP},
    {AtkPowerRateDownToShield, Buff, EVENT_DEBUFF_ATKPOWER_TO_SHIELD_RATE_DOWN, {rate},
     EVENT_STAT_ATKPOWER_TO_SHIELD_RATE_DOWN},
    {UltimateSkillAtkPowerRateUp, Buff, EVENT_BUFF_ULTIMATESKILL_ATKPOWER_RATE_UP, {rate},
     EVENT_STAT_ULTIMATESKILL_ATKPOWER_RATE_UP},
    {UltimateSkillAtkPowerRateDown, Buff, EVENT_DEBUFF_ULTIMATESKILL_ATKPOWER_RATE_DOWN, {rate},
     EVENT_STAT_ULTIMATESKILL_ATKPOWER_RATE_DOWN},
    {DmgRateDown, Buff, EVENT_BUFF_DMG_RATE_DOWN, {rate}, EVENT_STAT_DMG_RATE_DOWN},
    {DmgRateUpWithEnemyCountRatio, Buff, EVENT_STAT_DMG_RATE_UP_WITH_ACTIVE_ENEMY_COUNT_RATIO, {rateOrMore}},
    {DmgRateDownWithEnemyCountRatio, Buff, EVENT_STAT_DMG_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO,
     {rateOrMore}},
    {DmgRateDownWithAccumDamage, Buff, EVENT_BUFF_DMG_RATE_DOWN_WITH_ACCUM_DAMAGE, {rate}},
    {DmgRateDownByBuffCount, Buff, EVENT_NONE, {rate}, EVENT_STAT_DMG_RATE_DOWN_BY_BUFF_COUNT},
    {DmgRateUp, Buff, EVENT_DEBUFF_DMG_RATE_UP, {rate}, EVENT_STAT_DMG_RATE_UP},
    {AtkPowerRateUp, Buff, EVENT_BUFF_ATKPOWER_RATE_UP, {rate}, EVENT_STAT_ATKPOWER_RATE_UP},
    {AtkPowerRateUpOnce, Buff, EVENT_STAT_ATKPOWER_RATE_UP_ONCE, {rate}},
    {AtkPowerRateUpTimeInc, Buff, EVENT_BUFF_ATKPOWER_RATE_UP, {.value = secondShare, .duration = amount}},
    {AtkPowerRateUpByBuffCount, Buff, EVENT_NONE, {rate}, EVENT_STAT_ATKPOWER_RATE_UP_BY_BUFF_COUNT},
    {AtkPowerRateDown, Buff, EVENT_DEBUFF_ATKPOWER_RATE_DOWN, {rate}, EVENT_STAT_ATKPOWER_RATE_DOWN},
    {AtkPowerRateDownWithEnemyCountRatio, Buff, EVENT_STAT_ATKPOWER_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO,
     {rate}},
    {HealRateUp, Buff, EVENT_BUFF_HEAL_RATE_UP, {rate}, EVENT_STAT_HEAL_RATE_UP},
    {HealRateDown, Buff, EVENT_DEBUFF_HEAL_RATE_DOWN, {rate}, EVENT_STAT_HEAL_RATE_DOWN},
    {DotShieldDmg, Buff, EVENT_DEBUFF_DOT_SHIELD_DMG, {ofPower}},

    // --- Commands, projectiles and hits
    {CommandAction, Command, EVENT_ACTION_COMMAND_FROM_BATTLE_OPTION, {rate, secondShare, third}},
    {CommandActionCustom1, Command, EVENT_ACTION_COMMAND_FROM_BATTLE_OPTION,
     {.value = second, .duration = amount}},
    {FireProjectile, Shots, EVENT_ACTION_FIRE_PROJECTILE, {rate, second}},
    {FireProjectileRegardlessTargetCount, Shots, EVENT_ACTION_FIRE_PROJECTILE_REGARDLESS_TARGET_COUNT,
     {rate, second}},
    {FireProjectileRepeat, Shots, EVENT_ACTION_FIRE_PROJECTILE_REPEAT, {rate, second}},
    {Reflection, Buff, EVENT_BUFF_REFLECTION, {rate, second, third}, EVENT_ACTION_REFLECTION},
    {ReflectionAround, Buff, EVENT_BUFF_REFLECTION_AROUND, {rate, second, third},
     EVENT_ACTION_REFLECTION_AROUND},
    {RandomKnockback, Buff, EVENT_BUFF_RANDOM_KNOCKBACK, {amountAndShare}},
    {Attack, Hit, EVENT_ACTION_HIT_ATTACK, {rate, second, third}},
    {UpperAttack, Hit, EVENT_ACTION_HIT_UPPER_ATTACK, {.value = rate, .value3 = third}},
    {KnockBackAttack, Hit, EVENT_ACTION_HIT_KNOCKBACK_ATTACK, {.value = rate, .value3 = third}},
    {DownAttack, Hit, EVENT_ACTION_HIT_DOWN_ATTACK, {.value = rate, .value3 = third}},
    {StunAttack, Hit, EVENT_ACTION_HIT_STUN_ATTACK, {.value = rate, .value3 = third}},
    {GroggyAttack, Hit, EVENT_ACTION_HIT_GROGGY_ATTACK, {.value = rate, .value3 = third}},
    {AttackCritical, Hit, EVENT_ACTION_HIT_ATTACK_CRITICAL, {rate, second, third}},

    // --- Holding others, and what is sent to them again and again
    {HoldPosition, Buff, EVENT_DEBUFF_HOLD_POSITION, {.value2 = reach, .duration = amount}},
    {SendHoldPositionToTarget, Buff, EVENT_BUFF_HOLD_POSITION, {amount, reach, third}},
    {SendDotDmgToTarget, Buff, EVENT_BUFF_DOT_DMG_TO_TARGET, {rate, second, third}},
    {SendAttackToTarget, Buff, EVENT_BUFF_ATTACK_TO_TARGET, {rate, second, third}},

    {AddDropItemRate, Bare, EVENT_ITEM_DROP, {amount, second, third}},
    {AddDropItemCnt, Bare, EVENT_ITEM_DROP, {third, second, amount}},
    {SuperArmor, Buff, EVENT_BUFF_SUPER_ARMOR, {first}},
    {SuperArmorTimeInc, Buff, EVENT_BUFF_SUPER_ARMOR, {.value = second, .duration = amount}},
    {ConditionalSuperArmor, Buff, EVENT_BUFF_CONDITIONAL_SUPER_ARMOR, {first, second, third}},
    {IncreaseSuperArmorDurationBySkill, Buff, EVENT_BUFF_INCREASE_SUPER_ARMOR_BY_SKILL, {rate}},
    {AddAttack, Numbers, EVENT_ATTACK_ADD, {rate, second, third}},
    {ComboResetByHit, Bare, EVENT_COMBO_RESET_BY_HIT},
    {SkipEnemyAttack, Buff, EVENT_DEBUFF_SKIP_ATTACK,
     {.value2 = reach, .duration = amount, .longer = addedShare}},

    // --- Cool times, and how fast skill points come
    {DecreaseSupporterCoolTime, Bare, EVENT_SUPPORTER_COOL_TIME_DECREASE, {rate}},
    {DecreaseSupporterCoolTimeInRealTime, Bare, EVENT_SUPPORTER_COOL_TIME_DECREASE_IN_REAL_TIME, {rate}},
    {DecreaseSkillCoolTime, Bare, EVENT_SKILL_COOL_TIME_DECREASE, {rate}},
    {DecreaseActionSkillCoolTime, Numbers, EVENT_SKILL_ACTION_COOL_TIME_DECREASE, {rate}},
    {DecreaseActionSkillCoolTimeInRealTime, Numbers, EVENT_SKILL_ACTION_COOL_TIME_DECREASE_IN_REAL_TIME,
     {rate}},
    {DecreaseOneActionSkillCoolTimeSec, Numbers, EVENT_SKILL_ONE_ACTION_COOL_TIME_DECREASE_SEC,
     {amount, second}},
    {IncreaseSPRegenRate, Buff, EVENT_SP_REGEN_INC_RATE, {rate}},
    {IncreaseSPAddRate, Buff, EVENT_BUFF_SP_ADD_INC_RATE, {rate}, EVENT_STAT_SP_ADD_INC_RATE},
    {DecreaseSPAddRate, Buff, EVENT_DEBUFF_SP_ADD_DEC_RATE, {rate}, EVENT_STAT_SP_ADD_DEC_RATE},
    {IncreaseSPAddRateTimeInc, Buff, EVENT_BUFF_SP_ADD_INC_RATE,
     {.value = secondShare, .duration = amount}, EVENT_STAT_SP_ADD_INC_RATE},
    {DecreaseSPAddRateTimeInc, Buff, EVENT_DEBUFF_SP_ADD_DEC_RATE,
     {.value = secondShare, .duration = amount}, EVENT_STAT_SP_ADD_DEC_RATE},

    // --- Immunities, and how long effects last
    {ImmuneAttackAttr, Bare, EVENT_IMMUNE_ATKATTR, {first}},
    {ImmuneAtkPowerRateDown, Bare, EVENT_IMMUNE_ATKPOWER_RATE_DOWN},
    {ImmuneDmgRateUp, Bare, EVENT_IMMUNE_DMG_RATE_UP},
    {ImmuneSpeedDown, Bare, EVENT_IMMUNE_SPEED_DOWN},
    {DebuffTimeReduce, Buff, EVENT_BUFF_TIME_DEBUFF_REDUCE, {rate}, EVENT_STAT_TIME_DEBUFF_REDUCE},
    {DebuffTimePromote, Buff, EVENT_DEBUFF_TIME_DEBUFF_PROMOTE, {rate}, EVENT_STAT_TIME_DEBUFF_PROMOTE},

    // --- One of a kind
    {SetAddAction, Numbers, EVENT_SET_ADD_ACTION, {rate, second, third}},
    {MovementInverse, Buff, EVENT_DEBUFF_MOVEMENT_INVERSE, {.longer = addedShare}},
    {AddMaxHp, Buff, EVENT_BUFF_ADD_MAX_HP, {rate}},
    {Freeze, Buff, EVENT_DEBUFF_FREEZE, {less}},
    {UseCloneAttack2, Buff, EVENT_BUFF_COMMAND_CLONE_ATTACK02, {first, second, thirdShare}},
    {Marking, Buff, EVENT_DEBUFF_MARKING, {rate, second, thirdShare}},
    {AttackUsingAccumDamage, Buff, EVENT_ATTACK_USING_ACCUM_DAMAGE},
    {HoldSupprterSkillCoolTime, Buff, EVENT_DEBUFF_HOLD_SUPPORTER_SKILL_COOLTIME,
     {.value2 = reach, .duration = amount}},
    {AddBuffDebuffDuration, Buff, EVENT_BUFF_ADD_BUFF_DEBUFF_DURATION, {first, second, third},
     EVENT_STAT_ADD_BUFF_DEBUFF_DURATION},
    {IncreaseSummonsAttackPower, Bare, EVENT_SUMMONS_ATTACK_POWER_INCREASE, {rate}},
    {Blackhole, Buff, EVENT_BLACKHOLE, {first}},
    {Hide, Buff, EVENT_HIDE, {first, second}},
    {SummonPlayerMinion, Buff, EVENT_SUMMON_PLAYER_MINION, {.value = second, .duration = amount}},
    {ResetActionSkillCoolTimeByUseSP, Numbers, EVENT_SKILL_RESET_ACTION_COOL_TIME_BY_USE_SP,
     {amount, second}},
    {BreakShieldImmediate, Bare, EVENT_DEBUFF_BREAK_SHIELD},
};
// clang-format on

constexpr bool areInOrder() {
  // Runs while compiling. A row inserted, swapped or left out in the middle shifts the places
  // after it, and the first that doesn't match ends the check.
  for (size_t i = 0; i < std::size(kFunctions); ++i)
    if (toNumber(kFunctions[i].type) != static_cast<int32_t>(i)) return false;
  // The loop alone would accept a table whose last rows are missing, as those that remain are
  // still in order. This ties the length to the last function, so a function added behind it has
  // to be named here in its place.
  return std::size(kFunctions) == toNumber(BreakShieldImmediate) + 1;
}
static_assert(areInOrder(), "they are found by their numbers");

// Effects without a time of their own change stats for good; one that comes back again and again can't.
// Whoever is hit reflects that one hit.
bool sendsOther(const sBattleOptionData& entry) {
  using enum eBOTimingType;
  const eBOTimingType timing = entry.timingType;
  // For most functions these timings choose the other event even when the row gives a duration:
  // SpeedUp at GameStart with 5 seconds still sends EVENT_STAT_SPEED_UP. At another timing, the
  // same row sends EVENT_BUFF_SPEED_UP.
  const bool isLasting = timing == GameStart || timing == MaxSP || timing == MissionStart;
  // The cases differ in what they look at. Reflection goes by timing alone, and
  // AddBuffDebuffDuration stays a buff even with a duration of 0 unless the timing is a lasting
  // one. AtkPowerRateUp with repeat set stays a buff at any timing and duration. The duration must
  // be final before this is asked, because 0 decides in the other cases.
  switch (entry.funcType) {
    case Reflection:
    case ReflectionAround: return timing == OnHit;
    case AddBuffDebuffDuration: return isLasting;
    case AtkPowerRateUp:
    case AtkPowerRateUpByBuffCount: return !entry.repeat && (isLasting || entry.duration == 0);
    default: return isLasting || entry.duration == 0;
  }
}

// --- What some functions make beforehand

constexpr float kAsManyAsEnemies = -1;

// Fills the event up to the wanted number of projectiles. It is called when the event is prepared
// and may be called again later; what is already in the list counts, so a second call adds just
// what is missing.
void loadShots(ProjectileEvent& evt, sBattleOptionData& entry) {
  const World* world = World::Instance();
  // While there is no world, no enemy manager or no count above 0, value2 stays -1. The loop below
  // then creates nothing and the marker is still there for a later call. Once replaced by a count,
  // it doesn't follow later changes of that count.
  if (entry.value2 == kAsManyAsEnemies && world && world->EnemyMgr &&
      world->EnemyMgr->maxMonsterCountInSpawnGroup > 0)
    entry.value2 = static_cast<float>(world->EnemyMgr->maxMonsterCountInSpawnGroup);
  // Repeated here because a later call comes after PrepareOptionEvent has copied the values; the
  // event would otherwise keep -1.
  evt.value2 = entry.value2;
  while (std::ssize(evt.ListProjectile) < toInt(entry.value2)) {
    Projectile* shot = GameSupport::CreateProjectile("Projectile/" + entry.projectileName);
    // The list doesn't grow without a projectile, so going on would loop forever. The event keeps
    // those it got so far, and value2 still tells the wanted number.
    if (!shot) return;
    evt.ListProjectile.push_back(shot);
  }
}

// Creates the minions at once, while the event is being prepared and not when it fires. Preparing
// the same set a second time would therefore create them again.
void createMinions(sBattleOptionData& entry, const OptionOrigin& from) {
  for (const int32_t id : Utility::SplitToInts(from.set.MinionIds)) {
    entry.MinionIds.push_back(id);
    GameSupport::CreatePlayerMinion(id, from.owner);
  }
}

// --- Events

std::shared_ptr<BaseEvent> makeEvent(Sends sends, const std::shared_ptr<sBattleOptionData>& entry,
                                     const OptionOrigin& from) {
  // Buff, Command, Hit, Shots and Numbers hand the entry to their event; Bare leaves the switch
  // and gets an event without one. The entry's values and duration must be set by now, as they are
  // copied or used here.
  switch (sends) {
    case Buff: {
      auto buff = std::make_shared<BuffEvent>(entry);
      buff->id = entry->battleOptionSetId;
      // A copy: the event's time can be lengthened afterwards without touching the entry's.
      buff->duration = entry->duration;
      buff->tick = entry->tick;
      buff->effId = entry->effId1;
      buff->effId2 = entry->effId2;
      buff->buffIconType = static_cast<eBuffIconType>(from.option.BOBuffIconType);
      return buff;
    }
    case Command:
    case Hit: {
      auto action = std::make_shared<ActionEvent>(entry);
      // The command isn't in the option's row. It comes with the origin, so the caller must know
      // it before preparing a Command or a Hit.
      action->ActionCommand = from.command;
      action->EffId = entry->effId1;
      return action;
    }
    case Shots: {
      auto shots = std::make_shared<ProjectileEvent>(entry);
      shots->Duration = entry->duration;
      shots->Tick = entry->tick;
      // Needs value2, which holds the number of shots, and may replace it in the entry.
      loadShots(*shots, *entry);
      return shots;
    }
    case Numbers: return std::make_shared<BaseEvent>(entry);
    case Bare: break;
  }
  return std::make_shared<BaseEvent>();
}

eEventSubject subjectOf(eBOTargetType target) {
  using enum eEventSubject;
  // Indexed by the number of the target type, so the order must be that of eBOTargetType. Unlike
  // kFunctions nothing checks this while compiling: a new target type needs its subject at the
  // same place. The last one joins two subjects as flags.
  constexpr eEventSubject kSubjects[] = {None,
                                         ActiveEnemies,
                                         ActiveEnemiesInRange,
                                         HitTargetList,
                                         HitTargetDie,
                                         OnHitTargetDie,
                                         OnHitActionEnemies,
                                         Player,
                                         MainTarget,
                                         Self,
                                         Action,
                                         Caster,
                                         PlayerSummons,
                                         ActiveEnemies | Player};
  return kSubjects[toNumber(target)];
}

// Lets a row leave a formula out: a null one counts as 0 instead of being called.
float take(Formula formula, const Given& given) { return formula ? formula(given) : 0; }

}  // namespace

// The caller fills in the entry beforehand: function, timing, repeat, duration, tick, effects, set
// id, targetValue and the projectile's name. Values and duration are then worked out here and
// written back to it, so that entry and event start from the same numbers.
std::shared_ptr<BaseEvent> PrepareOptionEvent(const std::shared_ptr<sBattleOptionData>& entry,
                                              const OptionOrigin& from) {
  const Function& function = kFunctions[toNumber(entry->funcType)];
  const Given given{from, *entry};
  // The formulas read the row and not each other's results, so the order of these three is free.
  // They must all come before makeEvent, which needs value2 for shots.
  entry->value = take(function.values.value, given);
  entry->value2 = take(function.values.value2, given);
  entry->value3 = take(function.values.value3, given);
  // Replaces the duration the entry came with. It has to happen before the next line, before
  // makeEvent copies it and before sendsOther tests it for 0.
  if (function.values.duration) entry->duration = function.values.duration(given);
  // Keeps the time as the tables give it, without what a longer formula adds to the event below.
  entry->originalDuration = entry->duration;
  if (entry->funcType == SummonPlayerMinion) createMinions(*entry, from);

  const auto evt = makeEvent(function.sends, entry, from);
  // A plain pointer that doesn't keep the event alive. Whoever receives the returned event has to
  // hold it for as long as the entry's evt is used, as LoadOptionShots does.
  entry->evt = evt.get();
  evt->eventType = function.event;
  // Chosen once, from the timing, repeat and duration as they are now. A duration changed later
  // doesn't switch the event between buff and stat.
  if (function.otherwise != EVENT_NONE && sendsOther(*entry)) evt->eventType = function.otherwise;
  // The target is a text in the row and is looked up here. The function None keeps the subject its
  // event was created with.
  if (entry->funcType != None)
    evt->eventSubject = subjectOf(Utility::GetEnumByString<eBOTargetType>(from.option.BOTarType));
  evt->sender = from.owner;
  // A hit carries the second value, and its rate stays in the entry. Attack thus sends the row's
  // second number, while UpperAttack, which has no formula for value2, sends 0.
  evt->value = function.sends == Hit ? entry->value2 : entry->value;
  if (function.sends == Command || function.sends == Hit) return evt;  // those read the rest of the option
  // Read from the entry after makeEvent, since loading shots may have put the number of enemies in
  // place of -1.
  evt->value2 = entry->value2;
  evt->value3 = entry->value3;
  // Lengthens the event alone. ClearDebuff with 5 seconds and an increment of 50 at level 3 gets
  // an event of 6 seconds, while the entry's duration and originalDuration stay 5.
  if (auto* buff = dynamic_cast<BuffEvent*>(evt.get())) buff->duration += take(function.values.longer, given);
  return evt;
}

// Tells how long a set's effect lasts at level 1, without a unit, an event, projectiles or
// minions. There is no result when the function doesn't send a buff or FindBuffKind doesn't know
// its event; a result of 0 is different and means an effect without a time of its own. What a
// longer formula would add is not included.
std::optional<float> EffectDuration(const sheets::BattleOptionSet::Param& set,
                                    const sheets::BattleOption::Param& option) {
  // Holds just what sendsOther and the duration formulas look at; the other fields keep their
  // defaults.
  sBattleOptionData entry;
  entry.funcType = enumValue(option.BOFuncType, None);
  entry.timingType = enumValue(option.CheckTimingType, eBOTimingType::None);
  entry.repeat = option.Repeat != 0;
  entry.duration = set.BOBuffDurTime;
  const Function& function = kFunctions[toNumber(entry.funcType)];
  // The null owner is fine as long as duration formulas don't need one. Those in the table all use
  // amount, which reads the row and the level; one that reads the owner or targetValue would find
  // nothing here.
  const OptionOrigin from{set, option, 1, nullptr, eActionCommand::None};
  // As in PrepareOptionEvent, this comes before sendsOther, which has to see the final duration.
  if (function.values.duration) entry.duration = function.values.duration({from, entry});
  const bool isOther = function.otherwise != EVENT_NONE && sendsOther(entry);
  // Looks up the event that would really be sent, as the buff and the stat form of a function have
  // different types.
  if (function.sends != Buff || !FindBuffKind(isOther ? function.otherwise : function.event))
    return std::nullopt;
  return entry.duration;
}

// For shots whose number wasn't known when the event was prepared. An entry without an event, or
// with one of another kind, is left alone because the cast gives null, so it can be called for any
// entry whose event still exists.
void LoadOptionShots(sBattleOptionData& entry) {
  if (auto* shots = dynamic_cast<ProjectileEvent*>(entry.evt)) loadShots(*shots, entry);
}
