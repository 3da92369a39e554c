#pragma once
// What battle options do: the event that each function sends, and the numbers that it takes from the rows.

#include "assets/tables/battle_sheets.h"
#include "battle/buffs/battle_option_data.h"
#include "core/enums/actions.h"

class Unit;

// What an option is made of, besides its entry.
struct OptionOrigin {
  const sheets::BattleOptionSet::Param& set;
  const sheets::BattleOption::Param& option;
  int32_t level;
  Unit* owner;
  eActionCommand command;  // that the option may give
};

// Fills in the entry's numbers; its words must be known by then. The caller keeps the event.
std::shared_ptr<BaseEvent> PrepareOptionEvent(const std::shared_ptr<sBattleOptionData>& entry,
                                              const OptionOrigin& from);

// How long the effect of such rows lasts, at its first level; a unit refuses those of 0 seconds. None for
// what acts at once or changes numbers for good.
std::optional<float> EffectDuration(const sheets::BattleOptionSet::Param& set,
                                    const sheets::BattleOption::Param& option);

// Once the enemies are counted: some options have as many projectiles as enemies may come at once.
void LoadOptionShots(sBattleOptionData& entry);
