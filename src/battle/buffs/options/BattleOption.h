#pragma once
// BattleOption: the effects that one source gives to a unit: its character, a skill, a weapon, its
// supporter's cards. Each kind of source has a class of its own in option_sources.h.
//
// Each set of the tables becomes an entry with an event of its own, made ready once; option_functions.cpp
// tells what each function sends. Firing a timing sends the events of all its entries; a hit may kill and
// fire others before the call returns. Without a World nothing fires, and there are no entries.

#include <memory>
#include <vector>

#include "assets/tables/battle_sheets.h"
#include "battle/buffs/battle_option_data.h"
#include "core/enums/actions.h"

class Unit;

class BattleOption : public Object {
 public:
  using Entry = std::shared_ptr<sBattleOptionData>;

  BattleOption(Unit* owner, eToExecuteType toExecuteType) : mOwner(owner), mToExecuteType(toExecuteType) {}
  void SetOwner(Unit* owner) { mOwner = owner; }

  // --- Firing. The id is that of the skill concerned; a hit of a projectile tells the skill that fired it.
  void Execute(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
               bool skipRepeatBattleOption);
  void EndBattleOption(eBOTimingType timingType, int32_t actionTableId);  // what still runs of them

  // --- What it has. An entry that is used once leaves the list with that.
  std::vector<Entry> ListBattleOptionData;
  bool AddBattleOptionSet(int32_t battleOptionSetId, int32_t level, int32_t actionTableId = -1);
  void DeleteBattleOptionSet(int32_t battleOptionSetId);
  void LoadAfterEnemyMgrInit();  // shots that are as many as there are enemies
  virtual bool HasActiveSkill() const { return false; }

  bool HasBattleOption(eBOTimingType timingType, eBOFuncType funcType) const;  // also as a follow-up
  // The first one; none when there is none.
  Entry GetBattleOptionInfo(int32_t battleOptionSetId) const;
  Entry GetBattleOptionInfo(eBOTimingType timingType) const;
  Entry GetBattleOptionInfo(eBOConditionType conditionType) const;

  // --- Retuning, also of what runs; for all entries of that set or timing and that skill
  void ChangeBattleOptionValue1(int32_t battleOptionSetId, int32_t actionTableId, float value1);
  void ChangeBattleOptionDuration(int32_t battleOptionSetId, int32_t actionTableId, float duration);
  void ChangeBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId, float duration);
  void IncreaseBattleOptionDuration(eBOTimingType timingType, int32_t actionTableId, float addRatio);

 protected:
  Ref<Unit> mOwner;

 private:
  using OptionSet = sheets::BattleOptionSet::Param;
  Entry CreateBattleOptionData(const OptionSet& set, int32_t level, int32_t actionTableId);
  void AttachAction(const OptionSet& set);

  bool ConcernsSkill(int32_t actionTableId, bool isProjectile) const;
  void DoSendEvent(eBOTimingType timingType, Entry entry);
  static Routine SendEvent(Ref<BattleOption> source, eBOTimingType timingType, Entry entry,
                           int32_t actionTableId, bool isProjectile);

  eToExecuteType mToExecuteType;
  eActionCommand mActionCommand = eActionCommand::None;  // of the last action that a set brought
};
