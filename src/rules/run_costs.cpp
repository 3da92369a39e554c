#include "rules/run_costs.h"

#include "core/CurrentGameConfig.h"
#include "rules/account_growth.h"
#include "rules/campaigns.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

using Stage = GameTable::Stage::Param;

static RunCost reduced(const Stage& stage, int32_t tickets) {
  RunCost cost{.tickets = tickets};
  if (IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK)) return cost;
  if (IsOf(stage, eSTAGETYPE::STAGE_DAILY) &&
      IsOnDayOfWeek(stage.TypeValue, GetCurrentRealServerTime().dayOfWeek()))
    cost = {toInt(static_cast<float>(tickets) * CurrentGameConfig().StageDailyCostTicketRate), true};
  const auto campaign =
      GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_StageClear_APRateDown, stage.StageType);
  if (!campaign) return cost;
  const float share = static_cast<float>(campaign->EffectValue) / 100.0f;
  return {cost.tickets - toInt(share * static_cast<float>(cost.tickets)), true};
}

RunCost GetRunCost(const Stage& stage, int32_t runs, CostOrder order) {
  if (order == CostOrder::MultiplyFirst) return reduced(stage, stage.Ticket * runs);
  const RunCost one = reduced(stage, stage.Ticket);
  return {one.tickets * runs, one.isReduced};
}

eGOODSTYPE GetTicketType(const Stage& stage) {
  return IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK) ? eGOODSTYPE::BP : eGOODSTYPE::AP;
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

int32_t GetRunCount(const Stage& stage, int32_t multipleIndex, bool isCampaignMultiple) {
  const auto campaign = isCampaignMultiple ? GetMultipleCampaign(stage) : nullptr;
  if (campaign) return campaign->EffectValue;
  const auto& choices = CurrentGameConfig().MultipleList;
  const bool isThere = multipleIndex >= 0 && multipleIndex < std::ssize(choices);
  return isThere ? choices[static_cast<size_t>(multipleIndex)] : 1;
}

}  // namespace GameSupport
