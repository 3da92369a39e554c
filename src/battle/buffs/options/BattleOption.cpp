#include "battle/buffs/options/BattleOption.h"

#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

void BattleOption::Execute(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipRepeat) {}
void BattleOption::EndBattleOption(eBOTimingType timingType, int32_t actionTableId) {}
BattleOption::Entry BattleOption::GetBattleOptionInfo(int32_t battleOptionSetId) const { return {}; }
void BattleOption::ChangeBattleOptionValue1(int32_t, int32_t, float) {}
void BattleOption::ChangeBattleOptionDuration(int32_t, int32_t, float) {}
void BattleOption::ChangeBattleOptionDuration(eBOTimingType, int32_t, float) {}
void BattleOption::IncreaseBattleOptionDuration(eBOTimingType, int32_t, float) {}
bool BattleOption::AddBattleOptionSet(const OptionSet&, int32_t, int32_t) { return false; }
BOCharSkill::BOCharSkill(const sheets::CharacterSkillPassive::Param&, Unit* owner)
    : BattleOption(owner, eToExecuteType::Unit) {}
void BOCharSkill::AddBattleOption(int32_t, int32_t) {}
