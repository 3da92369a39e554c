#pragma once
// The server's campaigns, which change a rule for some time, and its campaign missions, which stand in
// ordered groups. Both run from their first to their last moment, by GetCurrentServerTime().

#include <cstdint>
#include <string>
#include <string_view>

#include "core/enums/campaigns.h"
#include "core/enums/items.h"
#include "state/records/missions.h"

namespace GameSupport {

// --- Campaigns. GC_WeeklyMissionSet_Assign is a message to the server's own rules and never runs here.
bool IsGuerrillaCampaign(const GuerrillaCampData& data);
// The first that runs and is limited to `condi`, or to nothing; null when there is none. What `condi` means
// depends on the type: a kind of stage or of things.
Shared<GuerrillaCampData> GetOnGuerrillaCampaignType(eGuerrillaCampaignType type, int32_t condi);
// What growing costs now: a campaign may make it cheaper for one kind of things, or for all.
struct CampaignPrice {
  int32_t price = 0;
  bool isReduced = false;
};
CampaignPrice GrowthPrice(int32_t price, eContentsPosKind kind);
eGuerrillaCampaignType GetGuerrillaCampaignType(std::string_view subject);  // by name; else None
std::string GetGuerrillaCampaignSprName(std::string_view data);             // by name; else empty

// --- Missions. Some kinds are hidden unless all are asked for.
bool IsUnVisibleGuerrillaMission(const GuerrillaMissionData& data, bool allMissionCheck = false);
bool IsGuerrillaMission(const GuerrillaMissionData& data, bool allMissionCheck = false);  // shown now
bool IsGuerrillaMissionTimeCheck(const GuerrillaMissionData& data);                       // runs
bool IsGuerrillaMissionComplete(const GuerrillaMissionData& data);  // its reward waits, whatever its time
// Both append the missions that run, in the server's order.
void GetGuerrillaMissionListWithTimeByGroupId(SharedList<GuerrillaMissionData>& data, int32_t groupID);
void GetGuerrillaMissionListWithTimeByType(SharedList<GuerrillaMissionData>& data, std::string_view type);

}  // namespace GameSupport
