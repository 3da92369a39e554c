// A clock that was ahead for a while leaves times behind that the player would wait for until then.

#include "assets/config/game_config.h"
#include "offline/NetLocalSvr.h"
#include "rules/facility_times.h"
#include "rules/purchases.h"
#include "rules/store_sales.h"
#include "state/times.h"

namespace {

constexpr double kWeek = 7, kMonth = 31;  // days

// Further ahead than its rule could put it today. A day more is let pass, or a clock that is set back would
// pay everything twice.
bool IsFar(DateTime kept, DateTime now, TimeSpan longest) {
  return kept != kMaxDateTime && kept > now + longest + TimeSpan::fromDays(1);
}
void EndFar(DateTime& kept, DateTime now, TimeSpan longest) {
  if (IsFar(kept, now, longest)) kept = now;
}

TimeSpan LengthOf(const FacilityData& facility) {
  const auto* recipe = Rows().FindFacilityItemCombine(static_cast<int32_t>(facility.Selete));
  const double making = recipe ? static_cast<double>(int64_t{recipe->Time} * facility.OperationCnt) : 0;
  return TimeSpan::fromSeconds(60 * std::max(making, double{GameSupport::GetFacilityTime(facility)}));
}

}  // namespace

void NetLocalSvr::EndFarTimes() {
  const DateTime now = GameSupport::GetCurrentServerTime();
  UserData& user = *account().UserData;
  if (IsFar(user.LoginBonusRecentDate, now, {})) user.LoginBonusRecentDate = now.addDays(-1);
  EndFar(user.LastPlaySpecialModeTime, now,
         TimeSpan::fromSeconds(60.0 * CurrentGameConfig().SpecialModeRefreshTime));
  EndFar(account().WeekMissionData->fWeekMissionResetDate, now, TimeSpan::fromDays(kWeek));
  EndFar(account().UserBattleData->Now_RewardDate, now, TimeSpan::fromDays(kWeek));
  for (const auto& facility : account().FacilityList) EndFar(facility->RemainTime, now, LengthOf(*facility));
  for (const auto& place : account().Dispatches)
    EndFar(place->EndTime, now, TimeSpan::fromSeconds(place->TableData ? 60.0 * place->TableData->Time : 0));
  std::erase_if(account().StoreList, [now](const Shared<StoreData>& bought) {
    const auto sale = GameSupport::SaleOf(bought->TableID);
    const bool isInTurns = sale && sale->LimitType == toNumber(eStoreSaleKind::CycleMinute);
    return isInTurns ? IsFar(bought->GetTime(), now, TimeSpan::fromSeconds(60.0 * sale->LimitValue))
                     : IsFar(bought->GetResetTime(), now, TimeSpan::fromDays(kMonth));
  });
}

// --- Letters that have expired are hidden: by the right time they may be there again.

void NetLocalSvr::HideExpiredMails() {
  constexpr size_t kMost = 200;  // hidden ones; the oldest go first
  SharedList<MailData>& shown = account().MailList;
  shown.insert(shown.begin(), expiredMails_.begin(), expiredMails_.end());
  const DateTime now = GameSupport::GetCurrentServerTime();
  const auto firstShown = std::stable_partition(
      shown.begin(), shown.end(), [now](const Shared<MailData>& mail) { return mail->RemainTime < now; });
  expiredMails_.assign(shown.begin(), firstShown);
  shown.erase(shown.begin(), firstShown);
  if (expiredMails_.size() > kMost)
    expiredMails_.erase(expiredMails_.begin(), expiredMails_.end() - std::ptrdiff_t{kMost});
  account().MailTotalCount = static_cast<int32_t>(shown.size());
}
