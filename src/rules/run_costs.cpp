#include "rules/run_costs.h"

#include "core/CurrentGameConfig.h"
#include "rules/account_growth.h"
#include "rules/campaigns.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

using Stage = GameTable::Stage::Param;

static bool isOf(const Stage& stage, eSTAGETYPE type) { return stage.StageType == toNumber(type); }

RunCost GetReducedCost(const Stage& stage, int32_t tickets) {
  RunCost cost{.tickets = tickets};
  if (isOf(stage, eSTAGETYPE::STAGE_TIMEATTACK)) return cost;
  if (isOf(stage, eSTAGETYPE::STAGE_DAILY) &&
      IsOnDayOfWeek(stage.TypeValue, GetCurrentRealServerTime().dayOfWeek()))
    cost = {toInt(static_cast<float>(tickets) * CurrentGameConfig().StageDailyCostTicketRate), true};
  const auto campaign =
      GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_StageClear_APRateDown, stage.StageType);
  if (!campaign) return cost;
  const float share = static_cast<float>(campaign->EffectValue) / 100.0f;
  return {cost.tickets - toInt(share * static_cast<float>(cost.tickets)), true};
}

eGOODSTYPE GetTicketType(const Stage& stage) {
  return isOf(stage, eSTAGETYPE::STAGE_TIMEATTACK) ? eGOODSTYPE::BP : eGOODSTYPE::AP;
}

bool IsCheckTicket(const Stage& stage, int32_t tickets) {
  return GetTicketType(stage) == eGOODSTYPE::BP ? IsCheckTicketBP(tickets) : IsCheckTicketAP(tickets);
}

bool IsAllMissionClear(const Stage& stage) {
  if (GetStageMissionCount(stage) == 0) return true;
  const auto clear = GameInfo::Instance()->GetStageClearData(stage.ID);
  return clear && clear->IsClearAll();
}

bool IsMultipleRun(const Stage& stage) { return stage.TicketMultiple == 1 && IsAllMissionClear(stage); }

Shared<GuerrillaCampData> GetMultipleCampaign(const Stage& stage) {
  return GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_Stage_Multiple, stage.StageType);
}

}  // namespace GameSupport
