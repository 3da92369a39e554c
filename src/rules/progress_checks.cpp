/*
 * Tells whether a facility or an achievement is ready for its next step, from its record, its
 * table row and the account. Costs go through hasMaterials, and achievements through
 * GetAchievementNowMaxValue, which replaces the counted value for some types.
 */
#include "rules/progress_checks.h"

#include "rules/requirements.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

bool hasMaterials(const FacilityData& facility) {
  // The row is that of the present level: level 0 holds the cost of building, level 1 that of
  // reaching 2. TableData must not be null, so callers test it first.
  return IsItemReqList(requirementAt(facility.TableData->LevelUpItemReq, facility.Level));
}

}  // namespace

bool IsFacilityActive(const FacilityData& facilitydata) {
  return facilitydata.Level == 0 && facilitydata.TableData &&
         account().UserData->Level >= facilitydata.TableData->FacilityOpenUserRank &&
         hasMaterials(facilitydata);
}

bool IsFacilityLevelUp(const FacilityData& facilitydata) {
  return facilitydata.TableData && facilitydata.Level < facilitydata.TableData->MaxLevel &&
         hasMaterials(facilitydata);
}

bool IsFacilityComplete(const FacilityData& facilitydata) {
  // RemainTime is a moment, not a duration. WAIT is ruled out first, since an idle facility has no
  // job to finish.
  return facilitydata.Stats != toNumber(eFACILITYSTATS::WAIT) &&
         facilitydata.RemainTime <= GetCurrentServerTime();
}

bool IsAchievementComplete(const AchieveData& achievedata) {
  // Without a row the target would be 0, and a value of 0 would pass as complete.
  if (!achievedata.TableData || achievedata.bTotalComplete) return false;
  int32_t now = 0, max = 0;
  GetAchievementNowMaxValue(achievedata, now, max);
  return now >= max;
}

void GetAchievementNowMaxValue(const AchieveData& achievedata, int32_t& nowvalue, int32_t& maxvalue) {
  nowvalue = achievedata.Value;
  maxvalue = achievedata.TableData ? achievedata.TableData->AchieveValue : 0;
  if (!achievedata.TableData) return;

  const GameInfo& store = account();
  const std::string& type = achievedata.TableData->AchieveType;
  const int32_t index = achievedata.TableData->AchieveIndex;
  if (type == "AM_Adv_StoryClear") {
    // The index is a stage here, and the target becomes 1 whatever the row says.
    maxvalue = 1;
    nowvalue = store.GetStageClearData(index) ? 1 : 0;
  } else if (type == "AM_Gro_UserRank") {
    nowvalue = store.UserData->Level;
  } else if (type == "AM_Gro_CharLv" || type == "AM_Gro_CharGrade") {
    if (const Shared<CharData> character = store.GetCharDataByTableID(index))
      nowvalue = type == "AM_Gro_CharLv" ? character->Level : character->Grade;
  }
}

}  // namespace GameSupport
