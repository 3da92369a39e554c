/*
 * Takes the battle events sent to a unit and turns them into actions, buffs, hits or changes of
 * stats. OnEvent is the way in: it drops what the unit refuses, then picks a handler by the range
 * in which the event type lies, and falls back on the table of stat changes. Lasting effects are
 * kept in unitBuffStats and cmptBuffDebuff, and EndBattleOption removes a set from both. A result
 * of true means the event is settled, which includes refused ones; some buff events act and still
 * return false. The last part swaps the glowing effects on the weapons.
 */
#include "assets/effects/EffectManager.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/Unit.h"
#include "battle/unit/option_attacks.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/World.h"
#include "engine/math/random.h"

using enum eEventType;

namespace {

// --- Changes of stats

struct StatChange {
  NESTED_ENUM(By, int32_t, Value = 0, Once = 1, Enemies = 2, Buffs = 3)  // what scales it, or ends it
  eEventType type;
  UnitBuffStats::eBuffStatType stat;
  UnitBuffStats::eIncreaseType direction;
  By by = By::Value;
};

using enum UnitBuffStats::eBuffStatType;
constexpr auto kUp = UnitBuffStats::eIncreaseType::Increase;
constexpr auto kDown = UnitBuffStats::eIncreaseType::Decrease;

// Resistance and defence against critical hits act on the attacker's numbers: more of them means less there.
constexpr StatChange kStatChanges[] = {
    {EVENT_STAT_CRITICAL_RATE_UP, CriticalRate, kUp},
    {EVENT_STAT_CRITICAL_RATE_DOWN, CriticalRate, kDown},
    {EVENT_STAT_CRITICAL_RATE_UP_WITH_ACTIVE_ENEMY_COUNT_RATIO, CriticalRate, kUp, StatChange::By::Enemies},
    {EVENT_STAT_CRITICAL_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO, CriticalRate, kDown,
     StatChange::By::Enemies},
    {EVENT_STAT_CRITICAL_DMG_UP, CriticalDmg, kUp},
    {EVENT_STAT_CRITICAL_DMG_DOWN, CriticalDmg, kDown},
    {EVENT_STAT_CRITICAL_RESIST_UP, CriticalResist, kDown},
    {EVENT_STAT_CRITICAL_RESIST_DOWN, CriticalResist, kUp},
    {EVENT_STAT_CRITICAL_DEF_UP, CriticalDef, kDown},
    {EVENT_STAT_CRITICAL_DEF_DOWN, CriticalDef, kUp},
    {EVENT_STAT_SPEED_UP, Speed, kUp},
    {EVENT_STAT_SPEED_DOWN, Speed, kDown},
    {EVENT_STAT_ATKPOWER_TO_SHIELD_RATE_UP, AttackPowerToShield, kUp},
    {EVENT_STAT_ATKPOWER_TO_SHIELD_RATE_DOWN, AttackPowerToShield, kDown},
    {EVENT_STAT_ULTIMATESKILL_ATKPOWER_RATE_UP, UltimateSkillAtkPower, kUp},
    {EVENT_STAT_ULTIMATESKILL_ATKPOWER_RATE_DOWN, UltimateSkillAtkPower, kDown},
    {EVENT_STAT_DMG_RATE_UP, Damage, kUp},
    {EVENT_STAT_DMG_RATE_DOWN, Damage, kDown},
    {EVENT_STAT_DMG_RATE_UP_WITH_ACTIVE_ENEMY_COUNT_RATIO, Damage, kUp, StatChange::By::Enemies},
    {EVENT_STAT_DMG_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO, Damage, kDown, StatChange::By::Enemies},
    {EVENT_STAT_DMG_RATE_DOWN_BY_BUFF_COUNT, Damage, kDown, StatChange::By::Buffs},
    {EVENT_STAT_ATKPOWER_RATE_UP, AttackPower, kUp},
    {EVENT_STAT_ATKPOWER_RATE_UP_ONCE, AttackPower, kUp, StatChange::By::Once},
    {EVENT_STAT_ATKPOWER_RATE_UP_BY_BUFF_COUNT, AttackPower, kUp, StatChange::By::Buffs},
    {EVENT_STAT_ATKPOWER_RATE_DOWN, AttackPower, kDown},
    {EVENT_STAT_ATKPOWER_RATE_DOWN_WITH_ACTIVE_ENEMY_COUNT_RATIO, AttackPower, kDown,
     StatChange::By::Enemies},
    {EVENT_STAT_HEAL_RATE_UP, Heal, kUp},
    {EVENT_STAT_HEAL_RATE_DOWN, Heal, kDown},
    {EVENT_STAT_TIME_DEBUFF_REDUCE, DebuffDurTime, kUp},
    {EVENT_STAT_TIME_DEBUFF_PROMOTE, DebuffDurTime, kDown},
    {EVENT_STAT_SP_ADD_INC_RATE, AddSPRate, kUp},
    {EVENT_STAT_SP_ADD_DEC_RATE, AddSPRate, kDown},
};

// Tells whether the table knows the event type, not whether something changed: a known type
// returns true even if the event is no BuffEvent or the unit keeps no stat changes.
bool changeStat(Unit& unit, const BaseEvent& evt) {
  // Each event type stands in the table once, so the first match is the right one.
  const auto* change = std::find_if(std::begin(kStatChanges), std::end(kStatChanges),
                                    [&](const StatChange& c) { return c.type == evt.eventType; });
  if (change == std::end(kStatChanges)) return false;
  const auto* buff = dynamic_cast<const BuffEvent*>(&evt);
  if (!buff || !unit.unitBuffStats) return true;
  using enum StatChange::By;
  // At most one of the three flags is true, since a row has a single By. A row with By::Buffs
  // passes false, false, true, and a plain Value row passes false three times.
  unit.unitBuffStats->AddBuffStatAndStack(*buff, change->stat, change->direction, change->by == Once,
                                          change->by == Enemies, change->by == Buffs);
  // Speed is applied to the unit right away. Stats such as attack power or critical rate are
  // instead asked for when a hit is reckoned in CalcDamage.
  if (change->stat == Speed) unit.SetSpeedRateByCalcBuff(evt.battleOptionData->toExecuteType, true, true);
  return true;
}

// --- Buffs and debuffs

void addDuration(Unit& unit, const BuffEvent& evt) {
  // Relies on OnEvent having filled in the option data, and on OnBuffEvent having checked
  // cmptBuffDebuff.
  const sBattleOptionData& option = *evt.battleOptionData;
  const int32_t buffType = toInt(evt.value2);
  // The condition is tested here unless the option has none or its timing is GameStart, in which
  // case the duration is added at once.
  if (option.preConditionType != eBOConditionType::None && option.timingType != eBOTimingType::GameStart) {
    const Unit *owner = &unit, *other = evt.sender;
    // For a debuff the roles turn round: the sender counts as the owner of the option and this
    // unit as the other side.
    if (buffType == toNumber(eBuffDebuffType::Debuff)) std::swap(owner, other);
    if (!GameSupport::IsBOConditionCheck(option.preConditionType, owner, other, option.CheckActionTableId,
                                         option.IsProjectile))
      return;
  }
  unit.cmptBuffDebuff->AddDebuffDuration(buffType, toInt(evt.value3), evt.value);
}

// Both ends belong to the range. It compares the numeric values of eEventType, so a new type must
// be placed in the right stretch of that enum to reach its handler.
constexpr bool within(eEventType type, eEventType first, eEventType last) {
  return type >= first && type <= last;
}

bool isRefused(const Unit& unit, const BaseEvent& evt) {
  const auto& immune = unit.ListImmuneDebuffType;
  if (!unit.IsActivate()) return true;
  // EVENT_NONE is let through even if it should stand in the list.
  if (evt.eventType != EVENT_NONE && std::find(immune.begin(), immune.end(), evt.eventType) != immune.end())
    return true;
  const sBattleOptionData& option = *evt.battleOptionData;
  // An option with this condition is meant for one character, whose table id is in targetValue;
  // other units refuse it.
  if (option.preConditionType == eBOConditionType::Character && unit.tableId != toInt(option.targetValue))
    return true;
  // Invincibility turns away debuffs but lets buffs in, and debuffs with the OnStartAddAction
  // timing still get through.
  return unit.CurrentSuperArmor == Unit::eSuperArmor::Invincible &&
         option.timingType != eBOTimingType::OnStartAddAction &&
         option.buffDebuffType == eBuffDebuffType::Debuff;
}

}  // namespace

bool Unit::OnEvent(BaseEvent& evt) {
  // An event may come without option data. An empty record takes its place, so the handlers below
  // can read it without a check.
  if (!evt.battleOptionData) evt.battleOptionData = std::make_shared<sBattleOptionData>();
  // A refused event counts as settled, so the caller sees no difference between it and one that
  // took effect.
  if (isRefused(*this, evt)) return true;
  // A type in this range does not go on to the stat table, even when OnActionEvent returns false.
  // The same holds for the buff range below.
  if (within(evt.eventType, EVENT_ACTION_COMMAND_FROM_BATTLE_OPTION,
             EVENT_SKILL_RESET_ACTION_COOL_TIME_BY_USE_SP))
    return OnActionEvent(evt);
  if (within(evt.eventType, EVENT_BUFF_SPEED_UP, EVENT_IMMUNE_SPEED_DOWN)) return OnBuffEvent(evt);
  return changeStat(*this, evt);
}

bool Unit::OnActionEvent(BaseEvent& evt) {
  switch (evt.eventType) {
    case EVENT_ACTION_COMMAND_FROM_BATTLE_OPTION:
      if (const auto* action = dynamic_cast<const ActionEvent*>(&evt))
        CommandAction(action->ActionCommand, std::make_shared<ActionParamFromBO>(evt.battleOptionData));
      return true;
    case EVENT_ACTION_FIRE_PROJECTILE:
    case EVENT_ACTION_FIRE_PROJECTILE_REGARDLESS_TARGET_COUNT:
      if (const auto* shots = dynamic_cast<const ProjectileEvent*>(&evt))
        optionAttacks::fire(*this, *shots,
                            evt.eventType == EVENT_ACTION_FIRE_PROJECTILE_REGARDLESS_TARGET_COUNT);
      return true;
    case EVENT_ACTION_FIRE_PROJECTILE_REPEAT:
      if (auto* shots = dynamic_cast<ProjectileEvent*>(&evt)) {
        // One repeated volley runs at a time, so a new event replaces the one still firing.
        mCrUpdateFirePjt_.stop();
        // The routine goes on after this call, hence the shared event instead of a reference.
        mCrUpdateFirePjt_ = start(optionAttacks::fireRepeatedly(this, shared(*shots)));
      }
      return true;
    case EVENT_ACTION_HIT_ATTACK:
    case EVENT_ACTION_HIT_UPPER_ATTACK:
    case EVENT_ACTION_HIT_KNOCKBACK_ATTACK:
    case EVENT_ACTION_HIT_DOWN_ATTACK:
    case EVENT_ACTION_HIT_STUN_ATTACK:
    case EVENT_ACTION_HIT_GROGGY_ATTACK:
    case EVENT_ACTION_HIT_ATTACK_CRITICAL: optionAttacks::takeHit(*this, evt); return true;
    case EVENT_ACTION_REFLECTION:
    case EVENT_ACTION_REFLECTION_AROUND: optionAttacks::reflect(*this, evt); return true;
    case EVENT_ATTACK_USING_ACCUM_DAMAGE: optionAttacks::takeAccumulatedDamage(*this, evt); return true;
    case EVENT_ITEM_DROP:
      if (World::Instance() && random::below(0, 100) <= toInt(evt.value))
        DropItemMgr::Instance()->DropItemBySkill(this, toInt(evt.value2), toInt(evt.value3));
      return true;
    case EVENT_SET_ADD_ACTION: optionAttacks::addToSkill(*this, evt); return true;
    // These lie in the action range but last for a while, so they are handed to cmptBuffDebuff
    // like the buffs. A unit without one takes them as settled and does nothing.
    case EVENT_SP_REGEN_INC_RATE:
    case EVENT_BLACKHOLE:
    case EVENT_HIDE:
    case EVENT_SUMMON_PLAYER_MINION:
      if (auto* buff = dynamic_cast<BuffEvent*>(&evt); buff && cmptBuffDebuff)
        cmptBuffDebuff->Execute(shared(*buff));
      return true;
    default: return false;
  }
}

bool Unit::OnBuffEvent(BaseEvent& evt) {
  const eToExecuteType toExecuteType = evt.battleOptionData->toExecuteType;
  // An immunity covers two event types, the debuff and the matching stat change, because isRefused
  // compares exact types. Adding the same pair twice changes nothing in its answer.
  const auto makeImmune = [this](eEventType debuff, eEventType stat) {
    ListImmuneDebuffType.insert(ListImmuneDebuffType.end(), {debuff, stat});
    return true;
  };
  // The cases of this first switch work without cmptBuffDebuff; those after the check further down
  // need it.
  switch (evt.eventType) {
    // Nothing is done for these three here, and false tells the caller so.
    case EVENT_BUFF_ADD_SP:
    case EVENT_BUFF_INCREASE_SUPER_ARMOR_BY_SKILL:
    case EVENT_BUFF_ADD_MAX_HP: return false;
    // CalcDamage multiplies the critical chance by this factor. At 0 the product cannot exceed a
    // roll of 0 or more, so the unit's hits are critical only when decideCritical says so.
    case EVENT_BUFF_IGNORE_CRI_RATE: fixCriticalRate = 0; return false;
    case EVENT_IMMUNE_ATKATTR:
      // Kept apart from the immune debuffs: IsBlocked compares this list with the attribute of a
      // hit, while isRefused does not read it.
      ListImmuneAtkAttr.push_back(static_cast<EAttackAttr>(toInt(evt.value)));
      return true;
    case EVENT_IMMUNE_ATKPOWER_RATE_DOWN:
      return makeImmune(EVENT_DEBUFF_ATKPOWER_RATE_DOWN, EVENT_STAT_ATKPOWER_RATE_DOWN);
    case EVENT_IMMUNE_DMG_RATE_UP: return makeImmune(EVENT_DEBUFF_DMG_RATE_UP, EVENT_STAT_DMG_RATE_UP);
    case EVENT_IMMUNE_SPEED_DOWN: return makeImmune(EVENT_DEBUFF_SPEED_DOWN, EVENT_STAT_SPEED_DOWN);
    default: break;
  }
  // This range ends earlier than the one in OnEvent, so a type beyond it that has no case above is
  // returned as not settled.
  if (!within(evt.eventType, EVENT_BUFF_SPEED_UP, EVENT_DEBUFF_HOLD_SUPPORTER_SKILL_COOLTIME)) return false;
  if (!cmptBuffDebuff) return true;

  // Null if the event is of another class. The cases that need just its values work all the same,
  // while the others test it first.
  auto* buff = dynamic_cast<BuffEvent*>(&evt);
  const bool hasShield = maxShield > 0 && curShield > 0;
  switch (evt.eventType) {
    case EVENT_BUFF_HEAL: AddHpPercentage(toExecuteType, evt.value); return true;
    case EVENT_BUFF_HEAL_ABS: AddHp(toExecuteType, evt.value); return true;
    case EVENT_BUFF_HEAL_COST_HP:
      // A unit with no life left gets nothing from this kind of healing.
      if (curHp > 0) AddHpPerCost(toExecuteType, evt.value);
      return true;
    case EVENT_BUFF_CLEAR_DEBUFF: cmptBuffDebuff->ClearAllDebuff(); return true;
    // The debuff is removed and the result is still false, unlike for EVENT_BUFF_CLEAR_DEBUFF; the
    // caller can tell the two apart.
    case EVENT_BUFF_REMOVE_DEBUFF: cmptBuffDebuff->RemoveDebuff(toInt(evt.value), false); return false;
    case EVENT_BUFF_REMOVE_DEBUFF_AND_INCAPABLE:
      cmptBuffDebuff->RemoveDebuff(toInt(evt.value), true);
      return false;
    case EVENT_BUFF_ADD_BUFF_DEBUFF_DURATION:
      if (buff) addDuration(*this, *buff);
      return true;
    case EVENT_DEBUFF_DOT_SHIELD_DMG:
      // This one needs a shield to eat away at. Without one the event is dropped but counts as
      // settled.
      if (buff && hasShield) cmptBuffDebuff->Execute(shared(*buff), {this, &Unit::EndDotShieldDmg});
      return true;
    case EVENT_DEBUFF_BREAK_SHIELD:
      // With no shield left there is nothing to break, so the gauge stays as it is and no stun
      // follows.
      if (!hasShield) return true;
      BreakShield();
      UpdateShieldGauge();
      StunAfterShieldBreak();
      return true;
    case EVENT_DEBUFF_CLEAR_BUFF: cmptBuffDebuff->ClearAllBuff(); return true;
    case EVENT_DEBUFF_REMOVE_BUFF: cmptBuffDebuff->RemoveBuff(toInt(evt.value), evt.value2 > 0); return false;
    default:
      // What has no case of its own is a lasting effect for cmptBuffDebuff, which receives the
      // shared event rather than a copy.
      if (buff) cmptBuffDebuff->Execute(shared(*buff));
      return true;
  }
}

void Unit::EndBattleOption(int32_t battleOptionSetId) {
  // One option set can have left traces in both places, and either may be missing on a unit.
  if (unitBuffStats) unitBuffStats->RemoveBuffStat(battleOptionSetId);
  if (cmptBuffDebuff) cmptBuffDebuff->RemoveExecute(battleOptionSetId, false, false);
}

bool Unit::HasBuff() const { return cmptBuffDebuff && cmptBuffDebuff->HasBuff(); }
bool Unit::HasDebuff() const { return cmptBuffDebuff && cmptBuffDebuff->HasDebuff(); }
bool Unit::HasBuffIcon(eBuffIconType bufficon) const {
  return cmptBuffDebuff && cmptBuffDebuff->HasBuffIcon(bufficon);
}

float Unit::GetDebuffTimeReduceValue(eToExecuteType toExecuteType) const {
  if (!unitBuffStats) return 0;
  // The unit is its own target in this question. The cast is needed because the record takes a
  // target that is not const.
  const UnitBuffStats::Use use{.toExecuteType = toExecuteType, .target = const_cast<Unit*>(this)};
  // The base is 0 and the result is capped at 1, so 1.3 becomes 1. There is no lower bound:
  // EVENT_STAT_TIME_DEBUFF_PROMOTE works downwards, and a negative value is returned as it is.
  return std::min(1.0f, unitBuffStats->Calc(use, DebuffDurTime, 0));
}

// --- The glow of its weapons

static std::vector<AttachObject*> weaponsOf(const Unit& unit) {
  // Holds at most two entries, the right hand first. Without a costume unit it stays empty, and
  // the loops of the callers do nothing.
  std::vector<AttachObject*> weapons;
  for (const auto hand : {AttachObject::eTYPE::WEAPON_R, AttachObject::eTYPE::WEAPON_L})
    if (AttachObject* weapon = unit.costumeUnit ? unit.costumeUnit->GetAttachObject(hand) : nullptr)
      weapons.push_back(weapon);
  return weapons;
}

static void changeGlow(AttachObject& weapon, int32_t effectId) {
  constexpr auto kKind = EffectManager::eType::Common;
  // The same effect is left running instead of being started again. Going from 12 to 15 stops 12
  // and plays 15, and going from 12 to 0 just stops it.
  if (weapon.attachedEffId == effectId) return;
  if (weapon.attachedEffId > 0)
    EffectManager::Instance()->StopEffImmediate(weapon.attachedEffId, kKind, nullptr);
  // Set after the old effect is stopped, because stopping needs the old id.
  weapon.attachedEffId = effectId;
  if (effectId > 0) EffectManager::Instance()->Play(weapon.object(), effectId, kKind);
}

// Changes the glow alone; the attack power is not touched here. An event without an effect leaves
// the present glow as it is.
void Unit::SetAtkPowerUpRate(const BuffEvent& evt) {
  if (evt.effId <= 0) return;
  for (AttachObject* weapon : weaponsOf(*this)) changeGlow(*weapon, evt.effId);
}
// An id of 0 stands for no glow.
void Unit::ClearAtkPowerUpRate() {
  for (AttachObject* weapon : weaponsOf(*this)) changeGlow(*weapon, 0);
}
