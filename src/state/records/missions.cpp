/*
 * Turns mission, achievement, pass, campaign and faction packets into the records that the game
 * keeps, and saves or loads some of them through Persist. Most setters overwrite the fields they
 * name, so the same packet can come twice without effect. The daily missions merge with what is
 * there instead, and the faction ranking ignores a packet whose time stamp it already holds. Dates
 * become local as they are read, except that stamp, which is only compared. Achievements and
 * passes also look up their table row, for which their ids must be set first.
 */
#include "state/records/missions.h"

#include "state/GameInfo.h"
#include "state/times.h"

using GameSupport::GetLocalTime;

// --- The player's missions

DailyMissionData::Piece::Piece(const PktInfoMission::Daily::Piece& day)
    : StartTime(GetLocalTime(day.startTM_)),
      EndTime(GetLocalTime(day.endTM_)),
      GroupID(day.groupID_),
      RwdFlag(day.rwdFlag_),
      NoVal(day.noVal_),
      Day(day.day_) {}

// A day that is already listed is replaced at its place and a new one goes to the end, so the
// order of the list stays. If one packet holds the same group and day twice, the later entry wins.
// Replacing swaps the shared pointer, so whoever still holds the old piece goes on seeing the old
// values.
void DailyMissionData::ApplyPktData(const PktInfoMission::Daily& days) {
  std::map<std::pair<int64_t, int64_t>, size_t> places;  // by group and day
  // try_emplace leaves an existing entry alone and returns it. A known day thus gives its old
  // index, and an unknown one is entered under the index offered.
  const auto placeOf = [&](const Piece& day, size_t place) {
    return places.try_emplace({day.GroupID, day.Day}, place).first->second;
  };
  for (size_t i = 0; i < Infos.size(); ++i) placeOf(*Infos[i], i);
  for (const PktInfoMission::Daily::Piece& day : days.infos_) {
    auto news = std::make_shared<Piece>(day);
    // The index offered is the one that push_back would fill. With three days listed, a new day
    // gets 3 back and is appended, while a known one gets 0, 1 or 2 and is replaced.
    const size_t place = placeOf(*news, Infos.size());
    if (place == Infos.size())
      Infos.push_back(std::move(news));
    else
      Infos[place] = std::move(news);
  }
}

void WeekMissionData::SetPktData(const PktInfoMission::Weekly& missions) {
  fWeekMissionSetID = missions.comInfo_.tableID_;
  // Converted once, here. Persist stores the local time, so a loaded date must not be converted
  // again.
  fWeekMissionResetDate = GetLocalTime(missions.comInfo_.resetTime_);
  fMissionRemainCntSlot = missions.condiVal_;
  fMissionRewardFlag = missions.rewardFlag_;
}

// Counts the slots with nothing left: 0, 3, 0, 1, 0, 2, 5 gives 3. Slots start at 0, so before any
// packet or saved state has filled them the result is 7.
int32_t WeekMissionData::GetComplateCount() const {
  return static_cast<int32_t>(std::count(fMissionRemainCntSlot.begin(), fMissionRemainCntSlot.end(), 0u));
}

// Values are stored under these exact names, so changing their spelling would lose touch with what
// was saved before.
void WeekMissionData::Persist(Saved& saved) {
  saved("WeeklyMisstionData_fWeeklyMissionSetID", fWeekMissionSetID);
  saved("WeeklyMisstionData_fMissionRewardFlag", fMissionRewardFlag);
  for (int32_t i = 0; i < std::ssize(fMissionRemainCntSlot); ++i)
    saved("WeeklyMisstionData_fMissionRemainCntSlot_", i, fMissionRemainCntSlot[i]);
  saved("WeeklyMisstionData_fWeeklyMissionResetDate", fWeekMissionResetDate);
}

void GllaMissionData::SetPktData(const PktInfoMission::Guerrilla::Piece& mission) {
  GroupID = static_cast<int32_t>(mission.groupID_);
  Count = static_cast<int32_t>(mission.count_);
  Step = mission.step_;
}

AchieveData::AchieveData(int32_t group, int32_t order, int32_t value)
    : GroupID(group), GroupOrder(order), Value(value) {
  SetTable();
}

void AchieveData::SetPktData(const PktInfoAchieve::Piece& achieve) {
  GroupID = static_cast<int32_t>(achieve.groupID_);
  GroupOrder = achieve.nowStep_;
  Value = static_cast<int32_t>(achieve.condiVal_);
  // Must follow the group and step, which the lookup reads.
  SetTable();
}

// A group whose current step has no row counts as finished, and the row of the step before is kept
// for display. With steps 1 to 3 and GroupOrder 4, bTotalComplete is true and TableData is the row
// of step 3. A group without rows also counts as finished, but leaves TableData null, so check it
// before use.
void AchieveData::SetTable() {
  const auto stepOf = [this](int64_t order) {
    return Rows().FindAchieve([this, order](const GameTable::Achieve::Param& row) {
      return row.GroupID == GroupID && row.GroupOrder == order;
    });
  };
  TableData = stepOf(GroupOrder);
  bTotalComplete = !TableData;
  // Widened before subtracting, so that even the lowest int32_t can't overflow.
  if (bTotalComplete) TableData = stepOf(int64_t{GroupOrder} - 1);
}

void AchieveData::Persist(Saved& saved, int32_t n) {
  saved("AchieveData_GroupID_", n, GroupID);
  saved("AchieveData_GroupOrder_", n, GroupOrder);
  saved("AchieveData_Value_", n, Value);
  // Neither the row nor bTotalComplete is saved. Both follow from the group and step, which have
  // just been loaded.
  if (saved.isLoading()) SetTable();
}

// --- Passes

void PassSetData::SetPassSetData(const PktInfoPass::Piece& pass) {
  PassBuyEndTime = GetLocalTime(pass.rwdSEndTM_);
  Pass_NormalReward = pass.stepN_;
  Pass_SPReward = pass.stepS_;
  PassID = static_cast<int32_t>(pass.tid_);
  PassTableData = Rows().FindPassSet(PassID);
}

// --- The server's campaigns

void GuerrillaCampData::SetPktData(const PktInfoTblSvrGuerrillaCamp::Piece& campaign) {
  StartDate = GetLocalTime(campaign.StartDate);
  EndDate = GetLocalTime(campaign.EndDate);
  Condition = static_cast<int32_t>(campaign.Condition);
  EffectValue = static_cast<int32_t>(campaign.EffectValue);
  Type = campaign.Type.GetStr();
  Name = static_cast<int32_t>(campaign.Title);
  Desc = static_cast<int32_t>(campaign.Desc);
}

// The number n tells the entries of one campaign from those of the next, so a campaign must be
// loaded with the number it was saved under.
void GuerrillaCampData::Persist(Saved& saved, int32_t n) {
  saved.kept("GuerrillaCampData_Condition_", n, Condition);
  saved.kept("GuerrillaCampData_EffectValue_", n, EffectValue);
  saved.kept("GuerrillaCampData_Type_", n, Type);
  saved("GuerrillaCampData_Name_", n, Name);
  saved("GuerrillaCampData_Desc_", n, Desc);
  saved("GuerrillaCampData_StartDate_", n, StartDate);
  saved("GuerrillaCampData_EndDate_", n, EndDate);
}

void GuerrillaMissionData::SetPktData(const PktInfoTblSvrGuerrillaMission::Piece& mission) {
  StartDate = GetLocalTime(mission.StartDate);
  EndDate = GetLocalTime(mission.EndDate);
  Type = mission.Type.GetStr();
  Name = static_cast<int32_t>(mission.Name);
  Desc = static_cast<int32_t>(mission.Desc);
  Condition = static_cast<int32_t>(mission.Condition);
  Count = static_cast<int32_t>(mission.Count);
  GroupID = static_cast<int32_t>(mission.GroupID);
  GroupOrder = static_cast<int32_t>(mission.GroupOrder);
  RewardType = static_cast<int32_t>(mission.RewardType);
  RewardIndex = static_cast<int32_t>(mission.RewardIndex);
  RewardValue = static_cast<int32_t>(mission.RewardValue);
}

void GuerrillaMissionData::Persist(Saved& saved, int32_t n) {
  saved.kept("GuerrillaMissionData_Type_", n, Type);
  saved("GuerrillaMissionData_Name_", n, Name);
  saved("GuerrillaMissionData_Desc_", n, Desc);
  saved("GuerrillaMissionData_Condition_", n, Condition);
  saved("GuerrillaMissionData_Count_", n, Count);
  saved("GuerrillaMissionData_GroupID_", n, GroupID);
  saved("GuerrillaMissionData_GroupOrder_", n, GroupOrder);
  saved("GuerrillaMissionData_RewardType_", n, RewardType);
  saved("GuerrillaMissionData_RewardIndex_", n, RewardIndex);
  saved("GuerrillaMissionData_RewardValue_", n, RewardValue);
  saved("GuerrillaMissionData_StartDate_", n, StartDate);
  saved("GuerrillaMissionData_EndDate_", n, EndDate);
}

// --- The faction event

void InfluenceData::SetPktData(const PktInfoInfluence& factions) {
  TotalPoint = factions.idInRankTbl_;
  refill(Infos, factions.infos_);
}

void InfluenceMissionData::SetPktData(const PktInfoMission::Influ& missions) {
  GroupID = missions.groupID_;
  InfluID = missions.influID_;
  RwdFlag = missions.rwdFlag_;
  TgtRwdFlag = missions.tgtRwdFlag_;
  Val = missions.val_;
}

InfluenceRankData::Piece::Piece(const PktInfoRankInfluence::Piece& user)
    : Name(user.name_.str_),
      UUID(user.uuid_),
      MarkID(user.mark_),
      InfluencePoint(user.influPT_),
      Rank(user.rank_),
      Level(user.lv_) {}

void InfluenceRankData::SetPktData(const PktInfoRankInfluence& ranking) {
  // An equal stamp spares rebuilding the list, but it also leaves NowRank and IdInRankTable as
  // they were, even if the packet has other values for them.
  if (LaseUpdateTime.time_ == ranking.lastUpTM_.time_) return;
  // Kept as the server sent it, because the check above compares it with the raw time of the next
  // packet.
  LaseUpdateTime = ranking.lastUpTM_;
  IdInRankTable = ranking.idInRankTbl_;
  NowRank = ranking.nowRank_;
  refill(Infos, ranking.infos_);
}
