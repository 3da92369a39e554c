/*
 * Decides which of the server's campaigns and campaign missions count at this moment. Both kinds
 * of entries go through isRunning, which compares their dates with the server's clock. Campaigns
 * are searched in the server's order, and GrowthPrice builds on that search to lower a price.
 * Missions are also held against the account's progress in their group, where Step tells how far
 * the group has come.
 */
#include "rules/campaigns.h"

#include "rules/store_prices.h"
#include "state/GameInfo.h"
#include "state/KeyIndex.h"
#include "state/times.h"

namespace GameSupport {
namespace {

template <class Entry>
bool isRunning(const Entry& entry) {
  // Read once, so that both ends are compared with the same moment; both ends belong to the time.
  const DateTime now = GetCurrentServerTime();
  return entry.StartDate <= now && now <= entry.EndDate;
}

// The index outlives the call, while the list is handed over anew each time. Callers must expect
// null for a group without progress.
Shared<GllaMissionData> progressOf(const GuerrillaMissionData& mission) {
  static KeyIndex<GllaMissionData, &GllaMissionData::GroupID> byGroup;
  return byGroup.find(account().GllaMissionList, mission.GroupID);
}

// Adds to what the list already holds; a caller that wants only these must pass an empty one.
template <class Fits>
void appendRunning(SharedList<GuerrillaMissionData>& list, Fits&& fits) {
  for (const auto& mission : account().ServerData->GuerrillaMissionList)
    if (fits(*mission) && isRunning(*mission)) list.push_back(mission);
}

}  // namespace

// --- Campaigns

bool IsGuerrillaCampaign(const GuerrillaCampData& data) {
  return data.Type != enumMember(eGuerrillaCampaignType::GC_WeeklyMissionSet_Assign) && isRunning(data);
}

// The first match wins, not the closest: for condi 3, a running campaign with Condition 0 that
// stands before one with Condition 3 is the one returned.
Shared<GuerrillaCampData> GetOnGuerrillaCampaignType(eGuerrillaCampaignType type, int32_t condi) {
  for (const auto& campaign : account().ServerData->GuerrillaCampList) {
    const bool fits =
        campaign->Type == enumMember(type) && (campaign->Condition == condi || campaign->Condition == 0);
    if (fits && IsGuerrillaCampaign(*campaign)) return campaign;
  }
  return nullptr;
}

// The kind's number serves as the condition of the campaign. isReduced tells that a campaign was
// found, without comparing the two prices.
CampaignPrice GrowthPrice(int32_t price, eContentsPosKind kind) {
  const auto campaign =
      GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_Upgrade_PriceRateDown, toNumber(kind));
  if (!campaign) return {price, false};
  return {GetSalePrice(price, campaign->EffectValue), true};
}

eGuerrillaCampaignType GetGuerrillaCampaignType(std::string_view subject) {
  return enumValue(subject, eGuerrillaCampaignType::None);
}

std::string GetGuerrillaCampaignSprName(std::string_view data) {
  using enum eGuerrillaCampaignType;
  switch (GetGuerrillaCampaignType(data)) {
    case GC_StageClear_ExpRateUP:
    case GC_Upgrade_ExpRateUP: return "ico_CampaignText1";
    case GC_StageClear_GoldRateUP:
    case GC_ItemSell_PriceRateUp: return "ico_CampaignText2";
    case GC_StageClear_ItemCntUP: return "ico_CampaignText3";
    case GC_StageClear_APRateDown: return "ico_CampaignText4";
    case GC_StageClear_FavorRateUP: return "ico_CampaignText5";
    case GC_Upgrade_PriceRateDown: return "ico_CampaignText6";
    case GC_Upgrade_SucNorRateDown: return "ico_CampaignText7";
    case GC_Rotation_OpenCashSale: return "ico_CampaignText8";
    case GC_Stage_Multiple: return "ico_CampaignText9";
    case GC_Arena_CoinRateUP: return "ico_BattleCoinGetUp_s";
    // Unknown names arrive here as None and get the empty name. Without a default case the
    // compiler can warn when a new type is missing.
    case None:
    case GC_WeeklyMissionSet_Assign: break;
  }
  return {};
}

// --- Missions

bool IsUnVisibleGuerrillaMission(const GuerrillaMissionData& data, bool allMissionCheck) {
  using enum eGuerrillaMissionType;
  const auto type = enumValue<eGuerrillaMissionType>(data.Type);
  // With allMissionCheck nothing counts as hidden, whatever its type.
  return !allMissionCheck && (type == GM_LoginBonus || type == GM_MailReward || type == GM_BuyStoreGacha_Cnt);
}

bool IsGuerrillaMission(const GuerrillaMissionData& data, bool allMissionCheck) {
  if (IsUnVisibleGuerrillaMission(data, allMissionCheck)) return false;
  const Shared<GllaMissionData> progress = progressOf(data);
  // At Step 3 the missions of order 1 and 2 are passed, and order 3 is not. A group without
  // progress has passed none.
  const bool isPassed = progress && data.GroupOrder < progress->Step;
  return !isPassed && isRunning(data);
}

bool IsGuerrillaMissionTimeCheck(const GuerrillaMissionData& data) { return isRunning(data); }

// Without progress nothing is complete. At Step 2 with Count 5, a mission of order 2 that needs 5
// is complete, while one of order 1 is already behind. Hidden kinds are never reported, as the
// default of the check applies.
bool IsGuerrillaMissionComplete(const GuerrillaMissionData& data) {
  const Shared<GllaMissionData> progress = progressOf(data);
  return !IsUnVisibleGuerrillaMission(data) && progress && progress->Count >= data.Count &&
         data.GroupOrder >= progress->Step;
}

// Looks at group and time only: passed and hidden missions are appended too.
void GetGuerrillaMissionListWithTimeByGroupId(SharedList<GuerrillaMissionData>& data, int32_t groupID) {
  appendRunning(data, [=](const auto& mission) { return mission.GroupID == groupID; });
}

// Compares the type by its text, so a name unknown to the enum still matches itself.
void GetGuerrillaMissionListWithTimeByType(SharedList<GuerrillaMissionData>& data, std::string_view type) {
  appendRunning(data, [=](const auto& mission) { return mission.Type == type; });
}

}  // namespace GameSupport
