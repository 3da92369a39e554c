#pragma once
// BattleOption: the effects that one source gives to a unit: its character, a skill, a weapon, its
// supporter's cards.
//
// Each set of the tables becomes an entry with an event of its own, made ready once. Firing a timing sends
// the events of all its entries; a hit may kill and fire others before the call returns.

#include <memory>
#include <vector>

#include "assets/tables/battle_sheets.h"
#include "assets/tables/characters_sheets.h"
#include "battle/buffs/battle_option_data.h"
#include "core/enums/actions.h"

class CardData;
class Unit;
class WeaponData;

class BattleOption {
 public:
  using OptionSet = sheets::BattleOptionSet::Param;
  using Entry = std::shared_ptr<sBattleOptionData>;

  BattleOption(Unit* owner, eToExecuteType toExecuteType) : mOwner(owner), mToExecuteType(toExecuteType) {}
  virtual ~BattleOption() = default;

  // --- Firing. A hit of a projectile tells the skill that fired it.
  void Execute(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
               bool skipRepeatBattleOption);
  void EndBattleOption(eBOTimingType timingType, int32_t actionTableId);  // what still runs of them

  virtual bool HasActiveSkill() const { return false; }
  void SetOwner(Unit* owner) { mOwner = owner; }
  Entry GetBattleOptionInfo(int32_t battleOptionSetId) const;
  std::vector<Entry> ListBattleOptionData;

  // --- Retuning, also of what runs; for all entries of that set and skill
  void ChangeBattleOptionValue1(int32_t battleOptionSetId, int32_t actionTableId, float value1);
  void ChangeBattleOptionDuration(int32_t battleOptionSetId, int32_t actionTableId, float duration);
  void ChangeBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId, float duration);
  void IncreaseBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId, float addRatio);

 protected:
  bool AddBattleOptionSet(const OptionSet& set, int32_t level, int32_t actionTableId);

  Ref<Unit> mOwner;
  eToExecuteType mToExecuteType;
  eActionCommand mActionCommand = eActionCommand::None;  // of the last action that a set brought
};

class BOCharSkill : public BattleOption {
 public:
  BOCharSkill(const sheets::CharacterSkillPassive::Param& skill, Unit* owner);
  void AddBattleOption(int32_t battleOptionSetId, int32_t charSkillTableId);  // once
};
