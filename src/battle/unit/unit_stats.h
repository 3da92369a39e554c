#pragma once
// What adjusts a unit's numbers at the moment they are used.
//
// Unit2ndStatsTable: lasting options of weapons and passive skills, in thousandths, for a kind of target or
// attack. UnitBuffStats: changes by buffs, debuffs and battle options; an increase and a decrease are asked
// one after the other.

#include <vector>

#include "core/enums/battle_options.h"
#include "core/prelude.h"

class Unit;
struct BuffEvent;

class Unit2ndStatsTable {
 public:
  NESTED_ENUM(eAddType, int32_t, Weapon = 0, Skill = 1)
  NESTED_ENUM(eSubjectType, int32_t, None = 0, Player = 1, NormalMob = 2, EpicMob = 3, BossMob = 4,
              AllMob = 5, HumanMob = 6, MachineMob = 7, DevilMob = 8, NormalAtk = 9, AirAtk = 10,
              UpperAtk = 11, ChargeAtk = 12, RushAtk = 13, USkillAtk = 14, Critical = 15, HpUp = 16,
              AtkUp = 17, DefUp = 18, CriUp = 19, SkillAtk = 20, CoolTime = 21)
  NESTED_ENUM(eIncreaseType, int32_t, None = 0, Damage = 1, Probability = 2, Defence = 3, Stat = 4)

  struct sOption {
    eAddType AddType = eAddType::Weapon;
    eSubjectType subjectType = eSubjectType::None;
    eIncreaseType increaseType = eIncreaseType::None;
    int32_t value = 0;  // thousandths
  };

  void AddStat(eAddType addType, eSubjectType subjectType, eIncreaseType increaseType, int32_t value);
  void RemoveStatByAddType(eAddType addType);
  void Clear() { listStats.clear(); }
  bool IsEmpty() const { return listStats.empty(); }
  std::vector<sOption> FindStat(eSubjectType subjectType, eIncreaseType increaseType) const;
  std::vector<sOption> listStats;

  float CalcAttackPower(const Unit* attacker, const Unit* target, float defaultAttackPower) const;
  float CalcDamageDown(const Unit* attacker, const Unit* target, float defaultAttackPower) const;
  float CalcCriticalProbability(float criticalProbability) const;
  float CalcCriticalRatio() const;
};

class UnitBuffStats {
 public:
  NESTED_ENUM(eBuffStatType, int32_t, None = 0, Heal = 1, Damage = 2, AttackPower = 3,
              AttackPowerToShield = 4, UltimateSkillAtkPower = 5, CriticalRate = 6, CriticalDmg = 7,
              CriticalResist = 8, CriticalDef = 9, Speed = 10, DebuffDurTime = 11, AddSPRate = 12)
  NESTED_ENUM(eIncreaseType, int32_t, None = 0, Increase = 1, Decrease = 2)

  struct sInfo {
    eBuffDebuffType type = eBuffDebuffType::None;
    int32_t id = 0;  // one entry for each
    eBuffStatType buffStatType = eBuffStatType::None;
    eIncreaseType increaseType = eIncreaseType::None;
    eToExecuteType toExecuteType = eToExecuteType::Unit;
    eBOConditionType preConditionType = eBOConditionType::None;
    eBOConditionType conditionType = eBOConditionType::None;
    eBOAtkConditionType atkConditionType = eBOAtkConditionType::None;
    float value = 0;
    int32_t randomStart = 0;  // percent; 0 is always
    int32_t actionTableId = 0;
    bool once = false;  // gone after the first use that counts
    bool WithEnemyCountRatio = false;
    bool WithBuffCountRatio = false;
    int32_t maxStack = 0;
    int32_t stackCount = 1;
  };

  // The attack that is asked about.
  struct Use {
    eToExecuteType toExecuteType = eToExecuteType::Unit;
    bool isRangeAttack = false;
    bool isNormalAttck = false;
    bool isUltimateSkill = false;
    bool isWeaponSkill = false;
    Unit* target = nullptr;
  };

  explicit UnitBuffStats(Unit* owner) : owner_(owner) {}

  void AddBuffStat(const sInfo& info);  // in place of the one with its id, whose stacks stay
  // The one with that id gets another stack, or just so many; -1 adds one.
  void AddStackBuffStat(const sInfo& info, int32_t curStackCount);
  void AddBuffStatAndStack(const BuffEvent& buffEvt, eBuffStatType buffStatType, eIncreaseType increaseType,
                           bool once = false, bool withEnemyCountRatio = false,
                           bool withBuffCountRatio = false);
  void AddBuffStatAndStackOnExecute(const BuffEvent& buffEvt, eBuffStatType buffStatType,
                                    eIncreaseType increaseType, int32_t id, float value,
                                    int32_t curStackCount, bool once, bool ignoreRandom);
  void RemoveBuffStat(int32_t id);
  void Clear() { mListBuff_.clear(); }
  sInfo* GetBuffStat(int32_t id);
  bool HasBuff() const;
  bool HasDebuff() const;
  bool IsEmpty() const { return mListBuff_.empty(); }

  float CalcBuffStat(const Use& use, eBuffStatType buffStatType, eIncreaseType increaseType,
                     float defaultValue);
  // Increase, then decrease.
  float Calc(const Use& use, eBuffStatType buffStatType, float defaultValue);

 private:
  bool Counts(const sInfo& info, const Use& use) const;
  Ref<Unit> owner_;
  std::vector<sInfo> mListBuff_;
};
