// The passes of the test server. A special one is held until the pass ends.

#include "rules/passes.h"

#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace {

using PassMission = PktInfoMission::Pass::Piece;

// Null when the account has no such pass yet; BeginPasses adds the ones that are missing.
PktInfoPass::Piece* PassOf(Account& account, uint32_t pass) {
  return Find(account.pass_.infos_, &PktInfoPass::Piece::tid_, pass);
}

// How far the account has come on a pass, in the unit that its steps are measured in. Each kind
// has its own source, and a kind not named here stays at 0.
int32_t PassPointsOf(Account& account, ePassSystemType pass) {
  int32_t points = 0;
  if (pass == ePassSystemType::Rank) return account.userInfo_.expLv_.lv_;
  // Only missions whose reward has been taken count. Two taken ones worth 10 and 20 make 30, while
  // one that is done but not yet taken adds nothing.
  if (pass == ePassSystemType::Gold)
    for (const PassMission& mission : account.mission_.pass_.infos_)
      if (mission.state_ != 0)
        points += Tables().FindPassMission(static_cast<int32_t>(mission.missionID_))->RewardPoint;
  // A step's Value is both the stage to clear and the points for it. The highest cleared one wins,
  // even over a gap: with 101 and 105 cleared but not 103, the result is 105.
  if (pass == ePassSystemType::Story)
    for (const bool isSpecial : {false, true})
      for (const auto* step : GameSupport::GetPassRows(pass, isSpecial))
        if (Find(account.stageClears_.infos_, &PktInfoStageClear::Piece::tableID_,
                 static_cast<uint32_t>(step->Value)))
          points = std::max(points, step->Value);
  return points;
}

PassTrack TrackOf(Account& account, const PktInfoPass::Piece& held, bool isSpecial) {
  const auto pass = static_cast<ePassSystemType>(held.tid_);
  // Normal and special steps remember separately how far rewards were taken. The normal track is
  // open to everyone, the special one only while its end time is still ahead.
  return {.Taken = isSpecial ? held.stepS_ : held.stepN_,
          .Value = PassPointsOf(account, pass),
          .IsOpen = !isSpecial || held.rwdSEndTM_.time_ > ServerTime().time_,
          .Rows = GameSupport::GetPassRows(pass, isSpecial)};
}

}  // namespace

// Adds only the passes and missions that the account lacks, so it can run again without touching
// progress.
void BeginPasses(Account& account) {
  for (const auto& row : Tables().PassSets)
    if (const auto id = static_cast<uint32_t>(row.PassID); !PassOf(account, id))
      account.pass_.infos_.emplace_back().tid_ = id;
  for (const auto& row : Tables().PassMissions) {
    if (Find(account.mission_.pass_.infos_, &PassMission::missionID_, static_cast<uint32_t>(row.ID)))
      continue;
    PassMission& mission = account.mission_.pass_.infos_.emplace_back();
    mission.missionID_ = static_cast<uint32_t>(row.ID);
    // Counts down: it starts at the number needed, and 0 means done.
    mission.value_ = static_cast<uint32_t>(row.MissionValue);
  }
}

bool CanBuyPass(Account& account, int32_t storeId) {
  const auto* row = Tables().FindPassSet([storeId](const auto& pass) { return pass.PassStoreID == storeId; });
  const PktInfoPass::Piece* held = row ? PassOf(account, static_cast<uint32_t>(row->PassID)) : nullptr;
  // A special pass that is still held can't be bought again, and neither can one whose time is
  // over. Row is read last because held is null whenever row is.
  return held && held->rwdSEndTM_.time_ <= ServerTime().time_ &&
         !GameSupport::IsPassOver(static_cast<ePassSystemType>(row->PassID));
}

void HoldSpecialPass(Account& account, int32_t storeId) {
  const auto* row = Tables().FindPassSet([storeId](const auto& pass) { return pass.PassStoreID == storeId; });
  PktInfoPass::Piece* pass = row ? PassOf(account, static_cast<uint32_t>(row->PassID)) : nullptr;
  if (!pass) return;
  const DateTime end = GameSupport::GetTimeWithString(row->EndTime, true);
  // The end is that of the pass itself, not a fixed span from the purchase, so a late buyer holds
  // it for less time. CanBuyPass refuses until then.
  pass->rwdSEndTM_ = ServerTime(GameSupport::GetRemainTime(end));
}

bool CountPassMissions(Account& account, eMISSIONTYPE type, int32_t times) {
  bool isCounted = false;
  for (PassMission& mission : account.mission_.pass_.infos_) {
    const auto* row = Tables().FindPassMission(static_cast<int32_t>(mission.missionID_));
    // Missions of another type are left alone, and so are those whose active time hasn't come yet.
    if (!equalIgnoringCase(row->MissionType, enumName(type)) ||
        GameSupport::GetTimeWithString(row->ActiveTime) > GameSupport::GetCurrentServerTime())
      continue;
    // Never takes more than is left, as the value is unsigned: with 3 to go and 5 times, it ends
    // at 0.
    mission.value_ -= std::min(mission.value_, static_cast<uint32_t>(times));
    // Also true for a mission that was already at 0: it tells that one matched, not that a number
    // changed.
    isCounted = true;
  }
  return isCounted;
}

void LobbyServer::ReqRewardPassMission(Client& client, const std::shared_ptr<PktInfoRwdPassMission>& wanted) {
  PktInfoMission::Pass& missions = client.account->mission_.pass_;
  PktInfoMission::Pass taken;
  // Copies are collected first and stored only when every id has passed. One mission that is
  // unknown, not done or already taken refuses the whole request and changes nothing.
  for (const uint32_t id : wanted->ids_.tids_) {
    const PassMission* mission = Find(missions.infos_, &PassMission::missionID_, id);
    if (!mission || mission->value_ != 0 || mission->state_ != 0)
      return Refuse(client, GlobalC2S::Common::ReqRewardPassMission);
    taken.infos_.push_back(*mission);
    // Marks the reward as taken, which keeps it from being taken again and makes its points count
    // for the Gold pass.
    taken.infos_.back().state_ = 1;
  }
  for (const PassMission& mission : taken.infos_)
    *Find(missions.infos_, &PassMission::missionID_, mission.missionID_) = mission;
  global.AckRewardPassMission(client.host, taken);
}

void LobbyServer::ReqRewardPass(Client& client, const std::shared_ptr<PktInfoRwdPassReq>& wanted) {
  Account& account = *client.account;
  const auto refuse = [&] { Refuse(client, GlobalC2S::Common::ReqRewardPass); };
  PktInfoPass::Piece* held = PassOf(account, wanted->passID_);
  const auto* row = Tables().FindPassSet(static_cast<int32_t>(wanted->passID_));
  if (!held || !row) return refuse();
  // The wanted end points say how far the player wants to take rewards on each track, and 0 means
  // that the track isn't asked for.
  const PassTrack::Steps normal = TrackOf(account, *held, false).UpTo(wanted->rwdEndPT_N_),
                         special = TrackOf(account, *held, true).UpTo(wanted->rwdEndPT_S_);
  // A track that was asked for has to yield at least one step. If either yields none, both are
  // refused, before any mail is written.
  if ((wanted->rwdEndPT_N_ != 0 && normal.empty()) || (wanted->rwdEndPT_S_ != 0 && special.empty()))
    return refuse();
  // Rewards go out as mail, one for each step, and each track has its own type of mail.
  for (const auto& [steps, mail] :
       {std::pair(normal, row->SendMailTypeID_N), {special, row->SendMailTypeID_S}})
    for (const auto* step : steps) {
      PktInfoProductOne product;
      product.type_ = static_cast<eREWARDTYPE>(step->ProductType);
      product.index_ = static_cast<uint32_t>(step->ProductIndex);
      product.value_ = static_cast<uint32_t>(step->ProductValue);
      AddMail(world, account, mail, step->Value, product);
    }
  // The larger value is kept, so a track that wasn't asked for, with its 0, doesn't fall back and
  // give its rewards again.
  held->stepN_ = std::max(held->stepN_, wanted->rwdEndPT_N_);
  held->stepS_ = std::max(held->stepS_, wanted->rwdEndPT_S_);
  global.NotiAddMail(client.host, PageOf(account, 0, 0));
  PktInfoRwdPassAck answer;
  answer.pass_.infos_ = {*held};
  global.AckRewardPass(client.host, answer);
}
