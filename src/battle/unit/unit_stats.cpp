/*
 * Works out how weapon options, passive skills and buffs change a number such as attack power,
 * damage or critical rate. Unit2ndStatsTable applies options in thousandths, picked by the
 * opponent or the kind of attack. UnitBuffStats turns battle options into entries known by id,
 * which may stack; Calc then runs the entries through CalcBuffStat, where Counts decides which of
 * them apply. Calc is more than a query: it may roll chances, use up one-time entries and add to
 * the owner's marking.
 */
#include "battle/unit/unit_stats.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_conditions.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/player/Player.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

// --- Options of weapons and passive skills

using Subject = Unit2ndStatsTable::eSubjectType;

// Whether an option counts for a fight against that one.
static bool isAgainst(Subject subject, const Unit* other) {
  if (!other) return false;
  switch (subject) {
    case Subject::Player: return dynamic_cast<const Player*>(other) != nullptr;
    case Subject::AllMob: return true;
    case Subject::NormalMob: return other->grade == Unit::eGrade::Normal;
    case Subject::EpicMob: return other->grade == Unit::eGrade::Epic;
    case Subject::BossMob: return other->grade == Unit::eGrade::Boss;
    case Subject::HumanMob: return other->monType == Unit::eMonType::Human;
    case Subject::MachineMob: return other->monType == Unit::eMonType::Machine;
    case Subject::DevilMob: return other->monType == Unit::eMonType::Devil;
    default: return false;
  }
}

// Whether it counts for what the attacker does right now.
static bool isForAttack(Subject subject, const Unit* attacker) {
  if (!attacker) return false;
  const sAniEvent* attack = attacker->onAtkAniEvt.get();
  const ActionBase* action = attacker->actionSystem ? attacker->actionSystem->peek() : nullptr;
  // Ground and air attacks share the same behaviour, and isGrounded tells them apart. Charge and
  // rush attacks are known by the current action instead of the animation event.
  const bool isPlain = attack && attack->behaviour == eBehaviour::Attack;
  switch (subject) {
    case Subject::NormalAtk: return isPlain && attacker->isGrounded;
    case Subject::AirAtk: return isPlain && !attacker->isGrounded;
    case Subject::UpperAtk: return attack && attack->behaviour == eBehaviour::UpperAttack;
    case Subject::ChargeAtk: return action && action->actionCommand == eActionCommand::ChargingAttack;
    case Subject::RushAtk: return action && action->actionCommand == eActionCommand::RushAttack;
    // Subjects that describe an opponent end here, since isAgainst deals with them.
    default: return false;
  }
}

// A value of 250 takes a quarter: of 200 it gives 50.
static float inThousandths(float of, int32_t value) { return of * static_cast<float>(value) / 1000; }

void Unit2ndStatsTable::AddStat(eAddType addType, eSubjectType subjectType, eIncreaseType increaseType,
                                int32_t value) {
  // Equal options are not merged; each one added counts on its own.
  listStats.push_back({addType, subjectType, increaseType, value});
}

void Unit2ndStatsTable::RemoveStatByAddType(eAddType addType) {
  std::erase_if(listStats, [&](const sOption& option) { return option.AddType == addType; });
}

std::vector<Unit2ndStatsTable::sOption> Unit2ndStatsTable::FindStat(eSubjectType subjectType,
                                                                    eIncreaseType increaseType) const {
  std::vector<sOption> found;
  for (const sOption& option : listStats)
    if (option.subjectType == subjectType && option.increaseType == increaseType) found.push_back(option);
  return found;
}

float Unit2ndStatsTable::CalcAttackPower(const Unit* attacker, const Unit* target, float power) const {
  for (const sOption& option : listStats)
    if (option.increaseType == eIncreaseType::Damage &&
        (isAgainst(option.subjectType, target) || isForAttack(option.subjectType, attacker)))
      power += inThousandths(power, option.value);
  return power;
}

// The owner is the one being hit here, so the options are matched against the attacker. Reductions
// compound as well: options of 200 and 100 take 1000 to 800 and then 720.
float Unit2ndStatsTable::CalcDamageDown(const Unit* attacker, const Unit* /*target*/, float damage) const {
  for (const sOption& option : listStats)
    if (option.increaseType == eIncreaseType::Defence && isAgainst(option.subjectType, attacker))
      damage -= inThousandths(damage, option.value);
  return damage;
}

float Unit2ndStatsTable::CalcCriticalProbability(float chance) const {
  for (const sOption& option : FindStat(eSubjectType::Critical, eIncreaseType::Probability))
    chance += inThousandths(chance, option.value);
  return chance;
}

float Unit2ndStatsTable::CalcCriticalRatio() const {
  // The configured ratio is the base that the options enlarge.
  float ratio = battleConfig().CriticalDmgRatio;
  for (const sOption& option : FindStat(eSubjectType::Critical, eIncreaseType::Damage))
    ratio += inThousandths(ratio, option.value);
  return ratio;
}

// --- Changes by buffs and battle options

void UnitBuffStats::AddBuffStat(const sInfo& info) {
  if (sInfo* known = GetBuffStat(info.id)) {
    // A known id takes over the new value and conditions but keeps its type, stack limit and stack
    // count, so a refresh does not lose stacks.
    const sInfo old = std::exchange(*known, info);
    known->type = old.type;
    known->maxStack = old.maxStack;
    known->stackCount = old.stackCount;
    return;
  }
  mListBuff_.push_back(info);
  mListBuff_.back().stackCount = 1;
}

void UnitBuffStats::AddStackBuffStat(const sInfo& info, int32_t curStackCount) {
  if (sInfo* known = GetBuffStat(info.id)) {
    // A count of -1 asks for one stack more. With a limit of 3 and 3 stacks held, 4 is cut back to
    // 3, and a given count of 0 becomes 1. Only the count of a known entry changes; its value
    // stays as first added.
    const int32_t wanted = curStackCount == -1 ? known->stackCount + 1 : curStackCount;
    known->stackCount = std::max(1, std::min(wanted, known->maxStack));
    return;
  }
  mListBuff_.push_back(info);
  // Stacks last, so a stacking entry is never used up by a calculation. It starts with one stack,
  // whatever count was given.
  mListBuff_.back().once = false;
  mListBuff_.back().stackCount = 1;
}

// What an option says of the change that it makes.
static UnitBuffStats::sInfo infoOf(const sBattleOptionData& option, UnitBuffStats::eBuffStatType stat,
                                   UnitBuffStats::eIncreaseType change, int32_t id, float value) {
  return {.type = option.buffDebuffType,
          .id = id,
          .buffStatType = stat,
          .increaseType = change,
          .toExecuteType = option.toExecuteType,
          .preConditionType = option.preConditionType,
          .conditionType = option.conditionType,
          .atkConditionType = option.atkConditionType,
          .value = value,
          .randomStart = option.randomStart,
          .actionTableId = option.actionTableId,
          .maxStack = option.maxStack};
}

void UnitBuffStats::AddBuffStatAndStack(const BuffEvent& buffEvt, eBuffStatType buffStatType,
                                        eIncreaseType increaseType, bool once, bool withEnemyCountRatio,
                                        bool withBuffCountRatio) {
  // The event must carry its option data, as it is read without a check.
  const sBattleOptionData& option = *buffEvt.battleOptionData;
  sInfo info = infoOf(option, buffStatType, increaseType, buffEvt.id, buffEvt.value);
  info.WithEnemyCountRatio = withEnemyCountRatio;
  info.WithBuffCountRatio = withBuffCountRatio;
  if (option.maxStack >= 2) return AddStackBuffStat(info, -1);
  // A negative limit marks an entry that is used up by the first calculation in which it counts.
  // With 0 or 1 the caller's flag decides.
  info.once = once || option.maxStack < 0;
  AddBuffStat(info);
}

// Takes id, value and stack count from the caller instead of the event, and a negative limit does
// not make the entry one-time here.
void UnitBuffStats::AddBuffStatAndStackOnExecute(const BuffEvent& buffEvt, eBuffStatType buffStatType,
                                                 eIncreaseType increaseType, int32_t id, float value,
                                                 int32_t curStackCount, bool once, bool ignoreRandom) {
  const sBattleOptionData& option = *buffEvt.battleOptionData;
  sInfo info = infoOf(option, buffStatType, increaseType, id, value);
  // Counts rolls only for a randomStart above 0, so this makes the entry pass without a roll.
  if (ignoreRandom) info.randomStart = 0;
  if (option.maxStack > 1) return AddStackBuffStat(info, curStackCount);
  info.once = once;
  AddBuffStat(info);
}

void UnitBuffStats::RemoveBuffStat(int32_t id) {
  std::erase_if(mListBuff_, [&](const sInfo& info) { return info.id == id; });
}

// The pointer leads into mListBuff_, so it must not be kept past a call that adds or removes
// entries.
UnitBuffStats::sInfo* UnitBuffStats::GetBuffStat(int32_t id) {
  const auto found =
      std::find_if(mListBuff_.begin(), mListBuff_.end(), [&](const sInfo& info) { return info.id == id; });
  return found == mListBuff_.end() ? nullptr : &*found;
}

static bool hasAny(const std::vector<UnitBuffStats::sInfo>& list, eBuffDebuffType type) {
  return std::any_of(list.begin(), list.end(), [&](const auto& info) { return info.type == type; });
}
bool UnitBuffStats::HasBuff() const { return hasAny(mListBuff_, eBuffDebuffType::Buff); }
bool UnitBuffStats::HasDebuff() const { return hasAny(mListBuff_, eBuffDebuffType::Debuff); }

static const ActionSelectSkillBase* currentSkill(const Unit& unit) {
  // Gives null both without an action system and when the current action is not a skill selection.
  return unit.actionSystem ? dynamic_cast<const ActionSelectSkillBase*>(unit.actionSystem->peek()) : nullptr;
}

// Of the owner's last shot when there was one, else of what it does now.
static bool isSkillOf(const Unit& owner, int32_t actionTableId) {
  // A shot can hit after its owner has moved on to another action, so the action stored with the
  // shot decides. If that action is not found, the answer is no; the current action is not tried
  // instead.
  const ActionSelectSkillBase* skill =
      owner.LastProjectile && owner.actionSystem
          ? owner.actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(
                owner.LastProjectile->OwnerActionTableId)
          : currentSkill(owner);
  return skill && skill->TableId == actionTableId;
}

static bool isEbrisasDefaultAttack(const Unit& owner) {
  constexpr int32_t kEbrisa = 19;
  const ActionSelectSkillBase* skill = owner.tableId == kEbrisa ? currentSkill(owner) : nullptr;
  return skill && (skill->actionCommand == eActionCommand::Attack01 ||
                   skill->actionCommand == eActionCommand::ChargingAttack);
}

static bool countsForAttack(const UnitBuffStats::sInfo& info, const UnitBuffStats::Use& use,
                            const Unit* owner) {
  using enum eBOAtkConditionType;
  switch (info.atkConditionType) {
    case MeleeAttack: return !use.isRangeAttack;
    case RangeAttack: return use.isRangeAttack;
    case NormalAttack: return use.isNormalAttck;
    // Anything that is not a normal attack passes, so an ultimate or weapon skill counts here too
    // unless it is also flagged as normal.
    case SkillAttack: return !use.isNormalAttck;
    case UltimateSkill: return use.isUltimateSkill;
    case WeaponSkill: return use.isWeaponSkill;
    case SkillAction:
      // The trigger must match as well as the skill.
      return use.toExecuteType == info.toExecuteType && owner && isSkillOf(*owner, info.actionTableId);
    case EbrisaDefaultAttack: return owner && isEbrisasDefaultAttack(*owner);
    default: return true;
  }
}

bool UnitBuffStats::Counts(const sInfo& info, const Use& use) const {
  // With a randomStart of 30, a roll of 30 or more drops the entry. The roll is made anew for each
  // calculation, so the same entry may count once and not the next time.
  if (info.randomStart > 0 && random::below(0, 100) >= info.randomStart) return false;
  const auto holds = [](eBOConditionType condition, Unit* unit) {
    return condition == eBOConditionType::None ||
           GameSupport::IsBOConditionCheck(condition, unit, nullptr, -1, false);
  };
  // The precondition looks at the owner of the buffs, the condition at the target of this use.
  return holds(info.preConditionType, owner_) && holds(info.conditionType, use.target) &&
         countsForAttack(info, use, owner_);
}

static float activeEnemies(Unit* owner) {
  // Without a world or its enemy manager the count is 0, so the extra share per enemy vanishes.
  const World* world = World::Instance();
  return world && world->EnemyMgr ? static_cast<float>(world->EnemyMgr->GetActiveEnemies(owner).size()) : 0;
}
static float activeBuffs(const Unit* owner) {
  return owner && owner->cmptBuffDebuff
             ? static_cast<float>(owner->cmptBuffDebuff->GetCount(eBuffDebuffType::Buff))
             : 0;
}

float UnitBuffStats::CalcBuffStat(const Use& use, eBuffStatType buffStatType, eIncreaseType increaseType,
                                  float defaultValue) {
  const float sign = increaseType == eIncreaseType::Increase ? 1.0f : -1.0f;
  float result = defaultValue;
  for (size_t i = 0; i < mListBuff_.size(); ++i) {
    // A copy, so that the entry can still be read if a condition check changes the list.
    const sInfo info = mListBuff_[i];
    if (info.buffStatType != buffStatType || info.increaseType != increaseType || !Counts(info, use))
      continue;
    const auto stacks = static_cast<float>(info.stackCount);
    if (buffStatType == eBuffStatType::Speed || buffStatType == eBuffStatType::DebuffDurTime) {
      // These two change by a fixed amount: a speed of 5 with value 0.5 and 2 stacks becomes 6.
      result += sign * (info.value * stacks);
    } else {
      const bool isRate = buffStatType == eBuffStatType::CriticalRate;  // in ten-thousandths
      // Critical rate gains a fixed amount, 0.05 with 2 stacks adding 1000. Other stats gain a
      // share of the running result: 200 with 0.1 and 2 stacks becomes 240, so later entries build
      // on earlier ones.
      result += sign * (isRate ? info.value * stacks * 10000 : result * info.value * stacks);
      // Works on the result just changed and ignores stacks: 240 with 3 enemies and 0.1 gains 72
      // and becomes 312. The share per buff then builds on that.
      if (info.WithEnemyCountRatio) result += sign * (result * activeEnemies(owner_) * info.value);
      if (info.WithBuffCountRatio) result += sign * (result * activeBuffs(owner_) * info.value);
    }
    // Only an entry that counted is used up. Stepping i back lets the loop visit the entry that
    // moved into the gap; at index 0 the unsigned value wraps and the loop's increment brings it
    // back to 0.
    if (info.once) mListBuff_.erase(mListBuff_.begin() + static_cast<ptrdiff_t>(i--));
  }

  // Collects what the decreases took off: 100 reduced to 70 adds 30 to AccumValue.
  if (buffStatType == eBuffStatType::Damage && increaseType == eIncreaseType::Decrease && owner_ &&
      owner_->MarkingInfo.MarkingType == Unit::eMarkingType::AccumDamageDown)
    owner_->MarkingInfo.AccumValue += defaultValue - result;
  return result;
}

float UnitBuffStats::Calc(const Use& use, eBuffStatType buffStatType, float defaultValue) {
  // Increases come first and decreases work on their result: 100 with 0.5 up and 0.2 down gives
  // 150 and then 120.
  return CalcBuffStat(use, buffStatType, eIncreaseType::Decrease,
                      CalcBuffStat(use, buffStatType, eIncreaseType::Increase, defaultValue));
}
