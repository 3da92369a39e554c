/*
 * Asks for the rewards of missions, achievements, passes and events, and keeps the account's
 * record of their progress. Send_ functions build the request, and RecvAck functions apply the
 * answer and then call RecvProtocolData. RecvNoti functions take news that no request is waiting
 * for, so they change the account without that call, and some also refresh screens while the
 * player is in the lobby. Send_ReqUpdateGllaMission joins the two paths: it can be called by a
 * screen, and it is also sent when news of campaign missions arrives in the lobby.
 */
#include "requests/missions.h"

#include "core/Screens.h"
#include "core/enums/campaigns.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/missions.h"
#include "rules/campaigns.h"

namespace {

using RedDot = Screens::RedDot;

// The number of weekly rewards that have a flag; it bounds the loop over the reward rows.
constexpr int32_t kWeeklyRewards = toNumber(PktInfoMission::Weekly::ENUM::MAX_);

bool IsInLobby() { return AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby; }

// Each index is sent as one byte, in the order given. An empty list makes an empty record.
PktInfoComRwd RewardsAt(const Requests::Ids& indexes) {
  PktInfoComRwd rewards;
  for (const int32_t index : indexes) rewards.idxs_.vals_.push_back(static_cast<uint8_t>(index));
  return rewards;
}

// The lobby shows one bonus.
void MarkLoginBonusMission(const PktInfoMission::Guerrilla& missions) {
  // The missions received carry only a group, so the groups that are login bonuses are first
  // gathered from the server's announcements. These hold their type as text, hence the comparison
  // with the enum's name.
  std::unordered_set<int32_t> bonuses;
  for (const Shared<GuerrillaMissionData>& announced : account().ServerData->GuerrillaMissionList)
    if (announced->Type == enumName(eGuerrillaMissionType::GM_LoginBonus)) bonuses.insert(announced->GroupID);
  for (const PktInfoMission::Guerrilla::Piece& piece : missions.infos_) {
    const auto group = static_cast<int32_t>(piece.groupID_);
    if (!bonuses.contains(group)) continue;
    // The group must already be in GllaMissionList, since the entry is used without a test. That
    // is why the missions are added to the account before this function is called.
    firstOf(account().GllaMissionList, &GllaMissionData::GroupID, group)->LoginBonusDisplayFlag = true;
    return;
  }
}

void ApplyEventReward(const PktInfoEventReward::Piece& reward) {
  const auto eventId = static_cast<int32_t>(reward.tableID_);
  const auto event = account().GetEventSetData(eventId);
  // The row is looked up only for an event that the account holds. Without either of them the kind
  // falls back to 0.
  const auto* row = event ? Rows().FindEventSet(eventId) : nullptr;
  const auto kind = static_cast<eEventRewardKind>(row ? row->EventType : 0);
  // A lottery has one record for the whole event, while an exchange has one for each step. The
  // exchange therefore needs a second lookup with the step and updates that record alone.
  if (kind == eEventRewardKind::RESET_LOTTERY) event->SetPktData(reward);
  if (kind != eEventRewardKind::EXCHANGE) return;
  if (const auto step = account().GetEventSetData(eventId, reward.step_)) step->UpdatePktData(reward);
}

}  // namespace

// --- The login bonus

Request Send_ReqReflashLoginBonus(const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqReflashLoginBonus>({}, callback, &IMissionsOffline::Proc_ReqReflashLoginBonus);
}

void RecvAckReflashLoginBonus(const std::shared_ptr<PktInfoLoginBonus>& bonus) {
  account().UserData->LoginBonusGroupID = static_cast<int32_t>(bonus->lgnGID_);
  account().UserData->LoginBonusGroupCnt = bonus->lgnGroupCnt_;
  account().UserData->LoginBonusRecentDate = bonus->lastBonusLgnTM_.GetTime();
  account().UserData->LoginTotalCount = bonus->totalLgnCnt_;
  account().UserData->LoginContinuityCount = bonus->continueLgnCnt_;
  account().UserData->SetPktEvtLoginData(bonus->evtLgn_);
  for (const Shared<CharData>& character : account().CharList) {
    // A count of 0 means that there is nothing to set, so the characters keep what they have. Any
    // other value is given to every character alike.
    if (bonus->preCnt_ != 0) character->FavorPreCnt = bonus->preCnt_;
    if (bonus->scrCnt_ != 0) character->SecretQuestCount = bonus->scrCnt_;
  }
  account().ServerData->SetDayRemainTime();
  account().ApplyPktMission(bonus->mission_);
  RecvProtocolData(bonus);
}

// --- Achievements and daily missions

Request Send_ReqRewardTakeAchieve(const Requests::Ids& groups, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRewardTakeAchieve>(TIDList(groups), callback,
                                             &IMissionsOffline::Proc_ReqRewardTakeAchieve, groups);
}

void RecvAckRewardTakeAchieve(const std::shared_ptr<PktInfoAchieveReward>& reward) {
  account().UserData->SetPktData(reward->rewardGoods_);
  account().ApplyPktInfoAchieve(reward->achieve_);
  RecvProtocolData(reward);
}

void RecvNotiUpdateAchieve(const std::shared_ptr<PktInfoAchieve>& achieves) {
  account().ApplyPktInfoAchieve(*achieves);
  // The achievements are stored wherever the player is, but these marks are refreshed only in the
  // lobby.
  if (!IsInLobby()) return;
  Screens::Instance().CheckAchievement();
  Screens::Instance().CheckRedDot(RedDot::MENU);
  Screens::Instance().CheckRedDot(RedDot::USERMARK);
}

Request Send_ReqRewardDailyMission(const Requests::Ids& indexlist, int32_t groupID, int32_t day,
                                   const OnReceiveCallBack& callback) {
  PktInfoRwdDailyMissionReq missions;
  missions.idxs_ = RewardsAt(indexlist);
  missions.groupID_ = static_cast<uint32_t>(groupID);
  missions.day_ = static_cast<uint8_t>(day);
  // This request passes no offline method, unlike the weekly one below.
  return Ask<Requests::ReqRewardDailyMission>(missions, callback);
}

void RecvAckRewardDailyMission(const std::shared_ptr<PktInfoRwdDailyMissionAck>& reward) {
  account().ApplyProduct(reward->products_, false, true);
  for (const Shared<::DailyMissionData::Piece>& day : account().DailyMissionData->Infos) {
    // Group and day must both match, because a group has an entry for each of its days. The flags
    // in the answer replace the old ones as a whole.
    if (day->GroupID != reward->groupID_ || day->Day != reward->day_) continue;
    day->RwdFlag = reward->retRwdFlag_;
    break;
  }
  RecvProtocolData(reward);
}

void RecvNotiUpdateDailyMission(const std::shared_ptr<PktInfoMission::Daily>& missions) {
  account().DailyMissionData->ApplyPktData(*missions);
  if (IsInLobby()) Screens::Instance().Renewal("UserWelcomeEventPopup");
}

// --- Weekly missions

Request Send_ReqRewardWeekMission(const Requests::Ids& indexlist, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqRewardWeekMission>(RewardsAt(indexlist), callback,
                                             &IMissionsOffline::Proc_ReqRewardWeekMission, indexlist);
}

// The answer brings no rewards, they come as mails: the popup shows those whose flags are new.
void RecvAckRewardWeekMission(uint32_t rewardFlag) {
  // Keeps the bits that are set now and were not before. With old flags 0011 and new flags 0111
  // this gives 0100, so only the third reward is shown.
  const uint32_t taken = rewardFlag & ~account().WeekMissionData->fMissionRewardFlag;
  const auto* set =
      Rows().FindWeeklyMissionSet(static_cast<int32_t>(account().WeekMissionData->fWeekMissionSetID));
  // If the set is not found, no row matches and the list stays empty, but the new flags are still
  // stored below.
  const auto rewards =
      Rows().FindAllRandom([set](const auto& row) { return set && row.GroupID == set->RewardGroupID; });
  account().RewardList.clear();
  // Row i belongs to bit i, so the order of the rows matters. The smaller of the two limits keeps
  // the index inside the rows and the shift inside the weekly flags.
  for (size_t i = 0; i < std::min<size_t>(rewards.size(), kWeeklyRewards); ++i)
    if (taken >> i & 1)
      account().RewardList.push_back(std::make_shared<RewardData>(
          rewards[i]->ProductType, rewards[i]->ProductIndex, rewards[i]->ProductValue));
  // The flags are stored only after the comparison; done earlier, no reward would count as new.
  account().WeekMissionData->fMissionRewardFlag = rewardFlag;
  RecvProtocolData();
}

void RecvNotiResetWeekMission(const std::shared_ptr<PktInfoMission::Weekly>& missions) {
  account().WeekMissionData->SetPktData(*missions);
}
void RecvNotiUpdateWeekMission(const std::shared_ptr<PktInfoMission::Weekly>& missions) {
  account().WeekMissionData->SetPktData(*missions);
}

// --- Missions of campaigns

Request Send_ReqUpdateGllaMission(const OnReceiveCallBack& callback) {
  // The call ends with an empty Request here, and the callback is not run.
  if (IsProtocolData()) return {};
  PktInfoUpdateGllaMission done;
  for (const Shared<GuerrillaMissionData>& mission : account().ServerData->GuerrillaMissionList) {
    // Only mail reward missions that IsGuerrillaMission accepts are reported. Each adds a piece
    // with a count of 1 and no group, so two such missions give two pieces alike.
    if (mission->Type != enumName(eGuerrillaMissionType::GM_MailReward) ||
        !GameSupport::IsGuerrillaMission(*mission, true))
      continue;
    PktInfoUpdateGllaMission::Piece& piece = done.infos_.emplace_back();
    piece.type_ = static_cast<uint8_t>(eGuerrillaMissionType::GM_MailReward);
    piece.count_ = 1;
  }
  if (!done.infos_.empty()) return Ask<Requests::ReqUpdateGllaMission>(done, callback);
  // An empty report is not sent. The request is marked as answered by hand and the callback runs
  // before this function returns, so a caller must not count on holding the Request by then.
  const auto course = std::make_shared<Request::Course>();
  course->End(RequestState::Answered);
  callback(0, nullptr);
  return Request(course);
}

void RecvAckUpdateGllaMission(const std::shared_ptr<PktInfoUpdateGllaMission>& reported) {
  RecvProtocolData(reported);
}

Request Send_ReqRewardGllaMission(int32_t groupId, const OnReceiveCallBack& callback) {
  PktInfoRwdGllaMission groups;
  // The record takes a list of groups; a single id makes a list of one.
  groups.groupIDs_ = TIDList(groupId);
  return Ask<Requests::ReqRewardGllaMission>(groups, callback, &IMissionsOffline::Proc_ReqRewardGllaMission,
                                             groupId);
}

void RecvAckRewardGllaMission(const std::shared_ptr<PktInfoMission::Guerrilla>& missions) {
  account().AddPktMissionGuerrilla(*missions);
  RecvProtocolData(missions);
}

void RecvNotiUpdateGllaMission(const std::shared_ptr<PktInfoMission::Guerrilla>& missions) {
  // Adding comes first, because marking the login bonus looks for its entry among the missions
  // held.
  account().AddPktMissionGuerrilla(*missions);
  MarkLoginBonusMission(*missions);
  if (!IsInLobby()) return;
  // Sent without a callback: nobody waits for this report.
  Send_ReqUpdateGllaMission();
  Screens::Instance().CheckRedDot(RedDot::CAMPAIGN);
}

// --- Passes

Request Send_ReqRewardPassMission(const Requests::Ids& passMissions, const OnReceiveCallBack& callback) {
  PktInfoRwdPassMission missions;
  missions.ids_ = TIDList(passMissions);
  return Ask<Requests::ReqRewardPassMission>(missions, callback, &IMissionsOffline::Proc_ReqRewardPassMission,
                                             passMissions);
}

void RecvAckRewardPassMission(const std::shared_ptr<PktInfoMission::Pass>& missions) {
  account().UpdatePktPassMissionData(*missions);
  RecvProtocolData(missions);
}

Request Send_ReqRewardPass(int32_t passid, int32_t rewardCnt, int32_t rewardSPCnt,
                           const OnReceiveCallBack& callback) {
  PktInfoRwdPassReq rewards;
  rewards.passID_ = static_cast<uint32_t>(passid);
  // Both counts travel as 8 bits, for the normal argument and the SP one, and must stay within 0
  // to 255.
  rewards.rwdEndPT_N_ = static_cast<uint8_t>(rewardCnt);
  rewards.rwdEndPT_S_ = static_cast<uint8_t>(rewardSPCnt);
  return Ask<Requests::ReqRewardPass>(rewards, callback, &IMissionsOffline::Proc_ReqRewardPass, passid,
                                      rewardCnt, rewardSPCnt);
}

void RecvAckRewardPass(const std::shared_ptr<PktInfoRwdPassAck>& reward) {
  account().SetPktPassSetData(reward->pass_);
  RecvProtocolData(reward);
}

void RecvNotiUpdatePassMission(const std::shared_ptr<PktInfoMission::Pass>& missions) {
  account().UpdatePktPassMissionData(*missions);
}

void RecvNotiUserPassChange(const std::shared_ptr<PktInfoPassChangeList::Piece>& change) {
  // The ended missions are dealt with first, then the pass itself, and the missions it adds come
  // last.
  account().EndPktPassMissions(change->endMsionList_);
  account().SetPktPassSetData(change->pass_);
  account().SetPktPassMissionData(change->addMsion_);
}

// --- Events

Request Send_ReqEventRewardReset(int32_t eventid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqEventRewardReset>(static_cast<uint32_t>(eventid), callback,
                                            &IMissionsOffline::Proc_ReqEventRewardReset, eventid);
}

void RecvAckEventRewardReset(const std::shared_ptr<PktInfoEventRewardReset>& reset) {
  if (const auto event = account().GetEventSetData(static_cast<int32_t>(reset->eventID_))) {
    // New data replaces the event's state, while an update only changes it. Either list may be
    // empty, and when both are filled the update is applied on top. Only the first entry of each
    // is read, as the reset concerns one event.
    if (!reset->add_.infos_.empty()) event->SetPktData(reset->add_.infos_[0]);
    if (!reset->update_.infos_.empty()) event->UpdatePktData(reset->update_.infos_[0]);
  }
  RecvProtocolData(reset);
}

Request Send_ReqEventRewardTake(int32_t eventid, int32_t cnt, int32_t eventresetstep, int32_t idx,
                                const OnReceiveCallBack& callback) {
  // All four arguments are int32_t, so swapping two of them still compiles. Their order here, with
  // the count before the step, is also the order in which the offline method receives them.
  PktInfoEventRewardReq reward;
  reward.eventID_ = static_cast<uint32_t>(eventid);
  reward.step_ = static_cast<uint8_t>(eventresetstep);
  reward.idx_ = static_cast<uint8_t>(idx);
  reward.cnt_ = static_cast<uint8_t>(cnt);
  return Ask<Requests::ReqEventRewardTake>(reward, callback, &IMissionsOffline::Proc_ReqEventRewardTake,
                                           eventid, cnt, eventresetstep, idx);
}

void RecvAckEventRewardTake(const std::shared_ptr<PktInfoEventRewardTake>& taken) {
  account().ApplyPktInfoMaterItem(taken->maters_);
  account().ApplyProduct(taken->products_, false, false);
  // One answer can hold rewards of several events, and each is applied by the kind of its own
  // event.
  for (const PktInfoEventReward::Piece& reward : taken->reward_.infos_) ApplyEventReward(reward);
  RecvProtocolData(taken);
}

void RecvNotiUserEventChange(const std::shared_ptr<PktInfoEventChangeList::Piece>& change) {
  account().UpdatePktEventSetDataList(change->addEvtRwds_);
}
