/*
 * Works out what runs of a stage cost, whether its tickets suffice, and how many runs one start
 * plays. The conditions of the day, the campaigns and the account are gathered here, and the
 * arithmetic is left to the economy functions.
 */
#include "rules/run_costs.h"

#include "core/CurrentGameConfig.h"
#include "rules/account_growth.h"
#include "rules/campaigns.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

using Stage = GameTable::Stage::Param;

RunCost GetRunCost(const Stage& stage, int32_t runs) {
  economy::RunReductions reductions;
  // Time attack skips both reductions, so its runs cost the full number of tickets.
  if (!IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK)) {
    // TypeValue is read as a set of weekdays for daily stages only, so the type is tested first.
    reductions.isCheaperDay = IsOf(stage, eSTAGETYPE::STAGE_DAILY) &&
                              IsOnDayOfWeek(stage.TypeValue, GetCurrentRealServerTime().dayOfWeek());
    if (const auto campaign =
            GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_StageClear_APRateDown, stage.StageType))
      reductions.percent = campaign->EffectValue;
  }
  // The reduction applies to one run, and the result is multiplied: 8 tickets after it make 24 for
  // three runs.
  return {economy::TicketsOfRun(stage, reductions, CurrentGameConfig()) * runs,
          reductions.isCheaperDay || reductions.percent > 0};
}

eGOODSTYPE GetTicketType(const Stage& stage) { return economy::TicketOf(stage); }

bool IsCheckTicket(const Stage& stage, int32_t tickets) {
  return GetTicketType(stage) == eGOODSTYPE::BP ? IsCheckTicketBP(tickets) : IsCheckTicketAP(tickets);
}

bool IsAllMissionClear(const Stage& stage) {
  // A stage without missions passes even if it was never won, so this comes before its record is
  // looked up.
  if (GetStageMissionCount(stage) == 0) return true;
  const auto clear = account().GetStageClearData(stage.ID);
  return clear && clear->IsClearAll();
}

bool IsMultipleRun(const Stage& stage) { return stage.TicketMultiple == 1 && IsAllMissionClear(stage); }

Shared<GuerrillaCampData> GetMultipleCampaign(const Stage& stage) {
  return GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_Stage_Multiple, stage.StageType);
}

economy::RunChoice GetRunChoice(const Stage& stage, int32_t multipleIndex, bool isCampaignMultiple) {
  // If the campaign is asked for but none is running, the effect is 0, the same as not asking.
  const auto campaign = isCampaignMultiple ? GetMultipleCampaign(stage) : nullptr;
  return economy::ChooseRuns(CurrentGameConfig(), multipleIndex, campaign ? campaign->EffectValue : 0);
}
int32_t GetRunCount(const Stage& stage, int32_t multipleIndex, bool isCampaignMultiple) {
  return GetRunChoice(stage, multipleIndex, isCampaignMultiple).runs;
}

}  // namespace GameSupport
