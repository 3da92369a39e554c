#pragma once
// Runs of a stage: what one costs now, and what it brings where it counts for several.

#include <cstdint>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"

struct GameConfig;

namespace economy {

using Stage = GameTable::Stage::Param;

eGOODSTYPE TicketOf(const Stage& stage);  // stamina, or battle points for time attack

struct RunReductions {
  bool isCheaperDay = false;  // for stages that have such days
  int32_t percent = 0;        // by a campaign
};
// Each reduction cuts off a fraction, so several runs cost so many times this.
int32_t TicketsOfRun(const Stage& stage, const RunReductions& reductions, const GameConfig& config);

struct RunChoice {
  int32_t runs = 1;     // that are paid
  int32_t rewards = 1;  // so many times what one brings
};
// By the choice's place in GameConfig.MultipleList, or by a campaign that counts a run for so many (else 0).
RunChoice ChooseRuns(const GameConfig& config, int32_t multipleIndex, int32_t campaignRuns);

}  // namespace economy
