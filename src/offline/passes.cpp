// Passes: what is done for their missions, and the steps that are reached, which come as mails.

#include "rules/passes.h"

#include "offline/NetLocalSvr.h"
#include "rules/missions.h"

namespace {

// As they are saved
struct KeptPass {
  // `normal` and `special` are the furthest steps taken on the two tracks, 0 for none.
  int32_t pass = 0, normal = 0, special = 0;
  DateTime end;

  void Persist(Saved& saved, int32_t n) {
    saved("PassSetData_PassID_", n, pass);
    saved("PassSetData_PassBuyEndTime_", n, end);
    saved("PassSetData_Pass_NormalReward_", n, normal);
    saved("PassSetData_Pass_SPReward_", n, special);
  }
};
struct KeptMission {
  // `left` counts down to 0; `state` becomes 1 once the reward is taken.
  int32_t mission = 0, left = 0, state = 0;

  void Persist(Saved& saved, int32_t n) {
    saved("PassMissionData_PassMissionID_", n, mission);
    saved("PassMissionData_PassMissionValue_", n, left);
    saved("PassMissionData_PassMissionState_", n, state);
  }
};

void AddPass(const KeptPass& kept) {
  const auto pass = std::make_shared<PassSetData>();
  pass->PassID = kept.pass;
  // Rows aren't saved, just ids; the pointer is found anew whenever a record is made.
  pass->PassTableData = Rows().FindPassSet(kept.pass);
  pass->PassBuyEndTime = kept.end;
  pass->Pass_NormalReward = kept.normal;
  pass->Pass_SPReward = kept.special;
  account().UserData->PassSetDataList.push_back(pass);
}

void AddMission(const KeptMission& kept) {
  const auto mission = std::make_shared<PassMissionData>();
  mission->PassMissionTableData = Rows().FindPassMission(kept.mission);
  // A mission without a row gets no PassID from here, but stays in the list and is saved again
  // with its progress.
  if (mission->PassMissionTableData) mission->PassID = mission->PassMissionTableData->PassID;
  mission->PassMissionID = kept.mission;
  mission->PassMissionValue = kept.left;
  mission->PassMissionState = kept.state;
  account().PassMissionData.push_back(mission);
}

}  // namespace

void NetLocalSvr::PersistPasses(Saved& saved) {
  // References to the live lists: clearing them below empties the account's own, which AddPass and
  // AddMission then fill again.
  auto& passes = account().UserData->PassSetDataList;
  auto& missions = account().PassMissionData;
  SharedList<KeptPass> keptPasses;
  SharedList<KeptMission> keptMissions;
  if (!saved.isLoading()) {
    // The order is that of KeptPass. Three numbers in a row would compile in a wrong order too,
    // and swap the tracks.
    for (const auto& pass : passes)
      keptPasses.push_back(std::make_shared<KeptPass>(
          KeptPass{pass->PassID, pass->Pass_NormalReward, pass->Pass_SPReward, pass->PassBuyEndTime}));
    for (const auto& mission : missions)
      keptMissions.push_back(std::make_shared<KeptMission>(
          KeptMission{mission->PassMissionID, mission->PassMissionValue, mission->PassMissionState}));
  }
  saved.list("PassSetDataList_Count", keptPasses);
  saved.list("PassMissionData_Count", keptMissions);
  // When saving, the live records are left alone; when loading, they are replaced by what was
  // read, not merged with it.
  if (!saved.isLoading()) return;

  passes.clear();
  missions.clear();
  for (const auto& kept : keptPasses) AddPass(*kept);
  for (const auto& kept : keptMissions) AddMission(*kept);
}

// Belongs after loading, since PersistPasses throws away what is there. It adds what the account
// lacks: passes with no step taken and no end, missions with their full count. Known ones keep
// their progress.
void NetLocalSvr::BeginPasses() {
  for (const auto& row : Rows().PassSets)
    if (!firstOf(account().UserData->PassSetDataList, &PassSetData::PassID, row.PassID))
      AddPass({.pass = row.PassID});
  for (const auto& row : Rows().PassMissions)
    if (!firstOf(account().PassMissionData, &PassMissionData::PassMissionID, row.ID))
      AddMission({.mission = row.ID, .left = row.MissionValue});
}

void NetLocalSvr::CountPassMissions(eMISSIONTYPE type, int32_t times) {
  if (type == eMISSIONTYPE::NONE_) return;
  for (const auto& mission : account().PassMissionData)
    if (GameSupport::HasPassMissionBegun(*mission) &&
        GameSupport::CompareMissionString(mission->PassMissionTableData->MissionType) == toNumber(type))
      mission->PassMissionValue -= std::min(mission->PassMissionValue, std::max(times, 0));
}

void NetLocalSvr::Proc_ReqRewardPassMission(const Ids& missions, const Done& done) {
  // Gathered first and marked afterwards, so one unknown or unfinished mission refuses the request
  // and leaves the others as they were. An id named twice is merely marked twice.
  SharedList<PassMissionData> taken;
  for (const int32_t id : missions) {
    taken.push_back(firstOf(account().PassMissionData, &PassMissionData::PassMissionID, id));
    if (!taken.back() || !GameSupport::CanTakePassMission(*taken.back())) return done(1, nullptr);
  }
  for (const auto& mission : taken) mission->PassMissionState = 1;
  Save(done);
}

void NetLocalSvr::Proc_ReqRewardPass(int32_t passid, int32_t normalEnd, int32_t specialEnd,
                                     const Done& done) {
  const auto held = firstOf(account().UserData->PassSetDataList, &PassSetData::PassID, passid);
  const auto pass = static_cast<ePassSystemType>(passid);
  if (!held) return done(1, nullptr);
  const auto normal = GameSupport::GetPassTrack(pass, false).UpTo(normalEnd);
  const auto special = GameSupport::GetPassTrack(pass, true).UpTo(specialEnd);
  // An end of 0 asks for nothing on that track, so having no steps is fine there. Any other end
  // must yield some, and both tracks are checked before the first mail goes out.
  if ((normalEnd != 0 && normal.empty()) || (specialEnd != 0 && special.empty())) return done(1, nullptr);

  // The two tracks differ in the type of their mails; the step's number goes along as text.
  const auto send = [this](const PassTrack::Steps& steps, int32_t mailType) {
    for (const auto* step : steps)
      AddMail(static_cast<eMailType>(mailType), std::to_string(step->Value), step->ProductType,
              step->ProductIndex, step->ProductValue);
  };
  send(normal, held->PassTableData->SendMailTypeID_N);
  send(special, held->PassTableData->SendMailTypeID_S);
  // The larger one stays, so a track that wasn't asked for isn't set back: at step 12, an end of 0
  // leaves 12.
  held->Pass_NormalReward = std::max(held->Pass_NormalReward, normalEnd);
  held->Pass_SPReward = std::max(held->Pass_SPReward, specialEnd);
  Save(done);
}
