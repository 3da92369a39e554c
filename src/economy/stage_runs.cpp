/*
 * Reckons the tickets for a run and how many runs and rewards a choice stands for. The results
 * depend only on the table row, the config and the arguments; an index outside a multiplier list
 * counts as 1.
 */
#include "economy/stage_runs.h"

#include "assets/config/game_config.h"
#include "core/enums/stages.h"
#include "core/util/numbers.h"

namespace economy {

static int32_t entryOr(const std::vector<int32_t>& list, int32_t index, int32_t otherwise) {
  return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : otherwise;
}

eGOODSTYPE TicketOf(const Stage& stage) {
  return stage.StageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK) ? eGOODSTYPE::BP : eGOODSTYPE::AP;
}

int32_t TicketsOfRun(const Stage& stage, const RunReductions& reductions, const GameConfig& config) {
  int32_t tickets = stage.Ticket;
  if (reductions.isCheaperDay) tickets = toInt(static_cast<float>(tickets) * config.StageDailyCostTicketRate);
  const float share = static_cast<float>(reductions.percent) / 100.0f;
  // The percentage comes off what the cheaper day left, not off the full price: 20 tickets at a
  // rate of 0.5 become 10, and 50 percent off makes 5.
  return tickets - toInt(share * static_cast<float>(tickets));
}

RunChoice ChooseRuns(const GameConfig& config, int32_t multipleIndex, int32_t campaignRuns) {
  // The rate still applies within a campaign: 3 runs with a rate of 2 bring 6 rewards.
  if (campaignRuns > 0)
    return {campaignRuns, campaignRuns * entryOr(config.MultipleRewardRateList, multipleIndex, 1)};
  return {entryOr(config.MultipleList, multipleIndex, 1),
          entryOr(config.MultipleRewardRateList, multipleIndex, 1)};
}

}  // namespace economy
