#pragma once
// What one more run of a stage costs: stamina, or battle points for time attack. Where all missions are done
// a run may count for several, and costs as much as they do.

#include <cstdint>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "economy/stage_runs.h"
#include "state/records/missions.h"

namespace GameSupport {

struct RunCost {
  int32_t tickets = 0;
  bool isReduced = false;  // today, or by a campaign; by so little perhaps that nothing is left of it
};
RunCost GetRunCost(const GameTable::Stage::Param& stage, int32_t runs);

eGOODSTYPE GetTicketType(const GameTable::Stage::Param& stage);
// Whether there are enough tickets. If not, the player is told so and offered more.
bool IsCheckTicket(const GameTable::Stage::Param& stage, int32_t tickets);

bool IsAllMissionClear(const GameTable::Stage::Param& stage);  // or it has none
bool IsMultipleRun(const GameTable::Stage::Param& stage);      // a run of it may count for several
// The campaign whose multiple the player may choose in place of the usual ones; null when none runs.
Shared<GuerrillaCampData> GetMultipleCampaign(const GameTable::Stage::Param& stage);
// For how many runs one counts: by the choice's place in GameConfig.MultipleList, or by the campaign.
economy::RunChoice GetRunChoice(const GameTable::Stage::Param& stage, int32_t multipleIndex,
                                bool isCampaignMultiple);
int32_t GetRunCount(const GameTable::Stage::Param& stage, int32_t multipleIndex, bool isCampaignMultiple);

}  // namespace GameSupport
